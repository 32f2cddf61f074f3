#pragma once

#include "rpcmethod.h"

/// Writes a message of the link to the log for whoever traces it, without the guest's codes and identifiers and
/// without pictures. The method tells what a bare result is.
void logPacket(const QString &message, RpcMethod method = RpcMethod::None);
