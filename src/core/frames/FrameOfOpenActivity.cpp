#include "core/frames/FrameOfOpenActivity.h"

#include "core/ui/Button.h"
#include "core/ui/CommonUI.h"
#include "platform/base/Errors.h"

static constexpr Color chosenCaption{255, 255, 255}, otherCaption{204, 204, 153};

struct ActivityTab { std::string key; bool listens = false; };

void FrameOfOpenActivity::build() {
    list_->setBounceEnabled(false);
    list_->setTopInterval(0, true);
    list_->setItemInterval(0);
    auto* close = dynamic_cast<Button*>(find("top/close"));
    require(close, getName() + ": no top/close");
    close->adjustTouchBox(11, 7);
}

void FrameOfOpenActivity::onClear() {
    pages_.clear();
    Panel::onClear();
}

void FrameOfOpenActivity::setTitle(const std::string& text) {
    if (auto* title = dynamic_cast<Label*>(find("top/title"))) title->setString(text);
}

const TabInfo* FrameOfOpenActivity::getTabInfo(const std::string& key) const {
    auto found = std::ranges::find(tabs_, key, &TabInfo::key);
    return found == tabs_.end() ? nullptr : &*found;
}

void FrameOfOpenActivity::onShow(const std::string& key) {
    if (!key.empty()) selected_ = key;
    commonUI().refreshCoinBarUI(*this, {"gold", "bindGold"});
    updateTabList(true);
}

void FrameOfOpenActivity::onHide() {
    commonUI().removeCoinBarUI(*this);
    pages_.hide();
    selected_.clear();
}

void FrameOfOpenActivity::updateTabList(bool reselect) {
    tabs_ = getTabInfos();
    if (tabs_.empty()) {
        closeUI();
        fail("标签列表为空？！！！");
    }
    if (list_->getItemNum() != int(tabs_.size())) list_->setItemNum(int(tabs_.size()));
    for (std::size_t i = 0; i < tabs_.size(); ++i) {
        auto* item = dynamic_cast<Control*>(list_->getItem(int(i) + 1));
        ActivityTab& tab = item->ext<ActivityTab>();
        tab.key = tabs_[i].key;
        if (auto* caption = dynamic_cast<Label*>(item->getChild("tabtxt"))) caption->setString(tabs_[i].name);
        if (std::exchange(tab.listens, true)) continue;
        item->on<Event::TouchEvent>([this, item](const Event::TouchEvent& event) {
            std::string key = item->ext<ActivityTab>().key;
            if (event.touch.etype == TouchPhase::began) touched_ = key;
            if (event.touch.etype == TouchPhase::ended && touched_ == key) selectChildUI(key);
        });
    }
    updateTabsRed();
    if (reselect) {
        std::string choice = selected_;
        if (!getTabInfo(choice)) {
            auto red = std::ranges::find_if(tabs_, [](const TabInfo& tab) { return tab.isRed(); });
            choice = red == tabs_.end() ? tabs_.front().key : red->key;
        }
        selectChildUI(choice, true);
    }
    showChoice();
}

void FrameOfOpenActivity::selectChildUI(const std::string& key, bool force) {
    const TabInfo* tab = getTabInfo(key);
    if (!tab || (key == selected_ && !force)) return;
    selected_ = key;
    if (force) pages_.hide();
    showChoice();
    pages_.show(key, tab->page);
    selectUIEndCallBack();
}

void FrameOfOpenActivity::showChoice() {
    for (const auto& item : list_->getItems()) {
        auto* node = dynamic_cast<Control*>(item.get());
        bool chosen = item->ext<ActivityTab>().key == selected_;
        if (auto* ground = dynamic_cast<PictureBase*>(node->getChild("itembg"))) ground->setState(chosen ? "began" : "ended");
        if (auto* caption = dynamic_cast<Label*>(node->getChild("tabtxt"))) caption->setFontColor(chosen ? chosenCaption : otherCaption);
    }
}

void FrameOfOpenActivity::updateTabsRed() {
    for (std::size_t i = 0; i < tabs_.size() && int(i) < list_->getItemNum(); ++i) {
        auto* item = dynamic_cast<Control*>(list_->getItem(int(i) + 1));
        if (DisplayObject* mark = item->getChild("icon")) mark->setVisible(tabs_[i].isRed());
    }
}
