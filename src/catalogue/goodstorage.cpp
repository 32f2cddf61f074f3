#include "goodstorage.h"

#include <QLoggingCategory>

Q_LOGGING_CATEGORY(ObjectsGoodStorage, "zet.objects.goodstorage")

bool GoodStorage::insert(const QString &uuid, const QPointer<Good> &good)
{
    if (m_goodsByUuid.contains(uuid))
        return fail(QStringLiteral("GoodStorage::insert: Already have good with uuid %1").arg(uuid));
    QStringList barcodes = good->barcodes();
    barcodes.removeAll(QString());
    for (const QString &barcode : std::as_const(barcodes)) {
        if (m_goodsByBarcode.contains(barcode))
            return fail(QStringLiteral("GoodStorage::insert: Good have duplicate barcode (good: %1, barcode: %2)")
                            .arg(uuid, barcode));
    }

    if (!good->parent())
        good->setParent(&m_owner);
    m_goodsByUuid.insert(uuid, good);
    for (const QString &barcode : std::as_const(barcodes))
        m_goodsByBarcode.insert(barcode, good);
    return true;
}

bool GoodStorage::addSearchableGood(const QString &uuid, const QString &searchText)
{
    const auto good = m_goodsByUuid.constFind(uuid);
    if (good == m_goodsByUuid.cend())
        return fail(
            QStringLiteral("GoodStorage::addSearchableGood: GoodStorage does not contain good with uuid %1").arg(uuid));
    if (searchText.isEmpty())
        return fail(QStringLiteral("GoodStorage::addSearchableGood: Can't add good with empty search string (good "
                                   "uuid: %1)")
                        .arg(uuid));
    m_searchIndex.insert(searchText, *good);
    return true;
}

QList<QPointer<Good>> GoodStorage::search(const QString &text) const
{
    QList<QPointer<Good>> found;
    for (auto entry = m_searchIndex.cbegin(); entry != m_searchIndex.cend(); ++entry) {
        if (entry.key().contains(text, Qt::CaseInsensitive))
            found.append(entry.value());
    }
    return found;
}

void GoodStorage::clear()
{
    m_goodsByBarcode.clear();
    m_searchIndex.clear();
    m_lastError.clear();
    for (const QPointer<Good> &good : std::exchange(m_goodsByUuid, {}))
        delete good;
}

bool GoodStorage::fail(const QString &error)
{
    m_lastError = error;
    qCCritical(ObjectsGoodStorage, "%s", qUtf8Printable(error));
    return false;
}
