<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en_US">
<context>
    <name>OfferGroupsView</name>
    <message>
        <source>Currrent amount : </source>
        <translation>Current amount : </translation>
    </message>
</context>
<context>
    <name>ProductRemovingPopup</name>
    <message>
        <source>Product with marking code that you have scanned was not found in basket</source>
        <translation>There is no product with this marking code in your basket</translation>
    </message>
</context>
</TS>
