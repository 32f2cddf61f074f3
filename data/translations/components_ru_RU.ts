<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="ru_RU">
<context>
    <name>ScanErrorPopup</name>
    <message>
        <source>alreadyInBasketText</source>
        <translation>Этот товар уже есть в вашем заказе</translation>
    </message>
    <message>
        <source>busyText</source>
        <translation>Подождите, мы ещё проверяем предыдущий товар</translation>
    </message>
    <message>
        <source>genericErrorText</source>
        <translation>Не удалось найти этот товар. Попробуйте ещё раз или обратитесь к сотруднику</translation>
    </message>
    <message>
        <source>genericMarkedErrorText</source>
        <translation>Не удалось проверить код маркировки. Попробуйте ещё раз или обратитесь к сотруднику</translation>
    </message>
    <message>
        <source>notAllowedText</source>
        <translation>Этот товар нельзя купить в киоске. Обратитесь к сотруднику</translation>
    </message>
    <message>
        <source>validationFailedText</source>
        <translation>Код маркировки не прошёл проверку. Возьмите другой товар или обратитесь к сотруднику</translation>
    </message>
    <message>
        <source>wrongBarcodeScannedText</source>
        <translation>Отсканируйте квадратный код маркировки на упаковке, а не штрихкод</translation>
    </message>
</context>
</TS>
