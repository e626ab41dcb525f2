#pragma once

// From now on a crash leaves a line and the call stack, with source files and lines, in the log. Needs glibc, and addr2line
// for the lines; without either less is told.
void logCrashes();
