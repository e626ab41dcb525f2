// A packet with four or more values names their fields. Otherwise a new field in the middle would shift the others, and
// the compiler might not notice.

#include "tests/rules/Sources.h"

#include <gmock/gmock.h>

#include <regex>
#include <set>
#include <sstream>

// Where the values begin, if a packet is filled here, as SC_EXAM_INFO{...} or SC_EXAM_INFO info{...}; else npos.
static std::size_t startOfValues(const std::string& code, std::size_t packet) {
    constexpr const char* name = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_";
    std::size_t end = code.find_first_not_of(name, packet);
    if (code[end] == ' ' && code[end + 1] != '{') end = code.find_first_not_of(name, end + 1);
    return code[end] == '{' ? end + 1 : code.npos;
}

static int countUnnamedValues(const std::string& code, std::size_t start) {
    if (code[code.find_first_not_of(" \n", start)] == '.') return 0;
    int count = 1, depth = 1;
    for (std::size_t i = start; depth > 0; ++i) {
        if (code[i] == '"') i = code.find('"', i + 1);
        if (code[i] == '{' || code[i] == '(' || code[i] == '[') ++depth;
        if (code[i] == '}' || code[i] == ')' || code[i] == ']') --depth;
        if (code[i] == ',' && depth == 1) ++count;
    }
    return count;
}

TEST(Packets, NameTheirFields) {
    int seen = 0;
    for (const SourceFile& file : sourceFiles({"src", "server", "tests"})) {
        for (const char* kind : {"SC_", "CS_"}) {
            for (std::size_t at = file.code.find(kind); at != file.code.npos; at = file.code.find(kind, at + 1)) {
                const std::size_t start = startOfValues(file.code, at);
                if (start == file.code.npos) continue;
                ++seen;
                EXPECT_LT(countUnnamedValues(file.code, start), 4) << file.path << ": " << file.code.substr(at, 60);
            }
        }
    }
    EXPECT_GT(seen, 1000);
}

// The type of `result` or `ret` says which number means success (protocol/Answers.h). A text's number is an int.
TEST(Packets, SayWhatTheirAnswersMean) {
    const std::set<std::string> exceptions{"SC_MAP_FLYMAP", "SC_MAIL_RESPONSE", "SC_PLAYER_CHANGE_PK_MODE",  // texts
                                           "SC_CONNECT",       // also why the connection failed
                                           "SC_DRESS_COLOR"};  // the client ignores it
    const std::regex answer(R"(^    int ([^;(]* )?(result|ret)\b)");
    for (const SourceFile& file : sourceFiles({"src/protocol"})) {
        std::istringstream lines(file.code);
        std::string packet;
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with("struct ")) packet = line.substr(7, line.find(' ', 7) - 7);
            if (!packet.starts_with("SC_") || !std::regex_search(line, answer)) continue;
            EXPECT_TRUE(exceptions.contains(packet)) << packet << " answers with a bare number";
        }
    }
}
