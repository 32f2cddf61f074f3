#pragma once

#include <QJsonObject>

#include <optional>

/// The container around every JSON-RPC message of a SkyTech terminal: tags, each with a length and a value. A length
/// is one byte below 0x80, or 0x80 plus the number of big-endian bytes that follow.
namespace SkyTechProtocol
{

inline const QByteArray CONTAINER_TAG = "?n";
inline const QByteArray PACKAGE_NUMBER_TAG = QByteArray::fromHex("1F8443");
inline const QByteArray PACKAGE_TOTAL_TAG = QByteArray::fromHex("1F8444");
inline const QByteArray MESSAGE_PLAIN_TAG = QByteArray::fromHex("1F8400");
/// Package 1 of 1.
inline const QByteArray MESSAGE_PACKET_PREPARED_TAG = QByteArray::fromHex("1F8443 04 01000000 1F8444 04 01000000");

QByteArray createPacket(const QJsonObject &message);
/// Empty when this is not exactly one container with a JSON object in it.
QJsonObject parsePacket(const QByteArray &packet);

/// Takes the next message out of the received bytes, with the noise before it. Nothing while no container is whole;
/// one that is not whole although `moreMayCome` is false is noise too.
std::optional<QJsonObject> takeMessage(QByteArray &received, bool moreMayCome);

} // namespace SkyTechProtocol
