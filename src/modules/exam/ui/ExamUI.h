#pragma once

#include "core/ui/FightNumber.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/RankLine.h"
#include "modules/exam/ExamInfo.h"
#include "modules/exam/ui/ExamRanking.h"

class ExamUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    void refreshQuestionInfoByReLogin();
    // the connection was lost before the next question arrived
    bool waitsForQuestion() const { return isBack_ && isAnswered_ && selects->isVisible(); }
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    struct Choice;
    enum class Look { idle, chosenRight, right, wrong };

    void build() override;
    void onHide() override;

    // ---- the question's area
    void InitExamDisplay();  // shows a button to begin or continue
    void checkTurnOn();      // InitExamDisplay() unless the quiz is open
    bool checkExamEnd();     // true: all questions are answered, and the area says so
    void showState(const std::string& text);
    void showChoices(bool visible);
    void updateAnswerState(bool withClock);
    void updateExamInfo();

    // ---- a question
    void onRefreshQuestion();
    void updateQuestion();
    void answerAgain();
    void UpdateQuestionForTimeout();  // for a question that arrives too late
    void updateAnswerTime();
    void stopAnswerTimeCooldown();
    void tickAnswerTime();
    void onTimeUp();
    void onStart();
    void onSelectAnswer(int number);
    void mark(int number, Look look);
    void hideStamps();
    void showAnswerCheckImage(Image& stamp);
    void tickNextQuestionTimer();

    // ---- the reward for an answer
    void onRefreshByAnswer();
    void showRewardEffect();
    void countUp();
    void askForNext();
    void askOnceInSight();

    void checkHours();

    Child<Label> lblTitle{this, "bg/lblTitle"}, questionText{this, "exam/questionText"}, answer{this, "exam/answer"},
        anwerTime{this, "exam/anwerTime"}, tick{this, "exam/tick"};
    Child<Image> imgRight{this, "exam/imgRight"}, imgError{this, "exam/imgError"}, imgLate{this, "exam/imgLate"};
    Child<Control> source{this, "exam/bg11002"}, selects{this, "selects"};
    Child<Button> close{this, "close"}, help{this, "exam/help"}, begin{this, "begin"};
    Child<Label> number{this, "examexp/number"}, increase{this, "examexp/increase"};
    Child<Control> imgExp{this, "examexp/imgExp"};

    ExamRanking ranking_{*this};
    Choice& choice(int number);

    int questionTime_ = 0;    // seconds left; 0: no question runs
    bool isAnswered_ = true;  // the question is answered, or there is none
    int selected_ = 0;        // the tapped answer
    bool isBack_ = false;     // reconnected, and no question has arrived since
    bool wasOn_ = false;      // the quiz was open a second ago
};
