<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en_US">
<context>
    <name>QrCodePaymentPage</name>
    <message>
        <source>Оплатите в течении</source>
        <translation>Оплатите в течение</translation>
    </message>
</context>
</TS>
