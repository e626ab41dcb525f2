#pragma once

#include "config/FuncOpenDefine.h"
#include "modules/master/ClosedEntry.h"
#include "platform/base/Geometry.h"

#include <array>
#include <optional>
#include <span>
#include <string>
#include <vector>

// The number decides the row: see rowOf().
enum class FUNCBTNDEFINE : int {
    NONE = 0,
    ROLE = 1,
    PET,  // mounts and the other growth lines
    FORGE,
    CHAR_LUOMO,
    PHOTO,  // the atlas of monster cards
    GUILD,
    RANK,
    SHOP,
    RUNE,
    YINYUAN,
    MARKET,
    UNION,
    BOSS = 51,
    PLAY,
    COPY,
    MULTIDUP,
    FEEDBACK,
    OPERATEACTIVITY = 101,
    CLASSIFY,
    OPENSERVER,
    WELFARE,
    SEVENDAYLOGIN,
    DAILYLOTTERY,
    INVESTPLAN,
    HUNDREDFEEDBACK,
    CONVOYTITLE = 110,
    EXPLORATION,
    FESTIVALACTIVITY,
    PYRAMID,
    TURNPLATE,
    KICKEGG,
    HAPPY_7_DAY,
    CASH_GIFT,
    NIAN_SHOU,
    FESTIVALACTIVITY2,
    SEARCHGOLD,
    RANKFUND,
    FIRSTCHARGEGIFT = 149,
    PAY = 151,
    RESDOWNLOAD,
    STAMINA,
    POOL = 201,
    OPENCLASSIFY = 1001,
};
using FuncButtons = std::vector<FUNCBTNDEFINE>;

// The highest button number of each row. Only TOP_LEFT is above its row: from that number on, buttons are in ROW_ACTIVITY.
namespace FUNCBTNLINE {
constexpr int BOTTOM = 49, TOP = 99, TOP2 = 149, TOP3 = 199, TOP_LEFT = 249;
}

enum FuncRow : int {
    ROW_BOTTOM,    // bottomright/entry, which alternates with the skill buttons
    ROW_TOP,       // topright/activity
    ROW_ACTIVITY,  // below ROW_TOP, in the same group
    ROW_TOP3,      // topright/activity2
    ROW_TOP_LEFT,  // topleft/activity
};
using FuncRows = std::array<FuncButtons, 5>;  // in the order of FuncRow

// A button, or the icon of a function that has no button of its own. The badge called btnName is the button's red dot.
struct BtnInfo {
    FUNCBTNDEFINE finalPosIndex;  // the button itself, or the one to which the icon flies
    const char* btnName;
    const char* icon;
    int text;  // the id of the caption
    std::string funcName() const;
};

// Buttons that fold behind a single one. ICON_TIPS doesn't fold: it lists possible reminders (RightIconArea.h).
enum class BtnGroup { ICON_TIPS = -1, ACTIVITY = 1, OPEN_ACTIVITY, COPYGROUP, FESTIVAL_ACTIVITY, MORE_ACTIVITY };

namespace FuncOpenDefine {

constexpr int TOTALBTNNUM = 43;
constexpr int ACTIVITY_LINE_MAX_NUM = 5;  // if there are more, four stay, and the rest fold behind CLASSIFY
constexpr Vec2 IMGFUNCPOSOFFSET{0, 80};   // from the centre of the window to where a new icon starts to fly

std::span<const BtnInfo> BTNINFOCNF();
const BtnInfo* btnInfo(FUNCBTNDEFINE button);         // nullptr: there is no such button
const BtnInfo* otherBtnInfo(SYSFUNCDEFINE function);  // nullptr: it has no icon of its own
std::optional<FuncRow> rowOf(FUNCBTNDEFINE button);
ClosedEntry backstageEntry(SYSFUNCDEFINE function);  // if the server closes this entry, the function's button is hidden

FuncButtons CLASSIFY(BtnGroup group);  // for ACTIVITY: those that don't fit in the row
FuncButtons WELFARE_LIST();            // what CLASSIFY(ACTIVITY) returns until the row is arranged
FuncButtons FuncIconShowOrder();       // the activity row, from the left

bool checkActivityBtnOpen(FUNCBTNDEFINE button);  // a function with this button is open
int getClassifyOpenNum(BtnGroup group);
// The number of open buttons in the button's folded group; none: it is in no group. With none or 1, the button stays in
// the row.
std::optional<int> checkInClassify(FUNCBTNDEFINE button);

}
