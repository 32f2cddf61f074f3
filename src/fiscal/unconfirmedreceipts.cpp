#include "unconfirmedreceipts.h"

#include "veskfiscalprinter.h"

namespace veskfp
{

using Outcome = UnconfirmedReceipts::Outcome;

static Outcome outcomeFrom(unsigned documentBefore, unsigned lastDocument)
{
    // A lower number was not read, or is that of a new fiscal storage.
    if (documentBefore == 0 || lastDocument < documentBefore)
        return Outcome::Unknown;
    return lastDocument > documentBefore ? Outcome::Registered : Outcome::NotRegistered;
}

Outcome UnconfirmedReceipts::begin(const OperationParams &receipt, unsigned lastDocument)
{
    settle(lastDocument);
    m_receiptId = receipt.receiptId;
    m_documentBefore = lastDocument;

    const Outcome ifNotAsked = receipt.isInDoubt ? Outcome::Unknown : Outcome::NotRegistered;
    const Outcome answer = m_questions.value(m_receiptId, {0, ifNotAsked}).answer;
    if (answer == Outcome::Unknown)
        qCCritical(VeskFiscalPrinterLogCat, "Unknown whether the receipt is registered, staff must check it");
    else
        m_questions.remove(m_receiptId);
    return answer;
}

Outcome UnconfirmedReceipts::judge(unsigned lastDocument)
{
    const Outcome outcome = outcomeFrom(m_documentBefore, lastDocument);
    // The device may still finish a receipt that it has not registered so far.
    if (outcome != Outcome::Registered)
        m_questions.insert(m_receiptId, {m_documentBefore});
    return outcome;
}

void UnconfirmedReceipts::settle(unsigned lastDocument)
{
    for (Question &question : m_questions) {
        if (question.answer != Outcome::Unknown)
            continue;
        question.answer = outcomeFrom(question.documentBefore, lastDocument);
        // Later on the number may have grown by the next document.
        if (question.answer == Outcome::Unknown)
            question.documentBefore = 0;
    }
}

} // namespace veskfp
