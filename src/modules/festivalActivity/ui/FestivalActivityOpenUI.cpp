#include "modules/festivalActivity/ui/FestivalActivityOpenUI.h"

#include "modules/festivalActivity/FestivalTabs.h"

static constexpr double shownFor = 5;

void FestivalActivityOpenUI::onShow(const std::string& page, int picture, const std::string& text) {
    present(picture, text);
    btnClose->onClick = [this] { closeUI(); };
    btnGo->onClick = [this, page] {
        FestivalActivity::openFestivalUI(page);
        closeUI();
    };
    after(shownFor, [this] { closeUI(); });
}
