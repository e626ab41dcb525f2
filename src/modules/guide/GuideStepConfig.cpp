/*
 * Holds the table of all guides: for each guide a list of steps, each with a text, a side and an
 * action that runs when the step is taken. The actions are put together from small functions that
 * store the step in guideInfo(), signal the screens, ask for a window or release the main quest. A
 * screen offers its steps by number, and storedStepBefore() tells which stored value makes a step
 * due. So the number that an action stores has to fit the position of the following step in its
 * list.
 */
#include "modules/guide/GuideStepConfig.h"

#include "core/scene/MainScene.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillBook.h"
#include "modules/master/ui/PlayerSigns.h"
#include "modules/playHall/PlayHall.h"
#include "protocol/PlayerProtocol.h"

#include <map>

namespace GuideStepConfig {

using namespace GUIDE_ID;
using enum GUIDE_ARROW_DIR;
using StepAction = Call<void()>;

constexpr int GUIDE_ONHOOK_TIME = 5, GUIDE_XINFA_SKILL_GET_TIME = 3;
constexpr int rageSkill = 5;

// ---- the actions of steps

template <class... StepActions> static StepAction all(StepActions... actions) {
    // The actions are copied, because the returned action outlives this call. The fold over the
    // comma runs them from left to right, and the table relies on that: all(ends, resumes) clears
    // the guide before the quest hears that it may continue.
    return [=] { (actions(), ...); };
}

static StepAction sets(int guideId, int stepIdx) {
    return [=] { guideInfo().setCurGuideStep(guideId, stepIdx); };
}

static void resumes() { GuideInterface::continueRunTask(); }

// A step is taken when the finger goes down. If the quest opened a window at once, the button's click would be lost.
static void resumesOnRelease() {
    // Looks again every 0.1 seconds until no finger is on the screen.
    if (!mainScene().checkTouchIdNil()) mainScene().delayCall(resumesOnRelease, 0.1f);
    else resumes();
}

// No step is left, but the guide stays the current one.
static StepAction closes(int guideId) { return sets(guideId, -1); }

// Ends the guide, but doesn't tell the quests to continue: resumes() does that.
static void ends() {
    guideInfo().setCurGuideStep();
    guideInfo().setGuide(false);
}
static void signals() { eventBus().dispatch(Event::UIGuideMsg{}); }
// The step is stored before the signal, so a screen that answers UIGuideMsg with guide::showStep()
// already finds the next step due. Steps with plain sets() send no signal, and their next arrow
// appears when a screen offers it for another reason.
static StepAction movesTo(int guideId, int stepIdx) { return all(sets(guideId, stepIdx), signals); }

static StepAction wantsWindow(int guideId) {
    return [guideId] { eventBus().dispatch(Event::GuideWantsWindow{guideId}); };
}

static StepAction logsJumpTip(int times) {
    return [times] { GuideInterface::setGuideLog(GUIDE_JUMP_TIPS, times); };
}

static void pointAtMounts() {
    BattleUIInterface::switchButton(HudCorner::functions, Motion::animated);
    eventBus().dispatch(Event::MainUIGuideMsg{MOUNT_GUIDE1});
}

// The window opens automatically, so a message says why.
static void openMounts() {
    constexpr int textReinsForTheMount = 50131011;
    say(textReinsForTheMount);
    // wantsWindow() only builds the action; the second pair of parentheses runs it.
    wantsWindow(MOUNT_GUIDE2)();
}

static void showFirstHalo() { showSkillUnlock(getSkillIdWithPos(SKILL_POS_ROMO_1, int(master().attributes().sex))); }

static void leaveHall() { uiManager().closeSilently(Screen::PlayHallUI); }

static void lightUpRage() {
    constexpr int rageLight = 71045;
    Panel* main = uiManager().getOpenedUI(Screen::BattleUI);
    auto head = main ? main->find<Control>("topleft/char") : nullptr;
    // Without the main screen there is nothing to light up, and the stored step stays as it was.
    if (!head) return;
    auto point = [head] {
        // Step 1 is stored here and not in the table, because it counts as taken only when the
        // effect calls back. The arrow of step 2 follows at once.
        guideInfo().setCurGuideStep(XINFA_SKILL_GUIDE, 1);
        GuideInterface::doGuide(head, XINFA_SKILL_GUIDE, 2, {.offsetData = {-60, 0}});
    };
    createAutoreleaseEffect(*head, rageLight, "xpEffect", Loop::no, point)->setPosition(190, 30);
}

// ---- the guides

static GuideStep atOnce(StepAction action) { return {.callBack = std::move(action)}; }

static GuideStep dark(int text, GUIDE_ARROW_DIR side, StepAction action) {
    return {.guideStr = text, .arrowDir = side, .callBack = std::move(action), .blackGuide = true};
}

// The step comes in by value, so the countdown is set on a copy and a shared step such as
// closeWindow would stay unchanged.
static GuideStep counting(int seconds, GuideStep step) {
    step.countdown = seconds;
    return step;
}

using Guides = std::map<int, std::vector<GuideStep>>;

// Most texts are in guide/content/texts.txt.
static Guides allGuides() {
    // The last step of several guides. The finger goes down on the button that closes the window,
    // so the quest may continue only after the release has closed it.
    const GuideStep closeWindow{70836, LEFT, all(ends, resumesOnRelease)};
    const GuideStep enterDungeon{70856, RIGHT, ends};
    Guides guides;

    guides[MOUNT_GAIN_GUIDE] = {atOnce([] { uiManager().openUI(Screen::GuideRideUI); })};
    // A list starts with step 1. Touching its arrow stores 1, which makes step 2 due; that one
    // stores 2 and signals, so the window can show closeWindow as step 3.
    guides[MOUNT_GUIDE1] = {
        {70838, LEFT, all(pointAtMounts, sets(MOUNT_GUIDE1, 1))},
        {70839, LEFT, movesTo(MOUNT_GUIDE1, 2)},
        closeWindow,
    };
    // Step 1 is stored before the window is asked for. In the other order, a window that opens at
    // once would not find step 2 due.
    guides[MOUNT_GUIDE2] = {
        atOnce(all(sets(MOUNT_GUIDE2, 1), openMounts)),
        {70839, LEFT, sets(MOUNT_GUIDE2, 2)},
        closeWindow,
    };
    guides[MOUNT_EQUIP_STEP_GUIDE] = {{89330, LEFT}, {89331, LEFT}};
    guides[MOUNT_EQUIP_REFINE_GUIDE] = {{89337, LEFT}};
    // Steps 2 to 4 have the same text and can sit on one button. Each touch stores the next number
    // and signals, so the button gets its arrow again until 4 is stored and closeWindow is due.
    guides[FORGE_GUIDE] = {
        {70810, LEFT, sets(FORGE_GUIDE, 1)},
        {70811, LEFT, movesTo(FORGE_GUIDE, 2)},
        {70811, LEFT, movesTo(FORGE_GUIDE, 3)},
        {70811, LEFT, movesTo(FORGE_GUIDE, 4)},
        closeWindow,
    };
    // The last step stores -1 instead of ending the guide. No step of the list is due at -1, so no
    // further arrow appears, but the guide's number remains.
    guides[RUNE_GUIDE] = {
        {111102, LEFT, sets(RUNE_GUIDE, 1)},
        {111104, RIGHT, movesTo(RUNE_GUIDE, 2)},
        {111103, LEFT, sets(RUNE_GUIDE, 3)},
        {111105, LEFT, closes(RUNE_GUIDE)},
    };

    guides[ONHOOK_GUIDE] = {counting(GUIDE_ONHOOK_TIME, {70860, LEFT, ends})};
    guides[XINFA_SKILL_GET_GUIDE] = {
        atOnce(all([] { GuideInterface::showSkillGainUI(rageSkill); }, sets(XINFA_SKILL_GET_GUIDE, 2))),
        atOnce(all(closes(XINFA_SKILL_GET_GUIDE), resumes)),
    };
    // Step 1 has no arrow: lightUpRage() plays an effect and shows step 2 itself. In the first
    // chapters that arrow presses its widget after 3 seconds, and the stored 2 makes step 3 due.
    guides[XINFA_SKILL_GUIDE] = {
        atOnce(lightUpRage),
        counting(GUIDE_XINFA_SKILL_GET_TIME, {120500, RIGHT, sets(XINFA_SKILL_GUIDE, 2)}),
        {70870, LEFT, closes(XINFA_SKILL_GUIDE)},
    };
    // The JUMP_FLASH guides appear during a fight. They don't set the step, as the story may be at another guide.
    guides[JUMP_FLASH_LOSS_GUIDE] = {counting(GUIDE_XINFA_SKILL_GET_TIME, {132072, LEFT})};
    // The log gets 1 after the first hint and 2 after the second, so it tells how many were taken.
    guides[JUMP_FLASH_TIPS_GUIDE] = {{132070, LEFT, logsJumpTip(1)}, {132071, LEFT, logsJumpTip(2)}};
    guides[LUOMO_GUIDE] = {
        atOnce(all(sets(LUOMO_GUIDE, 1), wantsWindow(LUOMO_GUIDE))),
        {100871, LEFT, movesTo(LUOMO_GUIDE, 2)},
        {70836, LEFT, all(closes(LUOMO_GUIDE), showFirstHalo)},
    };
    guides[LUOMO_SKILL_GUIDE] = {{89204, LEFT}};

    guides[DUP_ADVANCE_GUIDE] = {
        {70855, LEFT, sets(DUP_ADVANCE_GUIDE, 1)},
        {70856, RIGHT, sets(DUP_ADVANCE_GUIDE, 2)},
        {70856, LEFT, ends},
    };
    // With 1 stored before the request, enterDungeon is due as step 2 when the window appears. Its
    // touch ends the guide without sending MainQuestGoesOn.
    guides[DUP_EXP_GUIDE] = {atOnce(all(sets(DUP_EXP_GUIDE, 1), wantsWindow(DUP_EXP_GUIDE))), enterDungeon};
    guides[DUP_STRESS_GUIDE] = {atOnce(all(sets(DUP_STRESS_GUIDE, 1), wantsWindow(DUP_STRESS_GUIDE))), enterDungeon};
    // After the first arrow come dark masks, which a touch at any place ends. Each one but the
    // last signals, so the next mask can follow directly.
    guides[GUIDE_ID::BOSS_HALL] = {
        {101003, LEFT, sets(GUIDE_ID::BOSS_HALL, 1)},        dark(132088, LEFT, movesTo(GUIDE_ID::BOSS_HALL, 2)),
        dark(132089, LEFT, movesTo(GUIDE_ID::BOSS_HALL, 3)), dark(132091, RIGHT, movesTo(GUIDE_ID::BOSS_HALL, 4)),
        dark(132090, LEFT, closes(GUIDE_ID::BOSS_HALL)),
    };
    // The last step needs no touch of its own: it closes the hall, clears the guide and then lets
    // the quest continue, in this order.
    guides[PLAYHALL_GUIDE] = {
        {70801, LEFT, sets(PLAYHALL_GUIDE, 1)},
        {70802, RIGHT, sets(PLAYHALL_GUIDE, 2)},
        {70856, LEFT, sets(PLAYHALL_GUIDE, 3)},
        atOnce(all(leaveHall, ends, resumes)),
    };

    guides[MAIN_TASK_GUIDE] = {{89306, RIGHT}};
    guides[SWORDPOOL_TASK_GUIDE] = {{86701, RIGHT}, {86703, LEFT}};
    guides[SWORDPOOL_GUIDE] = {
        {70850, RIGHT, sets(SWORDPOOL_GUIDE, 1)},
        {70851, LEFT, movesTo(SWORDPOOL_GUIDE, 2)},
        {70852, LEFT, ends},
    };
    guides[TREASURE_GUIDE] = {{100218, RIGHT}};
    guides[EXPLORATION_GUIDE] = {{100763, LEFT}};
    guides[EXPLORATION_GUIDE2] = {{132420, LEFT}, {132421, LEFT}};
    guides[EXPLORATION_GUIDE3] = {{132421, LEFT}};
    // This guide stores no step and releases the quest as soon as the window is requested.
    // FIRST_RECHARGE_GUIDE2 keeps the quest waiting until its second step is taken.
    guides[FIRST_RECHARGE_GUIDE] = {atOnce(all(wantsWindow(FIRST_RECHARGE_GUIDE), resumes))};
    guides[FIRST_RECHARGE_GUIDE2] = {
        atOnce(all(sets(FIRST_RECHARGE_GUIDE2, 1), wantsWindow(FIRST_RECHARGE_GUIDE2))),
        atOnce(all(sets(FIRST_RECHARGE_GUIDE2, 2), resumes)),
    };

    guides[GUILD_GUIDE] = {{70845, LEFT, sets(GUILD_GUIDE, 1)}, {70846, LEFT, movesTo(GUILD_GUIDE, 2)}, closeWindow};
    // The numbers here are one higher than in most guides: step 1 stores 2, which is the value at
    // which step 2 is due. storedStepBefore() has to name each guide that counts like this.
    guides[GUILD_INFO_GUIDE] = {
        dark(132412, LEFT, movesTo(GUILD_INFO_GUIDE, 2)),
        dark(132413, RIGHT, movesTo(GUILD_INFO_GUIDE, 3)),
        dark(132414, RIGHT, closes(GUILD_INFO_GUIDE)),
    };
    guides[GUIDE_ID::CAMP_JOIN] = {atOnce(all(sets(GUIDE_ID::CAMP_JOIN, 1), wantsWindow(GUIDE_ID::CAMP_JOIN)))};
    // Counts like GUILD_INFO_GUIDE: step 1 has no arrow and stores 2, the number of the step that
    // follows.
    guides[UNION_BATTLE_GUIDE] = {
        atOnce(sets(UNION_BATTLE_GUIDE, 2)),
        {135054, RIGHT, sets(UNION_BATTLE_GUIDE, 3)},
        {135055, LEFT, closes(UNION_BATTLE_GUIDE)},
    };
    return guides;
}

const GuideStep* getGuideStepCfg(int guideId, int stepIdx) {
    auto* steps = findIn(kept<Guides>(allGuides), guideId);
    // The lower bound is checked before the cast, because 0 would become the index -1, a huge
    // unsigned number.
    if (!steps || stepIdx < 1 || stepIdx > std::ssize(*steps)) return nullptr;
    return &(*steps)[std::size_t(stepIdx - 1)];
}

// Most guides store the last step taken, but these two the next one.
int storedStepBefore(int guideId, int stepIdx) {
    // FORGE_GUIDE shows step 3 while 2 is stored, but GUILD_INFO_GUIDE shows step 2 while 2 is
    // stored.
    return guideId == GUILD_INFO_GUIDE || guideId == UNION_BATTLE_GUIDE ? stepIdx : stepIdx - 1;
}

}
