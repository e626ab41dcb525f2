#pragma once
// Handles each error of the client after it was printed in one line: logs its call stack at its first occurrence, and
// shows it over everything if config().Debug is set. A phone also sends its first error to the web service.

#include <string>

void trapError(const std::string& text);     // for setErrorListener(); does nothing without a client
void showDebugMsg(const std::string& text);  // stays until it is closed; later errors don't replace it
