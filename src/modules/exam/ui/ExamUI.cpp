/*
 * Runs the quiz's screen: it shows a question with up to four choices and a clock, sends the
 * answer, plays the reward and asks for the next question until none is left. Events drive this
 * loop. A question's arrival starts the clock, a tap or the end of the time sends the answer, and
 * the event for that answer leads after a pause to the reward and the next request. questionTime_
 * and isAnswered_ decide which step may happen, and the totals are kept in the shared examInfo().
 * The ranking beside the question is left to ranking_.
 */
#include "modules/exam/ui/ExamUI.h"

#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/Offline.h"
#include "core/net/Network.h"
#include "core/scene/MainScene.h"
#include "core/ui/EffectManager.h"
#include "core/ui/HeldGains.h"
#include "core/ui/Motions.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/Random.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/Master.h"
#include "modules/playHall/DailyPlays.h"
#include "modules/task/Task.h"

#include <fmt/format.h>

using namespace ExamDefine;

static constexpr int answers = 4;
static constexpr Color red{255, 0, 0}, green{0, 255, 0};

struct ExamUI::Choice : Bound {
    Child<Button> self{this, "."};
    Child<Label> answer{this, "answer"};
    Child<DisplayObject> normal{this, "normal"}, selected{this, "selected"}, right{this, "right"}, error{this, "error"};
};

static bool isQuizHour() {
    constexpr std::int64_t hourSeconds = 3600;
    ServerTime now = gameClock().getServerTime();
    std::int64_t hour = Time::secondOfDay(now) / hourSeconds;
    // Only whole hours count and the end is exclusive: 12:59:59 is second 46799, which gives hour
    // 12, so an end of 13 still lets it pass.
    return hour >= ExamActiveBeginTime && hour < ExamActiveEndTime;
}

ExamUI::Choice& ExamUI::choice(int number) {
    return rowOf<Choice>(*selects->getChild("select" + std::to_string(number)));
}

void ExamUI::build() {
    constexpr int textTitle = 100376, textRules = 13735, textRulesBody = 13734;
    lblTitle->setString(lang(textTitle));
    close->adjustTouchBox(11, 7);
    close->onClick = [this] { closeUI(); };
    help->onClick = [this] { showHelp(lang(textRules), lang(textRulesBody), help.get()); };
    begin->onClick = [this] { onStart(); };
    // The stamps are scaled when they appear, and a centred anchor makes them grow and shrink
    // around their middle.
    for (Image* stamp : {imgRight.get(), imgError.get(), imgLate.get()}) stamp->setAnchorPointInplace(0.5f, 0.5f);
    increase->setVisible(false);
    questionText->setVerticalAlignment(engine::VAlign::middle);
    for (int i = 1; i <= answers; ++i) choice(i).self->onClick = [this, i] { onSelectAnswer(i); };
    ranking_.build();
}

void ExamUI::onShow() {
    commonUI().refreshCoinBarUI(*this, {"gold", "fame"});
    listen<Event::RefreshExamInfo>(&ExamUI::updateExamInfo);
    listen<Event::RefreshExamQuestion>(&ExamUI::onRefreshQuestion);
    listen<Event::RefreshExamAnswer>(&ExamUI::onRefreshByAnswer);
    listen<Event::RefreshExamRank>([this](auto&) { ranking_.updateRankList(); });
    // The list waits as long as the reward's animation does after an answer, so the new rank
    // doesn't show before it.
    listen<Event::RefreshExamSelfRank>(
        [this](auto&) { after(WAIT_NEXT_QUESTION_TIME, [this] { ranking_.updateRankList(); }); });
    // These three values mean that no question runs. Ticks and taps then do nothing until
    // updateQuestion() sets them.
    questionTime_ = 0;
    isAnswered_ = true;
    selected_ = 0;
    updateExamInfo();
    hideStamps();
    tick->setVisible(false);
    if (!checkExamEnd()) InitExamDisplay();
    checkTurnOn();
    ranking_.begin();
    every(1, [this] { tickAnswerTime(); });
    // Gains are held back only while the clock runs and nothing covers this screen.
    holdBackGains(*this, [this] { return questionTime_ > 0 && !uiManager().isCovered(*this); });
    // The state is taken before the timer starts, so checkHours() reacts only to a later change.
    wasOn_ = isQuizHour();
    every(1, [this] { checkHours(); });
    if (examInfo().isOldQuestion) ExamInfo::RequsetSubInfo();
    eventBus().dispatch(Event::CloseSwordPoolUI{});
}

void ExamUI::onHide() {
    commonUI().removeCoinBarUI(*this);
    examInfo().isOpenui = false;  // a late response must not open the screen again
}

// The totals that now come include the latest answer's reward. Its animation must not add it again.
void ExamUI::refreshQuestionInfoByReLogin() {
    examInfo().forgetLatest();
    // The next question to arrive takes this flag back, see onRefreshQuestion().
    isBack_ = true;
}

// ---- what the area of the question shows

void ExamUI::showChoices(bool visible) {
    selects->setVisible(visible);
    begin->setVisible(!visible);
}

void ExamUI::showState(const std::string& text) {
    questionText->setString(text);
    showChoices(false);
    hideStamps();
    stopAnswerTimeCooldown();
}

void ExamUI::updateAnswerState(bool withClock) {
    constexpr int textProgress = 13727, textTimeLeft = 50123004;
    std::string progress = lang(textProgress, examInfo().getCurrentQuestionCount(), examInfo().correctCount);
    answer->setString(withClock ? progress + "   " + lang(textTimeLeft) : progress);
    // The clock stands 6 units behind the text, so the text must be set first: at x 100 with a
    // width of 180 it goes to 286.
    anwerTime->setPositionX(answer->getPositionX() + answer->getContentSize().width + 6);
}

void ExamUI::updateExamInfo() {
    ranking_.showOwn();
    ranking_.updateRewardStatus();
    number->setString(std::max<std::int64_t>(0, examInfo().totalAwardExp));
    if (!checkExamEnd()) checkTurnOn();
}

void ExamUI::InitExamDisplay() {
    constexpr int textWaiting = 13707, textBegin = 13709, textGoOn = 13732;
    // With no question left the summary of checkExamEnd() stays in place.
    if (examInfo().residueSubNum == 0) return;
    updateAnswerState(false);
    showState(lang(textWaiting));
    begin->setString(lang(examInfo().residueSubNum == totalQuestionNum ? textBegin : textGoOn));
    // A disabled button still leads to onStart(), which then tells the player that the activity
    // isn't open.
    if (ExamInterface::checkInOpenTime()) enable(*begin);
    else disable(*begin, [this] { onStart(); });
}

void ExamUI::checkTurnOn() {
    if (!examInfo().activityIsOn) InitExamDisplay();
}

bool ExamUI::checkExamEnd() {
    constexpr int textSummary = 13708;
    const ExamInfo& info = examInfo();
    // While an answer is on its way the totals aren't final, so the summary has to wait even if no
    // question is left.
    if (info.residueSubNum > 0 || info.isAnswerOnItsWay()) return false;
    showState(lang(textSummary, info.correctCount, info.totalscore, info.totalAwardExp));
    // showState() has just made this button visible through showChoices(), so it can be hidden
    // only afterwards.
    begin->setVisible(false);
    updateAnswerState(false);
    return true;
}

// ---- a question

void ExamUI::onStart() {
    if (ExamInterface::checkInOpenTime()) ExamInfo::RequsetSubInfo();
    else refuse(texts::activityNotOpen);
}

void ExamUI::onRefreshQuestion() {
    // The flag is read and cleared in one step, so a reconnection affects one question only. A
    // late question is booked as missed, a new one is drawn, and the one already on display is
    // answered again if a choice had been tapped before the reconnection. In the remaining case
    // nothing changes, so marks and clock stay as they are.
    bool isBack = std::exchange(isBack_, false);
    bool isKnown = selects->isVisible() && questionText->getString() == examInfo().question().question;
    if (examInfo().secondsOver() >= 0) UpdateQuestionForTimeout();
    else if (!isKnown) updateQuestion();
    else if (isBack && selected_ != 0) answerAgain();
}

// Resends the answer that was lost with the connection.
void ExamUI::answerAgain() {
    // onSelectAnswer() ignores taps on an answered question, so the flag must be cleared for the
    // resend to get through.
    isAnswered_ = false;
    onSelectAnswer(selected_);
}

void ExamUI::updateQuestion() {
    const SC_EXAM_QUESTION& question = examInfo().question();
    questionText->setString(question.question);
    updateAnswerState(true);
    showChoices(true);
    for (int i = 1; i <= answers; ++i) {
        // Choices are numbered from 1 but the answers are indexed from 0. A question with three
        // answers fills choices 1 to 3 and hides the fourth.
        bool isThere = i <= int(question.answers.size());
        choice(i).self->setVisible(isThere);
        if (isThere) choice(i).answer->setString(question.answers[std::size_t(i - 1)]);
        mark(i, Look::idle);
    }
    isAnswered_ = false;
    selected_ = 0;
    hideStamps();
    updateAnswerTime();
}

void ExamUI::mark(int number, Look look) {
    Choice& one = choice(number);
    // A right answer that the player didn't choose keeps the normal background and only gains the
    // sign and the green text. The selected background is for the tapped choice, whether right or
    // wrong.
    one.normal->setVisible(look == Look::idle || look == Look::right);
    one.selected->setVisible(look == Look::chosenRight || look == Look::wrong);
    one.right->setVisible(look == Look::right || look == Look::chosenRight);
    one.error->setVisible(look == Look::wrong);
    one.answer->setFontColor(look == Look::idle ? Color::WHITE : look == Look::wrong ? red : green);
}

void ExamUI::updateAnswerTime() {
    // secondsOver() is negative before the deadline: -12.6 gives 12 seconds. The lower bound is 1
    // because 0 means that no question runs, so -0.4 still gives one tick that ends in onTimeUp().
    questionTime_ = int(std::clamp<double>(-examInfo().secondsOver(), 1, answerTime));
    anwerTime->setVisible(true);
    anwerTime->setString(questionTime_);
    anwerTime->setFontColor(questionTime_ <= 10 ? red : green);
}

void ExamUI::stopAnswerTimeCooldown() {
    questionTime_ = 0;
    anwerTime->setVisible(false);
}

void ExamUI::tickAnswerTime() {
    // Without this check a stopped clock would count below zero.
    if (questionTime_ == 0) return;
    --questionTime_;
    anwerTime->setString(questionTime_);
    anwerTime->setFontColor(questionTime_ <= 10 ? red : green);
    if (questionTime_ == 0) onTimeUp();
}

void ExamUI::onTimeUp() {
    stopAnswerTimeCooldown();
    if (isAnswered_) return;
    // Set before anything else, so that a tap can no longer answer the question.
    isAnswered_ = true;
    if (int right = examInfo().getRightAnswerIndex()) mark(right, Look::right);
    // The counts must change before the progress text and the timer for the next question read
    // them.
    examInfo().updateResidueNum();
    updateAnswerState(false);
    showAnswerCheckImage(*imgLate);
    eventBus().dispatch(Event::DailyPlayRedUpdate{{ACTIVITY_ID::EXAM}});
    ExamInfo::SendAnswer();
    tickNextQuestionTimer();
}

void ExamUI::onSelectAnswer(int number) {
    // The order matters: a tap on an answered question is dropped without the message about the
    // connection.
    if (isAnswered_ || sayIfOffline()) return;
    isAnswered_ = true;
    ExamInfo& info = examInfo();
    selected_ = number;
    int right = info.getRightAnswerIndex();
    bool isRight = number == right;
    info.updateResidueNum(isRight);
    mark(number, isRight ? Look::chosenRight : Look::wrong);
    // An index of 0 means that the right answer isn't known, and there is no choice with that
    // number to mark.
    if (!isRight && right != 0) mark(right, Look::right);
    showAnswerCheckImage(isRight ? *imgRight : *imgError);
    ExamInfo::SendAnswer(choice(number).answer->getString());
    tickNextQuestionTimer();
    stopAnswerTimeCooldown();
    updateAnswerState(false);
}

void ExamUI::hideStamps() {
    for (Image* stamp : {imgRight.get(), imgError.get(), imgLate.get()}) stamp->setVisible(false);
}

void ExamUI::showAnswerCheckImage(Image& stamp) {
    using namespace engine;
    stamp.stopAllActions();
    stamp.setVisible(true);
    // The stamp starts at double size, drops to normal in 0.2 seconds and bounces once to 1.2,
    // which takes 0.4 seconds in all.
    stamp.setScale(2);
    stamp.runAction(sequence(scaleTo(0.2f, 1), scaleTo(0.1f, 1.2f), scaleTo(0.1f, 1)));
}

void ExamUI::tickNextQuestionTimer() {
    constexpr int textNextIn = 50348;
    // After the last question there is nothing to count down to.
    if (examInfo().residueSubNum == 0) return;
    tick->setVisible(true);
    auto digit = [](double left) { return std::to_string(int(left)); };
    countdown(*this, *tick, gameClock().getServerTime() + std::int64_t(WAIT_NEXT_QUESTION_TIME),
              {.text = digit, .onEnd = [this] { tick->setVisible(false); }, .textWithTime = textNextIn});
}

// A question that arrives after its time counts as wrong.
void ExamUI::UpdateQuestionForTimeout() {
    constexpr int textTooLate = 13733, textGoOn = 13732;
    InitExamDisplay();
    // InitExamDisplay() ran before the count changed, so for the very first question it chose the
    // text to begin. That question is used up now, so the text to go on replaces it.
    begin->setString(lang(textGoOn));
    examInfo().updateResidueNum();
    ExamInfo::SendAnswer();
    say(textTooLate);
    if (!checkExamEnd()) return;
    examInfo().RequsetExpInfo(true);
    examInfo().RequestExamRankList(true);
}

// ---- the reward for an answer

void ExamUI::onRefreshByAnswer() {
    ExamInfo& info = examInfo();
    // The animation plays unless the answer belongs to an old question whose time is over. In that
    // case the reward is added at once, and the pause before the next question is shortened by the
    // seconds already passed, down to 0.
    if (!info.isOldQuestion || info.secondsOver() < 0) {
        after(WAIT_NEXT_QUESTION_TIME, [this] { showRewardEffect(); });
        return;
    }
    info.addLatest();
    info.isOldQuestion = false;
    updateExamInfo();
    after(std::max(0.0, WAIT_NEXT_QUESTION_TIME - info.secondsOver()), [this] { askForNext(); });
}

void ExamUI::showRewardEffect() {
    using namespace engine;
    constexpr int sparks = 4;
    Control& layer = mainScene().uiEffectLayer();
    Vec2 from = source->convertToWorldSpace({}), to = imgExp->convertToWorldSpace({});
    float dx = float(::dice().between(50, 150)), dy = float(::dice().between(50, 100));
    const Vec2 bends[sparks][2] = {
        {{-dx, 0}, {-dx, dy}}, {{-dx / 2, 0}, {-dx / 2, 0}}, {{0, dy}, {-dx, 0}}, {{0, dy}, {-dx / 2, 0}}};
    // The sparks start 0.1 seconds apart and fly for one second each. The fourth starts at 0.3 and
    // lands at 1.3, which is when countUp() begins.
    for (int i = 0; i < sparks; ++i) {
        auto light = EffectManager::createEffectById("expEffect", effects::glimmer);
        light->playAnimation(Loop::yes);
        addTemporary(layer, light, from);
        light->runAction(sequence(delay(0.1f * float(i)),
                                  eased(Ease::sineOut, bezierTo(1, from + bends[i][0], to + bends[i][1], to)),
                                  removeSelf()));
    }
    after(1 + 0.1 * (sparks - 1), [this] { countUp(); });
}

void ExamUI::countUp() {
    using namespace engine;
    constexpr int textPoints = 13731;
    constexpr float seconds = 0.5f;
    ExamInfo& info = examInfo();
    // The old totals and the gain are read before addLatest() changes them, because the animations
    // start from the old values. With 300 before and a gain of 50, a share of 0.5 shows 325.
    std::int64_t expBefore = info.totalAwardExp, scoreBefore = info.totalscore;
    std::int64_t exp = info.currentAwardExp, score = info.currentSubScore;
    info.addLatest();
    number->runAction(progress(seconds, 0, 1, [this, expBefore, exp](float share) {
        number->setString(expBefore + std::int64_t(double(exp) * double(share)));
    }));
    ranking_.selfScore->runAction(progress(seconds, 0, 1, [this, scoreBefore, score](float share) {
        ranking_.selfScore->setString(std::to_string(scoreBefore + std::int64_t(double(score) * double(share))) +
                                      lang(textPoints));
    }));
    // An earlier run leaves the label 10 units higher and fully faded, so its position and opacity
    // are restored before it moves again.
    Vec2 home = increase->home();
    increase->stopAllActions();
    increase->setString("+" + std::to_string(exp));
    increase->setPosition(home);
    increase->setOpacity(255);
    increase->setVisible(exp > 0);
    increase->runAction(together(moveTo(seconds, home + Vec2{0, 10}), fadeOut(seconds)));
    info.updateSelfRank();
    after(seconds, [this] { askForNext(); });
}

void ExamUI::askForNext() {
    // This writes the exact totals over the last step of the animations.
    updateExamInfo();
    if (!checkExamEnd()) return askOnceInSight();
    examInfo().RequsetExpInfo(true);
    examInfo().RequestExamRankList(true);
}

// Requests the next question once the player can see it, because its time runs from the request on.
void ExamUI::askOnceInSight() {
    // A covered or inactive screen is checked again every second until the request can go out.
    if (uiManager().isCovered(*this) || uiManager().isAway()) after(1, [this] { askOnceInSight(); });
    else ExamInfo::RequsetSubInfo();
}

// ---- opening and closing hours

void ExamUI::checkHours() {
    bool isOn = isQuizHour();
    if (wasOn_ == isOn) return;
    wasOn_ = isOn;
    examInfo().activityIsOn = isOn;
    // At closing time a running question counts as answered, so neither a tap nor the clock can
    // send anything for it.
    if (!isOn) isAnswered_ = true;
    InitExamDisplay();
    examInfo().RequsetExpInfo(true);
    examInfo().RequestExamRankList(true);
}
