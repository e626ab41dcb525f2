// A window that stays open while the connection is lost and found again tells the same as before.

#include "core/frames/TabFrame.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "tests/TestWorld.h"

namespace {

// The page only matters for windows with tabs. The printed form becomes the test name, such as
// BagUIEQUIP, so screen and page together must be unique and fit for a name: GuildUI is there
// twice and differs only by page.
struct OpenWindow {
    const char* screen;
    const char* page;
    friend std::ostream& operator<<(std::ostream& out, const OpenWindow& open) { return out << open.screen << open.page; }
};

// A hidden node hides its whole subtree here. Texts come parent first, so a changed order counts
// as a difference too.
void gatherTexts(DisplayObject& node, std::vector<std::string>& texts) {
    if (!node.isVisible() || node.getName() == "coinBar") return;  // he is given something now and then
    if (auto* label = dynamic_cast<Label*>(&node)) texts.push_back(label->getString());
    if (auto* rich = dynamic_cast<RichText*>(&node)) texts.push_back(rich->getString());
    if (auto* parent = dynamic_cast<Control*>(&node))
        parent->eachChild([&](DisplayObject& child) { gatherTexts(child, texts); });
}

// Empty when the window isn't open, so one that closes during the reconnect fails the last
// comparison.
std::vector<std::string> textsOf(const char* screen) {
    std::vector<std::string> texts;
    if (Panel* window = uiManager().getOpenedUI(screen)) gatherTexts(*window, texts);
    return texts;
}

class Reconnect : public testing::TestWithParam<OpenWindow> {};

INSTANTIATE_TEST_SUITE_P(, Reconnect,
                         testing::Values(OpenWindow{"BagUI", "EQUIP"}, OpenWindow{"GuildSkillUI", ""},
                                         OpenWindow{"GuildUI", "roll"}, OpenWindow{"GuildUI", "guildDup"}),
                         testing::PrintToStringParamName());

}

TEST_P(Reconnect, AnOpenWindowTellsTheSameAsBefore) {
    TestWorld game(90);
    game.logIn();
    Panel* window = uiManager().openUI(GetParam().screen, {});
    game.run(1);
    if (auto* frame = dynamic_cast<TabFrame*>(window)) frame->choosePage(frame->tabIndex(GetParam().page));
    game.run(3);
    std::vector<std::string> before = textsOf(GetParam().screen);
    ASSERT_GT(before.size(), 5u);

    game.server.dropAll();
    // Waits for the loss first: the old session would satisfy the next wait at once, and nothing
    // would have been tested.
    ASSERT_TRUE(game.until([&] { return !game.player.session; }));
    ASSERT_TRUE(game.until([&] { return game.player.session; }));
    game.run(4);
    EXPECT_EQ(textsOf(GetParam().screen), before);
}
