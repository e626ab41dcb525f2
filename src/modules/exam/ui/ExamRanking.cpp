/*
 * Fills the ranking list, the player's own line and the award box on the quiz's screen. It reads
 * the shared examInfo(), which requests sent from here keep fresh, while the screen calls the
 * update methods when data has changed. build() must run first, since it binds the nodes that the
 * other methods use. A ready award is claimed by a tap on the box: a coin flies first, then the
 * request goes out, and its answer shows the gains.
 */
#include "modules/exam/ui/ExamRanking.h"

#include "core/dialogs/Offline.h"
#include "core/ui/Flights.h"
#include "core/ui/Messages.h"
#include "core/ui/Pieces.h"
#include "core/utils/Common.h"
#include "core/utils/SharedTexts.h"
#include "modules/exam/ui/ExamRankAwardUI.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

void ExamRanking::build() {
    nodes.bind(screen_, screen_.getName());
    scoreRankList->setItemInterval(0);
    reward->onClick = [this] { onShowRankUI(); };
}

void ExamRanking::begin() {
    constexpr double secondsBetweenRankings = 10;
    scoreRankList->clearAllItems();
    updateRankList();
    updateRewardStatus();
    auto ask = [] { examInfo().RequestExamRankList(true); };
    // The first request goes out at once, because the timer repeats it only every 10 seconds. The
    // timer belongs to the screen's scope.
    ask();
    screen_.scope().add(timers().addTimer(ask, secondsBetweenRankings, -1));
}

static bool isAnswering() {
    int left = examInfo().residueSubNum;
    // Neither an untouched quiz nor a finished one counts, so both ends of the range are excluded.
    return examInfo().activityIsOn && 0 < left && left < ExamDefine::totalQuestionNum;
}

void ExamRanking::showOwn() {
    constexpr int textAnswering = 13726, textPoints = 13731;
    const ExamInfo& info = examInfo();
    // While the quiz is being answered, a text stands in for the rank. A rank of 0 means that the
    // player isn't ranked.
    selfRank->setString(isAnswering()        ? lang(textAnswering)
                        : info.selfRank == 0 ? lang(texts::nobody)
                                             : std::to_string(info.selfRank));
    selfName->setString(Common::stripServerName(master().attributes().playerName));
    selfScore->setString(std::to_string(info.totalscore) + lang(textPoints));
}

void ExamRanking::updateRankList() {
    struct Row : RankLine {
        Child<Label> name{this, "name"}, number{this, "number"};
    };
    if (!examInfo().hasRanking) return;
    fill(*scoreRankList, examInfo().rankList, [this](Row& row, const ExamRanked& ranked, int place) {
        row.showRank(place);
        row.name->setString(Common::stripServerName(ranked.PlayerName));
        row.number->setString(ranked.score);
        bool isOwn = ranked.playerId == master().attributes().playerId;
        row.select(isOwn);
        // The place in the list replaces the rank that showOwn() set, but must not overwrite its
        // text for a quiz in progress.
        if (isOwn && !isAnswering()) selfRank->setString(place);
    }, {.jumpToTop = false});
}

// ---- the award's box

void ExamRanking::updateRewardStatus() {
    using namespace engine;
    ExamAward status = examInfo().awardStatus;
    // This method runs again with each update, so the old pulse has to stop before a new one
    // starts.
    redTips->stopAllActions();
    redTips->setVisible(status == ExamAward::ready);
    if (status == ExamAward::ready) redTips->runAction(repeatForever(sequence(scaleTo(0.5f, 1.2f), scaleTo(0.5f, 1))));
    imgGot->setVisible(status == ExamAward::taken);
    imgBox->shader(status == ExamAward::taken ? Shader::SHADER_TYPE_GRAY : "");
}

void ExamRanking::onShowRankUI() {
    if (examInfo().awardStatus == ExamAward::ready) takeAward();
    else uiManager().openUI(Screen::ExamRankAwardUI);
}

void ExamRanking::takeAward() {
    using namespace engine;
    constexpr float seconds = 1;
    constexpr int overAll = 10000;
    if (sayIfOffline()) return;
    DisplayObject* target = commonUI().refreshCoinBarUI(screen_, {"gold", "fame"}).slotOf("fame");
    Vec2 to = target ? target->convertToWorldSpace(target->centerInner()) : Vec2{stage().width() / 2, stage().height()};
    // An earlier coin may still be flying, so it is removed by name before the new one is added.
    screen_.removeChildByName("tempIcon");
    auto coin = Image::createWithFrame("tempIcon", "qk.img.money3");
    coin->setAnchorPoint(0.5f, 0.5f);
    coin->setPosition(screen_.convertToNodeSpace(imgBox->convertToWorldSpace(imgBox->centerInner())));
    screen_.addChild(coin, overAll);
    coin->runAction(sequence(moveTo(seconds, screen_.convertToNodeSpace(to)), call([this, target = WeakRef(target)] {
        redTips->setVisible(false);
        Vec2 box = imgBox->convertToWorldSpace(imgBox->centerInner());
        // The answer may come after the screen has gone, so its handler holds no this: the box is
        // passed as a point and the target as a weak reference.
        network().sendMsg(CS_EXAM_GET_AWARD{}, [target, box] {
            const ExamRankRow* band = ExamInfo::bandOf(examInfo().selfRank);
            if (band && target) showMsgOnNode("+" + std::to_string(band->fame), *target.get());
            if (band && band->title != 0) flyItemToBag(band->title, 1, box);
        });
    }),
                             removeSelf()));
}
