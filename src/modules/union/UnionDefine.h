#pragma once
// What the war of the factions is made of.

#include "modules/item/AwardList.h"
#include "modules/union/Union.h"

struct GvgWeekRankingRow;

namespace Union {

// Camps of monsters and players on its maps.
constexpr int CAMP_NONE = 0, CAMP_JUSTIC = 10, CAMP_EVIL = 20;

constexpr int campOf(int faction) {
    return faction == UNION_JUSTIC ? CAMP_JUSTIC : faction == UNION_EVIL ? CAMP_EVIL : CAMP_NONE;
}
constexpr int enemyOf(int faction) { return faction == UNION_JUSTIC ? UNION_EVIL : UNION_JUSTIC; }

// Places on the painted land: the two homes, and the imperial city between them.
constexpr int UNION_POS_JUSTIC = 1, UNION_MAP_IMPERIAL_CITY_POS = 7, UNION_POS_EVIL = 13;

// Pages of the rules.
enum HelpPage { UNION_HELP_POS = 1, UNION_HELP_WEIWANG, UNION_HELP_CITY_BATTLE, UNION_HELP_CITY_BATTLE_FAST };

enum BattleView { UNION_BATTLE_VIEW_NONE, UNION_BATTLE_VIEW_MAP, UNION_BATTLE_VIEW_BOSS, UNION_BATTLE_VIEW_FLAG };

enum PersonalTaskKind { TASK_FLAG = 1, TASK_CITY, TASK_ENEMY, TASK_ANSWER, TASK_CALL, TASK_TALK };
enum CampTaskKind { CAMP_TASK_TAKE_CITY = 1, CAMP_TASK_HOLD_CITY, CAMP_TASK_ENEMIES, CAMP_TASK_FLAGS };

inline constexpr const char* pictureOfLand = "map/10300/land.jpg";

constexpr int paramAnswers = 311, paramCallHint = 313;  // of system_param
int maxAnswers();                                       // players that one call to arms can have

int rowOfPost(int post, int faction);  // of gvg_position_cfg

std::string nameOf(int faction);  // "" for none
std::string cityName(int sceneId);
std::string clockAt(ServerTime moment);  // 21:30
std::string describe(const GvgPersonalTask& task);
std::string describe(const GvgCampTask& task);

void reqQuitUnionBattle();
void openHelp(HelpPage page, DisplayObject* anchor = nullptr);  // it grows out of that
void openCallUI();
void openCallAnswerUI();
void openBossAwardUI(int bossTid);
void openCityAwardUI(int sceneId);

Awards awardsOfWeek(const GvgWeekRankingRow& row);  // with its title and its costume

DisplayObject* taskButton();  // of the war's panel, where the awards of tasks fly to; nullptr: there is no panel

}

// A city's card stands beside it: between these, and at that height.
struct CityCard {
    int sceneId = 0;
    float left = 0, right = 0, y = 0;
};

// A promotion: what his power is now, and by how much it has grown.
struct MilitaryRise {
    int militaryLv = 0;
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
