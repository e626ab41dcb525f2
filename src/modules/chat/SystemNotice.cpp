/*
 * Scrolls announcements through a band on the main screen, one after another. A new text joins
 * waiting_, and showNext passes a request to the pop-up queue; when that request runs, it builds
 * the band if there is none, starts the front text and drops it from waiting_. The actions on the
 * label end by calling showNext again, so the chain goes on until waiting_ is empty.
 */
#include "modules/chat/SystemNotice.h"

#include "core/Client.h"
#include "core/Layouts.h"
#include "core/ui/PopUps.h"
#include "modules/chat/util/ChatUtil.h"
#include "modules/guide/GuideOverlays.h"

static constexpr std::size_t maxNoticesWaiting = 3;
static constexpr float bandBelowTop = 190;  // below the currency bar and two rows of icons
static constexpr float noticeSpeed = 60, noticePause = 0.5f;

void SystemNotice::addOneSystemNotice(Markup content) {
    if (waiting_.size() >= maxNoticesWaiting) return;
    waiting_.push_back(std::move(content));
    showNext();
}

void SystemNotice::showNext() {
    auto show = [this] {
        // Tested when the request runs, not when it is added. isRunning_ counts only together with
        // band_: if the band vanished in the middle of a text, the action that resets the flag
        // never came.
        if (waiting_.empty() || (band_ && isRunning_)) return;
        if (!band_ && !buildBand()) return;
        run(waiting_.front());
        waiting_.pop_front();
    };
    popUps().add({.kind = "marquee", .turn = Turn::gain, .max = Foreground::presentation, .show = show});
}

// False: there is no main screen yet.
bool SystemNotice::buildBand() {
    Panel* mainScreen = uiManager().getCachedUI(Screen::BattleUI);
    if (!mainScreen) return false;
    Skin layout = loadLayout("ui/chat/SystemNoticeSkin");
    auto band = create<Control>(Skin(layout, &layout->children.front()));
    band->noBoundingBox = true;
    band->setAnchorPoint(0.5f, 0.5f);
    band->setPosition((stage().width() - 20) / 2, stage().height() - bandBelowTop);
    mainScreen->addChild(band, 1);

    auto& holder = *band->getChild<Control>("systemnoticemask");
    holder.clipToBounds();
    label_ = &*holder.getChild<RichText>("richText");
    label_->ignoreContentAdaptWithSize(true);
    label_->setVerticalAlignment(engine::VAlign::middle);
    band_ = band.get();
    return true;
}

void SystemNotice::run(const Markup& content) {
    using namespace engine;
    isRunning_ = true;
    band_->setVisible(true);
    label_->setString(ChatUtil::removeUnderLine(content));
    float bandWidth = label_->getParent()->getContentSize().width, width = label_->getContentSize().width;
    label_->setPositionX(bandWidth);
    // Distance divided by speed: a band of 600 and a text of 300 give 900 / 60 = 15 seconds.
    auto scroll = moveTo((bandWidth + width) / noticeSpeed, {-width, label_->getPositionY()});
    // The marquee is hidden during a battle, and while a poem or a speech is in the same place.
    auto hideIfCovered = [this] {
        bool isCovered =
            GuideInterface::isPoemShown() || GuideInterface::isSomebodySpeaking() || popUps().fight() == Fight::battle;
        band_->setVisible(!isCovered);
        label_->pauseActions(isCovered);
    };
    hideIfCovered();
    // This check runs on the band, because it pauses the label's actions: on the label it would
    // pause itself and never resume.
    band_->runAction(repeatForever(sequence(delay(0.1f), call(hideIfCovered))));
    // Ends the repeated check too, which would otherwise show the empty band again.
    auto hide = call([this] {
        band_->stopAllActions();
        band_->setVisible(false);
    });
    auto next = call([this] {
        isRunning_ = false;
        showNext();
    });
    // isRunning_ stays true during the pause, so a text added then waits for `next`.
    label_->runAction(sequence(scroll, hide, delay(noticePause), next));
}

void SystemNotice::clear() {
    waiting_.clear();
    isRunning_ = false;
    if (band_) band_->removeFromParent();
}
