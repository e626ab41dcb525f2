// The way to a treasure, the digging, and the icon on the main screen.

#include "core/Client.h"
#include "core/Layouts.h"
#include "core/SystemEvents.h"
#include "core/base/UserAction.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/TaskLogic.h"
#include "modules/treasure/Treasure.h"
#include "modules/treasure/TreasureLogic.h"
#include "modules/treasure/ui/TreasureIcons.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/Pursuits.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

static constexpr int textDigging = 6008;

namespace {

struct Digging {
    Scope scope;            // ends with one attempt to dig
    UserAction userAction;  // the tap that started the digging
    bool isOn = false;      // from that tap until the server's answer
};

}

void endDigging() { kept<Digging>() = {}; }

static void stopDigging() {
    kept<Digging>().scope.end();
    eventBus().dispatch(Event::MainUIHideCollectBar{});
}

static bool isAtTreasure() {
    const TreasureInfo& spot = kept<TreasureInfo>();
    std::optional<Vec2> player = sceneProxy().getPlayerPosition();
    Vec2 at{float(spot.posx), float(spot.posy)};
    return player && spot.mapId == master().getCurMapId() &&
           (*player - at).length() <= TreasureDefine::TREASURE_CHECK_DIS;
}

static void onDisconnect(const Event::Disconnect&) { stopDigging(); }

static void stopIfMoved(const Event::Frame&) {
    if (!sceneProxy().getPlayerIsWait() || !isAtTreasure()) stopDigging();
}

static void finishDigging(const Event::CollectBarFinish&) {
    kept<Digging>().scope.end();
    // The player may have discarded his last map. Then the server's refusal ends the digging.
    int map = std::max(Treasure::getBestMap(), TreasureDefine::TREASURE_ITEMID);
    kept<Digging>().userAction.goOn([map] { network().sendMsg(CS_DIG_TREASURE_USE{map}); });
}

static void goAndDig();

// Without a connection the player starts digging when it is back.
static void dig() {
    Scope& scope = kept<Digging>().scope;
    scope.end();
    pursuits().dig(goAndDig);
    if (!network().isEnterGame) return;
    eventBus().listen(scope, finishDigging);
    eventBus().listen(scope, onDisconnect);
    eventBus().listen(scope, stopIfMoved);
    eventBus().dispatch(Event::MainUIShowCollectBar{TreasureDefine::TREASURE_COLLECT_TIME, lang(textDigging)});
}

static void goToTreasure(bool fly) {
    const TreasureInfo& spot = kept<TreasureInfo>();
    auto arrive = [fly] {
        if (isAtTreasure()) dig();
        else if (fly) goToTreasure(false);  // the player has landed near the treasure, and walks the rest
    };
    sceneProxy().playerMoveTo(spot.mapId, {float(spot.posx), float(spot.posy)}, {.fly = fly, .onArrive = arrive});
}

static void goAndDig() {
    // the server has handled the digging, but its answer was lost
    bool isDugUp = kept<TreasureInfo>().mapId == 0;
    if (isDugUp) endDigging();
    else if (isAtTreasure()) dig();
    else goToTreasure(true);
}

void Treasure::goDigging() {
    if (!TaskLogic::mayLeaveOrSay(kept<TreasureInfo>().mapId)) return;
    kept<Digging>().userAction = UserAction();
    kept<Digging>().isOn = true;
    sceneProxy().resetPlayerTargetId();  // or the player would go on attacking his last target
    sceneProxy().playerRockerStand();    // or walk past the treasure
    pursuits().begin({.goOn = goAndDig, .lasts = [] { return kept<Digging>().isOn; }, .isShort = true});
    showTreasureIcon(true);
    uiManager().closeUI(Screen::TreasureUI);
}

void Treasure::showTreasureIcon(bool on) {
    using namespace BattleUIInterface;
    if (!on) return hideIconBar(IconBar::treasure);
    if (Control* icon = getIconBar(IconBar::treasure)) return static_cast<TreasureIcons*>(icon)->openIconTimer();
    showIconBar(IconBar::treasure, make<TreasureIcons>(loadLayout("ui/treasure/TreasureIconSkin")));
}

void TreasureIcons::build() {
    isClickThrough = true;
    icon->onClick = [this] {
        forgetGuide();
        Treasure::openTreasureUI();
    };
    listen<Event::CloseTreasureGuide, Event::ClickMap>(&TreasureIcons::forgetGuide);
    openIconTimer();
}

void TreasureIcons::initLayout() { setAnchorPoint({0.5f, 0.5f}); }  // doesn't grow to the window's size

void TreasureIcons::openIconTimer() {
    idleSeconds_ = 0;
    lastMap_ = 0;
    delTimer(timer_);
    timer_ = addTimer([this] { tick(); }, TreasureDefine::TREASURE_GUIDE_DELAY);
}

void TreasureIcons::forgetGuide() {
    GuideInterface::removeGuideArrow(icon.get());
    idleSeconds_ = 0;
}

void TreasureIcons::tick() {
    idleSeconds_ += TreasureDefine::TREASURE_GUIDE_DELAY;
    int map = master().getCurMapId();
    Vec2 at = sceneProxy().getPlayerPosition().value_or(lastPlace_);
    if (map != lastMap_ || at != lastPlace_) {
        lastMap_ = map;
        lastPlace_ = at;
        forgetGuide();
    }
    if (idleSeconds_ < TreasureDefine::TREASURE_GUIDE_TIME) return;
    GuideInterface::doGuide(icon.get(), GUIDE_ID::TREASURE_GUIDE);
    idleSeconds_ = 0;
}
