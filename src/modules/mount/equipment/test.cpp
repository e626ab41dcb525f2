/*
 * Checks how the pieces of a growth line are worn, refined, stepped up and strengthened, mostly by
 * tapping through the windows of a running game. Such a test sets the worn piece and the bag,
 * opens a window, taps, lets game time pass and then compares texts, lists and the worn piece. The
 * waits are part of the test, since replies and animations need time to arrive. Two cases need no
 * window: one calls the choice of material directly, the other reads only the config tables.
 */
#include "config/AwardRow.h"
#include "config/DupRow.h"
#include "config/ItemRow.h"
#include "core/ui/ScrollView.h"
#include "modules/bag/BagFixture.h"
#include "modules/dup/DupInfo.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/Tips.h"
#include "modules/mount/LineEquip.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/MountServer.h"
#include "modules/mount/equipment/Refinement.h"
#include "protocol/SystemProtocol.h"

namespace {

BagUnit saddleOf(int step, int isBind = ITEM_BING_KEY, std::int64_t itemId = 0) {
    return {.itemId = itemId, .itemTId = sample::saddle, .cnt = 1, .isBind = isBind, .step = step};
}

// The line's step 19 is well above the steps of the pieces that are merged here, because the
// server refuses material of a higher step than the line. The bag starts empty so that the tests
// can count exact list sizes.
struct LineEquipment : testing::Test {
    LineEquipment() {
        game.player.setLevel(60);
        server::openFunction(game.player, MOUNT_HORSE);
        server::setLineStep(game.player, TYPE_ZQ, 19);
        game.emptyBag();
    }
    // Position 1 is the place that worn() reads. The pop-ups are closed after the wait, so that
    // none of these three lies over the window under test.
    void start(BagUnit worn, const std::vector<BagUnit>& inBag) {
        worn.pos = 1;
        server::setUnit(game.player, BagType::RIDE_EQUIP, worn);
        for (const BagUnit& piece : inBag) server::giveUnit(game.player, piece, BagSource::OTHER);
        game.run(0.5);
        for (const char* popUp : {"ItemFastUseUI", "EquipStepUPResultUI", "MountStepUpResultUI"})
            uiManager().closeUI(popUp);
    }
    void tap(const std::string& path, double thenWait = 0.3) {
        game.hand.tap(path);
        game.run(thenWait);
    }
    // Looks the piece up on each call, because a swap puts another one in this place. Copy a value
    // that is to be compared after a swap, as the tests do with power and itemId.
    const BagUnit& worn() { return *Bag::getItemByPos(BagType::RIDE_EQUIP, 1); }

    ItemGame game;
};

}

TEST_F(LineEquipment, APressUsesTheCheapestPiecesAndKeepsValuableOnes) {
    using enum Refinement::Outcome;
    const std::vector<BagUnit> bag = {saddleOf(2, ITEM_NO_BING_KEY, 1), saddleOf(2, ITEM_BING_KEY, 2),
                                      saddleOf(2, ITEM_BING_KEY, 3), saddleOf(1, ITEM_NO_BING_KEY, 4)};
    // Lower steps go first, then ITEM_BING_KEY before ITEM_NO_BING_KEY. A piece of the first kind
    // must be at least one step below the worn one, of the second kind two. So at worn step 3
    // piece 4 (step 1) is used but piece 1 (step 2) is kept, while worn step 4 releases it too. At
    // worn step 2 nothing qualifies, which is NO_REQUIRE and differs from the empty bag's NO_HAVE.
    const struct {
        std::vector<BagUnit> bag;
        int wornStep;
        std::int64_t missing;
        Refinement::Outcome outcome;
        std::vector<std::int64_t> fed;
    } cases[] = {
        {bag, 3, 30, HAVE, {4, 2}},   {bag, 3, 999, HAVE, {4, 2, 3}}, {bag, 4, 999, HAVE, {4, 2, 3, 1}},
        {bag, 2, 30, NO_REQUIRE, {}}, {bag, 3, 0, NO_NEED, {}},       {{}, 3, 30, NO_HAVE, {}},
    };
    for (const auto& each : cases) {
        Refinement::Choice choice = Refinement::siftMaterialItem(each.bag, each.wornStep, each.missing);
        std::vector<std::int64_t> fed;
        for (const BagUnit& piece : choice.pieces) fed.push_back(piece.itemId);
        EXPECT_EQ(choice.outcome, each.outcome);
        EXPECT_EQ(fed, each.fed);
    }
}

TEST_F(LineEquipment, TheButtonAndATipRefineUpToTheCap) {
    const std::string page = "MountRefineUI/page:refine/";
    BagUnit piece = saddleOf(2), refined = saddleOf(2);
    piece.refinement_lv = 5;
    piece.refinement_exp = 110;
    refined.refinement_lv = 7;
    start(piece, {saddleOf(1), saddleOf(1), refined});
    MountLogic::openMountUI(TYPE_ZQ);
    game.run(0.5);
    tap("MountUI/page:mount/equipGroup/equip1", 0.5);
    EXPECT_FALSE(game.isOpen("MountUI"));
    EXPECT_EQ(game.text(page + "middle/bar/exp"), "110/120");
    // The value promised for the next level, kept to be compared with the current value once level
    // 6 is reached.
    std::string before = game.text(page + "middle/attributes/group1/ahead/next");

    tap(page + "right/btnUpgrade", 1.2);
    EXPECT_EQ(game.text(page + "middle/bar/leftLv"), "6级");
    EXPECT_EQ(game.text(page + "middle/attributes/group1/now"), before);
    // Three pieces were in the bag, so the press used just one: 10 experience were missing, and
    // one piece covers that.
    EXPECT_EQ(game.itemsIn(page + "right/tbList").size(), 2u);

    game.tapItem(page + "right/tbList", sample::saddle);
    game.run(0.3);
    tap("EquipCompareUI/otherEquip/foot/actions/btnLeft", 1.2);
    EXPECT_EQ(game.text(page + "middle/bar/exp"), "已达上限");
    EXPECT_TRUE(game.hand.find(page + "middle/bar/capTip").isVisible());
    tap(page + "right/btnUpgrade");
    EXPECT_TRUE(game.hasSaid(100365));

    // start() fills only place 1, so place 2 shows the hint for an empty place.
    tap(page + "bottom/equip2");
    EXPECT_TRUE(game.hand.find(page + "middle/noEquip").isVisible());
    tap(page + "bottom/btnReturn");
    EXPECT_TRUE(game.isOpen("MountUI"));
    EXPECT_FALSE(game.isOpen("MountRefineUI"));
}

// The piece of step 99 lies in the bag beside a usable one of step 1. The press must still find
// the usable piece, so any gain in experience is enough to pass.
TEST_F(LineEquipment, APieceOfAnUnknownStepDoesNotPreventRefining) {
    start(saddleOf(3), {saddleOf(99), saddleOf(1)});
    uiManager().openUI(Screen::MountRefineUI, {TYPE_ZQ, 1});
    game.run(0.5);
    tap("MountRefineUI/page:refine/right/btnUpgrade", 1.2);
    EXPECT_GT(worn().refinement_exp, 0);
}

TEST_F(LineEquipment, APieceOfAHigherStepTakesOverTheRefinement) {
    BagUnit piece = saddleOf(1);
    piece.refinement_lv = 5;
    piece.refinement_exp = 130;
    start(piece, {saddleOf(2)});
    std::int64_t before = worn().power;
    // The tip has to promise the power after the swap, with the refinement already moved over, and
    // that is compared with the power the worn piece really gets.
    uiManager().openUI(Screen::EquipCompareUI, {*Bag::getItemByItemTId(sample::saddle), true});
    game.run(0.3);
    std::string promised = game.text("EquipCompareUI/otherEquip/power/fight");
    tap("EquipCompareUI/otherEquip/foot/actions/btnRight");
    EXPECT_EQ(promised, std::to_string(worn().power));
    // Level 5 needs 120 experience, so the 130 carried over give level 6 with 10 left. The
    // replaced piece goes back to the bag without its refinement.
    EXPECT_EQ(std::tuple(worn().step, worn().refinement_lv, worn().refinement_exp), std::tuple(2, 6, 10));
    EXPECT_GT(worn().power, before);
    const BagUnit* replaced = Bag::getItemByItemTId(sample::saddle);
    EXPECT_TRUE(replaced->refinement_lv == 0 && replaced->power < before);
}

TEST_F(LineEquipment, TheMaterialStaysScrolledUntilAnotherPlaceIsChosen) {
    const std::string page = "MountRefineUI/page:refine/", list = page + "right/tbList";
    start(saddleOf(1), std::vector<BagUnit>(42, saddleOf(1)));
    uiManager().openUI(Screen::MountRefineUI, {TYPE_ZQ, 1});
    game.run(0.5);
    // Finds the list again on every call and reads the offset of its inner container, so no
    // reference is kept while the window updates.
    auto place = [&] { return dynamic_cast<ScrollView&>(game.hand.find(list)).inner().getPositionY(); };
    float top = place();
    std::int64_t before = worn().itemId;
    game.hand.drag("1100,250", "1100,450");
    game.run(1.5);
    float scrolled = place();
    EXPECT_NE(scrolled, top);
    // Both actions change the bag while the list is scrolled, and the offset must survive each of
    // them.
    for (const char* button : {"btnLeft", "btnRight"}) {  // refines, wears
        tap(list);
        tap(std::string("EquipCompareUI/otherEquip/foot/actions/") + button, 1.5);
        EXPECT_EQ(place(), scrolled) << button;
    }
    // The pieces are all alike, so only the id proves that the swap took place. Without this check
    // the loop could pass although the taps had done nothing.
    EXPECT_NE(worn().itemId, before);
    tap(page + "bottom/equip2");
    tap(page + "bottom/equip1");
    EXPECT_EQ(place(), top);
}

TEST_F(LineEquipment, TheArrowPointsAtTheButtonOnlyIfThereIsMaterial) {
    // Material of step 1 can't be chosen for a worn piece of step 1, but it can for step 2. The
    // bag is emptied in each round because start() only adds to it.
    for (int wornStep : {1, 2}) {
        game.emptyBag();
        start(saddleOf(wornStep), {saddleOf(1)});
        Mount::openRefiningOf(conf::item_data().at(sample::saddle));
        game.run(0.5);
        auto& button = static_cast<Control&>(game.hand.find("MountRefineUI/page:refine/right/btnUpgrade"));
        EXPECT_EQ(GuideInterface::getGuideArrow(&button) != nullptr, wornStep == 2);
        uiManager().closeUI(Screen::MountRefineUI);
    }
}

// Creates its own game for each level, since the fixture fixes the level at 60. The worn pieces
// are removed so that the button for an empty place appears.
TEST(LineEquipmentAtLowLevels, AnEmptyPlaceLeadsToAnOpenDungeon) {
    for (auto [level, dungeons] : {std::pair(40, "DupUI"), {60, "DupMultiPlayerUI"}}) {
        ItemGame game(level);
        server::setUnits(game.player, BagType::RIDE_EQUIP, {});
        game.run(0.2);
        uiManager().openUI(Screen::MountRefineUI, {TYPE_ZQ, 1});
        game.run(0.5);
        game.hand.tap("MountRefineUI/page:refine/middle/noEquip/btnGo");
        game.run(0.5);
        EXPECT_TRUE(game.isOpen(dungeons)) << level;
    }
}

TEST_F(LineEquipment, MaterialDisappearsAtOnceOnASlowConnectionAndReturnsIfItIsRefused) {
    const std::string page = "MountRefineUI/page:refine/";
    start(saddleOf(3), {saddleOf(1), saddleOf(1)});
    uiManager().openUI(Screen::MountRefineUI, {TYPE_ZQ, 1});
    game.run(0.5);
    game.server.switches.slow = 10;
    // Called only to discard what was sent so far, so that the count below covers the two presses
    // alone.
    game.sent<CS_GROWTH_EQUIP_REFINE>();
    for (int press = 0; press < 2; ++press) tap(page + "right/btnUpgrade", 1.2);
    auto requests = game.sent<CS_GROWTH_EQUIP_REFINE>();
    ASSERT_EQ(requests.size(), 1u);
    // The reply is still on its way, yet the requested pieces have already left the list. The sum
    // holds whether one or both pieces were requested.
    EXPECT_EQ(game.itemsIn(page + "right/tbList").size() + requests[0].materials.size(), 2u);
    constexpr int textNotSaved = 50101061;
    // Delivers a refusal by hand, after which both pieces must be listed again.
    game.receive(SC_SYS_ERROR{textNotSaved});
    game.run(1.2);
    EXPECT_EQ(game.itemsIn(page + "right/tbList").size(), 2u);
}

TEST_F(LineEquipment, StepAndStrengthUseNoMoreMaterialThanNeeded) {
    const std::string step = "MountEquipUI/equipStep/", strength = "MountEquipUI/equipStrength/";
    std::vector<BagUnit> bag(8, saddleOf(1));
    bag.push_back(saddleOf(2));
    start(saddleOf(1), bag);
    uiManager().openUI(Screen::MountEquipUI, 0, sample::saddle);
    game.run(0.5);
    tap(step + "btnStepUp", 1.5);
    EXPECT_EQ(worn().step, 2);
    EXPECT_EQ(game.text(step + "equipInfoAfter/fight"), "?????");

    tap("MountEquipUI/funBtns/btn2");
    // Nothing is selected yet, so the press only brings up a message.
    tap(strength + "btnUp");
    EXPECT_TRUE(game.hasSaid(50146019));
    tap(strength + "material/selectedAll");
    EXPECT_EQ(game.text(strength + "layPg/lblStrengthExp"), "80/20");
    tap(strength + "btnUp", 1.5);
    EXPECT_EQ(worn().strength, 2);
    // Nine pieces went into the bag and the step used one. Two of the remaining eight are left, so
    // six were fed although everything had been selected.
    EXPECT_EQ(game.itemsIn(strength + "material").size(), 2u);
    EXPECT_FALSE(game.hand.find(strength + "btnUp").isVisible());
}

TEST_F(LineEquipment, ThePageUpdatesAfterARefusedStep) {
    const std::string button = "MountEquipUI/equipStep/btnStepUp";
    start(saddleOf(1), {saddleOf(2)});
    uiManager().openUI(Screen::MountEquipUI, MOUNT_EQUIP_PAN_STEP, sample::saddle);
    game.run(0.5);
    // The material of step 2 is allowed while the line is at 19 but not at 1, so
    // onCSMountEquipStep refuses the tap.
    server::setLineStep(game.player, TYPE_ZQ, 1);  // the open page learns of this only from the server's refusal
    tap(button, 0.5);
    EXPECT_EQ(worn().step, 1);
    EXPECT_FALSE(game.hand.find(button).isVisible());
}

TEST_F(LineEquipment, EveryPieceAndEveryRuneCanBeWonInADungeon) {
    std::set<int> won;
    for (const DupRow& dungeon : conf::duplicate().rows()) {
        for (int awardId : {dungeon.pass_award, dungeon.drop_award}) {
            for (const Award& award : conf::awardsOf(awardId)) won.insert(award.itemTId);
        }
    }
    // An item of neither kind passes at once. A rune or piece that is in no dungeon's pass or drop
    // award fails with its name.
    for (const ItemRow& item : conf::item_data().rows()) {
        bool isWanted = item.type == ITEM_RUNE || MountLogic::getFunTypeToEquipType(item.type);
        EXPECT_TRUE(!isWanted || won.contains(item.id)) << item.name;
    }
}
