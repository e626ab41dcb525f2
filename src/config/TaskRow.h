#pragma once

#include "core/utils/Conf.h"
#include "protocol/Award.h"

#include <optional>

enum class TaskType : int {
    TYPE_MAIN,
    TYPE_BRANCH,
    TYPE_DAILY,
    TYPE_GUILD,
    TYPE_BOUNTIY = 5,
    TYPE_POWER,
    TYPE_DAILY_TYPE,  // unused
};

// `target` and `total` are the row's goal_target and goal_total.
enum TaskGoal : int {
    EVENT_LEVEL = 1,         // reach level `total`
    EVENT_NPC,               // talk to an NPC
    EVENT_KILL,              // kill `total` monsters of row `target`
    EVENT_COLLECT,           // gather `total` things of row `target`
    EVENT_DUP_EXP,           // reach wave `total` of the experience dungeon
    EVENT_DUP_STRESS = 7,    // pass the tower's dungeon `target`
    EVENT_STRENGTHEN_N,      // strengthen the worn piece at position `target` to level `total`
    EVENT_DUP_STORY,         // pass the story dungeon `target`
    EVENT_DUP_ADVANCE = 11,  // pass the advance dungeon `target`
    EVENT_GUILD,             // join a guild
    EVENT_MAP = 14,          // pass the dungeon on the goal's map; `target` is that map, too
    EVENT_NEWGUIDE_DUP,      // pass the tutorial dungeon on the goal's map
    EVENT_KILL_LEVEL,        // kill `total` monsters; `target` is their minimum level x 1000 + their maximum level
    EVENT_DUP_MUTLI = 18,    // pass the team dungeon `target`
};

// Main quests follow each other in the table's order.
struct TaskRow {
    int id = 0;
    std::string name;
    TaskType type{};
    int level = 1;
    int total = 1;  // cycles per day
    int start_npc = 0, start_npc_scene = 0;
    int end_npc = 0, end_npc_scene = 0;  // the NPC to whom it is handed in; 0: none
    Awards award;
    std::string desc2;  // what the NPC says

    // Only the stand-in reads these.
    TaskGoal goal = EVENT_NPC;
    int goal_target = 0, goal_total = 1, goal_map = 0;
    RECORD(id, name, type, level, total, start_npc, start_npc_scene, end_npc, end_npc_scene, award, desc2, goal,
           goal_target, goal_total, goal_map)

    bool hasEndNpc() const { return end_npc != 0 && end_npc_scene != 0; }
};

struct TaskDesRow {
    int id = 0;
    std::string task_des;
    RECORD(id, task_des)
};

// A main quest of the first chapters. While it runs, the main screen shows a card instead of the quest list.
struct ChapterRow {
    int id = 0;  // the quest's id
    int chapterid = 0;
    int percent = 0;     // the chapter's progress, in 1/100 percent
    int chapterdes = 0;  // the text about the chapter
    RECORD(id, chapterid, percent, chapterdes)
};

// The end of a chapter, for its banner.
struct ChapterAwardRow {
    int id = 0;
    int last_task = 0;       // the quest whose hand-in ends the chapter
    std::string des1, des2;  // title and text
    int award_item = 0, item_num = 1;
    RECORD(id, last_task, des1, des2, award_item, item_num)
};

struct DailyAwardRow {
    int id = 0;           // the lowest level of players who get these awards
    Awards award_list_1;  // for each cycle
    Awards extend_award;  // for completing all cycles
    RECORD(id, award_list_1, extend_award)
};

// An auto-fight spot for a range of levels.
struct MonsterGuajiRow {
    int id = 0;
    int grade_mix = 0, grade_max = 0;  // inclusive
    int mapid = 0, x = 0, y = 0, monster_id = 0;
    RECORD(id, grade_mix, grade_max, mapid, x, y, monster_id)
};

// Events during a main quest. `mode` is the moment that starts them; times are in milliseconds.
enum class GuideMoment : int { always = 0, inProgress = 2, finished, submitted };
struct GuideWord {
    GuideMoment mode{};
    int showTime = 0, delay = 0, imageId = 0;
    RECORD(mode, showTime, delay, imageId)
};
struct GuideSpeech {
    GuideMoment mode{};
    int duration = 0, languageId = 0, npcAvatar = 0, direction = 1;
    RECORD(mode, duration, languageId, npcAvatar, direction)
};
struct GuideSong {
    GuideMoment mode{};
    int startDelay = 0, timePer30px = 0, gap = 0, tailTime = 0, firstVerse = 0, count = 0;
    RECORD(mode, startDelay, timePer30px, gap, tailTime, firstVerse, count)
};
struct GuideNumber {
    GuideMoment mode{};
    int value = 0;
    RECORD(mode, value)
};

struct TaskGuideRow {
    int id = 0;  // the quest's id
    std::optional<GuideWord> taskword;
    std::optional<GuideSpeech> taskword2;
    std::optional<GuideSong> taskword3;
    std::optional<GuideNumber> function_open;
    std::optional<GuideNumber> taskdialog;  // 1: an arrow points at the dialog's button
    RECORD(id, taskword, taskword2, taskword3, function_open, taskdialog)
};

namespace conf {
const Table<TaskRow>& task();
const Table<TaskDesRow>& task_des();
const Table<ChapterRow>& chapter();
const Table<ChapterAwardRow>& chapter_award();
const Table<MonsterGuajiRow>& monster_guaji();
std::vector<const MonsterGuajiRow*> autoFightSpots(std::int64_t level);
const Table<TaskGuideRow>& guide();

const Table<DailyAwardRow>& daily_task_award();
const Table<DailyAwardRow>& guild_task_award();
const Table<DailyAwardRow>& bounty_task_award();
const Table<DailyAwardRow>& physical_task_award();
const DailyAwardRow& dailyAward(TaskType kind, std::int64_t level);  // the highest row up to this level
}
