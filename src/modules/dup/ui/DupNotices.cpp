#include "modules/dup/ui/DupNotices.h"

#include "modules/dup/ui/AwardCells.h"
#include "modules/login/Login.h"

static constexpr double secondsOfWarning = 5;

void DupEnterCDUI::onShow(int seconds, bool showMask) {
    showsMask_ = showMask;
    need("countdown2").setScale(3);
    listen<Event::Disconnect>([this](auto&) { closeUI(); });
    count(seconds);
}

void DupEnterCDUI::count(int left) {
    if (left <= 0) return closeUI();
    countDown->setString(left);
    after(1, [this, left] { count(left - 1); });
}

// Its time runs from the first showing.
void DupWarningUI::build() {
    using namespace engine;
    noBoundingBox = true;
    banner->setCascadeOpacityEnabled(true);
    banner->runAction(repeatForever(sequence(fadeTo(0.4f, 140), fadeTo(0.4f, 255))));
    after(secondsOfWarning, [this] { closeUI(); });
}

void DupRewardTipsUI::onShow(const DupRewardTips& tips) {
    shown_ = tips;
    showAwardCells(*grid, "grid", tips.awards);
    if (tips.anchor) pointAt(*tips.anchor.get());
}

void DupRewardTipsUI::pointAt(DisplayObject& anchor) {
    Size size = anchor.getContentSize();
    goods->setAnchorPoint({0.5f, 0});
    goods->setPosition(convertToNodeSpace(anchor.convertToWorldSpace({size.width / 2, size.height})) + shown_.offset);
}
