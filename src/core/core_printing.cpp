#include "core.h"

#include "corelog.h"
#include "ordersdb.h"
#include "printtemplates.h"
#include "receiptsums.h"

#include <QCoreApplication>
#include <QDateTime>

using veskfp::OperationParams;

static OperationParams textDocument(const QStringList &lines)
{
    OperationParams params;
    params.textLines = lines;
    return params;
}

static OperationParams templateDocument(const QString &file, const QVariantMap &args)
{
    OperationParams params;
    params.documentTemplate = file;
    params.documentArgs = args;
    return params;
}

void Core::connectPrinting()
{
    connect(m_machine, &DieMaschine::enteredPrinting, this, &Core::createCheckPredefined, Qt::QueuedConnection);
    connect(m_machine, &DieMaschine::enteredCommitErrorBuy, this, [this] { createCheck({}); });
    if (model()->prefiscal()) {
        connect(&m_customer, &Customer::prefiscalize, m_machine, &DieMaschine::toPrefiscalPrinting);
        connect(m_machine, &DieMaschine::enteredPrefPrint, this, &Core::createCheckPredefined, Qt::QueuedConnection);
    }
}

void Core::createCheck(const QString &orderNum)
{
    qCDebug(CORE) << "OrderNum: " << orderNum;
    m_sale.orderNumber = orderNum;
    m_sale.templateArgs.clear();
    if (m_sale.isRegistered) // before the payment; a refund has to return those very lines
        return printCheck();

    Receipt::Options options{.splitMarkedProducts = m_settings.splitMarkedProducts()};
    if (m_machine->isPrefPrint()) {
        options.plannedPayment = Payments::paymentTypePresets()[m_customer.plannedPaymentType()].printName;
        if (m_ordersDb->orderExists(m_customer.userSession()))
            m_ordersDb->removeOrder();
        addOrderToDB();
        notePayment();
    } else if (!isPaidOnKiosk()) {
        // Or a part paid with points would pass for all that is paid, and every line would come to nothing.
        options.plannedPayment = Payments::paymentTypePresets()[QStringLiteral("preorder")].printName;
    }

    const std::optional<Receipt> receipt = Receipt::fromBasket(*basket(), options);
    if (!receipt)
        return onReceiptFailed(std::nullopt);
    m_sale.receipt = *receipt;
    m_ordersDb->setPositions(receipt->positions);
    printCheck();
}

void Core::printCheck()
{
    qCDebug(CORE, "Print receipt");
    const bool isElectronic = m_customer.receiptDeliveryMethod() != ReceiptDeliveryType::Paper;

    if (m_machine->isPrefPrint())
        return isElectronic ? fiscalizeElectronically() : printFiscalReceipt(Purpose::Sale);
    if (m_sale.orderNumber.isEmpty())
        return printPlacingFailure();
    if (isElectronic && isPaidOnKiosk())
        return m_sale.isRegistered ? printQueue() : fiscalizeElectronically();

    addDefaultArgsForTemplate(m_sale.templateArgs);
    queuePaymentReceipts();
    if (m_sale.isRegistered || (model()->prefiscal() && !isPaidOnKiosk()))
        return printOrderNumber();
    if (!isPaidOnKiosk())
        return printPreorder();
    addKeptSlip(m_sale.templateArgs);
    printFiscalReceipt(Purpose::Sale);
}

void Core::addDefaultArgsForTemplate(QVariantMap &args) const
{
    const QDateTime now = QDateTime::currentDateTime();
    if (!m_settings.disableOrderNumberPrinting())
        args[QStringLiteral("orderNum")] = m_currentOrderNumber;
    args[QStringLiteral("paymentCurrency")] = m_theme->currencyLabel();
    args[QStringLiteral("orderCloseDate")] = now.toString(QStringLiteral("MM/dd/yyyy"));
    args[QStringLiteral("orderCloseTime")] = now.toString(QStringLiteral("hh:mm"));
    args[QStringLiteral("orderDeliveryType")] = m_orderInside ? QCoreApplication::translate("IdleScreen", "Here")
                                                              : QCoreApplication::translate("IdleScreen", "To Go");
    args[QStringLiteral("isPreorder")] = !isPaidOnKiosk();
    if (!m_customer.locatorNum().isEmpty() && !m_settings.disableLocatorNumberPrinting())
        args[QStringLiteral("locatorNum")] = m_customer.locatorNum();
}

void Core::printPlacingFailure()
{
    const QStringList notice{QStringLiteral("\n\n\n\n---"),    QStringLiteral("\n\n"),
                             tr("COULD NOT SEND THE ORDER"),   QStringLiteral("\n\n"),
                             tr("PLEASE CONTACT THE CASHIER"), tr("WITH THE CHECK"),
                             QStringLiteral("\n\n---\n\n\n\n")};
    const bool isPaid = m_sale.isStored && !basket()->payments().isEmpty();
    if (isPaid)
        queuePaymentReceipts();
    if (!isPaid || m_sale.isRegistered)
        return printDocument(Operations::PrintTextLines, textDocument(isPaid ? notice + m_keptSlip : notice));

    m_sale.templateArgs.insert(QStringLiteral("textLines"), notice);
    addKeptSlip(m_sale.templateArgs);
    printFiscalReceipt(Purpose::Sale);
}

/// Prefiscal mode: what was not known yet when the receipt was printed.
void Core::printOrderNumber()
{
    if (m_fiscalBackend->activeDeviceTypeInfo().type == veskfp::FiscalPrinter::DeviceType::Compound) {
        m_sale.templateArgs.insert(QStringLiteral("Slip"), m_keptSlip);
        const QString file = veskfp::printTemplates.value(QStringLiteral("postfiscal"));
        return printDocument(Operations::PrintTemplateDocument, templateDocument(file, m_sale.templateArgs));
    }

    QStringList lines;
    if (!m_settings.disableOrderNumberPrinting())
        lines << QString() << tr("Your order number is") << m_sale.orderNumber << QString();
    if (!m_customer.locatorNum().isEmpty() && !m_settings.disableLocatorNumberPrinting())
        lines << tr("Your locator number is") << m_customer.locatorNum() << QString();
    if (keepsSlips()) {
        const QString rule(20, QLatin1Char('-'));
        lines << rule << m_keptSlip << rule;
    }

    if (lines.isEmpty())
        printQueue();
    else
        printDocument(Operations::PrintTextLines, textDocument(lines));
}

void Core::printPreorder()
{
    if (!m_settings.printPreorderReceipts()) {
        m_sale.paymentReceipts.clear();
        return printQueue();
    }

    QVariantList positions;
    for (const veskfp::Position &position : std::as_const(m_sale.receipt.positions))
        positions.append(position.toMap());
    m_sale.templateArgs.insert(QStringLiteral("positionsList"), positions);
    m_sale.templateArgs.insert(QStringLiteral("totalSum"), veskfp::positionsTotal(m_sale.receipt.positions).toString());
    const QString file = veskfp::printTemplates.value(QStringLiteral("preorder"));
    printDocument(Operations::PrintTemplateDocument, templateDocument(file, m_sale.templateArgs));
}

/// One that the guest cannot do without.
void Core::printDocument(Operations operation, const OperationParams &params)
{
    m_fiscalSession->run(Purpose::Sale, m_sale.fiscalDevice, operation, params, [this](const auto &result) {
        if (result.success)
            printQueue();
        else if (!model()->pendingReceiptProcessing()) // the chart would take it for a failure of the repair
            m_machine->printError(std::nullopt);
    });
}

void Core::queuePaymentReceipts()
{
    m_sale.paymentReceipts.clear();
    for (const PaymentData &payment : basket()->payments()) {
        if (!payment.hasReceipt)
            continue;
        QVariantMap args;
        for (auto arg = payment.receiptArgs.begin(); arg != payment.receiptArgs.end(); ++arg)
            args.insert(arg.key(), arg.value());
        addDefaultArgsForTemplate(args);
        args.insert(QStringLiteral("paymentAmount"), dec::decimal<2>::fromHundredths(payment.amount).toString());
        m_sale.paymentReceipts.append(templateDocument(payment.receiptTemplate, args));
    }
}

void Core::printQueue()
{
    if (!m_sale.paymentReceipts.isEmpty())
        return printDocument(Operations::PrintTemplateDocument, m_sale.paymentReceipts.takeFirst());

    while (!m_sale.printActions.isEmpty()) {
        const Action *action = m_sale.printActions.takeFirst();
        if (action->actionType() == Action::OpType::Print)
            return printAction(*action);
    }

    if (m_machine->isPrefPrint())
        m_customer.selectPaymentType(m_customer.plannedPaymentType());
    m_machine->printSuccess();
}

void Core::printAction(const Action &action)
{
    qCInfo(CORE, "Printing action");
    const QByteArray data(action.actionData().constData()); // up to its first NUL
    Operations operation = Operations::PrintBarcode;
    OperationParams params;

    switch (action.actionDataType()) {
    case Action::DataType::Text:
        operation = Operations::PrintTextLines;
        if (!action.header().isEmpty())
            params.textLines << action.header() << QString();
        params.textLines << QString::fromUtf8(data);
        if (!action.footer().isEmpty())
            params.textLines << QString() << action.footer();
        break;
    case Action::DataType::Ean13:
        params.barcodeType = veskfp::BarcodeType::Ean13;
        [[fallthrough]];
    case Action::DataType::Qr:
        params.barcode = QString::fromLatin1(data);
        params.header = action.header();
        params.footer = action.footer();
        break;
    default:
        return printQueue();
    }

    // Some registrars print no free text at all, and the sale is complete without it.
    m_fiscalSession->run(Purpose::Sale, m_sale.fiscalDevice, operation, params, [this](const auto &result) {
        if (!result.success)
            qCWarning(CORE, "Failed to print action, skipping it");
        printQueue();
    });
}
