#pragma once

#include "core/game/BattleCodes.h"
#include "modules/item/AwardList.h"
#include "modules/union/Union.h"

struct GvgWeekRankingRow;

namespace Union {

// `camp` of monsters and players on the war's maps.
using BattleDefine::CAMP_JUSTIC, BattleDefine::CAMP_EVIL;
constexpr int CAMP_NONE = 0;

constexpr int campOf(int faction) {
    return faction == UNION_JUSTIC ? CAMP_JUSTIC : faction == UNION_EVIL ? CAMP_EVIL : CAMP_NONE;
}
constexpr int enemyOf(int faction) { return faction == UNION_JUSTIC ? UNION_EVIL : UNION_JUSTIC; }

// Positions on the map of the land: the two homes, and the imperial city between them.
constexpr int UNION_POS_JUSTIC = 1, UNION_MAP_IMPERIAL_CITY_POS = 7, UNION_POS_EVIL = 13;

enum HelpPage { UNION_HELP_POS = 1, UNION_HELP_WEIWANG, UNION_HELP_CITY_BATTLE, UNION_HELP_CITY_BATTLE_FAST };

enum BattleView { UNION_BATTLE_VIEW_NONE, UNION_BATTLE_VIEW_MAP, UNION_BATTLE_VIEW_BOSS, UNION_BATTLE_VIEW_FLAG };

enum PersonalTaskKind { TASK_FLAG = 1, TASK_CITY, TASK_ENEMY, TASK_ANSWER, TASK_CALL, TASK_TALK };
enum CampTaskKind { CAMP_TASK_TAKE_CITY = 1, CAMP_TASK_HOLD_CITY, CAMP_TASK_ENEMIES, CAMP_TASK_FLAGS };

inline constexpr const char* pictureOfLand = "map/10300/land.jpg";

constexpr int paramAnswers = 311, paramTopCallPrice = 313;  // rows of system_param
int maxAnswers();                                           // how many players can answer one call to arms

int rowOfPost(int post, int faction);  // the row of gvg_position_cfg

std::string nameOf(int faction);  // empty for none
std::string cityName(int sceneId);
std::string clockAt(ServerTime moment);  // "21:30"
std::string describe(const GvgPersonalTask& task);
std::string describe(const GvgCampTask& task);

void reqQuitUnionBattle();
void openHelp(HelpPage page, DisplayObject* anchor = nullptr);  // unfolds from `anchor`
void openCallUI();
void openCallAnswerUI();
void openBossAwardUI(int bossTid);
void openCityAwardUI(int sceneId);

Awards awardsOfWeek(const GvgWeekRankingRow& row);  // including the title and the costume

DisplayObject* taskButton();  // the war panel's button, to which awards fly; nullptr: no panel is open

}

// A city, with its edges and its middle on the screen: its card opens beside it.
struct CityCard {
    int sceneId = 0;
    float left = 0, right = 0, y = 0;
};

struct MilitaryRise {
    int militaryLv = 0;
    // `fight`: the growth of the player's power; `lastFight`: his new power
    std::int64_t talent = 0, fight = 0, lastFight = 0;
};

SCREEN(UnionUI, std::string pageName);
SCREEN(UnionBattleTrackUI);
SCREEN(UnionBattleHelpUI, Union::HelpPage, WeakRef<DisplayObject> anchor);
SCREEN(UnionMilitaryResultUI, MilitaryRise);
SCREEN(UnionTaskWindowUI);
SCREEN(UnionRankHallUI, std::string pageName);
SCREEN(UnionResultUI, SC_GVG_RESULT);
SCREEN(UnionCallUI);
SCREEN(UnionCallAnswerUI);
SCREEN(UnionBossAttackUI);
SCREEN(UnionBossAwardUI, int bossTid);
SCREEN(UnionCityAwardUI, int sceneId);
SCREEN(UnionCityAwardTipUI, CityCard);
