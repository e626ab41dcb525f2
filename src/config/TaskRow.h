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
    TYPE_DAILY_TYPE,  // no quest has it: the heading of the daily kinds in the quest window
};

// What a quest asks for, and what its `target` and `total` then mean.
enum TaskGoal : int {
    EVENT_LEVEL = 1,         // to reach level `total`
    EVENT_NPC,               // to talk
    EVENT_KILL,              // `total` monsters of row `target`
    EVENT_COLLECT,           // the same, to be gathered
    EVENT_DUP_EXP,           // wave `total` of the experience dungeon
    EVENT_DUP_STRESS = 7,    // the tower's dungeon `target`
    EVENT_STRENGTHEN_N,      // the worn piece at position `target`, to level `total`
    EVENT_DUP_STORY,         // the story dungeon `target`
    EVENT_DUP_ADVANCE = 11,  // the advance dungeon `target`
    EVENT_GUILD,             // to join one
    EVENT_MAP = 14,          // the dungeon on the goal's map, which `target` names too
    EVENT_NEWGUIDE_DUP,      // the tutorial dungeon on the goal's map
    EVENT_KILL_LEVEL,        // `total` monsters; `target` is their lowest level x 1000 + their highest
    EVENT_DUP_MUTLI = 18,    // the team dungeon `target`
};

// A quest. Main quests follow each other in the table's order.
struct TaskRow {
    int id = 0;
    std::string name;
    TaskType type{};
    int level = 1;
    int total = 1;  // cycles a day
    int start_npc = 0, start_npc_scene = 0;
    int end_npc = 0, end_npc_scene = 0;  // 0: it needs no hand-in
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
    std::string task_des;  // what the quest is about
    RECORD(id, task_des)
};

// A main quest of the first chapters. During it, the main screen shows a card in place of the quest list.
struct ChapterRow {
    int id = 0;  // the quest
    int chapterid = 0;
    int percent = 0;     // the chapter's progress, in hundredths
    int chapterdes = 0;  // the text about the chapter
    RECORD(id, chapterid, percent, chapterdes)
};

// The end of a chapter, for its banner.
struct ChapterAwardRow {
    int id = 0;
    int last_task = 0;       // the quest whose hand-in ends it
    std::string des1, des2;  // title and text
    int award_item = 0, item_num = 1;
    RECORD(id, last_task, des1, des2, award_item, item_num)
};

// The awards of a daily quest kind, from a level on.
struct DailyAwardRow {
    int id = 0;
    Awards award_list_1;  // for each cycle
    Awards extend_award;  // for all of them
    RECORD(id, award_list_1, extend_award)
};

// An auto-fight spot for a range of levels.
struct MonsterGuajiRow {
    int id = 0;
    int grade_mix = 0, grade_max = 0;  // both included
    int mapid = 0, x = 0, y = 0, monster_id = 0;
    RECORD(id, grade_mix, grade_max, mapid, x, y, monster_id)
};

// Events in the course of a main quest. Each begins with its moment; times are milliseconds.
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
    int id = 0;  // the quest
    std::optional<GuideWord> taskword;
    std::optional<GuideSpeech> taskword2;
    std::optional<GuideSong> taskword3;
    std::optional<GuideNumber> function_open;  // the function that is announced
    std::optional<GuideNumber> taskdialog;     // 1: an arrow points at the dialog's button
    RECORD(id, taskword, taskword2, taskword3, function_open, taskdialog)
};

namespace conf {
const Table<TaskRow>& task();
const Table<TaskDesRow>& task_des();
const Table<ChapterRow>& chapter();
const Table<ChapterAwardRow>& chapter_award();
const Table<MonsterGuajiRow>& monster_guaji();
std::vector<const MonsterGuajiRow*> huntingPlaces(std::int64_t level);  // the auto-fight spots for that level
const Table<TaskGuideRow>& guide();

const Table<DailyAwardRow>& daily_task_award();
const Table<DailyAwardRow>& guild_task_award();
const Table<DailyAwardRow>& bounty_task_award();
const Table<DailyAwardRow>& physical_task_award();
const DailyAwardRow& dailyAward(TaskType kind, std::int64_t level);  // the last row that this level has reached
}
