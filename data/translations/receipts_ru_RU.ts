<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="ru_RU">
<context>
    <name>Core</name>
    <message>
        <source>COULD NOT SEND THE ORDER</source>
        <translation>ЗАКАЗ НЕ ОТПРАВЛЕН</translation>
    </message>
    <message>
        <source>PLEASE CONTACT THE CASHIER</source>
        <translation>ОБРАТИТЕСЬ К КАССИРУ</translation>
    </message>
    <message>
        <source>WITH THE CHECK</source>
        <translation>С ЭТИМ ЧЕКОМ</translation>
    </message>
    <message>
        <source>Total</source>
        <translation>Итого</translation>
    </message>
    <message>
        <source>Paid</source>
        <translation>Оплачено</translation>
    </message>
    <message>
        <source>Please pay at the cash desk</source>
        <translation>Оплатите заказ на кассе</translation>
    </message>
    <message>
        <source>Your order number is</source>
        <translation>Номер вашего заказа</translation>
    </message>
    <message>
        <source>Your locator number is</source>
        <translation>Номер вашего локатора</translation>
    </message>
</context>
</TS>
