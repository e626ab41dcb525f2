// The player can tap what he sees: no screen blocks taps on its own buttons, nor on the world where it shows nothing.

#include "core/base/Scene.h"
#include "core/ui/ScrollView.h"
#include "modules/battleScene/TestHud.h"
#include "tests/EachPage.h"

namespace {

constexpr float step = 20;

const std::set<std::string> deafOnPurpose{"ChatVoiceUI"};     // shown only while a finger is held down
const std::set<std::string> slidesUnderOthers{"GuildDupUI"};  // its cards slide under the panel at the side

// From the scene down.
std::vector<DisplayObject*> touchPathAt(Vec2 at) {
    std::vector<DisplayObject*> way;
    Control* parent = stage().currentScene();
    while (DisplayObject* next = parent ? parent->getTouchedChild(at) : nullptr) {
        way.push_back(next);
        auto* control = dynamic_cast<Control*>(next);
        parent = control && control->touchChildren && control->enabled ? control : nullptr;
    }
    return way;
}

bool contains(const DisplayObject& node, Vec2 at) {
    return node.getBoundingBox().contains(node.parentNode()->convertToNodeSpace(at));
}

bool showsAt(DisplayObject& node, Vec2 at) {
    static const std::set<std::string_view> holders{"Control", "Panel", "ListView", "ScrollView", "TableView", "Layer"};
    if (!node.isVisible()) return false;
    bool draws = !dynamic_cast<Panel*>(&node) && !holders.contains(node.uiType()) && node.getName() != "mask";
    if (draws && contains(node, at)) return true;
    bool found = false;
    if (auto* control = dynamic_cast<Control*>(&node))
        control->eachChild([&](DisplayObject& child) { found = found || showsAt(child, at); });
    return found;
}

bool isButton(DisplayObject* node) { return dynamic_cast<Button*>(node); }

// Counts the squares of the window where the screen takes taps but shows nothing. Buttons may have margins.
int deafSquares(Panel& screen) {
    int count = 0;
    for (float x = step / 2; x < stage().width(); x += step) {
        for (float y = step / 2; y < stage().height(); y += step) {
            std::vector<DisplayObject*> way = touchPathAt({x, y});
            bool isTaken = contains(way, static_cast<DisplayObject*>(&screen));
            count += isTaken && std::ranges::none_of(way, isButton) && !showsAt(screen, {x, y});
        }
    }
    return count;
}

void gather(DisplayObject& node, std::vector<Button*>& buttons) {
    if (!node.isVisible()) return;
    if (auto* button = dynamic_cast<Button*>(&node)) buttons.push_back(button);
    else if (auto* parent = dynamic_cast<Control*>(&node))
        parent->eachChild([&](DisplayObject& child) { gather(child, buttons); });
}

// Whether the point is inside the window and all lists around the node, which clip their rows.
bool isInSight(const DisplayObject& node, Vec2 at) {
    for (const Control* above = node.getParent(); above; above = above->getParent()) {
        if (dynamic_cast<const ScrollView*>(above) && !contains(*above, at)) return false;
    }
    return at.x > 0 && at.y > 0 && at.x < stage().width() && at.y < stage().height();
}

// The name of the object that takes taps in the middle of a button; "": the button does.
std::string coverOf(Button& button) {
    Vec2 middle = button.parentNode()->convertToWorldSpace(button.getBoundingBox().centre());
    if (!button.touchEnabled || !isInSight(button, middle)) return "";
    std::vector<DisplayObject*> way = touchPathAt(middle);
    if (way.size() < 2 || !dynamic_cast<Panel*>(way[1])) return "";  // a guide that covers all screens doesn't count
    return contains(way, static_cast<DisplayObject*>(&button)) ? "" : way.back()->getName();
}

}

TEST(Reach, NoScreenBlocksTheWorldOrItsOwnButtons) {
    TestHud game;
    game.run(1);
    for (const std::string& name : screensInPlay({"ArenaBattleUI"})) {
        if (name != "BattleUI") uiManager().openUI(name, {});
        game.run(1);
        Panel* screen = uiManager().getOpenedUI(name);
        if (screen && uiManager().foreground() == Foreground::world && !deafOnPurpose.contains(name)) {
            EXPECT_LT(deafSquares(*screen), 20) << name;
        }
        std::vector<Button*> buttons;
        if (screen && uiManager().isUIOnTop(*screen) && !slidesUnderOthers.contains(name)) gather(*screen, buttons);
        for (Button* button : buttons) EXPECT_EQ(coverOf(*button), "") << name << ": " << button->getName();
        for (const std::string& other : uiManager().names())
            if (other != "BattleUI" && uiManager().isUIOpened(other)) uiManager().closeSilently(other);
        game.run(0.3);
    }
}
