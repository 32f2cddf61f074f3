#include "veskpayment.h"

#include "arcus/arcus.h"
#include "dualconnector/dualconnector.h"
#include "dummy/dummy.h"
#include "enumholder.h"
#include "enumname.h"
#include "halyk/halyk.h"
#include "mashreq/mashreq.h"
#include "qnb/qnb.h"
#include "sabb/sabb.h"
#include "sberbank/sberbank.h"
#include "skytech/skytech.h"
#include "systempath.h"
#include "ucs/ucs.h"
#include "wholefile.h"

#include <QDateTime>
#include <QDir>
#include <QFile>
#include <QTextStream>

#include <algorithm>
#include <iterator>

Q_LOGGING_CATEGORY(Payment, "vesk.payment", QtInfoMsg)

QString VeskPayment::slipPath = systemPath("/var/opt/zet-iiko/slip/");

namespace
{

/// One kind of terminal.
struct Terminal {
    VeskPayment::Processors type;
    const QList<Argument> *arguments;
    VeskPayment *(*make)(const QVariantMap &args, QObject *parent);
};

template <class T> VeskPayment *make(const QVariantMap &args, QObject *parent)
{
    return new T(args, parent);
}

using Type = VeskPayment::Processors;
const Terminal terminals[] = {
    {Type::Dummy, &Dummy::argsList, make<Dummy>},
    {Type::DualConnector, &DualConnector::argsList, make<DualConnector>},
    {Type::Mashreq, &Mashreq::argsList, make<Mashreq>},
    {Type::Sabb, &Sabb::argsList, make<Sabb>},
    {Type::Sberbank, &Sberbank::argsList, make<Sberbank>},
    {Type::SkyTech, &SkyTech::argsList, make<SkyTech>},
    {Type::UCS, &UCS::argsList, make<UCS>},
    {Type::QNB, &QNB::argsList, make<QNB>},
    {Type::Halyk, &Halyk::m_argsList, make<Halyk>},
    {Type::Arcus, &Arcus::argsList, make<Arcus>},
};

const Terminal *findTerminal(VeskPayment::Processors type)
{
    const auto terminal
        = std::find_if(std::begin(terminals), std::end(terminals), [&](const Terminal &t) { return t.type == type; });
    return terminal == std::end(terminals) ? nullptr : terminal;
}

/// Null when no kind has that very name.
const Terminal *findTerminal(const QString &name)
{
    const auto type = enumFromName<VeskPayment::Processors>(name);
    return type ? findTerminal(*type) : nullptr;
}

} // namespace

VeskPayment::~VeskPayment() = default;

VeskPayment *VeskPayment::create(const QVariantMap &args, QObject *parent)
{
    qCDebug(Payment, "VeskPayment::create(args");
    const QString name = args.value(QStringLiteral("type")).toString();
    if (name.isEmpty()) {
        qCCritical(Payment, "VeskPayment: Missing fiscal name in args");
        return nullptr;
    }
    const Terminal *terminal = findTerminal(name);
    if (!terminal) {
        qCCritical(Payment, "VeskPayment::create: Unknown processor name: '%s'. Candidates are: %s",
                   qUtf8Printable(name), qUtf8Printable(processors().join(QStringLiteral(", "))));
        return nullptr;
    }
    return create(terminal->type, args, parent);
}

VeskPayment *VeskPayment::create(Processors type, const QVariantMap &args, QObject *parent)
{
    qCDebug(Payment, "VeskPayment::create(procType)");
    const Terminal *terminal = findTerminal(type);
    if (!terminal) {
        qFatal("Unimplemented error: VeskPayment subclass %s not handled in 'create' method", enumName(type));
    }
    return terminal->make(args, parent);
}

QStringList VeskPayment::processors()
{
    QStringList names;
    for (const Terminal &terminal : terminals)
        names.append(QString::fromLatin1(enumName(terminal.type)));
    return names;
}

QList<Argument> VeskPayment::arguments(const QString &name)
{
    const Terminal *terminal = findTerminal(name);
    if (!terminal) {
        qCCritical(Payment, "VeskPayment::argumentsList: Unknown printer name: '%s'. Candidates are: %s",
                   qUtf8Printable(name), qUtf8Printable(processors().join(QStringLiteral(", "))));
        return {};
    }
    return *terminal->arguments;
}

QString VeskPayment::processorName() const
{
    qCDebug(Payment, "VeskPayment::processorName");
    return QString::fromLatin1(metaObject()->className());
}

bool VeskPayment::saveSlip(const QStringList &lines, const QString &type) const
{
    qCDebug(Payment, "VeskPayment::saving slip");
    static const QStringList knownTypes{QStringLiteral("P"), QStringLiteral("C"), QStringLiteral("R")};
    const QString name = QStringLiteral("%1_%2_%3.log")
                             .arg(QDateTime::currentDateTime().toString(QStringLiteral("yyyy-MM-dd_HH-mm-ss")),
                                  knownTypes.contains(type) ? type : QStringLiteral("Q"), processorName());

    if (!QDir().mkpath(slipPath)) {
        qCCritical(Payment, "Error: can't create folder '%s'.", qUtf8Printable(slipPath));
        return false;
    }
    hideFromOthers(slipPath);
    qCDebug(Payment, "Folder '%s' exists or created successfully", qUtf8Printable(slipPath));

    QFile file(slipPath + name);
    if (file.open(QIODevice::WriteOnly | QIODevice::Truncate | QIODevice::Text)) {
        QTextStream stream(&file);
        stream.setCodec("UTF-8");
        for (const QString &line : lines)
            stream << line << '\n';
        stream.flush();
        if (stream.status() == QTextStream::Ok && file.flush())
            return true;
    }
    qCCritical(Payment, "Error: can't write slip file '%s': %s", qUtf8Printable(file.fileName()),
               qUtf8Printable(file.errorString()));
    return false;
}
