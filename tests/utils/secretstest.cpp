/*
 * Checks that withoutSecrets() replaces a value by "hidden" when its key names a secret, in
 * various letter cases, and leaves other values alone, also inside nested maps and lists.
 */
#include "secrets.h"

#include <QTest>

class SecretsTest : public QObject
{
    Q_OBJECT

private slots:
    void tellsSecretsByName();
    void looksIntoNestedValues();
};

void SecretsTest::tellsSecretsByName()
{
    for (const char *name : {"password", "Password", "adminpassword", "extPaymentPass", "pin", "PIN_QUIT", "cashierPin",
                             "PINCode", "key", "key2", "apikey", "accessToken", "client_secret", "Sentry/dsn"})
        QVERIFY2(withoutSecrets({{name, 1234}}).value(name) == "hidden", name);
    // Names such as "pinpad", "keyboard" and "bypass" contain a secret word without being secrets,
    // so a plain substring search would fail here.
    for (const char *name : {"port", "terminalID", "pinpad", "usePingPong", "keyboard", "bypass"})
        QVERIFY2(withoutSecrets({{name, 1234}}).value(name) == 1234, name);
}

void SecretsTest::looksIntoNestedValues()
{
    const auto settings = [](const QString &pin) {
        const QVariantMap device{{"port", "/dev/ttyS0"}, {"pin", pin}};
        return QVariantMap{{"fiscal", device}, {"spares", QVariantList{device, 1}}};
    };
    QCOMPARE(withoutSecrets(settings("1234")), settings("hidden"));
}

QTEST_GUILESS_MAIN(SecretsTest)
#include "secretstest.moc"
