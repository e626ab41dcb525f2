#include "core/frames/WindowUI.h"

#include "core/ui/Button.h"
#include "core/ui/CommonUI.h"
#include "platform/base/Errors.h"

static constexpr int bgZ = 1, topZ = 4;

void WindowUI::build() {
    DisplayObject *background = find("background"), *top = find("top"), *close = find("top/btnClose");
    auto* title = dynamic_cast<Label*>(find("top/lblTitle"));
    require(background && top && close && title, getName() + ": not the window's layout");
    background->setZOrder(bgZ);
    background->touchEnabled = false;
    top->setZOrder(topZ);
    dynamic_cast<Control*>(top)->isClickThrough = true;
    close->adjustTouchBox(30);
    dynamic_cast<Button*>(close)->onClick = [this] { closeUI(); };
    title->setHAlign();
}

void WindowUI::onShow(const std::any& argument) {
    WindowData data = getWindowData();
    if (!pages_.find("page")) {
        dynamic_cast<Label*>(find("top/lblTitle"))->setString(data.name);
        refreshBg(data);
    }
    commonUI().refreshCoinBarUI(*this, data.coinList);
    pages_.show("page", data.page, argument);
}

void WindowUI::onHide() {
    commonUI().removeCoinBarUI(*this);
    pages_.hide();
}

void WindowUI::onClear() {
    pages_.clear();
    Panel::onClear();
}

void WindowUI::refreshBg(const WindowData& data) {
    if (data.bg.empty()) return;
    auto* background = dynamic_cast<Control*>(find("background"));
    auto picture = data.bg.find('/') != data.bg.npos ? Image::createWithFile("picture", data.bg) : Image::createWithFrame("picture", data.bg);
    picture->setAnchorPoint(0.5f, 0.5f);
    background->addChild(picture);
    picture->moveToCenter();
}
