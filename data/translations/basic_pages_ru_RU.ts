<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="ru_RU">
<context>
    <name>AgeVerificationPopup</name>
    <message>
        <source>* Russian Ministry of Industry and Trade order dated 31 May 2017. N 1728&lt;br&gt;** Federal Law of 22.11.1996 No. 17 "On state regulation of production and turnover of ethyl alcohol, alcoholic and alcohol-containing products on restriction of consumption and (drinking) of alcoholic products", paragraph 2, article 16&lt;br&gt;*** Food products of proper quality cannot be returned and exchanged. (Law of the Russian Federation from 07.02.1992 № 2300-1 "About protection of the rights of consumers")</source>
        <translation>* Приказ Минпромторга России от&amp;nbsp;31&amp;nbsp;мая 2017&amp;nbsp;г. №&amp;nbsp;1728&lt;br&gt;** Федеральный закон от&amp;nbsp;22.11.1995 №&amp;nbsp;171-ФЗ «О государственном регулировании производства и&amp;nbsp;оборота этилового спирта, алкогольной и&amp;nbsp;спиртосодержащей продукции и&amp;nbsp;об&amp;nbsp;ограничении потребления (распития) алкогольной продукции», пункт 2&amp;nbsp;статьи 16&lt;br&gt;*** Продовольственные товары надлежащего качества возврату и&amp;nbsp;обмену не&amp;nbsp;подлежат (Закон РФ&amp;nbsp;от&amp;nbsp;07.02.1992 №&amp;nbsp;2300-1 «О защите прав потребителей»)</translation>
    </message>
    <message>
        <source>Alcoholic products is sold only to people over 18 years old and must be presented with proof of identity*.</source>
        <translation>Алкогольная продукция продаётся только лицам, достигшим 18&#xa0;лет, при предъявлении документа, удостоверяющего личность*.</translation>
    </message>
    <message>
        <source>Do you confirm that you are over 18 years old?</source>
        <translation>Вы подтверждаете, что вам исполнилось 18&#xa0;лет?</translation>
    </message>
    <message>
        <source>If you cannot produce an identity document at the time of receipt of an alcoholic drink, you will be refused the alcoholic drink.** The cost of the alcoholic drink will not be refunded.***</source>
        <translation>Если при получении алкогольного напитка вы&#xa0;не&#xa0;сможете предъявить документ, удостоверяющий личность, напиток не&#xa0;будет выдан.** Его стоимость не&#xa0;возвращается.***</translation>
    </message>
    <message>
        <source>No</source>
        <translation>Нет</translation>
    </message>
    <message>
        <source>WARNING!</source>
        <translation>ВНИМАНИЕ!</translation>
    </message>
    <message>
        <source>Yes</source>
        <translation>Да</translation>
    </message>
</context>
<context>
    <name>AnimatedKeyboard</name>
    <message>
        <source>Space</source>
        <translation>Пробел</translation>
    </message>
</context>
<context>
    <name>AwardProductRemovingPopup</name>
    <message>
        <source>Are you sure you want to remove&lt;br&gt;the gift from your order?</source>
        <translation>Вы уверены, что хотите убрать&lt;br&gt;подарок из&amp;nbsp;заказа?</translation>
    </message>
    <message>
        <source>It will return to the application within 24 hours</source>
        <translation>Он вернётся в&#xa0;приложение в&#xa0;течение 24&#xa0;часов</translation>
    </message>
    <message>
        <source>Remove from order</source>
        <translation>Убрать из&#xa0;заказа</translation>
    </message>
    <message>
        <source>Save in order</source>
        <translation>Оставить в&#xa0;заказе</translation>
    </message>
</context>
<context>
    <name>CartPage</name>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Check your order</source>
        <translation>Проверьте ваш заказ</translation>
    </message>
    <message>
        <source>Main menu</source>
        <translation>В меню</translation>
    </message>
    <message>
        <source>Pay</source>
        <translation>Оплатить</translation>
    </message>
    <message>
        <source>Place order</source>
        <translation>Заказать</translation>
    </message>
    <message>
        <source>Sum to pay: %1 %2</source>
        <translation>К оплате: %1 %2</translation>
    </message>
    <message>
        <source>We recommend to try</source>
        <translation>Рекомендуем попробовать</translation>
    </message>
</context>
<context>
    <name>CheckSendPopup</name>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Continue</source>
        <translation>Продолжить</translation>
    </message>
    <message>
        <source>Don't print</source>
        <translation>Не печатать</translation>
    </message>
    <message>
        <source>How do you want to recive your recipe?</source>
        <translation>Как вы&#xa0;хотите получить чек?</translation>
    </message>
    <message>
        <source>Incorrerct email address</source>
        <translation>Неверный адрес электронной почты</translation>
    </message>
    <message>
        <source>Let's save nature together!</source>
        <translation>Давайте беречь природу вместе!</translation>
    </message>
    <message>
        <source>Mail</source>
        <translation>Почта</translation>
    </message>
    <message>
        <source>Phone</source>
        <translation>Телефон</translation>
    </message>
    <message>
        <source>Print</source>
        <translation>Напечатать</translation>
    </message>
    <message>
        <source>Print a check only if absolutely necessary</source>
        <translation>Печатайте чек, только если он&#xa0;действительно нужен</translation>
    </message>
    <message>
        <source>Receive with order</source>
        <translation>Получить с&#xa0;заказом</translation>
    </message>
</context>
<context>
    <name>CompleteRefundPage</name>
    <message>
        <source>Ok</source>
        <translation>Ок</translation>
    </message>
    <message>
        <source>Refund was successfully completed</source>
        <translation>Возврат выполнен</translation>
    </message>
</context>
<context>
    <name>ExternalPaymentAuthErrorPage</name>
    <message>
        <source>Accumulate bonuses and pay</source>
        <translation>Накопить бонусы и&#xa0;оплатить</translation>
    </message>
    <message>
        <source>An error occurred with the bonus payment authentication&lt;br&gt;You can try again or accumulate points and pay for the order</source>
        <translation>Не удалось подтвердить оплату бонусами&lt;br&gt;Попробуйте ещё раз или оплатите заказ без них</translation>
    </message>
    <message>
        <source>Select an action option:</source>
        <translation>Выберите, что сделать:</translation>
    </message>
    <message>
        <source>To retry</source>
        <translation>Повторить</translation>
    </message>
    <message>
        <source>To start page</source>
        <translation>На главный экран</translation>
    </message>
</context>
<context>
    <name>FixedPaymentPage</name>
    <message>
        <source>CANCEL</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>CANNOT FIX</source>
        <translation>Не удалось восстановить работу терминала</translation>
    </message>
    <message>
        <source>Payment was not successful</source>
        <translation>Оплата не&#xa0;прошла</translation>
    </message>
    <message>
        <source>RETRY</source>
        <translation>Повторить</translation>
    </message>
    <message>
        <source>TRYING TO FIX</source>
        <translation>Восстанавливаем работу терминала</translation>
    </message>
</context>
<context>
    <name>FloatingFooter</name>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Catalog</source>
        <translation>Каталог</translation>
    </message>
    <message>
        <source>Main menu</source>
        <translation>В меню</translation>
    </message>
    <message>
        <source>Menu</source>
        <translation>Меню</translation>
    </message>
    <message>
        <source>Pay</source>
        <translation>Оплатить</translation>
    </message>
    <message>
        <source>Place order</source>
        <translation>Заказать</translation>
    </message>
    <message>
        <source>Sign in</source>
        <translation>Войти</translation>
    </message>
    <message>
        <source>Total products</source>
        <translation>Всего товаров</translation>
    </message>
</context>
<context>
    <name>IncompleteRefundPage</name>
    <message>
        <source>Check the card you are using&lt;br&gt;or contact your administrator</source>
        <translation>Проверьте, та&amp;nbsp;ли это карта,&lt;br&gt;или обратитесь к&amp;nbsp;администратору</translation>
    </message>
    <message>
        <source>No refund issued</source>
        <translation>Возврат не&#xa0;выполнен</translation>
    </message>
    <message>
        <source>Ok</source>
        <translation>Ок</translation>
    </message>
</context>
<context>
    <name>InfoPopup</name>
    <message>
        <source>Gift dish was not found</source>
        <translation>Подарочное блюдо не&#xa0;найдено</translation>
    </message>
    <message>
        <source>Ok</source>
        <translation>Ок</translation>
    </message>
</context>
<context>
    <name>KeyboardDrawer</name>
    <message>
        <source>Activate</source>
        <translation>Активировать</translation>
    </message>
    <message>
        <source>Enter coupon number</source>
        <translation>Введите номер купона</translation>
    </message>
    <message>
        <source>If you activate a new coupon, the old one will become invalid</source>
        <translation>Если активировать новый купон, прежний перестанет действовать</translation>
    </message>
    <message>
        <source>Invalid code entered</source>
        <translation>Введён неверный код</translation>
    </message>
    <message>
        <source>Space</source>
        <translation>Пробел</translation>
    </message>
</context>
<context>
    <name>LocatorPage</name>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Enter the locator number</source>
        <translation>Введите номер с&#xa0;таблички</translation>
    </message>
    <message>
        <source>Next</source>
        <translation>Далее</translation>
    </message>
    <message>
        <source>Without locator</source>
        <translation>Без таблички</translation>
    </message>
</context>
<context>
    <name>LoyaltyChoicePopup</name>
    <message>
        <source>Another authorization method</source>
        <translation>Другой способ входа</translation>
    </message>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Check if the entered loyalty card number is correct,&lt;br&gt;because it is not found in the loyalty system</source>
        <translation>Проверьте, правильно ли введён номер карты:&lt;br&gt;в программе лояльности он&amp;nbsp;не&amp;nbsp;найден</translation>
    </message>
    <message>
        <source>Check if the entered number is correct,&lt;br&gt;because it is not found in the loyalty system</source>
        <translation>Проверьте, правильно ли введён номер:&lt;br&gt;в программе лояльности он&amp;nbsp;не&amp;nbsp;найден</translation>
    </message>
    <message>
        <source>Enter code from push or sms notifications</source>
        <translation>Введите код из&#xa0;пуш-уведомления или СМС</translation>
    </message>
    <message>
        <source>Enter manually</source>
        <translation>Ввести вручную</translation>
    </message>
    <message>
        <source>Enter number</source>
        <translation>Ввести номер</translation>
    </message>
    <message>
        <source>Enter your loyalty card number to earn loyalty points</source>
        <translation>Введите номер карты лояльности, чтобы получить бонусы</translation>
    </message>
    <message>
        <source>Enter your phone number to earn loyalty points</source>
        <translation>Введите номер телефона, чтобы получить бонусы</translation>
    </message>
    <message>
        <source>Loyalty card</source>
        <translation>Карта лояльности</translation>
    </message>
    <message>
        <source>Next</source>
        <translation>Далее</translation>
    </message>
    <message>
        <source>Phone number</source>
        <translation>Номер телефона</translation>
    </message>
    <message>
        <source>Phone number %1 not found,&lt;br&gt; enter your name to register</source>
        <translation>Номер %1 не&amp;nbsp;найден.&lt;br&gt;Введите имя, чтобы зарегистрироваться</translation>
    </message>
    <message>
        <source>Scan the QR-code or loyalty card</source>
        <translation>Отсканируйте QR-код или карту лояльности</translation>
    </message>
    <message>
        <source>Skip</source>
        <translation>Пропустить</translation>
    </message>
    <message>
        <source>The number you dialed is incorrect</source>
        <translation>Код введён неверно</translation>
    </message>
    <message>
        <source>The loyalty system is not available.&lt;br&gt;Try again, or go on without bonuses</source>
        <translation>Программа лояльности недоступна.&lt;br&gt;Попробуйте ещё раз или продолжите без бонусов</translation>
    </message>
    <message>
        <source>To accrue points according to the loyalty system, select one of the available methods</source>
        <translation>Чтобы получить бонусы по&#xa0;программе лояльности, выберите способ входа</translation>
    </message>
    <message>
        <source>User not found</source>
        <translation>Гость не&#xa0;найден</translation>
    </message>
    <message>
        <source>We could not accept your details.&lt;br&gt;Check the number, or go on without bonuses</source>
        <translation>Не удалось принять ваши данные.&lt;br&gt;Проверьте номер или продолжите без бонусов</translation>
    </message>
    <message>
        <source>You have successfully logged&lt;br&gt; in to the loyalty system!</source>
        <translation>Вы вошли&lt;br&gt;в программу лояльности!</translation>
    </message>
    <message>
        <source>You have successfully registered&lt;br&gt; in the loyalty system!</source>
        <translation>Вы зарегистрированы&lt;br&gt;в программе лояльности!</translation>
    </message>
    <message>
        <source>sendNotificationErrorText</source>
        <translation>Не удалось отправить код подтверждения.&lt;br&gt;Попробуйте ещё раз или продолжите без бонусов</translation>
    </message>
</context>
<context>
    <name>LoyaltyHeader</name>
    <message>
        <source>&lt;b&gt;%1, QR-code was scanned successfully&lt;/b&gt;&lt;br&gt;Bonuses will be awarded after payment for the order</source>
        <translation>&lt;b&gt;%1, QR-код отсканирован&lt;/b&gt;&lt;br&gt;Бонусы начислим после оплаты заказа</translation>
    </message>
    <message>
        <source>&lt;b&gt;%1&lt;/b&gt;, &lt;b&gt;%2 bonuses&lt;/b&gt; on the account</source>
        <translation>&lt;b&gt;%1&lt;/b&gt;, бонусов на&amp;nbsp;счёте: &lt;b&gt;%2&lt;/b&gt;</translation>
    </message>
    <message>
        <source>Get bonuses</source>
        <translation>Получить бонусы</translation>
    </message>
    <message>
        <source>Redeem Reward</source>
        <translation>Получить награду</translation>
    </message>
    <message>
        <source>Use coupon</source>
        <translation>Ввести купон</translation>
    </message>
</context>
<context>
    <name>LoyaltyPayingErrorPage</name>
    <message>
        <source>Accumulate bonuses and pay</source>
        <translation>Накопить бонусы и&#xa0;оплатить</translation>
    </message>
    <message>
        <source>An error occurred with the bonus payment&lt;br&gt;You can try again or accumulate points and pay for the order</source>
        <translation>Не удалось оплатить бонусами&lt;br&gt;Попробуйте ещё раз или оплатите заказ без них</translation>
    </message>
    <message>
        <source>Select an action option:</source>
        <translation>Выберите, что сделать:</translation>
    </message>
    <message>
        <source>To retry</source>
        <translation>Повторить</translation>
    </message>
    <message>
        <source>To start page</source>
        <translation>На главный экран</translation>
    </message>
</context>
<context>
    <name>LoyaltyPayingPage</name>
    <message>
        <source>Accumulate bonuses and pay</source>
        <translation>Накопить бонусы и&#xa0;оплатить</translation>
    </message>
    <message>
        <source>Enter the amount of bonuses you want to write off:</source>
        <translation>Введите, сколько бонусов списать:</translation>
    </message>
    <message>
        <source>Spend bonuses and pay</source>
        <translation>Списать бонусы и&#xa0;оплатить</translation>
    </message>
    <message>
        <source>Sum to pay: %1 %2</source>
        <translation>К оплате: %1 %2</translation>
    </message>
    <message>
        <source>You have %1 bonuses. You can get bonuses for an order&lt;br&gt;or spend up to %2 bonuses to pay for it</source>
        <translation>Бонусов на&amp;nbsp;вашем счёте: %1. Можно накопить бонусы&lt;br&gt;за этот заказ или списать на&amp;nbsp;его оплату до&amp;nbsp;%2</translation>
    </message>
</context>
<context>
    <name>LoyaltyPlantErrorPopup</name>
    <message>
        <source>Ok</source>
        <translation>Ок</translation>
    </message>
    <message>
        <source>Scan error</source>
        <translation>Ошибка сканирования</translation>
    </message>
    <message>
        <source>Try again or contact your administrator</source>
        <translation>Попробуйте ещё раз или обратитесь к&#xa0;администратору</translation>
    </message>
</context>
<context>
    <name>LoyaltyPlantScanPopup</name>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Scan later</source>
        <translation>Позже</translation>
    </message>
    <message>
        <source>Scan the QR code from the mobile&lt;br&gt;application to receive bonuses for an order&lt;br&gt;or a gift</source>
        <translation>Отсканируйте QR-код из&amp;nbsp;мобильного&lt;br&gt;приложения, чтобы получить бонусы за&amp;nbsp;заказ&lt;br&gt;или подарок</translation>
    </message>
    <message>
        <source>Touch the QR code to the reader</source>
        <translation>Поднесите QR-код к&#xa0;сканеру</translation>
    </message>
</context>
<context>
    <name>LoyaltyPlantSuccessPopup</name>
    <message>
        <source>%1, QR code scanned</source>
        <translation>%1, QR-код отсканирован</translation>
    </message>
    <message>
        <source>Bonuses will be credited after order payment</source>
        <translation>Бонусы начислим после оплаты заказа</translation>
    </message>
    <message>
        <source>Ok</source>
        <translation>Ок</translation>
    </message>
</context>
<context>
    <name>OrderNumberPage</name>
    <message>
        <source>Don't forget to pick up your printed receipt</source>
        <translation>Не забудьте забрать чек</translation>
    </message>
    <message>
        <source>Payment was successful</source>
        <translation>Оплата прошла успешно</translation>
    </message>
    <message>
        <source>Payment was successful&lt;br&gt;The receipt was sent on email</source>
        <translation>Оплата прошла успешно&lt;br&gt;Чек отправлен на&amp;nbsp;электронную почту</translation>
    </message>
    <message>
        <source>Payment was successful&lt;br&gt;The receipt was sent via SMS</source>
        <translation>Оплата прошла успешно&lt;br&gt;Чек отправлен в&amp;nbsp;СМС</translation>
    </message>
    <message>
        <source>Payment was successful&lt;br&gt;You will receive a receipt along with your order</source>
        <translation>Оплата прошла успешно&lt;br&gt;Чек вы&amp;nbsp;получите вместе с&amp;nbsp;заказом</translation>
    </message>
    <message>
        <source>Please contact a cashier</source>
        <translation>Пожалуйста, обратитесь к&amp;nbsp;кассиру</translation>
    </message>
    <message>
        <source>Please, pay for your order at the cashier counter</source>
        <translation>Пожалуйста, оплатите заказ на&#xa0;кассе</translation>
    </message>
    <message>
        <source>The order cannot be placed, please contact manager&lt;br&gt;and provide your order number at the cashier counter</source>
        <translation>Не удалось оформить заказ. Обратитесь к&amp;nbsp;менеджеру&lt;br&gt;и назовите номер заказа на&amp;nbsp;кассе</translation>
    </message>
    <message>
        <source>You will receive a receipt along with your order</source>
        <translation>Чек вы&#xa0;получите вместе с&#xa0;заказом</translation>
    </message>
    <message>
        <source>Your order number is</source>
        <translation>Номер вашего заказа</translation>
    </message>
</context>
<context>
    <name>PaymentPage</name>
    <message>
        <source>Follow instruction on pinpad</source>
        <translation>Следуйте указаниям на&#xa0;экране терминала</translation>
    </message>
</context>
<context>
    <name>PaymentSelectionPage</name>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Change how you reciev a receipt</source>
        <translation>Изменить способ получения чека</translation>
    </message>
    <message>
        <source>Choose payment option</source>
        <translation>Выберите способ оплаты</translation>
    </message>
    <message>
        <source>Pay at the cashier</source>
        <translation>Оплатить на&#xa0;кассе</translation>
    </message>
    <message>
        <source>Pay by credit card</source>
        <translation>Оплатить картой</translation>
    </message>
    <message>
        <source>Pay with</source>
        <translation>Оплатить по</translation>
    </message>
    <message>
        <source>Send an electronic receipt</source>
        <translation>Отправить электронный чек</translation>
    </message>
</context>
<context>
    <name>PrefiscalPrintingPage</name>
    <message>
        <source>Could not proceed with order creation</source>
        <translation>Оформить заказ не&#xa0;получилось</translation>
    </message>
    <message>
        <source>Printing fiscal receipt</source>
        <translation>Печатаем чек</translation>
    </message>
    <message>
        <source>Printing fiscal receipt error</source>
        <translation>Не удалось напечатать чек</translation>
    </message>
</context>
<context>
    <name>ProductInfoContent</name>
    <message>
        <source>Caloricities</source>
        <translation>Калорийность</translation>
    </message>
    <message>
        <source>Carbohydrates</source>
        <translation>Углеводы</translation>
    </message>
    <message>
        <source>DISH NOT SELECTED</source>
        <translation>БЛЮДО НЕ&#xa0;ВЫБРАНО</translation>
    </message>
    <message>
        <source>Fats</source>
        <translation>Жиры</translation>
    </message>
    <message>
        <source>Ok</source>
        <translation>Ок</translation>
    </message>
    <message>
        <source>Product details for selected dishes of combo</source>
        <translation>Пищевая ценность выбранных блюд комбо</translation>
    </message>
    <message>
        <source>Product details per 100 gr.</source>
        <translation>Пищевая ценность на&#xa0;100&#xa0;г</translation>
    </message>
    <message>
        <source>Proteins</source>
        <translation>Белки</translation>
    </message>
    <message>
        <source>To view information about a dish details, click on it</source>
        <translation>Нажмите на&#xa0;блюдо, чтобы узнать о&#xa0;нём подробнее</translation>
    </message>
    <message>
        <source>gr</source>
        <translation>г</translation>
    </message>
    <message>
        <source>kcal</source>
        <translation>ккал</translation>
    </message>
</context>
<context>
    <name>ProductRemovingPopup</name>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>No</source>
        <translation>Нет</translation>
    </message>
    <message>
        <source>Please scan marking code to remove&lt;br&gt;&lt;b&gt;%1&lt;/b&gt;</source>
        <translation>Отсканируйте код маркировки, чтобы удалить&lt;br&gt;&lt;b&gt;%1&lt;/b&gt;</translation>
    </message>
    <message>
        <source>Product with marking code that you have scanned was not found in basket</source>
        <translation>В корзине нет товара с&#xa0;таким кодом маркировки</translation>
    </message>
    <message>
        <source>Yes</source>
        <translation>Да</translation>
    </message>
    <message>
        <source>You really want to remove&lt;br&gt;&lt;b&gt;%1&lt;/b&gt;</source>
        <translation>Удалить из&amp;nbsp;заказа&lt;br&gt;&lt;b&gt;%1&lt;/b&gt;?</translation>
    </message>
</context>
<context>
    <name>QrCodePaymentErrorPage</name>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Payment failed, please try again</source>
        <translation>Оплата не&#xa0;прошла, попробуйте ещё раз</translation>
    </message>
    <message>
        <source>Try again</source>
        <translation>Попробовать ещё раз</translation>
    </message>
</context>
<context>
    <name>QrCodePaymentPage</name>
    <message>
        <source>Scan the QR-code</source>
        <translation>Отсканируйте QR-код</translation>
    </message>
    <message>
        <source>device camera or directly in the bank application</source>
        <translation>камерой телефона или в&#xa0;приложении банка</translation>
    </message>
    <message>
        <source>Оплатите в течение</source>
        <translation>Оплатите в&#xa0;течение</translation>
    </message>
</context>
<context>
    <name>QuitConfirmingDrawer</name>
    <message>
        <source>Are you sure you want to cancel the order?</source>
        <translation>Вы уверены, что хотите отменить заказ?</translation>
    </message>
    <message>
        <source>No</source>
        <translation>Нет</translation>
    </message>
    <message>
        <source>Yes</source>
        <translation>Да</translation>
    </message>
</context>
<context>
    <name>RefundPage</name>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Check that the code you entered is correct</source>
        <translation>Проверьте, правильно ли введён код</translation>
    </message>
    <message>
        <source>Enter confirmation code&lt;br&gt;for a refund transaction</source>
        <translation>Введите код&lt;br&gt;для подтверждения возврата</translation>
    </message>
    <message>
        <source>Next</source>
        <translation>Далее</translation>
    </message>
</context>
<context>
    <name>ScanErrorPopup</name>
    <message>
        <source>Ok</source>
        <translation>Ок</translation>
    </message>
    <message>
        <source>Scan error</source>
        <translation>Ошибка сканирования</translation>
    </message>
</context>
<context>
    <name>ServiceWaitingPage</name>
    <message>
        <source>PLEASE WAIT</source>
        <translation>ПОЖАЛУЙСТА, ПОДОЖДИТЕ</translation>
    </message>
</context>
<context>
    <name>SessionExpiredWarningDrawer</name>
    <message>
        <source>Do you still want to proceed with the order?</source>
        <translation>Вы хотите продолжить оформление заказа?</translation>
    </message>
    <message>
        <source>No</source>
        <translation>Нет</translation>
    </message>
    <message>
        <source>Yes</source>
        <translation>Да</translation>
    </message>
</context>
<context>
    <name>UnfixedPage</name>
    <message>
        <source>unfixedText</source>
        <translation>Банковский терминал не&#xa0;работает.
Пожалуйста, обратитесь к&#xa0;кассиру.

Коснитесь экрана, чтобы продолжить</translation>
    </message>
</context>
</TS>
