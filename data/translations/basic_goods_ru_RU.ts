<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="ru_RU">
<context>
    <name>CartPreviewProductCard</name>
    <message>
        <source>Award product</source>
        <translation>Подарок</translation>
    </message>
</context>
<context>
    <name>CartProductCard</name>
    <message>
        <source>Award product</source>
        <translation>Подарок</translation>
    </message>
    <message>
        <source>Configure</source>
        <translation>Настроить</translation>
    </message>
    <message>
        <source>Make combo</source>
        <translation>Собрать комбо</translation>
    </message>
</context>
<context>
    <name>CategoryPage</name>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
</context>
<context>
    <name>ExpandablePackageDelegate</name>
    <message>
        <source>Configure</source>
        <translation>Настроить</translation>
    </message>
    <message>
        <source>Select</source>
        <translation>Выбрать</translation>
    </message>
    <message>
        <source>Select %1</source>
        <translation>Выберите: %1</translation>
    </message>
</context>
<context>
    <name>ExtendablePackageCard_1</name>
    <message>
        <source>Add</source>
        <translation>Добавить</translation>
    </message>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Save</source>
        <translation>Сохранить</translation>
    </message>
</context>
<context>
    <name>ExtendablePackageCard_2</name>
    <message>
        <source>Add</source>
        <translation>Добавить</translation>
    </message>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Next</source>
        <translation>Далее</translation>
    </message>
    <message>
        <source>Save</source>
        <translation>Сохранить</translation>
    </message>
</context>
<context>
    <name>ExtendableProductCard</name>
    <message>
        <source>Add</source>
        <translation>Добавить</translation>
    </message>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Close</source>
        <translation>Закрыть</translation>
    </message>
    <message>
        <source>Next</source>
        <translation>Далее</translation>
    </message>
    <message>
        <source>Save</source>
        <translation>Сохранить</translation>
    </message>
</context>
<context>
    <name>MenuPage</name>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Pay</source>
        <translation>Оплатить</translation>
    </message>
    <message>
        <source>Place order</source>
        <translation>Заказать</translation>
    </message>
    <message>
        <source>Total products</source>
        <translation>Всего товаров</translation>
    </message>
</context>
<context>
    <name>ModifierView</name>
    <message>
        <source>Minimum</source>
        <translation>Минимум</translation>
    </message>
    <message>
        <source>of</source>
        <translation>из</translation>
    </message>
</context>
<context>
    <name>ProdCard</name>
    <message>
        <source>Add</source>
        <translation>Добавить</translation>
    </message>
    <message>
        <source>Out of stock</source>
        <translation>Нет в&#xa0;наличии</translation>
    </message>
    <message>
        <source>from </source>
        <translation>от </translation>
    </message>
</context>
<context>
    <name>ProductCard</name>
    <message>
        <source>Out of stock</source>
        <translation>Нет в&#xa0;наличии</translation>
    </message>
    <message>
        <source>from </source>
        <translation>от </translation>
    </message>
</context>
<context>
    <name>ProductCardWithCounter</name>
    <message>
        <source>Out of stock</source>
        <translation>Нет в&#xa0;наличии</translation>
    </message>
    <message>
        <source>from </source>
        <translation>от </translation>
    </message>
</context>
<context>
    <name>ProductSizesDrawer</name>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Select dish size</source>
        <translation>Выберите размер</translation>
    </message>
</context>
<context>
    <name>ProductStepView</name>
    <message>
        <source>Modifiers</source>
        <translation>Добавки</translation>
    </message>
</context>
<context>
    <name>PromoPage</name>
    <message>
        <source>Cancel</source>
        <translation>Отмена</translation>
    </message>
    <message>
        <source>Menu</source>
        <translation>Меню</translation>
    </message>
</context>
<context>
    <name>PromoProductDrawer</name>
    <message>
        <source>Add</source>
        <translation>Добавить</translation>
    </message>
    <message>
        <source>Configure</source>
        <translation>Настроить</translation>
    </message>
    <message>
        <source>Maybe you will need</source>
        <translation>Возможно, вам пригодится</translation>
    </message>
    <message>
        <source>No, thanks</source>
        <translation>Нет, спасибо</translation>
    </message>
</context>
<context>
    <name>RelatedProductsView_1</name>
    <message>
        <source>No, thanks</source>
        <translation>Нет, спасибо</translation>
    </message>
    <message>
        <source>With this dish they also take</source>
        <translation>С этим блюдом также берут</translation>
    </message>
</context>
<context>
    <name>RelatedProductsView_2</name>
    <message>
        <source>No, thanks</source>
        <translation>Нет, спасибо</translation>
    </message>
    <message>
        <source>With this dish they also take</source>
        <translation>С этим блюдом также берут</translation>
    </message>
</context>
<context>
    <name>TriggerPackageDrawer</name>
    <message>
        <source>Back</source>
        <translation>Назад</translation>
    </message>
    <message>
        <source>Make combo</source>
        <translation>Собрать комбо</translation>
    </message>
</context>
</TS>
