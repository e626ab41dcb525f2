// Each screen has a way in: some code opens it, or its entry says that nothing does.

#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>
#include <string>

namespace fs = std::filesystem;

namespace {

// Calls that name a screen without opening it.
const std::set<std::string> notOpening{"closeUI", "isUIOpened",      "getOpenedUI", "getCachedUI", "prepareUI",
                                       "isOpen",  "isUIOnTopByName", "bringToTop",  "panelOf"};

// The cast is needed because std::isalnum is undefined for negative values, which a plain char can
// hold for bytes of non-English text.
bool isOfAName(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

// Gives "" when no letter, digit or underscore stands at start, and runs to the end of the text if
// nothing ends the name.
std::string nameAt(const std::string& text, std::size_t start) {
    return {text.begin() + long(start), std::find_if_not(text.begin() + long(start), text.end(), isOfAName)};
}

// The function among whose arguments that place is: "openUI", or "add" for manager.add<ShopUI>(.
std::string callAround(const std::string& text, std::size_t at) {
    // Walks backwards and skips bracket pairs that are already closed. From the screen in
    // "openUI(pick(a), Screen::BagUI)", the ")" raises closed to 1 and the "(" of pick lowers it
    // to 0, so the walk stops at the "(" of openUI. If there is no open bracket, it reaches 0 and
    // the result is "".
    for (int closed = 0; at > 0 && (closed > 0 || text[at] != '('); --at) {
        if (text[at] == ')') ++closed;
        if (text[at] == '(') --closed;
    }
    std::size_t end = at > 0 && text[at - 1] == '>' ? text.rfind('<', at) : at;
    std::size_t start = end;
    while (start > 0 && isOfAName(text[start - 1])) --start;
    return text.substr(start, end - start);
}

// Whether a call names its screen by a text, which no compiler checks and no rule for includes sees.
bool namesScreenByText(const std::string& code) {
    // The 2 skips the bracket and the quote. A text counts only if its name ends in "UI":
    // isOpen("BagUI") does, isOpen("door") does not.
    auto isIn = [&](const std::string& call) {
        std::size_t at = code.find(call + "(\"");
        return at != code.npos && nameAt(code, at + call.size() + 2).ends_with("UI");
    };
    return isIn("openUI") || std::ranges::any_of(notOpening, isIn);
}

// The sets grow over all files and are compared only after the last one, so the order of reading
// does not matter. A mention outside any call, such as in a return, counts as opening.
struct Screens {
    std::set<std::string> added, opened, unused;

    void readFile(const std::string& text) {
        const std::string screen = "Screen::";
        for (std::size_t at = text.find(screen); at != text.npos; at = text.find(screen, at + 1)) {
            std::string name = nameAt(text, at + screen.size()), call = callAround(text, at);
            // Reading the name, as in Screen::BagUI.name, opens nothing. The 5 is the length of
            // ".name".
            bool isOnlyItsName = text.compare(at + screen.size() + name.size(), 5, ".name") == 0;
            if (isOnlyItsName || notOpening.contains(call)) continue;
            (call == "add" ? added : opened).insert(name);
            // An entry runs to its semicolon, so it may span several lines. Without a semicolon,
            // substr stops at the end of the text.
            std::string line = text.substr(at, text.find(';', at) - at);
            if (call == "add" && line.find(".isUnused = true") != line.npos) unused.insert(name);
        }
    }
};

}

TEST(Screens, HaveAWayInOrSayThatTheyHaveNone) {
    Screens screens;
    const fs::path root = PROJECT_ROOT;
    for (const auto& entry : fs::recursive_directory_iterator(root / "src")) {
        const std::string path = fs::relative(entry.path(), root).generic_string();
        // The prefixes need the forward slashes that generic_string gives on each platform.
        bool isOfTheGame = !path.starts_with("src/modules/unused/") && !path.starts_with("src/modules/gallery/") &&
                           path.find("test") == path.npos;
        if (!isOfTheGame || (!path.ends_with(".cpp") && !path.ends_with(".h"))) continue;
        std::ifstream in(entry.path());
        const std::string code{std::istreambuf_iterator<char>(in), {}};
        EXPECT_FALSE(namesScreenByText(code)) << path << " names a screen by a text: Screen::...";
        screens.readFile(code);
    }
    // Guards against a scan that finds nothing, with which the loop below would pass without
    // checking a screen.
    EXPECT_GT(screens.added.size(), 250u);
    for (const std::string& name : screens.added) {
        bool isOpened = screens.opened.contains(name), isUnused = screens.unused.contains(name);
        EXPECT_TRUE(isOpened || isUnused) << "nothing opens " << name;
        EXPECT_FALSE(isOpened && isUnused) << name << " is opened, though its entry says isUnused";
    }
}
