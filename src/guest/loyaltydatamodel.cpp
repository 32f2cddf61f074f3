/*
 * Constructs the chart's data model and logs this in a category that hides debug messages by
 * default.
 */
#include "loyaltydatamodel.h"

#include <QLoggingCategory>

Q_LOGGING_CATEGORY(LoyaltyDataModelLogCat, "zet.loyalty.datamodel", QtInfoMsg)

LoyaltyDataModel::LoyaltyDataModel(QObject *parent)
    : QScxmlCppDataModel(parent)
{
    qCDebug(LoyaltyDataModelLogCat, "CTOR");
}
