<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="de" sourcelanguage="en">
<context>
    <name>IdleScreen</name>
    <message>
        <source>To Go</source>
        <translation>Zum Mitnehmen</translation>
    </message>
    <message>
        <source>Here</source>
        <translation>Hier essen</translation>
    </message>
</context>
</TS>
