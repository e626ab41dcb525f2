#pragma once
// The program's messages: on the terminal, and in a file that a player can send to the support. Each call writes one
// line or a few, from any thread. In the file, each line begins with the seconds since the program's start. Never log
// passwords or tokens; a Secret prints as stars.

#include <string>
#include <string_view>

namespace Log {

// Starts the file, and keeps that of the last run as `path`.old. Later calls within a run continue the same file.
// Resets problemOnce(). If the file can't be written, only the terminal is used.
void open(const std::string& path, bool verbose);
int descriptor();  // the file's descriptor, for a signal handler; -1: there is no file
double seconds();  // since the program's start

void problem(std::string_view text);
void problemOnce(const std::string& text);
void line(std::string_view text);    // output that a developer has requested
void detail(std::string_view text);  // for the file; a verbose terminal shows it too

}
