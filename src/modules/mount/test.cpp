/*
 * Tests the growth lines from the player's side: the tests tap controls in a client that talks to
 * a test server, and then compare windows, sent packets and data of both. The fixture's helpers
 * set up a line or a bag and let a little game time pass, because packets and windows need it to
 * take effect. Some tests hand the client a packet directly with receive, which leaves the
 * server's own line unchanged. Reading the sent packets also empties their list, so tests read it
 * once to discard old ones. The last three tests build their own worlds.
 */
#include "config/FunctionNoticeRow.h"
#include "core/SystemEvents.h"
#include "core/net/WindowRequests.h"
#include "core/ui/Badges.h"
#include "core/ui/Image.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/bag/UseCheck.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/mount/MountAttributes.h"
#include "modules/mount/MountEquip.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/MountReminders.h"
#include "modules/mount/MountResults.h"
#include "modules/mount/MountServer.h"
#include "modules/mount/ui/LineModel.h"
#include "modules/shop/Shop.h"
#include "modules/task/Task.h"
#include "protocol/ItemProtocol.h"
#include "protocol/SystemProtocol.h"
#include "server/Awards.h"
#include "server/Fight.h"
#include "tests/TestWorld.h"

#include <gmock/gmock.h>

namespace {

// controls is built from page, so page has to be declared first.
const std::string page = "MountUI/page:mount/", controls = page + "bottom/advance/";
constexpr int rein = 7122001, skillPage = 2520001, aptitudePill = 7120001, saddle = 11010001;

struct GrowthLines : testing::Test {
    // Starts from step 0, so that no result screen opens.
    void setStep(MountType type, int step) {
        lines[type].step = 0;
        server::setLineStep(game.player, type, step);
        game.run(0.1);
    }
    // A new item can open the window for fast use, which would lie over the page that a test wants
    // to tap. It is closed after the item has arrived.
    void give(Award award) {
        server::grant(game.player, {award}, BagSource::OTHER);
        game.run(0.1);
        uiManager().closeUI("ItemFastUseUI");
    }
    void open(MountType type) {
        MountLogic::openMountUI(type);
        game.run(0.5);
    }
    // The wait gives the answer of the server and the windows time to appear. Tests that look at
    // something brief pass a shorter one.
    void tap(const std::string& path, double thenWait = 0.6) {
        game.hand.tap(path);
        game.run(thenWait);
    }
    bool shows(const std::string& path) { return game.hand.find(path).isVisible(); }
    bool isOpen(const char* screen) { return uiManager().isUIOpened(screen); }
    // The cast to a reference throws if the control at this path isn't an image, so a wrong path
    // fails the test.
    std::string frame(const std::string& path) { return dynamic_cast<Image&>(game.hand.find(path)).spriteFrameName(); }
    // Lists the looks on the stage in the order of the children. During a preview there are two:
    // the current figure and the next one. The cast is unchecked, so bodynode may hold nothing but
    // LineModel children.
    std::vector<int> models() {
        std::vector<int> effects;
        static_cast<Control&>(game.hand.find(page + "middle/bodyshow/bodynode")).eachChild([&](DisplayObject& model) {
            effects.push_back(static_cast<LineModel&>(model).look().id);
        });
        return effects;
    }
    // The step must exist in the tables, as the result is dereferenced without a check.
    static int lookOf(MountType type, int step) { return MountInfo::getModelData(type, step)->show_id; }

    TestWorld game;
    // Declared after game, because members are initialized in this order and the world has to
    // exist first.
    MountInfo& lines = mountInfo();
};

}

TEST_F(GrowthLines, ANoticeLeadsToAnAttemptThatShowsTheNextFigure) {
    game.player.setLevel(21);
    setStep(TYPE_ZQ, 11);
    give({rein, 8});
    EXPECT_FALSE(isOpen("MountNoticeUI"));  // new material is announced only on safe maps
    EXPECT_TRUE(badges().isOn({"pet"}));
    game.server.command("go 103");
    game.run(6);
    give({rein, 1});
    tap("MountNoticeUI/ui/use");
    EXPECT_FALSE(isOpen("MountNoticeUI"));

    tap(controls + "advanceOneTime");
    // The bar was empty, so the dice got a chance of 0 and the attempt added 10 instead of
    // winning.
    EXPECT_EQ(lines[TYPE_ZQ].lucky, 10);
    // 8 + 1 reins were there, and an attempt at step 11 takes 4.
    EXPECT_EQ(Bag::getCntByItemTId(rein), 5);
    // Step 11 still wears the figure of step 7, the first of its big step. The preview beside it
    // is that of step 13.
    EXPECT_EQ(models(), list(lookOf(TYPE_ZQ, 7), lookOf(TYPE_ZQ, 13)));
    EXPECT_EQ(game.text(page + "middle/nextView/view/nextViewTxt"), "三阶形象预览");
    // The preview leaves by itself, and only the current figure remains.
    game.run(3.5);
    EXPECT_EQ(models(), list(lookOf(TYPE_ZQ, 7)));

    tap("MountUI/top/close");
    give({rein, 1});
    EXPECT_FALSE(isOpen("MountNoticeUI"));  // this line was announced a moment ago
}

TEST_F(GrowthLines, TheFirstLoginOfADayAnnouncesAPossibleStep) {
    game.player.setLevel(21);
    for (const MountKind& kind : MountDefine::TAB_LIST) setStep(kind.sType, 11);
    give({rein, 8});
    game.server.command("go 103");
    game.run(6);
    // Closes an earlier notice first, so that the result tells of this login alone. The time
    // passes on the server before the new login.
    auto isToldAfter = [&](int seconds) {
        uiManager().closeUI("MountNoticeUI");
        game.server.skip(seconds);
        eventBus().dispatch(Event::BackLogin{});
        game.logIn();
        game.run(3);
        return isOpen("MountNoticeUI");
    };
    EXPECT_TRUE(isToldAfter(86400));
    // A minute later it is still the same day, so the notice doesn't come again.
    EXPECT_FALSE(isToldAfter(60));
}

TEST_F(GrowthLines, TheAutomaticRunStopsIfTheServerCantSave) {
    setStep(TYPE_ZQ, 4);
    give({rein, 50});
    open(TYPE_ZQ);
    // The server gives no answers from here on, so the run is still waiting when the error
    // arrives.
    game.server.switches.silent = true;
    // The label is remembered instead of written out: it changes while the run goes on and must
    // return to this text.
    const std::string start = game.text(controls + "advanceOneKey/btntxt");
    tap(controls + "advanceOneKey");
    EXPECT_NE(game.text(controls + "advanceOneKey/btntxt"), start);
    constexpr int textNotSaved = 50101061;
    game.receive(SC_SYS_ERROR{textNotSaved});
    EXPECT_EQ(game.text(controls + "advanceOneKey/btntxt"), start);
}

TEST_F(GrowthLines, ABetterPieceInTheBagIsOfferedAfterTheLogin) {
    game.player.setLevel(60);
    setStep(TYPE_ZQ, 19);
    // Its refinement makes the worn piece the stronger one, but the better piece takes that over.
    server::setUnit(game.player, BagType::RIDE_EQUIP,
                    {.itemTId = saddle, .pos = 1, .cnt = 1, .step = 1, .refinement_lv = 5});
    server::giveUnit(game.player, {.itemTId = saddle, .cnt = 1, .step = 2}, BagSource::OTHER);
    game.logIn();
    game.run(3);
    EXPECT_TRUE(isOpen("ItemFastUseUI"));
}

TEST_F(GrowthLines, TheSpecialAttributesRaiseExperienceAndHeal) {
    constexpr int wolfKing = 1510102;
    game.player.setLevel(60);
    auto gainOfAKill = [&] {
        std::int64_t before = game.player.data.exp;
        game.spawn(wolfKing, {100, 0});
        game.run(0.5);
        game.server.command("slay");
        game.run(0.5);
        return game.player.data.exp - before;
    };
    gainOfAKill();  // the first kill also brings other experience
    // Measured at the second kill, so that the comparison below contains only experience that each
    // kill brings.
    std::int64_t usual = gainOfAKill();
    setStep(TYPE_FQ, 36);
    // Step 36 of this line adds 4 percent, rounded down by the integer division.
    EXPECT_EQ(gainOfAKill(), usual + usual * 4 / 100);

    setStep(TYPE_XY, 36);
    game.player.set(UPDATE_HP, 1);
    // Stops at the first rise above 1, so just a single healing is measured: 5 percent of the
    // maximum and 400 more.
    ASSERT_TRUE(game.until([&] { return game.player.data.hp > 1; }));
    EXPECT_EQ(game.player.data.hp, 1 + game.player.data.maxHp * 5 / 100 + 400);
}

TEST_F(GrowthLines, TheAutomaticRunStopsAtABigStep) {
    setStep(TYPE_ZQ, 4);
    give({rein, 50});
    std::int64_t fight = master().attributes().fight, power = lines[TYPE_ZQ].curPower;
    open(TYPE_ZQ);
    tap(controls + "advanceOneKey", 3);
    // Three attempts for the three stars from 4 to 7: each wins from an empty bar, as prob_lucky
    // is at most 10 on these steps. The run then ends, although reins are left.
    EXPECT_EQ(game.sent<CS_ADVANCED_STEP>().size(), 3u);
    EXPECT_EQ(lines[TYPE_ZQ].step, 7);
    // The player's total must grow by as much as the power of the line. Rounding may make a
    // difference of 1.
    EXPECT_NEAR(master().attributes().fight - fight, lines[TYPE_ZQ].curPower - power, 1);
    EXPECT_EQ(master().attributes().rideFigure, MountInfo::getModelIDByStep(TYPE_ZQ, 7));
    // The pages are awards of the steps on the way, which setStep alone doesn't give.
    EXPECT_EQ(Bag::getCntByItemTId(skillPage), 2);

    const std::string result = "MountStepUpResultUI/result/";
    EXPECT_EQ(game.text(result + "powercon2/powertxt2"), std::to_string(lines[TYPE_ZQ].curPower));
    EXPECT_EQ(game.text(result + "doubleOpen/now/lblName"), "铁蹄");
    EXPECT_EQ(game.text(result + "doubleOpen/next/lblName"), "成长丹");
    tap(result + "getreward");
    EXPECT_THAT(game.said(), testing::Contains(testing::HasSubstr("灵技残页")));
    EXPECT_EQ(game.text(controls + "advanceOneKey/btntxt"), "一键升星");
    // The line has reached the big step, so no preview stands beside its figure.
    EXPECT_EQ(models(), list(lookOf(TYPE_ZQ, 7)));
}

TEST_F(GrowthLines, AnyInterruptionStopsTheRun) {
    give({rein, 500});
    // The order matters for the last entry: it leaves a question open, which is answered after the
    // loop.
    const std::pair<const char*, Call<void()>> troubles[] = {
        {"refused", [&] { game.receive(SC_ADVANCED_ERROR{}); }},
        {"cut off", [&] { eventBus().dispatch(Event::Disconnect{}); }},
        {"closed", [&] { uiManager().closeUI(Screen::MountUI); }},
        {"another line", [&] { MountLogic::openMountUI(TYPE_FQ); }},
        {"asked", [&] { game.hand.tap("MountUI/top/close"); }},
    };
    for (const auto& [what, trouble] : troubles) {
        // Setting the step anew empties the bar, so each round starts from the same state.
        setStep(TYPE_ZQ, 25);
        open(TYPE_ZQ);
        tap(controls + "advanceOneKey", 0.1);
        trouble();
        game.run(0.1);
        // Proves that the run had begun, and empties the list. Whatever is found two seconds later
        // was sent after the interruption.
        EXPECT_FALSE(game.sent<CS_ADVANCED_STEP>().empty()) << what;
        game.run(2);
        EXPECT_TRUE(game.sent<CS_ADVANCED_STEP>().empty()) << what;
    }
    tap("TipsUI/ui/no");  // the window stays open, and the run continues
    EXPECT_FALSE(game.sent<CS_ADVANCED_STEP>().empty());
}

TEST_F(GrowthLines, ARunCanStartAfterATapWithoutAConnection) {
    give({rein, 500});
    setStep(TYPE_ZQ, 25);
    open(TYPE_ZQ);
    network().isEnterGame = false;
    tap(controls + "advanceOneKey");
    network().isEnterGame = true;
    // Discards what the tap without a connection may have recorded, so the last check counts only
    // the second tap.
    game.sent<CS_ADVANCED_STEP>();
    tap(controls + "advanceOneKey");
    EXPECT_FALSE(game.sent<CS_ADVANCED_STEP>().empty());
}

TEST_F(GrowthLines, AWaitingDialogDoesNotStopTheRun) {
    give({rein, 500});
    setStep(TYPE_ZQ, 25);
    // This dialog is opened before the page, so it is already there when the run starts.
    uiManager().openUI(Screen::TaskSubmitUI, {30001});
    game.run(0.5);
    open(TYPE_ZQ);
    tap(controls + "advanceOneKey", 0.1);
    // Drops the first attempts. The check after two seconds then needs new ones, which shows that
    // the run goes on.
    game.sent<CS_ADVANCED_STEP>();
    game.run(2);
    EXPECT_FALSE(game.sent<CS_ADVANCED_STEP>().empty());
}

TEST_F(GrowthLines, ALineWithALostAnswerIsRequestedAgain) {
    MountType last = MountDefine::TAB_LIST[std::size(MountDefine::TAB_LIST) - 1].sType;
    MountLogic::openMountUI(last);
    // No game time passes after the page is opened, so the first request is still unanswered when
    // the connection returns.
    eventBus().dispatch(Event::ConnectionIsBack{});
    // One request comes from opening the page and one from the event.
    EXPECT_EQ(std::ranges::count(game.sent<CS_ADVANCED_INFO>(), CS_ADVANCED_INFO{last}), 2);
}

TEST_F(GrowthLines, MissingMaterialIsOfferedOrBought) {
    setStep(TYPE_ZQ, 3);
    give({rein, 1});
    open(TYPE_ZQ);
    tap(controls + "advanceOneTime");
    // The client sees by itself that one rein isn't enough at step 3, and offers the shop instead
    // of sending the attempt.
    EXPECT_TRUE(game.sent<CS_ADVANCED_STEP>().empty());
    EXPECT_TRUE(isOpen("ShopQuickBuyUI"));
    uiManager().closeUI(Screen::ShopQuickBuyUI);

    std::int64_t price = Shop::getPrice(rein).gold.value();
    // Enough for exactly one rein, with 1 gold left over. An attempt at step 3 takes two: the one
    // in the bag and a bought one.
    game.player.set(UPDATE_GOLD, price + 1);
    tap(controls + "autoBuy");
    EXPECT_THAT(game.text(controls + "consume"), testing::HasSubstr(lang(50146003, price)));
    tap(controls + "advanceOneKey", 2);
    EXPECT_EQ(lines[TYPE_ZQ].step, 4);
    EXPECT_EQ(master().attributes().gold, 1);
    EXPECT_EQ(Bag::getCntByItemTId(rein), 0);
    // The run wins a star with the first attempt, and then stops for lack of gold without sending
    // another. The 1 is isAuto, which lets the server buy.
    EXPECT_EQ(game.sent<CS_ADVANCED_STEP>(), list(CS_ADVANCED_STEP{TYPE_ZQ, 1}));
    EXPECT_EQ(uiManager().getTopUIName(), "TipsUI");  // offers to recharge
}

TEST_F(GrowthLines, AutomaticBuyingUsesTheDiscountedPrice) {
    // Whether there is a discount depends on the day, so up to six days are skipped to find one.
    // If none comes, value() below throws and the test fails.
    for (int day = 0; day < 6 && !Shop::getPrice(rein).goldDis; ++day) {
        game.server.skip(secondsOfDay);
        game.run(0.5);
    }
    setStep(TYPE_ZQ, 3);
    give({rein, 1});
    open(TYPE_ZQ);
    // The gold covers the discounted price of the one missing rein and no more, so the attempt
    // goes through only at that price.
    game.player.set(UPDATE_GOLD, Shop::getPrice(rein).goldDis.value());
    tap(controls + "autoBuy");
    tap(controls + "advanceOneTime");
    EXPECT_EQ(master().attributes().gold, 0);
}

TEST_F(GrowthLines, FinerMaterialCountsAsThreeOnceThePlainIsUsedUp) {
    constexpr int finerRein = 7122002;
    setStep(TYPE_ZQ, 20);
    const std::int64_t needed = MountInfo::getMountConfig(TYPE_ZQ, 20)->material_num;
    give({finerRein, 3});
    // Two more than an attempt needs, so the first attempt takes plain reins alone and leaves 2.
    // The finer ones stay untouched.
    give({rein, needed + 2});
    open(TYPE_ZQ);
    tap(controls + "advanceOneTime");
    EXPECT_EQ(Bag::getCntByItemTId(rein), 2);
    EXPECT_EQ(Bag::getCntByItemTId(finerRein), 3);
    tap(controls + "advanceOneTime");
    EXPECT_FALSE(isOpen("ShopQuickBuyUI"));
    // Left are 2 plain reins and 3 finer ones, worth 2 + 9 = 11, less the need. This holds with
    // change too: for a need of 6, two finer ones are taken and 2 plain ones come back, which
    // leaves 2 + 3 = 5.
    EXPECT_EQ(MountInfo::ownedMaterial(TYPE_ZQ), 2 + 9 - needed);
}

TEST_F(GrowthLines, ALinesGainIsNotShownOnAnotherLinesPage) {
    setStep(TYPE_ZQ, 8);
    setStep(TYPE_XY, 1);
    open(TYPE_ZQ);
    game.receive(SC_ADVANCED_STEP{.funType = TYPE_XY, .step = 1, .lucky = 5});
    game.receive(SC_ADVANCED_INFO{.funType = 11, .step = 3});
    // This is a real step on the server, so the result screen for the other line opens over the
    // page.
    server::setLineStep(game.player, TYPE_XY, 2);
    game.run(0.5);
    EXPECT_EQ(frame("MountStepUpResultUI/result/showcon/showname"), "mountname_3_01");
    // The page below must still show its own line: the figure of step 7, and for step 8 a single
    // star.
    EXPECT_EQ(models(), list(lookOf(TYPE_ZQ, 7)));
    EXPECT_FALSE(shows(page + "bottom/progressnode/star2"));
}

TEST_F(GrowthLines, AFloatingGainDisappearsWithItsLine) {
    setStep(TYPE_ZQ, 20);
    give({rein, 100});
    open(TYPE_ZQ);
    // A short wait, to find the gain while it still floats.
    tap(controls + "advanceOneTime", 0.2);
    auto& gains = static_cast<Control&>(game.hand.find(page + "gains"));
    EXPECT_EQ(gains.getChildrenCount(), 1);
    MountLogic::openMountUI(TYPE_XY);
    game.run(0.1);
    EXPECT_EQ(gains.getChildrenCount(), 0);
}

TEST_F(GrowthLines, SeveralStarsAtOnceShareAResultScreen) {
    setStep(TYPE_XY, 2);
    // No game time passes between the three steps, so the client gets them together.
    for (int step : {3, 4, 5}) server::setLineStep(game.player, TYPE_XY, step);
    game.run(0.5);
    EXPECT_TRUE(uiManager().isUIOpened("MountStepUpResultUI"));
    // Long enough for the screen to close without a tap.
    game.run(12);
    EXPECT_FALSE(uiManager().isUIOpened("MountStepUpResultUI"));
}

TEST_F(GrowthLines, AStepThatTheTablesLackHasNoResultScreen) {
    setStep(TYPE_ZQ, 8);
    // The client has no row for this step. It must pass over it instead of opening a screen with
    // nothing to show.
    game.receive(SC_ADVANCED_INFO{.funType = TYPE_ZQ, .step = 9999});
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened("MountStepUpResultUI"));
}

TEST_F(GrowthLines, EachBigStepOfEachLineHasAFigureOfItsOwn) {
    // Shared by all lines, so a figure that two lines have in common fails as well.
    std::set<int> seen;
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        EXPECT_TRUE(MountInfo::getMountConfig(kind.sType, kind.lastStep())) << kind.funStr;
        open(kind.sType);
        for (int bigStep = 1; bigStep <= kind.maxStep(); ++bigStep) {
            if (bigStep > 1) tap(page + "middle/turnRight", 0.3);
            // Ends the test if there isn't exactly one model, because the next line reads the
            // first.
            ASSERT_EQ(models().size(), 1u);
            EXPECT_TRUE(seen.insert(models()[0]).second) << kind.funStr << bigStep;
        }
        // There is no big step after the last, so the arrow is hidden.
        EXPECT_FALSE(shows(page + "middle/turnRight"));
    }
}

TEST_F(GrowthLines, AnEarlierFigureCanBeWornAndStays) {
    setStep(TYPE_XY, 13);
    open(TYPE_XY);
    EXPECT_TRUE(shows(page + "middle/nextView/alreadyChange"));
    // Dragging to the right turns back from the figure of step 13 to that of step 7.
    game.hand.drag("480,300", "620,300", 0.8);
    game.run(0.5);
    tap(page + "middle/changeIcy");
    int second = MountInfo::getModelIDByStep(TYPE_XY, 7);
    EXPECT_EQ(master().attributes().wingFigure, second);
    EXPECT_FALSE(shows(page + "middle/changeIcy"));

    // the line hasn't reached the big step of this figure
    network().sendMsg(CS_ADVANCED_FIGURE{TYPE_XY, MountInfo::getModelIDByStep(TYPE_XY, 19)});
    game.run(0.1);
    // The new login loads the line from the server again, which shows that the choice is stored
    // there.
    game.logIn();
    open(TYPE_XY);
    EXPECT_EQ(lines[TYPE_XY].figure, second);
    EXPECT_EQ(models(), list(lookOf(TYPE_XY, 7)));

    setStep(TYPE_XY, 19);
    // The worn figure isn't that of the step the line came from, so moveToStep leaves it alone.
    EXPECT_EQ(master().attributes().wingFigure, second);
    network().sendMsg(CS_ADVANCED_FIGURE{TYPE_XY, MountInfo::getModelIDByStep(TYPE_XY, 19)});
    game.run(0.1);
    setStep(TYPE_XY, 25);
    EXPECT_EQ(master().attributes().wingFigure, MountInfo::getModelIDByStep(TYPE_XY, 25)) << "the latest is replaced";
}

TEST_F(GrowthLines, PillsAreTakenUpToTheCap) {
    game.player.setLevel(10);
    give({aptitudePill, 7});
    open(TYPE_ZQ);
    tap(page + "rightPanel/grow/aptitude/icon");
    EXPECT_EQ(game.said().back(), "2阶开启");
    // Step 4 belongs to big step 1, where no aptitude pill is allowed yet.
    setStep(TYPE_ZQ, 4);
    EXPECT_FALSE(Bag::checkItemCanUseOrSay(*Bag::getItemByItemTId(aptitudePill), 1));
    EXPECT_EQ(game.said().back(), "坐骑阶数不足，还不能服用资质丹");
    setStep(TYPE_ZQ, 7);
    uiManager().closeUI("ItemFastUseUI");
    std::int64_t life = master().attributes().maxHp;
    tap(page + "rightPanel/grow/aptitude/icon");
    // Seven are in the bag, but the cap at step 7 is 5, so the check offers only five.
    EXPECT_EQ(MountLogic::checkItemDanCanUse(aptitudePill, 7, Mount::USE_PILL_TYPE_ZZ).count, 5);
    // Five taps take a pill each. The sixth meets the cap and only brings the message.
    for (int i = 0; i < 6; ++i) tap("MountUsePillUI/operate/btnUse", 0.1);
    EXPECT_EQ(game.text("MountUsePillUI/aptitude/number"), "5/5");
    EXPECT_EQ(game.said().back(), lang(21072));
    EXPECT_EQ(Bag::getCntByItemTId(aptitudePill), 2);
    // Five pills with 200 life each.
    EXPECT_EQ(master().attributes().maxHp, life + 1000);
    EXPECT_FALSE(badges().isOn({"TYPE_ZQ"}));

    setStep(TYPE_ZQ, MountDefine::kindOf(TYPE_ZQ).lastStep());
    give({aptitudePill, 19});
    // 2 pills were left and 19 came, so 21 are in the bag. 20 are taken on top of the earlier 5,
    // which fills the cap of the last step and leaves one.
    network().sendMsg(CS_USE_BY_TID{aptitudePill, 20, 0});
    game.run(0.2);
    tap("MountUsePillUI/operate/btnUse");
    EXPECT_EQ(game.said().back(), "资质丹已全部服满");
    EXPECT_EQ(Bag::getCntByItemTId(aptitudePill), 1);
}

TEST_F(GrowthLines, ASkillIsRaisedWithPages) {
    setStep(TYPE_ZQ, 7);
    give({skillPage, 2});
    std::int64_t power = lines[TYPE_ZQ].curPower;
    open(TYPE_ZQ);
    tap(page + "leftPanel/skill/skill2/icon");
    EXPECT_EQ(game.text("MountSkillUI/skillComp/nextlevel/currSkillDesc"), "防御 +40");
    // Delays the answer, so that another skill is selected before it arrives.
    game.server.switches.slow = 0.5;
    tap("MountSkillUI/lvup", 0.1);
    tap("MountSkillUI/lefticons/skillcon1");
    game.server.switches.slow = 0;
    auto flashes = [&](const char* slot) {
        return static_cast<Control&>(game.hand.find("MountSkillUI/lefticons/" + std::string(slot))).getChild("success");
    };
    // The flash belongs to the skill that was raised, not to the one selected meanwhile.
    EXPECT_TRUE(flashes("skillcon2") && !flashes("skillcon1"));
    tap("MountSkillUI/lefticons/skillcon2");
    EXPECT_EQ(game.text("MountSkillUI/lefticons/skillcon2/skilllevel"), "2级");
    EXPECT_EQ(lines[TYPE_ZQ].curPower, power + 100);
    EXPECT_FALSE(lines.checkSkillCanUp(TYPE_ZQ));  // only the highest skill counts, and it needs two pages
    tap("MountSkillUI/lvup");
    // Only the first raise was sent. The second tap lacks the pages, so the client doesn't ask the
    // server.
    EXPECT_EQ(game.sent<CS_PLAYER_SKILL_UP>().size(), 1u);

    tap("MountSkillUI/lefticons/skillcon3");
    EXPECT_EQ(game.text("MountSkillUI/skillOne/notice"), "坐骑 4 阶领悟");
    // The third skill isn't learned yet, so the button closes the window instead of raising it.
    tap("MountSkillUI/lvup");
    EXPECT_FALSE(isOpen("MountSkillUI"));
}

TEST_F(GrowthLines, WarnsBeforeABlessingExpires) {
    setStep(TYPE_XY, 13);
    give({7182001, 5});
    open(TYPE_XY);
    // This failed attempt is real, so the server starts the time that runs out near the end of
    // this test.
    tap(controls + "advanceOneTime");
    open(TYPE_FQ);
    tap("MountUI/top/close");
    tap("MountLuckTipsUI/yes");
    EXPECT_EQ(lines.funType, TYPE_XY);
    tap("MountUI/top/close");
    EXPECT_FALSE(isOpen("MountUI"));  // closes without a second warning
    open(TYPE_FQ);
    // This blessing exists only in the client. It sets up another warning, which is then declined,
    // so the window closes.
    game.receive(SC_ADVANCED_STEP{.funType = TYPE_XY, .step = 13, .lucky = 20, .overtime = game.server.now() + 9000});
    tap("MountUI/top/close");
    tap("MountLuckTipsUI/no");
    EXPECT_FALSE(isOpen("MountUI"));

    // The wings' blessing expires soon, and the mount's later: the warning is for the wings.
    game.receive(SC_ADVANCED_INFO{.funType = TYPE_XY, .step = 13, .lucky = 10, .time = game.server.now() + 1802});
    game.receive(SC_ADVANCED_STEP{.funType = TYPE_ZQ, .step = 13, .lucky = 10, .overtime = game.server.now() + 9000});
    uiManager().openUI(Screen::ShopUI, "", std::nullopt);  // the warning waits until the shop is closed
    game.run(3.1);
    EXPECT_FALSE(isOpen("MountLuckTipsUI"));
    game.hand.run("key back; wait 1");
    EXPECT_EQ(game.text("MountLuckTipsUI/title"), "羽翼提示");
    std::int64_t attack = master().attributes().attack;
    // A blessing lasts a day, so the one from the real attempt has expired now. The server's next
    // pass empties the bar, and the temporary attack goes with it.
    game.server.skip(86400);
    game.run(0.1);
    EXPECT_EQ(lines[TYPE_XY].lucky, 0);
    EXPECT_LT(master().attributes().attack, attack);
}

TEST_F(GrowthLines, WarnsOfABlessingThatHasNearlyExpiredWhileTheComputerSlept) {
    setStep(TYPE_XY, 13);
    game.receive(SC_ADVANCED_STEP{.funType = TYPE_XY, .step = 13, .lucky = 20, .overtime = game.server.now() + 5400});
    game.run(1.1);
    // The clock jumps in one go, without any frames in between. 5400 - 4500 leaves 900 seconds,
    // less about two for the two runs, which reads as 14 minutes and 50-odd seconds.
    game.client.clock.advance(4500);
    game.run(1.1);
    EXPECT_THAT(game.text("MountLuckTipsUI/timeGroup/luckNotice"), testing::HasSubstr("00:14:5"));
}

TEST_F(GrowthLines, WarnsOfTwoBlessingsAfterAWindowCloses) {
    // Both blessings expire at the same moment, so the test leaves open which warning comes first.
    for (MountType line : {TYPE_ZQ, TYPE_XY})
        game.receive(SC_ADVANCED_STEP{.funType = line, .step = 13, .lucky = 10, .overtime = game.server.now() + 1802});
    uiManager().openUI(Screen::ShopUI, "", std::nullopt);
    game.run(3.1);
    game.hand.run("key back; wait 1");
    std::string first = game.text("MountLuckTipsUI/title");
    tap("MountLuckTipsUI/no");
    game.run(1);
    // The second warning has waited for the answer to the first and must not be lost.
    ASSERT_TRUE(isOpen("MountLuckTipsUI"));
    EXPECT_NE(game.text("MountLuckTipsUI/title"), first);
}

TEST_F(GrowthLines, TheStepOfALineLimitsItsEquipment) {
    setStep(TYPE_ZQ, 7);
    // Both pieces have the same template. At step 7 the line may wear the first, but not yet the
    // piece of step 3.
    for (int step : {1, 3}) give({.itemTId = saddle, .step = step});
    open(TYPE_ZQ);
    tap(page + "equipGroup/equip1");
    const BagUnit* worn = Bag::getItemByPos(BagType::RIDE_EQUIP, 1);
    ASSERT_TRUE(worn);
    EXPECT_EQ(worn->step, 1);
    LinePieceViews views = MountEquip::getEquipDataByBagType(BagType::RIDE_EQUIP).at(1);
    // The piece that is too high is still offered as the next one.
    EXPECT_EQ(views[MOUNT_EQUIP_NEXT_ID].unit.step, 3);

    // The ids are kept from before the swap, as the same two pieces are used in both tries.
    std::int64_t wornId = worn->itemId, betterId = Bag::getItemByItemTId(saddle)->itemId;
    MountLogic::changeMountEquip(saddle, wornId, betterId);
    game.run(0.1);
    // The line is still at step 7, so the worn piece stays.
    EXPECT_EQ(Bag::getItemByPos(BagType::RIDE_EQUIP, 1)->step, 1);
    uiManager().closeUI(Screen::MountUI);
    // The limit for pieces of step 3 is met at step 13, so the same request now succeeds.
    setStep(TYPE_ZQ, 13);
    MountLogic::changeMountEquip(saddle, wornId, betterId);
    game.run(0.3);
    EXPECT_EQ(game.text("EquipStepUPResultUI/result/powercon2/powertxt2"),
              std::to_string(Bag::getItemByPos(BagType::RIDE_EQUIP, 1)->power));
}

TEST(GrowthLine, OpensWithAFigureAndMaterialForAttempts) {
    TestWorld game(5);
    // The line isn't open before its task, and the call says so by returning false.
    EXPECT_FALSE(MountLogic::openMountUI(TYPE_ZQ));
    server::openFunctionsOfTask(game.player, 20006);
    game.run(0.2);
    EXPECT_EQ(master().attributes().rideFigure, MountInfo::getModelIDByStep(TYPE_ZQ, 1));
    // Starting a line isn't a new step for the player, so no result opens.
    EXPECT_FALSE(uiManager().isUIOpened(Screen::MountStepUpResultUI));
    MountLogic::openMountUI(TYPE_ZQ);
    game.run(0.5);
    game.hand.tap(controls + "advanceOneKey");
    EXPECT_TRUE(game.until([&] { return game.hasSaid(texts::noMaterial); }, 4));
    // The starting material is one attempt for each of steps 1 to 5, and all of them win from an
    // empty bar.
    EXPECT_EQ(MountLogic::getStepByFunTypeStr(TYPE_ZQ), 6);
    EXPECT_EQ(uiManager().getTopUIName(), "MountUI");  // a new player isn't offered any material
}

TEST(GrowthLine, GivesThePowerThatItsPreviewPromises) {
    TestWorld game(5);
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        server::Attributes first = server::toAttributes(server::attributesAt(game.player, kind.sType, 1));
        // Ties the number in the notice table to the calculated power of step 1. A change of the
        // first rows or of the power formula needs a new number there.
        EXPECT_EQ(server::fightPowerOf(first), conf::function_notice_tip().at(kind.function).fight) << kind.function;
    }
}

TEST(GrowthLine, ListsItsAttackWithoutTheBlessing) {
    TestClient game;
    // Attribute 21 is the attack and 25 the life. Attribute 14 has no line in the result.
    LineAttributes current = {{25, 9000}, {14, 5}, {21, 1000}}, target = {{21, 1100}};
    auto worded = [&](const LineAttributes* then) {
        std::string text;
        for (const AttributeLine& line : MountAttributes::baseLines(current, then, 120))
            text += line.name + line.value + line.add + " ";
        return text;
    };
    // The blessing's 120 is part of the 1000, so the line shows 1000 - 120 = 880 and names the
    // rest as temporary.
    EXPECT_EQ(worded(nullptr), "攻击880+120临时 气血9000 ");
    // The gain is counted from the attack without the blessing: 1100 - 880 = 220. The target has
    // no life, so that line shows no gain.
    EXPECT_EQ(worded(&target), "攻击880+220 气血9000 ");
}
