/*
 * Fills the window from getWindowData at each refresh: title, background, currency bar and then
 * the page, which is hosted under one fixed key.
 */
#include "core/frames/WindowUI.h"

#include "core/frames/Painting.h"
#include "core/ui/CommonUI.h"

void WindowUI::build() {
    background_->setZOrder(BG_ZORDER);
    background_->touchEnabled = false;
    canvas_->clipToBounds();
    painting_ = Painting::createIn(*canvas_);
    top_->setZOrder(TOP_ZORDER);
    top_->isClickThrough = true;
    close_->adjustTouchBox(30);
    close_->onClick = [this] { closeUI(); };
    title_->setHAlign();
}

void WindowUI::onShow(const std::any& argument) {
    addEvents();
    refreshView(argument);
}

void WindowUI::refreshView(const std::any& argument) {
    WindowData data = getWindowData();
    title_->setString(data.name);
    // The background is set only until the page exists; a later refresh leaves the picture as it
    // is.
    if (!getChildUI()) refreshBg(data);
    commonUI().refreshCoinBarUI(*this, data.coinList);
    pages_.show("page", data.page, argument);
}

void WindowUI::refreshBg(const WindowData& data) {
    if (!data.bg.empty()) painting_->showPicture(data.bg);
}

// clearChild runs first, while the page is still shown.
void WindowUI::onHide() {
    clearChild();
    commonUI().removeCoinBarUI(*this);
    pages_.hide();
}

void WindowUI::onClear() {
    pages_.clear();
    Panel::onClear();
}
