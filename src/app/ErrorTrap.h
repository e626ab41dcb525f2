#pragma once
// Where all errors of the client end: they were printed already; here the web service hears of the first one, and a
// debug build shows it over everything.

#include <string>

namespace Event {
struct ErrorReport { const std::string& text; };        // for whoever else wants to know
}

void trapError(const std::string& text);                // for setErrorListener(); harmless without a client
void showDebugMsg(const std::string& text);             // until it is closed, later ones don't take its place
