#pragma once

#include "qmlproperty.h"

#include <QHash>
#include <QReadWriteLock>
#include <QTranslator>
#include <QVariantMap>

/// One language. Texts that arrived at run time go before those of the compiled file.
///
/// Any thread may ask for a text, as Qt's own do for their error messages.
class Translator : public QTranslator
{
    Q_OBJECT
    Q_PROPERTY(QString uuid READ uuid CONSTANT)
    Q_PROPERTY(QString name READ name CONSTANT)
    Q_PROPERTY(QString locale READ locale CONSTANT)
    Q_PROPERTY(QString imageId READ imageId CONSTANT)
    Q_PROPERTY(int order READ order CONSTANT)
    QML_READONLY_AUTO_PROPERTY(bool, isActive)

public:
    /// What arrived at run time, by `textKey()`.
    using Texts = QHash<QByteArray, QString>;

    /// Where the compiled files lie, seen from the program's folder.
    static inline QString folder = QStringLiteral("languages");

    Translator(const QString &uuid, const QVariantMap &language, QObject *parent = nullptr);
    ~Translator() override;

    QString uuid() const { return m_uuid; }
    QString name() const { return m_name; }
    QString locale() const { return m_locale; }
    QString imageId() const { return m_imageId; }
    int order() const { return m_order; }

    static QByteArray textKey(const QByteArray &context, const QByteArray &sourceText,
                              const QByteArray &disambiguation);
    void addText(const QString &context, const QString &sourceText, const QString &disambiguation, const QString &text);
    Texts texts() const;
    void setTexts(const Texts &texts);
    void forgetMenuTexts();

    QString translate(const char *context, const char *sourceText, const char *disambiguation = nullptr,
                      int n = -1) const override;
    bool isEmpty() const override;

private:
    QString m_uuid;
    QString m_name;
    QString m_locale;
    QString m_imageId;
    int m_order;
    mutable QReadWriteLock m_textsLock;
    Texts m_texts;
};
