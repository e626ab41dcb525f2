/*
 * Holds the client's view of the quiz and brings it into line with what the server sends. An
 * answer is counted at once by updateResidueNum and remembered in uncounted_ until the server has
 * counted it; initInfo uses this to correct totals that were sent too early. The ranking is sorted
 * again whenever the own score in it changes.
 */
#include "modules/exam/ExamInfo.h"

#include "core/net/Network.h"
#include "core/utils/Clock.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

// ---- what the server sends

void ExamInfo::initInfo(const SC_EXAM_INFO& data) {
    activityIsOn = data.activityIsOn != 0;
    bool isCountValid = activityIsOn || data.totalScore > 0;  // after the quiz, only if the player took part
    residueSubNum =
        isCountValid ? std::clamp(data.residueSubNum, 0, ExamDefine::totalQuestionNum) : ExamDefine::totalQuestionNum;
    selfRank = data.selfRank;
    totalscore = data.totalScore;
    totalAwardExp = data.totalAwardExp;
    // The server's totals include the latest points, so an addLatest that still follows adds 0.
    forgetLatest();
    correctCount = data.correctCount;
    isOldQuestion = data.isOldQuestion == 1;
    // If the server still has the question open, it hasn't counted the answer, which is then
    // counted on top: 30 left become 29. uncounted_ must be emptied first, because
    // updateResidueNum lowers the number only then. It also sets it again, so the same packet
    // twice gives the same result.
    std::optional<bool> onItsWay = std::exchange(uncounted_, {});
    if (isOldQuestion && onItsWay) {
        updateResidueNum(*onItsWay);
        isOldQuestion = false;
    }
    awardStatus = data.awardStatus == 0 ? ExamAward::none : data.awardStatus == 1 ? ExamAward::ready : ExamAward::taken;
}

// If a question is sent again, as after a reconnect, its answers keep their order: the player may be about to tap one.
void ExamInfo::initTipic(const SC_EXAM_QUESTION& data) {
    bool isKnown = data.question == question_.question && std::ranges::is_permutation(data.answers, question_.answers);
    // Kept aside, because the next assignment overwrites question_ with the order just sent.
    std::vector<std::string> answers = isKnown ? question_.answers : data.answers;
    question_ = data;
    question_.answers = std::move(answers);
    // secondsOver reads the beginTime of the question stored above.
    isOldQuestion = data.isOldQuestion == 1 && secondsOver() >= 0;
}

static void sortRanking(std::vector<ExamRanked>& ranking) {
    std::ranges::stable_sort(ranking, std::ranges::greater(), &ExamRanked::score);
}

void ExamInfo::initRank(const SC_EXAM_RANK& data) {
    hasRanking = true;
    rankList = data.rows;
    for (ExamRanked& row : rankList) {
        // The server's row may lag behind: 40 in the row and a totalscore of 55 give 55.
        if (row.playerId == master().attributes().playerId) row.score = std::max(row.score, totalscore);
    }
    sortRanking(rankList);
    int own = placeIn(rankList, master().attributes().playerId, &ExamRanked::playerId);
    // A player outside the list keeps the rank from SC_EXAM_INFO.
    if (own > 0) selfRank = own;
}

void ExamInfo::updateResidueNum(bool isRight) {
    if (!uncounted_) residueSubNum = std::max(0, residueSubNum - 1);
    // Takes back what the replaced answer had added: right, then wrong, gives +1 and then -1.
    correctCount += int(isRight) - int(uncounted_.value_or(false));
    uncounted_ = isRight;
}

void ExamInfo::updateSelfRank() {
    auto* own = findIn(rankList, master().attributes().playerId, &ExamRanked::playerId);
    if (!own || own->score == totalscore) return;
    own->score = totalscore;
    sortRanking(rankList);
    eventBus().dispatch(Event::RefreshExamSelfRank{});
}

void ExamInfo::addLatest() {
    totalscore += currentSubScore;
    totalAwardExp += currentAwardExp;
}

// ---- requests

void ExamInfo::RequsetExpInfo(bool openUI) {
    // There is one flag for both kinds of request, so the latest call decides.
    isOpenui = openUI;
    network().sendMsg(CS_EXAM_INFO{});
}

void ExamInfo::RequestExamRankList(bool openUI) {
    isOpenui = openUI;
    network().sendMsg(CS_EXAM_RANK{1});
}

void ExamInfo::RequsetSubInfo() { network().sendMsg(CS_EXAM_QUESTION{}); }
void ExamInfo::SendAnswer(const std::string& answer) { network().sendMsg(CS_EXAM_ANSWER{answer}); }

// ---- questions

int ExamInfo::getRightAnswerIndex() const { return placeIn(question_.answers, question_.rightAnswer); }

double ExamInfo::secondsOver() const {
    // 9 seconds after beginTime this gives -21, after 40 seconds 10.
    return double(gameClock().getServerTime() - ServerTime{question_.beginTime}) - ExamDefine::answerTime;
}

const ExamRankRow* ExamInfo::bandOf(int rank) {
    return findIf(conf::exam_rank().rows(), [&](const ExamRankRow& band) {
        // ranking_max is the smaller number: a band with 4 and 10 holds rank 7. A ranking_min of 0
        // leaves the band open towards the worse ranks.
        return band.ranking_max <= rank && (rank <= band.ranking_min || band.ranking_min == 0);
    });
}

int ExamInfo::getRankReward(int rank) {
    const ExamRankRow* band = bandOf(rank);
    return band ? band->fame : 0;
}
