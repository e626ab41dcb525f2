/*
 * Turns the war's ids, table rows and task records into texts and award lists for display, keeping
 * no state of its own. Name lookups give an empty text for an unknown id, while both `describe`
 * functions need the task's id to be in its table.
 */
#include "modules/union/UnionDefine.h"

#include "config/SceneRow.h"
#include "config/SystemParamRow.h"
#include "config/TimeOfDay.h"
#include "config/UnionRow.h"
#include "core/utils/Lang.h"
#include "core/utils/Time.h"

namespace Union {

int maxAnswers() { return conf::systemParam(paramAnswers); }

// Post 3 of faction 2 is row 2003. Zero and negative posts stay as they are, whatever the faction.
int rowOfPost(int post, int faction) { return post > 0 ? faction * 1000 + post : post; }

std::string getPositionName(std::int64_t row) {
    const GvgPositionRow* post = conf::gvg_position_cfg().find(row);
    return post ? lang(post->name) : "";
}

std::string nameOf(int faction) {
    return faction == UNION_JUSTIC || faction == UNION_EVIL ? lang(UNION_NAME[faction - 1]) : "";
}

std::string cityName(int sceneId) {
    const SceneRow* scene = conf::scene().find(sceneId);
    return scene ? scene->name : "";
}

Awards awardsOfWeek(const GvgWeekRankingRow& row) {
    Awards awards = row.award;
    for (int honour : {row.title_z, row.dress}) {
        if (honour != 0) awards.push_back({.itemTId = honour});
    }
    return awards;
}

std::string clockAt(ServerTime moment) {
    // Seconds are cut off: second 77459 of the day falls in minute 1290, which gives "21:30".
    int minutes = int(Time::secondOfDay(moment) / 60);
    return TimeOfDay{minutes / 60, minutes % 60}.text();
}

static std::string progressOf(int done, int all) { return std::to_string(done) + "/" + std::to_string(all); }

std::string describe(const GvgPersonalTask& task) {
    return lang(conf::gvg_personal_task_cfg().at(task.id).describe_lang, progressOf(task.progress, task.num));
}

std::string describe(const GvgCampTask& task) {
    const GvgCampTaskRow& row = conf::gvg_camp_task_cfg().at(task.id);
    // City tasks carry a scene id in `maxprogress`, not an amount to reach.
    bool isOfACity = row.type == CAMP_TASK_TAKE_CITY || row.type == CAMP_TASK_HOLD_CITY;
    return lang(row.describe_lang, clockAt(task.time),
                isOfACity ? cityName(task.maxprogress) : progressOf(task.progress, task.maxprogress));
}

}
