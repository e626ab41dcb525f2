#pragma once
// The quiz of the day.

#include "core/net/Packet.h"
#include "protocol/Ids.h"

struct CS_EXAM_INFO {
    RECORD()
};
struct SC_EXAM_INFO {
    int selfRank = 0;  // 0: none
    std::int64_t totalScore = 0;
    int residueSubNum = 0;  // questions left today
    int awardStatus = 0;    // 0 none, 1 claimable, 2 claimed
    std::int64_t totalAwardExp = 0;
    int activityIsOn = 0;
    int isOldQuestion = 0;  // 1: an earlier question still waits for its answer
    int correctCount = 0;
    RECORD(selfRank, totalScore, residueSubNum, awardStatus, totalAwardExp, activityIsOn, isOldQuestion, correctCount)
};

// Asks for the next question, or for the one that still waits for an answer.
struct CS_EXAM_QUESTION {
    static constexpr PacketKind packetKind = ONCE;  // the question's time starts
    RECORD()
};
struct SC_EXAM_QUESTION {
    std::string question;
    std::vector<std::string> answers;
    std::string rightAnswer;
    std::int64_t beginTime = 0;
    int isOldQuestion = 0;
    RECORD(question, answers, rightAnswer, beginTime, isOldQuestion)
};

struct CS_EXAM_ANSWER {
    static constexpr PacketKind packetKind = ONCE;
    std::string answer;  // the text of the answer; "error": the time is over
    RECORD(answer)
};
struct SC_EXAM_ANSWER {
    std::int64_t subScore = 0, awardExp = 0;
    RECORD(subScore, awardExp)
};

struct CS_EXAM_RANK {
    int page = 1;
    RECORD(page)
};
struct ExamRanked {
    PlayerId playerId{};
    std::string PlayerName;
    std::int64_t score = 0;
    RECORD(playerId, PlayerName, score)
};
struct SC_EXAM_RANK {
    std::vector<ExamRanked> rows;
    int page = 0, totalPages = 0;
    RECORD(rows, page, totalPages)
};

struct CS_EXAM_GET_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_EXAM_GET_AWARD {
    std::int64_t amount = 0;  // fame received
    RECORD(amount)
};
