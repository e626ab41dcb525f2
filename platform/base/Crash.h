#pragma once

// From now on, a crash writes a line and the call stack, with source files and lines, to the log. Needs glibc, and
// addr2line for the lines; without them the log has fewer details.
void logCrashes();
