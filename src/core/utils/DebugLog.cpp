/*
 * Writes values and tables to the log in several layouts. eachEntry walks a table for both
 * recursive printers, and plain writes whatever isn't a table. The dnlog switch and the time of
 * the last ttime call share one DebugState.
 */
#include "core/utils/DebugLog.h"

#include "core/Kept.h"
#include "platform/base/Json.h"

#include <chrono>

namespace {

constexpr std::size_t longestPiece = 100;

struct DebugState {
    bool isDnlog = false;
    // Set when the state is made, so the first ttime call has something to measure from.
    std::chrono::steady_clock::time_point last = std::chrono::steady_clock::now();
};
DebugState& state() {
    return kept().get<DebugState>(typeNumber<DebugState>(), [] { return DebugState(); });
}

bool isTable(const Value& value) { return value.isList() || value.isObject(); }
std::string plain(const Value& value) { return value.isNull() ? "nil" : value.isText() ? value.text() : toJson(value); }

// A list's entries are numbered from 1.
template <class Visit> void eachEntry(const Value& table, Visit visit) {
    int number = 0;
    for (const Value& item : table.list()) visit(std::to_string(++number), item);
    for (const auto& [key, item] : table.object()) visit(key, item);
}

std::string entries(const Value& table, const std::string& indent) {
    std::string text;
    eachEntry(table, [&](const std::string& key, const Value& item) {
        text += indent + key + " = ";
        // The braces stand at the level of the key and the entries two blanks deeper: with an
        // indent of four, a list b with the text x gives "    b = {", "      1 = x" and "    }".
        text += isTable(item) ? "{\n" + entries(item, indent + "  ") + indent + "}\n" : plain(item) + "\n";
    });
    return text;
}

}

bool& Debug::isDnlog() { return state().isDnlog; }

void Debug::dndump(const Value& value, std::string_view title) {
    dnlog("-------- begin");
    // The JSON text is built even while dnlog is silent, because arguments are evaluated before
    // the call.
    if (isTable(value)) dnlog(title, "\n", toJson(value, true));
    else if (value.isNull()) dnlog(title, " is empty");
    else dnlog(title, " = ", plain(value));
    dnlog("-------- end");
}

void Debug::PrintTable(const Value& table, std::string_view title) {
    std::string banner = std::string(12, '=') + std::string(title) + std::string(14, '=');
    Log::line(banner + "\n  {\n" + entries(table, "    ") + "  }\n" + banner);
}

std::string Debug::table_print(const Value& value, int indent) {
    if (!isTable(value)) return plain(value) + "\n";
    std::string text, blanks(std::size_t(indent), ' ');
    eachEntry(value, [&](const std::string& key, const Value& item) {
        // A nested table appears without its key, and the items of a list without their numbers.
        if (isTable(item)) text += blanks + "{\n" + table_print(item, indent + 2) + blanks + "}\n";
        else text += blanks + (value.isList() ? "" : key + " = ") + '"' + plain(item) + "\"\n";
    });
    return text;
}

// A single value comes back without quotes or a line break, whereas table_print would end it with
// one.
std::string Debug::table_to_string(const Value& value) { return isTable(value) ? table_print(value) : plain(value); }

void Debug::printlongString(std::string_view text) {
    Log::line("-------- long text");
    // Cuts by bytes, so 250 bytes give pieces of 100, 100 and 50, and a character of several bytes
    // may be split between two lines.
    for (std::size_t at = 0; at < text.size(); at += longestPiece) Log::line(text.substr(at, longestPiece));
    Log::line("-------- its end");
}

void Debug::ttime(std::string_view label) {
    auto now = std::chrono::steady_clock::now();
    // Reads the old time and stores the new one in one step, so successive calls measure intervals
    // that join without gaps.
    auto passed = std::chrono::duration_cast<std::chrono::milliseconds>(now - std::exchange(state().last, now));
    trace("[ttime] {} {} ms", label, passed.count());
}
