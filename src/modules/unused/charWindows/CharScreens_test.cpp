/*
 * Plays both older windows through a test client: it opens them, taps nodes, changes players or
 * delivers server messages, and then reads texts, pictures and visibility by node path. The tests
 * with TestGame have a server side with players to change, and run the game for a moment before
 * they look. Those with TestClient deliver the messages themselves, so they decide which answers
 * arrive and in which order.
 */
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Label.h"
#include "core/utils/Lang.h"
#include "modules/equip/EquipServer.h"
#include "modules/item/Tips.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/marry/yinyuan/YinyuanInfo.h"
#include "modules/master/ClosedEntry.h"
#include "modules/mount/MountServer.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "modules/unused/charWindows/CharPages.h"
#include "modules/unused/charWindows/CharScreens.h"
#include "modules/unused/charWindows/ui/CharUI.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>

namespace {

const std::string own = "OldCharUI/page:char/", other = "ShowInfoUI/char/", line = "ShowInfoUI/mount/";

template <class Widget> Widget& widget(const TestClient& game, const std::string& path) {
    // The cast to a reference throws if the node has another type, so a wrong path can't pass
    // unnoticed.
    return dynamic_cast<Widget&>(game.hand.find(path));
}
bool shows(const TestClient& game, const std::string& path) { return game.hand.find(path).isVisible(); }

void closeEntries(TestClient& game, const std::string& ids) {
    // The ids go into the JSON array as they are, so several are passed as one text with commas
    // between them.
    game.receive(SC_CLOSED_ENTRY{"{\"block_id\": [" + ids + "]}"});
}

// Records the parameter of each onShow and counts the onHide calls, which shows what the window
// tells its pages and when.
struct OtherPage : Panel {
    using Panel::Panel;
    std::vector<int> shownWith;
    int hidden = 0;
    void onShow(int param) { shownWith.push_back(param); }
    void onHide() override { ++hidden; }
};
const PageKind otherPage = pageKind<OtherPage>("char/CharSummaryUISkin");

}

TEST(OldCharWindow, ShowsThePlayerAndFollowsHisChanges) {
    TestGame game;
    openOldCharUI();
    game.run(1);
    EXPECT_EQ(game.text(own + "name/namelabel"), "测试");
    EXPECT_EQ(game.text(own + "attr/guildlabel"), lang(70103));
    EXPECT_EQ(game.text(own + "fight/fightlabel"), std::to_string(game.player.data.fight));
    EXPECT_EQ(game.text(own + "attr/reducedamagelabel"), "0.0%");
    // Without a wing figure the node doesn't exist at all, so find throws; it isn't merely hidden.
    EXPECT_THROW(game.hand.find(own + "figure/figureShow/wing"), Error);

    game.player.set(UPDATE_LEVEL, 45);
    // Counted in hundredths of a percent: 1234 shows as 12.3%. Critical damage is displayed
    // differently, as 2550 shows as 175%.
    game.player.set(UPDATE_DEEPEN_DAMAGE, 1234);
    game.player.set(UPDATE_CRITICAL_DAMAGE, 2550);
    game.player.set(UPDATE_WING_FIGURE, 10002);
    game.player.set(UPDATE_GUILID_ID, 7);
    game.player.set(UPDATE_GUILD_NAME, "流云山庄");
    game.run(1);
    EXPECT_EQ(game.text(own + "name/levellabel"), "45级");
    EXPECT_EQ(game.text(own + "attr/deependamagelabel"), "12.3%");
    EXPECT_EQ(game.text(own + "attr/criticaldamagelabel"), "175%");
    EXPECT_EQ(game.text(own + "attr/guildlabel"), "流云山庄");
    EXPECT_TRUE(shows(game, own + "figure/figureShow/wing"));
}

TEST(OldCharWindow, ShowsWhatIsWornAndTheBestSet) {
    TestGame game;
    openOldCharUI();
    game.run(0.2);
    openOldCharUI();  // while the cells still move in
    game.run(1);
    DisplayObject& last = game.hand.find(own + "equip/equip8");
    // The second opening came in the middle of the movement. The last cell must still end at its
    // home height, not at the place where it was interrupted.
    EXPECT_EQ(last.getPositionY(), last.home().y);
    auto suite = [&] { return widget<Image>(game, own + "showSuiteGroup/showsuite/showsuite").textureUrl(); };
    EXPECT_EQ(suite(), "ui/icon/equipSuite/2.png");  // no set at all

    // The steps build on each other, as earlier pieces stay on. Three orange pieces don't yet
    // change the picture; five more make eight that count as purple and give 3.png; a fourth
    // orange piece gives 4.png.
    struct {
        std::vector<int> pieces;
        const char* picture;
    } steps[] = {{{9011003, 9022003, 9033003}, "2.png"},
                 {{9044002, 9055002, 9066002, 9077002, 9088002}, "3.png"},  // orange ones count as purple, too
                 {{9044003}, "4.png"}};
    for (const auto& step : steps) {
        for (int piece : step.pieces) ASSERT_TRUE(server::wearItem(game.player, piece, 0, BagSource::GM));
        // Stops the test on failure, since each later picture depends on this piece being worn.
        game.run(0.2);
        EXPECT_THAT(suite(), testing::EndsWith(step.picture));
    }
    EXPECT_EQ(widget<ItemGrid>(game, own + "equip/equip1").getTid(), 9011003);
    game.hand.tap(own + "equip/equip1");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::EquipTipUI));
}

TEST(OldCharWindow, TheRingsCellWaitsForARing) {
    TestGame game;
    openOldCharUI();
    game.run(1);
    game.hand.tap(own + "equip/equip9");
    EXPECT_EQ(game.said(), list<std::string>("拥有戒指后开启功能"));
    EXPECT_EQ(widget<ItemGrid>(game, own + "equip/equip9").getTid(), 0);

    // The ring is written straight into the kept data and no event tells the window, so it is
    // opened again to read it.
    kept<YinyuanInfo>().ring = RingData{17020001, 3};
    openOldCharUI();
    EXPECT_EQ(widget<ItemGrid>(game, own + "equip/equip9").getTid(), 17020001);
    EXPECT_EQ(game.text(own + "equip/equip9/step"), "+3");
}

TEST(OldCharWindow, HasATabForEachOpenPage) {
    TestClient game;
    // A page without a kind isn't open, so this call returns nullptr although the name is known.
    charPage("neikung")->kind = {};
    EXPECT_FALSE(openOldCharUI("neikung"));
    charPage("dress")->kind = {};
    // Kinds are replaced before the window opens, so that it creates the recording pages.
    charPage("skill")->kind = otherPage;
    charPage("title")->kind = otherPage;
    auto* window = static_cast<Summary::CharUI*>(openOldCharUI("skill", 7));
    ASSERT_TRUE(window);
    auto& skills = dynamic_cast<OtherPage&>(*window->getChildUI("skill"));
    openOldCharUI("skill", 8);
    game.hand.tap("OldCharUI/left/title");
    game.hand.tap("OldCharUI/left/skill");
    EXPECT_EQ(skills.shownWith, list(7, 8, 0));  // the parameter isn't used a second time
    // Only the tap on the title tab hid the page. Opening it again with 8 showed it anew without
    // hiding it first.
    EXPECT_EQ(skills.hidden, 1);
    // The window opened on another page and this one was never chosen, so it has no object.
    EXPECT_FALSE(window->getChildUI("char"));
    EXPECT_FALSE(shows(game, "OldCharUI/left/dress"));
    // The tabs close up: with dress gone, title stands at the height where dress would be.
    EXPECT_EQ(game.hand.find("OldCharUI/left/title").getPositionY(), game.hand.find("OldCharUI/left/dress").home().y);

    // Closes entries while the window is open. The title tab must vanish at once, and choosing
    // that page by code must leave the skill page selected, give a message and not show the skill
    // page again, so its record stays at three.
    closeEntries(game, std::to_string(ENTRY_CHAR_INFO) + "," + std::to_string(ENTRY_CHAR_TITLE));
    EXPECT_FALSE(shows(game, "OldCharUI/left/title"));
    window->selectUI("title");
    EXPECT_TRUE(widget<RadioButton>(game, "OldCharUI/left/skill").getSelected());
    EXPECT_FALSE(widget<RadioButton>(game, "OldCharUI/left/title").getSelected());
    EXPECT_EQ(game.said().back(), lang(70549));
    EXPECT_EQ(skills.shownWith.size(), 3u);

    game.hand.tap("OldCharUI/close");
    ASSERT_TRUE(openOldCharUI());
    EXPECT_TRUE(shows(game, "OldCharUI/page:skill"));  // the first that is open
    // The skill page itself is still open here; closing the entry of the whole window is enough to
    // refuse.
    closeEntries(game, std::to_string(ENTRY_CHAR));
    EXPECT_FALSE(openOldCharUI());
}

TEST(OldLookAtAnother, ShowsHimLineByLine) {
    TestGame game;
    server::Player& bot = *game.server.bots()[1];
    // Gives the lines different states: one without a figure, whose tab must be missing, one at
    // step 14 with 8 pills, and one at step 1.
    server::lineOf(bot, TYPE_LW).figure = 0;
    server::lineOf(bot, TYPE_ZQ).aptitudePills = 8;
    server::setLineStep(bot, TYPE_ZQ, 14);
    server::setLineStep(bot, TYPE_SB, 1);
    bot.set(UPDATE_GUILID_ID, 1);
    bot.set(UPDATE_GUILD_NAME, "流云山庄");
    uiManager().openUI(Screen::ShowInfoUI, bot.id);
    game.run(1);
    EXPECT_EQ(game.text(other + "name/namelabel"), "苏浅雪");
    EXPECT_EQ(game.text(other + "attr/guildlabel"), "流云山庄");
    EXPECT_FALSE(shows(game, "ShowInfoUI/left/petweapon"));  // this player has no pet weapon yet
    // Takes out the requests sent so far, so that the first one read below is the one that the tap
    // on the weapon tab causes.
    game.sent<CS_OTHER_PLAYER_INFO>();

    game.hand.tap("ShowInfoUI/left/weapon");
    game.run(1);
    EXPECT_EQ(game.sent<CS_OTHER_PLAYER_INFO>().at(0).infoType, 3);
    EXPECT_EQ(widget<Image>(game, "ShowInfoUI/showInfoBg/com.character").spriteFrameName(), "mount_title_5");
    EXPECT_TRUE(shows(game, line + "bodyshow/body/mountshow2_1"));
    EXPECT_FALSE(shows(game, line + "zzcontent"));  // the first step takes no pills
    // At the first step only the first skill has a level; the second one's text stays empty. The
    // mount at step 14 has both.
    EXPECT_EQ(game.text(line + "skillcon/skillcon1/skilllv"), "1级");
    EXPECT_EQ(game.text(line + "skillcon/skillcon2/skilllv"), "");

    game.hand.tap("ShowInfoUI/left/mount");
    game.run(1);
    EXPECT_EQ(widget<Image>(game, line + "bodyshow/mountstep").spriteFrameName(), "mountstep_03");
    EXPECT_EQ(game.text(line + "skillcon/skillcon2/skilllv"), "1级");
    EXPECT_EQ(game.text(line + "zzcontent/count"), "8/10");
    EXPECT_EQ(game.text(line + "equipcon/equipcon1/com.img.goods2/step"), "3+0");
    EXPECT_FALSE(shows(game, line + "reward/att8"));
    // A single child shows that the weapon's figure was replaced by the mount's and not left
    // beneath it.
    EXPECT_EQ(widget<Control>(game, line + "bodyshow/body").getChildrenCount(), 1);

    game.hand.tap("700,60");  // the window's background
    game.hand.tap("1000,440");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ShowInfoUI));
    // The first two points leave the window open; this one, near the corner of the screen, lies
    // outside it and closes it.
    game.hand.tap("20,20");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ShowInfoUI));
}

TEST(OldLookAtAnother, ResponsesToAnEarlierRequestAreNotShown) {
    TestClient game;
    const PlayerId first{5}, second{6};
    uiManager().openUI(Screen::ShowInfoUI, first);
    // Fills the window with the first player's data before it changes to the second, so that
    // anything left over would show up below.
    game.receive(
        SC_OTHER_PLAYER_INFO{{.playerId = first, .dressId = 21010001, .equipList = {{.itemTId = 9011001, .pos = 1}}}});
    uiManager().openUI(Screen::ShowInfoUI, second);
    EXPECT_EQ(game.sent<CS_OTHER_MODULE>(), list(CS_OTHER_MODULE{first}, CS_OTHER_MODULE{second}));
    // Late answers about the first player. They carry his id, so they must bring up neither a tab
    // nor the character page.
    game.receive(SC_OTHER_MODULE{first, {MOUNT_HORSE}});
    game.receive(SC_OTHER_PLAYER_INFO{{.playerId = first}});
    EXPECT_FALSE(shows(game, "ShowInfoUI/left/mount") || shows(game, "ShowInfoUI/char"));

    game.receive(SC_OTHER_MODULE{second, {MOUNT_HORSE, MOUNT_WING}});
    game.receive(SC_OTHER_PLAYER_INFO{{.playerId = second,
                                       .guildName = "旧帮",
                                       .dressId = 21010001,
                                       .equipList = {{.itemTId = 9022001, .pos = 2}, {.itemTId = 9011001, .pos = 9}}}});
    // The message has a guild name but sets no guild id, so the text is the one for a player
    // without a guild.
    EXPECT_EQ(game.text(other + "attr/guildlabel"), lang(70103));
    // An empty first cell proves two things: the first player's item is gone, and the same item at
    // position 9 went by its position, not by its kind.
    EXPECT_EQ(widget<ItemGrid>(game, other + "equip/equip1").getTid(), 0);
    EXPECT_EQ(widget<ItemGrid>(game, other + "equip/equip2").getTid(), 9022001);

    // Changes tabs twice before an answer comes. The mount's data is then for the right player but
    // the wrong tab and must stay hidden; only the wing's data brings up the page.
    game.hand.tap("ShowInfoUI/left/mount");
    game.hand.tap("ShowInfoUI/left/wing");
    game.receive(SC_OTHER_MODULE_DATA{{.playerId = second, .moduleId = MOUNT_HORSE, .step = 1}});
    EXPECT_FALSE(shows(game, "ShowInfoUI/mount"));
    game.receive(SC_OTHER_MODULE_DATA{{.playerId = second, .moduleId = MOUNT_WING, .step = 1}});
    EXPECT_TRUE(shows(game, line + "bodyshow/body/mountshow4_1"));
}
