#include "printqueue.h"

#include <QMap>
#include <QUuid>

#include <cups/cups.h>

#include <algorithm>
#include <memory>
#include <optional>

namespace veskfp
{

using Connection = std::unique_ptr<http_t, decltype(&httpClose)>;
using Jobs = QMap<QString, ipp_jstate_t>;

static const QLatin1String jobPrefix("ZET-");
static constexpr int patienceSeconds = 5;

/// On the library's own connection a service that hangs would hold up the kiosk for good.
static Connection connectToService()
{
    Connection service(
        httpConnect2(cupsServer(), ippPort(), nullptr, AF_UNSPEC, cupsEncryption(), 1, patienceSeconds * 1000, nullptr),
        httpClose);
    if (service)
        httpSetTimeout(service.get(), patienceSeconds, nullptr, nullptr);
    return service;
}

static bool lastRequestFailed()
{
    return cupsLastError() > IPP_STATUS_OK_EVENTS_COMPLETE;
}

static QString queueProblem(http_t *service, const QByteArray &name)
{
    static const char *const wanted[] = {"printer-state", "printer-is-accepting-jobs"};
    char uri[HTTP_MAX_URI];
    httpAssembleURIf(HTTP_URI_CODING_ALL, uri, sizeof uri, "ipp", nullptr, "localhost", ippPort(), "/printers/%s",
                     name.constData());
    ipp_t *request = ippNewRequest(IPP_OP_GET_PRINTER_ATTRIBUTES);
    ippAddString(request, IPP_TAG_OPERATION, IPP_TAG_URI, "printer-uri", nullptr, uri);
    ippAddStrings(request, IPP_TAG_OPERATION, IPP_TAG_KEYWORD, "requested-attributes", 2, nullptr, wanted);

    const std::unique_ptr<ipp_t, decltype(&ippDelete)> answer(cupsDoRequest(service, request, "/"), ippDelete);
    if (!answer || lastRequestFailed())
        return QStringLiteral("the print service does not report it (%1)").arg(cupsLastErrorString());
    if (ippGetInteger(ippFindAttribute(answer.get(), wanted[0], IPP_TAG_ENUM), 0) == IPP_PSTATE_STOPPED)
        return QStringLiteral("its queue is stopped");
    if (!ippGetBoolean(ippFindAttribute(answer.get(), wanted[1], IPP_TAG_BOOLEAN), 0))
        return QStringLiteral("its queue accepts no jobs");
    return {};
}

/// The kiosk's jobs by their names; nothing when the service does not answer.
static std::optional<Jobs> ownJobs(http_t *service, const QByteArray &name, int which)
{
    cups_job_t *list = nullptr;
    const int count = cupsGetJobs2(service, &list, name.constData(), 1, which);
    if (count < 0)
        return {};
    Jobs jobs;
    for (int i = 0; i < count; ++i) {
        if (const QString title = QString::fromUtf8(list[i].title); title.startsWith(jobPrefix))
            jobs.insert(title, list[i].state);
    }
    cupsFreeJobs(count, list);
    return jobs;
}

static bool isUnderWay(ipp_jstate_t state)
{
    return state == IPP_JSTATE_PENDING || state == IPP_JSTATE_PROCESSING;
}

PrintQueue::PrintQueue(const QString &printerName)
    : m_name(printerName.section(QLatin1Char('/'), 0, 0).toUtf8()) // "queue/instance" is the queue with other options
{
}

QString PrintQueue::problem() const
{
    const Connection service = connectToService();
    if (!service)
        return QStringLiteral("the print service cannot be reached");
    if (const QString problem = queueProblem(service.get(), m_name); !problem.isEmpty())
        return problem;

    // The queue of a printer that is unplugged or out of paper often looks healthy; only the job does not move.
    const std::optional<Jobs> jobs = ownJobs(service.get(), m_name, CUPS_WHICHJOBS_ACTIVE);
    if (!jobs)
        return QStringLiteral("the print service does not list its jobs");
    if (std::any_of(jobs->begin(), jobs->end(), isUnderWay))
        return QStringLiteral("an earlier document has not come out");
    return {};
}

QString PrintQueue::newJobName()
{
    return jobPrefix + QUuid::createUuid().toString(QUuid::WithoutBraces);
}

QString PrintQueue::lastRefusal()
{
    return lastRequestFailed() ? QString::fromLatin1(ippErrorString(cupsLastError())) : QString();
}

QPrinter::PrinterState PrintQueue::jobState(const QString &jobName) const
{
    const Connection service = connectToService();
    if (!service)
        return QPrinter::Error;

    // The list of ended jobs is long, so it is read only once the job has left the short one.
    for (const int which : {CUPS_WHICHJOBS_ACTIVE, CUPS_WHICHJOBS_COMPLETED}) {
        const std::optional<Jobs> jobs = ownJobs(service.get(), m_name, which);
        if (!jobs)
            return QPrinter::Error;
        if (!jobs->contains(jobName))
            continue;
        const ipp_jstate_t state = jobs->value(jobName);
        if (isUnderWay(state) || state == IPP_JSTATE_HELD)
            return queueProblem(service.get(), m_name).isEmpty() ? QPrinter::Active : QPrinter::Error;
        return state == IPP_JSTATE_COMPLETED ? QPrinter::Idle : QPrinter::Aborted;
    }
    // A service may be set to keep no history.
    return queueProblem(service.get(), m_name).isEmpty() ? QPrinter::Idle : QPrinter::Error;
}

} // namespace veskfp
