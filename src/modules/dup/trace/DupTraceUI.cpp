/*
 * Shows the progress of a run: goals, time left, awards, stars, and in dungeons with waves the
 * experience and gifts earned. The latest trace is stored and drawn once a second, except the
 * first one and the end of the run, which are drawn immediately. onShow must reset the state,
 * because the stored trace, wave and end flag decide what later events draw.
 */
#include "modules/dup/trace/DupTraceUI.h"

#include "config/ItemDefine.h"
#include "core/net/Network.h"
#include "core/ui/Motions.h"
#include "modules/dup/DupLogic.h"
#include "modules/dup/ui/AwardCells.h"

static constexpr int textGoldGained = 88001, textExpGained = 88002, textWave = 13609, textTimeRunsOut = 70126;
static constexpr int textKillYourOwn = 132440, textKillTheBoss = 132441;
static constexpr int textStars = 111271;
static constexpr int secondsOfBanner = 10, floorsPerChapter = 4;

DupTraceUI::DupTraceUI(Skin skin)
    : RunPanel(std::move(skin), {"tracePanel", "tracePanel/hidePanel", "showPanel"}, "starUI") {}

void DupTraceUI::build() {
    RunPanel::build();
    tracePanelExt->isClickThrough = true;
    corner->getChild<Label>("lblTitle")->setString(lang(textStars));
    showAward->touchParent = false;
    showAward->onClick = [this] {
        // A tap does nothing before the first wave is known or while the gift is already
        // displayed.
        if (wave_ > 0 && !notes().isGiftShown()) showGift();
    };
}

void DupTraceUI::onSlide(Motion how) {
    RunPanel::onSlide(how);
    if (how == Motion::animated)
        traceAction(*tracePanelExt, isSlidIn(), tracePanelExt->home().x + tracePanelExt->getSkin()->width);
}

void DupTraceUI::onShow() {
    begin();
    row_ = conf::duplicate().find(Dup::getDupId());
    // Has to be set before initAwardType and the goal list, which choose their form by it.
    kind_ = Dup::getDupType(Dup::getDupId());
    // Without a stored trace the next one counts as the first and is drawn at once.
    trace_.reset();
    wave_ = 0;
    isEnd_ = false;
    goalList().isForCouple = kind_ == DupType::MARRY;
    showAward->setVisible(false);
    corner->setVisible(false);
    notes().hide();
    initAwardType();
    // The preview is only filled for the tower. For other kinds the condition stops before show is
    // called.
    funcnotice->setVisible(kind_ == DupType::STRESS && rowOf<TowerPreview>(*funcnotice).show());
    Dup::showMarryHint();

    listen(&DupTraceUI::onUpdateInfo);
    listen<Event::DupEnd>(&DupTraceUI::refreshDupEndTrace);
    listen(&DupTraceUI::onDupAdvanceStarRefreshTime);
    listen(&DupTraceUI::onNextWave);
    listen<Event::GetExpAwardSuccess>(&DupTraceUI::onGiftTaken);
    listen<Event::HideViewInMainUI>([this](auto& covered) { setVisible(!covered.flag); });
    every(1, [this] {
        if (!isEnd_) onUpdateUI();
    });
}

void DupTraceUI::onHide() {
    counter().cacalAllExp();
    RunPanel::onHide();
}

// Shows the awards. In the experience dungeon, and on the last floor of a new chapter, a counter replaces them.
void DupTraceUI::initAwardType() {
    int dupId = Dup::getDupId();
    // A chest is new on a floor divisible by four that hasn't been passed: floor 10004 qualifies
    // while maxPassNum is 10003, but not once it is 10004.
    bool isNewChest = dupId % floorsPerChapter == 0 && dupInfo().stressDupIfo.maxPassNum < dupId;
    const DupPressureRow* goldFloor = isNewChest ? conf::dup_pressure().find(dupId) : nullptr;
    expadd->setVisible(goldFloor || kind_ == DupType::EXP);
    if (expadd->isVisible()) {
        sheet().rewardList->setVisible(false);
        sheet().passReward->setString(lang(goldFloor ? textGoldGained : textExpGained));
        if (goldFloor) counter().countGold(scope(), *goldFloor);
        else counter().countExp(scope());
        return;
    }
    Awards awards = Dup::ShowAward();
    for (Award& award : awards) {
        // In the marriage dungeon the awards other than experience stay in the list, but without a
        // number.
        if (kind_ == DupType::MARRY && award.itemTId != EXP_ITEM_TID) award.cnt = 0;
    }
    showAwards(awards);
}

// ---- the trace

void DupTraceUI::onUpdateInfo(const Event::DupTrace& trace) {
    // exchange stores the new trace and returns the old one, so isFirst is true only if there was
    // none since onShow.
    bool isFirst = !std::exchange(trace_, trace);
    if (trace.wave > 0) counter().setWaves(trace.enterWave, trace.wave);
    if (!isFirst) return;
    onUpdateUI();
    if (trace.wave > 0) showGift();
}

void DupTraceUI::onUpdateUI() {
    if (!trace_) return;
    if (trace_->wave > 0) showWave();
    else showPassCondition();
    goalList().show(*sheet().killList, trace_->trace, isEnd_);

    std::int64_t left = showTimeLeft(trace_->ts);
    auto isOpen = [](const char* screen) { return uiManager().isUIOpened(screen); };
    // An open banner counts as covering too, so the tick doesn't create another one in each of the
    // last ten seconds.
    bool isCovered =
        isOpen(Screen::DupCDUI.name) || isOpen(Screen::DupSuccessUI.name) || isOpen(Screen::DupFailUI.name);
    if (left > 0 && left <= secondsOfBanner && !isCovered && !isEnd_) createCDUI(textTimeRunsOut, int(left));
}

void DupTraceUI::showWave() {
    goalList().removeMarks(*sheet().killList);
    // The title, time limit and banner change only with the wave, while the marks above are
    // removed on every tick before the goals are drawn again.
    if (wave_ == trace_->wave) return;
    wave_ = trace_->wave;
    if (!row_) return;
    sheet().title->setString(row_->name + " " + lang(textWave, wave_));
    if (auto* mission = findIn(row_->mission_list, wave_, &DupMission::index)) showTimeLimit(*mission);
    // The banner counted down the time of the previous wave.
    removeCDUI();
}

void DupTraceUI::showPassCondition() {
    const std::vector<DupGoal>& goals = trace_->trace;
    if (kind_ == DupType::MARRY && goals.size() >= 2) {
        // The kills of both partners are compared as a sum. With demands of 5 and 5, kills of 5
        // and 4 make 9 of 10, so the text still asks for their own monsters; one more kill
        // switches it to the boss.
        bool areDone = goals[0].killedNum + goals[1].killedNum >= goals[0].demandNum + goals[1].demandNum;
        sheet().passWord->setString(lang(areDone ? textKillTheBoss : textKillYourOwn));
    } else if (row_ && !row_->mission_list.empty()) {
        showTimeLimit(row_->mission_list.front());
    }
}

void DupTraceUI::refreshDupEndTrace() {
    // The flag comes first: onUpdateUI then draws the goals as ended and can't bring back the
    // banner that is removed here.
    isEnd_ = true;
    removeCDUI();
    onUpdateUI();
}

void DupTraceUI::onDupAdvanceStarRefreshTime(const Event::DupAdvanceStarRefreshTime& stars) {
    const std::vector<DupStar>& summary = stars.dupStarSummary;
    corner->setVisible(row_ && !summary.empty());
    // The skin decides how many lines there are: the loop ends at the first missing rankItem, and
    // lines without a star entry are hidden.
    for (std::size_t i = 0; auto line = corner->getChild<Control>("rankItem" + std::to_string(i + 1)); ++i) {
        line->setVisible(row_ && i < summary.size());
        if (!line->isVisible()) continue;
        line->getChild<Label>("rtDes")->setString(starText(summary[i], *row_));
        line->getChild("imgStar")->shader(summary[i].star == 1 ? "" : Shader::SHADER_TYPE_GRAY);
    }
}

// ---- waves

void DupTraceUI::onNextWave(const Event::DupExpNextWave& next) {
    if (next.wave < 1) return;
    // The event names the wave that begins, so next.wave 6 reports wave 5 as finished, together
    // with the experience taken from the counter for it. The gift is checked again after each full
    // block of waves.
    int finished = next.wave - 1;
    notes().updateOneTimeExpShow(finished, counter().takeWaveExp());
    if (finished % DupDefine::wavesPerBlock == 0) showGift();
}

void DupTraceUI::onGiftTaken() {
    // The flight starts before showGift, which may hide the gift if no further one is waiting.
    notes().flyGiftToBag();
    showGift();
}

void DupTraceUI::showGift() { showAward->setVisible(notes().updateFiveTimesGift()); }

void DupTraceUI::onExitTapped() {
    counter().cacalAllExp();
    // The kind is copied, so the callback doesn't need the panel when the player confirms.
    // dupComplete is read only then, since the run may finish while the question is open.
    Dup::askToLeave([kind = kind_] {
        eventBus().dispatch(Event::DupGivenUp{});
        // An unfinished experience run asks for its report instead of leaving directly, hence the
        // return before dupExit.
        if (kind == DupType::EXP && !dupInfo().dupComplete) return void(network().sendMsg(CS_DUP_EXP_REPORT{}));
        // The award is claimed before leaving, while getDupId still names this dungeon. This pays
        // a player who goes before the result opens.
        if (dupInfo().dupComplete && isAdvanceKind(kind))
            network().sendMsg(CS_DUP_GET_RESULT_AWARD{Dup::getDupId(), 1});
        Dup::dupExit();
    });
}
