/*
 * Turns a sale into papers: the receipt, the order number, payment receipts, kept slips and extra
 * print actions. createCheck() fills m_sale from the basket and hands over to printCheck(), which
 * picks the paper by the state of the sale: prefiscal, not placed, sent by address, already
 * settled or to be paid elsewhere. What prints without failure goes on to printQueue(). That
 * method starts one job at a time, is called again when the job is done, and reports
 * printSuccess() to the state machine once nothing is left. The steps share m_sale, so its receipt
 * and template arguments have to be filled before a job starts.
 */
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

static QString totalOf(const Receipt &receipt)
{
    return veskfp::positionsTotal(receipt.positions).toString();
}

void Core::connectPrinting()
{
    connect(m_machine, &DieMaschine::enteredPrinting, this, &Core::createCheckPredefined, Qt::QueuedConnection);
    // The empty number makes printCheck() print the notice of a failed order instead of a number.
    connect(m_machine, &DieMaschine::enteredCommitErrorBuy, this, [this] { createCheck({}); });
    if (model()->prefiscal()) {
        connect(&m_customer, &Customer::prefiscalize, this, [this] {
            // Noted before the chart moves on, so it is the sum at the moment of the request and
            // not that of a later pricing.
            m_sale.agreedSum = sumToPay();
            m_machine->toPrefiscalPrinting();
        });
        connect(m_machine, &DieMaschine::enteredPrefPrint, this, &Core::onEntryPrefPrint, Qt::QueuedConnection);
    }
}

void Core::onEntryPrefPrint()
{
    // Nothing is registered until the basket is priced. If the result is not what was agreed, the
    // guest is sent back to choose a payment and no receipt is made.
    whenPriced([this] {
        if (isAsAgreed())
            return createCheckPredefined();
        m_machine->submitEvent("TO_EXT_PAY"); // the only way back to the choice of payment
        m_machine->toPaymentSelect();
    });
}

void Core::createCheck(const QString &orderNum)
{
    qCDebug(CORE) << "OrderNum: " << orderNum;
    m_sale.orderNumber = orderNum;
    // A prefiscal sale comes through here twice, before and after its payment, and arguments of
    // the first pass must not show up on the papers of the second.
    m_sale.templateArgs.clear();
    if (m_sale.isReceiptSettled) // before the payment; a refund has to return those very lines
        return printCheck();

    Receipt::Options options{.splitMarkedProducts = m_settings.splitMarkedProducts()};
    if (m_machine->isPrefPrint())
        options.plannedPayment = Payments::paymentTypePresets()[m_customer.plannedPaymentType()].printName;
    else if (!isPaidOnKiosk()) // or a part paid with points would pass for all that is paid, and no line cost anything
        options.plannedPayment = Payments::paymentTypePresets()[QStringLiteral("preorder")].printName;
    const std::optional<Receipt> receipt = Receipt::fromBasket(*basket(), options);
    // Without a status onReceiptFailed() does not mark the receipt as owed, so no repair will try
    // it again.
    if (!receipt)
        return onReceiptFailed(std::nullopt);
    // Has to come before canRegister() below, because receiptParams() reads the positions and
    // payments from m_sale.receipt.
    m_sale.receipt = *receipt;
    m_sale.receiptAddress = receiptAddress();

    if (isPaidOnKiosk() && !m_fiscalBackend->canRegister(m_sale.fiscalDevice, receiptParams()))
        return settleWithoutReceipt();
    if (m_machine->isPrefPrint()) {
        // A second try in the same session replaces the order of the first, so the order is not
        // added twice.
        if (m_ordersDb->orderExists(m_customer.userSession()))
            m_ordersDb->removeOrder();
        addOrderToDB();
        notePayment();
    }
    // Stored ahead of printing, because fiscalReturn() takes an order without positions for one
    // that has no receipt to return.
    m_ordersDb->setPositions(receipt->positions);
    printCheck();
}

/// Where the receipt is sent to; nothing when it is printed. One that the device cannot send is printed as well, and
/// the screens follow.
std::optional<QString> Core::receiptAddress()
{
    // An empty optional, not an empty string, stands for paper: registerReceipt() looks only at
    // has_value() to choose between sending and printing.
    if (!isPaidOnKiosk() || m_customer.receiptDeliveryMethod() == ReceiptDeliveryType::Paper)
        return {};
    if (m_fiscalBackend->activeDeviceTypeInfo().sendsReceipts)
        return m_customer.receiptDeliveryAddress();
    m_customer.set_receiptDeliveryMethod(ReceiptDeliveryType::Paper);
    return {};
}

/// The registrar takes no receipt for a gift or for what points have paid. So none is owed, and none can be returned.
void Core::settleWithoutReceipt()
{
    if (m_machine->isPrefPrint())
        return printQueue(); // the order is still to be placed, and then comes here again
    // With an address left, printCheck() would go straight to the queue and no order number would
    // be printed.
    m_sale.receiptAddress.reset();
    m_customer.set_receiptDeliveryMethod(ReceiptDeliveryType::Paper);
    m_sale.isReceiptSettled = true;
    m_sale.isReceiptOwed = false;
    // Added here because printCheck() puts in the total only for orders that are not paid on the
    // kiosk.
    m_sale.templateArgs.insert(QStringLiteral("totalSum"), totalOf(m_sale.receipt));
    m_ordersDb->setFiscalized();
    printCheck();
}

void Core::printCheck()
{
    qCDebug(CORE, "Print receipt");
    // Tested before the order number, so that an empty number does not count as a failed order
    // during prefiscal printing.
    if (m_machine->isPrefPrint())
        return registerReceipt(Purpose::Sale);
    if (m_sale.orderNumber.isEmpty())
        return printPlacingFailure();
    // A sale with an address leaves before any number or payment receipt is prepared. Kept slips
    // still come out on paper through printQueue().
    if (m_sale.receiptAddress)
        return m_sale.isReceiptSettled ? printQueue() : registerReceipt(Purpose::Sale);

    addDefaultArgsForTemplate(m_sale.templateArgs);
    queuePaymentReceipts();
    if (!isPaidOnKiosk())
        m_sale.templateArgs.insert(QStringLiteral("totalSum"), totalOf(m_sale.receipt));
    if (m_sale.isReceiptSettled || (model()->prefiscal() && !isPaidOnKiosk()))
        return printOrderNumber();
    if (!isPaidOnKiosk())
        return printPreorder();
    // The slips travel on the receipt. registerReceipt() calls receiptPrinted() only after a
    // success, so they can still be printed on their own when the receipt fails.
    m_slips->addKeptTo(m_sale.templateArgs);
    registerReceipt(Purpose::Sale);
}

void Core::addDefaultArgsForTemplate(QVariantMap &args) const
{
    // Read once for both fields, or the date and the time could come from different sides of
    // midnight.
    const QDateTime now = QDateTime::currentDateTime();
    if (!m_settings.disableOrderNumberPrinting())
        args[QStringLiteral("orderNum")] = m_currentOrderNumber;
    args[QStringLiteral("paymentCurrency")] = m_theme->currencyLabel();
    args[QStringLiteral("orderCloseDate")] = now.toString(QStringLiteral("MM/dd/yyyy"));
    args[QStringLiteral("orderCloseTime")] = now.toString(QStringLiteral("hh:mm"));
    args[QStringLiteral("orderDeliveryType")] = m_orderInside ? QCoreApplication::translate("IdleScreen", "Here")
                                                              : QCoreApplication::translate("IdleScreen", "To Go");
    // Gifts and points may have left nothing to pay at the cash desk.
    args[QStringLiteral("isPreorder")] = !isPaidOnKiosk() && basket()->remainingSum() > 0;
    if (!m_customer.locatorNum().isEmpty() && !m_settings.disableLocatorNumberPrinting())
        args[QStringLiteral("locatorNum")] = m_customer.locatorNum();
}

/// Who has paid gets this notice for the cashier, on the receipt if that is still to come.
void Core::printPlacingFailure()
{
    QStringList notice{QStringLiteral("\n\n\n\n---"),    QStringLiteral("\n\n"),
                       tr("COULD NOT SEND THE ORDER"),   QStringLiteral("\n\n"),
                       tr("PLEASE CONTACT THE CASHIER"), tr("WITH THE CHECK"),
                       QStringLiteral("\n\n---\n\n\n\n")};
    // The notice is for paper, so the receipt that may carry it has to be printed and not sent.
    m_sale.receiptAddress.reset();
    const bool isPaid = m_sale.isStored && !basket()->payments().isEmpty();
    if (isPaid)
        queuePaymentReceipts();

    if (!isPaid || m_sale.isReceiptSettled) { // the screen says it as well
        notice += m_slips->takeKept();
        return printExtra(Operations::PrintTextLines, textDocument(notice));
    }
    m_sale.templateArgs.insert(QStringLiteral("textLines"), notice);
    m_slips->addKeptTo(m_sale.templateArgs);
    registerReceipt(Purpose::Sale);
}

/// For an order whose receipt came before its payment, or that has none.
void Core::printOrderNumber()
{
    // The order matters: dropped first, the slip would be missing from the arguments, and not
    // dropped at all, printQueue() would print it a second time.
    m_slips->addKeptTo(m_sale.templateArgs);
    m_slips->dropKept(); // the text that may stand in for the template has it as well
    printNumber(templateDocument(veskfp::printTemplates.value(QStringLiteral("postfiscal")), m_sale.templateArgs));
}

void Core::printPreorder()
{
    if (!m_settings.printPreorderReceipts()) {
        // printCheck() has already queued these, and printQueue() would print them although such
        // papers are switched off.
        m_sale.paymentReceipts.clear();
        return printQueue();
    }

    QVariantList positions;
    for (const veskfp::Position &position : std::as_const(m_sale.receipt.positions))
        positions.append(position.toMap());
    // Only the template gets the positions. The text made by numberLines() does not list them.
    m_sale.templateArgs.insert(QStringLiteral("positionsList"), positions);
    printNumber(templateDocument(veskfp::printTemplates.value(QStringLiteral("preorder")), m_sale.templateArgs));
}

/// A paper that tells the guest little more than the number, which is on the screen as well. What cannot be made from
/// its template is printed as text.
void Core::printNumber(const OperationParams &document)
{
    // Made beforehand and captured by value, since the result arrives after this method has
    // returned. Either way exactly one path leads on to printQueue().
    const OperationParams text = textDocument(numberLines(document.documentArgs));
    if (!m_fiscalBackend->activeDeviceTypeInfo().printsTemplates)
        return printExtra(Operations::PrintTextLines, text);
    m_fiscalSession->run(Purpose::Sale, m_sale.fiscalDevice, Operations::PrintTemplateDocument, document,
                         [this, text](const auto &result) {
                             if (result.success)
                                 printQueue();
                             else
                                 printExtra(Operations::PrintTextLines, text);
                         });
}

/// What the arguments of such a paper's template say.
QStringList Core::numberLines(const QVariantMap &args) const
{
    const auto value = [&args](const char *name) { return args.value(QLatin1String(name)).toString(); };
    const std::pair<QString, QString> sums[] = {{tr("Total"), value("totalSum")}, {tr("Paid"), value("paymentAmount")}};

    // With orderNum 42, totalSum 12.50 and paymentCurrency EUR, the lines are a blank, the
    // caption, 42, a blank, "Total: 12.50 EUR" and a blank. Values that are missing leave out
    // their lines, and without any the list stays empty.
    QStringList lines;
    if (!value("orderNum").isEmpty())
        lines << QString() << tr("Your order number is") << value("orderNum") << QString();
    for (const auto &[label, sum] : sums) {
        if (!sum.isEmpty())
            lines << QStringLiteral("%1: %2 %3").arg(label, sum, value("paymentCurrency")).trimmed();
    }
    if (args.value(QStringLiteral("isPreorder")).toBool())
        lines << tr("Please pay at the cash desk");
    // Keeps one blank line between the blocks, not two. The first test is needed because last()
    // must not be called on an empty list.
    if (!lines.isEmpty() && !lines.last().isEmpty())
        lines << QString();
    if (!value("locatorNum").isEmpty())
        lines << tr("Your locator number is") << value("locatorNum") << QString();
    if (args.contains(QStringLiteral("Slip"))) {
        const QString rule(20, QLatin1Char('-'));
        lines << rule << args.value(QStringLiteral("Slip")).toStringList() << rule;
    }
    return lines;
}

/// The sale is complete without it, and some registrars print nothing but receipts.
void Core::printExtra(Operations operation, const OperationParams &params)
{
    // Happens when numberLines() finds nothing to say, for instance with number printing disabled
    // and no sum given.
    if (operation == Operations::PrintTextLines && params.textLines.isEmpty())
        return printQueue();
    // A failure is only logged and the queue goes on. Stopping here would leave the machine
    // waiting for printSuccess().
    m_fiscalSession->run(Purpose::Sale, m_sale.fiscalDevice, operation, params, [this](const auto &result) {
        if (!result.success)
            qCWarning(CORE, "Failed to print what is not needed, skipping it");
        printQueue();
    });
}

void Core::queuePaymentReceipts()
{
    // Printing may be prepared more than once for a sale, and each payment receipt should be
    // queued once.
    m_sale.paymentReceipts.clear();
    for (const PaymentData &payment : basket()->payments()) {
        if (!payment.hasReceipt)
            continue;
        QVariantMap args;
        for (auto arg = payment.receiptArgs.begin(); arg != payment.receiptArgs.end(); ++arg)
            args.insert(arg.key(), arg.value());
        // Comes after the payment's own arguments and so overwrites those of the same name.
        addDefaultArgsForTemplate(args);
        // The amount is in hundredths: 1250 stands for 12.50.
        args.insert(QStringLiteral("paymentAmount"), dec::decimal<2>::fromHundredths(payment.amount).toString());
        m_sale.paymentReceipts.append(templateDocument(payment.receiptTemplate, args));
    }
}

void Core::printQueue()
{
    // Slips go first, except in prefiscal printing, where they stay kept for the papers after the
    // payment. The callback comes back here, so printKept() must leave nothing kept or this would
    // repeat.
    if (m_slips->hasKept() && !m_machine->isPrefPrint())
        return m_slips->printKept(Purpose::Sale, m_sale.fiscalDevice, [this] { printQueue(); });
    // Taken out before it is printed, so a failed one is not tried endlessly.
    if (!m_sale.paymentReceipts.isEmpty())
        return printNumber(m_sale.paymentReceipts.takeFirst());

    // Actions of other types are dropped without printing. The first one to print ends the loop,
    // and its result calls this method again for the rest.
    while (!m_sale.printActions.isEmpty()) {
        const Action *action = m_sale.printActions.takeFirst();
        if (action->actionType() == Action::OpType::Print)
            return printAction(*action);
    }

    // The planned payment is selected before printSuccess() lets the chart go on to it.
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
        // Both barcodes need the same fields. Only Ean13 sets a type, and Qr keeps the default of
        // OperationParams.
        [[fallthrough]];
    case Action::DataType::Qr:
        // Latin-1 maps each byte to one character, whereas the text above is read as UTF-8.
        params.barcode = QString::fromLatin1(data);
        params.header = action.header();
        params.footer = action.footer();
        break;
    default:
        // An unknown kind of data is skipped, but the queue must go on or the sale would never
        // finish.
        return printQueue();
    }

    printExtra(operation, params);
}
