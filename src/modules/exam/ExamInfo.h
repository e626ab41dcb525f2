#pragma once
// The player's quiz of today: kept<ExamInfo>(). The screen adds each gain as it shows it, so that the ranking doesn't
// show it earlier.

#include "config/ExamRow.h"
#include "core/Kept.h"
#include "modules/exam/Exam.h"
#include "protocol/ExamProtocol.h"

namespace Event {
struct RefreshExamInfo {};
struct RefreshExamQuestion {};
struct RefreshExamAnswer {};
struct RefreshExamRank {};
struct RefreshExamSelfRank {};  // his own row has moved
}

namespace ExamDefine {
inline constexpr int WAIT_NEXT_QUESTION_TIME = 3, totalQuestionNum = 30,
                     answerTime = 30;                                   // seconds, questions, seconds
inline constexpr int ExamActiveBeginTime = 15, ExamActiveEndTime = 21;  // hours
}

enum class ExamAward { none, ready, taken };

class ExamInfo {
public:
    // ---- from the server
    void initInfo(const SC_EXAM_INFO& data);
    void initTipic(const SC_EXAM_QUESTION& data);
    void initRank(const SC_EXAM_RANK& data);
    void updateSelfRank();  // his row in the ranking gets his present score

    // ---- requests. `openUI`: the answer opens the screen, and so does each later one
    void RequsetExpInfo(bool openUI = false);
    void RequestExamRankList(bool openUI = false);
    static void RequsetSubInfo();
    static void SendAnswer(const std::string& answer = "error");

    // ---- questions
    const SC_EXAM_QUESTION& question() const { return question_; }
    int getRightAnswerIndex() const;  // from 1; 0: none is right
    double secondsOver() const;       // since its time ran out; below 0: it still runs
    bool isOldQuestion = false;
    int getCurrentQuestionCount() const { return ExamDefine::totalQuestionNum - residueSubNum; }
    void updateResidueNum(bool isRight = false);  // counts the answer; a repeated one replaces the first
    void onCounted() { uncounted_.reset(); }      // the server has counted it
    bool isAnswerOnItsWay() const { return uncounted_.has_value(); }

    static const ExamRankRow* bandOf(int rank);  // nullptr: that rank brings nothing
    static int getRankReward(int rank);          // fame

    bool activityIsOn = false, isOpenui = false;
    int residueSubNum = 10, correctCount = 0, selfRank = 0;
    std::int64_t totalscore = 0, totalAwardExp = 0;
    std::int64_t currentSubScore = 10, currentAwardExp = 1000;  // for the latest answer
    ExamAward awardStatus = ExamAward::none;
    std::vector<ExamRanked> rankList;  // the best first
    bool hasRanking = false;           // the server has told today's

private:
    SC_EXAM_QUESTION question_;
    std::optional<bool> uncounted_;  // an answer that the server hasn't counted yet: whether it is right
};

inline ExamInfo& examInfo() { return kept<ExamInfo>(); }
