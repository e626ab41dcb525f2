// Each event is sent and received somewhere: otherwise it would mislead a reader.

#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>
#include <string>

namespace fs = std::filesystem;

namespace {

// Both lists are exact: the test also fails for a name that stays here after src has begun to
// send, or to receive, the event.
const std::set<std::string> notSentYet{"ChangeMapCloudBegin", "ChangeMapCloudFinish", "OpenFriendPanel"};
const std::set<std::string> notReceivedYet{"ConvoyEnd",      "ItemPlusEvent",    "PlayerChangeState",
                                           "RockerTouchEnd", "RockerTouchStart", "TouchUIMask"};

bool isNameCharacter(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

// src without comments, tests, the gallery and unused parts.
std::vector<std::string> code() {
    std::vector<std::string> files;
    const fs::path root = PROJECT_ROOT;
    for (const auto& entry : fs::recursive_directory_iterator(root / "src")) {
        const std::string path = fs::relative(entry.path(), root).generic_string();
        bool isOther = path.starts_with("src/modules/unused/") || path.starts_with("src/modules/gallery/") ||
                       path.find("test") != path.npos;
        if (isOther || (!path.ends_with(".cpp") && !path.ends_with(".h"))) continue;
        std::ifstream in(entry.path());
        std::string text;
        // getline drops the line break, and it is put back because eventsIn() recognizes
        // namespaces and records by their place at the start of a line.
        for (std::string line; std::getline(in, line);) text += line.substr(0, line.find("//")) + '\n';
        files.push_back(std::move(text));
    }
    return files;
}

// The records in a file's `namespace Event`, which ends with a brace at the start of a line.
std::set<std::string> eventsIn(const std::string& text) {
    std::set<std::string> names;
    // A record has to start its line without indentation, so structs nested in an event don't
    // count as events.
    const std::string space = "\nnamespace Event {", record = "\nstruct ";
    for (std::size_t at = text.find(space); at != text.npos; at = text.find(space, at + 1)) {
        // A record's own end, "};", doesn't fit this search, so the text runs on to the brace that
        // closes the namespace.
        const std::string events = text.substr(at, text.find("\n}\n", at) - at);
        for (std::size_t one = events.find(record); one != events.npos; one = events.find(record, one + 1)) {
            auto name = events.begin() + long(one + record.size());
            names.emplace(name, std::find_if_not(name, events.end(), isNameCharacter));
        }
    }
    return names;
}

// The call or type whose template arguments contain that position: "listen" for listen<Event::Shown, Event::Hidden>.
std::string_view templateAround(std::string_view text, std::size_t at) {
    // Looks backwards for the nearest of the three signs. If a semicolon or an opening brace is
    // nearer than "<", the position is in another statement or block, and the result is empty. The
    // result is a view into the text, so it must not outlive it.
    std::size_t open = text.find_last_of("<;{", at);
    if (open == text.npos || text[open] != '<') return {};
    std::size_t start = open;
    while (start > 0 && isNameCharacter(text[start - 1])) --start;
    return text.substr(start, open - start);
}

struct Uses {
    std::set<std::string> told, heard;

    // A receiver has the event as a parameter (`const Event::Shown&`) or as a template argument (listen<Event::Shown>).
    void readFile(const std::string& text, const std::set<std::string>& events) {
        // Template arguments normally mean receiving. Those of the tellers mean sending instead,
        // and a holder counts as both, since a stored event may go either way.
        static const std::set<std::string_view> tellers{"tell", "update"}, holders{"vector", "optional"};
        const bool hasShortNames = text.find("using namespace Event;") != text.npos;
        // "struct " and "Event::" both have seven characters. Starting at 7 keeps start - 7 from
        // wrapping below zero.
        for (std::size_t at = 7; at < text.size(); ++at) {
            if (!isNameCharacter(text[at])) continue;
            std::size_t start = at;
            while (at < text.size() && isNameCharacter(text[at])) ++at;
            // Here `at` is just behind the name. The loop's own step then skips one character,
            // which can't belong to a name.
            std::string name = text.substr(start, at - start);
            // With the using directive an event may stand without its prefix, so each word counts
            // unless it is being declared. Otherwise only words directly behind Event:: do.
            const bool isEvent =
                hasShortNames ? text.compare(start - 7, 7, "struct ") != 0 : text.compare(start - 7, 7, "Event::") == 0;
            if (!isEvent || !events.contains(name)) continue;
            bool isArgument = text[at] == '>' || text[at] == ',';
            std::string_view templateName = isArgument ? templateAround(text, start) : "";
            // `const Event::Shown&` and listen<Event::Shown> are heard only, tell<Event::Shown>
            // and `Event::Shown{}` are told only, and vector<Event::Shown> is both.
            if (text[at] == '&' || (isArgument && !tellers.contains(templateName))) heard.insert(name);
            if (text[at] != '&' && (!isArgument || tellers.contains(templateName) || holders.contains(templateName)))
                told.insert(name);
        }
    }
};

}

TEST(Features, SendEventsThatAreReceived) {
    const std::vector<std::string> files = code();
    std::set<std::string> events;
    for (const std::string& text : files) events.merge(eventsIn(text));
    Uses uses;
    // This needs a second pass: readFile() ignores names that aren't in the set, and a file may
    // use an event that is declared in a file read after it.
    for (const std::string& text : files) uses.readFile(text, events);
    EXPECT_GT(events.size(), 200u);
    for (const std::string& name : events) {
        // Comparing two bools for inequality is an exclusive or: it fails if the event is neither
        // told nor listed, and also if it is both.
        EXPECT_NE(uses.told.contains(name), notSentYet.contains(name))
            << "Event::" << name << " is either told or in notSentYet";
        EXPECT_NE(uses.heard.contains(name), notReceivedYet.contains(name))
            << "Event::" << name << " is either heard or in notReceivedYet";
    }
}
