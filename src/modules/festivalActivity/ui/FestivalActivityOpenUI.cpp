/*
 * Fills the card, leads to the given page on a tap and closes the card by itself after five
 * seconds.
 */
#include "modules/festivalActivity/ui/FestivalActivityOpenUI.h"

#include "core/ui/Helpers.h"
#include "modules/festivalActivity/FestivalTabs.h"

static constexpr int shownFor = 5;  // seconds

void FestivalActivityOpenUI::onShow(const std::string& page, int picture, const std::string& text) {
    present(picture, text);
    btnClose->onClick = [this] { closeUI(); };
    // The page is captured by value, because the tap comes after onShow has returned.
    btnGo->onClick = [this, page] {
        FestivalActivity::openFestivalUI(page);
        closeUI();
    };
    setCountdown(*this, shownFor, [this](int left) {
        if (left == 0) closeUI();
    });
}
