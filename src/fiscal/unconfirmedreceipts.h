#pragma once

#include "operationparams.h"

#include <QHash>

namespace veskfp
{

/// Finds out whether a receipt is registered when the device has not confirmed its closing. The device numbers its
/// documents, and the number of the last one has grown only if the receipt is among them. A lost link may keep that
/// from being read until later, so the question is kept for the next try at the same receipt.
///
/// A number of 0 is one that could not be read.
class UnconfirmedReceipts
{
public:
    enum class Outcome { NotRegistered, Registered, Unknown };

    /// Just before a receipt: what became of an earlier try at it.
    Outcome begin(const OperationParams &receipt, unsigned lastDocument);
    /// After its closing, if that was not confirmed.
    Outcome judge(unsigned lastDocument);
    /// Before any other document, which raises the number as well.
    void settle(unsigned lastDocument);

    bool isEmpty() const { return m_questions.isEmpty(); }
    /// The number of the document that the receipt has become, if it is registered.
    unsigned document() const { return m_documentBefore + 1; }

private:
    struct Question {
        unsigned documentBefore = 0;
        /// Right after its closing. What has come since may be the staff's closing of the shift.
        bool wasMissing = false;
        Outcome answer = Outcome::Unknown;
    };

    QString m_receiptId;
    unsigned m_documentBefore = 0;
    QHash<QString, Question> m_questions; ///< by receipt
};

} // namespace veskfp
