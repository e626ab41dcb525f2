/*
 * Links each area that can have double rewards or special drops to its name, to the function that
 * must be open for it, and to a way of opening it. The table is the single source for this: the
 * name, the double sign and the jump all start by looking up the area's row. An area without a row
 * has an empty name, shows no double rewards and can't be jumped to.
 */
#include "modules/operateActivity/PlayAreas.h"

#include "core/utils/Lang.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/GainWays.h"
#include "modules/operateActivity/ActivityHall.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/operateActivity/OperateActivityInfo.h"
#include "modules/playHall/PlayHall.h"

// PlayArea::go is a plain function pointer without arguments, so the number of the activity or way
// is built into the function as a template argument.
template <int activity> static void goTo() { activities().go(activity); }
template <int way> static void follow() { gainWays().goFrom(nullptr, way); }

// These are template arguments in the table below, so they must be compile-time constants.
static constexpr int wayToCamps = 95, wayToGuildBeast = 36, wayToHeavenBoxes = 102;

// Rows are found by area, not by position, so each area needs a single row. A row without a fourth
// value is opened through gainWays() by its funcId, which must then be a way that gainWays() can
// follow.
static const PlayArea areas[] = {
    {AreaDefine::DUP_STEP, 100369, DUP_STEP},
    {AreaDefine::DUP_STORY, 100370, DUP_STORY},
    {AreaDefine::DUP_EXP, 100371, DUP_EXP},
    {AreaDefine::DUP_LUNJIAN, 100372, DUP_LUNJIAN},
    {AreaDefine::DUP_MULTI, 100373, DUP_MULTI},
    {AreaDefine::DUP_VIP, 100374, DUP_VIP},
    {AreaDefine::ADVENTURE, 100375, ADVENTURE},
    {AreaDefine::EXAM, 100376, EXAM, [] { PlayHall::OpenPlayHall(EXAM); }},
    {AreaDefine::RANK_1V1, 100377, RANK_1V1},
    {AreaDefine::DIG_TREASURE, 100378, TREASURE, goTo<ACTIVITY_ID::TREASURE>},
    {AreaDefine::CONVOY, 100379, CONVOY, [] { PlayHall::OpenPlayHall(CONVOY); }},
    {AreaDefine::TRIPARTITE, 100380, PLAYHALL_WAR, follow<wayToCamps>},
    {AreaDefine::PVPPT, 100381, PVPPT},
    {AreaDefine::CROSS_1V1, 100383, CROSSSERVERARENA},
    {AreaDefine::WORLD_BOSS, 100384, PLAYHALL_BOSS, goTo<ACTIVITY_ID::WORLD_BOSS1>},
    {AreaDefine::GUILD_BOSS, 100385, PLAYHALL_BOSS, follow<wayToGuildBeast>},
    {AreaDefine::CITY_WAR, 100386, ATTACK_CITY, goTo<ACTIVITY_ID::ATTACK_CITY>},
    {AreaDefine::MAZE, 100387, MAZE, goTo<ACTIVITY_ID::MAZE1>},
    {AreaDefine::HEAVEN_BOX, 100388, HEAVEN_BOX, follow<wayToHeavenBoxes>},
    {AreaDefine::FIVE_EXP, 100389, FIVE_EXP},
    {AreaDefine::TIME_LIST, 100390, FUNC_TIME_LIST, [] { uiManager().openUI(Screen::PlayHallUI, "timetable"); }},
    {AreaDefine::EQUIP_ZQ, 100391, MOUNT_HORSE},
    {AreaDefine::EQUIP_YY, 100392, MOUNT_WING},
    {AreaDefine::EQUIP_FQ, 100393, MOUNT_FABAO},
    {AreaDefine::EQUIP_SB, 100394, MOUNT_SHENBIN},
    {AreaDefine::EQUIP_CW, 100395, MOUNT_PETWEAPON},
    {AreaDefine::EQUIP, 100397, EQUIP_STRENGTH},
    {AreaDefine::STOME, 100398, EQUIP_INLAY},
    {AreaDefine::SKILL, 100400, DUP_STEP},  // the dungeon that drops skill books
    {AreaDefine::SWORD_POOL, 100401, SWORD_POOL},
    {AreaDefine::EQUIP_LQ, 100402, PET_HORSE},
    {AreaDefine::EQUIP_LY, 100403, PET_WING},
    {AreaDefine::TIANGANG, 100405, TIANGANG},
    {AreaDefine::MOUNT_PET, 100407, MOUNT_PET},
    {AreaDefine::GUILD_WAR, 100382, GUILD_WAR, goTo<ACTIVITY_ID::GUILD_WAR>},
    {AreaDefine::CATCH_MICE, 100408, CATCH_MICE, goTo<ACTIVITY_ID::CATCH_MICE1>},
    {AreaDefine::CROSS_BOSS, 100901, CROSS_BOSS, goTo<ACTIVITY_ID::CROSS_SERVER_BOSS_1>},
    {AreaDefine::UNION_BATTLE, 134094, UNION, goTo<ACTIVITY_ID::UNION_BATTLE>},
};

const PlayArea* playArea(AreaDefine area) { return findIn(areas, area, &PlayArea::area); }

std::string nameOfArea(AreaDefine area) {
    const PlayArea* row = playArea(area);
    return row ? lang(row->name) : "";
}

bool OperateActivity::bHadDoubleInfo(AreaDefine area) {
    const PlayArea* row = playArea(area);
    // The row is tested first because funcId is read from it. The hall's own function must be open
    // as well as the area's.
    return row && FuncOpen::checkSysFuncOpen(OPERATE_ACTIVITY) && FuncOpen::checkSysFuncOpen(row->funcId) &&
           operateActivityInfo().bHadDoubleInfo(area);
}

void OperateActivity::jumpToFunc(AreaDefine area) {
    const PlayArea* row = playArea(area);
    if (!row) return;
    // This comes before the hall is closed, so a refused player stays on the page and reads the
    // area's name with the condition for opening it.
    if (!FuncOpen::checkSysFuncOpen(row->funcId)) {
        return refuse(lang(row->name) + "：" + FuncOpen::getOpenCondition(row->funcId));
    }
    uiManager().closeUI(Screen::OperateActivityHallUI);
    if (row->go) row->go();
    else gainWays().goFrom(nullptr, row->funcId);
}
