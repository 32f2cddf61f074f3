/*
 * Keeps the goods by uuid and barcode and finds them by any part of their search texts. For the
 * search, each folded text is entered once per character, as the suffix starting there, and the
 * suffixes are sorted; a text contains the wanted part exactly when one of its suffixes begins
 * with it. A good has to be inserted before its search text, and changed texts empty the index,
 * which the next search rebuilds.
 */
#include "goodstorage.h"

#include <QLoggingCategory>

#include <algorithm>
#include <iterator>

Q_LOGGING_CATEGORY(ObjectsGoodStorage, "zet.objects.goodstorage")

/// How texts are compared. Nobody needs to type "ё", and some keyboards do not have it.
static QString folded(const QString &text)
{
    // Folding the case first turns "Ё" into "ё", so one replacement covers both.
    return text.toCaseFolded().replace(QChar(u'ё'), QChar(u'е'));
}

bool GoodStorage::insert(const QString &uuid, const QPointer<Good> &good)
{
    if (m_goodsByUuid.contains(uuid))
        return fail(QStringLiteral("GoodStorage::insert: Already have good with uuid %1").arg(uuid));
    QStringList barcodes = good->barcodes();
    // Goods without a barcode would otherwise collide on the empty one.
    barcodes.removeAll(QString());
    for (const QString &barcode : std::as_const(barcodes)) {
        if (m_goodsByBarcode.contains(barcode))
            return fail(QStringLiteral("GoodStorage::insert: Good have duplicate barcode (good: %1, barcode: %2)")
                            .arg(uuid, barcode));
    }

    // Comes after all checks, so a refused good is left unchanged.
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
    // An empty text has no suffixes and could never be found.
    if (searchText.isEmpty())
        return fail(QStringLiteral("GoodStorage::addSearchableGood: Can't add good with empty search string (good "
                                   "uuid: %1)")
                        .arg(uuid));
    m_searchTexts.push_back({searchText, folded(searchText), *good, int(m_searchTexts.size())});
    m_suffixes.clear();
    return true;
}

void GoodStorage::takeCurrentNames()
{
    for (SearchText &entry : m_searchTexts) {
        // A good that is gone keeps its last text.
        const QString name = entry.good ? entry.good->name() : entry.text;
        if (name == entry.text)
            continue;
        entry.text = name;
        entry.folded = folded(name);
        m_suffixes.clear();
    }
}

void GoodStorage::indexSearchTexts() const
{
    m_suffixes.clear();
    // Has to precede the building of suffixes, which refer to texts by their index here.
    std::sort(m_searchTexts.begin(), m_searchTexts.end(), [](const SearchText &a, const SearchText &b) {
        return a.text != b.text ? a.text < b.text : a.number > b.number;
    });
    for (int text = 0; text < int(m_searchTexts.size()); ++text) {
        for (int position = 0; position < m_searchTexts[text].folded.size(); ++position)
            m_suffixes.push_back({text, position});
    }
    std::sort(m_suffixes.begin(), m_suffixes.end(), [this](Suffix a, Suffix b) { return view(a) < view(b); });
}

QList<QPointer<Good>> GoodStorage::search(const QString &text) const
{
    if (m_suffixes.empty())
        indexSearchTexts();
    const QString wanted = folded(text);
    // The suffixes of "tea" sort as "a", "ea", "tea"; for "ea" the range starts at the second and
    // ends before the third.
    const auto begin = std::partition_point(m_suffixes.cbegin(), m_suffixes.cend(),
                                            [&](Suffix suffix) { return view(suffix) < wanted; });
    const auto end = std::partition_point(begin, m_suffixes.cend(),
                                          [&](Suffix suffix) { return view(suffix).startsWith(wanted); });

    std::vector<int> texts;
    std::transform(begin, end, std::back_inserter(texts), [](Suffix suffix) { return suffix.text; });
    std::sort(texts.begin(), texts.end());
    // "banana" matches "an" at two suffixes but is to be found once. The sorted indices also bring
    // back the order of the texts.
    texts.erase(std::unique(texts.begin(), texts.end()), texts.end());
    QList<QPointer<Good>> found;
    for (int text : texts)
        found.append(m_searchTexts[text].good);
    return found;
}

void GoodStorage::clear()
{
    m_goodsByBarcode.clear();
    m_searchTexts.clear();
    m_suffixes.clear();
    m_lastError.clear();
    // The hash is emptied before the first good is deleted, so whatever reacts to a deletion finds
    // no dying goods in it.
    for (const QPointer<Good> &good : std::exchange(m_goodsByUuid, {}))
        delete good;
}

bool GoodStorage::fail(const QString &error)
{
    // Stays until the next failure or clear(); a success does not reset it.
    m_lastError = error;
    qCCritical(ObjectsGoodStorage, "%s", qUtf8Printable(error));
    return false;
}
