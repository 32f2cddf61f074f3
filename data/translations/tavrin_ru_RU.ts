<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="ru_RU">
<context>
    <name>AgeVerificationPage</name>
    <message>
        <source>AgeVerificationNotice</source>
        <translation>Этот товар продаётся только совершеннолетним. При выдаче заказа сотрудник может попросить документ, подтверждающий возраст.</translation>
    </message>
    <message>
        <source>Are you 18 y.o?</source>
        <translation>Вам есть&lt;br&gt;18 лет?</translation>
    </message>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Continue</source>
        <translation>Продолжить</translation>
    </message>
</context>
<context>
    <name>CartPage</name>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Clear basket</source>
        <translation>Очистить корзину</translation>
    </message>
    <message>
        <source>Dine in</source>
        <translation>В зале</translation>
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
        <source>Promo code</source>
        <translation>Промокод</translation>
    </message>
    <message>
        <source>Sum to pay:</source>
        <translation>К оплате:</translation>
    </message>
    <message>
        <source>To go</source>
        <translation>С собой</translation>
    </message>
    <message>
        <source>Your order</source>
        <translation>Ваш заказ</translation>
    </message>
</context>
<context>
    <name>CartPreviewProductCard</name>
    <message>
        <source>Award product</source>
        <translation>Подарок</translation>
    </message>
</context>
<context>
    <name>CartProductSelectedModifiers</name>
    <message>
        <source>Others: %1</source>
        <translation>И ещё: %1</translation>
    </message>
</context>
<context>
    <name>CategoryView</name>
    <message>
        <source>Promo code</source>
        <translation>Промокод</translation>
    </message>
</context>
<context>
    <name>ChosenModifiers</name>
    <message>
        <source>Always fresh, just the way you like it</source>
        <translation>Всегда свежее — так, как любите вы</translation>
    </message>
</context>
<context>
    <name>ComboProductCard</name>
    <message>
        <source>Configure</source>
        <translation>Настроить</translation>
    </message>
    <message>
        <source>Select</source>
        <translation>Выбрать</translation>
    </message>
</context>
<context>
    <name>CompleteRefundPopup</name>
    <message>
        <source>Close</source>
        <translation>Закрыть</translation>
    </message>
    <message>
        <source>Refund was successfully completed!</source>
        <translation>Возврат успешно выполнен!</translation>
    </message>
</context>
<context>
    <name>CornerTab</name>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
</context>
<context>
    <name>Dialogues</name>
    <message>
        <source>ConfirmClearBasketMessage</source>
        <translation>Убрать из&#xa0;корзины все товары?</translation>
    </message>
    <message>
        <source>RemoveGoodNameless</source>
        <translation>Убрать этот товар из&#xa0;заказа?</translation>
    </message>
</context>
<context>
    <name>GoodPrice</name>
    <message>
        <source>from </source>
        <translation>от </translation>
    </message>
</context>
<context>
    <name>KeyboardDrawer</name>
    <message>
        <source>Cancelation</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Continue</source>
        <translation>Продолжить</translation>
    </message>
</context>
<context>
    <name>LanguageChangePopup</name>
    <message>
        <source>Choose the language</source>
        <translation>Выберите язык</translation>
    </message>
</context>
<context>
    <name>MenuPage</name>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Here</source>
        <translation>В зале</translation>
    </message>
    <message>
        <source>Mini screen</source>
        <translation>Мини-экран</translation>
    </message>
    <message>
        <source>Place order</source>
        <translation>Заказать</translation>
    </message>
    <message>
        <source>To Go</source>
        <translation>С собой</translation>
    </message>
    <message>
        <source>To cart</source>
        <translation>В корзину</translation>
    </message>
</context>
<context>
    <name>MessagePopup</name>
    <message>
        <source>Close</source>
        <translation>Закрыть</translation>
    </message>
</context>
<context>
    <name>ModifierGroupList</name>
    <message>
        <source>Modifiers</source>
        <translation>Добавки</translation>
    </message>
</context>
<context>
    <name>ModifierView</name>
    <message>
        <source>Minimum</source>
        <translation>Минимум</translation>
    </message>
    <message>
        <source>You can add %1/%3</source>
        <translation>Можно добавить %1/%3</translation>
    </message>
    <message>
        <source>You can leave out %1/%2</source>
        <translation>Можно убрать %1/%2</translation>
    </message>
</context>
<context>
    <name>OrderNumberPage</name>
    <message>
        <source>Don't forget to pick up your printed receipt</source>
        <translation>Не забудьте забрать чек</translation>
    </message>
    <message>
        <source>Go to the checkout to pay. We will start preparing your order after payment</source>
        <translation>Пройдите на&#xa0;кассу для оплаты. Мы&#xa0;начнём готовить заказ после&#xa0;оплаты</translation>
    </message>
    <message>
        <source>Remember or take a photo of your order number</source>
        <translation>Запомните или сфотографируйте номер&#xa0;заказа</translation>
    </message>
    <message>
        <source>Thanks for your order</source>
        <translation>Спасибо за&#xa0;заказ</translation>
    </message>
    <message>
        <source>You can track your order USING QR CODE</source>
        <translation>Следите за&#xa0;заказом
ПО QR-КОДУ</translation>
    </message>
</context>
<context>
    <name>OrderSummary</name>
    <message>
        <source>Check</source>
        <translation>Чек</translation>
    </message>
    <message>
        <source>Order</source>
        <translation>Заказ</translation>
    </message>
    <message>
        <source>Print check</source>
        <translation>Напечатать чек</translation>
    </message>
    <message>
        <source>Send check</source>
        <translation>Отправить чек на&#xa0;почту</translation>
    </message>
    <message>
        <source>Total sum</source>
        <translation>Итого</translation>
    </message>
</context>
<context>
    <name>OrderTypePanel</name>
    <message>
        <source>Here</source>
        <translation>В зале</translation>
    </message>
    <message>
        <source>How to collect an order?</source>
        <translation>Где будете есть?</translation>
    </message>
    <message>
        <source>To Go</source>
        <translation>С собой</translation>
    </message>
</context>
<context>
    <name>OutcomeFlow</name>
    <message>
        <source>Please contact a cashier.</source>
        <translation>Пожалуйста, обратитесь к&#xa0;кассиру.</translation>
    </message>
    <message>
        <source>The card terminal is out of order.</source>
        <translation>Банковский терминал не&#xa0;работает.</translation>
    </message>
    <message>
        <source>The money was returned, but the refund could not be recorded.</source>
        <translation>Деньги возвращены, но&#xa0;возврат не&#xa0;удалось записать.</translation>
    </message>
    <message>
        <source>The money was returned, but the refund receipt could not be printed.</source>
        <translation>Деньги возвращены, но&#xa0;чек возврата напечатать не&#xa0;удалось.</translation>
    </message>
    <message>
        <source>The order could not be placed.</source>
        <translation>Не удалось оформить заказ.</translation>
    </message>
    <message>
        <source>The receipt could not be printed, and the order is not placed.</source>
        <translation>Не удалось напечатать чек, заказ не&#xa0;оформлен.</translation>
    </message>
    <message>
        <source>The refund has not gone through.</source>
        <translation>Возврат не&#xa0;прошёл.</translation>
    </message>
    <message>
        <source>Your order %1 is placed, but the receipt could not be printed.</source>
        <translation>Ваш заказ %1 принят, но&#xa0;чек напечатать не&#xa0;удалось.</translation>
    </message>
</context>
<context>
    <name>PackagePage</name>
    <message>
        <source>Add</source>
        <translation>Добавить</translation>
    </message>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Save</source>
        <translation>Сохранить</translation>
    </message>
    <message>
        <source>Select</source>
        <translation>Выбрать</translation>
    </message>
</context>
<context>
    <name>PaymentErrorPage</name>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Continue</source>
        <translation>Продолжить</translation>
    </message>
    <message>
        <source>PLEASE WAIT</source>
        <translation>ПОЖАЛУЙСТА, ПОДОЖДИТЕ</translation>
    </message>
    <message>
        <source>Return to the payment selection</source>
        <translation>Вернитесь к&#xa0;выбору способа оплаты</translation>
    </message>
    <message>
        <source>Try again&lt;br&gt; or return to the menu</source>
        <translation>Попробуйте ещё раз&lt;br&gt; или вернитесь в&amp;nbsp;меню</translation>
    </message>
    <message>
        <source>Unfortunately,&lt;br&gt; payment for your order&lt;br&gt; has gone through</source>
        <translation>К сожалению,&lt;br&gt; оплата заказа&lt;br&gt; не&amp;nbsp;прошла</translation>
    </message>
</context>
<context>
    <name>PaymentPage</name>
    <message>
        <source>Insert the card&lt;br&gt; and follow instruction&lt;br&gt; on terminal</source>
        <translation>Вставьте карту&lt;br&gt; и&amp;nbsp;следуйте указаниям&lt;br&gt; на&amp;nbsp;терминале</translation>
    </message>
</context>
<context>
    <name>PaymentSelectionPage</name>
    <message>
        <source>Cancel_tavrin</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Choose a payment method:</source>
        <translation>Выберите способ оплаты:</translation>
    </message>
    <message>
        <source>Don't have card? Pay by QR code</source>
        <translation>Нет карты? Оплатите по&#xa0;QR-коду</translation>
    </message>
    <message>
        <source>Payment at the checkout</source>
        <translation>Оплата на&#xa0;кассе</translation>
    </message>
    <message>
        <source>Payment by QR</source>
        <translation>Оплата по&#xa0;QR-коду</translation>
    </message>
    <message>
        <source>Payment by card</source>
        <translation>Оплата картой</translation>
    </message>
    <message>
        <source>We'll start preparing your order after payment</source>
        <translation>Начнём готовить заказ после оплаты</translation>
    </message>
</context>
<context>
    <name>ProductCardWithCounter</name>
    <message>
        <source>Remove</source>
        <translation>Убрать</translation>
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
        <source>Fats</source>
        <translation>Жиры</translation>
    </message>
    <message>
        <source>Info</source>
        <translation>Информация</translation>
    </message>
    <message>
        <source>Ok_tavrin</source>
        <translation>Понятно</translation>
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
        <source>gr</source>
        <translation>г</translation>
    </message>
    <message>
        <source>kcal</source>
        <translation>ккал</translation>
    </message>
</context>
<context>
    <name>ProductPage</name>
    <message>
        <source>Add</source>
        <translation>Добавить</translation>
    </message>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Next</source>
        <translation>Далее</translation>
    </message>
    <message>
        <source>Save</source>
        <translation>Сохранить</translation>
    </message>
</context>
<context>
    <name>ProductRemovingPopup</name>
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
    <name>PromoCodePopup</name>
    <message>
        <source>Activate</source>
        <translation>Применить</translation>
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
        <source>Continue</source>
        <translation>Продолжить</translation>
    </message>
    <message>
        <source>Promo code</source>
        <translation>Промокод</translation>
    </message>
    <message>
        <source>Successfully!</source>
        <translation>Промокод применён!</translation>
    </message>
    <message>
        <source>Welcome, enter promo code!</source>
        <translation>Добро пожаловать! Введите промокод</translation>
    </message>
    <message>
        <source>promocode_error_text</source>
        <translation>Этот промокод не&#xa0;подходит</translation>
    </message>
</context>
<context>
    <name>PromoDishDelegate</name>
    <message>
        <source>Add</source>
        <translation>Добавить</translation>
    </message>
</context>
<context>
    <name>QrCodePaymentPopup</name>
    <message>
        <source>Pay new scan the QR CODE</source>
        <translation>Для оплаты
отсканируйте QR-код</translation>
    </message>
</context>
<context>
    <name>ReceiptEmailPopup</name>
    <message>
        <source>Apply</source>
        <translation>Применить</translation>
    </message>
    <message>
        <source>Close</source>
        <translation>Закрыть</translation>
    </message>
    <message>
        <source>Email added successfully</source>
        <translation>Адрес почты добавлен</translation>
    </message>
    <message>
        <source>Enter your email</source>
        <translation>Введите e-mail</translation>
    </message>
    <message>
        <source>Invalid email address</source>
        <translation>Неверный адрес почты</translation>
    </message>
    <message>
        <source>We will send the receipt to your email!</source>
        <translation>Мы отправим чек на&#xa0;вашу почту!</translation>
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
    <name>RelatedGoodsPage</name>
    <message>
        <source>Add to order?</source>
        <translation>Добавить к&#xa0;заказу?</translation>
    </message>
</context>
<context>
    <name>RelatedGoodsPopup</name>
    <message>
        <source>Add</source>
        <translation>Добавить</translation>
    </message>
    <message>
        <source>Next</source>
        <translation>Далее</translation>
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
    <name>SessionExpiredWarningPopup</name>
    <message>
        <source>Cancel the order?</source>
        <translation>Отменить заказ?</translation>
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
    <name>StockCover</name>
    <message>
        <source>Out of stock</source>
        <translation>Нет в&#xa0;наличии</translation>
    </message>
</context>
<context>
    <name>TavKeyboard</name>
    <message>
        <source>SPACE</source>
        <translation>ПРОБЕЛ</translation>
    </message>
</context>
<context>
    <name>TotalFooter</name>
    <message>
        <source>Total:</source>
        <translation>Итого:</translation>
    </message>
</context>
<context>
    <name>TriggerPackagePopup</name>
    <message>
        <source>Make combo</source>
        <translation>Собрать комбо</translation>
    </message>
</context>
</TS>
