<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="ru_RU">
<context>
    <name>AllFuckedUpPage</name>
    <message>
        <source>But everything else was not</source>
        <translation>Но оформить заказ не&#xa0;удалось. Обратитесь к&#xa0;сотруднику</translation>
    </message>
    <message>
        <source>GOODBYE</source>
        <translation>ДО СВИДАНИЯ</translation>
    </message>
    <message>
        <source>Payment was successful</source>
        <translation>Оплата прошла успешно</translation>
    </message>
    <message>
        <source>We're sorry</source>
        <translation>Приносим извинения</translation>
    </message>
</context>
<context>
    <name>Banner</name>
    <message>
        <source>Out of stock</source>
        <translation>Нет в&#xa0;наличии</translation>
    </message>
</context>
<context>
    <name>FatalError</name>
    <message>
        <source>FATAL ERROR</source>
        <translation>КРИТИЧЕСКАЯ ОШИБКА</translation>
    </message>
</context>
<context>
    <name>FixedPaymentPage</name>
    <message>
        <source>CANCEL</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>CANNOT FIX</source>
        <translation>Не удалось восстановить работу терминала</translation>
    </message>
    <message>
        <source>Payment was not successful</source>
        <translation>Оплата не&#xa0;прошла</translation>
    </message>
    <message>
        <source>RETRY</source>
        <translation>Повторить</translation>
    </message>
    <message>
        <source>TRYING TO FIX</source>
        <translation>Восстанавливаем работу терминала</translation>
    </message>
</context>
<context>
    <name>GoodTraits</name>
    <message>
        <source>Removed: %1</source>
        <translation>Убрано: %1</translation>
    </message>
</context>
<context>
    <name>GoodsGroup</name>
    <message>
        <source>universalGroupUuid</source>
        <comment>name</comment>
        <translation>Всё меню</translation>
    </message>
</context>
<context>
    <name>IdleScreen</name>
    <message>
        <source>Change the language</source>
        <translation>Выберите язык</translation>
    </message>
    <message>
        <source>Here</source>
        <translation>В зале</translation>
    </message>
    <message>
        <source>How to collect an order?</source>
        <translation>Где вы&#xa0;будете есть?</translation>
    </message>
    <message>
        <source>To Go</source>
        <translation>С собой</translation>
    </message>
</context>
<context>
    <name>MaintenancePage</name>
    <message>
        <source>Bank terminal is not available</source>
        <translation>Банковский терминал недоступен</translation>
    </message>
    <message>
        <source>Cash register error</source>
        <translation>Ошибка кассы</translation>
    </message>
    <message>
        <source>Cash register is not available</source>
        <translation>Касса недоступна</translation>
    </message>
    <message>
        <source>Cash register is out of paper</source>
        <translation>В кассе закончилась бумага</translation>
    </message>
    <message>
        <source>Cash register shift is closed</source>
        <translation>Кассовая смена закрыта</translation>
    </message>
    <message>
        <source>No connection to the main cash register</source>
        <translation>Нет связи с&#xa0;главной кассой</translation>
    </message>
    <message>
        <source>Terminal temporary unavailable</source>
        <translation>Терминал временно не&#xa0;работает</translation>
    </message>
    <message>
        <source>There was an error, we are already fixing it</source>
        <translation>Произошла ошибка, мы&#xa0;уже её&#xa0;исправляем</translation>
    </message>
    <message>
        <source>Сash register shift is open more than 24 hours</source>
        <translation>Кассовая смена открыта более 24&#xa0;часов</translation>
    </message>
</context>
<context>
    <name>MediaPage</name>
    <message>
        <source>Image doesn't exist</source>
        <translation>Изображение не&#xa0;найдено</translation>
    </message>
    <message>
        <source>Selected invalid media mode</source>
        <translation>Выбран неверный режим показа</translation>
    </message>
    <message>
        <source>Video doesn't exist</source>
        <translation>Видео не&#xa0;найдено</translation>
    </message>
</context>
<context>
    <name>OrderTypeButton</name>
    <message>
        <source>Element was not loaded</source>
        <translation>Элемент не&#xa0;загружен</translation>
    </message>
</context>
<context>
    <name>OrderTypePage</name>
    <message>
        <source>Change the language</source>
        <translation>Выберите язык</translation>
    </message>
    <message>
        <source>Here</source>
        <translation>В зале</translation>
    </message>
    <message>
        <source>How to collect an order?</source>
        <translation>Где вы&#xa0;будете есть?</translation>
    </message>
    <message>
        <source>To Go</source>
        <translation>С собой</translation>
    </message>
</context>
<context>
    <name>PrintedAfterErrorPage</name>
    <message>
        <source>Failed to place your order, please contact the cashier</source>
        <translation>Не удалось оформить заказ, обратитесь к&#xa0;кассиру</translation>
    </message>
    <message>
        <source>Placing order was not successful</source>
        <translation>Не удалось оформить заказ</translation>
    </message>
    <message>
        <source>Please take the receipt
 and contact a cashier</source>
        <translation>Пожалуйста, возьмите чек
и обратитесь к&#xa0;кассиру</translation>
    </message>
</context>
<context>
    <name>ScanErrorPopup</name>
    <message>
        <source>alreadyInBasketText</source>
        <translation>Этот товар уже есть в&#xa0;вашем заказе</translation>
    </message>
    <message>
        <source>busyText</source>
        <translation>Подождите, мы&#xa0;ещё проверяем предыдущий товар</translation>
    </message>
    <message>
        <source>genericErrorText</source>
        <translation>Не удалось найти этот товар. Попробуйте ещё раз или обратитесь к&#xa0;сотруднику</translation>
    </message>
    <message>
        <source>genericMarkedErrorText</source>
        <translation>Не удалось проверить код маркировки. Попробуйте ещё раз или обратитесь к&#xa0;сотруднику</translation>
    </message>
    <message>
        <source>notAllowedText</source>
        <translation>Этот товар нельзя купить в&#xa0;киоске. Обратитесь к&#xa0;сотруднику</translation>
    </message>
    <message>
        <source>validationFailedText</source>
        <translation>Код маркировки не&#xa0;прошёл проверку. Возьмите другой товар или обратитесь к&#xa0;сотруднику</translation>
    </message>
    <message>
        <source>wrongBarcodeScannedText</source>
        <translation>Этот код не&#xa0;подходит. Если на&#xa0;упаковке есть квадратный код маркировки, отсканируйте его</translation>
    </message>
</context>
<context>
    <name>ScanHint</name>
    <message>
        <source>Scan your goods</source>
        <translation>Отсканируйте товары</translation>
    </message>
</context>
<context>
    <name>StockNotice</name>
    <message>
        <source>Part of your order is no longer available and was taken out of it</source>
        <translation>Части товаров больше нет в&#xa0;наличии, они убраны из&#xa0;заказа</translation>
    </message>
    <message>
        <source>What was in your order is no longer available</source>
        <translation>Товаров из&#xa0;вашего заказа больше нет в&#xa0;наличии</translation>
    </message>
</context>
<context>
    <name>Units</name>
    <message>
        <source>pcs</source>
        <translation>шт</translation>
    </message>
    <message>
        <source>шт</source>
        <translation>шт</translation>
    </message>
</context>
<context>
    <name>Window</name>
    <message>
        <source>Self-service kiosk</source>
        <translation>Киоск самообслуживания</translation>
    </message>
</context>
</TS>
