#pragma once
// The main screen, which lies over the world: what features may ask of it. Without a main screen nothing happens, and
// each answer is false or null. How a feature adds its button, badge, message icon or left panel tells Hud.h.

#include "core/managers/UIManager.h"
#include "qkgame/MainUIEvents.h"

class ActorVo;
enum class FUNCBTNDEFINE : int;

namespace Event {
// ---- told by it
struct BATTLEUI_LOADJ_COMP {};  // it is complete; once for each main screen
// The icons at the upper right have left their corner to others, or taken it back.
struct MultiDamageRankVisible {
    bool flag;
};
struct TaskTraceZoomAct {
    bool isShow;
};
struct RockerTouchStart {};
struct RockerTouchEnd {};
struct CollectBarFinish {};
// A new function's icon has flown to its button: there its guide begins.
struct FunctionLanded {
    FUNCBTNDEFINE btnId;
    int guideId;
};
// The first recharge's icon has been placed anew, and its showcase hangs on it.
struct RefreshFirstChargeShow {
    DisplayObject* target = nullptr;  // the icon's copy among those that are folded away
};
// The icons that were folded away are shown.
struct FoldedIconsShown {
    Control& icons;  // named as their buttons
};
// The button of the anger skill has come, or the player has no anger left.
struct AngerSkillTurn {};
// The player's target is a boss, or no longer. What stands in the middle of the window gives way to the fight.
struct BossFight {
    bool isOn;
};

// ---- told to it
// A dialog needs the left edge, or gives it back.
struct MainSceneHideLeftView {
    bool isVisible;
};
// The player is let into a dungeon, or has logged in there.
struct DupApply {
    int dupId;
};
// He asks to leave a dungeon or a boss, and again when he stands outside.
struct DupExit {};
struct LeftPanelsChange {};  // one may belong there now, or no longer (Hud::addCornerPanel)
struct RemoveHpBar {};       // the target's
// The radar beside the icons at the upper right slides out of the window, or comes back. They take its room.
struct RadarMapShow {
    bool flag;
};
// A painted line will stand at the player's feet for so long; what else stands there makes way.
struct StoryWords {
    float delay, seconds;
};

// The quests at the left edge: slide in or out; vanish or come back.
struct TaskTraceZoomShow {
    bool noAct = false;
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

namespace BattleUIInterface {

void openBattleUI();
bool isBattleUIReady();

// ---- What a feature hides stays hidden until it is shown again, whatever slides meanwhile.
enum class Area { task, layMid, activity, timetable, playerHead, right, enemyHp, pkMode };
void setHidden(Area area, bool hidden);
bool isHidden(Area area);
inline void showTask() { setHidden(Area::task, false); }
inline void hideTask() { setHidden(Area::task, true); }
inline void showLayMid() { setHidden(Area::layMid, false); }
inline void hideLayMid() { setHidden(Area::layMid, true); }
inline void showPkmode() { setHidden(Area::pkMode, false); }
inline void hidePkmode() { setHidden(Area::pkMode, true); }
void showCrossServerArean();  // a duel between servers needs neither quests, icons, head nor target
void hideCrossServerArean();  // all of these come back but the quests

// ---- The icons at the upper right, at once.
void showRightBtns();
void hideRightBtns();

// ---- The lower right corner shows the skills or the function buttons.
void switchButton(bool toSkills, bool animated);
void showFunctions(Scope& show, bool animated = true);  // until it ends; then his skills are back. None in a fight
bool isSwitchSkill();
inline void onSwitch() { switchButton(!isSwitchSkill(), true); }

// ---- Nodes to point at and to fly to.
Control* getButton(FUNCBTNDEFINE btnId);  // it may be hidden
Control* getBagButton();
Control* getCharButton();
Control* getFirstRechargeIcon();
Control* getMasterHeadNode();
Control* getskillIcon(int position);  // of SkillPos
Control* getTurnButton();             // leads back to the quests; null while they are in front (CornerPanel.h)

// ---- The target's bar. A shield shows under a boss's only, and goes with a value of 0.
ActorVo* getTargetRole();
bool isFightingBoss();
void updateShield(std::int64_t maxValue, std::int64_t value);
void setShieldVisible(bool visible);

// ---- The skill buttons.
void onRoleSkillUpdate();  // a guide has presented a new skill, which now shows on its button

// Where a change of halo is told: among the skill buttons. Without a main screen, in the middle of the window.
std::optional<Vec2> getTipsPos();

// ---- Panels at the left edge, by the names of Hud::addLeftPanel().
void addUIToLayLeftMid(std::string_view name, bool replace = false);
Panel* getLayLeftMidUILoad(std::string_view name);
// The player sets out for the activity of this panel. It comes to the front, now or once it is there, and stays in front
// of those that come by themselves.
void choosePanel(std::string_view name);

// ---- Bars of icons over the chat, which the screen sets side by side. Their owners make them, with the anchor in the
// middle. The treasure hunter's shows on safe and normal maps only, and its clock stands still elsewhere.
enum class IconBar { convoy, convoyGuard, treasure };
void showIconBar(IconBar kind, Ref<Control> bar);  // one that is there already stays
void hideIconBar(IconBar kind);
Control* getIconBar(IconBar kind);

}

SCREEN(BuffUI);
SCREEN(StrongerGuideUI, WeakRef<DisplayObject> anchor);
SCREEN(WarSkillUI, int mapType);  // the skills that a battlefield lends
