#pragma once
// Handles each error of the client after it was printed in one line. It is logged with its call stack and sent to the
// web service, and shown over everything if config().Debug is set.

#include <string>

void trapError(const std::string& text);     // for setErrorListener(); does nothing without a client
void showDebugMsg(const std::string& text);  // stays until it is closed; later errors don't replace it
