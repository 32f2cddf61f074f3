/*
 * Holds the lookup tables that turn numeric codes of fiscal documents into the short texts shown
 * on a receipt. The tables are constant and are filled while the program starts, so a static
 * object in another source file must not read them in its own constructor. Including the header
 * matters here: its extern declarations give these const objects external linkage, and without
 * them other files would fail to link.
 */
#include "fiscaltables.h"

namespace veskfp
{

// The keys follow the code numbers and not the rates: 5% is code 7 and 22% is code 11. A text such
// as 20/120 is for a price that already contains the tax, so 120.00 includes 20.00.
const QMap<unsigned int, QString> taxesTagStrings = {
    {1, QStringLiteral("НДС 20%")},    {2, QStringLiteral("НДС 10%")},  {3, QStringLiteral("НДС 20/120")},
    {4, QStringLiteral("НДС 10/110")}, {5, QStringLiteral("НДС 0%")},   {6, QStringLiteral("НДС не облагается")},
    {7, QStringLiteral("НДС 5%")},     {8, QStringLiteral("НДС 7%")},   {9, QStringLiteral("НДС 5/105")},
    {10, QStringLiteral("НДС 7/107")}, {11, QStringLiteral("НДС 22%")}, {12, QStringLiteral("НДС 22/122")},
};

// The codes have gaps, for example from 0 to 10 and from 51 to 70, so a text must be looked up by
// key and not by position.
const QMap<unsigned int, QString> measureUnitStrings = {
    {0, QStringLiteral("шт.")},     {10, QStringLiteral("г")},      {11, QStringLiteral("кг")},
    {12, QStringLiteral("т")},      {20, QStringLiteral("см")},     {21, QStringLiteral("дм")},
    {22, QStringLiteral("м")},      {30, QStringLiteral("кв. см")}, {31, QStringLiteral("кв. дм")},
    {32, QStringLiteral("кв. м")},  {40, QStringLiteral("мл")},     {41, QStringLiteral("л")},
    {42, QStringLiteral("куб. м")}, {50, QStringLiteral("кВт∙ч")},  {51, QStringLiteral("Гкал")},
    {70, QStringLiteral("сутки")},  {71, QStringLiteral("час")},    {72, QStringLiteral("мин")},
    {73, QStringLiteral("с")},      {80, QStringLiteral("Кбайт")},  {81, QStringLiteral("МБайт")},
    {82, QStringLiteral("Гбайт")},  {83, QStringLiteral("Тбайт")},  {255, QStringLiteral("")},
};

// Has the same keys as measureUnitStrings; code 11 is a kilogram in both. A unit added to one
// table has to be added to the other, or it will have a text in one language only.
const QMap<unsigned int, QString> measureUnitStringsEn = {
    {0, QStringLiteral("pc.")},        {10, QStringLiteral("g")},       {11, QStringLiteral("kg")},
    {12, QStringLiteral("t")},         {20, QStringLiteral("cm")},      {21, QStringLiteral("dm")},
    {22, QStringLiteral("m")},         {30, QStringLiteral("sq. cm")},  {31, QStringLiteral("sq. dm")},
    {32, QStringLiteral("sq. m")},     {40, QStringLiteral("ml")},      {41, QStringLiteral("l")},
    {42, QStringLiteral("cu. m")},     {50, QStringLiteral("kWh")},     {51, QStringLiteral("Gcal")},
    {70, QStringLiteral("day(s)")},    {71, QStringLiteral("hour(s)")}, {72, QStringLiteral("minute(s)")},
    {73, QStringLiteral("second(s)")}, {80, QStringLiteral("KB")},      {81, QStringLiteral("MB")},
    {82, QStringLiteral("GB")},        {83, QStringLiteral("TB")},      {255, QStringLiteral("")},
};

// Codes 28 and 29 have no entry, and QMap::value() gives an empty string for them. The default
// tag1212 of FiscalData, 1, finds the first text.
const QMap<unsigned int, QString> itemSignStrings = {
    {1, QStringLiteral("ТОВАР")},
    {2, QStringLiteral("АТ")},
    {3, QStringLiteral("Р")},
    {4, QStringLiteral("У")},
    {5, QStringLiteral("СА")},
    {6, QStringLiteral("ВА")},
    {7, QStringLiteral("СЛ")},
    {8, QStringLiteral("ВЛ")},
    {9, QStringLiteral("РИД")},
    {10, QStringLiteral("П")},
    {11, QStringLiteral("АВ")},
    {12, QStringLiteral("В")},
    {13, QStringLiteral("ИПР")},
    {14, QStringLiteral("ИМУЩЕСТВЕННОЕ ПРАВО")},
    {15, QStringLiteral("ВНЕРЕАЛИЗАЦИОННЫЙ ДОХОД")},
    {16, QStringLiteral("ИНЫЕ ПЛАТЕЖИ И ВЗНОСЫ")},
    {17, QStringLiteral("ТОРГОВЫЙ СБОР")},
    {18, QStringLiteral("ТУРИСТИЧЕСКИЙ НАЛОГ")},
    {19, QStringLiteral("ЗАЛОГ")},
    {20, QStringLiteral("РАСХОД")},
    {21, QStringLiteral("ВЗНОСЫ НА ОПС ИП")},
    {22, QStringLiteral("ВЗНОСЫ НА ОПС")},
    {23, QStringLiteral("ВЗНОСЫ НА ОМС ИП")},
    {24, QStringLiteral("ВЗНОСЫ НА ОМС")},
    {25, QStringLiteral("ВЗНОСЫ НА ОСС")},
    {26, QStringLiteral("ПК")},
    {27, QStringLiteral("ВЫДАЧА ДС")},
    {30, QStringLiteral("АТНМ")},
    {31, QStringLiteral("АТМ")},
    {32, QStringLiteral("ТНМ")},
    {33, QStringLiteral("ТМ")},
};

// The codes run from 1 to 7 without a gap; 0 has no text.
const QMap<unsigned int, QString> typeSignStrings = {
    {1, QStringLiteral("ПРЕДОПЛАТА 100%")},
    {2, QStringLiteral("ПРЕДОПЛАТА")},
    {3, QStringLiteral("АВАНС")},
    {4, QStringLiteral("ПОЛНЫЙ РАСЧЕТ")},
    {5, QStringLiteral("ЧАСТИЧНЫЙ РАСЧЕТ И КРЕДИТ")},
    {6, QStringLiteral("ПЕРЕДАЧА В КРЕДИТ")},
    {7, QStringLiteral("ОПЛАТА КРЕДИТА")},
};

// Nine codes share three texts. Only 15 gives [M+]; 1, 5, 7 and 17 give [M-]; 0, 3, 16 and 19 give
// [M]. The text does not follow the size of the code, so a new code needs an entry of its own.
const QMap<unsigned int, QString> markingStatusStrings = {
    {0, QStringLiteral("[M]")},  {1, QStringLiteral("[M-]")},  {3, QStringLiteral("[M]")},
    {5, QStringLiteral("[M-]")}, {7, QStringLiteral("[M-]")},  {15, QStringLiteral("[M+]")},
    {16, QStringLiteral("[M]")}, {17, QStringLiteral("[M-]")}, {19, QStringLiteral("[M]")},
};

} // namespace veskfp
