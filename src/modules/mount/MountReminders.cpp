/*
 * Reminds the player of two things: material that suffices for an attempt, and blessings that are
 * about to expire. Changes in the bag and the line states that arrive after the login lead to
 * checkMountStepState, which picks a line, and pushNotice then decides whether the notice may
 * open. Blessings are watched by a repeating timer that runs from entering the game until the
 * return to the login. It compares the time left with the previous reading and queues a pop-up
 * when the warning mark is passed.
 */
#include "modules/mount/MountReminders.h"

#include "config/GrowthLineRow.h"
#include "config/SceneRow.h"
#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/PopUps.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"
#include "qkgame/SceneEvents.h"

// ---- enough material

const MountKind* MountLogic::checkMountTypeByItemTid(int itemTId) {
    return findIf(MountDefine::TAB_LIST, [=](const MountKind& kind) { return kind.isStepProp(itemTId); });
}

static bool kindCanStepUp(const MountKind& kind) {
    const MountInfo& info = mountInfo();
    const StepRow* row = info.currentRow(kind.sType);
    // A figure of 0 means that the line isn't active yet, and at the last step there is nothing
    // left to attempt.
    return row && kind.isOpen() && info[kind.sType].figure != 0 && row->id < kind.lastStep() &&
           MountInfo::ownedMaterial(kind.sType) >= row->material_num;
}

static bool isPreferredToday(MountType type) {
    const Table<RecommendedLinesRow>& days = conf::jinjie_tj();
    // The rows repeat in a cycle that starts at 1: with 7 rows, day 7 uses row 7 and day 8 uses
    // row 1 again. The maximum with 1 prevents a division by zero if the table is empty.
    const RecommendedLinesRow* today =
        days.find((master().getOpenDays() - 1) % std::max(1, int(days.rows().size())) + 1);
    return today && contains(today->type, int(type));
}

// Lines recommended today come first, then the others in the order of the tabs.
std::optional<MountType> MountLogic::checkMountStepState(const Event::BagRefresh* change) {
    std::optional<MountType> first;
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        auto isItsMaterial = [&](const BagUnit& unit) { return kind.isStepProp(unit.itemTId); };
        // Without a change each line is examined. With one, a line whose material isn't among the
        // changed units is passed over, even if it could step up.
        if ((change && std::ranges::none_of(change->unitList, isItsMaterial)) || !kindCanStepUp(kind)) continue;
        if (isPreferredToday(kind.sType)) return kind.sType;
        if (!first) first = kind.sType;
    }
    return first;
}

static bool isQuietMap(int mapId) {
    const SceneRow* map = conf::scene().find(mapId);
    // A map without a config row counts as quiet. Otherwise it must be both of the normal type and
    // safe.
    return !map || (map->maptype == BattleDefine::MAP_TYPE_NORMAL && map->is_safe != 0);
}

static void pushNotice(std::optional<MountType> line) {
    if (!line || !mountInfo()[*line].showNotice) return;
    // The level must be above MountPushLevel; reaching it isn't enough. A notice refused here is
    // dropped, not kept for later.
    if (master().attributes().level <= MountDefine::MountPushLevel) return;
    if (uiManager().isUIOpened(Screen::MountUI) || uiManager().isUIOpened(Screen::MountNoticeUI)) return;
    uiManager().openUI(Screen::MountNoticeUI, *line);
}

static void noticeOnBagRefresh(const Event::BagRefresh& change) {
    if (isQuietMap(master().getCurMapId())) pushNotice(MountLogic::checkMountStepState(&change));
}

// Opens the notice once after the login, when all lines are known. It is skipped if the previous login was on the same
// day of the month, in whatever month.
static void onOpenMountNotice(const Event::MountUIRefresh& event) {
    MountInfo& info = mountInfo();
    if (event.funType != info.LastRequestInfo) return;
    auto dayOfMonth = [](std::int64_t seconds) { return gameClock().dateTime(seconds).day; };
    std::int64_t last = master().state().lastLoginTime;
    if (last != 0 && dayOfMonth(last) == dayOfMonth(gameClock().getServerTime().seconds)) return;
    // Cleared so that later refreshes of the same line don't open the notice again.
    info.LastRequestInfo = {};
    if (info[event.funType].figure > 0) pushNotice(MountLogic::checkMountStepState());
}

static void closeNoticeOnMapChange(const Event::MapChange& change) {
    if (!isQuietMap(change.mapId)) uiManager().closeUI(Screen::MountNoticeUI);
}

// ---- expiring blessings

static bool hasExpiringBlessing(const MountKind& kind) {
    const MountInfo& info = mountInfo();
    const StepRow* row = info.currentRow(kind.sType);
    return row && row->is_clear_bless == 1 && info[kind.sType].lucky > 0;
}

bool MountLogic::showLuckClearTips(Call<void()> onLeave) {
    MountInfo& info = mountInfo();
    // The line has to be chosen before the loop below clears the flags that this search reads.
    auto* first = findIf(MountDefine::TAB_LIST, [&](const MountKind& kind) {
        return info[kind.sType].hasNewBlessing && hasExpiringBlessing(kind);
    });
    // Clears the flags of the other lines as well, so several new blessings lead to one warning,
    // not to one after another.
    for (const MountKind& kind : MountDefine::TAB_LIST) info[kind.sType].hasNewBlessing = false;
    // `onLeave` isn't called in this case, so the caller has to carry on by itself.
    if (!first) return false;
    uiManager().openUI(Screen::MountLuckTipsUI, {first->sType, std::move(onLeave)});
    return true;
}

// The warning can wait for the end of a dungeon, a boss fight or an open window, because half an hour is left.
static void warnOf(const MountKind& kind) {
    popUps().add({.kind = std::string("blessing ") + kind.funStr, .show = [&kind] {
        // Checked again when the pop-up's turn comes, since the blessing may have been used up or
        // have expired while it waited.
        bool isLeft = mountInfo()[kind.sType].checkTime > 0 && hasExpiringBlessing(kind);
        if (isLeft) uiManager().openUI(Screen::MountLuckTipsUI, {kind.sType});
    }});
}

// Uses the clock, because timers stop while the computer sleeps.
static void checkLuckyTimeFun() {
    constexpr int paramWarningTime = 158;
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        LineState& line = mountInfo()[kind.sType];
        if (line.checkTime <= 0 || !hasExpiringBlessing(kind)) continue;
        std::int64_t left = line.expiresAt - gameClock().getServerTime().seconds;
        std::int64_t before = std::exchange(line.checkTime, left), mark = conf::systemParam(paramWarningTime);
        // True just for the reading that passes the mark. If the mark is 1800, going from 1800 to
        // 1799 warns, and from 1799 to 1798 doesn't. A jump from 2000 to 1500 after a sleep still
        // warns.
        if (left < mark && mark <= before) warnOf(kind);
    }
}

// The timer is bound to this scope, so dropping the scope stops the clock, and a new start
// replaces the former one.
struct BlessingClock {
    std::unique_ptr<Scope> running;
};

static void startBlessingClock(const Event::EnterGameEnd&) {
    auto& running = kept<BlessingClock>().running = std::make_unique<Scope>();
    timers().every(*running, 1, [] { checkLuckyTimeFun(); });
}

static void stopBlessingClock(const Event::BackLogin&) { kept<BlessingClock>().running = nullptr; }

static const Feature mountReminders("mountReminders", [](Client& client) {
    client.hear(noticeOnBagRefresh);
    client.hear(onOpenMountNotice);
    client.hear(closeNoticeOnMapChange);
    client.hear(startBlessingClock);
    client.hear(stopBlessingClock);
});
