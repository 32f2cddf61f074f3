/*
 * Judges a command by its inputs alone, in two steps: each input must have exactly the type listed
 * for its number, and then the command's own rule must hold if it has one. A command without a
 * rule passes on types alone.
 */
#include "fptrrules.h"

#include <QMetaType>
#include <QSet>

#include <algorithm>
#include <functional>

namespace fptrrules
{

static bool hasRightType(int id, const QVariant &value)
{
    // Types are compared without conversion: 65565 as the int 5 is refused, as 5.0 it passes. A
    // number that is in no list is refused with any value.
    static const QMap<int, QSet<int>> idsByType = {
        {QMetaType::QString, {1008, 1021, 1203, 1262, 1263, 1264, 1265, 65536, 65576, 65631, 65645, 65760, 65764}},
        {QMetaType::QByteArray, {1260, 65624, 65757}},
        {QMetaType::Double, {65562, 65565, 65632, 65633, 65634}},
        {QMetaType::Bool, {65540, 65541, 65572, 65721, 65749, 65845, 65871}},
        {QMetaType::Int, {1212,  65537, 65538, 65539, 65545, 65546, 65564, 65569, 65574, 65577, 65584, 65587,
                          65598, 65622, 65650, 65651, 65668, 65697, 65816, 65826, 65846, 65851, 65852, 65886}},
    };
    return idsByType.value(value.userType()).contains(id);
}

bool accepts(const QByteArray &command, const QVariantMap &inputs)
{
    const auto input = [&inputs](int id) { return inputs.value(QString::number(id)); };
    // A zero becomes the text "0" and counts as filled; an unset input or an empty text does not.
    const auto isFilled = [&input](int id) { return !input(id).toString().isEmpty(); };
    const auto isWithin = [&input](int id, int least, int most) {
        // Validity is checked first because an unset input reads as 0, which would pass for 1212
        // with its range from 0 to 33.
        return input(id).isValid() && input(id).toInt() >= least && input(id).toInt() <= most;
    };

    // Built anew for each call, since the rules refer to this call's `inputs`.
    const QMap<QByteArray, std::function<bool()>> needs = {
        {"operator_login", [&] { return isFilled(1021) && isFilled(1203); }},
        {"query_data", [&] { return isFilled(65587); }},
        {"fn_query_data", [&] { return isFilled(65622); }},
        {"open_shift", [&] { return input(65749) == true; }},
        {"report", [&] { return isFilled(65546) && (input(65546) != 0 || input(65749) == true); }},
        {"open_receipt", [&] { return isWithin(65545, 1, 2) && (!input(65572).toBool() || isFilled(1008)); }},
        {"registration",
         [&] {
             // A price of zero is allowed but has to be set, and the quantity must be above zero.
             // 65569 may be absent.
             return isFilled(65631) && isWithin(1212, 0, 33) && input(65632).isValid() && input(65633).toDouble() > 0
                 && isWithin(65851, 0, 255) && (!input(65569).isValid() || isWithin(65569, 1, 14));
         }},
        {"payment", [&] { return input(65564) == 1 && input(65565).isValid(); }},
        {"util_form_tlv", [&] { return isFilled(1262) && isFilled(1263) && isFilled(1264) && isFilled(1265); }},
        {"begin_marking_code_validation",
         [&] { return isFilled(65760) && input(65826) == 256 && isWithin(65846, 1, 4) && input(65852) == 0; }},
        {"print_barcode", [&] { return isFilled(65576) && isFilled(65577) && isWithin(65574, 1, 100); }},
    };
    const QStringList ids = inputs.keys();
    // All inputs are checked, so one of a wrong type refuses even a command that has no use for
    // it.
    return std::all_of(ids.begin(), ids.end(), [&](const QString &id) { return hasRightType(id.toInt(), inputs[id]); })
        && (!needs.contains(command) || needs[command]());
}

} // namespace fptrrules
