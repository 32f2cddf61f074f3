/*
 * Maps a position's VAT rate to the registrar's entry for it and works out the amount shown in the
 * order summary. Lookups return pointers into one static table, so callers do not own them.
 */
#include "atoltax.h"

#include "atol.h"
#include "receiptsums.h"

namespace veskfp
{

static const AtolTax taxes[] = {
    {1, 18, "Сумма НДС 18%"},     {2, 10, "Сумма НДС 10%"},      {3, 118, "Сумма НДС 18/118"},
    {4, 110, "Сумма НДС 10/110"}, {5, 0, "Сумма НДС 0%"},        {6, -1, "Сумма без НДС"},
    {7, 20, "Сумма НДС 20%"},     {8, 120, "Сумма НДС 20/120"},  {9, 5, "Сумма НДС 5%"},
    {10, 7, "Сумма НДС 7%"},      {11, 105, "Сумма НДС 5/105"},  {12, 107, "Сумма НДС 7/107"},
    {13, 22, "Сумма НДС 22%"},    {14, 122, "Сумма НДС 22/122"},
};

const AtolTax *AtolTax::taxFromDec(dec::decimal<2> rate)
{
    for (const AtolTax &tax : taxes) {
        if (dec::decimal<2>(tax.rate) == rate)
            return &tax;
    }
    qCCritical(VeskAtolLogCat, "Atol: Unsupported tax value: %s", qUtf8Printable(rate.toString()));
    return nullptr;
}

const AtolTax *AtolTax::fallback()
{
    // Relies on the table having the rate 20; otherwise this would be null, which taxLines() does
    // not check for.
    return taxFromDec(dec::decimal<2>(20));
}

dec::decimal<2> AtolTax::shownFor(dec::decimal<2> sum) const
{
    // The remainder makes 20 and 120 alike, both 20; the rates 0 and -1 give the sum itself.
    return rate > 0 ? includedVat(sum, dec::decimal<2>(rate % 100)) : sum;
}

} // namespace veskfp
