/*
 * Assembles the main screen from HudPiece objects and passes its life cycle on to them.
 * initLayout() attaches the built-in pieces and those that features registered in hud(), then
 * builds them and starts the registered timers. onShow() refreshes the pieces before it announces
 * that the screen is complete, and a relogin refreshes them again. Other code reaches a piece
 * through findHudPiece(), which searches the cached screen.
 */
#include "modules/battleScene/BattleUI.h"

#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/controls/HaloSelector.h"
#include "modules/battleScene/controls/SkillButtons.h"
#include "modules/battleScene/controls/SpecialButtons.h"
#include "modules/battleScene/entries/FunctionButtons.h"
#include "modules/battleScene/entries/RightIconArea.h"
#include "modules/battleScene/entries/UnlockFlight.h"
#include "modules/battleScene/frame/CornerSwitch.h"
#include "modules/battleScene/frame/Groups.h"
#include "modules/battleScene/frame/IconBars.h"
#include "modules/battleScene/frame/LeftPanels.h"
#include "modules/battleScene/frame/WorldBehind.h"
#include "modules/battleScene/side/NewIconTipsUIManager.h"
#include "modules/battleScene/status/BuffSlots.h"
#include "modules/battleScene/status/CollectBarManager.h"
#include "modules/battleScene/status/DeviceReadouts.h"
#include "modules/battleScene/status/ExpBar.h"
#include "modules/battleScene/status/HpBarManager.h"
#include "modules/battleScene/status/PkModeButton.h"
#include "modules/battleScene/status/PlayerBars.h"
#include "modules/battleScene/status/PlayerBehaviorStateUI.h"
#include "modules/battleScene/status/PlayerHeadUIManager.h"
#include "modules/battleScene/virtualRocker/VirtualRocker.h"
#include "modules/master/Master.h"

// The groups are placed first, because the pieces store the groups' positions when they are added.
void BattleUI::initLayout() {
    Panel::initLayout();
    anchored = true;
    pinGroups();
    letTouchesThrough();
    // The order of these lists is also the order in which the pieces are built, refreshed and
    // hidden.
    addPieces<Groups, CornerSwitch, LeftPanels, IconBars, WorldBehind>();
    addPieces<FunctionButtons, RightIconArea, UnlockFlight, NewIconTipsUIManager>();
    addPieces<PlayerHeadUIManager, PlayerBars, PkModeButton, BuffSlots, HpBarManager, ExpBar, DeviceReadouts>();
    addPieces<CollectBarManager, PlayerBehaviorStateUI>();
    addPieces<SkillButtons, HaloSelector, SpecialButtons, VirtualRockerUI, VirtualRocker>();
    // The registry is read here once. A piece or tick that a feature registers later doesn't join
    // a screen that has already been laid out.
    for (auto make : hud().pieces) pieces_.emplace_back(make())->attach(*this);
    // A loop of its own, so that each piece is attached before the first one builds and may look
    // for another.
    for (auto& piece : pieces_) piece->build();
    for (const Hud::Tick& tick : hud().ticks) addTimer(tick.run, tick.seconds);
}

// The fold over the comma operator runs from left to right, so the pieces are stored in the order
// of the template arguments.
template <class... Pieces> void BattleUI::addPieces() {
    (pieces_.emplace_back(std::make_unique<Pieces>())->attach(*this), ...);
}

void BattleUI::pinGroups() {
    for (const char* group : {"topleft", "lefttask", "leftnotice", "layLeftMid"}) need(group).anchorToLeftTop();
    for (const char* group : {"bottomleft", "overlay"}) need(group).anchorToLeftBottom();
    for (const char* group : {"bottomexp", "bottommid"}) need(group).anchorToBottom();
    need("virtualRocker").anchorToLeftBottom();
    need("topmid").anchorToTop();
    need("topright").anchorToRightTop();
    need("bottomright").anchorToRightBottom();
    // The group is pinned to the lower left corner, so with the screen's own size it covers the
    // whole screen.
    need("overlay").setContentSize(getContentSize());
    need("overlay").setVisible(true);
}

// Touches between a group's nodes go to the world below.
void BattleUI::letTouchesThrough() {
    auto group = [this](const char* path) { return &*find<Control>(path); };
    // The flag is set node by node, so nested groups are listed beside their parents. A new group
    // that should let touches pass needs its own entry.
    for (const char* path : {"topleft",
                             "topleft/char",
                             "topleft/activity",
                             "topmid",
                             "topmid/target",
                             "topright",
                             "topright/activity",
                             "topright/activity2",
                             "topright/timetable",
                             "topright/radarmap",
                             "lefttask",
                             "lefttask/task",
                             "leftnotice",
                             "leftnotice/funcnotice",
                             "layLeftMid",
                             "bottomleft",
                             "bottommid",
                             "bottommid/chat",
                             "bottomright",
                             "bottomright/skill",
                             "bottomright/entry"}) {
        group(path)->isClickThrough = true;
    }
    for (const char* path : {"virtualRocker", "bottomexp", "overlay"}) group(path)->noBoundingBox = true;
}

void BattleUI::onShow() {
    touchEnabled = touchChildren = true;
    // Starts with the skills in the corner, whatever it showed when the screen was last hidden.
    BattleUIInterface::switchButton(HudCorner::skills, Motion::none);
    updateAll();
    listen<Event::EnterGameEnd>([this](const Event::EnterGameEnd& entered) {
        // The first login needs nothing here, because updateAll() has just run. After a relogin
        // the screen is still open, and the pieces must take over the new state.
        if (entered.isRelogin) updateAll();
    });
    // Comes last, so that listeners meet pieces that are already refreshed.
    eventBus().dispatch(Event::BATTLEUI_LOADJ_COMP{});
}

// Runs on each show and after a relogin, so a piece's refresh() must bear being repeated.
void BattleUI::updateAll() {
    for (auto& piece : pieces_) piece->refresh();
}

// The pieces are told but not destroyed; the next onShow() refreshes the same objects.
void BattleUI::onHide() {
    for (auto& piece : pieces_) piece->onHide();
}

// The condition is a plain function pointer, so a lambda that captures something can't be passed.
HudPiece* BattleUI::findPiece(bool (*wanted)(HudPiece&)) const {
    return findIf(pieces_, [&](auto& piece) { return wanted(*piece); });
}

// Asks for the cached screen, not the opened one, so a piece can be found while the screen is
// hidden. Before the screen exists the result is null, and callers must test for it.
HudPiece* findHudPiece(bool (*wanted)(HudPiece&)) {
    auto* screen = static_cast<BattleUI*>(uiManager().getCachedUI(Screen::BattleUI));
    return screen ? screen->findPiece(wanted) : nullptr;
}

void BattleUIInterface::openBattleUI() {
    // If the screen is already open, a second call does nothing, and onShow() doesn't run again.
    if (!isBattleUIReady()) uiManager().openUI(Screen::BattleUI);
}

bool BattleUIInterface::isBattleUIReady() { return uiManager().isUIOpened(Screen::BattleUI); }
