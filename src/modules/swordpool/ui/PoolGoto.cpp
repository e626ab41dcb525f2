/*
 * Takes the player from a pool event to the activity behind it. The table `ways` gives each event
 * id its action, the escort state that forbids it and whether the pool's window closes afterwards.
 * goToPoolEvent() finds the entry, checks that state and only then runs the action.
 */
#include "modules/swordpool/ui/PoolGoto.h"

#include "config/TaskDefine.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/arena/Arena.h"
#include "modules/boss/BossHallInterface.h"
#include "modules/convoy/Convoy.h"
#include "modules/dup/Dup.h"
#include "modules/heavenBox/HeavenBox.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/swordpool/SwordPool.h"
#include "modules/task/Task.h"
#include "modules/treasure/Treasure.h"

enum class Busy { no, escorting, escortingOrGuarding };

// `go` is a plain function pointer, so a lambda in the table can't capture anything. Entries that
// leave out closesPool keep the pool open.
struct PoolWay {
    int event;
    Busy refusedWhile;
    void (*go)();
    bool closesPool = false;
};

// These templates fix the argument at compile time, which yields functions without parameters that
// fit `go`.
template <DupType kind> static void toDup() { Dup::ShowDupByType(kind); }
template <int task> static void toTask() { Task::openTaskUI(task); }

static constexpr PoolWay ways[] = {
    {1, Busy::escorting, toTask<TaskDefine::DAILY_TASK_ID>, true},
    {2, Busy::escorting, toTask<TaskDefine::GUILD_TASK_ID>, true},
    {3, Busy::escortingOrGuarding, toDup<DupType::STORY>},
    {4, Busy::escortingOrGuarding, toDup<DupType::EXP>},
    {5, Busy::escortingOrGuarding, toDup<DupType::ADVANCE>},
    {6, Busy::escorting, [] { BossHallInterface::openBossHallUI(PLAYHALL_BOSS); }},
    {7, Busy::escortingOrGuarding, [] { Arena::openArenaUI(); }},
    {8, Busy::no, [] { Convoy::openConvoy(); }},
    {10, Busy::escortingOrGuarding, toDup<DupType::MATCH>},
    {12, Busy::escorting, toTask<TaskDefine::BOUNTIY_TASK_ID>, true},
    {14, Busy::no, [] { activities().go(ACTIVITY_ID::EXAM); }},
    {15, Busy::escorting, toTask<TaskDefine::POWER_TASK_ID>, true},
    {16, Busy::escorting, [] { BossHallInterface::openBossHallUI(DUP_VIP); }},
    {17, Busy::no, [] { HeavenBoxInterface::gotoHeavenBox(); }},
    {18, Busy::no, [] { Treasure::openTreasureEntryUI(); }, true},
    {19, Busy::escortingOrGuarding, toDup<DupType::STRESS>},
};

// Busy::no matches neither test and gives false, so such events stay reachable during an escort.
static bool isBusyWith(Busy with) {
    if (with == Busy::escorting) return EscortState::inConvoying();
    return with == Busy::escortingOrGuarding && EscortState::inConvoyOrGuard();
}

void goToPoolEvent(int eventId) {
    auto* way = findIn(ways, eventId, &PoolWay::event);
    // An id without an entry, such as 9, does nothing and leaves the pool open.
    if (!way) return;
    if (isBusyWith(way->refusedWhile)) return refuse(texts::notWhileEscorting);
    way->go();
    // A refused event has returned above, so the pool closes only after its action has run.
    if (way->closesPool) uiManager().closeUI(Screen::SwordPoolUI);
}
