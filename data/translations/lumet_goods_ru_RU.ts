<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="ru_RU">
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
    <name>CartLineTexts</name>
    <message>
        <source>Award product</source>
        <translation>Подарок</translation>
    </message>
</context>
<context>
    <name>CartModifiersText</name>
    <message>
        <source>Added:</source>
        <translation>Добавлено:</translation>
    </message>
    <message>
        <source>Removed:</source>
        <translation>Убрано:</translation>
    </message>
</context>
<context>
    <name>CartResetNotification</name>
    <message>
        <source>Are you sure you want to exit?&lt;br&gt;Your cart will not be saved</source>
        <translation>Вы уверены, что хотите выйти?&lt;br&gt;Корзина не&amp;nbsp;сохранится</translation>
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
    <name>CouponPopup</name>
    <message>
        <source>Activate</source>
        <translation>Активировать</translation>
    </message>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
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
</context>
<context>
    <name>Footer</name>
    <message>
        <source>Cart is empty</source>
        <translation>Корзина пуста</translation>
    </message>
    <message>
        <source>Get bonuses</source>
        <translation>Получить бонусы</translation>
    </message>
    <message>
        <source>Pay</source>
        <translation>Оплатить</translation>
    </message>
</context>
<context>
    <name>FooterBackButton</name>
    <message>
        <source>EXIT</source>
        <translation>ВЫХОД</translation>
    </message>
</context>
<context>
    <name>Header</name>
    <message>
        <source>Offers</source>
        <translation>Предложения</translation>
    </message>
    <message>
        <source>Use coupon</source>
        <translation>Ввести купон</translation>
    </message>
</context>
<context>
    <name>MyCartPage</name>
    <message>
        <source>Use coupon</source>
        <translation>Ввести купон</translation>
    </message>
    <message>
        <source>You may find this useful</source>
        <translation>Вам может понравиться</translation>
    </message>
</context>
<context>
    <name>MyCartProductCard</name>
    <message>
        <source>Configure</source>
        <translation>Настроить</translation>
    </message>
    <message>
        <source>Make combo</source>
        <translation>Собрать комбо</translation>
    </message>
    <message>
        <source>Total: </source>
        <translation>Всего: </translation>
    </message>
</context>
<context>
    <name>OfferDelegate</name>
    <message>
        <source>Choose</source>
        <translation>Выбрать</translation>
    </message>
    <message>
        <source>Selected</source>
        <translation>Выбрано</translation>
    </message>
</context>
<context>
    <name>OfferGroupsView</name>
    <message>
        <source>Choose</source>
        <translation>Выбрать</translation>
    </message>
    <message>
        <source>Choose Offer</source>
        <translation>Выберите предложение</translation>
    </message>
    <message>
        <source>Continue</source>
        <translation>Продолжить</translation>
    </message>
    <message>
        <source>Currrent amount : </source>
        <translation>Выбрано: </translation>
    </message>
    <message>
        <source>Selected</source>
        <translation>Выбрано</translation>
    </message>
    <message>
        <source>Skip</source>
        <translation>Пропустить</translation>
    </message>
</context>
<context>
    <name>OfferPage</name>
    <message>
        <source>Maximum amount : </source>
        <translation>Не больше: </translation>
    </message>
    <message>
        <source>Minimum amount : </source>
        <translation>Не меньше: </translation>
    </message>
</context>
<context>
    <name>OffersSelectionErrorPopup</name>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Offers are not selected correctly</source>
        <translation>Предложения выбраны неверно</translation>
    </message>
</context>
<context>
    <name>OffersView</name>
    <message>
        <source>Add</source>
        <translation>Добавить</translation>
    </message>
    <message>
        <source>Back to selection</source>
        <translation>Назад к&#xa0;выбору</translation>
    </message>
</context>
<context>
    <name>OrderTypeSelector</name>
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
    <name>OutOfStockOverlay</name>
    <message>
        <source>Out of stock</source>
        <translation>Нет в&#xa0;наличии</translation>
    </message>
</context>
<context>
    <name>PackageGroupHeader</name>
    <message>
        <source>Configure</source>
        <translation>Настроить</translation>
    </message>
    <message>
        <source>Select %1</source>
        <translation>Выберите «%1»</translation>
    </message>
</context>
<context>
    <name>ProductBar</name>
    <message>
        <source>Add</source>
        <translation>Добавить</translation>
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
    <name>PromoDishDelegate</name>
    <message>
        <source>Add</source>
        <translation>Добавить</translation>
    </message>
</context>
<context>
    <name>ProposalPopup</name>
    <message>
        <source>No, thanks</source>
        <translation>Нет, спасибо</translation>
    </message>
</context>
<context>
    <name>RelatedProductsPopup</name>
    <message>
        <source>Your choice goes perfectly with:</source>
        <translation>К вашему выбору отлично подойдёт:</translation>
    </message>
</context>
<context>
    <name>Traits</name>
    <message>
        <source>from </source>
        <translation>от </translation>
    </message>
</context>
<context>
    <name>TriggerPackagePopup</name>
    <message>
        <source>Upgrade to a combo for more!</source>
        <translation>В комбо выгоднее!</translation>
    </message>
</context>
</TS>
