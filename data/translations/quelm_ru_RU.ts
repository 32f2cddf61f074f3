<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="ru_RU">
<context>
    <name>AddDishToBasketButton</name>
    <message>
        <source>В корзину</source>
        <translation>В корзину</translation>
    </message>
</context>
<context>
    <name>BasketDishDelegate</name>
    <message>
        <source>Закончилось</source>
        <translation>Закончилось</translation>
    </message>
</context>
<context>
    <name>BasketPage</name>
    <message>
        <source>Добавить к заказу?</source>
        <translation>Добавить к&#xa0;заказу?</translation>
    </message>
    <message>
        <source>Заказать</source>
        <translation>Заказать</translation>
    </message>
    <message>
        <source>Оплатить</source>
        <translation>Оплатить</translation>
    </message>
    <message>
        <source>Отменить</source>
        <translation>Отменить</translation>
    </message>
    <message>
        <source>Проверьте свой заказ</source>
        <translation>Проверьте свой заказ</translation>
    </message>
</context>
<context>
    <name>CancelButton</name>
    <message>
        <source>Отмена</source>
        <translation>Отмена</translation>
    </message>
</context>
<context>
    <name>DishPage</name>
    <message>
        <source>Отменить</source>
        <translation>Отменить</translation>
    </message>
    <message>
        <source>Это&#xa0;не&#xa0;то&#xa0;блюдо</source>
        <translation>Это&#xa0;не&#xa0;то&#xa0;блюдо</translation>
    </message>
</context>
<context>
    <name>EnterCodePage</name>
    <message>
        <source>Готово</source>
        <translation>Готово</translation>
    </message>
    <message>
        <source>Не хочу</source>
        <translation>Не хочу</translation>
    </message>
</context>
<context>
    <name>EnterPhoneNumberDrawer</name>
    <message>
        <source>Жду!</source>
        <translation>Жду!</translation>
    </message>
    <message>
        <source>Мы пришлём смс, как только ваш&lt;br&gt;заказ будет готов</source>
        <translation>Мы пришлём смс, как только ваш&lt;br&gt;заказ будет готов</translation>
    </message>
    <message>
        <source>Не хочу</source>
        <translation>Не хочу</translation>
    </message>
    <message>
        <source>Телефон</source>
        <translation>Телефон</translation>
    </message>
    <message>
        <source>Укажите свой номер</source>
        <translation>Укажите свой номер</translation>
    </message>
</context>
<context>
    <name>FastOrderPage</name>
    <message>
        <source>Быстрый
заказ</source>
        <translation>Быстрый
заказ</translation>
    </message>
    <message>
        <source>Для сканирования поднесите
товар к сканеру ниже</source>
        <translation>Для сканирования поднесите
товар к&#xa0;сканеру ниже</translation>
    </message>
    <message>
        <source>Заказать Том Ям с кухни</source>
        <translation>Заказать Том Ям&#xa0;с&#xa0;кухни</translation>
    </message>
    <message>
        <source>Отсканировать и оплатить</source>
        <translation>Отсканировать и&#xa0;оплатить</translation>
    </message>
    <message>
        <source>Отсканируйте и оплатите
блюдо с витрины здесь</source>
        <translation>Отсканируйте и&#xa0;оплатите
блюдо с&#xa0;витрины здесь</translation>
    </message>
</context>
<context>
    <name>KeyboardBlock</name>
    <message>
        <source>Пробел</source>
        <translation>Пробел</translation>
    </message>
</context>
<context>
    <name>MenuPage</name>
    <message>
        <source>Назад</source>
        <translation>Назад</translation>
    </message>
</context>
<context>
    <name>NutritionInfo</name>
    <message>
        <source>белок</source>
        <translation>белок</translation>
    </message>
    <message>
        <source>жиры</source>
        <translation>жиры</translation>
    </message>
    <message>
        <source>ккал</source>
        <translation>ккал</translation>
    </message>
    <message>
        <source>углеводы</source>
        <translation>углеводы</translation>
    </message>
</context>
<context>
    <name>OutcomeFlow</name>
    <message>
        <source>Заказ %1 принят, но чек не напечатан.
Пожалуйста, обратитесь к кассиру</source>
        <translation>Заказ %1 принят, но&#xa0;чек не&#xa0;напечатан.
Пожалуйста, обратитесь к&#xa0;кассиру</translation>
    </message>
    <message>
        <source>Заказ оплачен, но его не удалось передать.
Пожалуйста, возьмите чек и обратитесь к кассиру</source>
        <translation>Заказ оплачен, но&#xa0;его не&#xa0;удалось передать.
Пожалуйста, возьмите чек и&#xa0;обратитесь к&#xa0;кассиру</translation>
    </message>
    <message>
        <source>Не удалось напечатать чек, заказ не оформлен.
Пожалуйста, обратитесь к кассиру</source>
        <translation>Не удалось напечатать чек, заказ не&#xa0;оформлен.
Пожалуйста, обратитесь к&#xa0;кассиру</translation>
    </message>
    <message>
        <source>Не удалось передать заказ.
Пожалуйста, обратитесь к кассиру</source>
        <translation>Не удалось передать заказ.
Пожалуйста, обратитесь к&#xa0;кассиру</translation>
    </message>
    <message>
        <source>Терминал не подтвердил возврат.
Пожалуйста, обратитесь к кассиру</source>
        <translation>Терминал не&#xa0;подтвердил возврат.
Пожалуйста, обратитесь к&#xa0;кассиру</translation>
    </message>
    <message>
        <source>Терминал не подтвердил оплату.
Пожалуйста, обратитесь к кассиру</source>
        <translation>Терминал не&#xa0;подтвердил оплату.
Пожалуйста, обратитесь к&#xa0;кассиру</translation>
    </message>
</context>
<context>
    <name>PaymentErrorPage</name>
    <message>
        <source>Ой!&lt;br&gt;Оплата не прошла,&lt;br&gt;попробуйте ещё раз</source>
        <translation>Ой!&lt;br&gt;Оплата не&amp;nbsp;прошла,&lt;br&gt;попробуйте ещё раз</translation>
    </message>
    <message>
        <source>Пожалуйста, подождите</source>
        <translation>Пожалуйста, подождите</translation>
    </message>
    <message>
        <source>Повторить оплату</source>
        <translation>Повторить оплату</translation>
    </message>
</context>
<context>
    <name>PaymentPage</name>
    <message>
        <source>Для оплаты вставьте&lt;br&gt;или приложите банковскую&lt;br&gt;карту к терминалу ниже</source>
        <translation>Для оплаты вставьте&lt;br&gt;или приложите банковскую&lt;br&gt;карту к&amp;nbsp;терминалу ниже</translation>
    </message>
    <message>
        <source>Пожалуйста, подождите</source>
        <translation>Пожалуйста, подождите</translation>
    </message>
</context>
<context>
    <name>PaymentSelectionPage</name>
    <message>
        <source>Выберите способ&lt;br&gt;оплаты</source>
        <translation>Выберите способ&lt;br&gt;оплаты</translation>
    </message>
    <message>
        <source>Оплата картой</source>
        <translation>Оплата картой</translation>
    </message>
    <message>
        <source>Оплата по QR</source>
        <translation>Оплата по&#xa0;QR</translation>
    </message>
</context>
<context>
    <name>PostCheckoutPage</name>
    <message>
        <source>Доставка, акции и баллы&lt;br&gt;в приложении Quelm</source>
        <translation>Доставка, акции и&amp;nbsp;баллы&lt;br&gt;в приложении Quelm</translation>
    </message>
    <message>
        <source>Оплатите заказ на кассе.&lt;br&gt;Сфотографируйте номер, чтобы не забыть</source>
        <translation>Оплатите заказ на&amp;nbsp;кассе.&lt;br&gt;Сфотографируйте номер, чтобы не&amp;nbsp;забыть</translation>
    </message>
    <message>
        <source>Сообщить о готовности заказа</source>
        <translation>Сообщить о&#xa0;готовности заказа</translation>
    </message>
    <message>
        <source>Спасибо!&lt;br&gt;Начинаем готовить</source>
        <translation>Спасибо!&lt;br&gt;Начинаем готовить</translation>
    </message>
    <message>
        <source>Спасибо!&lt;br&gt;Оплатите заказ на кассе</source>
        <translation>Спасибо!&lt;br&gt;Оплатите заказ на&amp;nbsp;кассе</translation>
    </message>
    <message>
        <source>Спасибо!&lt;br&gt;Номер вашего заказа</source>
        <translation>Спасибо!&lt;br&gt;Номер вашего заказа</translation>
    </message>
    <message>
        <source>Сфотографируйте его, чтобы не забыть.&lt;br&gt;Или оставьте номер телефона&lt;br&gt;для оповещения о готовности</source>
        <translation>Сфотографируйте его, чтобы не&amp;nbsp;забыть.&lt;br&gt;Или оставьте номер телефона&lt;br&gt;для оповещения о&amp;nbsp;готовности</translation>
    </message>
</context>
<context>
    <name>PostCheckoutPageWithoutCooking</name>
    <message>
        <source>Quelm с доставкой&lt;br&gt;в приложении</source>
        <translation>Quelm с&amp;nbsp;доставкой&lt;br&gt;в приложении</translation>
    </message>
    <message>
        <source>Сканируйте QR-код, скачивайте приложение&lt;br&gt;Quelm, копите баллы, заказывайте&lt;br&gt;доставку и следите за акциями</source>
        <translation>Сканируйте QR-код, скачивайте приложение&lt;br&gt;Quelm, копите баллы, заказывайте&lt;br&gt;доставку и&amp;nbsp;следите за&amp;nbsp;акциями</translation>
    </message>
    <message>
        <source>Спасибо за заказ!</source>
        <translation>Спасибо за&#xa0;заказ!</translation>
    </message>
</context>
<context>
    <name>PromoProductDrawer</name>
    <message>
        <source>В корзину</source>
        <translation>В корзину</translation>
    </message>
    <message>
        <source>Не забудьте</source>
        <translation>Не забудьте</translation>
    </message>
    <message>
        <source>Не хочу</source>
        <translation>Не хочу</translation>
    </message>
</context>
<context>
    <name>QuitDrawer</name>
    <message>
        <source>Да, отменить</source>
        <translation>Да, отменить</translation>
    </message>
    <message>
        <source>Нет</source>
        <translation>Нет</translation>
    </message>
    <message>
        <source>Отменить заказ?</source>
        <translation>Отменить заказ?</translation>
    </message>
</context>
<context>
    <name>QrCodePaymentPage</name>
    <message>
        <source>Для оплаты отсканируйте этот&lt;br&gt;QR-код камерой&lt;br&gt;или в приложении банка</source>
        <translation>Для оплаты отсканируйте этот&lt;br&gt;QR-код камерой&lt;br&gt;или в&amp;nbsp;приложении банка</translation>
    </message>
    <message>
        <source>Оплатите в течении</source>
        <translation>Оплатите в&#xa0;течение</translation>
    </message>
</context>
<context>
    <name>ScanErrorPopup</name>
    <message>
        <source>Ок</source>
        <translation>Ок</translation>
    </message>
    <message>
        <source>Ошибка сканирования</source>
        <translation>Ошибка сканирования</translation>
    </message>
</context>
<context>
    <name>SearchDrawer</name>
    <message>
        <source>Назад</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Ничего не найдено</source>
        <translation>Ничего не&#xa0;найдено</translation>
    </message>
</context>
</TS>
