#include "modules/task/ui/PaperScrollUI.h"

#include "core/base/TapMeaning.h"
#include "core/ui/Helpers.h"

static constexpr float TASK_CHAPTER_UI_UNFOLD_TIME = 0.5f;
static constexpr int textClosesIn = 69018;

void PaperScrollUI::build() {
    scissor->clipToBounds();
    onTap(*inner, [this] { closeUI(); });
    left->touchEnabled = right->touchEnabled = false;
    left->setAnchorPointInplace(1, 0);
}

void PaperScrollUI::paint(int place) { picture->setTextureAsync("ui/task/place" + std::to_string(place) + ".png"); }

void PaperScrollUI::unroll(int secondsToClosing) {
    using namespace engine;
    requireReading(*this);  // a late tap may have been meant for the dialog that has just closed
    tag->setVisible(false);
    unrollTo(0);
    runAction(sequence(progress(TASK_CHAPTER_UI_UNFOLD_TIME, 0, 1, [this](float part) { unrollTo(part); }),
                       call([this, secondsToClosing] { startCountdown(secondsToClosing); })));
}

// The paper doesn't move: more and more of it is visible between the rollers.
void PaperScrollUI::unrollTo(float part) {
    Size paper = inner->getContentSize();
    float middle = getContentSize().width / 2, half = paper.width * part / 2;
    left->setPositionX(middle - half);
    right->setPositionX(middle + half);
    scissor->setPositionX(middle - half);
    scissor->setContentSize({2 * half, paper.height});
    inner->setPositionX(half - paper.width / 2);
}

void PaperScrollUI::startCountdown(int seconds) {
    tag->setVisible(true);
    setCountdown(*this, seconds, [this](int left) {
        countdowntxt->setString(lang(textClosesIn, left));
        if (left > 0) return;
        if (uiManager().isUIOnTop(*this)) return closeUI();
        constexpr int secondsToRetry = 3;  // if another window is in front
        startCountdown(secondsToRetry);
    });
}

void PaperScrollUI::onHide() { stopCountdown(*this); }
