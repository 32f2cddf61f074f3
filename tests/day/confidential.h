#pragma once

#include <QString>

/// What passes through the kiosk during the day and must not stay in its log.
namespace Confidential
{

inline const QString bankCard = QStringLiteral("4276380012345679");
inline const QString loyaltyCard = QStringLiteral("9990550731864"); // needs the code to pay with points
inline const QString staffCard = QStringLiteral("7700413958226");
inline const QString textMessageCode = QStringLiteral("1234");
inline const QString refundCode = QStringLiteral("8647");
inline const QString mailAddress = QStringLiteral("an@ex.ru");

} // namespace Confidential
