// Forms of code that once hid faults, or that have a shorter one, each with the form to write instead.

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <string>

namespace fs = std::filesystem;

namespace {

// A statement has the form if it contains `part` and `whole` matches somewhere in it. The plain
// search for `part` runs first and spares most statements the much slower regular expression.
struct Form {
    std::string part;  // a text that each such place contains
    std::regex whole;
    std::string instead;
    std::string folder = "";  // empty: everywhere
};

// A call with `last` after other arguments, but for functions whose names say what it means.
std::regex callWithLast(const std::string& last) {
    // These are beginnings of names, tried where a word starts: "show" also excuses showAll(,
    // while "set[A-Z(]" excuses setSize( but not settle(.
    const std::string clear =
        "set[A-Z(]|show|hide|notify|note|exchange\\(|find\\w*\\(|count\\(|pair\\(|assign\\(|point\\(|gl[A-Z]|cellText\\(";
    // The arguments may contain parentheses up to two levels deep, as in load(f(g(x)), true). A
    // regular expression can't count levels, so each one is written out.
    const std::string arguments = "(?:[^()]|\\((?:[^()]|\\([^()]*\\))*\\))*";
    const std::string notTemporarily = "(?:^|[^ ]|[^y] )";  // `Temporarily asking(mayAsk_, true);` is clear, too
    // The comma before the value demands an argument in front of it: load(path, true) matches,
    // load(true) doesn't.
    return std::regex(notTemporarily + "\\b(?!" + clear + ")\\w+\\(" + arguments + ", " + last + "[,)]");
}

const std::vector<Form>& formsToAvoid() {
    // Static, because the test asks for the list once per statement and compiling the expressions
    // is slow.
    static const std::vector<Form> all{
        {"_cast<", std::regex(R"(_cast<[\w:]+&>\(\*?(?!hand)(?:[^()]|\(\))*\b(?:find|getChild|getChildByType|need)\()"),
         "x.find<Label>(path), which reports a damaged layout"},
        {", true", callWithLast("true"), "a name for the argument: an enum's value, or a second function"},
        {", false", callWithLast("false"), "a name for the argument: an enum's value, or a second function"},
        {"exchange(", std::regex(R"(exchange\((?:[\w:]+<\w+>|\w+Info)\(\)\.\w+, (?:0|-1|nullptr)?(?:\)|$))"),
         "an argument for the screen's onShow(): what waits for a page comes out when it opens another time", "/ui/"},
        {"", std::regex(R"((?:\|\| !|&& )(?:\w+(?:\.|->))*(?:pay|takeItems?|takeUnit)\()"),
         "the payment in a statement of its own: a check that is added behind it would take gold for nothing"},
        {".end() ? nullptr", std::regex(R"(\? nullptr : [&*]*\w+(?:->second)?(?:\.get\(\))?$)"),
         "findIn(list, value) or findIf(list, test), which give a pointer or nullptr"},
        {"ranges::count(", std::regex(R"((?:!|if \(|&& |\|\| |bool \w+ = )std::ranges::count\(|\) [!=>]=? 0\b)"),
         "contains(list, value)"},
        {"return say(", std::regex(R"(if \(.*\) return say\()"),
         "refuse(text), which also plays the sound of a refusal"},
        {"Dup::record()", std::regex("record"), "dupInfo(), or a function that says what happens"},
    };
    return all;
}

// The file's statements, each in one line and without comments.
std::vector<std::string> statementsOf(const fs::path& file) {
    // Starts with one empty statement, so that back() is valid from the first letter on.
    std::vector<std::string> all(1);
    std::ifstream in(file);
    for (std::string line; std::getline(in, line);) {
        for (char letter : line.substr(0, line.find("//"))) {
            // The separators themselves are dropped, so a pattern's $ means the end of a
            // statement. "if (a) { b(); }" becomes "if (a) ", " b()", " " and an empty one.
            if (letter == ';' || letter == '{' || letter == '}') all.emplace_back();
            else if (letter != ' ' || !all.back().ends_with(' ')) all.back() += letter;
        }
    }
    return all;
}

}

TEST(Code, AvoidsFormsThatHideFaults) {
    int files = 0;
    for (const char* folder : {"platform", "src", "server"}) {
        for (const auto& entry : fs::recursive_directory_iterator(fs::path(PROJECT_ROOT) / folder)) {
            // generic_string() gives forward slashes on each platform, which form.folder relies
            // on.
            const std::string path = fs::relative(entry.path(), PROJECT_ROOT).generic_string();
            if (path.find("test") != path.npos || (!path.ends_with(".cpp") && !path.ends_with(".h"))) continue;
            ++files;
            for (const std::string& statement : statementsOf(entry.path())) {
                for (const Form& form : formsToAvoid()) {
                    // The folder may stand anywhere in the path: "/ui/" fits the ui folder of any
                    // feature.
                    if (path.find(form.folder) == path.npos) continue;
                    const bool isOne =
                        statement.find(form.part) != statement.npos && std::regex_search(statement, form.whole);
                    EXPECT_FALSE(isOne) << path << ": " << statement << "\nWrite " << form.instead;
                }
            }
        }
    }
    // Guards against a wrong root or filter, with which the loops would find nothing to object to.
    EXPECT_GT(files, 2000);
}
