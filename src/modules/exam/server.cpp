/*
 * Runs the quiz on the server: it draws questions, scores answers, ranks players among bots and
 * pays the awards. A player's progress lies in his QuizRecord, where onCSExamQuestion opens a
 * question and onCSExamAnswer closes and scores it. The ranking isn't stored but worked out on
 * demand from these records and, for bots, from the time since QuizDay::beganAt. An award is due
 * when the last question is answered or the quiz closes on a player who has begun; unclaimed, it
 * passes through owedRank into a mail.
 */
#include "config/ExamRow.h"
#include "config/ItemDefine.h"
#include "modules/chat/ChatServer.h"
#include "modules/exam/ExamInfo.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "server/Activities.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

// a quick right answer earns up to ten more points
constexpr int scoreOfRight = 10, scoreOfWrong = 2, secondsPerPoint = 3;
constexpr int answersPerLevel = 90;  // right answers that are worth a level's experience
constexpr int networkDelay = 3;      // seconds allowed for the network

// newDay resets all but the day and the debt. A quiz with at least one answer and no payment
// leaves its last rank in owedRank; otherwise an older debt stays.
struct QuizRecord {
    int asked = 0, right = 0;
    std::int64_t score = 0, exp = 0;
    int question = 0;  // the open question; 0: none
    std::int64_t askedAt = 0;
    // The questions drawn since the last newDay, so that none comes twice.
    std::vector<int> seen;
    bool isPaid = false;
    int owedRank = 0;  // the rank on an earlier day whose award is unclaimed; 0: none
    // `rank` is the result of the latest rankOf, and the award follows it.
    int rank = 0, day = 0;
    RECORD(asked, right, score, exp, question, askedAt, seen, isPaid, owedRank, rank, day)

    void newDay() { *this = {.owedRank = asked > 0 && !isPaid ? rank : owedRank, .day = day}; }
};

static QuizRecord& quizOf(Player& player) { return player.get<QuizRecord>(); }

// ---- the ranking: bots start just before the first player opens the quiz

struct QuizDay {
    // A time before dayStart() means that the bots haven't begun today.
    std::int64_t beganAt = 0;
    RECORD(beganAt)
};

// Some bots answer better than others. All finish before the quickest player can, because his award depends on his
// rank, and he may claim it at once.
static std::int64_t scoreOfBot(Player& bot, std::int64_t seconds) {
    constexpr std::int64_t secondsPerAnswer = ExamDefine::WAIT_NEXT_QUESTION_TIME + 1, skillLevels = 7, maxPoints = 17;
    // One answer in 4 seconds: after 12 seconds a bot has 3 answers, after 120 seconds all 30.
    std::int64_t answered = std::clamp<std::int64_t>(seconds / secondsPerAnswer, 0, ExamDefine::totalQuestionNum),
                 score = 0;
    auto id = std::uint64_t(bot.id);
    for (std::int64_t i = 0; i < answered; ++i) {
        // Depends only on the bot and the number of the question, so a score worked out again
        // later agrees with the earlier one and can only grow.
        std::uint64_t luck = (id * 2654435761u + std::uint64_t(i) * 40503u) >> 7;
        // A bot is right in about 3 to 9 of 10 cases: id 14 gives 14 % 7 + 3 = 3, id 13 gives 9.
        bool isRight = std::int64_t(luck % 10) < std::int64_t(id % skillLevels) + 3;
        // A right answer brings a bot 11 to 17 points.
        score += isRight ? maxPoints - std::int64_t(luck % 7) : scoreOfWrong;
    }
    return score;
}

static std::vector<ExamRanked> ranking(Game& game) {
    constexpr std::size_t max = 50;
    std::int64_t beganAt = game.world<QuizDay>().beganAt;
    std::vector<ExamRanked> rows;
    if (beganAt < game.dayStart()) return rows;
    for (Player* one : game.everybody()) {
        std::int64_t score = one->isBot() ? scoreOfBot(*one, game.now() - beganAt) : quizOf(*one).score;
        // Whoever has no points yet is left out.
        if (score > 0) rows.push_back({one->id, one->data.playerName, score});
    }
    std::ranges::stable_sort(rows, std::ranges::greater(), &ExamRanked::score);
    if (rows.size() > max) rows.resize(max);
    return rows;
}

static int rankOf(Player& player) {
    std::vector<ExamRanked> rows = ranking(player.game);
    int place = placeIn(rows, player.id, &ExamRanked::playerId);
    // A player with points who isn't among the rows is ranked just behind them, at 51 if the list
    // is full. Without points the rank is 0, which brings no award.
    return place == 0 && quizOf(player).score > 0 ? int(rows.size()) + 1 : place;
}

static bool isQuizOn(Player& player) { return isActivityTime(player.game, ACTIVITY_ID::EXAM) && isOpen(player, EXAM); }

static void onCSExamRank(Player& player, const CS_EXAM_RANK&) {
    constexpr std::int64_t headStart = 12;
    QuizDay& today = player.game.world<QuizDay>();
    // Only the first request of the day sets the time. With 12 seconds of head start the bots show
    // 3 answers each. This must come before rankOf, which reads beganAt through ranking().
    if (isQuizOn(player) && today.beganAt < player.game.dayStart()) today.beganAt = player.game.now() - headStart;
    quizOf(player).rank = rankOf(player);
    player.send(SC_EXAM_RANK{ranking(player.game), 1, 1});
}

// ---- questions

static ExamAward awardOf(Player& player) {
    const QuizRecord& quiz = quizOf(player);
    if (quiz.isPaid) return ExamAward::taken;
    // After the quiz has closed, a single answer is enough for an award.
    bool isOver = quiz.asked >= ExamDefine::totalQuestionNum || (quiz.asked > 0 && !isQuizOn(player));
    return isOver ? ExamAward::ready : ExamAward::none;
}

static void tellQuiz(Player& player) {
    QuizRecord& quiz = quizOf(player);
    // Stored as well as sent, so that a later claim is paid for the rank the client was told.
    quiz.rank = rankOf(player);
    player.send(SC_EXAM_INFO{.selfRank = quiz.rank,
                             .totalScore = quiz.score,
                             .residueSubNum = ExamDefine::totalQuestionNum - quiz.asked,
                             .awardStatus = int(awardOf(player)),
                             .totalAwardExp = quiz.exp,
                             .activityIsOn = isQuizOn(player),
                             .isOldQuestion = isQuizOn(player) && quiz.question != 0,
                             .correctCount = quiz.right});
}

static void onCSExamInfo(Player& player, const CS_EXAM_INFO&) { tellQuiz(player); }

static int drawQuestion(Player& player) {
    std::vector<int> left;
    for (const ExamQuestionRow& row : conf::exam_question().rows()) {
        if (!contains(quizOf(player).seen, row.id)) left.push_back(row.id);
    }
    return left.empty() ? 0 : left[std::size_t(player.game.dice.between(0, int(left.size()) - 1))];
}

static void onCSExamQuestion(Player& player, const CS_EXAM_QUESTION&) {
    QuizRecord& quiz = quizOf(player);
    if (!isQuizOn(player) || quiz.asked >= ExamDefine::totalQuestionNum) return;
    bool isOld = quiz.question != 0;
    // A question that is still open is sent again with its first askedAt, so asking again wins
    // neither time nor another question.
    if (!isOld) {
        quiz.question = drawQuestion(player);
        quiz.askedAt = player.game.now();
        quiz.seen.push_back(quiz.question);
    }
    const ExamQuestionRow* row = conf::exam_question().find(quiz.question);
    if (!row) return;
    std::vector<std::string> answers = row->answers;
    // Shuffles the copy, because the right answer stands first in the config. Each sending has a
    // new order; the client keeps the one it already shows.
    for (std::size_t i = answers.size(); i > 1; --i) {
        std::swap(answers[i - 1], answers[std::size_t(player.game.dice.between(0, int(i) - 1))]);
    }
    player.send(SC_EXAM_QUESTION{.question = row->question,
                                 .answers = answers,
                                 .rightAnswer = row->answers.front(),
                                 .beginTime = quiz.askedAt,
                                 .isOldQuestion = isOld});
}

static void onCSExamAnswer(Player& player, const CS_EXAM_ANSWER& request) {
    using namespace ExamDefine;
    QuizRecord& quiz = quizOf(player);
    // Closes the question before anything else, so a second answer to it finds no row and earns
    // nothing.
    const ExamQuestionRow* row = conf::exam_question().find(std::exchange(quiz.question, 0));
    if (!row || quiz.asked >= totalQuestionNum) return;
    std::int64_t seconds = std::max<std::int64_t>(0, player.game.now() - quiz.askedAt);  // the clock may go back
    // An answer after more than 33 seconds is taken as wrong, but uses up the question all the
    // same.
    bool isRight = request.answer == row->answers.front() && seconds <= answerTime + networkDelay;
    // Right after 5 seconds: 10 + 25 / 3 = 18 points. From 28 seconds on the division gives 0, and
    // 10 remain.
    std::int64_t score =
        isRight ? scoreOfRight + std::max<std::int64_t>(0, answerTime - seconds) / secondsPerPoint : scoreOfWrong;
    // With 9000 for the level, a right answer brings 9000 / 90 = 100 and a wrong one 50.
    std::int64_t exp = expOfLevel(player.data.level) / answersPerLevel * (isRight ? 2 : 1) / 2;
    if (isDoubled(player.game, AreaDefine::EXAM)) exp *= 2;
    ++quiz.asked;
    quiz.right += isRight;
    quiz.score += score;
    quiz.exp += exp;
    // Must follow the new score, by which rankOf places the player.
    quiz.rank = rankOf(player);  // the rank decides on the award, even if the player never opens the quiz again
    player.send(SC_EXAM_ANSWER{score, exp});
    player.gainExp(exp, 0);
    // Joining is reported once a day, with the first answer and not with the first question.
    if (quiz.asked == 1) did(player, {Did::join, ACTIVITY_ID::EXAM});
    if (isRight) did(player, {Did::answer, row->id});
}

// ---- awards for ranks

static Awards awardsOfRank(int rank) {
    const ExamRankRow* band = ExamInfo::bandOf(rank);
    if (!band) return {};
    Awards awards{{.itemTId = FAME_ITEM_TID, .cnt = band->fame}};
    if (band->title != 0) awards.push_back({.itemTId = band->title});
    return awards;
}

// Pays for the rank that the client shows, even if it has changed since.
static void onCSExamGetAward(Player& player, const CS_EXAM_GET_AWARD&) {
    QuizRecord& quiz = quizOf(player);
    // A claim that isn't due, such as a second one, gets the present state instead of an award.
    if (awardOf(player) != ExamAward::ready) return tellQuiz(player);
    // From now on awardOf returns `taken`, and newDay leaves no debt.
    quiz.isPaid = true;
    grant(player, awardsOfRank(quiz.rank), BagSource::OTHER);
    player.send(SC_EXAM_GET_AWARD{ExamInfo::getRankReward(quiz.rank)});
}

static void payOwed(Player& player) {
    constexpr int textTitle = 50123002, textBody = 50123003;
    // Clears the debt while reading it, so it is paid once although this runs both on entering and
    // on a new day.
    Awards owed = awardsOfRank(std::exchange(quizOf(player).owedRank, 0));
    mailWhatIsLeft(player, textTitle, textBody, owed);
}

static const Feature exam("exam", [](Game& game) {
    game.on(onCSExamInfo);
    game.on(onCSExamQuestion);
    game.on(onCSExamAnswer);
    game.on(onCSExamRank);
    game.on(onCSExamGetAward);
    game.onEnter(payOwed);
    game.onNewDay(payOwed);
});

}
