/*
 * Keeps at most one bar of each kind, adds it to the main screen and spaces the bars around the
 * middle of the window. The treasure bar is on the screen only in the open world, but bars_ holds
 * it elsewhere, too.
 */
#include "modules/battleScene/frame/IconBars.h"

#include "core/base/Stage.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/ScreenDefine.h"

void IconBars::build() { listen<Event::MapChange>(&IconBars::refreshTreasureIcon); }

void IconBars::onHide() {
    for (Kind kind : {Kind::convoy, Kind::convoyGuard, Kind::treasure}) hide(kind);
}

void IconBars::show(Kind kind, Ref<Control> bar) {
    // The bar already there wins; the new one is cleared.
    if (get(kind)) return bar->clear();
    bar->setName("iconBar" + std::to_string(int(kind)));
    bars_[std::size_t(kind)] = bar;
    screen().addChild(bar);
    // Must follow addChild(), as it may take a treasure bar off again at once.
    refreshTreasureIcon();
    sortIcons();
}

void IconBars::hide(Kind kind) {
    Ref<Control> bar = std::exchange(bars_[std::size_t(kind)], nullptr);
    if (!bar) return;
    // A treasure bar outside the open world has no parent, so it is cleared directly.
    if (bar->getParent()) bar->removeFromParent();
    else bar->clear();
    sortIcons();
}

void IconBars::sortIcons() {
    auto put = [this](Kind kind, float fromMiddle) {
        if (Control* bar = get(kind))
            bar->setPosition(stage().width() / 2 + fromMiddle, BattleDefine::BEAUTY_ICON_HEIGHT);
    };
    bool escorts = get(Kind::convoy), digs = get(Kind::treasure), guards = get(Kind::convoyGuard);
    // With treasure and convoy the bars stand at -120 and 30 from the middle, with treasure and
    // guard at -35 and 35. A treasure bar that is off the screen still counts.
    put(Kind::treasure, escorts ? -120 : guards ? -35 : 0);
    put(Kind::convoy, digs ? 30 : 0);
    put(Kind::convoyGuard, escorts ? 180 : digs ? 35 : 0);
}

// The bar is removed, not hidden, to stop its timers, too.
void IconBars::refreshTreasureIcon() {
    Control* bar = get(Kind::treasure);
    if (!bar) return;
    bool shows = isOpenWorld(currentMapType());
    if (shows && !bar->getParent()) screen().addChild(bar);
    // The reference in bars_ keeps the bar alive until it is added again.
    if (!shows && bar->getParent()) bar->removeFromParent(Cleanup::no);
}

void BattleUIInterface::showIconBar(IconBar kind, Ref<Control> bar) {
    if (auto* bars = hudPiece<IconBars>()) bars->show(kind, bar);
    else bar->clear();
}

void BattleUIInterface::hideIconBar(IconBar kind) {
    if (auto* bars = hudPiece<IconBars>()) bars->hide(kind);
}

Control* BattleUIInterface::getIconBar(IconBar kind) {
    auto* bars = hudPiece<IconBars>();
    return bars ? bars->get(kind) : nullptr;
}
