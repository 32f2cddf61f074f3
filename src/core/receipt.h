#pragma once

#include "operationparams.h"

#include <optional>

class Basket;
class Dish;
class Modifier;

/// A sale as a fiscal device takes it. The device refuses lines that miss the fiscal payments by a single hundredth,
/// and works each line out again from the price of one unit.
struct Receipt {
    struct Options {
        /// Each piece of a marked good gets a line of its own.
        bool splitMarkedProducts = false;
        /// For a receipt that comes before its payment: the name under which the unpaid rest is put down.
        std::optional<QString> plannedPayment = {};
    };

    /// Nothing when a line has lost its product: no receipt is better than one with a line missing.
    static std::optional<Receipt> fromBasket(const Basket &basket, const Options &options);
    /// Makes the lines add up to `sum`, takes the payments that are not fiscal off them, and numbers them.
    static Receipt balanced(QList<veskfp::Position> positions, dec::decimal<2> sum,
                            const QList<veskfp::Payment> &payments);

    QList<veskfp::Position> positions;
    QList<veskfp::Payment> payments;
};

/// The dish without its options, `multiplier` times. Like the options below it must have its product.
veskfp::Position dishPosition(const Dish *dish, double multiplier);
QList<veskfp::Position> modPositions(const QList<Modifier *> &modifiers, double multiplier, bool splitMarkedProducts);

/// Adds the difference to the dearest line. A line gives no more than it has; then the next one goes on.
void putOnDearest(QList<veskfp::Position> &positions, dec::decimal<2> difference);
