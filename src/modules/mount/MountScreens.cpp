/*
 * Registers the windows, result screens and tips of the growth lines, and opens result screens
 * when a line rises or a new piece of equipment arrives. Each screen is added to the UI manager
 * with its layout, its options and a set of parameters. Some are also given to the pop-up queue,
 * the HUD or the guide. A rise isn't shown at once: onMountUIStepChange collects the rises of a
 * line for a moment, then celebrateRise opens one screen for them together.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/scene/MainScene.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/Hud.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Bag.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/popups/MountLuckTipsUI.h"
#include "modules/mount/popups/MountNoticeUI.h"
#include "modules/mount/popups/MountPropertyUI.h"
#include "modules/mount/popups/MountSkillUI.h"
#include "modules/mount/popups/MountUsePillUI.h"
#include "modules/mount/popups/PillTips.h"
#include "modules/mount/results/EquipStepUpResultUI.h"
#include "modules/mount/results/MountStepUpResultUI.h"
#include "modules/mount/results/MountUpResultUI.h"
#include "modules/mount/ui/MountUI.h"

// Rises that still wait for their result screen. The map holds one entry per line, and an entry
// also means that a delayed call for that line is under way.
struct MountRises : NewAtLogin {
    std::map<MountType, Event::MountUIStepChange> uncelebrated;
};

static void celebrateRise(MountType line) {
    auto& rises = kept<MountRises>().uncelebrated;
    // The entry is taken out before the screen opens, so the next rise of this line starts a new
    // burst with its own delay. If there is no entry, the handle is empty and nothing opens.
    auto rise = rises.extract(line);
    if (rise) uiManager().openUI(Screen::MountStepUpResultUI, rise.mapped());
}

// If the line's page is open, the page shows the new step itself. Stars within a moment share a result screen.
static void onMountUIStepChange(const Event::MountUIStepChange& rise) {
    constexpr float secondsOfABurst = 0.3f;
    if (mountInfo().funType == rise.funType) return;
    // try_emplace leaves an existing entry untouched, so the first event of a burst stays and
    // supplies the state before the rise.
    auto [known, isFirst] = kept<MountRises>().uncelebrated.try_emplace(rise.funType, rise);
    if (isFirst) {
        // The line is captured by value, because the event is gone when the call runs. Later rises
        // don't extend the delay: it counts from the first one.
        mainScene().delayCall([line = rise.funType] { celebrateRise(line); }, secondsOfABurst);
        return;
    }
    // Just the values after the rise are replaced. If a line goes from step 31 to 32 and at once
    // to 33, the screen shows a single rise from 31 to 33.
    known->second.step = rise.step;
    known->second.curPower = rise.curPower;
    known->second.curProperty = rise.curProperty;
}

static void onNewPiece(const Event::ShowMountEquipStepLvUpUI& piece) {
    // `steppedUp` stays empty, which tells the screen that this is a new piece and not one whose
    // step was raised.
    uiManager().openUI(Screen::EquipStepUPResultUI, {.unit = piece.data});
}

static void addResults(UIManager& screens) {
    // Both lists have the same eight keys, so each attribute has a value on either side; key 21,
    // for example, goes from 306 to 320. Two screens below share them, so a change here affects
    // both.
    const LineAttributes before = {{21, 306}, {22, 153}, {25, 3060}, {23, 51}, {24, 51}, {26, 51}, {27, 51}, {36, 150}};
    const LineAttributes after = {{21, 320}, {22, 160}, {25, 3200}, {23, 53}, {24, 53}, {26, 53}, {27, 53}, {36, 200}};
    screens.add<MountStepUpResultUI>(Screen::MountStepUpResultUI,
                                     {.foreground = Foreground::presentation, .layout = "mount/MountStepUpResultSkin"},
                                     {TYPE_ZQ, 31, 32, 6885, 7180, before, after, 0});
    screens.add<MountUpResultUI>(Screen::MountUpResultUI,
                                 {.foreground = Foreground::presentation, .layout = "mount/LevelUpResultSkin"},
                                 {.titleNameRes = "qk.type.advancedsuccess02",
                                  .modelNameRes = "mountname_6_02",
                                  .effect = {.id = 36251},
                                  .curPower = 2400,
                                  .upPower = 300,
                                  .rewards = {{7170001, 5}, {7122001, 2}}});
    screens.add<EquipStepUpResultUI>(Screen::EquipStepUPResultUI,
                                     {.foreground = Foreground::presentation, .layout = "equip/EquipStepUpResultSkin"},
                                     {.unit = {.itemTId = 11010001, .strength = 2, .step = 3}});
    screens.add<MountPropertyUI>(
        Screen::MountPropertyUI,
        {.foreground = Foreground::world, .layout = "mount/MountPropertyUISkin", .isUnused = true}, {before, after});
    // The three result screens share Turn::award, while the notice about material is added with
    // Turn::card.
    popUps().add(Screen::MountStepUpResultUI, Turn::award);
    popUps().add(Screen::MountUpResultUI, Turn::award);
    popUps().add(Screen::EquipStepUPResultUI, Turn::award);
}

static const Feature mountScreens("mountScreens", [](Client& client) {
    UIManager& screens = client.uiManager;
    // Step 18 with 2 pills used, for the player's own line, since `ofOther` keeps its default. The
    // three pill tips below share it.
    const PillTip tip{TYPE_ZQ, 18, 2};
    screens.add<MountUI>(Screen::MountUI, {.layout = MountUI::layout, .isFullScreen = true}, "TYPE_ZQ");
    // Two guides introduce the same window, so each of their ids has to be tied to it.
    GuideInterface::addIntroducedWindow(GUIDE_ID::MOUNT_GUIDE1, Screen::MountUI);
    GuideInterface::addIntroducedWindow(GUIDE_ID::MOUNT_GUIDE2, Screen::MountUI);
    screens.add<MountNoticeUI>(Screen::MountNoticeUI, {.layout = "mount/mountNoticeSkin", .isCard = true}, TYPE_ZQ);
    // The notice is known to the UI manager, the HUD and the pop-up queue. Whoever renames or
    // removes it has to change all three.
    hud().addSlidingScreen(Screen::MountNoticeUI);
    popUps().add(Screen::MountNoticeUI, Turn::card);
    screens.add<MountLuckTipsUI>(Screen::MountLuckTipsUI, {.layout = "mount/MountLuckTipUISkin"}, {TYPE_ZQ});
    screens.add<MountSkillUI>(Screen::MountSkillUI, {.layout = "mount/MountSkillUISkin"}, TYPE_ZQ, 1);
    screens.add<MountUsePillUI>(Screen::MountUsePillUI, {.layout = "mount/MountUsePillUISkin"}, TYPE_ZQ,
                                Mount::USE_PILL_TYPE_ZZ, 7120001);
    screens.add<MountGrowUpTips>(
        Screen::MountGrowUpTips,
        {.foreground = Foreground::presentation, .layout = "mount/MountTips2Skin", .isUnused = true}, tip);
    screens.add<MountQualificationTips>(
        Screen::MountQualificationsTips,
        {.foreground = Foreground::presentation, .layout = "mount/MountTips1Skin", .isUnused = true}, tip);
    screens.add<MountPropTip>(
        Screen::MountPropTip,
        {.foreground = Foreground::presentation, .layout = "mount/MountPropTipSkin", .isUnused = true},
        Mount::USE_PILL_TYPE_ZZ, tip);
    addResults(screens);
    client.hear(onMountUIStepChange);
    client.hear(onNewPiece);
    // The button belongs to no single line, so it passes "" and leaves the choice of the line to
    // the window.
    hud().addButton(FUNCBTNDEFINE::PET, {.open = [] { uiManager().openUI(Screen::MountUI, ""); }});
});
