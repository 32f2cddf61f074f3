<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="ru_RU">
<context>
    <name>Window</name>
    <message>
        <source>Couldn't send refund confirmation</source>
        <translation>Деньги возвращены, но подтверждение возврата не отправлено. Обратитесь к сотруднику</translation>
    </message>
    <message>
        <source>The money was returned, but the refund receipt could not be printed</source>
        <translation>Деньги возвращены, но чек возврата не напечатан</translation>
    </message>
</context>
</TS>
