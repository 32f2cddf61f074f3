<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="ru_RU">
<context>
    <name>Window</name>
    <message>
        <source>Couldn't send refund confirmation</source>
        <translation>Деньги возвращены, но&#xa0;подтверждение возврата не&#xa0;отправлено. Обратитесь к&#xa0;сотруднику</translation>
    </message>
    <message>
        <source>The money was returned, but the refund receipt could not be printed. Please ask a member of staff</source>
        <translation>Деньги возвращены, но&#xa0;чек возврата не&#xa0;напечатан. Обратитесь к&#xa0;сотруднику</translation>
    </message>
</context>
</TS>
