#pragma once
// Handles all errors of the client, after their one line was printed. Each is logged with its call stack, the first is
// sent to the web service, and a debug build shows it over everything.

#include <string>

void trapError(const std::string& text);     // for setErrorListener(); does nothing without a client
void showDebugMsg(const std::string& text);  // stays until it is closed; later errors don't replace it
