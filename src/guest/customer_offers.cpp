/*
 * Applies coupons and keeps the offer programme of the identified guest. A coupon becomes current
 * only when the back office accepts it. A valid programme replaces the previous one, passes on its
 * media and translations by signals, and returns the guest's choice through sendSelectedOffers().
 */
#include "customer.h"

void Customer::addCoupon(const QString &couponNum)
{
    // Kept until the answer, because couponApplied() receives no number.
    m_pendingCoupon = couponNum;
    emit applyCoupon({{QStringLiteral("userSession"), m_userSession},
                      {QStringLiteral("type"), QStringLiteral("coupon")},
                      {QStringLiteral("value"), couponNum}});
}

void Customer::couponApplied()
{
    update_currentCoupon(m_pendingCoupon);
    emit addCouponSuccess();
}

void Customer::couponError()
{
    qCWarning(CustomerLogCat, "Could not apply coupon");
    m_pendingCoupon.clear();
    emit addCouponFailed();
}

void Customer::updateOffers(const QVariantMap &specialOffers)
{
    auto offers = std::make_unique<Offers::OfferProgram>(specialOffers, nullptr);
    if (!offers->isValid()) {
        dropOffers();
        return;
    }
    m_offerProgram.swap(offers);
    // After the swap this holds the previous programme, if there was one. Its deletion waits for
    // the event loop.
    if (offers)
        offers.release()->deleteLater();

    Offers::OfferProgram *const program = m_offerProgram.get();
    emit offerProgramChanged(program);
    emit requestMedia(program->requiredMedia());
    for (const Translatable::TranslationData &data : program->takeTranslations())
        emit storeTranslation(data.context, data.sourceText, data.disambiguation, data.text, data.translationId);
    connect(program, &Offers::OfferProgram::offersSelected, this, &Customer::sendSelectedOffers);
}

/// The screens may still be inside one of its signals.
void Customer::dropOffers()
{
    if (!m_offerProgram)
        return;
    // The pointer is emptied before the signal, so offerProgram() already returns null to its
    // receivers.
    m_offerProgram.release()->deleteLater();
    emit offerProgramChanged(nullptr);
}

void Customer::sendSelectedOffers(const QVariantList &offers)
{
    emit selectOffers({{QStringLiteral("userSession"), m_userSession}, {QStringLiteral("selectedOffers"), offers}});
}
