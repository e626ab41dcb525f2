#pragma once
// Where all errors of the client end. Their one line was printed already; here each gets its report with the call
// stack. That goes into the log, the web service hears of the first one, and a debug build shows it over everything.

#include <string>

void trapError(const std::string& text);     // for setErrorListener(); harmless without a client
void showDebugMsg(const std::string& text);  // until it is closed, later ones don't take its place
