#pragma once
// The player's quiz of today: kept<ExamInfo>(). ExamUI adds the points for an answer to the totals when it shows them.

#include "config/ExamRow.h"
#include "core/Kept.h"
#include "modules/exam/Exam.h"
#include "protocol/ExamProtocol.h"

namespace Event {
struct RefreshExamInfo {};
struct RefreshExamQuestion {};
struct RefreshExamAnswer {};
struct RefreshExamRank {};
struct RefreshExamSelfRank {};  // the player's own score in the ranking has changed
}

namespace ExamDefine {
inline constexpr int WAIT_NEXT_QUESTION_TIME = 3, totalQuestionNum = 30,
                     answerTime = 30;                                   // times in seconds
inline constexpr int ExamActiveBeginTime = 15, ExamActiveEndTime = 21;  // hours
}

enum class ExamAward { none, ready, taken };

class ExamInfo {
public:
    // ---- from the server
    void initInfo(const SC_EXAM_INFO& data);
    void initTipic(const SC_EXAM_QUESTION& data);
    void initRank(const SC_EXAM_RANK& data);
    void updateSelfRank();  // puts the player's present score into his row of the ranking

    // ---- requests. With `openUI`, the next SC_EXAM_INFO opens the screen
    void RequsetExpInfo(bool openUI = false);  // the state of the quiz
    void RequestExamRankList(bool openUI = false);
    static void RequsetSubInfo();  // the unanswered question, or the next
    static void SendAnswer(const std::string& answer = "error");

    // ---- questions
    const SC_EXAM_QUESTION& question() const { return question_; }
    int getRightAnswerIndex() const;  // the answers count from 1; 0: none is right
    double secondsOver() const;       // seconds since the question's time ran out; negative: time is left
    // Until the question arrives: the server has an earlier one without an answer. Afterwards: that one's time is over.
    bool isOldQuestion = false;
    int getCurrentQuestionCount() const { return ExamDefine::totalQuestionNum - residueSubNum; }  // answered questions
    void updateResidueNum(bool isRight = false);  // counts the answer; a repeated answer replaces the first
    void onCounted() { uncounted_.reset(); }
    bool isAnswerOnItsWay() const { return uncounted_.has_value(); }

    static const ExamRankRow* bandOf(int rank);  // nullptr: the rank brings no award
    static int getRankReward(int rank);          // the award in fame

    bool activityIsOn = false, isOpenui = false;             // isOpenui: as `openUI` above
    int residueSubNum = 10, correctCount = 0, selfRank = 0;  // residueSubNum: questions left
    std::int64_t totalscore = 0, totalAwardExp = 0;
    std::int64_t currentSubScore = 10, currentAwardExp = 1000;      // for the latest answer
    void addLatest();                                               // to the totals
    void forgetLatest() { currentSubScore = currentAwardExp = 0; }  // the totals include it
    ExamAward awardStatus = ExamAward::none;
    std::vector<ExamRanked> rankList;  // the best first
    bool hasRanking = false;           // the server has sent today's ranking

private:
    SC_EXAM_QUESTION question_;
    std::optional<bool> uncounted_;  // whether the latest answer is right; none once the server has counted it
};

inline ExamInfo& examInfo() { return kept<ExamInfo>(); }
