#pragma once

#include <QString>

/// Leaves a minidump when the program crashes: `lldb ZET-Core -c <dump> -o bt` shows where.
namespace QBreakpadHandler
{

/// Begins to watch for crashes, and keeps the newest ten dumps of former ones. Belongs into the main thread, whose
/// stack may then also overflow.
void setDumpPath(const QString &folder);

} // namespace QBreakpadHandler
