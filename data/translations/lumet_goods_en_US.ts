<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en_US">
<context>
    <name>OfferGroupsView</name>
    <message>
        <source>Currrent amount : </source>
        <translation>Current amount : </translation>
    </message>
</context>
</TS>
