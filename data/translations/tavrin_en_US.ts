<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en_US">
<context>
    <name>AgeVerificationPage</name>
    <message>
        <source>AgeVerificationNotice</source>
        <translation>This product is sold to adults only. When you collect your order, our staff may ask for proof of your age.</translation>
    </message>
    <message>
        <source>Are you 18 y.o?</source>
        <translation>Are you&lt;br&gt;18 years old?</translation>
    </message>
</context>
<context>
    <name>Dialogues</name>
    <message>
        <source>ConfirmClearBasketMessage</source>
        <translation>Remove everything from your basket?</translation>
    </message>
    <message>
        <source>RemoveGoodNameless</source>
        <translation>Remove this item from your order?</translation>
    </message>
</context>
<context>
    <name>KeyboardDrawer</name>
    <message>
        <source>Cancelation</source>
        <translation>Cancel</translation>
    </message>
</context>
<context>
    <name>OrderNumberPage</name>
    <message>
        <source>You can track your order USING QR CODE</source>
        <translation>You can track your order
USING QR CODE</translation>
    </message>
</context>
<context>
    <name>PaymentErrorPage</name>
    <message>
        <source>Unfortunately,&lt;br&gt; payment for your order&lt;br&gt; has gone through</source>
        <translation>Unfortunately,&lt;br&gt; payment for your order&lt;br&gt; has not gone through</translation>
    </message>
</context>
<context>
    <name>PaymentPage</name>
    <message>
        <source>Insert the card&lt;br&gt; and follow instruction&lt;br&gt; on terminal</source>
        <translation>Insert the card&lt;br&gt; and follow the instructions&lt;br&gt; on the terminal</translation>
    </message>
</context>
<context>
    <name>PaymentSelectionPage</name>
    <message>
        <source>Cancel_tavrin</source>
        <translation>Cancel</translation>
    </message>
    <message>
        <source>Don't have card? Pay by QR code</source>
        <translation>Don't have a card? Pay by QR code</translation>
    </message>
</context>
<context>
    <name>ProductInfoContent</name>
    <message>
        <source>Caloricities</source>
        <translation>Calories</translation>
    </message>
    <message>
        <source>Ok_tavrin</source>
        <translation>OK</translation>
    </message>
    <message>
        <source>Product details per 100 gr.</source>
        <translation>Product details per 100 g</translation>
    </message>
    <message>
        <source>gr</source>
        <translation>g</translation>
    </message>
</context>
<context>
    <name>PromoCodePopup</name>
    <message>
        <source>promocode_error_text</source>
        <translation>This promo code is not valid</translation>
    </message>
</context>
<context>
    <name>QrCodePaymentPopup</name>
    <message>
        <source>Pay new scan the QR CODE</source>
        <translation>To pay, scan the QR code</translation>
    </message>
</context>
</TS>
