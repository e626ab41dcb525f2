/*
 * Shows the ranking with the reward of the day, and a small window that lists the stages. build
 * sets the fixed texts and the handlers once; onShow starts each visit by clearing the list and
 * asking the server for the panel and for page 1. The answers are stored in duelInfo(), and events
 * then call the update methods, which read from there and keep no copy of their own.
 */
#include "modules/CrossServerArena/ui/CrossServerArenaRankUI.h"

#include "core/dialogs/Popup.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/CrossServerArena/CrossServerArenaInfo.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/OperateActivity.h"

static constexpr int textStage = 13016, textNotOnChart = 13080;

void CrossServerArenaRankUI::build() {
    constexpr int textPlace = 13081, textPlayer = 71013, textScore = 71014, textYesterdaysRank = 13074,
                  textOwnPlace = 132225, textClaimAward = 13077, textNobodyYet = 50103001;
    constexpr int textRefreshesAt = 13078;
    rank->setString(lang(textPlace));
    name->setString(lang(textPlayer));
    grade->setString(lang(textStage));
    score->setString(lang(textScore));
    yesterDayTitlle->setString(lang(textYesterdaysRank));
    rankTitle->setString(lang(textOwnPlace));
    refreshTitle->setString(lang(textRefreshesAt, "00:00"));
    getReward->setString(lang(textClaimAward));
    emptytxt->setString(lang(textNobodyYet));
    light_ = addBtnEffect(*getReward, CrossServerArenaDefine::RankRewardEffectID).get();
    // Only asks for the reward. The button changes when new panel data arrives and updateInfo
    // runs.
    getReward->onClick = [] { network().sendMsg(CS_CROSS_1V1_GET_AWARD{}); };
    help->onClick = [this] { uiManager().openUI(Screen::CrossServerArenaRankInfoUI, help.get()); };
    // At the bottom of the list the next page is requested while there is one: with page 1 of 3
    // loaded it asks for page 2, with page 3 loaded for nothing. rankPageNum rises only with the
    // answer, so another scroll before then repeats the request, and updateChartList has to ignore
    // the duplicate.
    rankList->on<Event::ScrollEvent>([](const Event::ScrollEvent& scroll) {
        const CrossServerArenaInfo& info = duelInfo();
        bool wantsMore = scroll.etype == ScrollKind::bottom && info.rankPageNum < info.rankTotalPageNum;
        if (wantsMore) network().sendMsg(CS_CROSS_1V1_CHART{info.rankPageNum + 1});
    });
}

// The listeners are set before the requests go out. updateInfo runs at once with the data already
// held, so the panel isn't blank while the answer is on its way.
void CrossServerArenaRankUI::onShow() {
    jumpsToTop_ = true;
    // Rows of an earlier visit go, and so does the text for an empty list, which would be
    // premature until page 1 has arrived.
    rankList->setDataCount(0);
    emptytxt->setVisible(false);
    listen<Event::CrossServerArenaChart>(&CrossServerArenaRankUI::updateRankList);
    listen<Event::CrossServerArenaChartPanel>(&CrossServerArenaRankUI::updateInfo);
    listen<Event::OperateActivityDoubleUpdate>(&CrossServerArenaRankUI::checkDoubleActivity);
    network().sendMsg(CS_CROSS_1V1_CHART_PANEL{});
    network().sendMsg(CS_CROSS_1V1_CHART{1});
    updateInfo();
}

void CrossServerArenaRankUI::updateRankList() {
    struct Row : RankLine {
        Child<Label> name{this, "name"}, grade{this, "grade"}, score{this, "score"};
    };
    emptytxt->setVisible(duelInfo().rankList.empty());
    fill(*rankList, duelInfo().rankList, [](Row& row, const DuelChartRow& player, int number) {
        row.showRank(number);
        showShortened(*row.name, player.playerName);
        row.grade->setString(DuelStage(player.rank).name);
        row.score->setString(player.score);
        // The first page after opening scrolls to the top and clears the flag in the same step;
        // later pages are added without moving the player's place in the list.
        for (Label* label : {row.name.get(), row.grade.get(), row.score.get()}) label->setFontColor(rankInk(number));
    }, {.jumpToTop = std::exchange(jumpsToTop_, false)});
}

void CrossServerArenaRankUI::updateInfo() {
    const SC_CROSS_1V1_CHART_PANEL& chart = duelInfo().chart;
    // DuelStage(0) has the name of stage 1, so a player without a rank yesterday must be told
    // apart here, or he would be shown a stage he never had.
    bool hadStage = chart.yesterdayRank > 0;
    DuelStage yesterday(chart.yesterdayRank);
    myRank->setString(chart.selfRank > 0 ? std::to_string(chart.selfRank) : lang(textNotOnChart));
    rankIcon->setVisible(hadStage);
    rankIcon->setSpriteFrameByName(yesterday.icon);
    rankTxt->setString(hadStage ? yesterday.name : lang(textNotOnChart));
    updateRewardbtn();
    checkDoubleActivity();
}

void CrossServerArenaRankUI::updateRewardbtn() {
    constexpr int textTakenToday = 50103004;
    bool isToTake = CrossServerArena::checkRankRewardState();
    if (light_) light_->setVisible(isToTake);
    if (isToTake) enable(*getReward);
    else
        disable(*getReward, [isTaken = duelInfo().chart.rewardState == DuelRewardState::alreadyGet] {
            refuse(isTaken ? textTakenToday : texts::cannotClaimYet);
        });
}

// Called with new panel data and also on its own event, because the doubling can change while the
// window is open. The plain reward is passed in both cases; the doubled text adds "×2" to it.
void CrossServerArenaRankUI::checkDoubleActivity() {
    constexpr int textDoubleReward = 71663, textReward = 13075;
    int reward = duelInfo().chart.reward;
    bool isDouble = OperateActivity::bHadDoubleInfo(AreaDefine::CROSS_1V1);
    rankrewardText->setString(isDouble ? lang(textDoubleReward, reward, "×2") : lang(textReward, reward));
}

void CrossServerArenaRankInfoUI::build() {
    constexpr int textDailyFeats = 130126, textNextRankAt = 130127;
    struct Row : Bound {
        Child<Control> row{this, "."};
        Child<Label> rankName{this, "rankName"}, FeatRewardNum{this, "FeatRewardNum"}, nextExp{this, "nextExp"};
    };
    rank->setString(lang(textStage));
    featReward->setString(lang(textDailyFeats));
    nextPoint->setString(lang(textNextRankAt));
    fill(*InfoVector, conf::cross_1v1_stage().rows(), [this](Row& row, const DuelStageRow& stage, int) {
        row.rankName->setString(DuelStage(stage.id).name);
        row.FeatRewardNum->setString(stage.award);
        // A stage whose maxscore isn't above 0 has no next threshold, so a dash stands in place of
        // a number.
        row.nextExp->setString(stage.maxscore > 0 ? std::to_string(stage.maxscore) : "-");
        onTap(*row.row, [this] { closeUI(); });
    });
    onTap(*rankInfo, [this] { closeUI(); });
}

// The anchor is the help button that the ranking passed to openUI. It is known only now, so the
// window is placed here and not in build.
void CrossServerArenaRankInfoUI::onShow(const WeakRef<DisplayObject>& anchor) { placeBeside(*rankInfo, anchor.get()); }
