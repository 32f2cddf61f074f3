#pragma once

#include "dish.h"
#include "entity.h"
#include "objectlistmodel.h"
#include "translatable.h"

#include <QHash>
#include <QPointer>
#include <QVariantMap>

/// One choice slot of a combo: the dishes that fill it, of which the guest takes one.
class PackageGroup : public Entity, public Stateable, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(QString defaultName READ defaultName CONSTANT)
    Q_PROPERTY(int order READ order CONSTANT)
    Q_PROPERTY(double price READ price CONSTANT)
    Q_PROPERTY(Dish *activeDish READ activeDish NOTIFY activeDishChanged)
    Q_PROPERTY(bool isEnabled READ isEnabled NOTIFY isEnabledChanged)
    Q_PROPERTY(double minPrice READ minPrice NOTIFY minPriceChanged)
    Q_PROPERTY(ObjectListModelBase *dishes READ dishes CONSTANT)
    Q_PROPERTY(bool isSufficient READ isSufficient NOTIFY isSufficientChanged)
    Q_PROPERTY(double extrasSum READ extrasSum NOTIFY extrasSumChanged)
    Q_PROPERTY(double localExtrasSum READ localExtrasSum NOTIFY localExtrasSumChanged)
    Q_PROPERTY(QString name READ name CONSTANT)

public:
    explicit PackageGroup(QObject *parent = nullptr);
    /// Reads one slot of a combo of the menu; `goods` are the menu's goods by uuid.
    PackageGroup(const QVariantMap &map, const QHash<QString, QPointer<Good>> &goods, QObject *parent);
    /// The slot of a combo for the basket: the same choice among dishes of its own.
    PackageGroup(const PackageGroup &other, QObject *parent);

    QString defaultName() const { return m_defaultName; }
    int order() const { return m_order; }
    /// −1 when the menu gives none.
    double price() const { return m_price; }
    Dish *activeDish() const { return m_activeDish; }
    bool isEnabled() const { return m_isEnabled; }
    /// The price of the cheapest dish that can be ordered.
    double minPrice() const { return m_minPrice; }
    ObjectListModel<Dish> *dishes() const { return m_dishes; }

    bool isSufficient() const;
    double sum() const;
    double localSum() const;
    double extrasSum() const;
    double localExtrasSum() const;
    QString name() const;

    /// The first dish that stands for that product; null when the slot does not offer it.
    Dish *findDish(const QString &sourceUuid) const;

    QVariantMap serialize() const;
    void addDish(Dish *dish);
    void cloneValues(const PackageGroup &other);

    void saveState() override;
    void restoreState() override;

    void calculateEnabled();
    void calculateMinPrice();

    bool operator<(const PackageGroup &other) const { return m_order < other.m_order; }

signals:
    void activeDishChanged(const Dish *activeDish);
    void isEnabledChanged(bool isEnabled);
    void minPriceChanged(double minPrice);
    void isSufficientChanged();
    void extrasSumChanged();
    void localExtrasSumChanged();
    void remoteSumChanged();

private slots:
    void onSelectMe(QPointer<Dish> dish);

private:
    /// One amount, and perhaps a size, that the guest chose for a dish or an option.
    struct Choice {
        Good *good;
        double amount;
        ProductSize *size;
    };

    bool readPrice(const QVariant &value);
    bool readDishes(const QVariantList &list, const QHash<QString, QPointer<Good>> &goods);

    QString m_defaultName;
    int m_order = 0;
    double m_price = 0;
    QPointer<Dish> m_activeDish;
    QPointer<Dish> m_savedActiveDish;
    QVector<Choice> m_savedChoices;
    bool m_isEnabled = false;
    double m_minPrice = 0;
    ObjectListModel<Dish> *const m_dishes;
};
