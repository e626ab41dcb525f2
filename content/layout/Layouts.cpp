/*
 * Leads a source file through all steps from text to finished screens. The vocabulary takes its
 * own definitions out of the entries and expands the others into elements; makeScreen then makes
 * boxes, arranges them, checks them and builds the pieces. An entry that isn't a proper screen is
 * reported and skipped, and the next one is read.
 */
#include "content/layout/Layouts.h"

#include <filesystem>
#include <set>

namespace content::layout {

namespace {

std::string nameOf(const std::string& path) {  // "ui/shop/ShopUISkin" describes ShopUI
    const std::string name = std::filesystem::path(path).filename();
    return name.substr(0, name.rfind("Skin"));
}

void makeScreen(Element element, Screen& screen, const LayoutContext& context) {
    screen.path = element.words[0];
    // The path, behind and effect concern the screen and not its box. They are taken out first,
    // because makeBox would report them as unknown words and settings.
    element.words.erase(element.words.begin());
    if (auto behind = element.settings.extract("behind")) screen.behind = behind.mapped();
    auto effect = element.settings.extract("effect");
    if (element.name.empty()) element.name = nameOf(screen.path);
    element.kind = "stack";
    screen.box = makeBox(element, context);
    Box& box = screen.box;
    // The order matters: check and makePieces read the places that arrange finds, and checkTouches
    // reads the pieces.
    arrange(box, box.width > 0 ? box.width : 1280, box.height > 0 ? box.height : 720, context);
    check(box, context);
    makePieces(screen, context);
    if (effect) screen.root.node.uiEffect = effect.mapped();
    checkTouches(screen.root, context.mistakes);
}

}

Vocabulary sharedVocabulary(const Vocabulary::Read& read, Mistakes& mistakes) {
    Vocabulary shared;
    std::vector<Entry> entries = readEntries(commonVocabulary, read(commonVocabulary), mistakes);
    for (const Entry& left : shared.learn(std::move(entries), read, mistakes)) {
        mistakes.add(left.place, "only macros, styles and colours stand here");
    }
    return shared;
}

std::deque<Screen> readScreens(const std::string& file, const Tools& tools, Mistakes& mistakes) {
    // A deque, because pieces point to the boxes of their screen, and emplace_back leaves the
    // earlier screens where they are.
    std::deque<Screen> screens;
    Vocabulary own(&tools.shared);
    LayoutContext context{own, tools.pictures, tools.lettering, mistakes};
    std::set<std::string> paths;
    for (const Entry& entry : own.learn(readEntries(file, tools.read(file), mistakes), tools.read, mistakes)) {
        Element element = own.expand(entry, mistakes);
        bool isScreen = element.kind == "screen" && !element.words.empty() && element.words[0].ends_with("Skin");
        if (!isScreen) mistakes.add(entry.place, "a screen begins with \"screen ui/feature/NameUISkin\"");
        else if (!paths.insert(element.words[0]).second)
            mistakes.add(entry.place, "screen " + element.words[0] + " again");
        else makeScreen(std::move(element), screens.emplace_back(), context);
    }
    return screens;
}

}
