/*
 * Provides a concrete Good for tests that need goods without a catalogue behind them. The getters
 * hand back what the constructor or setState() was given, prices and sums are zero, and
 * synchronizing, saving and restoring do nothing.
 */
#pragma once

#include "good.h"

/// A good that is just what it is told to be.
class PlainGood : public Good
{
public:
    explicit PlainGood(const QString &uuid, const QString &name = {}, const QStringList &barcodes = {})
        : m_name(name)
        , m_barcodes(barcodes)
    {
        // These two members belong to the base class, so they cannot stand in the initializer
        // list.
        m_uuid = uuid;
        m_isValid = true;
    }

    void setState(bool enabled, bool hidden)
    {
        // Both flags are stored before the first signal, so a slot that reads the two sees the new
        // pair. The signals come even if nothing changed.
        m_enabled = enabled;
        m_hidden = hidden;
        emit isEnabledChanged();
        emit hiddenChanged(hidden);
    }

    Good *copy(QObject *parent) const override
    {
        // The copy starts enabled and visible, whatever setState() did to the original. With a
        // null parent the caller has to delete it.
        auto good = new PlainGood(m_uuid, m_name, m_barcodes);
        good->setParent(parent);
        return good;
    }
    QString name() const override { return m_name; }
    QString defaultName() const override { return m_name; }
    QString description() const override { return {}; }
    QStringList barcodes() const override { return m_barcodes; }
    QString imageId() const override { return {}; }
    QString defaultImageId() const override { return {}; }
    bool hasDefaultImage() const override { return true; }
    QString sourceUuid() const override { return m_uuid; }
    double price() const override { return 0; }
    double sum() const override { return 0; }
    double localSum() const override { return 0; }
    bool isSufficient() const override { return true; }
    bool isEnabled() const override { return m_enabled; }
    bool hidden() const override { return m_hidden; }
    void synchronize(QVariantMap, bool) override { }
    QVariantMap serialize() const override { return {}; }
    void saveState() override { }
    void restoreState() override { }

private:
    QString m_name;
    QStringList m_barcodes;
    bool m_enabled = true;
    bool m_hidden = false;
};
