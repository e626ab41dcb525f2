// Each screen can be reached: some code opens it, or its entry says that nothing does.

#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

// Calls that name a screen without opening it.
const std::set<std::string> notOpening{"closeUI", "isUIOpened",      "getOpenedUI", "getCachedUI", "prepareUI",
                                       "isOpen",  "isUIOnTopByName", "bringToTop",  "panelOf"};

bool isOfAName(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

// Empty if no letter of a name stands at that position. The start must not lie behind the end of
// the text.
std::string nameAt(const std::string& text, std::size_t start) {
    return {text.begin() + long(start), std::find_if_not(text.begin() + long(start), text.end(), isOfAName)};
}

// The function whose arguments contain that position: "openUI", or "add" for manager.add<ShopUI>(.
std::string callAround(const std::string& text, std::size_t at) {
    // Walks back to the bracket that is still open. In openUI(f(x), Screen::ShopUI) the ")" after
    // x raises the count, so the bracket of f is passed and the one of openUI ends the loop.
    // Without an open bracket it reaches 0, and the result is empty.
    for (int closed = 0; at > 0 && (closed > 0 || text[at] != '('); --at) {
        if (text[at] == ')') ++closed;
        if (text[at] == '(') --closed;
    }
    // For add<ShopUI>( the name ends before the "<", not before the bracket.
    std::size_t end = at > 0 && text[at - 1] == '>' ? text.rfind('<', at) : at;
    std::size_t start = end;
    while (start > 0 && isOfAName(text[start - 1])) --start;
    return text.substr(start, end - start);
}

// Whether a call names its screen by a string, which neither the compiler nor the rules for includes check.
bool namesScreenByText(const std::string& code) {
    auto isIn = [&](const std::string& call) {
        // Looks for the call with a quote right after the bracket, as in openUI("ShopUI"). The 2
        // below skips the bracket and the quote.
        for (std::size_t at = 0; (at = code.find(call + "(\"", at)) != code.npos; ++at) {
            if (nameAt(code, at + call.size() + 2).ends_with("UI")) return true;
        }
        return false;
    };
    // openUI is asked for separately because notOpening holds only the calls that don't open a
    // screen.
    return isIn("openUI") || std::ranges::any_of(notOpening, isIn);
}

// The code without comments, directives and the contents of strings.
std::string codeOf(const std::string& text) {
    // Each match becomes "", so a call keeps its shape without its text. Quoted braces and quotes
    // go too, as blocksAround counts braces and a lone quote would seem to begin a string. A "//"
    // within a string does no harm, because the match begins at the earlier quote.
    static const std::regex others(R"re(//[^\n]*|"(\\.|[^"\\\n])*"|'[{}"]'|(^|\n)#[^\n]*)re", std::regex::optimize);
    return std::regex_replace(text, others, "\"\"");
}

// What stands before the brace of each block around that position, from the outside in.
std::vector<std::string> blocksAround(const std::string& code, std::size_t at) {
    std::vector<std::string> heads;
    std::size_t start = 0;
    for (std::size_t i = 0; i < at; ++i) {
        // A head reaches back to the last brace or semicolon. Within "void Shop::open() { if (x)
        // {" the heads are "void Shop::open() " and " if (x) ".
        if (code[i] == '{') heads.push_back(code.substr(start, i - start));
        if (code[i] == '}' && !heads.empty()) heads.pop_back();
        if (code[i] == '{' || code[i] == '}' || code[i] == ';') start = i + 1;
    }
    return heads;
}

struct Function {
    std::string owner, name;  // Shop, open; the owner is a namespace or a class, or "" for neither
    // The set in openedBy needs this order.
    auto operator<=>(const Function&) const = default;
};

// The function around that position. Its name is empty if no header can declare it, as it is static or no function.
Function functionAround(const std::string& code, std::size_t at) {
    // Neither "(" nor "=" may stand before the function's name, so the call in "x = f(" isn't
    // taken for a header. "if (" doesn't match either, because of its blank.
    static const std::regex space(R"(\bnamespace\s*(\w*)\s*$)"), function(R"(^([^(=]*[\s*&])?(?:(\w+)::)?(\w+)\()");
    std::string owner;
    // Goes through the namespaces from the outside in and decides at the first other block. A
    // class body thus gives an empty name, also for the functions written in it.
    for (const std::string& head : blocksAround(code, at)) {
        std::smatch found;
        if (std::regex_search(head, found, space)) {
            // A header can't declare what stands in an unnamed namespace.
            if (found[1].length() == 0) return {};
            owner = found[1];
        } else if (std::regex_search(head, found, function) && head.find("static ") == head.npos) {
            // In "void Shop::open()" the owner stands before the name; otherwise it is the
            // innermost namespace passed so far.
            return {found[2].matched ? found[2].str() : owner, found[3]};
        } else {
            return {};
        }
    }
    return {};
}

// Whether a type stands before the name, as in a declaration: "void open(", "Panel* open(".
bool isDeclaredAt(const std::string& code, std::size_t name) {
    if (name < 3 || code[name - 1] != ' ') return false;
    const char last = code[name - 2];
    // One "*" or "&" belongs to a type, as in "Panel* open(", but two are an operator, as in "a &&
    // open()".
    if (last == '*' || last == '&') return code[name - 3] != last;
    std::size_t start = name - 1;
    while (start > 0 && isOfAName(code[start - 1])) --start;
    const std::string word = code.substr(start, name - 1 - start);
    // "void open(" has a word before the name and is a declaration. "return open(" and "x = open("
    // are calls, the latter because the word before the blank is empty.
    return last == '>' || (!word.empty() && word != "return" && word != "else");
}

// Read all files before asking isOpened, since the caller of a function may stand in any of them.
struct Screens {
    // `opened` holds the screens whose opening needs no further proof; those in `openedBy` also
    // need a caller.
    std::set<std::string> added, opened, unused;
    std::map<std::string, std::set<Function>> openedBy;  // by screen: the functions that a header may declare
    std::vector<std::string> files;

    void readFile(const std::string& text) {
        const std::string& code = files.emplace_back(codeOf(text));
        const std::string screen = "Screen::";
        for (std::size_t at = code.find(screen); at != code.npos; at = code.find(screen, at + 1)) {
            std::string name = nameAt(code, at + screen.size()), call = callAround(code, at);
            // Screen::ShopUI.name only reads the name and opens nothing.
            bool isOnlyItsName = code.compare(at + screen.size() + name.size(), 5, ".name") == 0;
            if (isOnlyItsName || notOpening.contains(call)) continue;
            // An entry made by add counts as such wherever it stands, so the function around it
            // doesn't matter.
            const Function function = call == "add" ? Function() : functionAround(code, at);
            if (!function.name.empty()) openedBy[name].insert(function);
            else (call == "add" ? added : opened).insert(name);
            // The mark must stand in the same statement as the entry, spelled exactly as below.
            std::string line = code.substr(at, code.find(';', at) - at);
            if (call == "add" && line.find(".isUnused = true") != line.npos) unused.insert(name);
        }
    }

    // Functions of a namespace are called by Shop::open(), or by open() within it. Those of a class have other callers.
    bool isCalled(const Function& function) const {
        const std::string space = "namespace " + function.owner + " {", owner = function.owner + "::";
        // If no file has such a namespace, the owner is taken for a class.
        bool isInNamespace = std::ranges::any_of(files, [&](auto& code) { return code.find(space) != code.npos; });
        auto isCallAt = [&](const std::string& code, std::size_t at) {
            // The whole name must match: "open" isn't found in "openUI" or "reopen".
            if (isOfAName(code[at - 1]) || nameAt(code, at) != function.name) return false;
            if (code.compare(at - 2, 2, "::") == 0) {
                const std::size_t start = at - std::min(at, owner.size());
                // "Mail::open" is no call of Shop's function, and "void Shop::open(" is its
                // definition. No bracket is needed after the name, so &Shop::open counts as a use.
                return code.compare(start, owner.size(), owner) == 0 && !isDeclaredAt(code, start);
            }
            if (isDeclaredAt(code, at)) return false;
            // A function of a class is called through an object whose type isn't visible here, so
            // any use of the name counts.
            if (!isInNamespace) return true;
            return code.find("using namespace " + function.owner + ";") != code.npos ||
                   std::ranges::any_of(blocksAround(code, at), [&](const std::string& head) {
                // The heads end before their brace, so it is added again to match "namespace Shop
                // {". The second part finds the bodies of functions such as Shop::close().
                return (head + "{").find(space) != head.npos || head.find(owner) != head.npos;
            });
        };
        return std::ranges::any_of(files, [&](const std::string& code) {
            // The search begins at 2 because isCallAt looks at the two letters before the name.
            for (std::size_t at = code.find(function.name, 2); at != code.npos; at = code.find(function.name, at + 1)) {
                if (isCallAt(code, at)) return true;
            }
            return false;
        });
    }
    bool isOpened(const std::string& name) const {
        if (opened.contains(name)) return true;
        auto* by = findIn(openedBy, name);
        // One called function is enough. Whether its caller is called in turn isn't asked.
        return by && std::ranges::any_of(*by, [&](auto& one) { return isCalled(one); });
    }
};

}

TEST(Screens, OnlyAFunctionThatIsCalledOpensOne) {
    // Stands beside every case: neither the declaration in Shop nor the call of Mail's function
    // with the same name may count as a call of Shop::open.
    const std::string others = "namespace Shop { void open(); }\nnamespace Mail { void open(); }\n"
                               "void Mail::open() { load(); }\nstatic void onTap() { Mail::open(); }\n";
    struct {
        std::string opener, caller;
        bool isOpened;
    } const cases[] = {
        {"void Shop::open() { openUI(Screen::ShopUI); }", "", false},
        {"void Shop::open() { openUI(Screen::ShopUI); }", "static void onTap() { Shop::open(); }", true},
        {"namespace Shop {\nvoid open() { openUI(Screen::ShopUI); }\n}", "", false},
        {"namespace Shop {\nvoid open() { openUI(Screen::ShopUI); }\n}", "static Button shop{&Shop::open};", true},
        {"namespace Shop {\nvoid open() { openUI(Screen::ShopUI); }\nstatic void f() { open(); }\n}", "", true},
        {"static void onTap() { openUI(Screen::ShopUI); }", "", true},
        {"static void onTap() { closeUI(Screen::ShopUI); }", "", false},
    };
    for (const auto& [opener, caller, isOpened] : cases) {
        Screens screens;
        for (const std::string& file : {others, opener, caller}) screens.readFile("// A file\n" + file);
        EXPECT_EQ(screens.isOpened("ShopUI"), isOpened) << opener << caller;
    }
}

TEST(Screens, CanBeOpenedOrAreMarkedAsUnused) {
    Screens screens;
    const fs::path root = PROJECT_ROOT;
    for (const auto& entry : fs::recursive_directory_iterator(root / "src")) {
        const std::string path = fs::relative(entry.path(), root).generic_string();
        // Openings in these folders and in tests don't make a screen reachable for the player.
        bool isOfTheGame = !path.starts_with("src/modules/unused/") && !path.starts_with("src/modules/gallery/") &&
                           path.find("test") == path.npos;
        if (!isOfTheGame || (!path.ends_with(".cpp") && !path.ends_with(".h"))) continue;
        std::ifstream in(entry.path());
        const std::string code{std::istreambuf_iterator<char>(in), {}};
        // Needs the code as it was read, because readFile stores it with empty strings.
        EXPECT_FALSE(namesScreenByText(code)) << path << " names a screen by a text: Screen::...";
        screens.readFile(code);
    }
    EXPECT_GT(screens.added.size(), 250u);
    for (const std::string& name : screens.added) {
        bool isOpened = screens.isOpened(name), isUnused = screens.unused.contains(name);
        EXPECT_TRUE(isOpened || isUnused) << "nothing opens " << name;
        // The mark has to go as soon as something opens the screen.
        EXPECT_FALSE(isOpened && isUnused) << name << " is opened, though its entry says isUnused";
    }
}
