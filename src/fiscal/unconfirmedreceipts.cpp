#include "unconfirmedreceipts.h"

#include "veskfiscalprinter.h"

namespace veskfp
{

using Outcome = UnconfirmedReceipts::Outcome;

static Outcome outcomeFrom(unsigned documentBefore, unsigned lastDocument)
{
    if (documentBefore == 0)
        return Outcome::Unknown;
    if (lastDocument == documentBefore)
        return Outcome::NotRegistered;
    // A lower number was not read, or is that of a new fiscal storage. Behind a higher one staff have been at work.
    return lastDocument == documentBefore + 1 ? Outcome::Registered : Outcome::Unknown;
}

Outcome UnconfirmedReceipts::begin(const OperationParams &receipt, unsigned lastDocument)
{
    settle(lastDocument);
    m_receiptId = receipt.receiptId;
    m_documentBefore = lastDocument;

    const Outcome ifNotAsked = receipt.isInDoubt ? Outcome::Unknown : Outcome::NotRegistered;
    const Question question = m_questions.value(m_receiptId, {.answer = ifNotAsked});
    if (question.answer == Outcome::Unknown)
        qCCritical(VeskFiscalPrinterLogCat, "Unknown whether the receipt is registered, staff must check it");
    else
        m_questions.remove(m_receiptId);
    if (question.answer == Outcome::Registered)
        m_documentBefore = question.documentBefore;
    return question.answer;
}

Outcome UnconfirmedReceipts::judge(unsigned lastDocument)
{
    const Outcome outcome = outcomeFrom(m_documentBefore, lastDocument);
    // The device may still finish a receipt that it has not registered so far.
    if (outcome != Outcome::Registered)
        m_questions.insert(m_receiptId, {m_documentBefore, outcome == Outcome::NotRegistered});
    return outcome;
}

void UnconfirmedReceipts::settle(unsigned lastDocument)
{
    for (Question &question : m_questions) {
        if (question.answer != Outcome::Unknown)
            continue;
        question.answer = outcomeFrom(question.documentBefore, lastDocument);
        if (question.wasMissing && question.answer == Outcome::Registered)
            question.answer = Outcome::Unknown;
        // Later on the number may have grown by the next document.
        if (question.answer == Outcome::Unknown)
            question.documentBefore = 0;
    }
}

} // namespace veskfp
