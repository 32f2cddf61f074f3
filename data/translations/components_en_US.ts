<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en_US">
<context>
    <name>AllFuckedUpPage</name>
    <message>
        <source>But everything else was not</source>
        <translation>But the order could not be placed. Please ask a member of staff</translation>
    </message>
</context>
<context>
    <name>FixedPaymentPage</name>
    <message>
        <source>CANCEL</source>
        <translation>Cancel</translation>
    </message>
    <message>
        <source>CANNOT FIX</source>
        <translation>Cannot fix</translation>
    </message>
    <message>
        <source>RETRY</source>
        <translation>Retry</translation>
    </message>
    <message>
        <source>TRYING TO FIX</source>
        <translation>Trying to fix</translation>
    </message>
</context>
<context>
    <name>IdleScreen</name>
    <message>
        <source>How to collect an order?</source>
        <translation>How to collect an order?</translation>
    </message>
</context>
<context>
    <name>MaintenancePage</name>
    <message>
        <source>Terminal temporary unavailable</source>
        <translation>Terminal temporarily unavailable</translation>
    </message>
    <message>
        <source>Сash register shift is open more than 24 hours</source>
        <translation>Cash register shift has been open for more than 24 hours</translation>
    </message>
</context>
<context>
    <name>OrderTypePage</name>
    <message>
        <source>How to collect an order?</source>
        <translation>How to collect an order?</translation>
    </message>
</context>
<context>
    <name>PrintedAfterErrorPage</name>
    <message>
        <source>Placing order was not successful</source>
        <translation>Placing the order was not successful</translation>
    </message>
    <message>
        <source>Please take the receipt
 and contact a cashier</source>
        <translation>Please take the receipt
and contact a cashier</translation>
    </message>
</context>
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
        <translation>This code cannot be used. If the package has a square marking code, please scan that one</translation>
    </message>
</context>
<context>
    <name>Units</name>
    <message>
        <source>шт</source>
        <translation>pcs</translation>
    </message>
</context>
</TS>
