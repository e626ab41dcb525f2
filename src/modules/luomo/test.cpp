/*
 * Plays the inner arts with client and server together. Server functions, packets and simulated
 * taps change the state; the expectations then read it back from LuoMoInfo, the server's player or
 * the window's texts. The waits between the steps give packets and animations time to finish, so a
 * check placed too early would see the old state. The last test only compares the arts with the
 * configured effects.
 */
#include "config/EffectRow.h"
#include "core/net/Network.h"
#include "core/ui/Badges.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/luomo/LuoMoInfo.h"
#include "modules/luomo/LuoMoServer.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "modules/master/SkillServer.h"
#include "protocol/LuoMoProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestWorld.h"

#include <gmock/gmock.h>

TEST(LuoMo, EachConditionMakesAnArtAvailable) {
    TestGame game;
    // Lists the arts that could be learnt now. A learnt art has another status and drops out.
    auto reached = [] {
        std::vector<int> list;
        for (const LuoMoRow& row : conf::neigong().rows()) {
            if (luoMoInfo().getStatus(row.id) == CAN_GETED) list.push_back(row.id);
        }
        return list;
    };
    EXPECT_EQ(master().getLoginDays(), 1);
    EXPECT_EQ(reached(), list(1));
    // Art 4 needs three login days, so on day 1 two are missing. The end of this test reaches the
    // third.
    EXPECT_EQ(luoMoInfo().getItemConditionStr(4), "再登录 2 天可领悟");

    server::giveItem(game.player, 1010003, 1, BagSource::OTHER);
    game.run(0.2);
    EXPECT_EQ(reached(), list(1, 2));
    network().sendMsg(CS_USE_BY_TID{1010003, 1, 0});  // the book teaches the art
    game.run(0.3);
    EXPECT_EQ(luoMoInfo().getStatus(2), ALREADY_GETED);
    EXPECT_EQ(server::countItem(game.player, 1010003), 0);
    // Two skips of 86400 seconds each take the count from 1 to 3. Art 2 is missing from the final
    // list because the book has taught it.
    for (int day = 0; day < 2; ++day) {
        game.server.skip(86400);
        game.run(1.5);
    }
    EXPECT_EQ(master().getLoginDays(), 3);
    EXPECT_EQ(reached(), list(1, 4));
}

TEST(LuoMo, AnArtIsLearntWornAndPractised) {
    const std::string page = "LuoMoWindowUI/page:page/", chart = page + "zhuling/";
    TestWorld game;
    game.logIn();
    auto tap = [&](const std::string& path, double thenWait) {
        game.hand.tap(path);
        game.run(thenWait);
    };
    // Supplies for the practice below: spirit for the ordinary levels and one item for the
    // breakthrough that ends the first stage.
    server::addSpirit(game.player, 1000);
    server::giveItem(game.player, 7534001, 1, BagSource::OTHER);
    game.run(0.3);
    EXPECT_TRUE(badges().isOn({"romo"}));
    LuoMo::openLuomo();
    game.run(1.5);
    game.hand.rush(page + "mid/btnShow", 3);  // the first art is worn at once, and a hurried tap doesn't take it off
    game.run(0.6);
    EXPECT_EQ(LuoMo::getLuoMoStatus(2001), ALREADY_GETED);
    EXPECT_EQ(server::skillLevel(game.player, 2001), 1);
    EXPECT_EQ(master().attributes().neikungFigure, conf::neigong().at(1).figure);
    EXPECT_EQ(master().skills().curHaloSkillId, 2001);
    EXPECT_EQ(game.text(page + "mid/btnShow/lblDes"), lang(100316));

    // Read after learning, so that the rise checked later comes from practice alone.
    std::int64_t fight = game.player.data.fight;
    tap(page + "mid/btnZhuling", 0.6);
    EXPECT_EQ(game.text(chart + "stage"), "青木心诀·第一重");
    for (int level = 1; level <= 5; ++level) tap(chart + "bottom/btnZhuling", 0.8);
    EXPECT_TRUE(game.hand.find(chart + "chart1/point5/on").isVisible());
    EXPECT_FALSE(game.hand.find(chart + "chart1/point6/on").isVisible());
    EXPECT_EQ(game.text(chart + "bottom/rtMaterial"), "通脉丹 1/1");
    // The sixth level is the breakthrough. It uses up the item shown as 1/1 and moves the window
    // on to the second stage.
    tap(chart + "bottom/btnZhuling", 2);
    EXPECT_EQ(game.text(chart + "stage"), "青木心诀·第二重");
    EXPECT_TRUE(game.hand.find(chart + "chart2").isVisible());
    EXPECT_GT(game.player.data.fight, fight);
    EXPECT_EQ(luoMoInfo().getPracticeInfoByStep(1), 6);

    tap(chart + "bottom/btnZhuling", 0.1);  // the window closes before the point is lit
    tap("LuoMoWindowUI/top/btnClose", 1);
    LuoMo::openLuomo();
    game.run(1);
    // The seventh level was recorded although the window had closed, and it is the first point of
    // the second chart.
    tap(page + "mid/btnZhuling", 0.6);
    EXPECT_TRUE(game.hand.find(chart + "chart2/point1/on").isVisible());
    EXPECT_FALSE(game.hand.find(chart + "chart2/point2/on").isVisible());
    // Eight levels are the six of the first stage and two of the second, so the second point must
    // light up.
    game.receive(SC_NEIKUNG_PRACTICE_INFO{100, {{1, 8}}});  // as if an answer to the button had been lost
    EXPECT_TRUE(game.hand.find(chart + "chart2/point2/on").isVisible());

    // Reconnecting clears the cached attributes. They must be fetched again, and the next practice
    // must still change the power on display.
    game.reconnect();
    game.run(4);
    std::string power = game.text(page + "right/power/lblPower");
    tap(chart + "bottom/btnZhuling", 2);
    EXPECT_NE(game.text(page + "right/power/lblPower"), power);
}

TEST(LuoMo, MissingSpiritLeadsToTheSwordPool) {
    TestWorld game(40);
    game.logIn();
    game.run(0.3);
    // Adding the negated balance leaves exactly 0, whatever the start at level 40 has given.
    server::addSpirit(game.player, -luoMoInfo().getPracticeSpritNum());
    LuoMo::openLuomo();
    // Practising without spirit opens the item's tip, and from there the first link among the ways
    // to gain it is followed.
    game.hand.run("wait 1; tap page:page/mid/btnZhuling; wait 0.6; tap page:page/zhuling/bottom/btnZhuling; wait 0.5");
    game.hand.run("tap ItemTipUI/GainWayUI/ui/btnOpen; wait 1.1; tap ItemTipUI/GainWayUI/ui/linkContainer/btnLink1");
    EXPECT_TRUE(uiManager().isUIOpened("SwordPoolUI"));
}

TEST(LuoMo, AfterTheFirstRechargeThePlayerIsAskedToCollectItsBook) {
    const std::string page = "LuoMoWindowUI/page:page/";
    TestGame game(40);
    LuoMo::openLuomo();
    game.run(1);
    game.hand.tap(page + "tbList/inner/item3");
    game.run(0.5);
    EXPECT_EQ(game.text(page + "mid/btnVip/lblDes"), "前往充值");
    // The window stays open during the recharge, so the button must change its text through an
    // event and not by being shown anew.
    game.server.command("recharge 60");
    game.run(0.5);
    EXPECT_EQ(game.text(page + "mid/btnVip/lblDes"), "前往领取");
}

TEST(LuoMo, EachArtHasAnAdeptAndLightsAroundIt) {
    constexpr int light = 50;  // added to the number of the adept's figure
    TestGame game;
    for (const LuoMoRow& art : conf::neigong().rows()) {
        // The art's number is printed if an effect is missing.
        EXPECT_TRUE(conf::effect().find(art.figure)) << art.id;
        EXPECT_TRUE(conf::effect().find(art.figure + light)) << art.id;
    }
}
