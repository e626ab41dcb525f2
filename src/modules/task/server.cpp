// The main and the branch quests. The server accepts each main quest for the player, and completes it as soon as it is
// finished, unless it must be handed in to an NPC.

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/MonsterRow.h"
#include "config/SceneRow.h"
#include "config/TaskDefine.h"
#include "core/game/MapUtil.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/dup/DupDefine.h"
#include "modules/equip/EquipServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/task/TaskServer.h"
#include "modules/title/TitleServer.h"
#include "server/Awards.h"

namespace server {

// progressAt builds this with num limited to the goal's total. Once isFinish is set, countDeed no
// longer changes it.
struct TaskProgress {
    int num = 0;
    bool isFinish = false;
    RECORD(num, isFinish)
};

struct Tasks {
    std::map<int, TaskProgress> accepted;  // the main quest, and branch quests
    std::vector<int> doneBranches;
    RECORD(accepted, doneBranches)

    void begin(Player& player) {
        // The first quest starts out finished, so the client's first request for the list can hand
        // it in. Test players start without a quest.
        if (!player.isTestPlayer()) accepted[TaskDefine::FIRST_TASK_ID] = {1, true};
    }
};

static bool isMain(const TaskRow& row) { return row.type == TaskType::TYPE_MAIN; }

// Finds the position from the row's address, so row must be an element of the config table itself,
// not a copy. Gives null after the last main quest.
static const TaskRow* mainTaskAfter(const TaskRow& row) {
    const std::vector<TaskRow>& rows = conf::task().rows();
    return findIf(std::span(rows).subspan(std::size_t(&row - rows.data()) + 1), isMain);
}

// ---- goals

static bool isWithinLevels(int monsterId, int levels) {
    // levels packs lowest * 1000 + highest: with 35045, a monster of level 40 counts and one of
    // level 46 doesn't. Unknown monsters don't count.
    const MonsterRow* monster = conf::monster().find(monsterId);
    return monster && monster->lv >= levels / 1000 && monster->lv <= levels % 1000;
}

// Except for goals by level, the target is the id of the monster or plant itself.
static bool countsMonster(const TaskContent& goal, int monsterId) {
    return goal.contentType == EVENT_KILL_LEVEL ? isWithinLevels(monsterId, goal.target) : monsterId == goal.target;
}

// Goals other than kills and gatherings never match here; their progress comes from reachedOf.
bool isGoalOf(const TaskContent& goal, const Deed& deed) {
    bool kills = goal.contentType == EVENT_KILL || goal.contentType == EVENT_KILL_LEVEL;
    bool isItsKind = kills ? deed.what == Did::kill : goal.contentType == EVENT_COLLECT && deed.what == Did::gather;
    return isItsKind && countsMonster(goal, deed.target);
}

static TaskContent goalOf(const TaskRow& row) {
    return {
        .id = 1, .contentType = row.goal, .target = row.goal_target, .total = row.goal_total, .mapId = row.goal_map};
}

// The first place on the goal's map that has its monsters or plants.
static Vec2 placeOf(const TaskContent& goal) {
    for (const MapPlace& place : mapGround(conf::scene().at(goal.mapId).resid).map().places) {
        bool isHome = place.kind == "monster" || place.kind == "gather";
        // The name of such a place holds the id as digits. Testing the kind first keeps std::stoi
        // away from the names of other places.
        if (isHome && countsMonster(goal, std::stoi(place.name))) return place.at;
    }
    fail("nothing that a quest asks for lives on map " + std::to_string(goal.mapId));
}

// Most goals name the dungeon by its id. These two name a map instead, so the dungeon is the first
// one that has this map among its scenes.
static const DupRow* dungeonOf(const TaskRow& row) {
    if (row.goal != EVENT_MAP && row.goal != EVENT_NEWGUIDE_DUP) return conf::duplicate().find(row.goal_target);
    return findIf(conf::duplicate().rows(),
                  [&](const DupRow& dungeon) { return contains(dungeon.scrnes, row.goal_map); });
}

// A harder dungeon of the same kind counts, too, and so does the one that a guide leads to. A dungeon that isn't in the
// table counts as passed.
static bool hasPassedDungeon(Player& player, const TaskRow& row) {
    const DupRow* wanted = dungeonOf(row);
    // If dungeon 5 is wanted, having ever passed dungeon 7 of the same type is enough, while
    // dungeon 4 isn't.
    return !wanted || std::ranges::any_of(conf::duplicate().rows(), [&](const DupRow& other) {
        bool isEnough = other.id >= wanted->id || other.id == DupDefine::GuideAdvanceID;
        return other.type == wanted->type && isEnough && tally(player, Did::passDup, other.id).ever > 0;
    });
}

// These goals start at 0 on acceptance and grow by one per deed. The others are read from the
// player's present state or his records.
static bool countsFromAcceptance(TaskGoal kind) {
    return kind == EVENT_KILL || kind == EVENT_KILL_LEVEL || kind == EVENT_COLLECT;
}

// Progress towards goals that the player may reach before he accepts the quest, such as a level. Empty: other goals.
static std::optional<std::int64_t> reachedOf(Player& player, const TaskRow& row) {
    if (countsFromAcceptance(row.goal)) return {};
    switch (row.goal) {
    // Nothing needs to be done for this goal, so it counts as reached at once; what remains is
    // handing the quest in.
    case EVENT_NPC: return 1;
    case EVENT_GUILD: return player.data.guildId != GuildId::None;
    case EVENT_LEVEL: return player.data.level;
    // Compares the best wave ever reached. If the dungeon isn't in the table, the full total is
    // reported, so the quest can't get stuck.
    case EVENT_DUP_EXP: return dungeonOf(row) ? tally(player, Did::wave, row.goal_target).best : row.goal_total;
    case EVENT_STRENGTHEN_N: {
        // The target is the equipment slot. An empty slot counts as strength 0.
        const BagUnit* piece = unitAt(player, BagType::EQUIP, row.goal_target);
        return piece ? piece->strength : 0;
    }
    default: return hasPassedDungeon(player, row);
    }
}

// With a total of 10, a num of 14 is stored as 10 and finished: the stored number is capped, while
// the test uses the full one.
static TaskProgress progressAt(const TaskRow& row, std::int64_t num) {
    return {int(std::min<std::int64_t>(num, row.goal_total)), num >= row.goal_total};
}

static TaskContent goalAt(const TaskRow& row, const TaskProgress& progress) {
    TaskContent goal = goalOf(row);
    goal.num = progress.num;
    // Must come before placeOf, which fails if the map has nothing for the goal; level, guild and
    // dungeon goals have no such place.
    if (!countsFromAcceptance(row.goal)) return goal;
    Vec2 place = placeOf(goal);
    goal.x = int(place.x);
    goal.y = int(place.y);
    return goal;
}

// ---- the list

static bool isBranchOffered(Player& player, const TaskRow& row) {
    const Tasks& tasks = player.get<Tasks>();
    return row.type == TaskType::TYPE_BRANCH && player.data.level >= row.level && !tasks.accepted.contains(row.id) &&
           !contains(tasks.doneBranches, row.id);
}

static SC_TASK_INFO taskListOf(Player& player) {
    SC_TASK_INFO list;
    for (const TaskRow& row : conf::task().rows()) {
        if (isBranchOffered(player, row)) list.triggerList.push_back({row.id});
    }
    for (const auto& [taskId, progress] : player.get<Tasks>().accepted) {
        const TaskRow* row = conf::task().find(taskId);
        // A saved quest whose row is no longer in the config is left out of the list but stays in
        // the player's data.
        if (!row) continue;
        list.acceptList.push_back({.taskId = taskId,
                                   .isFinish = progress.isFinish,
                                   .awardList = row->award,
                                   .contentList = {goalAt(*row, progress)}});
    }
    listDailyTasks(player, list);
    return list;
}

// How many offers the last list contained. countDeed compares it with the present number to tell
// whether the client needs a new list.
struct SentOffers {
    std::size_t count = 0;
};

// Lists must go out through here, or the remembered count would no longer match what the client
// has.
void sendTaskList(Player& player) {
    SC_TASK_INFO list = taskListOf(player);
    player.unsaved<SentOffers>().count = list.triggerList.size();
    player.send(list);
}

// ---- accepting and handing in

static void accept(Player& player, const TaskRow& row) {
    // A quest may be finished at the moment it is accepted, for example a level goal that the
    // player has already passed. Goals that count from acceptance start at 0.
    player.get<Tasks>().accepted[row.id] = progressAt(row, reachedOf(player, row).value_or(0));
}

// Equips better pieces among the awards. A chapter's last quest also pays the chapter's award: an item or a title.
static void payTask(Player& player, const TaskRow& row) {
    Awards others = wearBetterPieces(player, row.award);
    // Works on what wearBetterPieces left over; the id of an award may be exchanged here before it
    // is granted.
    for (Award& award : others) award.itemTId = usefulBlueprint(player, award.itemTId);
    for (const ChapterAwardRow& chapter : conf::chapter_award().rows()) {
        if (chapter.last_task != row.id) continue;
        const ItemRow& prize = conf::item_data().at(chapter.award_item);
        if (ItemEffect(prize.effect) == ItemEffect::title) giveTitle(player, prize.effect_param1);
        else others.push_back({chapter.award_item, chapter.item_num});
    }
    grant(player, others, BagSource::SUBMIT_TASK);
}

static void putSwordInHand(Player& player) {
    // Does nothing once a weapon figure is set, so both the timer and a later request for the list
    // may call it.
    if (player.data.armsFigure == 0) player.set(UPDATE_ARMS_FIGURE, TaskDefine::FIRST_WEAPON_FIGURE);
}

// Declared early because it and complete call each other.
static void handInFinishedTasks(Player& player);

// The client relies on this order: the answer, awards and level, new functions, the list.
static void complete(Player& player, const TaskRow& row, const auto& answer) {
    // Comes first, so the deeds reported below no longer find this quest and can't complete it
    // again. row belongs to the config table and stays valid.
    player.get<Tasks>().accepted.erase(row.id);
    if (!isMain(row)) player.get<Tasks>().doneBranches.push_back(row.id);
    player.send(answer);
    payTask(player, row);
    did(player, {Did::task, row.id});
    did(player, {Did::taskOfType, int(row.type)});
    if (row.id == TaskDefine::COLLECT_BSJ_TASKID) {
        // The callback keeps a reference to the player, so the timer is tied to his unsaved Scope.
        player.game.timers.after(player.unsaved<Scope>(), 1, [&player] { putSwordInHand(player); });
    }
    if (const TaskRow* next = isMain(row) ? mainTaskAfter(row) : nullptr) {
        // The functions open for the next quest, not for the completed one, and before the list
        // shows that quest.
        openFunctionsOfTask(player, next->id);
        accept(player, *next);
    } else if (isMain(row)) {
        constexpr int textStoryIsOver = 50157009;
        // Reached only after the last main quest: the whole game is told that this player has
        // finished the story.
        announce(player.game, {textStoryIsOver, {param::player(player)}});
    }
    sendTaskList(player);
    // The next quest may already be finished when accepted. A player of level 30 whose next goals
    // are levels 10 and 20 passes both in one chain, which stops at the first unfinished quest or
    // one with an end NPC.
    handInFinishedTasks(player);
}

static void handInFinishedTasks(Player& player) {
    for (const auto& [taskId, progress] : player.get<Tasks>().accepted) {
        const TaskRow* row = conf::task().find(taskId);
        if (row && isMain(*row) && progress.isFinish && !row->hasEndNpc()) {
            // Has to leave the loop at once, because complete erases from and adds to the map
            // being walked through. Further finished quests are handled by the call at the end of
            // complete.
            return complete(player, *row, SC_TASK_SUBMIT{Refused::no, taskId});
        }
    }
}

static bool isFinished(Player& player, int taskId) {
    const auto& accepted = player.get<Tasks>().accepted;
    return accepted.contains(taskId) && accepted.at(taskId).isFinish;
}

// ---- deeds

static void countDeed(Player& player, const Deed& deed) {
    if (player.isBot()) return;
    // The loop only changes progress. Handing in waits until after it, since that removes entries
    // from the same map.
    for (auto& [taskId, progress] : player.get<Tasks>().accepted) {
        const TaskRow* row = conf::task().find(taskId);
        if (!row || progress.isFinish) continue;
        // Either the absolute value from reachedOf or the old count plus 0 or 1. An absolute value
        // can also fall, for example when a guild is left, as long as the quest isn't finished.
        std::int64_t num = reachedOf(player, *row).value_or(progress.num + isGoalOf(goalOf(*row), deed));
        if (num == progress.num) continue;
        progress = progressAt(*row, num);
        player.send(SC_TASK_UPDATE{taskId, progress.isFinish, {goalAt(*row, progress)}});
    }
    handInFinishedTasks(player);
    countForDailyTasks(player, deed);

    // Limits the costly rebuilding of the list to deeds that can open an offer: a new level, a
    // passed dungeon or a joined guild.
    bool mayOpenOffers = deed.what == Did::level || deed.what == Did::passDupKind || deed.what == Did::joinGuild;
    if (mayOpenOffers && taskListOf(player).triggerList.size() != player.unsaved<SentOffers>().count) {
        sendTaskList(player);
    }
}

// ---- requests

static void onCSTaskInfo(Player& player, const CS_TASK_INFO&) {
    const auto& accepted = player.get<Tasks>().accepted;
    // The connection may have been lost before the player got his sword.
    if (accepted.contains(TaskDefine::COLLECT_BSJ_TASKID + 1)) putSwordInHand(player);
    sendTaskList(player);
    // Hands in what was finished before the client asked, such as the first quest from begin. The
    // list goes first, so the client knows the quest before it is completed.
    handInFinishedTasks(player);
}

static void onCSTaskAccept(Player& player, const CS_TASK_ACCEPT& request) {
    const TaskRow* row = conf::task().find(request.taskId);
    // Branch quests are tried first, and the rest go to acceptDailyTask. A main quest fits neither
    // and is refused, because complete accepts those itself.
    if (row && isBranchOffered(player, *row)) accept(player, *row);
    else if (!row || !acceptDailyTask(player, *row)) return player.send(SC_TASK_ACCEPT{Refused::yes, request.taskId});
    player.send(SC_TASK_ACCEPT{Refused::no, request.taskId});
    sendTaskList(player);
}

static void onCSTaskSubmit(Player& player, const CS_TASK_SUBMIT& request) {
    const TaskRow* row = conf::task().find(request.taskId);
    // Serves main quests with an end NPC, which handInFinishedTasks leaves alone, as well as
    // finished branch quests.
    if (row && isFinished(player, row->id)) complete(player, *row, SC_TASK_SUBMIT{Refused::no, row->id});
    else player.send(SC_TASK_SUBMIT{Refused::yes, request.taskId});
}

static void onCSTaskGetAward(Player& player, const CS_TASK_GET_AWARD& request) {
    const TaskRow* row = conf::task().find(request.taskId);
    if (!row || isMain(*row)) return;
    // A finished branch quest is completed with this answer. Others go to payDailyTask, which does
    // nothing for an unfinished branch quest, as there is no daily run under its id.
    if (isFinished(player, row->id)) complete(player, *row, SC_TASK_GET_AWARD{row->id, row->award});
    else payDailyTask(player, *row);
}

// ---- skipping quests

// Chooses the main quest by the starting level. There is none if the last quest's level is lower by two or more.
static void prepareTasks(Player& player, int level) {
    const TaskRow* reached = nullptr;
    for (const TaskRow& row : conf::task().rows()) {
        if (!isMain(row) || row.level > level) continue;
        // Records each main quest that is passed over as done. The quest reached last isn't
        // recorded, since the player is about to get it.
        if (reached && !player.isBot()) countPastDeed(player, {Did::task, reached->id});
        reached = &row;
    }
    // Also drops the first quest that begin gave.
    player.get<Tasks>().accepted.clear();
    // If the last main quest asks for level 50, a player starting at 51 still gets it, but one
    // starting at 52 gets none.
    bool isPastTheEnd = !reached || (!mainTaskAfter(*reached) && level > reached->level + 1);
    if (!isPastTheEnd && !player.isBot()) {
        // A quest that just leads to an NPC starts at 1, like in reachedOf; the others start at 0,
        // and countDeed brings them up to date at the next deed.
        player.get<Tasks>().accepted[reached->id] = progressAt(*reached, reached->goal == EVENT_NPC);
    }
}

// Completes the main quest whatever its progress, with the usual awards and the next quest. Like
// handInFinishedTasks, it must return right away because the map has changed.
static void finishMainTask(Player& player, const CommandArgs&) {
    for (const auto& [taskId, progress] : player.get<Tasks>().accepted) {
        const TaskRow& row = conf::task().at(taskId);
        if (isMain(row)) return complete(player, row, SC_TASK_SUBMIT{Refused::no, taskId});
    }
}

// Connects the quests to the game: four requests, the deeds that advance them, the start at a
// chosen level and the command that skips a quest.
static const Feature tasks("task", [](Game& game) {
    game.on(onCSTaskInfo);
    game.on(onCSTaskAccept);
    game.on(onCSTaskSubmit);
    game.on(onCSTaskGetAward);
    game.onDeed(countDeed);
    game.onStartAtLevel(prepareTasks);
    game.addCommand("task", finishMainTask);
});

}
