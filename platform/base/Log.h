#pragma once
// What the program has to say for itself: on the terminal, and in a file that a player can send to the support. Each
// call is one line or a few, from any thread. Nothing that logs somebody in belongs here; a Secret prints as stars.

#include <string>
#include <string_view>

namespace Log {

// Begins the file, and keeps that of the program's last run as `path`.old. After a restart within a run it goes on in the same
// file. Forgets what was told once. A file that can't be written leaves the terminal alone.
void open(const std::string& path, bool verbose);
int descriptor();  // of the file, for a signal handler; -1: there is none

void problem(std::string_view text);
void problemOnce(const std::string& text);  // however often it comes again
void line(std::string_view text);           // what a developer has asked for
void detail(std::string_view text);         // for the file; a verbose terminal shows it too

}
