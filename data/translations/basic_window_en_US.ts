<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en_US">
<context>
    <name>Window</name>
    <message>
        <source>Couldn't send refund confirmation</source>
        <translation>The money was returned, but the refund could not be confirmed. Please ask a member of staff</translation>
    </message>
</context>
</TS>
