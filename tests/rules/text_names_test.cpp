// Each text and each effect has one name in src, tests apart, so that a search finds all places there.

#include "tests/rules/Sources.h"

#include <gtest/gtest.h>

#include <map>
#include <set>
#include <sstream>

namespace {

// The cast matters for bytes above 127: as a negative char, such a byte would be outside the range
// that isalnum accepts.
bool isOfAName(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

// The bound also drops every right side that doesn't begin with a number, as atoi returns 0 for
// it.
constexpr int minNumber = 40;  // lower numbers are mostly font sizes (textSize = 18)

struct TextNames {
    std::map<int, std::pair<std::string, std::string>> known;  // by number: its name, and a file that defines it

    // "textNoGuild = 6032", and in SharedTexts.h "noGold = 901" for texts::noGold.
    void readFile(const std::string& path, const std::string& code) {
        const bool isShared = path.ends_with("core/utils/SharedTexts.h");
        for (std::size_t at = code.find(" = "); at != code.npos; at = code.find(" = ", at + 1)) {
            const int number = std::atoi(code.c_str() + at + 3);
            // Walks back from the blank before "=" to the start of the name: "int textNoGuild =
            // 6032" gives "textNoGuild".
            std::size_t start = at;
            while (start > 0 && isOfAName(code[start - 1])) --start;
            std::string name = code.substr(start, at - start);
            const bool isAText = name.starts_with("text") && name.size() > 4 && std::isupper(name[4]);
            if (number < minNumber || !(isShared || isAText)) continue;
            // With this prefix a name from SharedTexts.h can't equal a local "text..." name, so a
            // number defined there and again elsewhere fails whatever the local name is.
            if (isShared) name = "texts::" + name;
            // try_emplace leaves an existing entry alone, so the first name read for a number is
            // the one that later names must match. For a new number the entry holds the name
            // itself, and the check below passes.
            const auto& [first, file] = known.try_emplace(number, name, path).first->second;
            EXPECT_EQ(name, first) << path << " and " << file << " name text " << number << " differently";
        }
    }
};

}

static std::vector<SourceFile> gameFiles() {
    std::vector<SourceFile> files = sourceFiles({"src"});
    std::erase_if(files, [](const SourceFile& file) {
        return file.path.starts_with("src/modules/unused/") || file.path.ends_with("test.cpp");
    });
    return files;
}

// "lang(84504" outside of comments; "" if all texts are called by names.
static std::string textByNumber(const std::string& code) {
    // "Lang(" also finds longer function names that end so, as no check is made of what stands
    // before the match.
    for (const char* call : {"lang(", "Lang(", "say(", "sayCode("}) {
        for (std::size_t at = code.find(call); at != code.npos; at = code.find(call, at + 1)) {
            // On the first line rfind gives npos, and npos + 1 is 0, the start of the code.
            const std::size_t line = code.rfind('\n', at) + 1, number = code.find('(', at) + 1;
            // Two digits in a row are needed, so lang(84504 is reported, but lang(5) or a call
            // with a variable isn't.
            const bool isNumber = std::isdigit(code[number]) && std::isdigit(code[number + 1]);
            if (isNumber && code.substr(line, at - line).find("//") == code.npos) return code.substr(at, 20);
        }
    }
    return "";
}

TEST(Features, GiveEachTextOneName) {
    TextNames names;
    for (const SourceFile& file : gameFiles()) {
        names.readFile(file.path, file.code);
        EXPECT_EQ(textByNumber(file.code), "") << "in " << file.path;
    }
    // Without this, a search that finds no files or no names would pass.
    EXPECT_GT(names.known.size(), 1500u);
}

TEST(Features, GiveEachEffectOneName) {
    std::set<int> effects;
    std::ifstream described(PROJECT_ROOT "/content/effects/effects.txt");
    for (std::string line; std::getline(described, line);) {
        std::istringstream words(line);
        std::string word;
        words >> word;
        // Only lines that begin with the word "ids" count. Reading stops at the first word that
        // isn't a number, and the rest of the line is ignored.
        for (int effect = 0; word == "ids" && words >> effect;) effects.insert(effect);
    }
    // Also fails if effects.txt can't be opened, since the set then stays empty.
    EXPECT_GT(effects.size(), 200u);
    std::map<int, std::string> fileOf;
    for (const SourceFile& file : gameFiles()) {
        for (std::size_t at = file.code.find(" = "); at != file.code.npos; at = file.code.find(" = ", at + 1)) {
            const int number = std::atoi(file.code.c_str() + at + 3);
            // The name begins after the last blank, bracket, comma or brace. If there is none,
            // npos + 1 gives 0.
            const std::size_t name = file.code.find_last_of(" (,{", at - 1) + 1;
            const bool isText = file.code.compare(name, 4, "text") == 0;  // some texts have an effect's number
            if (isText || !effects.contains(number)) continue;
            // Remembers the first file for each effect. That file may use the number again, but a
            // second file fails, even with the same name for it.
            const std::string& first = fileOf.try_emplace(number, file.path).first->second;
            EXPECT_EQ(file.path, first) << "effect " << number << " belongs into core/ui/SharedEffects.h";
        }
    }
}
