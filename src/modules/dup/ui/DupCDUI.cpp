#include "modules/dup/ui/DupCDUI.h"

#include "core/utils/Lang.h"

static constexpr int LANG_SECONDS = 50619;

void DupCDUI::build() {
    touchEnabled = false;  // taps reach the fight behind it
    caption->setHAlign("right");
    second->setHAlign();
    unit->setString(lang(LANG_SECONDS));
}

void DupCDUI::onShow(const DupCD& countdown) {
    if (countdown.seconds <= 0) return closeUI();
    shown_ = countdown;
    touchEnabled = countdown.showMask;
    caption->setString(lang(countdown.langId));
    count(countdown.seconds);
    closeOnceChanged(*this, countdown.validWhileSame);
    setVisible(true);
    if (!countdown.showMask) every(0.1, [this] { giveWay(); });  // a countdown with a mask is itself a presentation
}

// The countdown goes on while it is hidden.
void DupCDUI::giveWay() {
    bool isInTheWay = shown_.hidesInWindows && uiManager().isInAWindow();
    setVisible(!isInTheWay && uiManager().foreground() != Foreground::presentation);
}

void DupCDUI::count(int left) {
    if (left == 0) return after(0.1, [this] { closeUI(); });
    second->setString(std::to_string(left));
    after(1, [this, left] { count(left - 1); });
}

void DupCDUI::onHide() {
    if (Call<void()> closed = std::exchange(shown_.onClose, {})) closed();
}
