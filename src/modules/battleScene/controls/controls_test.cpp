/*
 * Plays the battle controls in a simulated game. Touches, server messages and player values go in;
 * the tests then look at widgets, spoken texts, sent messages and the hero's position. Each test
 * that needs a game makes its own TestHud and lets time pass with run() or until(), because
 * movement, timers and values from the server take effect later. Touches go through `game.hand`,
 * or through input() with `thumb` where a second finger or a long hold is needed.
 */
#include "app/Boot.h"
#include "config/MonsterRow.h"
#include "config/SkillRow.h"
#include "core/scene/MainScene.h"
#include "core/ui/Badges.h"
#include "core/ui/ListView.h"
#include "modules/battleScene/TestHud.h"
#include "modules/battleScene/controls/HaloSelector.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/PlayerState.h"
#include "modules/master/SkillBook.h"
#include "modules/master/SkillServer.h"
#include "modules/onHook/OnHook.h"
#include "platform/engine/Input.h"

static constexpr int thumb = 7;  // the id of a second finger; `hand` uses another one
static const std::string skills = "bottomright/skill/";

TEST(Controls, OneFingerMovesWhileAnotherAttacks) {
    TestHud game;
    game.spawn(1201, {160, 0});
    Vec2 start = game.here();
    input().began(thumb, {160, 160});
    input().moved(thumb, {220, 160});
    game.run(0.3);
    // A push straight to the right must move the hero along x, with almost no drift in y.
    EXPECT_GT(game.here().x, start.x + 20);
    EXPECT_NEAR(game.here().y, start.y, 10);

    // The thumb is still down here, so both fingers are in use at once.
    game.press(skills + "skill2");
    ASSERT_TRUE(game.until([&] { return game.shows(skills + "skill2/cdTxt"); }, 2));
    // The countdown rounds up, so a cooldown of 6 seconds that has just begun reads "6".
    EXPECT_EQ(game.read(skills + "skill2/cdTxt"), "6");
    game.press(skills + "skill2");
    EXPECT_EQ(game.said().back(), "技能冷却中");

    Vec2 attackPlace = game.here();
    // The same touch crosses to the other side of its start, and the hero must turn round without
    // the thumb being lifted.
    input().moved(thumb, {100, 160});
    EXPECT_TRUE(game.until([&] { return game.here().x < attackPlace.x - 40; }, 3));
    input().ended(thumb, {100, 160});
    ASSERT_TRUE(game.untilIdle(1));
    EXPECT_FALSE(master().state().virtualRockerWorking);
}

TEST(Controls, TheSticksBaseFollowsTheFingerWithinItsBox) {
    TestHud game;
    auto offsetFromRest = [&](const char* part) {
        return game.node<DisplayObject>(std::string("virtualRocker/") + part).getPosition() - Vec2{100, 100};
    };
    input().began(thumb, {160, 160});
    // Offsets count from the touch at {160, 160}. The knob stays within 65 of the base, and the
    // base follows a finger that goes further: at 200 it moves to 135. At 300 it stops at its
    // limit of 180, with the knob at 245. Back at 180, the finger is within reach and the base
    // stays. At 140 downwards the base stops at -50 and the knob at -115. The cases build on each
    // other, so their order matters.
    struct {
        Vec2 finger, base, knob;
    } cases[] = {{{170, 165}, {0, 0}, {0, 0}},  // the finger hardly moves
                 {{360, 160}, {135, 0}, {200, 0}},
                 {{460, 160}, {180, 0}, {245, 0}},
                 {{340, 160}, {180, 0}, {180, 0}},
                 {{340, 20}, {180, -50}, {180, -115}}};
    for (auto [finger, base, knob] : cases) {
        input().moved(thumb, finger);
        EXPECT_LT((offsetFromRest("bg") - base).length() + (offsetFromRest("dot") - knob).length(), 0.1) << finger.x;
        game.run(0.04);
    }
    input().cancelAll();
    EXPECT_EQ(offsetFromRest("bg"), Vec2{});
    EXPECT_FALSE(master().state().virtualRockerWorking);
}

TEST(Controls, ThePlayerStopsWhenTheProgramGoesToTheBackground) {
    TestHud game;
    input().began(thumb, {160, 160});
    input().moved(thumb, {220, 160});
    game.run(0.3);
    // The thumb isn't lifted in this test, so the event alone has to stop the hero.
    eventBus().dispatch(Event::EnterBackground{});
    EXPECT_FALSE(master().state().virtualRockerWorking);
    EXPECT_TRUE(game.untilIdle(1));
}

TEST(Controls, NearTheStickATapWalksAndADragSteers) {
    TestHud game;
    Vec2 start = game.here();
    // A short touch is an order to walk to that place, here to the left of the hero.
    game.hand.tap("400,280");
    game.untilIdle();
    EXPECT_LT(game.here().x, start.x - 100);

    start = game.here();
    // This one starts in the same part of the screen but moves to the right, so it has to act as
    // the stick.
    game.hand.drag("300,200", "420,200", 1);
    game.untilIdle();
    EXPECT_GT(game.here().x, start.x + 30);

    // With another screen open, the touch that starts the stick in the tests above must have no
    // effect on it.
    uiManager().openUI("ShopUI", {});
    input().began(thumb, {160, 160});
    EXPECT_FALSE(master().state().virtualRockerWorking);
}

TEST(Controls, ACooldownShowsTheLongerOfItsTwoTimes) {
    TestHud game;
    SkillBook& book = master().skills();
    int skill = book.skillPosList.at(SKILL_POS_2);  // cooldown: 6 seconds, its group's: 1
    // 3 of 6 seconds gives 0.5. In the second case the group is longer: 0.75 of 1 second. The
    // third is a tie, where the skill's own time counts: 0.6 of 6 is 0.1.
    struct {
        double own, group, share;
    } cases[] = {{3, 0.5, 0.5}, {0.3, 0.75, 0.75}, {0.6, 0.6, 0.1}, {0, 0, 0}};
    for (auto [own, group, share] : cases) {
        book.skillList[skill].cd = own;
        // Key 1 is the group of this skill. With another key the second case would give 0.3 / 6 =
        // 0.05.
        book.skillPublicCdList[1] = group;
        EXPECT_NEAR(coolDownOf(skill).share, share, 1e-6);
    }
    // An id that the player doesn't have gives an empty CoolDown instead of an error.
    EXPECT_EQ(coolDownOf(987654).share, 0);
}

TEST(Controls, AnEmptyPlaceIsLockedAndAnUnknownSkillIsIgnored) {
    TestHud game;
    // The list brings nothing but an unknown id, so the third position stays empty.
    game.receive(SC_PLAYER_SKILL_LIST{{{.skillId = 987654, .skillLevel = 1}}});
    EXPECT_TRUE(game.shows(skills + "skill3/skilllock"));
    game.press(skills + "skill3");
    // Compares the whole list: the tap speaks once, and the unknown skill must not have caused a
    // message before.
    EXPECT_EQ(game.said(), list<std::string>("尚未学会该技能"));
}

TEST(Controls, ATapTakesTheNextHaloAndASlideChoosesOne) {
    // {30, 40} is exactly 50 from the centre and selects nothing, while 51 is enough. There's no
    // halo to the right, and the diagonal between up and left counts as up.
    const std::pair<Vec2, int> sectors[] = {
        {{30, 40}, 0}, {{0, 51}, SKILL_POS_ROMO_1},  {{-51, 0}, SKILL_POS_ROMO_2}, {{0, -51}, SKILL_POS_ROMO_3},
        {{51, 0}, 0},  {{-60, 60}, SKILL_POS_ROMO_1}};
    for (auto [way, position] : sectors) EXPECT_EQ(HaloSelector::sectorOf(way), position);

    TestHud game;
    game.server.switches.silent = true;
    // The first and the third halo are learnt, the second isn't. The tap further down must
    // therefore skip from 2001 to 2003.
    for (int halo : {2001, 2003}) game.receive(SC_PLAYER_UPDATE_SKILL{halo, 1, 0});
    game.receive(SC_PLAYER_HALO_SKILL{2001});
    // Takes out what was sent so far, so that the next comparison sees the tap's message alone.
    game.sent<CS_PLAYER_HALO_SKILL>();
    game.press(skills + "skillromo");
    EXPECT_EQ(game.sent<CS_PLAYER_HALO_SKILL>(), list(CS_PLAYER_HALO_SKILL{2003}));

    auto slide = [&](Vec2 way) {
        game.run(0.3);
        Vec2 button = game.hand.place("BattleUI/" + skills + "skillromo");
        input().began(thumb, button);
        // Long enough for the hold to open the selector, which takes the place of the skill
        // buttons.
        game.run(0.6);
        EXPECT_TRUE(game.shows("bottomright/romo") && !game.shows(skills + "skill1"));
        input().moved(thumb, button + way);
        input().ended(thumb, button + way);
        game.run(0.3);
        EXPECT_TRUE(!game.shows("bottomright/romo") && game.shows(skills + "skill1"));
    };
    // A slide far beyond the selector still counts by its direction. The left halo isn't learnt,
    // so the player is told so, and the selector closes all the same.
    slide({-600, 0});
    EXPECT_EQ(game.said().back(), "尚未学会玄冰心诀");
    // Down is the third halo, which is learnt.
    slide({0, -90});
    EXPECT_EQ(game.sent<CS_PLAYER_HALO_SKILL>(), list(CS_PLAYER_HALO_SKILL{2003}));
}

TEST(Controls, AngerShowsItsButtonAndAutoFightItsState) {
    TestHud game(20);
    game.goToTheWild();
    // The button's conditions are met one after the other: 499 is one short, 500 is enough but the
    // skill is missing, and then the skill is learnt.
    game.player.set(UPDATE_ANGER, 499);
    game.run(2);
    EXPECT_FALSE(game.shows(skills + "skillxinfa"));
    game.player.set(UPDATE_ANGER, 500);
    game.run(2);
    EXPECT_FALSE(game.shows(skills + "skillxinfa"));  // the anger skill isn't learnt yet
    server::raiseSkill(game.player, BattleDefine::ICE_SKY_SKILL_ID);
    game.run(2);
    EXPECT_TRUE(game.shows(skills + "skillxinfa"));

    game.run(12);  // the new skill is presented, and the main quest goes on
    // The press below toggles auto-fight, so it has to be off before.
    onHook().stopOnHook();
    game.goToTheWild();
    ActorId hare = game.spawn(1001, {150, 0});
    game.press(skills + "hook");
    ASSERT_TRUE(game.until([&] { return !game.isThere(hare); }));
    // Auto-fight stays on after its target is gone, and both signs of it must still be visible.
    EXPECT_TRUE(game.shows(skills + "hook/hooking") && game.shows("overlay/behaviorEffect34205"));
    game.press(skills + "hook");
    EXPECT_FALSE(onHook().getIsAutoBattle() || game.shows(skills + "hook/hooking"));

    game.goTo(TestHud::village, {1500, 910});  // the square is safe: auto-fight walks to the nearest hares
    game.press(skills + "hook");
    Vec2 start = *sceneProxy().getPlayerPosition();
    // Waits until the hero has really set off, or the stop below would prove nothing.
    auto isUnderWay = [&] { return (*sceneProxy().getPlayerPosition() - start).length() > 50; };
    ASSERT_TRUE(game.until(isUnderWay));
    game.press(skills + "hook");
    Vec2 stopped = *sceneProxy().getPlayerPosition();
    game.run(2);
    // Stopping must also end the walk to the hares. Less than 50 leaves room for the last step.
    EXPECT_LT((*sceneProxy().getPlayerPosition() - stopped).length(), 50);
}

// Auto-fight may cast the skill while the player's finger is on its button.
TEST(Controls, ASkillsHelpBubbleNeverOutlivesItsButton) {
    TestHud game(60);
    server::raiseSkill(game.player, BattleDefine::ICE_SKY_SKILL_ID);
    auto isHelpShown = [] { return mainScene().messageLayer().getChild("InfoTipsUI2") != nullptr; };
    auto isReady = [&] { return game.shows(skills + "skillxinfa"); };
    game.run(12);  // the new skill is presented
    // 0.2 seconds is shorter than the hold, so the button goes while the wait is pending. After
    // 1.0 the bubble is already open when the button goes.
    for (double secondsHeld : {0.2, 1.0}) {
        game.player.set(UPDATE_ANGER, BattleDefine::ICE_SKY_FULL_ANGER);
        ASSERT_TRUE(game.until(isReady, 5));
        Vec2 button = game.hand.place("BattleUI/" + skills + "skillxinfa");
        input().began(thumb, button);
        game.run(secondsHeld);
        EXPECT_EQ(isHelpShown(), secondsHeld == 1.0);
        // Using up the anger hides the button while the finger is still on it.
        game.player.set(UPDATE_ANGER, 0);
        ASSERT_TRUE(game.until([&] { return !isReady(); }, 5));
        input().ended(thumb, button);
        // Leaves enough time for a forgotten wait to open its bubble late.
        game.run(1);
        EXPECT_FALSE(isHelpShown());
    }
}

TEST(Controls, TheGetStrongerButtonListsWhatCanBeImprovedAndLeadsThere) {
    bool canImprove = true;  // the badge reads it until the game ends
    TestHud game;
    // Removes the game's own checks, so the menu has exactly the one row added here.
    hud().stronger.clear();
    badges().add("improve", [&] { return canImprove; });
    hud().addStronger(StrongerCheck::equipStep, "improve");
    badges().refresh("improve");
    // SpecialButtons updates the button 0.1 seconds after a badge changes, so the test has to wait
    // longer than that.
    game.run(0.2);
    game.press(skills + "strongerguide");
    auto& row = dynamic_cast<Button&>(*dynamic_cast<ListView&>(game.hand.find("panel/guideList")).getItem(1));
    EXPECT_EQ(row.label()->getString(), "装备升阶");
    // The list has one row, so a tap on the list hits it.
    game.hand.tap("panel/guideList");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::StrongerGuideUI));
    game.press(skills + "strongerguide");
    BattleUIInterface::switchButton(HudCorner::functions, Motion::animated);
    game.run(0.2);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::StrongerGuideUI)) << "beside a button that has gone";
    // Brings the skill side back. Otherwise the switch, not the badge, could be the reason that
    // the button is hidden at the end.
    BattleUIInterface::switchButton(HudCorner::skills, Motion::none);
    canImprove = false;
    badges().refresh("improve");
    game.run(0.2);
    EXPECT_FALSE(game.shows(skills + "strongerguide"));
}

TEST(Controls, TheRowsOfTheGetStrongerMenuDontMoveUnderTheFinger) {
    bool canStepUp = true;  // the badge reads it until the game ends
    TestHud game;
    hud().stronger.clear();
    badges().add("earlier", [&] { return canStepUp; });
    badges().add("later", [] { return true; });
    // This check comes first in the menu. If its row were removed, the one below would move up.
    hud().addStronger(StrongerCheck::equipStep, "earlier");
    hud().addStronger(StrongerCheck::rune, "later");
    badges().refresh("earlier"), badges().refresh("later");
    game.run(0.2);
    game.press(skills + "strongerguide");
    auto places = [&] {
        std::map<std::string, float> places;
        for (const Ref<DisplayObject>& row : dynamic_cast<ListView&>(game.hand.find("panel/guideList")).getItems()) {
            // Entries that are done stay in the list as hidden rows, so visible ones alone are
            // compared.
            if (row->isVisible()) places[dynamic_cast<Button&>(*row).label()->getString()] = row->getPositionY();
        }
        return places;
    };
    auto before = places();
    ASSERT_EQ(before.size(), 2u);
    canStepUp = false;
    badges().refresh("earlier");
    game.run(0.2);
    // What remains must be the other row at its old height.
    before.erase("装备升阶");
    EXPECT_EQ(places(), before);
}

TEST(Controls, AWarSkillSaysWhatItLacks) {
    TestHud game;
    // Opened directly with a map type, so the test needs no battlefield.
    uiManager().openUI(Screen::WarSkillUI, BattleDefine::MAP_TYPE_CROSS_MUL_PVP);
    // Taps the first skill and returns the latest text. The three expected texts follow the order
    // of the checks in useSkill().
    auto refusal = [&] {
        game.hand.tap("WarSkillUI/skillItem1");
        return game.said().back();
    };
    EXPECT_EQ(refusal(), "尚未获得该战场技能");
    for (HudCorner shown : {HudCorner::functions, HudCorner::skills}) {
        BattleUIInterface::switchButton(shown, Motion::none);
        EXPECT_EQ(game.hand.find("WarSkillUI/skillItem1").isShown(), shown == HudCorner::skills)
            << "it would cover a function button";
    }
    game.player.set(UPDATE_ITTO, 60);
    game.run(0.6);
    game.receive(SC_PLAYER_UPDATE_SKILL_BUFF{9000, 1});
    // 60 of 100 energy leaves 40 percent covered. It's read before any time passes, because the
    // cover starts to shrink at once, by about 4 percent a second.
    EXPECT_NEAR(dynamic_cast<Progress&>(game.hand.find("WarSkillUI/skillItem1/cd")).getPercent(), 40, 0.1);
    EXPECT_EQ(refusal(), "战意不足");
    game.player.set(UPDATE_ITTO, 100);
    game.run(0.6);
    // Nothing is missing now, so the skill glows, and the one thing left to refuse is the absent
    // target.
    EXPECT_TRUE(game.hand.find("WarSkillUI/skillItem1/effectAni").isShown());
    EXPECT_EQ(refusal(), "请先选择目标");
}

TEST(Controls, AWarSkillAttacksAtEachTapWhileThereIsEnergy) {
    constexpr int tower = 2510201;
    TestHud game(60);
    uiManager().openUI(Screen::WarSkillUI, BattleDefine::MAP_TYPE_CROSS_MUL_PVP);
    // Enough for exactly two uses at 100 each.
    game.player.set(UPDATE_ITTO, 200);
    game.receive(SC_PLAYER_UPDATE_SKILL_BUFF{9000, 1});
    game.goTo(TestHud::village, TestHud::square);
    sceneProxy().setPlayerTargetId(game.spawn(tower, {100, 0}));
    game.run(0.6);
    for (int taps = 0; taps < 2; ++taps) {
        game.hand.tap("WarSkillUI/skillItem1");
        // A pause between the taps, so that the second is a use of its own.
        game.run(0.3);
    }
    game.run(0.5);  // a normal attack between the taps may not have ended yet
    // 0 proves that both taps were paid for; a lost one would leave 100.
    EXPECT_EQ(game.player.data.itto, 0);
}

TEST(Controls, ABattlefieldsSkillHitsTheTargetAtFullRange) {
    constexpr int tower = 2510201, chariotsStones = 2511101, chariotsTowerBreaker = 2511102;
    TestHud game(60);
    for (int skillId : {9000, 9002, 9003, chariotsStones, chariotsTowerBreaker}) {
        const SkillRow& skill = conf::skill().at(skillId);
        game.receive(SC_PLAYER_UPDATE_SKILL_BUFF{skillId, 1});
        game.goTo(TestHud::village, TestHud::square);
        // The range in grid cells, turned into length, plus the size of the tower, less 1: the
        // target stands just inside the reach.
        float farthest = float(skill.dis * BattleDefine::GRID_LENGTH + conf::monster().at(tower).volume - 1);
        ActorId enemy = game.spawn(tower, {farthest, 0});
        sceneProxy().setPlayerTargetId(enemy);
        // Discards earlier messages, so that attacks[0] belongs to the skill used next.
        game.sent<CS_BATTLE_USESKILL>();
        sceneProxy().useSkill(skillId);
        game.run(0.1);
        auto attacks = game.sent<CS_BATTLE_USESKILL>();
        // Stops here if nothing was sent, as the next line reads the first element.
        ASSERT_FALSE(attacks.empty()) << skill.name;
        EXPECT_EQ(attacks[0].targets, list(enemy)) << skill.name;
        // The next round spawns its own tower, and this one must not be hit instead.
        game.monster(enemy)->remove();
        game.untilIdle(2);
    }
}
