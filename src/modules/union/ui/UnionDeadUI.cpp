/*
 * This panel shows who killed the player, his own figure, and the time until he revives in camp. A
 * tap on either button, the end of the countdown, or the setting for automatic revival leads to
 * relive(), which only sends a request.
 */
#include "modules/union/ui/UnionDeadUI.h"

#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/onHook/OnHook.h"
#include "modules/strong/Strong.h"
#include "protocol/MapProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/define/ScreenDefine.h"
#include "qkgame/view/FigurePortrait.h"

static constexpr int textKilledBy = 69538, textRevivesInCampIn = 50108002;
static constexpr double autoReviveAfter = 0.5, adviceAfter = 1.5;

// The layout is shared with deaths on common maps. Parts for those are hidden.
void UnionDeadUI::build() {
    for (const char* name : {"home", "hold", "fight", "gold", "item", "auto", "swordcomparetip"}) {
        find(name)->setVisible(false);
    }
    unionlayer->setVisible(true);
    unionhome->onClick = [this] { relive(); };
    power->onClick = [this] {
        // Uses the shared timers rather than the panel's own after(), so that the advice still
        // opens if this panel has closed within those 1.5 seconds.
        timers().addTimer([] { uiManager().openUI(Screen::StrongUI, 0); }, adviceAfter, 1);
        relive();
    };
}

void UnionDeadUI::onShow(const std::string& killerName) {
    title->setString(richLang(textKilledBy, killerName));
    const PlayerData& own = master().attributes();
    // Removes the figure from an earlier showing.
    feature->removeAllChildren();
    Ref<FigurePortrait> himself = feature->add(createFigurePortrait());
    himself->updateFigure(own.dressId, own.armsFigure);
    fitInto(*feature, *himself);

    // Rounded up, so 0.2 seconds left still reads 1.
    auto secondsLeft = [](double left) { return lang(textRevivesInCampIn, int(std::ceil(left))); };
    // Time already spent dead is taken off, so opening the panel late doesn't prolong the wait: of
    // 20 seconds with 5 gone, 15 remain. If more has passed, the wait is 0.
    double wait = std::max(0.0, BattleDefine::AUTO_HOME_RELIVE_TIME - secondsSinceDeath());
    countdown(*this, *gohomelabel, wait, {.text = secondsLeft, .onEnd = [this] { relive(); }});
    after(autoReviveAfter, [this] {
        if (onHook().getAutoRelive()) relive();
    });
}

// The panel closes when the player is revived. Without a connection it stays open.
void UnionDeadUI::relive() { network().sendMsg(CS_PLAYER_RELIVE{BattleDefine::RELIVE_AT_HOME}); }
