<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="ru_RU">
<context>
    <name>AgeVerificationPopup</name>
    <message>
        <source>AgeVerificationErrorText</source>
        <translation>Это не&#xa0;карта сотрудника</translation>
    </message>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Close</source>
        <translation>Закрыть</translation>
    </message>
    <message>
        <source>No</source>
        <translation>Нет</translation>
    </message>
    <message>
        <source>Yes</source>
        <translation>Да</translation>
    </message>
    <message>
        <source>age_verification_law_1</source>
        <translation>* Закон запрещает продавать такие товары несовершеннолетним</translation>
    </message>
    <message>
        <source>age_verification_law_2</source>
        <translation>** Возраст подтверждает официальный документ с&#xa0;фотографией</translation>
    </message>
    <message>
        <source>age_verification_law_3</source>
        <translation>*** Продовольственные товары надлежащего качества не&#xa0;подлежат возврату и&#xa0;обмену</translation>
    </message>
    <message>
        <source>age_verification_notice_1</source>
        <translation>Этот товар продаётся только лицам, достигшим 18&#xa0;лет*</translation>
    </message>
    <message>
        <source>age_verification_notice_2</source>
        <translation>Сотрудник вправе попросить документ, подтверждающий возраст**</translation>
    </message>
    <message>
        <source>age_verification_notice_3</source>
        <translation>Без документа товар не&#xa0;будет выдан, а&#xa0;его стоимость не&#xa0;возвращается***</translation>
    </message>
    <message>
        <source>age_verification_title</source>
        <translation>Вам уже исполнилось 18&#xa0;лет?</translation>
    </message>
    <message>
        <source>age_verification_title_decline</source>
        <translation>Этот товар нельзя купить в&#xa0;киоске. Пожалуйста, обратитесь на&#xa0;кассу</translation>
    </message>
    <message>
        <source>age_verification_title_decline_cart</source>
        <translation>Киоск не может это продать. Пожалуйста, уберите из заказа:</translation>
    </message>
    <message>
        <source>age_verification_title_verify</source>
        <translation>Позовите сотрудника: он&#xa0;подтвердит ваш возраст своей картой</translation>
    </message>
</context>
<context>
    <name>CompleteRefundPopup</name>
    <message>
        <source>Refund was successfully completed</source>
        <translation>Возврат выполнен</translation>
    </message>
    <message>
        <source>The money will be returned to the used &lt;br&gt; card within 7 days</source>
        <translation>Деньги вернутся на&amp;nbsp;вашу карту&lt;br&gt;в течение 7&amp;nbsp;дней</translation>
    </message>
</context>
<context>
    <name>ExternalPaymentAuthErrorPopup</name>
    <message>
        <source>An error occurred with the bonus payment authentication&lt;br&gt;You can try again or accumulate points and pay for the order</source>
        <translation>Не удалось подтвердить оплату бонусами&lt;br&gt;Попробуйте ещё раз или оплатите заказ без них</translation>
    </message>
    <message>
        <source>To start page</source>
        <translation>На главный экран</translation>
    </message>
</context>
<context>
    <name>FixedPaymentPopup</name>
    <message>
        <source>CANCEL</source>
        <translation>Отмена</translation>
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
    <name>IdlePage</name>
    <message>
        <source>Tap to start</source>
        <translation>Нажмите, чтобы начать</translation>
    </message>
</context>
<context>
    <name>IncompleteRefundPopup</name>
    <message>
        <source>Check the card you are using&lt;br&gt;or contact your administrator</source>
        <translation>Проверьте, та&amp;nbsp;ли это карта,&lt;br&gt;или обратитесь к&amp;nbsp;администратору</translation>
    </message>
    <message>
        <source>No refund issued</source>
        <translation>Возврат не&#xa0;выполнен</translation>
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
    <name>LoyaltyChoiceContent</name>
    <message>
        <source>Loyalty card</source>
        <translation>Карта лояльности</translation>
    </message>
    <message>
        <source>Phone number</source>
        <translation>Номер телефона</translation>
    </message>
    <message>
        <source>To accrue points according to the loyalty system, select one of the available methods</source>
        <translation>Чтобы получить бонусы по&#xa0;программе лояльности, выберите способ входа</translation>
    </message>
</context>
<context>
    <name>LoyaltyConfirmedContent</name>
    <message>
        <source>Apply</source>
        <translation>Готово</translation>
    </message>
</context>
<context>
    <name>LoyaltyGeneralError</name>
    <message>
        <source>Close</source>
        <translation>Закрыть</translation>
    </message>
</context>
<context>
    <name>LoyaltyLogoutContent</name>
    <message>
        <source>Are you sure you want to log out&lt;br&gt;of the loyalty system?</source>
        <translation>Вы уверены, что хотите выйти&lt;br&gt;из системы лояльности?</translation>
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
    <name>LoyaltyManualCardContent</name>
    <message>
        <source>Apply</source>
        <translation>Готово</translation>
    </message>
    <message>
        <source>Check if the entered loyalty card number is correct,&lt;br&gt;because it is not found in the loyalty system</source>
        <translation>Проверьте, правильно ли введён номер карты:&lt;br&gt;в программе лояльности он&amp;nbsp;не&amp;nbsp;найден</translation>
    </message>
    <message>
        <source>Enter your loyalty card number to earn loyalty points</source>
        <translation>Введите номер карты лояльности, чтобы получить бонусы</translation>
    </message>
</context>
<context>
    <name>LoyaltyPaymentErrorPopup</name>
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
</context>
<context>
    <name>LoyaltyPhoneNumber</name>
    <message>
        <source>Apply</source>
        <translation>Готово</translation>
    </message>
    <message>
        <source>Check if the entered number is correct,&lt;br&gt;because it is not found in the loyalty system</source>
        <translation>Проверьте, правильно ли введён номер:&lt;br&gt;в программе лояльности он&amp;nbsp;не&amp;nbsp;найден</translation>
    </message>
    <message>
        <source>Enter your phone number to earn loyalty points</source>
        <translation>Введите номер телефона, чтобы получить бонусы</translation>
    </message>
    <message>
        <source>Use your bonuses!</source>
        <translation>Используйте бонусы!</translation>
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
        <source>Scan the QR code from the mobile&lt;br&gt;application to receive bonuses for an order&lt;br&gt;or a gift</source>
        <translation>Отсканируйте QR-код из&amp;nbsp;мобильного&lt;br&gt;приложения, чтобы получить бонусы за&amp;nbsp;заказ&lt;br&gt;или подарок</translation>
    </message>
    <message>
        <source>Touch the QR code to the reader</source>
        <translation>Поднесите QR-код к&#xa0;сканеру</translation>
    </message>
</context>
<context>
    <name>LoyaltyPushConfirmation</name>
    <message>
        <source>Enter code from push or sms notifications</source>
        <translation>Введите код из&#xa0;пуш-уведомления или СМС</translation>
    </message>
    <message>
        <source>Enter the PIN code</source>
        <translation>Введите ПИН-код</translation>
    </message>
    <message>
        <source>The PIN you dialed is incorrect</source>
        <translation>Неверный ПИН-код</translation>
    </message>
    <message>
        <source>The number you dialed is incorrect</source>
        <translation>Код введён неверно</translation>
    </message>
    <message>
        <source>code did not arrive</source>
        <translation>код не&#xa0;пришёл</translation>
    </message>
    <message>
        <source>send again</source>
        <translation>отправить ещё раз</translation>
    </message>
</context>
<context>
    <name>LoyaltyQrCodeContent</name>
    <message>
        <source>Enter manually</source>
        <translation>Ввести вручную</translation>
    </message>
    <message>
        <source>Scan the QR-code or loyalty card</source>
        <translation>Отсканируйте QR-код или карту лояльности</translation>
    </message>
    <message>
        <source>User not found</source>
        <translation>Гость не&#xa0;найден</translation>
    </message>
</context>
<context>
    <name>LoyaltyRegistration</name>
    <message>
        <source>Apply</source>
        <translation>Готово</translation>
    </message>
    <message>
        <source>Name Surname</source>
        <translation>Имя Фамилия</translation>
    </message>
    <message>
        <source>Phone number %1 &lt;br&gt; not found, enter your name to register</source>
        <translation>Номер %1&lt;br&gt;не найден, введите имя для регистрации</translation>
    </message>
</context>
<context>
    <name>LoyaltySendNotificationError</name>
    <message>
        <source>Enter number</source>
        <translation>Ввести номер</translation>
    </message>
    <message>
        <source>Skip</source>
        <translation>Пропустить</translation>
    </message>
</context>
<context>
    <name>MaintenancePage</name>
    <message>
        <source>Terminal temporary unavailable</source>
        <translation>Терминал временно не&#xa0;работает</translation>
    </message>
</context>
<context>
    <name>MyLocatorPopup</name>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Enter the locator number</source>
        <translation>Введите номер с&#xa0;таблички</translation>
    </message>
    <message>
        <source>Enter your name</source>
        <translation>Введите ваше имя</translation>
    </message>
    <message>
        <source>Name</source>
        <translation>Имя</translation>
    </message>
    <message>
        <source>Next</source>
        <translation>Далее</translation>
    </message>
    <message>
        <source>Skip</source>
        <translation>Пропустить</translation>
    </message>
</context>
<context>
    <name>MyLoyaltyChoicePopup</name>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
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
        <source>authExternalErrorText</source>
        <translation>Система лояльности не&amp;nbsp;разрешила вход.&lt;br&gt;Вы можете сделать заказ без бонусов</translation>
    </message>
    <message>
        <source>sendNotificationErrorText</source>
        <translation>Не удалось отправить код подтверждения.&lt;br&gt;Попробуйте ещё раз или продолжите без бонусов</translation>
    </message>
    <message>
        <source>sendUserDataErrorText</source>
        <translation>Не удалось принять ваши данные.&lt;br&gt;Проверьте номер или продолжите без бонусов</translation>
    </message>
</context>
<context>
    <name>MyLoyaltyPaymentPopup</name>
    <message>
        <source>%1 max</source>
        <translation>не более %1</translation>
    </message>
    <message>
        <source>Accumulate bonuses and pay</source>
        <translation>Накопить бонусы и&#xa0;оплатить</translation>
    </message>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Spend bonuses and pay</source>
        <translation>Списать бонусы и&#xa0;оплатить</translation>
    </message>
    <message>
        <source>Use your bonuses!</source>
        <translation>Используйте бонусы!</translation>
    </message>
    <message>
        <source>You have %1 bonuses. You can get bonuses for an order&lt;br&gt;or spend up to %2 bonuses to pay for it</source>
        <translation>Бонусов на&amp;nbsp;вашем счёте: %1. Можно накопить бонусы&lt;br&gt;за этот заказ или списать на&amp;nbsp;его оплату до&amp;nbsp;%2</translation>
    </message>
</context>
<context>
    <name>MyOrderNumberPopup</name>
    <message>
        <source>An electronic receipt was sent to you</source>
        <translation>Мы отправили вам электронный чек</translation>
    </message>
    <message>
        <source>Attention, placing order error!</source>
        <translation>Внимание, заказ не&#xa0;передан!</translation>
    </message>
    <message>
        <source>Don't forget to pick up your printed receipt</source>
        <translation>Не забудьте забрать чек</translation>
    </message>
    <message>
        <source>Payment was successful</source>
        <translation>Оплата прошла успешно</translation>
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
        <source>Your order number is</source>
        <translation>Номер вашего заказа</translation>
    </message>
</context>
<context>
    <name>MyPaymentPopup</name>
    <message>
        <source>Follow instruction on pinpad</source>
        <translation>Следуйте указаниям на&#xa0;экране терминала</translation>
    </message>
</context>
<context>
    <name>MyPaymentSelectionPopup</name>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
</context>
<context>
    <name>MyQrCodePaymentPopup</name>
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
    <name>OrderTypeButton</name>
    <message>
        <source>Here</source>
        <translation>В зале</translation>
    </message>
    <message>
        <source>To Go</source>
        <translation>С собой</translation>
    </message>
</context>
<context>
    <name>OrderTypePopup</name>
    <message>
        <source>CANCEL</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>How to collect an order?</source>
        <translation>Где вы&#xa0;будете есть?</translation>
    </message>
</context>
<context>
    <name>PaymentCancelContent</name>
    <message>
        <source>Back to payment</source>
        <translation>Вернуться к&#xa0;оплате</translation>
    </message>
    <message>
        <source>Cancel order</source>
        <translation>Отменить заказ</translation>
    </message>
    <message>
        <source>The order will be cancelled when you exit</source>
        <translation>При выходе заказ будет отменён</translation>
    </message>
</context>
<context>
    <name>PaymentReceiptOfferContent</name>
    <message>
        <source>Let's save nature together!</source>
        <translation>Давайте беречь природу вместе!</translation>
    </message>
    <message>
        <source>Print</source>
        <translation>Напечатать</translation>
    </message>
    <message>
        <source>Receipts_eco_warning</source>
        <translation>Электронный чек не&#xa0;потеряется, и&#xa0;на&#xa0;него не&#xa0;нужна бумага</translation>
    </message>
    <message>
        <source>Receive with order</source>
        <translation>Получить с&#xa0;заказом</translation>
    </message>
    <message>
        <source>Send e-receipt</source>
        <translation>Отправить электронный чек</translation>
    </message>
    <message>
        <source>Try to avoid printing receipts unless necessary</source>
        <translation>Старайтесь не&#xa0;печатать чеки без необходимости</translation>
    </message>
</context>
<context>
    <name>PaymentReceiptSend</name>
    <message>
        <source>Apply</source>
        <translation>Готово</translation>
    </message>
    <message>
        <source>Choose the way to send your receipt</source>
        <translation>Куда отправить чек?</translation>
    </message>
    <message>
        <source>E-mail</source>
        <translation>Почта</translation>
    </message>
    <message>
        <source>Invalid email address</source>
        <translation>Неверный адрес почты</translation>
    </message>
    <message>
        <source>Phone</source>
        <translation>Телефон</translation>
    </message>
    <message>
        <source>Send a receipt by email</source>
        <translation>Отправить чек на&#xa0;почту</translation>
    </message>
    <message>
        <source>Send a receipt by phone</source>
        <translation>Отправить чек по&#xa0;телефону</translation>
    </message>
</context>
<context>
    <name>PaymentSelectionContent</name>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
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
</context>
<context>
    <name>PrefiscalPrintingPopup</name>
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
    <name>QrCodePaymentErrorPopup</name>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Payment failed, please try again</source>
        <translation>Оплата не&#xa0;прошла, попробуйте&#xa0;ещё&#xa0;раз</translation>
    </message>
    <message>
        <source>Try again</source>
        <translation>Попробовать ещё раз</translation>
    </message>
</context>
<context>
    <name>QuestionDrawer</name>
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
    <name>QuitConfirmingDrawer</name>
    <message>
        <source>Are you sure you want to cancel the order?</source>
        <translation>Вы уверены, что хотите отменить заказ?</translation>
    </message>
</context>
<context>
    <name>RefundPopup</name>
    <message>
        <source>CANCEL</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Check that the code you entered is correct</source>
        <translation>Проверьте, правильно ли введён код</translation>
    </message>
    <message>
        <source>Enter confirmation code&lt;br&gt;for a refund transaction</source>
        <translation>Введите код&lt;br&gt;для подтверждения возврата</translation>
    </message>
</context>
<context>
    <name>RefundResult</name>
    <message>
        <source>Ok</source>
        <translation>Ок</translation>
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
    <name>SessionExpiredWarningDrawer</name>
    <message>
        <source>Do you still want to proceed with the order?</source>
        <translation>Вы хотите продолжить оформление заказа?</translation>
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
<context>
    <name>Window</name>
    <message>
        <source>Couldn't send refund confirmation</source>
        <translation>Деньги возвращены, но&#xa0;подтверждение возврата не&#xa0;отправлено. Обратитесь к&#xa0;сотруднику</translation>
    </message>
</context>
</TS>
