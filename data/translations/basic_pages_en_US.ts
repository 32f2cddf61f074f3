<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en_US">
<context>
    <name>AgeVerificationPopup</name>
    <message>
        <source>* Russian Ministry of Industry and Trade order dated 31 May 2017. N 1728&lt;br&gt;** Federal Law of 22.11.1996 No. 17 "On state regulation of production and turnover of ethyl alcohol, alcoholic and alcohol-containing products on restriction of consumption and (drinking) of alcoholic products", paragraph 2, article 16&lt;br&gt;*** Food products of proper quality cannot be returned and exchanged. (Law of the Russian Federation from 07.02.1992 № 2300-1 "About protection of the rights of consumers")</source>
        <translation>* Order of the Russian Ministry of Industry and Trade of 31 May 2017, No.&amp;nbsp;1728&lt;br&gt;** Federal Law of 22.11.1995 No.&amp;nbsp;171-FZ "On state regulation of the production and turnover of ethyl alcohol, alcoholic and alcohol-containing products and on restriction of the consumption (drinking) of alcoholic products", paragraph 2, article 16&lt;br&gt;*** Food products of proper quality cannot be returned or exchanged (Law of the Russian Federation of 07.02.1992 No.&amp;nbsp;2300-1 "On protection of consumer rights")</translation>
    </message>
    <message>
        <source>Alcoholic products is sold only to people over 18 years old and must be presented with proof of identity*.</source>
        <translation>Alcoholic products are sold only to people aged 18 or over, who must present proof of identity*.</translation>
    </message>
    <message>
        <source>Do you confirm that you are over 18 years old?</source>
        <translation>Do you confirm that you are aged 18 or over?</translation>
    </message>
</context>
<context>
    <name>AwardProductRemovingPopup</name>
    <message>
        <source>Save in order</source>
        <translation>Save in order</translation>
    </message>
</context>
<context>
    <name>CartPage</name>
    <message>
        <source>We recommend to try</source>
        <translation>We recommend trying</translation>
    </message>
</context>
<context>
    <name>CheckSendPopup</name>
    <message>
        <source>How do you want to recive your recipe?</source>
        <translation>How do you want to receive your receipt?</translation>
    </message>
    <message>
        <source>Incorrerct email address</source>
        <translation>Incorrect email address</translation>
    </message>
    <message>
        <source>Print a check only if absolutely necessary</source>
        <translation>Print a check only if absolutely necessary</translation>
    </message>
</context>
<context>
    <name>ExternalPaymentAuthErrorPage</name>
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
    <name>LoyaltyChoicePopup</name>
    <message>
        <source>Enter code from push or sms notifications</source>
        <translation>Enter the code from the push notification or SMS</translation>
    </message>
    <message>
        <source>Scan the QR-code or loyalty card</source>
        <translation>Scan the QR code or loyalty card</translation>
    </message>
    <message>
        <source>sendNotificationErrorText</source>
        <translation>We could not send you the confirmation code.&lt;br&gt;Try again, or go on without bonuses</translation>
    </message>
</context>
<context>
    <name>LoyaltyHeader</name>
    <message>
        <source>&lt;b&gt;%1, QR-code was scanned successfully&lt;/b&gt;&lt;br&gt;Bonuses will be awarded after payment for the order</source>
        <translation>&lt;b&gt;%1, QR code was scanned successfully&lt;/b&gt;&lt;br&gt;Bonuses will be awarded after payment for the order</translation>
    </message>
</context>
<context>
    <name>LoyaltyPayingErrorPage</name>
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
    <name>LoyaltyPayingPage</name>
    <message>
        <source>Enter the amount of bonuses you want to write off:</source>
        <translation>Enter the amount of bonuses you want to write off:</translation>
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
    <name>OrderNumberPage</name>
    <message>
        <source>Payment was successful&lt;br&gt;The receipt was sent on email</source>
        <translation>Payment was successful&lt;br&gt;The receipt was sent by email</translation>
    </message>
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
    <name>PaymentPage</name>
    <message>
        <source>Follow instruction on pinpad</source>
        <translation>Follow the instructions on the pinpad</translation>
    </message>
</context>
<context>
    <name>PaymentSelectionPage</name>
    <message>
        <source>Change how you reciev a receipt</source>
        <translation>Change how you receive the receipt</translation>
    </message>
</context>
<context>
    <name>PrefiscalPrintingPage</name>
    <message>
        <source>Printing fiscal receipt error</source>
        <translation>Printing fiscal receipt error</translation>
    </message>
</context>
<context>
    <name>ProductInfoContent</name>
    <message>
        <source>Caloricities</source>
        <translation>Calories</translation>
    </message>
    <message>
        <source>Product details for selected dishes of combo</source>
        <translation>Product details for the selected dishes of the combo</translation>
    </message>
    <message>
        <source>Product details per 100 gr.</source>
        <translation>Product details per 100 g</translation>
    </message>
    <message>
        <source>To view information about a dish details, click on it</source>
        <translation>To view information about a dish, click on it</translation>
    </message>
    <message>
        <source>gr</source>
        <translation>g</translation>
    </message>
</context>
<context>
    <name>ProductRemovingPopup</name>
    <message>
        <source>Please scan marking code to remove&lt;br&gt;&lt;b&gt;%1&lt;/b&gt;</source>
        <translation>Please scan the marking code to remove&lt;br&gt;&lt;b&gt;%1&lt;/b&gt;</translation>
    </message>
    <message>
        <source>Product with marking code that you have scanned was not found in basket</source>
        <translation>The product with the marking code that you have scanned was not found in the basket</translation>
    </message>
    <message>
        <source>You really want to remove&lt;br&gt;&lt;b&gt;%1&lt;/b&gt;</source>
        <translation>Do you really want to remove&lt;br&gt;&lt;b&gt;%1&lt;/b&gt;?</translation>
    </message>
</context>
<context>
    <name>QrCodePaymentPage</name>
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
    <name>UnfixedPage</name>
    <message>
        <source>unfixedText</source>
        <translation>The card terminal is out of order.
Please ask a cashier for help.

Touch the screen to continue</translation>
    </message>
</context>
</TS>
