/*
 * Fills the lobby page of the arena and runs the search for an opponent from it. Showing the page
 * asks the server for its data and draws what duelInfo() already holds; later events redraw the
 * parts they concern. The parts share duelInfo().isMatching, which updateMatch sets: while it is
 * true, the chests, the ranking and the shop don't answer taps. startMatch and cancelMatch change
 * the page first and then tell the server. refusal_, set by updateMatchBtn, decides whether a
 * search may start.
 */
#include "modules/CrossServerArena/ui/CrossServerArenaWindowUI.h"

#include "config/ActivityRow.h"
#include "config/AwardRow.h"
#include "config/SettingsRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/utils/Random.h"
#include "core/utils/SharedTexts.h"
#include "modules/CrossServerArena/CrossServerArenaInfo.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/Award.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/settings/Settings.h"
#include "modules/shop/Shop.h"
#include "platform/engine/Action.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/FigurePortrait.h"

static constexpr int textDuels = 100383, textFindOpponent = 13068, textClaim = 50405;
static constexpr int textSearchEnds = 24, textNotFromHere = 13091;
static constexpr int textAlreadyTaken = 13113, textWinsInARow = 13070, textFightsAndWins = 13066;

WindowData CrossServerArenaWindowUI::getWindowData() {
    return {.page = pageKind<CrossServerArenaUI>("crossServerArena/crossServerArenaSkin"),
            .name = lang(textDuels),
            .coinList = {"gold", "feats"},
            .bg = "map/802/terrace.jpg"};
}

void CrossServerArenaUI::build() {
    constexpr int textOwnRank = 130122, textOpenLevel = 13062, textOpenHours = 13064, textHours = 13092,
                  textTimeLimit = 130124, textWinsInARow = 130125, textSearching = 130123, textStopSearch = 13071;
    constexpr int textLevel = 13063, textRulesTitle = 13067, textRules = 13094;
    const ActivityRow& row = conf::activity_all().at(ACTIVITY_ID::CrossServerArena);
    titleText->setString(lang(textOwnRank));
    openLvTitle->setString(lang(textOpenLevel));
    txtOpenLv->setString(lang(textLevel, row.join_level));
    txtTimeTitle->setString(lang(textOpenHours));
    txtTime->setString(row.open_note);
    txtActivityTimeTitle->setString(row.open_notetime);
    txtActivityTime->setString(lang(textHours));
    openTime->setString(lang(textTimeLimit));
    rewardText->setString(lang(textWinsInARow));
    matchText->setString(lang(textSearching));
    cancelButton->setString(lang(textStopSearch));
    for (Label* standing : {rankName.get(), rankExp.get(), fightTimeText.get()})
        standing->setString("");  // until the server has sent the player's data
    // The handlers hold a chest's number from 1, while chests_ counts from 0. The number is
    // captured by value, since the loop variable is gone when a tap comes.
    for (int number = 1; number <= chestCount; ++number)
        onTap(*(*chests_[std::size_t(number - 1)]), [this, number] { onChest(number); });

    const PlayerData& own = master().attributes();
    auto portrait = figure->add(createFigurePortrait());
    portrait->moveToCenter();
    portrait->updateFigure(own.dressId, own.armsFigure, own.wingFigure);

    light_ = addBtnEffect(*match, CrossServerArenaDefine::MatchEffectID).get();
    match->onClick = [this] { onMatch(); };
    // A disabled button still calls onMatch, which then tells the player the reason kept in
    // refusal_.
    match->onDisableClick = [this](Button&) { onMatch(); };
    cancelButton->onClick = [this] { cancelMatch(); };
    rankAward->onClick = [this] { openRank(); };
    gotoshop->onClick = [] {
        if (!duelInfo().isMatching) Shop::onbuy(ShopTab::feats);
    };
    btnHelp->onClick = [this] { showHelp(lang(textRulesTitle), lang(textRules), btnHelp.get()); };
}

void CrossServerArenaUI::onShow() {
    network().sendMsg(CS_CROSS_1V1_CHART_PANEL{});
    network().sendMsg(CS_CROSS_1V1_PANEL{});
    listen<Event::ActivityDataRefresh, Event::PlayerDataUpdate, Event::OpenCertainFunc>(
        &CrossServerArenaUI::updateMatchBtn);
    listen<Event::OperateActivityDoubleUpdate>(&CrossServerArenaUI::checkDoubleActivity);
    listen<Event::CrossServerArenaUIRefreshPanel>(&CrossServerArenaUI::updateUI);
    listen<Event::CrossServerArenaUIRefreshAward>(&CrossServerArenaUI::updateWinRewardList);
    listen<Event::crossServerRedDot>(&CrossServerArenaUI::updateRankRedDoc);
    listen<Event::CrossServerArenaUIRefreshMatch>(
        [this](const Event::CrossServerArenaUIRefreshMatch& news) { updateMatch(news.isMatching); });
    every(0.2, [this] { pauseWhileCovered(); });
    // Must be set before updateUI runs below, because updateWinRewardList reads it to choose the
    // pop-up animation and then clears it.
    firstShow_ = true;
    // Resets the flag and the search box without a message to the server. It comes before
    // updateMatchBtn, which would take a flag left at true for a running search and might cancel
    // it.
    updateMatch(false);
    updateMatchBtn();
    checkDoubleActivity();
    rewardProgress->setPercent(0);
    for (Child<Control>* chest : chests_) (*chest)->setVisible(false);  // until the server has sent their states
    bool isTold = duelInfo().rankIndex > 0;  // the server usually sends the data at the login
    rankIcon->setVisible(isTold);
    if (isTold) updateUI();
}

// Ends the search, so that no duel interrupts what the player does next.
void CrossServerArenaUI::onHide() {
    cancelMatch();
    // Without this, a search paused by a covering window would start by itself when the page is
    // shown again.
    isPaused_ = false;
}

// ---- the player's data

void CrossServerArenaUI::updateUI() {
    const CrossServerArenaInfo& info = duelInfo();
    DuelStage stage(info.rankIndex);
    DuelStage::Progress progress = stage.progress(info.score);
    updateRankRedDoc();
    rankIcon->setVisible(true);
    rankIcon->setSpriteFrameByName(stage.icon);
    rankName->setString(stage.name);
    rankExp->setString(progress.text);
    currExpPro->setPercent(progress.percent);
    fightTimeText->setString(lang(textFightsAndWins, info.fightTimes, info.streakWin));
    updateWinRewardList();
}

void CrossServerArenaUI::updateRankRedDoc() {
    commonUI().setRedDot(*rankAward, CrossServerArena::checkRankRewardState());
}

void CrossServerArenaUI::checkDoubleActivity() {
    doubleAward_ = OperateActivity::bHadDoubleInfo(AreaDefine::CROSS_1V1);
    commonUI().showDoubleAwardIcon(*namebg1, doubleAward_);
}

static Color colorOf(DuelRewardState state) {
    if (state == DuelRewardState::get) return Color::GREEN;
    return state == DuelRewardState::alreadyGet ? Color::WHITE : Color::RED;
}

void CrossServerArenaUI::updateWinRewardList() {
    using namespace engine;
    const std::vector<WinAward>& awards = duelInfo().awardStateList;
    // The smaller size limits the loop: with two awards, the third chest stays hidden, as onShow
    // left it.
    for (std::size_t i = 0; i < std::min(awards.size(), chests_.size()); ++i) {
        Control& node = *(*chests_[i]);
        Chest& chest = rowOf<Chest>(node);
        chest.winText->setString(lang(textWinsInARow, awards[i].WinTimes));
        chest.winText->setFontColor(colorOf(awards[i].state));
        chest.imgGet->setVisible(awards[i].state == DuelRewardState::get);
        chest.imgGot->setVisible(awards[i].state == DuelRewardState::alreadyGet);
        node.setVisible(true);
        // Later refreshes skip the pop-up, in which a chest grows from almost nothing to 1.2 times
        // its size in 0.3 seconds and settles at 1 in another 0.2.
        if (!firstShow_) continue;
        chest.box->setScale(0.01f);
        chest.box->runAction(sequence(scaleTo(0.3f, 1.2f), scaleTo(0.2f, 1)));
    }
    // The cap keeps a longer streak at a full bar. A streak of half MaxStreakWin gives 50.
    double streak = 100.0 * std::min(duelInfo().streakWin, CrossServerArenaDefine::MaxStreakWin) /
                    CrossServerArenaDefine::MaxStreakWin;
    if (firstShow_) rewardProgress->progressTo(0.3f, streak);
    else rewardProgress->setPercent(streak);
    firstShow_ = false;
}

// ---- the chests

void CrossServerArenaUI::onChest(int number) {
    const std::vector<WinAward>& awards = duelInfo().awardStateList;
    // The number is compared with the size before it becomes a subscript: chest 3 with two awards
    // stops here.
    if (duelInfo().isMatching || number > int(awards.size())) return;
    const WinAward& award = awards[std::size_t(number - 1)];
    if (award.state == DuelRewardState::alreadyGet) refuse(textAlreadyTaken);
    else showAward(award, *(*chests_[std::size_t(number - 1)]));
}

// Shows a tip with the contents when the streak hasn't been reached, and otherwise a window whose
// button claims the award. A number of wins without a configured row opens nothing.
void CrossServerArenaUI::showAward(const WinAward& award, DisplayObject& chest) {
    constexpr int textAwardTitle = 13086, textAwardLine = 13090;
    const DuelWinsRow* row = conf::cross_1v1_win_ctn().find(award.WinTimes);
    Awards units = row ? doubled(conf::awardsOf(row->award_id), doubleAward_) : Awards();
    if (units.empty()) return;
    if (award.state == DuelRewardState::unabelGet) {
        uiManager().openUI(Screen::ItemViewTipsUI, {lang(textAwardTitle), units, &chest, {40, 50}});
        return;
    }
    // The button's handler copies the number of wins, because award refers into duelInfo()'s list,
    // which may have changed by the time of the tap.
    showAwards({.awards = units,
                .title = lang(textAwardTitle),
                .line = lang(textAwardLine, award.WinTimes),
                .button = lang(textClaim),
                .onButton = [wins = award.WinTimes] { network().sendMsg(CS_CROSS_1V1_GET_WIN_CTN_AWARD{wins}); }});
}

void CrossServerArenaUI::openRank() {
    if (!duelInfo().isMatching) uiManager().openUI(Screen::CrossServerArenaRankUI);
}

// ---- the search

void CrossServerArenaUI::updateMatchBtn() {
    const ActivityRow& row = conf::activity_all().at(ACTIVITY_ID::CrossServerArena);
    refusal_ = PlayHall::whyNot(row.id);
    // This also runs on events, so a refusal can come up in the middle of a search. The player is
    // told why the search ends.
    if (refusal_ && duelInfo().isMatching) {
        say(textSearchEnds);
        cancelMatch();
    }
    bool isLevelTooLow = master().attributes().level < row.join_level;
    matchCaption->setString(!refusal_       ? lang(textFindOpponent)
                            : isLevelTooLow ? lang(texts::opensAtLevel, row.join_level)
                                            : row.ready_tip);
    match->setState(refusal_ ? Button::UI_BUTTON_DISABLE : Button::UI_BUTTON_NORMAL);
    if (light_) light_->setVisible(!refusal_ && !duelInfo().isMatching);
}

// The cooldown is asked last, so a tap that is refused for another reason, or made during a
// search, doesn't use it up.
void CrossServerArenaUI::onMatch() {
    if (refusal_) return refuse(*refusal_);
    if (duelInfo().isMatching) return;
    if (!sceneProxy().isCanFlyMapPreCheck(0)) return refuse(textNotFromHere);
    if (searchCooldown_.take()) startMatch();
}

void CrossServerArenaUI::startMatch() {
    updateMatch(true);
    network().sendMsg(CS_CROSS_1V1_MATCH{});
}

// While another window is open, no duel may interrupt the player.
void CrossServerArenaUI::pauseWhileCovered() {
    if (!uiManager().isCovered(*this)) {
        // std::exchange reads and clears the pause in one step, so a search resumes once. If there
        // is a refusal by now, the pause is dropped and the player has to tap again.
        if (std::exchange(isPaused_, false) && !refusal_) startMatch();
    } else if (duelInfo().isMatching) {
        // cancelMatch clears isMatching, so the following calls skip this branch while isPaused_
        // remembers that a search has to go on.
        isPaused_ = true;
        cancelMatch();
    }
}

void CrossServerArenaUI::cancelMatch() {
    if (!duelInfo().isMatching) return;
    updateMatch(false);
    network().sendMsg(CS_CROSS_1V1_CANCEL{});
}

// Changes the page and the flag but sends nothing, so it also suits the
// CrossServerArenaUIRefreshMatch event. The messages come from startMatch and cancelMatch.
void CrossServerArenaUI::updateMatch(bool searching) {
    duelInfo().isMatching = searching;
    matching->setVisible(searching);
    if (light_) light_->setVisible(!searching && !refusal_);
    // Ends the old timer before a new one starts, since two calls with true could otherwise leave
    // two timers counting seconds_.
    search_.end();
    seconds_ = 0;
    if (!searching) return;
    // The direct call shows 1 at once, as showSearch increments before it prints; the timer shows
    // 2 after one second.
    showSearch();
    timers().every(search_, 1, [this] { showSearch(); });
}

void CrossServerArenaUI::showSearch() {
    matchTime->setString(lang(texts::seconds, ++seconds_));
    const std::vector<AvatarRow>& faces = conf::avatar().rows();
    // The bounds are valid indexes: 20 rows give 0 to 19. The table needs at least one row.
    const AvatarRow& face = faces[std::size_t(dice().between(0, int(faces.size()) - 1))];
    playeravater->setTexture(Settings::getAvatarTextureUrl(face.id));
}
