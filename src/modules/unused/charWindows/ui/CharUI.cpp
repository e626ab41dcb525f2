/*
 * Switches the character window between its pages by a row of tabs. Every change goes through a
 * tab: selectUI() selects it, its onChange calls onSelect(), and that either shows the page or
 * refuses a closed one. current_ names the page shown, and param_ waits for the next showPage().
 */
#include "modules/unused/charWindows/ui/CharUI.h"

#include "core/ui/Helpers.h"
#include "modules/master/Master.h"
#include "modules/unused/charWindows/CharPages.h"

namespace Summary {

void CharUI::build() {
    left->setZOrder(1);
    close->setZOrder(1);
    left->onChange = [this](RadioButton& chosen) { onSelect(chosen.getName()); };
    close->onClick = [this] { closeUI(); };
}

void CharUI::onClear() {
    pages_.clear();
    Panel::onClear();
}

void CharUI::onPrepare() {
    const CharPage& first = charPages().front();
    pages_.prepare(first.name, first.kind);
}

RadioButton& CharUI::tab(const std::string& pageName) const {
    // The tabs carry the names of the pages, so each page in charPages() needs a tab of the same
    // name.
    auto found = left->getChild<RadioButton>(pageName);
    require(found && !pageName.empty(), "the character window has no page \"" + pageName + "\"");
    return *found;
}

void CharUI::onShow(const std::string& pageName, int param) {
    param_ = param;
    // onSelect() ignores the current page, so showing it again with a new parameter must bypass
    // the tab.
    if (pageName == current_ && !current_.empty()) showPage();
    else selectUI(pageName);
    if (current_.empty()) return closeUI();  // that page is closed, and there is no other to stay on
    for (const CharPage& page : charPages()) {
        commonUI().setRedDot(tab(page.name), page.showRedDot && page.showRedDot());
    }
    onClosedEntryUpdate();
    listen<Event::ClosedEntryUpdate>(&CharUI::onClosedEntryUpdate);
}

void CharUI::onClosedEntryUpdate() {
    for (const CharPage& page : charPages()) tab(page.name).setVisible(isOpenEntry(page.name));
    left->layoutVisbileChildren();
}

void CharUI::selectUI(const std::string& pageName) { tab(pageName).setSelected(true, RadioButton::Tell::always); }

void CharUI::onSelect(const std::string& pageName) {
    if (pageName == current_ || !tab(pageName).getSelected()) return;
    if (isOpenEntry(pageName)) {
        current_ = pageName;
        return showPage();
    }
    // The parameter was meant for the refused page and mustn't reach another. Selecting the old
    // tab again ends in onSelect() at once, as its name equals current_.
    param_.reset();
    if (!current_.empty()) selectUI(current_);
    refuse(LANG_FUNC_NOT_OPEN);
}

// The exchange empties param_, so a parameter serves one showing only.
void CharUI::showPage() { pages_.show(current_, charPage(current_)->kind, std::exchange(param_, {})); }

}
