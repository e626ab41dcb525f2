#include "modules/task/ui/TaskChapterUI.h"

#include "core/managers/AudioEngineManager.h"
#include "core/ui/Helpers.h"
#include "core/ui/Pieces.h"
#include "modules/task/Task.h"

static constexpr float TASK_CHAPTER_UI_UNFOLD_TIME = 0.5f;
static constexpr int AUTO_CLOSE_TIME = 10, textClosesIn = 69018;

void TaskChapterUI::build() {
    scissor->clipToBounds();
    award->touchParent = false;
    onTap(*inner, [this] { closeUI(); });
    left->touchEnabled = right->touchEnabled = false;
    left->setAnchorPointInplace(1, 0);
}

void TaskChapterUI::onShow(int chapterId) {
    using namespace engine;
    const ChapterAwardRow* chapter = conf::chapter_award().find(chapterId);
    if (!chapter) {
        warnOnce("no chapter " + std::to_string(chapterId));
        return closeUI();
    }
    titletxt->setString(chapter->des1);
    contenttxt->setString(chapter->des2);
    award->show(Award{chapter->award_item, chapter->item_num});
    audioEngineManager().playEffect(Sound::WIN);

    countdowntxt->setVisible(false);
    unrollTo(0);
    runAction(sequence(progress(TASK_CHAPTER_UI_UNFOLD_TIME, 0, 1, [this](float part) { unrollTo(part); }),
                       call([this] { startCountdown(); })));
}

// The paper stays where it is, and shows between the rollers.
void TaskChapterUI::unrollTo(float part) {
    Size paper = inner->getContentSize();
    float middle = getContentSize().width / 2, half = paper.width * part / 2;
    left->setPositionX(middle - half);
    right->setPositionX(middle + half);
    scissor->setPositionX(middle - half);
    scissor->setContentSize({2 * half, paper.height});
    inner->setPositionX(half - paper.width / 2);
}

void TaskChapterUI::startCountdown() {
    countdowntxt->setVisible(true);
    setCountdown(*this, AUTO_CLOSE_TIME, [this](int seconds) {
        countdowntxt->setString(lang(textClosesIn, seconds));
        if (seconds == 0) closeUI();
    });
}

void TaskChapterUI::onHide() {
    stopCountDown(*this);
    std::exchange(callback_, {})();
    TaskLogic::checkAutoNext();
}
