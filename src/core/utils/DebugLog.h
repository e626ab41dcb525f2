#pragma once
// Prints for whoever looks for a fault: on the terminal and into the log. Records print with their fields, and secrets
// as stars.
//     Debug::clog("bought ", count, " of ", packet);
//     Debug::PrintTable(reply, "server list");

#include "platform/base/Log.h"
#include "platform/base/Print.h"
#include "platform/base/Value.h"

#include <fmt/core.h>

namespace Debug {

template <class... Args> std::string joined(std::string_view between, const Args&... args) {
    std::string text;
    [[maybe_unused]] std::string_view before;
    ([&] {
        text += std::exchange(before, between);
        if constexpr (std::is_convertible_v<const Args&, std::string_view>) text += args;
        else text += printed(args);
    }(), ...);
    return text;
}

template <class... Args> void trace(fmt::format_string<Args...> format, Args&&... args) {
    Log::line(fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args> void clog(const Args&... args) { Log::line("[clog] " + joined("", args...)); }
template <class... Args> void wtlog(const Args&... args) { Log::line("[wtlog] " + joined(",", args...)); }
template <class... Args> void printR(const Args&... args) { Log::line(">>>" + joined("", args...)); }

bool& isDnlog();  // off at first; these two are silent without it
template <class... Args> void dnlog(const Args&... args) {
    if (isDnlog()) Log::line("[dnlog] " + joined("", args...));
}
void dndump(const Value& value, std::string_view title);

void PrintTable(const Value& table, std::string_view title = "table");
std::string table_print(const Value& value, int indent = 0);  // a line for each entry, values in quotes
std::string table_to_string(const Value& value);
void printlongString(std::string_view text);  // in pieces, for consoles that cut long lines
void ttime(std::string_view label);           // with the milliseconds since the call before

}
