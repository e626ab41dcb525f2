/*
 * Builds the texts that describe a quest to the player: its type, title, description and current
 * goal. Fixed wording comes from lang() by text number, names come from the config tables, and
 * progress comes from the accepted quest that taskInfo() holds. getContent looks for an accepted
 * quest first and for an offer second; acceptedContent then picks a state text or passes the
 * current goal to goalText. An id without a row, a trigger or a goal mostly ends in an empty text
 * instead of an error.
 */
#include "config/DupRow.h"
#include "config/MonsterRow.h"
#include "config/SceneRow.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/task/Task.h"

namespace TaskLogic {

using enum TaskType;

std::string getTypeName(TaskType type) {
    constexpr int textMain = 19011, textBranch = 19012, textDaily = 19013, textOfGuild = 19014, textBounty = 19015,
                  textStamina = 71015;
    switch (type) {
    case TYPE_MAIN: return lang(textMain);       // 主线
    case TYPE_BRANCH: return lang(textBranch);   // 支线
    case TYPE_DAILY: return lang(textDaily);     // 日常
    case TYPE_GUILD: return lang(textOfGuild);   // 帮派
    case TYPE_BOUNTIY: return lang(textBounty);  // 悬赏
    case TYPE_POWER: return lang(textStamina);   // 体力
    default: return "";
    }
}

constexpr int textTitle = 69009;  // "{0}{1}"; the second part stays empty

// A daily quest shows its cycle behind the name, for example 3 of 10; once finished it shows the
// total twice, 10 of 10. Other quests that wait for a level show that level instead of their name.
std::string getName(int taskId) {
    constexpr int textWithCycle = 69008, textReachLevel = 69004;
    const TaskRow* row = conf::task().find(taskId);
    const TaskAccept* accepted = taskInfo().getAccept(taskId);
    if (!row) return "";
    if (accepted && isDaily(row->type)) {
        return lang(textWithCycle, row->name, accepted->isFinish ? accepted->total : accepted->cycle, accepted->total);
    }
    bool waitsForLevel = accepted && accepted->asksFor(EVENT_LEVEL);
    return lang(textTitle, waitsForLevel ? lang(textReachLevel, accepted->goal()->total) : row->name, "");
}

std::string getDescription(int taskId) {
    const TaskDesRow* row = conf::task_des().find(taskId);
    return row ? row->task_des : "";
}

// A missing row gives a warning and an empty name, so a wrong id in the config still leaves a
// usable sentence.
template <class Row> static std::string nameIn(const Table<Row>& table, int id) {
    const Row* row = table.find(id);
    if (!row)
        warnOnce("a quest names " + std::string(typeName<Row>()) + " " + std::to_string(id) + ", which isn't there");
    return row ? row->name : "";
}

// The eight texts are numbered in a row: position 1 is text 10589 and position 8 is 10596. Other
// positions give an empty name.
static std::string nameOfPosition(int position) {
    constexpr int textFirstPosition = 10589, positions = 8;
    return position >= 1 && position <= positions ? lang(textFirstPosition + position - 1) : "";
}

static std::string goalText(const TaskContent& goal) {
    constexpr int textKill = 69005, textGather = 69006, textKillByLevel = 69064, textPassWave = 69013,
                  textPassDungeon = 69014, textPassWithTeam = 69022, textStrengthen = 69015, textJoinGuild = 69016,
                  textPassMap = 69017, textPassTrial = 88003;
    // Split for all kinds of goals, but it only means something for EVENT_KILL_LEVEL, whose target
    // packs two levels; elsewhere the target is an id or a position.
    auto [lowest, highest] = getKillLevel(goal.target);
    switch (goal.contentType) {
    case EVENT_LEVEL:
        // advises daily quests and auto-fight, or the sword pool
        return lang(master().state().nextPoolPrize == 0 ? 89368 : 102001);
    case EVENT_KILL: return lang(textKill, nameIn(conf::monster(), goal.target), goal.num, goal.total);       // 击败
    case EVENT_COLLECT: return lang(textGather, nameIn(conf::monster(), goal.target), goal.num, goal.total);  // 采集
    case EVENT_KILL_LEVEL: return lang(textKillByLevel, lowest, highest, goal.num, goal.total);  // 击败 35-45 级怪物
    case EVENT_DUP_EXP: return lang(textPassWave, goal.total);                                   // 经验副本通过第 3 波
    case EVENT_DUP_STRESS:
    case EVENT_DUP_STORY:
    case EVENT_DUP_ADVANCE: return lang(textPassDungeon, nameIn(conf::duplicate(), goal.target));   // 通关
    case EVENT_DUP_MUTLI: return lang(textPassWithTeam, nameIn(conf::duplicate(), goal.target));    // 组队通关
    case EVENT_STRENGTHEN_N: return lang(textStrengthen, nameOfPosition(goal.target), goal.total);  // 强化到 3 级
    case EVENT_GUILD: return lang(textJoinGuild);                                                   // 加入一个帮派
    case EVENT_MAP: return lang(textPassMap, nameIn(conf::scene(), goal.target));                   // 闯入
    // This goal is named after its map, so it reads mapId where the cases above read target.
    case EVENT_NEWGUIDE_DUP: return lang(textPassTrial, nameIn(conf::scene(), goal.mapId));         // 通过……的试炼
    default: return "";
    }
}

// The order of the tests matters: a daily quest of an earlier day comes before its progress, and a
// completed day before the goal. The flag in the result marks quests that are done or have an
// award waiting.
static TaskGoalText acceptedContent(const TaskRow& row, const TaskAccept& accepted) {
    constexpr int textDayDone = 100527, textSeeNpc = 69003, textDone = 100528;
    if (isDaily(row.type) && !accepted.belongsToToday()) return {lang(textOfYesterday), true};
    bool awardWaits = isDaily(row.type) && isDailyTaskFinish(&accepted);
    if (awardWaits && accepted.isFinish && accepted.cycle == accepted.total) return {lang(textDayDone), true};
    // A daily quest can have an award waiting while its next cycle runs, so the goal text and the
    // flag may appear together. Without a goal, the quest's name stands in.
    if (!accepted.isFinish) return {accepted.goal() ? goalText(*accepted.goal()) : row.name, awardWaits};
    if (row.type != TYPE_MAIN) return {row.name + lang(textDone), true};
    if (!row.hasEndNpc()) return {row.name, true};
    const SceneNpc* npc = getNpcConfig(row.end_npc_scene, row.end_npc);
    // The main quest is finished but must still be handed in, so the text sends the player to the
    // NPC and the flag isn't set.
    return {lang(textSeeNpc, npc ? npc->npctitle : "")};
}

static int textOfOffer(int taskId) {
    switch (taskId) {
    case TaskDefine::DAILY_TASK_ID:
    case TaskDefine::POWER_TASK_ID: return 89200;    // 点击领取今日任务
    case TaskDefine::GUILD_TASK_ID: return 89201;    // 点击领取帮派任务
    case TaskDefine::BOUNTIY_TASK_ID: return 89202;  // 点击揭下悬赏榜
    default: return 69007;                           // 可接取
    }
}

TaskGoalText getContent(int taskId) {
    if (const TaskAccept* accepted = taskInfo().getAccept(taskId)) {
        return acceptedContent(conf::task().at(taskId), *accepted);
    }
    return {taskInfo().getTrigger(taskId) ? lang(textOfOffer(taskId)) : ""};
}

// Has its own wording for the two kinds of kill goals; other kinds, and quests that aren't
// accepted, give an empty text.
std::string getDailyContent(int taskId) {
    constexpr int textKill = 69057, textKillOfLevels = 69065;
    const TaskAccept* accepted = taskInfo().getAccept(taskId);
    const TaskContent* goal = accepted ? accepted->goal() : nullptr;
    if (!goal) return "";
    if (goal->contentType == EVENT_KILL) {
        return lang(textKill, nameIn(conf::monster(), goal->target), goal->num, goal->total);
    }
    auto [lowest, highest] = getKillLevel(goal->target);
    return goal->contentType == EVENT_KILL_LEVEL ? lang(textKillOfLevels, lowest, highest, goal->num, goal->total) : "";
}

// Cuts off the remainder instead of rounding: 9999 stays as it is, while 25999 becomes 2 and the
// unit text.
std::string numToStr(std::int64_t number) {
    constexpr int textTenThousand = 10443;
    return number < 10000 ? std::to_string(number) : std::to_string(number / 10000) + lang(textTenThousand);
}

// Unpacks a level range stored as lowest * 1000 + highest: 35045 gives 35 and 45.
std::pair<int, int> getKillLevel(int target) { return {target / 1000, target % 1000}; }

}
