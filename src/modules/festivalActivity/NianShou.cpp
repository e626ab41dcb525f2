/*
 * Holds the client's side of the beast: the server's data, the check of its hours and the window
 * with its awards. A data message starts the festival activity, and the event of its end empties
 * the data again. Both then call watchBeast, as a timer does each second, and it acts only when
 * the answer differs from the last one. Awards gather in a list until a window may show them.
 */
#include "modules/festivalActivity/NianShou.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/Hud.h"
#include "modules/festivalActivity/FestivalActivity.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/festivalActivity/ui/FestivalActivityOpenUI.h"
#include "modules/festivalActivity/ui/NianShouUI.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/GainWays.h"
#include "modules/master/KeptOnReconnect.h"

static constexpr int textTab = 132658, textAward = 132656, textEndsSoon = 132663;
static constexpr int beastIcon = 302;

static NianShouInfo& info() { return kept<NianShouInfo>(); }

// A fight until 12:30 has 0 seconds left at 12:30:00. For the rest of that minute, no fight is found.
std::optional<int> FestivalActivity::checkNianShouFighting() {
    ServerTime now = gameClock().getServerTime();
    int second = int(Time::secondOfDay(now));
    for (const BeastHours& hours : info().data.activityTime) {
        // Seconds since midnight, to compare with secondOfDay: 12:30 gives (12 * 60 + 30) * 60 =
        // 45000.
        auto secondOf = [](std::int64_t hour, std::int64_t minute) { return (hour * 60 + minute) * 60; };
        std::int64_t from = secondOf(hours.startTimeHour, hours.startTimeMin);
        std::int64_t to = secondOf(hours.endTimeHour, hours.endTimeMin);
        // For 12:00 to 12:30, second 45000 leaves 0, and 45001 to 45059 end the search with none.
        // Hours that end before they begin, as 20:00 to 19:00, match at no time.
        if (from <= second && second < to + 60) return second <= to ? std::optional(int(to - second)) : std::nullopt;
    }
    return {};
}

void FestivalActivity::openNianShouUI() { openFestivalPage(beastPage); }

void FestivalActivity::showNainshouNoticeUI() {
    uiManager().openUI(Screen::FestivalActivityOpenUI, beastPage, beastIcon, lang(textEndsSoon));
}

static void watchBeast() {
    bool isFighting = FestivalActivity::checkNianShouFighting().has_value();
    if (info().wasFighting == isFighting) return;
    info().wasFighting = isFighting;
    // the card may still wait for the player to leave a fight
    if (!isFighting) uiManager().closeUI(Screen::FestivalActivityOpenUI);
    eventBus().dispatch(Event::NianshouAcitivityOpen{});
}

static void onSCNianshouData(const SC_NIANSHOU_DATA& data) {
    info().data = data;
    festivals().start(beastPage, data.activityId, data.restTime);
    watchBeast();
}

// Without data there are no hours, so watchBeast sees the change now instead of at the next
// second.
static void onFestivalActivityClosed(const Event::FestivalActivityClosed& closed) {
    if (closed.key != beastPage) return;
    info().data = {};
    watchBeast();
}

struct AwardsToShow : KeptOnReconnect<AwardsToShow> {
    Awards list;
};

// The awards wait until no boss is fought and other windows are closed. If the player then fights other enemies, they
// show at the top, as a window would cover the fight.
static void showBeastAwards() {
    bool isFighting = popUps().fight() != Fight::none;
    // exchange empties the list as it is taken, so the next window begins with new awards.
    uiManager().openUI(isFighting ? Screen::ItemAwardUI2 : Screen::ItemAwardUI,
                       {.units = std::exchange(kept<AwardsToShow>().list, {}), .title = lang(textAward)});
}

// Appends, so that awards which arrive before the window shows share one window.
static void onSCNianshouAward(const SC_NIANSHOU_AWARD& award) {
    std::ranges::copy(award.awardList, std::back_inserter(kept<AwardsToShow>().list));
    popUps().add({.kind = "beastAward", .show = showBeastAwards});
}

static void onSCNianshouRequestEnter(const SC_NIANSHOU_REQUEST_ENTER& answer) {
    // The event refers to the answer's own list: a listener that needs it later must copy it.
    eventBus().dispatch(Event::NianshouMapListRefresh{answer.mapList});
}

static const Feature nianShou("nianShou", [](Client& client) {
    client.on(onSCNianshouData);
    client.on(onSCNianshouAward);
    client.on(onSCNianshouRequestEnter);
    client.hear(onFestivalActivityClosed);
    // The passing of time sends no message, so the hours are polled.
    hud().every(1, watchBeast);
    gainWays().add(142, [](int) { FestivalActivity::openNianShouUI(); });
    festivalTabs().add({.key = beastPage,
                        .order = 2,
                        .name = textTab,
                        .page = pageKind<NianShouUI>("festivalActivity/FestivalNianshouSkin"),
                        .bg = "map/1031/beast.jpg",
                        .function = NIAN_SHOU,
                        .button = FUNCBTNDEFINE::NIAN_SHOU});
});
