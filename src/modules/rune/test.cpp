/*
 * Tests runes from their score to the guide, mostly through the window as a player would use it.
 * Typically the server side puts a rune into the bag, the game runs long enough for the message
 * and the delayed red dot check, and then taps on control paths or calls to RuneInterface show the
 * outcome. The runs between steps are therefore part of each scenario: without them, the client
 * would still show the state before the change.
 */
#include "core/ui/ListView.h"
#include "modules/bag/BagServer.h"
#include "modules/bag/FastUse.h"
#include "modules/battleScene/TestHud.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Bag.h"
#include "modules/mount/MountInfo.h"
#include "modules/public/PublicDefine.h"
#include "modules/rune/RuneInfo.h"
#include "modules/task/Task.h"
#include "modules/unused/GrowthAttributes.h"
#include "tests/TestGame.h"

// Belongs to slot 1, and so to the first growth line, TYPE_ZQ.
static constexpr int mountRune = 32010001;

TEST(Runes, AreScoredByWhatTheyAddToTheirLine) {
    TestClient game;
    auto& mount = mountInfo()[TYPE_ZQ];
    // The cases below depend on these numbers: step 13 is the third big step, and the line has
    // attack but no hit points.
    mount.step = 13;
    mount.curPro = {{ATK, 1000}};
    const struct {
        std::vector<RuneAttribute> lines;
        int score;
    } cases[] = {
        {{}, 0},
        {{{ATTR_RIDE_ATTACK_PROB, 300}}, 180},             // 30 attack (3% of 1000) at 5 each, and 10 per percent
        {{{ATTR_RIDE_ATTACK_PROB, 300}, {ATK, 15}}, 255},  // 15 attack more
        {{{ATTR_RIDE_HP_PROB, 300}}, 0},                   // the mount has no hit points
        {{{ATTR_WING_ATTACK_PROB, 300}}, 0},               // for another line
        {{{ATTR_RIDE_STEP_ATTACK_PROB, 20}}, 600},         // at the third big step
        {{{MHP, 3}}, 2},
    };
    // The item must be a real rune, since its subtype selects the line. In the last case 3 hit
    // points at 0.5 make 1.5, which is rounded up to 2.
    for (const auto& each : cases)
        EXPECT_EQ(RuneInterface::getRuneSorce({.itemTId = mountRune, .rune = each.lines}), each.score);
}

TEST(Runes, ABetterOneMarksItsSlotAndReplacesTheOldOne) {
    TestGame game;
    game.player.setLevel(45);
    const std::string page = "RuneWindowUI/page:page/";
    // Gives a rune with this attack, inlays it through the window and expects the red dot to go on
    // before and off afterwards.
    auto inlay = [&](std::int64_t attack) {
        server::giveUnit(game.player, {.itemTId = mountRune, .cnt = 1, .rune = {{ATK, attack, 60}}}, BagSource::OTHER);
        game.run(0.7);
        EXPECT_TRUE(RuneInterface::checkRedPoint());
        // Without a position, the window has to find the marked slot by itself.
        RuneInterface::openRuneUI();
        game.run(0.3);
        // The new rune is the first item both times: the bag is empty of others, as the rune from
        // the first round is being worn in the second.
        game.hand.tap(page + "right/bag/baglist/inner/item1");
        game.hand.tap(page + "right/bag/btnInlay");
        game.run(0.2);
        EXPECT_TRUE(uiManager().isUIOpened(Screen::RuneResultUI));
        game.hand.tap("20,20");
        game.run(0.5);
        EXPECT_FALSE(uiManager().isUIOpened(Screen::RuneResultUI));
        // After the second round the bag still has a rune, but its score of 100 is below the worn
        // 250.
        EXPECT_FALSE(RuneInterface::checkRedPoint());
    };
    std::int64_t bare = game.player.data.attack;
    inlay(20);
    inlay(50);
    // Not 70 more: the first rune's 20 attack must go when it is replaced.
    EXPECT_EQ(game.player.data.attack, bare + 50);
    EXPECT_EQ(game.text(page + "right/present/score"), "250 分");
    // The replaced rune is back in the bag, with its 20 attack at 5 each.
    ASSERT_EQ(RuneInfo::getItemDataListByPos(1).size(), 1u);
    EXPECT_EQ(RuneInfo::getItemDataListByPos(1)[0].score, 100);
    // An equal score isn't enough for a swap.
    EXPECT_FALSE(RuneInterface::isWorthWearing({.itemTId = mountRune, .rune = {{ATK, 50, 60}}})) << "it is no better";

    game.hand.tap(page + "left/btnOverview");
    game.run(0.5);
    EXPECT_EQ(game.text("RuneOverView/tips/pglist/inner/item1/attlist/attitem1/propertyvalue"), "+50");
}

// A tap on the button while the server doesn't answer must not inlay the rune, nor keep a later
// tap from doing so.
TEST(Runes, CanBeInlaidAfterATapWithoutAConnection) {
    TestHud game(45);
    game.logIn();
    server::giveUnit(game.player, {.itemTId = mountRune, .cnt = 1, .rune = {{ATK, 20, 60}}}, BagSource::OTHER);
    game.run(1);
    uiManager().openUI(Screen::RuneWindowUI, 1);
    game.run(1);
    const std::string bag = "RuneWindowUI/page:page/right/bag/";
    game.hand.tap(bag + "baglist/inner/item1");
    // Set before the connections are dropped, so the tap below falls into the time without a
    // server.
    game.server.switches.silent = true;
    game.server.dropAll();
    game.run(1);
    game.hand.tap(bag + "btnInlay");
    game.server.switches.silent = false;
    game.run(30);
    // The first tap had no effect, even after a long wait with the server answering again.
    ASSERT_EQ(RuneInterface::getSlotByPos(1)->id, 0);
    game.hand.tap(bag + "btnInlay");
    game.run(0.5);
    EXPECT_NE(RuneInterface::getSlotByPos(1)->id, 0);
}

// No rune is worn here, so the bag alone decides. The scores are 200, 100 and 250: the second is
// below the first and isn't offered, the third beats both.
TEST(Runes, AreOfferedOnlyIfNoneInTheBagIsBetter) {
    TestHud game;
    game.player.setLevel(45);
    game.run(0.5);
    for (auto [attack, isOffered] : {std::pair(40, true), std::pair(20, false), std::pair(50, true)}) {
        server::giveUnit(game.player, {.itemTId = mountRune, .cnt = 1, .rune = {{ATK, attack, 60}}},
                         BagSource::SHOP_BUY);
        game.run(2);
        EXPECT_EQ(uiManager().isUIOpened(Screen::ItemFastUseUI), isOffered) << attack;
        // Closed after each round, or the window from one rune would count for the next.
        uiManager().closeUI(Screen::ItemFastUseUI);
    }
}

TEST(Runes, InTheListFollowTheBag) {
    TestGame game;
    game.player.setLevel(45);
    RuneInterface::openRuneUI();
    game.run(1);
    // Waits before counting, so that the change on the server has reached the open list. The cast
    // to a reference throws if the control isn't a ListView.
    auto listed = [&] {
        game.run(0.5);
        return dynamic_cast<ListView&>(game.hand.find("RuneWindowUI/page:page/right/bag/baglist")).getItemNum();
    };
    EXPECT_EQ(listed(), 0);
    server::giveUnit(game.player, {.itemTId = mountRune, .cnt = 1, .rune = {{ATK, 20, 60}}}, BagSource::OTHER);
    EXPECT_EQ(listed(), 1);
    server::takeItem(game.player, mountRune, 1);
    EXPECT_EQ(listed(), 0);
}

TEST(Runes, ARuneIsOfferedOnceItsSlotIsOpen) {
    // At level 42 slot 11 is open and slot 13 isn't; at level 48 both are. Both belong to
    // different lines: (11 - 1) / 2 = 5 and (13 - 1) / 2 = 6.
    for (auto [level, petWeaponRune, petMountRune] : {std::tuple(42, true, false), std::tuple(48, true, true)}) {
        TestHud game(level);
        EXPECT_EQ(RuneInterface::isHoleFunctionOpen(11), petWeaponRune);
        EXPECT_EQ(RuneInterface::isHoleFunctionOpen(13), petMountRune);
        // Plain runes carry their slot in the number: 32521000 + 11 and 32521000 + 13.
        for (auto [rune, isOffered] : {std::pair(32521011, petWeaponRune), std::pair(32521013, petMountRune)}) {
            server::giveItems(game.player, {{rune, 1}}, BagSource::OTHER);
            game.run(2);
            EXPECT_EQ(uiManager().isUIOpened(Screen::ItemFastUseUI), isOffered) << level << " " << rune;
            uiManager().closeUI(Screen::ItemFastUseUI);
        }
    }
}

TEST(Runes, TheirGuideLeadsToTheFirstInlay) {
    const std::string page = "RuneWindowUI/page:page/";
    TestHud game(41);
    game.server.command("task");
    game.run(0.5);
    uiManager().closeUI(Screen::SongUI);  // handing in the quest has started a cutscene
    game.run(7.2);
    game.press("bottomright/entry/rune");
    game.run(1);
    // Where the arrow must point, and what to tap inside that control. In the second step the
    // arrow marks the whole bag panel, while the tap goes to its first rune.
    const std::pair<const char*, const char*> steps[] = {
        {"left/group/item1", ""}, {"right/bag", "/baglist/inner/item1"}, {"right/bag/btnInlay", ""}};
    for (auto [pointedAt, within] : steps) {
        std::string path = page + pointedAt;
        ASSERT_TRUE(GuideInterface::getGuideArrow(dynamic_cast<Control*>(&game.hand.find(path)))) << path;
        game.hand.tap(path + within);
        game.run(0.5);
    }
    EXPECT_NE(RuneInterface::getSlotByPos(1)->id, 0);
    // The inlay was the last step, so the guide must now be at -1.
    EXPECT_EQ(guideInfo().getCurGuideStep(), (GuidePosition{GUIDE_ID::RUNE_GUIDE, -1}));

    game.run(4);  // until the rune is in its slot
    game.hand.tap(page + "left/btnOverview");
    game.run(1);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::RuneOverView));
}
