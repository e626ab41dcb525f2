#pragma once
// The main screen, as other features can use it. Before openBattleUI() these functions do nothing, and return false or
// null. Hud.h explains how a feature adds parts.

#include "core/base/Motion.h"
#include "core/managers/UIManager.h"
#include "qkgame/MainUIEvents.h"

class ActorVo;
enum class FUNCBTNDEFINE : int;

namespace Event {
// ---- events from the main screen
struct BATTLEUI_LOADJ_COMP {};  // the main screen is complete; sent each time it is built
// The icons at the upper right have been folded away (true), or are back.
struct MultiDamageRankVisible {
    bool flag;
};
struct TaskTraceZoomAct {
    bool isShow;  // the quests at the left edge are back; false: folded away
};
struct RockerTouchStart {};
struct RockerTouchEnd {};
struct CollectBarFinish {};
// A new function's icon has reached its button, where its guide starts.
struct FunctionLanded {
    FUNCBTNDEFINE btnId;
    int guideId;
};
// The first recharge's icon was placed again or copied. Its feature adds the picture of the gift, or removes it.
struct RefreshFirstChargeShow {
    DisplayObject* target = nullptr;  // the icon's copy, in a menu or as a reminder
};
// The menu of folded icons has opened.
struct FoldedIconsShown {
    Control& icons;  // each child is named like its button (BtnInfo::btnName)
};
// Sent at each check while the anger skill's button shows or the anger is 0.
struct AngerSkillTurn {};
// The player targets a boss, or no longer does. Panels in the middle of the window make room for the fight.
struct BossFight {
    bool isOn;
};

// ---- events for the main screen
// A dialog needs the window's left edge (false), or has closed (true).
struct MainSceneHideLeftView {
    bool isVisible;
};
// The server lets the player enter a dungeon, or he has logged in inside one.
struct DupApply {
    int dupId;
};
// The player asks to leave a dungeon, or is back on a common map.
struct DupExit {};
struct LeftPanelsChange {};  // the conditions of the panels at the left edge may have changed (Hud::addCornerPanel)
struct RemoveHpBar {};       // the target's
// The radar beside the icons at the upper right slides out of the window or back.
struct RadarMapShow {
    bool flag;
};
// A line of the story will be shown at the player's feet. Other things there make room.
struct StoryWords {
    float delay, seconds;
};

// Folds the quests at the left edge away or back (Zoom), or hides and shows them (Directly).
struct TaskTraceZoomShow {
    bool noAct = false;  // without an animation
};
struct TaskTraceZoomHide {
    bool noAct = false;
};
struct TaskTraceDirectlyHide {};
struct TaskTraceDirectlyShow {};
}

namespace RadarPlace {
constexpr float width = 140, height = 135, slidesBy = 166, slideSeconds = 0.3f;
}

enum class HudCorner { skills, functions };  // functions: the buttons that open windows

namespace BattleUIInterface {

void openBattleUI();
bool isBattleUIReady();

// ---- Parts that a feature can hide. They stay hidden until the feature shows them, even if their group slides in.
enum class Area { task, layMid, activity, timetable, playerHead, right, enemyHp, pkMode };
void setHidden(Area area, bool hidden);
bool isHidden(Area area);
inline void showTask() { setHidden(Area::task, false); }
inline void hideTask() { setHidden(Area::task, true); }
inline void showLayMid() { setHidden(Area::layMid, false); }
inline void hideLayMid() { setHidden(Area::layMid, true); }
inline void showPkmode() { setHidden(Area::pkMode, false); }
inline void hidePkmode() { setHidden(Area::pkMode, true); }
void showCrossServerArean();  // for a duel between servers: hides quests, icons, portrait and target
void hideCrossServerArean();  // shows all of these again, except the quests

// ---- The icons at the upper right, without an animation.
void showRightBtns();
void hideRightBtns();

// ---- The lower right corner
void switchButton(HudCorner shown, Motion how);
// Shows the function buttons until the scope ends, then the skills again. Does nothing if a fight needs the skills, or
// if the player has opened the function buttons himself.
void showFunctions(Scope& show, Motion how = Motion::animated);
bool isSwitchSkill();  // the skills are shown
inline void onSwitch() { switchButton(isSwitchSkill() ? HudCorner::functions : HudCorner::skills, Motion::animated); }

// ---- Nodes for guides and for flying icons.
Control* getButton(FUNCBTNDEFINE btnId);  // the button may be hidden
Control* getBagButton();
Control* getCharButton();
Control* getFirstRechargeIcon();
Control* getMasterHeadNode();
Control* getskillIcon(int position);  // position: one of SkillPos
// The button that turns to the next panel or the quests; null while the quests are in front.
Control* getTurnButton();

// ---- The target's bar. Only a boss has a shield there; a shield of 0 is hidden.
ActorVo* getTargetRole();
void updateShield(std::int64_t maxValue, std::int64_t value);
void setShieldVisible(bool visible);

void onRoleSkillUpdate();  // updates the skill buttons after a guide has presented a new skill

// Messages about halos appear here, beside the skill buttons. No value: they appear in the middle of the window.
std::optional<Vec2> getTipsPos();

// ---- Panels at the left edge, by their names in Hud::addLeftPanel().
void addUIToLayLeftMid(std::string_view name, bool replace = false);  // replace: creates an existing panel anew
Panel* getLayLeftMidUILoad(std::string_view name);
// The player has chosen the activity of this panel. It comes to the front, now or as soon as it exists, and panels that
// open automatically don't cover it.
void choosePanel(std::string_view name);

// ---- Bars of icons above the chat, side by side. Their owners create them, with the anchor in the middle. The
// treasure hunter's bar shows only on safe and normal maps.
enum class IconBar { convoy, convoyGuard, treasure };
void showIconBar(IconBar kind, Ref<Control> bar);  // does nothing if this kind has a bar already
void hideIconBar(IconBar kind);
Control* getIconBar(IconBar kind);

}

SCREEN(BuffUI);
SCREEN(StrongerGuideUI, WeakRef<DisplayObject> anchor);
SCREEN(WarSkillUI, int mapType);  // the additional skills of a battlefield
