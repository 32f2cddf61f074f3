#pragma once

#include <csignal>

/// Writes the calling thread, as it was when the signal came, and the loaded libraries into an open, empty file. Made
/// for a signal handler: it allocates nothing and takes no lock. Knows only x86-64.
void writeMinidump(int file, const siginfo_t &signal, const ucontext_t &context);
