/*
 * Shows the wave, goal and remaining time of a guild dungeon run. onUpdateTrace() stores the end
 * time and wave from each trace and fills the texts; tick() then counts down every second between
 * traces. An empty endTime_ means that no clock is running, which is the case before the first
 * trace and after Event::DupEnd.
 */
#include "modules/dupPages/waves/GuildDupTraceUI.h"

#include "config/MonsterRow.h"
#include "core/net/Network.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/dup/Dup.h"
#include "modules/onHook/OnHook.h"

static constexpr int textTimeLimit = 70339, textTimeLeft = 70333, textKill = 12396, textKillOne = 70328;
static constexpr int textTimeRunsOut = 70126, secondsOfWarning = 10;

GuildDupTraceUI::GuildDupTraceUI(Skin skin)
    : TracePanel(std::move(skin), {"passcondition", "passcondition/hide", "showCondition"}) {}

void GuildDupTraceUI::build() {
    TracePanel::build();
    isClickThrough = true;
    resTImeTitle->setString(lang(textTimeLeft));
    exit->touchParent = showAward->touchParent = false;
    exit->onClick = [] { Dup::askToLeave([] { network().sendMsg(CS_GUILD_EXP_REPORT{}); }); };
    showAward->onClick = [this] {
        // wave_ is read at the moment of the tap, so the awards match the latest trace.
        Awards awards = Dup::ShowAward(wave_);
        if (!awards.empty()) uiManager().openUI(Screen::DupRewardTipsUI, {.awards = awards, .anchor = showAward.get()});
    };
    onTap(*panel, [] { onHook().startOnHook(0.1); });
}

void GuildDupTraceUI::onShow() {
    slide(true, Motion::none);
    BattleUIInterface::hideTask();
    BattleUIInterface::hideLayMid();
    every(1, [this] { tick(); });
    listen<Event::DupEnd>([this](auto&) {
        // Without an end time tick() does nothing, so the countdown can't be opened again.
        endTime_.reset();
        removeCDUI();
    });
}

void GuildDupTraceUI::onHide() { eventBus().dispatch(Event::FuncnoticeRefresh{}); }

static std::string textOfGoal(const DupGoal& goal) {
    const MonsterRow* monster = conf::monster().find(goal.bossId);
    std::string name = monster ? monster->name : "";
    // A demanded number of 0 gives just the monster's name; otherwise progress follows it, as in
    // (3/10). An unknown monster leaves the name empty.
    if (goal.demandNum == 0) return lang(textKillOne, name);
    return lang(textKill) + name + "(" + std::to_string(goal.killedNum) + "/" + std::to_string(goal.demandNum) + ")";
}

void GuildDupTraceUI::onUpdateTrace(const SC_GUILDEXP_TRACE& trace) {
    // A countdown still open belongs to the previous wave. Compare before wave_ is overwritten.
    if (endTime_ && trace.wave != wave_) removeCDUI();
    endTime_ = trace.ts;
    wave_ = std::clamp(trace.wave, 0, 9999);
    showTimeLeft();
    waveNum->setString(lang(DupText::wave, wave_));
    // The buff comes in hundredths and is shown without its sign: -250 becomes 2.5.
    buffText->setString(lang(DupText::buff, std::abs(trace.buff / 100.0)));
    todayPassNumText->setString(lang(DupText::passedToday, trace.passedNum));
    // Of several goals only the last is shown; with none, the former text stays.
    if (!trace.trace.empty()) passConditionText->setString(textOfGoal(trace.trace.back()));

    auto* mission = findIn(conf::duplicate().at(DupDefine::Guild_DupID).mission_list, wave_, &DupMission::index);
    // Dividing by 60.0 keeps fractions: 90 becomes 1.5.
    if (mission) conditionTitle->setString(lang(textTimeLimit, mission->total_time / 60.0));
}

// endTime_ must be set when this is called. A time already past counts as 0.
std::int64_t GuildDupTraceUI::showTimeLeft() {
    ServerTime now = gameClock().getServerTime();
    std::int64_t left = *endTime_ > now ? *endTime_ - now : 0;
    passTime->setString(Time::getMSByTime(double(left)));
    return left;
}

void GuildDupTraceUI::tick() {
    if (!endTime_) return;
    std::int64_t left = showTimeLeft();
    bool isCovered = uiManager().isUIOpened(Screen::DupCDUI) || uiManager().isUIOpened(Screen::DupSuccessUI) ||
                     uiManager().isUIOpened(Screen::DupFailUI);
    // Opens at 10 to 2 seconds left, and not over a countdown or result window that is already
    // open.
    if (left > 1 && left <= secondsOfWarning && !isCovered) createCDUI(textTimeRunsOut, int(left));
}
