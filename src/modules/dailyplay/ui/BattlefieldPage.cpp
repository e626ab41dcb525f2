/*
 * Shows one battlefield's conditions and awards and guards the way in. showState() derives the
 * button's state, caption and light from whyNot(), the map check, the running hours and the level,
 * and runs again on each event that can change them. A tap goes through onGo() and mayJoinOrSay()
 * before the subclass's join() sends anything.
 */
#include "modules/dailyplay/ui/BattlefieldPage.h"

#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Effects.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/engine/Action.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textMinLevel = 130066, textHours = 130067, textAwards = 130064;
static constexpr int textHowItGoes = 130065, textRulesTitle = 100105, textGo = 100514;
static constexpr float secondsBetweenCells = 0.1f, cellFadeSeconds = 0.2f;

void BattlefieldPage::build() {
    constexpr int textOpensOn = 71029;
    txtEnterDesc1->setString(lang(textMinLevel));
    txtEnterDesc2->setString(lang(textOpensOn));
    txtEnterDesc3->setString(lang(textHours));
    txtAward->setString(lang(textAwards));
    labBtnName->setString(lang(textHowItGoes));
    txtLv->setString(lang(texts::level, row().join_level));
    txtOpenTime->setString(row().open_note);
    txtActivityTime->setString(row().open_notetime);
    btnEnter->onClick = [this] { onGo(); };
    // On a grey button the call serves only for the message it shows, so its result is dropped.
    btnEnter->onDisableClick = [this](Button&) { mayJoinOrSay(); };
    btnHelp->onClick = [this] { showHelp(lang(textRulesTitle), lang(row().activity_dec), btnHelp.get()); };
    btnPlayDesc->onClick = [this] { PlayHall::openBattleFieldDescUI(activity_, btnPlayDesc.get()); };
}

void BattlefieldPage::onShow() {
    listen<Event::ActivityDataRefresh, Event::PlayerDataUpdate, Event::OpenCertainFunc, Event::ClosedEntryUpdate,
           Event::PassDay>(&BattlefieldPage::showState);
    listen<Event::OperateActivityDoubleUpdate>([this](auto&) { showDouble(); });
    showAwards();
    showState();
    showDouble();
}

void BattlefieldPage::showAwards() {
    float wait = 0;
    for (ItemGrid* cell : showIn({grid1.get(), grid2.get(), grid3.get(), grid4.get(), grid5.get()}, row().award_item)) {
        // An award cell may still be fading from an earlier showing, so that is stopped before it
        // turns invisible. The cells then appear one after another: the fifth waits 0.4 seconds
        // and is fully visible after 0.6.
        cell->stopAllActions();
        cell->setCascadeOpacityEnabled(true);
        cell->setOpacity(0);
        cell->runAction(engine::sequence(engine::delay(wait), engine::fadeTo(cellFadeSeconds, 255)));
        wait += secondsBetweenCells;
    }
}

void BattlefieldPage::showState() {
    bool mayEnter = !whyNot() && sceneProxy().isCanFlyMapPreCheck(0);
    bool isRunning = playHallInfo().hasBegun(activity_);
    bool isLevelTooLow = master().attributes().level < row().join_level;
    btnEnter->setState(mayEnter ? Button::UI_BUTTON_NORMAL : Button::UI_BUTTON_DISABLE);
    // The caption is chosen apart from the button's state. Closed hours come before a level that
    // is too low, and the button can be grey under the open caption if whyNot() or the map check
    // objects.
    btnTxt->setString(!isRunning      ? closedCaption()
                      : isLevelTooLow ? lang(texts::opensAtLevel, row().join_level)
                                      : openCaption());
    // The light is made the first time the player may enter, and after that only shown or hidden.
    // Should the effect be gone, the weak reference is empty and a new one is made.
    if (mayEnter && !light_) light_ = addBtnEffect(*btnEnter, effects::fightLight).get();
    if (light_) light_->setVisible(mayEnter);
}

void BattlefieldPage::showDouble() {
    doubleMark->setVisible(OperateActivity::bHadDoubleInfo(PlayHallDefine::battleDoubleArea(activity_)));
}

std::string BattlefieldPage::openCaption() { return lang(textGo); }

PlayHall::Refusal BattlefieldPage::whyNot() { return PlayHall::whyNot(activity_); }

bool BattlefieldPage::mayJoinOrSay() {
    // The first obstacle found is the only one told. Escorting is not part of showState(), so the
    // button can be lit during an escort and the refusal comes with the tap.
    if (PlayHall::Refusal refusal = whyNot()) {
        refuse(*refusal);
        return false;
    }
    if (EscortState::inConvoyOrGuard()) {
        refuse(texts::notWhileEscorting);
        return false;
    }
    return sceneProxy().mayFlyOrSay(0);
}

// A second tap within a second is ignored. Otherwise a refusal could appear although the first tap has worked.
void BattlefieldPage::onGo() {
    // The cooldown is spent before the checks, so a refused tap also starts the second of waiting.
    if (click_.take() && mayJoinOrSay()) join();
}
