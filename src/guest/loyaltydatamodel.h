#pragma once

#include <QScxmlCppDataModel>

/// The data model that the loyalty chart must have. The chart keeps no data and has no conditions.
class LoyaltyDataModel : public QScxmlCppDataModel
{
    Q_OBJECT
    Q_SCXML_DATAMODEL

public:
    explicit LoyaltyDataModel(QObject *parent = nullptr);
};
