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
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/PlayerState.h"
#include "modules/power/Power.h"
#include "modules/power/ui/PowerUI.h"

// Changes of power that the pop-up hasn't shown yet. Reset for each new connection.
struct PowerInfo : NewAtLogin {
    std::optional<std::int64_t> preFightValue;  // the power before a change that still waits for showFightUpdate()
    std::optional<std::int64_t> fightLastSeen;  // the power before the changes that wait in the queue of pop-ups
    bool isPause = false;
    double storyEnds = 0;  // until this time, a text of the story is in the pop-up's place
};
static PowerInfo& powerInfo() { return kept<PowerInfo>(); }

void Power::setIsPowerPause(bool paused) { powerInfo().isPause = paused; }
bool Power::IsPause() { return powerInfo().isPause; }

struct PageWithGains {
    bool isOpen = false;
};
void Power::setShownByPage(bool isOpen) { kept<PageWithGains>().isOpen = isOpen; }
bool Power::isShownByPage() { return kept<PageWithGains>().isOpen; }

// nullptr: the main quest announces no function.
static const FunctionOpenRow* functionOfMainQuest() {
    const TaskGuideRow* row = conf::guide().find(master().state().mainTaskId);
    return row && row->function_open ? conf::function_open().find(row->function_open->value) : nullptr;
}

// False if a presentation announces a new function: the gain is shown after it.
bool Power::checkPowerUIAutoOpen() {
    const FunctionOpenRow* announced = functionOfMainQuest();
    bool questBringsShow = announced && announced->type == Announcement::show;
    return !questBringsShow && !uiManager().isUIOpened(Screen::FunctionNoticeFinishUI);
}

static PowerUI* shownPowerUI() { return mainScene().uiEffectLayer().getChild<PowerUI>("PowerUI"); }

// nullptr: there is no main screen.
static PowerUI* openPowerUI() {
    if (!uiManager().isUIOpened(Screen::BattleUI)) return nullptr;
    Control& layer = mainScene().uiEffectLayer();
    if (PowerUI* shown = shownPowerUI()) return shown;
    Ref<PowerUI> popup = create<PowerUI>(loadLayout("ui/power/PowerUISkin"));
    popup->setName("PowerUI");
    return layer.add(popup).get();
}

static void rollUp();

static void queuePopUp() {
    constexpr double secondsToRollUp = 2;
    popUps().add(
        {.kind = "power", .turn = Turn::gain, .max = Foreground::window, .seconds = secondsToRollUp, .show = rollUp});
}

// Gains that arrive while the player looks at something else are shown as one.
static void rollUp() {
    double left = powerInfo().storyEnds - timers().now();
    if (left > 0) {
        mainScene().delayCall(queuePopUp, float(left));
        return;
    }
    std::optional<std::int64_t> before = std::exchange(powerInfo().fightLastSeen, {});
    if (!before) return;
    if (PowerUI* popup = openPowerUI()) popup->updateFight(*before, master().attributes().fight);
}

void Power::showFightUpdate(std::optional<std::int64_t> oldValue) {
    if (isShownByPage()) return;  // preFightValue stays: the pop-up shows it after the page has closed
    std::optional<std::int64_t> held = std::exchange(powerInfo().preFightValue, {});
    if (!oldValue) oldValue = held;
    if (!oldValue || !uiManager().isUIOpened(Screen::BattleUI)) return;
    bool isLoss = master().attributes().fight <= *oldValue;
    if (PowerUI* shown = shownPowerUI(); shown && isLoss) shown->removeFromParent();  // its number is out of date
    if (!powerInfo().fightLastSeen) powerInfo().fightLastSeen = oldValue;
    queuePopUp();
}

static void makeWay(const Event::StoryWords& words) {
    powerInfo().storyEnds = timers().now() + words.delay + words.seconds;
    if (PowerUI* shown = shownPowerUI()) shown->stepBack();
}

static void fightUpdata(const Event::PlayerDataUpdate& update) {
    if (update.changed(&PlayerData::fight)) powerInfo().preFightValue = update.before.fight;
    if (Power::checkPowerUIAutoOpen() && !Power::IsPause()) Power::showFightUpdate();
}

static const Feature power("power", [](Client& client) {
    client.hear(fightUpdata);
    client.hear(makeWay);
});
