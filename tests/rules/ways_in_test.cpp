// Each screen can be reached: some code opens it, or its entry says that nothing does.

#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <string>

namespace fs = std::filesystem;

namespace {

// Calls that name a screen without opening it.
const std::set<std::string> notOpening{"closeUI", "isUIOpened",      "getOpenedUI", "getCachedUI", "prepareUI",
                                       "isOpen",  "isUIOnTopByName", "bringToTop",  "panelOf"};

bool isOfAName(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

std::string nameAt(const std::string& text, std::size_t start) {
    return {text.begin() + long(start), std::find_if_not(text.begin() + long(start), text.end(), isOfAName)};
}

// The function whose arguments contain that position: "openUI", or "add" for manager.add<ShopUI>(.
std::string callAround(const std::string& text, std::size_t at) {
    for (int closed = 0; at > 0 && (closed > 0 || text[at] != '('); --at) {
        if (text[at] == ')') ++closed;
        if (text[at] == '(') --closed;
    }
    std::size_t end = at > 0 && text[at - 1] == '>' ? text.rfind('<', at) : at;
    std::size_t start = end;
    while (start > 0 && isOfAName(text[start - 1])) --start;
    return text.substr(start, end - start);
}

// Whether a call names its screen by a string, which neither the compiler nor the rules for includes check.
bool namesScreenByText(const std::string& code) {
    auto isIn = [&](const std::string& call) {
        for (std::size_t at = 0; (at = code.find(call + "(\"", at)) != code.npos; ++at) {
            if (nameAt(code, at + call.size() + 2).ends_with("UI")) return true;
        }
        return false;
    };
    return isIn("openUI") || std::ranges::any_of(notOpening, isIn);
}

// The function around that position, if a header may declare it: it isn't static, begins at the start of its line, and
// has a name like Shop::open.
std::string offeredFunctionAround(const std::string& text, std::size_t at) {
    std::size_t start = text.rfind('\n', at);
    while (start != text.npos && start > 0 && !std::isalpha(static_cast<unsigned char>(text[start + 1]))) {
        start = text.rfind('\n', start - 1);
    }
    if (start == text.npos) return "";
    const std::string line = text.substr(start + 1, text.find('(', start) - start - 1);
    const std::size_t name = line.rfind("::");
    return name == line.npos || line.starts_with("static ") ? "" : nameAt(line, name + 2);
}

struct Screens {
    std::set<std::string> added, opened, unused;
    // by screen: the functions that open it and can be called through a header
    std::map<std::string, std::set<std::string>> openedBy;
    std::string code;

    void readFile(const std::string& text) {
        code += text;
        const std::string screen = "Screen::";
        for (std::size_t at = text.find(screen); at != text.npos; at = text.find(screen, at + 1)) {
            std::string name = nameAt(text, at + screen.size()), call = callAround(text, at);
            bool isOnlyItsName = text.compare(at + screen.size() + name.size(), 5, ".name") == 0;
            if (isOnlyItsName || notOpening.contains(call)) continue;
            const std::string function = call == "add" ? "" : offeredFunctionAround(text, at);
            if (!function.empty()) openedBy[name].insert(function);
            else (call == "add" ? added : opened).insert(name);
            std::string line = text.substr(at, text.find(';', at) - at);
            if (call == "add" && line.find(".isUnused = true") != line.npos) unused.insert(name);
        }
    }

    // A function's definition and declaration are two mentions; a caller makes a third.
    bool isCalled(const std::string& function) const {
        int mentions = 0;
        for (std::size_t at = code.find(function); at != code.npos; at = code.find(function, at + 1)) {
            if (!isOfAName(code[at - 1]) && nameAt(code, at) == function) ++mentions;
        }
        return mentions > 2;
    }
    bool isOpened(const std::string& name) const {
        if (opened.contains(name)) return true;
        auto by = openedBy.find(name);
        return by != openedBy.end() && std::ranges::any_of(by->second, [&](auto& one) { return isCalled(one); });
    }
};

}

TEST(Screens, CanBeOpenedOrAreMarkedAsUnused) {
    Screens screens;
    const fs::path root = PROJECT_ROOT;
    for (const auto& entry : fs::recursive_directory_iterator(root / "src")) {
        const std::string path = fs::relative(entry.path(), root).generic_string();
        bool isOfTheGame = !path.starts_with("src/modules/unused/") && !path.starts_with("src/modules/gallery/") &&
                           path.find("test") == path.npos;
        if (!isOfTheGame || (!path.ends_with(".cpp") && !path.ends_with(".h"))) continue;
        std::ifstream in(entry.path());
        const std::string code{std::istreambuf_iterator<char>(in), {}};
        EXPECT_FALSE(namesScreenByText(code)) << path << " names a screen by a text: Screen::...";
        screens.readFile(code);
    }
    EXPECT_GT(screens.added.size(), 250u);
    for (const std::string& name : screens.added) {
        bool isOpened = screens.isOpened(name), isUnused = screens.unused.contains(name);
        EXPECT_TRUE(isOpened || isUnused) << "nothing opens " << name;
        EXPECT_FALSE(isOpened && isUnused) << name << " is opened, though its entry says isUnused";
    }
}
