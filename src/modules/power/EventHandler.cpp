#include "config/FunctionOpenRow.h"
#include "config/TaskRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/Kept.h"
#include "core/Layouts.h"
#include "core/scene/MainScene.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/funcOpen/FunctionShow.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/PlayerState.h"
#include "modules/power/Power.h"
#include "modules/power/PowerInfo.h"
#include "modules/power/ui/PowerComparisonUI.h"
#include "modules/power/ui/PowerUI.h"

static PowerInfo& powerInfo() { return moduleInfo<PowerInfo>(); }

// ---- the pop-up

void Power::setIsPowerPause(bool paused) { powerInfo().isPause = paused; }
bool Power::IsPause() { return powerInfo().isPause; }

struct PageThatTells {
    bool isOpen = false;
};
void Power::setToldByPage(bool isOpen) { kept<PageThatTells>().isOpen = isOpen; }
bool Power::isToldByPage() { return kept<PageThatTells>().isOpen; }

// That his main quest announces; nullptr: none.
static const FunctionOpenRow* functionOfMainQuest() {
    const TaskGuideRow* row = conf::guide().find(master().state().mainTaskId);
    return row && row->function_open ? conf::function_open().find(row->function_open->value) : nullptr;
}

// What a show presents is counted up after it.
bool Power::checkPowerUIAutoOpen() {
    const FunctionOpenRow* announced = functionOfMainQuest();
    bool questBringsShow = announced && announced->type == Announcement::show;
    return !questBringsShow && !uiManager().isUIOpened(Screen::FunctionNoticeFinishUI);
}

static PowerUI* shownPowerUI() { return dynamic_cast<PowerUI*>(mainScene().uiEffectLayer().getChild("PowerUI")); }

// nullptr: there is no main screen to show it over.
static PowerUI* openPowerUI() {
    if (!uiManager().isUIOpened(Screen::BattleUI)) return nullptr;
    Control& layer = mainScene().uiEffectLayer();
    if (PowerUI* shown = shownPowerUI()) return shown;
    Ref<PowerUI> popup = create<PowerUI>(loadLayout("ui/power/PowerUISkin"));
    popup->setName("PowerUI");
    return layer.add(popup).get();
}

// Rises that come while the player looks at something else are rolled up as one.
static void rollUp() {
    std::optional<std::int64_t> before = std::exchange(powerInfo().fightLastSeen, {});
    if (!before) return;
    if (PowerUI* popup = openPowerUI()) popup->updateFight(*before, master().attributes().fight);
}

void Power::showFightUpdate(std::optional<std::int64_t> oldValue) {
    if (isToldByPage()) return;
    std::optional<std::int64_t> held = std::exchange(powerInfo().preFightValue, {});
    if (!oldValue) oldValue = held;
    if (!oldValue || !uiManager().isUIOpened(Screen::BattleUI)) return;
    bool isLoss = master().attributes().fight <= *oldValue;
    if (PowerUI* shown = shownPowerUI(); shown && isLoss) shown->removeFromParent();  // what it tells is no longer true
    if (!powerInfo().fightLastSeen) powerInfo().fightLastSeen = oldValue;
    constexpr double secondsToRollUp = 2;
    popUps().whenFree("power", Foreground::window, rollUp, secondsToRollUp);
}

static void fightUpdata(const Event::PlayerDataUpdate& update) {
    if (update.changed(&PlayerData::fight)) powerInfo().preFightValue = update.before.fight;
    if (Power::checkPowerUIAutoOpen() && !Power::IsPause()) Power::showFightUpdate();
}

// ---- the comparison

void Power::openPowerComparisonUI(const std::string& tab, PlayerId otherId) {
    if (!master().isClosedEntry(ENTRY_POWER_COMPARISON)) uiManager().openUI(Screen::PowerComparisonUI, tab, otherId);
}

static void onSCFightEvaluate(const SC_FIGHT_EVALUATE& own) {
    powerInfo().own = own;
    eventBus().dispatch(Event::PowerComparisonRefresh{});
}

static void onSCOtherFightEvaluate(const SC_OTHER_FIGHT_EVALUATE& other) {
    powerInfo().other = other;
    eventBus().dispatch(Event::PowerComparisonRefresh{});
}

static const Feature power("power", [](Client& client) {
    client.hear(fightUpdata);
    client.on(onSCFightEvaluate);
    client.on(onSCOtherFightEvaluate);
    client.uiManager.add<PowerComparisonUI>(Screen::PowerComparisonUI, {.isUnused = true}, "fight", FIRST_RESIDENT);
});
