<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en_US">
<context>
    <name>ScanErrorPopup</name>
    <message>
        <source>alreadyInBasketText</source>
        <translation>This item is already in your order</translation>
    </message>
    <message>
        <source>busyText</source>
        <translation>Please wait, we are still checking the previous item</translation>
    </message>
    <message>
        <source>genericErrorText</source>
        <translation>We could not find this item. Please try again or ask a member of staff</translation>
    </message>
    <message>
        <source>genericMarkedErrorText</source>
        <translation>The marking code could not be checked. Please try again or ask a member of staff</translation>
    </message>
    <message>
        <source>notAllowedText</source>
        <translation>This item cannot be bought at the kiosk. Please ask a member of staff</translation>
    </message>
    <message>
        <source>validationFailedText</source>
        <translation>The marking code did not pass the check. Please take another item or ask a member of staff</translation>
    </message>
    <message>
        <source>wrongBarcodeScannedText</source>
        <translation>Please scan the square marking code on the package, not the barcode</translation>
    </message>
</context>
</TS>
