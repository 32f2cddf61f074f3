<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en_US">
<context>
    <name>AgeVerificationPopup</name>
    <message>
        <source>AgeVerificationErrorText</source>
        <translation>This is not a staff card</translation>
    </message>
    <message>
        <source>age_verification_law_1</source>
        <translation>* The law forbids selling such goods to minors</translation>
    </message>
    <message>
        <source>age_verification_law_2</source>
        <translation>** Proof of age is an official document with a photograph</translation>
    </message>
    <message>
        <source>age_verification_law_3</source>
        <translation>*** Food of proper quality cannot be returned or exchanged</translation>
    </message>
    <message>
        <source>age_verification_notice_1</source>
        <translation>This item is sold only to people aged 18 or over*</translation>
    </message>
    <message>
        <source>age_verification_notice_2</source>
        <translation>The staff may ask for a document that proves your age**</translation>
    </message>
    <message>
        <source>age_verification_notice_3</source>
        <translation>Without a document the item will not be handed over, and its price is not refunded***</translation>
    </message>
    <message>
        <source>age_verification_title</source>
        <translation>Are you aged 18 or over?</translation>
    </message>
    <message>
        <source>age_verification_title_decline</source>
        <translation>This item cannot be bought at the kiosk. Please ask at the counter</translation>
    </message>
    <message>
        <source>age_verification_title_decline_cart</source>
        <translation>The kiosk may not sell this. Please take it out of your order:</translation>
    </message>
    <message>
        <source>age_verification_title_verify</source>
        <translation>Please call a member of staff, who will confirm your age with their card</translation>
    </message>
</context>
<context>
    <name>FixedPaymentPopup</name>
    <message>
        <source>CANCEL</source>
        <translation>Cancel</translation>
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
    <name>LoyaltyPaymentErrorPopup</name>
    <message>
        <source>Select an action option:</source>
        <translation>Select an action option:</translation>
    </message>
    <message>
        <source>To retry</source>
        <translation>Retry</translation>
    </message>
</context>
<context>
    <name>LoyaltyPlantScanPopup</name>
    <message>
        <source>Touch the QR code to the reader</source>
        <translation>Touch the QR code to the reader</translation>
    </message>
</context>
<context>
    <name>LoyaltyPushConfirmation</name>
    <message>
        <source>Enter code from push or sms notifications</source>
        <translation>Enter the code from the push notification or SMS</translation>
    </message>
</context>
<context>
    <name>LoyaltyQrCodeContent</name>
    <message>
        <source>Scan the QR-code or loyalty card</source>
        <translation>Scan the QR code or loyalty card</translation>
    </message>
</context>
<context>
    <name>MaintenancePage</name>
    <message>
        <source>Terminal temporary unavailable</source>
        <translation>Terminal temporarily unavailable</translation>
    </message>
</context>
<context>
    <name>MyLoyaltyChoicePopup</name>
    <message>
        <source>authExternalErrorText</source>
        <translation>The loyalty system did not let you in.&lt;br&gt;You can still order without bonuses</translation>
    </message>
    <message>
        <source>sendNotificationErrorText</source>
        <translation>We could not send you the confirmation code.&lt;br&gt;Try again, or go on without bonuses</translation>
    </message>
    <message>
        <source>sendUserDataErrorText</source>
        <translation>We could not accept your details.&lt;br&gt;Check the number, or go on without bonuses</translation>
    </message>
</context>
<context>
    <name>MyOrderNumberPopup</name>
    <message>
        <source>Please, pay for your order at the cashier counter</source>
        <translation>Please pay for your order at the cashier counter</translation>
    </message>
    <message>
        <source>The order cannot be placed, please contact manager&lt;br&gt;and provide your order number at the cashier counter</source>
        <translation>The order cannot be placed. Please contact the manager&lt;br&gt;and give your order number at the cashier counter</translation>
    </message>
</context>
<context>
    <name>MyPaymentPopup</name>
    <message>
        <source>Follow instruction on pinpad</source>
        <translation>Follow the instructions on the pinpad</translation>
    </message>
</context>
<context>
    <name>MyQrCodePaymentPopup</name>
    <message>
        <source>Scan the QR-code</source>
        <translation>Scan the QR code</translation>
    </message>
    <message>
        <source>device camera or directly in the bank application</source>
        <translation>with the device camera or directly in the bank application</translation>
    </message>
    <message>
        <source>Оплатите в течение</source>
        <translation>Please pay within</translation>
    </message>
</context>
<context>
    <name>OrderTypePopup</name>
    <message>
        <source>CANCEL</source>
        <translation>Cancel</translation>
    </message>
    <message>
        <source>How to collect an order?</source>
        <translation>How to collect an order?</translation>
    </message>
</context>
<context>
    <name>PaymentReceiptOfferContent</name>
    <message>
        <source>Receipts_eco_warning</source>
        <translation>An electronic receipt does not get lost, and it takes no paper</translation>
    </message>
</context>
<context>
    <name>PrefiscalPrintingPopup</name>
    <message>
        <source>Printing fiscal receipt error</source>
        <translation>Printing fiscal receipt error</translation>
    </message>
</context>
<context>
    <name>RefundPopup</name>
    <message>
        <source>CANCEL</source>
        <translation>Cancel</translation>
    </message>
</context>
<context>
    <name>UnfixedPage</name>
    <message>
        <source>unfixedText</source>
        <translation>The card terminal is out of order.
Please ask a cashier for help.

Touch the screen to continue</translation>
    </message>
</context>
<context>
    <name>Window</name>
    <message>
        <source>Couldn't send refund confirmation</source>
        <translation>The money was returned, but the refund could not be confirmed. Please ask a member of staff</translation>
    </message>
</context>
</TS>
