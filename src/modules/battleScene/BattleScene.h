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
struct RadarMapShow {
    bool flag;
};
struct TaskTraceZoomAct {
    bool isShow;
};
struct RockerTouchStart {};
struct RockerTouchEnd {};
struct CollectBarFinish {};
// The player's target is a boss, or no longer. What stands in the middle of the window gives way to the fight.
struct BossFight {
    bool isOn;
};

// ---- told to it
// "EXP + 120".
struct ShowAddExpText {
    std::string text;
};
// The bar runs on, through so many new levels.
struct UpdateExpAction {
    int levels;
};
// The lower right corner is to show the skills, or the function buttons.
struct SwitchBattleUIButton {
    bool isSwitchSkill;
    bool isAction = true;
};
struct SwitchSkill {
    bool flag;
    bool isAction = true;
};
// A dialog needs the left edge, or gives it back.
struct MainSceneHideLeftView {
    bool isVisible;
};
struct RemoveHpBar {};  // the target's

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
bool isSwitchSkill();
inline void onSwitch() { switchButton(!isSwitchSkill(), true); }

// ---- Nodes to point at and to fly to.
Control* getButton(FUNCBTNDEFINE btnId);  // it may be hidden
Control* getBagButton();
Control* getCharButton();
Control* getFirstRechargeIcon();
Control* getMasterHeadNode();
Control* getskillIcon(int position);  // of SkillPos
Control* getTaskItem(int taskId);     // its row among the quests
Control* getTurnButton();             // leads back to the quests; null while they are in front (CornerPanel.h)

// ---- The target's bar. A shield shows under a boss's only, and goes with a value of 0.
ActorVo* getTargetRole();
bool isFightingBoss();
void updateShield(std::int64_t maxValue, std::int64_t value);
void setShieldVisible(bool visible);

// ---- The skill buttons.
void onRoleSkillUpdate();        // a guide has presented a new skill, which now shows on its button
void showChariotSkill(bool on);  // one button in the place of them all
// Numbers on the faction war's two buttons: calls to answer, and calls that are still free.
void setTempBtn1RedDotNum(int count);
void setTempBtn2RedDotNum(int count);

// ---- Guides.
void guideMount();  // an arrow at the mounts' button
void removeTaskGuideArrow();

// ---- Panels at the left edge, by the names of Hud::addLeftPanel().
void addUIToLayLeftMid(std::string_view name, bool replace = false);
Panel* getLayLeftMidUILoad(std::string_view name);

// ---- Bars of icons over the chat, which the screen sets side by side. Their owners make them, with the anchor in the
// middle. The treasure hunter's shows on safe and normal maps only, and its clock stands still elsewhere.
enum class IconBar { convoy, convoyGuard, treasure };
void showIconBar(IconBar kind, Ref<Control> bar);  // one that is there already stays
void hideIconBar(IconBar kind);
Control* getIconBar(IconBar kind);

}

SCREEN(BattleUI);
SCREEN(BuffUI);
SCREEN(StrongerGuideUI, WeakRef<DisplayObject> anchor);
SCREEN(WarSkillUI, int mapType);  // the skills that a battlefield lends
SCREEN(BattleDeadUI, std::string killerName, int deathType, std::int64_t fightDiff, std::int64_t extra);
