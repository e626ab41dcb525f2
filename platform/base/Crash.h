#pragma once

// From now on, a crash writes its signal and the call stack to the log, with source lines if addr2line is installed.
// Without glibc nothing is written.
void logCrashes();
