<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en_US">
<context>
    <name>PromoProductDrawer</name>
    <message>
        <source>Maybe you will need</source>
        <translation>Maybe you will need</translation>
    </message>
</context>
<context>
    <name>RelatedProductsView_1</name>
    <message>
        <source>With this dish they also take</source>
        <translation>With this dish they also take</translation>
    </message>
</context>
<context>
    <name>RelatedProductsView_2</name>
    <message>
        <source>With this dish they also take</source>
        <translation>With this dish they also take</translation>
    </message>
</context>
</TS>
