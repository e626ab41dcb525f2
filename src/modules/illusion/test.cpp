/*
 * Runs illusions through client and server together: the tests give items, tap controls by their
 * layout paths or send packets, let time pass, and compare texts, bag counts and stars.
 * IllusionGame holds the shortcuts for this. Time must run after an action before its result is
 * checked, since answers and screens take a while. Some tests go through the page, others ask the
 * server directly to reach its own checks or feed packets to the client.
 */
#include "core/ui/Badges.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/illusion/IllusionInfo.h"
#include "modules/illusion/ui/IllusionActiveOrStepUpResultUI.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/MountResults.h"
#include "modules/mount/MountServer.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestWorld.h"

namespace {

// shows() puts this prefix in front itself; tap() needs the full path.
const std::string page = "IllusionWindowUI/page:illusion/";
constexpr int stag = 1111501, tiger = 3410102, stagItem = 31511001, jade = 7534002;

struct IllusionGame : TestWorld {
    IllusionInfo& info = kept<IllusionInfo>();

    void give(int itemTId, int count = 1) {
        server::giveItem(player, itemTId, count, BagSource::OTHER);
        run(0.3);
        // The window for quick use could stand in the way of later taps.
        uiManager().closeUI("ItemFastUseUI");
    }
    void tap(const std::string& path, double thenWait = 0.6) {
        hand.tap(path);
        run(thenWait);
    }
    bool isOpen(const char* screen) { return uiManager().isUIOpened(screen); }
    bool shows(const std::string& path) { return hand.find(page + path).isVisible(); }
    int starOf(int id) {
        // Looks at TYPE_ZQ only. The -1 tells an inactive illusion from an active one with star 0.
        const IllusionEntry* entry = info.getInfoByTypeAndId(TYPE_ZQ, id);
        return entry ? entry->starLevel : -1;
    }
};

}

TEST(Illusion, IsActivatedAndWornFromTheMountsPage) {
    IllusionGame game;
    MountLogic::openMountUI(TYPE_ZQ);
    game.run(1);
    game.tap("MountUI/page:mount/change", 1.5);
    EXPECT_EQ(game.text("IllusionWindowUI/top/titleTxt"), "幻化");
    EXPECT_EQ(game.starOf(stag), -1);  // selecting it doesn't activate it
    game.tap(page + "promote/upgrade/btnPromote");
    // Without the material the client itself holds the request back.
    EXPECT_TRUE(game.sent<CS_ACTIVE_ILLUSION>().empty());

    game.give(stagItem);
    EXPECT_TRUE(badges().isOn({"TYPE_ZQ"}));
    // Taken before the activation, to compare with the value after it.
    std::int64_t fight = game.player.data.fight;
    game.tap(page + "promote/upgrade/btnPromote", 1);
    EXPECT_EQ(Bag::getCntByItemTId(stagItem), 0);
    EXPECT_EQ(game.text("IllusionActiveOrStepUpResultUI/result/attrGroup/attr1/attValue"), "60");
    // The base value is shown without a gain, because an activation has no star yet.
    EXPECT_FALSE(game.hand.find("IllusionActiveOrStepUpResultUI/result/attrGroup/attr1/addAttValue").isVisible());
    game.tap("IllusionActiveOrStepUpResultUI/result/getreward");
    EXPECT_GT(game.player.data.fight, fight);

    game.tap(page + "mid/huanxing");
    EXPECT_TRUE(game.shows("mid/yihuanxing") && !game.shows("mid/huanxing"));
    // The figure comes from the table, so the test doesn't depend on its number.
    int worn = conf::illusion_active_cfg().at(stag).figure;
    EXPECT_EQ(master().attributes().rideFigure, worn);
    server::setLineStep(game.player, TYPE_ZQ, 25);  // the new step's figure must not replace the illusion
    game.run(0.5);
    EXPECT_EQ(master().attributes().rideFigure, worn);
}

TEST(Illusion, TheTipOfMissingMaterialLeadsToTheShop) {
    IllusionGame game;
    Illusion::openIllusion(TYPE_ZQ);
    game.run(1);
    game.tap(page + "promote/upgrade/material");
    game.tap("OverViewTipUI/GainWayUI/ui/btnOpen", 1.5);
    game.tap("OverViewTipUI/GainWayUI/ui/linkContainer/btnLink2");
    EXPECT_TRUE(game.isOpen("ShopUI"));
    // Following the link must also close the tip it was in.
    EXPECT_FALSE(game.isOpen("OverViewTipUI"));
}

TEST(Illusion, AStarCountsOnceInAnyOrderOfPackets) {
    IllusionGame game;
    game.give(stagItem);
    game.give(jade, 12);
    game.player.ask(CS_ACTIVE_ILLUSION{TYPE_ZQ, stag});
    game.run(0.5);
    uiManager().closeUI(Screen::IllusionActiveOrStepUpResultUI);  // during its animation
    game.run(0.5);
    Illusion::openIllusion(TYPE_ZQ);
    game.run(1);
    game.tap(page + "promote/upgrade/btnPromote", 1);
    EXPECT_EQ(game.starOf(stag), 1);
    // Of 12 jade, the first star takes 2.
    EXPECT_EQ(Bag::getCntByItemTId(jade), 10);
    // Still the value of star 0, though the star is now 1: the screen shows the state before the
    // rise and the gain beside it, 60 * 1 / 5 = 12.
    EXPECT_EQ(game.text("IllusionActiveOrStepUpResultUI/result/attrGroup/attr1/attValue"), "60");
    // the amount that the new star adds
    EXPECT_EQ(game.text("IllusionActiveOrStepUpResultUI/result/attrGroup/attr1/addAttValue"), "12");

    // The star is already counted. The noted request was for star 1, so the repeated packet leaves
    // it at 1 instead of adding one.
    game.receive(SC_ILLUSION_UP_STAR{TYPE_ZQ, stag, Granted::yes});
    EXPECT_EQ(game.starOf(stag), 1);
    // A repeated activation must not set the star back to 0.
    game.receive(SC_ACTIVE_ILLUSION{TYPE_ZQ, stag, Granted::yes});
    EXPECT_EQ(game.starOf(stag), 1);
    game.receive(SC_ACTIVE_ILLUSION{TYPE_ZQ, 77, Granted::yes});  // an unknown illusion
    EXPECT_EQ(game.starOf(77), -1);
}

TEST(Illusion, JadeLeadsToALineWithAnIllusionToUpgrade) {
    constexpr int panda = 3410301, pandaItem = 31534002;
    IllusionGame game;
    game.give(pandaItem);
    game.player.ask(CS_ACTIVE_ILLUSION{TYPE_LC, panda});
    game.run(0.5);
    uiManager().closeUI(Screen::IllusionActiveOrStepUpResultUI);
    game.give(stagItem);        // another line has an illusion to activate
    for (int count : {1, 1}) {  // first too few for a star, then enough
        game.give(jade, count);
        // Uses the jade as from the bag, which opens the page through its use code.
        eventBus().dispatch(Event::UseBagItem{Bag::getItemByItemTId(jade)->itemId});
        game.run(1);
        // The heading for a star shows that the page opened on the active panda and not on the
        // stag, which could only be activated.
        EXPECT_EQ(game.text(page + "promote/heading"), "升星");
        uiManager().closeUI(Screen::IllusionWindowUI);
    }
}

TEST(Illusion, ALateAnswerKeepsTheSelectedIllusion) {
    IllusionGame game;
    game.give(stagItem);
    // Answers now come late, so item2 is tapped before they arrive. The long run below covers the
    // delay.
    game.server.switches.slow = 3;
    Illusion::openIllusion(TYPE_ZQ);
    game.run(0.6);
    game.tap(page + "bottom/itemList/inner/item2", 0.1);
    game.run(4);
    EXPECT_TRUE(game.shows("bottom/itemList/inner/item2/chosen"));
}

TEST(Illusion, AStepOfTheLineMakesOneAvailable) {
    IllusionGame game;
    const IllusionRow& row = conf::illusion_active_cfg().at(tiger);
    // One step short of the limit, to test the border from below; the exact limit follows further
    // down and must be enough.
    server::setLineStep(game.player, TYPE_ZQ, row.step_limit - 1);
    game.run(0.5);
    uiManager().closeUI(Screen::MountStepUpResultUI);
    EXPECT_FALSE(game.info.canBeActivated(row));
    // Sent past the page, so that the server's own refusal is tested as well, both for activating
    // and for wearing the figure.
    game.player.ask(CS_ACTIVE_ILLUSION{TYPE_ZQ, tiger});
    game.player.ask(CS_ADVANCED_FIGURE{TYPE_ZQ, row.figure});
    game.run(0.5);
    EXPECT_EQ(game.starOf(tiger), -1);
    EXPECT_NE(game.player.data.rideFigure, row.figure);

    server::setLineStep(game.player, TYPE_ZQ, row.step_limit);
    game.run(0.5);
    uiManager().closeUI(Screen::MountStepUpResultUI);
    Illusion::openIllusion(TYPE_ZQ);
    game.run(1);
    EXPECT_EQ(game.text(page + "promote/upgrade/need2"), lang(105166, "坐骑", 4));
    game.tap(page + "promote/upgrade/btnPromote", 1);
    // Active with no star, where it was -1 before.
    EXPECT_EQ(game.starOf(tiger), 0);
}
