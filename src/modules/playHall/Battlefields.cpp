#include "modules/playHall/Battlefields.h"

#include "core/Kept.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "qkgame/define/FightDefine.h"

Battlefields& battlefields() { return kept<Battlefields>(); }

const Battlefield* Battlefields::find(BattleDefine::MapType map) const {
    auto found = std::ranges::find(all_, map, &Battlefield::map);
    return found == all_.end() ? nullptr : &*found;
}

static void makeRoom(const Battlefield& battlefield) {
    BattleUIInterface::hideTask();
    if (battlefield.hidesPkMode) BattleUIInterface::hidePkmode();
    BattleUIInterface::hideRightBtns();
    BattleUIInterface::switchButton(true, false);
}

// Once a day, and not before he has arrived.
static void explain(const Battlefield& battlefield) {
    if (PlayHall::getBattleFieldIsEnteredCurDayFromXML(battlefield.activity)) return;
    PlayHall::setBattleFieldEnteredCurDayToXML(battlefield.activity);
    popUps().whenFree("battlefield", Foreground::world, [battlefield] {
        DisplayObject* anchor = battlefield.helpButton ? battlefield.helpButton() : nullptr;
        if (anchor) PlayHall::openBattleFieldDescUI(battlefield.activity, anchor);
    });
}

void Battlefields::enter(const Battlefield& battlefield) {
    isInside_ = true;
    current_ = battlefield.map;
    makeRoom(battlefield);
    if (!BattleDefine::WarSkillCnf(battlefield.map).empty())
        uiManager().openUI(Screen::WarSkillUI, int(battlefield.map));
    battlefield.enter();
    explain(battlefield);
}

void Battlefields::onArrive(BattleDefine::MapType map) {
    const Battlefield* battlefield = find(map);
    if (!battlefield) return;
    if (isInside_) makeRoom(*battlefield);  // the connection was lost meanwhile
    else enter(*battlefield);
}

void Battlefields::onLeave(BattleDefine::MapType map, std::optional<BattleDefine::MapType> next) {
    if (!isInside_ || map != current_) return;
    isInside_ = false;
    const Battlefield* there = next ? find(*next) : nullptr;
    bool isOver = !there || there->activity != find(map)->activity;
    if (isOver && onHook().getIsAutoBattle()) onHook().stopOnHook();  // he was to fight here, not to hunt at home
    find(map)->leave();
    uiManager().closeUI(Screen::WarSkillUI);
    BattleUIInterface::showTask();
    if (find(map)->hidesPkMode) BattleUIInterface::showPkmode();
}

void Battlefields::onMainScreen() {
    if (isInside_) makeRoom(*find(current_));
}
