#pragma once
// Handles each error of the client after it was printed in one line. It is sent to the web service with its call
// stack, logged at its first occurrence, and shown over everything if config().Debug is set.

#include <string>

void trapError(const std::string& text);     // for setErrorListener(); does nothing without a client
void showDebugMsg(const std::string& text);  // stays until it is closed; later errors don't replace it
