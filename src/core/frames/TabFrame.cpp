#include "core/frames/TabFrame.h"

#include "core/ui/CommonUI.h"
#include "core/ui/Purse.h"
#include "core/ui/WidgetFactory.h"
#include "platform/base/Errors.h"

static constexpr Color chosenCaption{229, 206, 149}, otherCaption{131, 95, 91};
static constexpr float arrowsFrom = 125;                // less to scroll needs no arrows

TabFrame::TabFrame(Skin skin, const Look& look) : Panel(std::move(skin)), look_(look), pages_(*this, look.pageZ) {}

template <class Widget> static Ref<Widget> need(const Control& root, const std::string& path) {
    auto* found = dynamic_cast<Widget*>(root.find(path));
    require(found, root.getName() + ": no " + path);
    return found;
}

void TabFrame::build() {
    list_ = need<ScrollView>(*this, std::string("left/") + look_.list);
    template_ = need<Control>(list_->inner(), "item1");
    select_ = need<Control>(list_->inner(), "select");
    title_ = need<Label>(*this, look_.title);
    arrowUp_ = need<DisplayObject>(*this, "left/arrowUp").get();
    arrowDown_ = need<DisplayObject>(*this, "left/arrowDown").get();
    template_->setVisible(false);
    select_->setVisible(false);
    select_->setZOrder(1);                              // a light on the chosen tab
    list_->setBounceEnabled(false);
    find("left")->setZOrder(look_.tabZ);
    find("top")->setZOrder(look_.topZ);
    auto close = need<Button>(*this, look_.close);
    close->adjustTouchBox(30);
    close->onClick = [this] { closeUI(); };
    arrowUp_->setAnchorPointInplace(0.5f, 0.5f);
    arrowUp_->setRotation(180);
    title_->setHAlign();
    list_->on<Event::ScrollEvent>([this](const auto&) { showArrow(); });
}

void TabFrame::onClear() {
    pages_.clear();
    items_.clear();
    list_ = nullptr, template_ = select_ = nullptr, title_ = nullptr;
    Panel::onClear();
}

void TabFrame::setTitle(const std::string& text) { title_->setString(text); }

// ---- showing

void TabFrame::onShow(const std::string& pageName, const std::any& argument) {
    if (chosen_ > 0) setTabChoose(std::exchange(chosen_, 0), false);
    tabs_ = getTabList();
    std::erase_if(tabs_, [](const TabCnf& tab) { return tab.openFunc && !tab.openFunc(); });
    refreshTabList();
    auto wanted = std::ranges::find(tabs_, pageName, &TabCnf::pageName);
    choosePage(wanted == tabs_.end() || pageName.empty() ? 1 : int(wanted - tabs_.begin()) + 1, argument);
}

void TabFrame::onHide() {
    pages_.hide();
    if (chosen_ > 0) setTabChoose(std::exchange(chosen_, 0), false);
    select_->setVisible(false);
}

TabFrame::Item TabFrame::makeItem(int index) {
    Item item;
    if (index == 1) {
        item.node = template_;
    } else {
        auto skin = std::make_shared<LayoutNode>(*template_->getSkin());
        skin->name = "item" + std::to_string(index);
        item.node = create<Control>(Skin(skin));
        list_->inner().addChild(item.node);
    }
    item.node->touchChildren = false;
    item.caption = dynamic_cast<Label*>(item.node->getChild(look_.caption));
    item.node->eachChild([&](DisplayObject& child) {
        if (auto* picture = dynamic_cast<PictureBase*>(&child); picture && !item.picture) item.picture = picture;
    });
    require(bool(item.caption), getName() + ": the tab has no " + look_.caption);
    item.caption->setHAlign();

    item.node->on<Event::TouchEvent>([this, index, began = false](const Event::TouchEvent& event) mutable {
        if (index == chosen_) return;
        TouchPhase phase = event.touch.etype;
        if (phase == TouchPhase::began) setTabChoose(index, began = true);
        else if (phase == TouchPhase::out && began) setTabChoose(index, false);
        else if (phase == TouchPhase::ended && std::exchange(began, false)) choosePage(index);
    });
    return item;
}

void TabFrame::refreshTabList() {
    while (items_.size() > tabs_.size()) {
        if (items_.back().node != template_) items_.back().node->removeFromParent();
        else template_->setVisible(false);
        items_.pop_back();
    }
    float each = template_->getSkin()->height;
    Size view = list_->getContentSize();
    list_->setInnerContentSize({view.width, each * float(tabs_.size())});
    float top = list_->inner().getContentSize().height;
    for (std::size_t i = 0; i < tabs_.size(); ++i) {
        if (i == items_.size()) items_.push_back(makeItem(int(i) + 1));
        items_[i].node->setPosition(template_->getSkin()->x, top - each * float(i + 1));
        items_[i].node->setVisible(true);
        items_[i].caption->setString(tabs_[i].tabName);
        setTabChoose(int(i) + 1, false);
    }
    list_->jumpToTop();
    showArrow();
}

void TabFrame::setTabChoose(int index, bool chosen) {
    if (index < 1 || index > int(items_.size()) || index > int(tabs_.size())) return;
    Item& item = items_[std::size_t(index - 1)];
    const TabCnf& tab = tabs_[std::size_t(index - 1)];
    item.caption->setFontColor(chosen ? chosenCaption : otherCaption);
    if (!item.picture) return;
    const std::string& own = chosen ? tab.choImg : tab.norImg;
    if (!own.empty()) item.picture->setSpriteFrameByName(own);
    else item.picture->setState(chosen ? "began" : "ended");
}

void TabFrame::choosePage(int index, const std::any& argument) {
    if (tabs_.empty()) return;
    if (index < 1 || index > int(tabs_.size())) index = 1;
    if (index == chosen_) return;
    if (chosen_ > 0) setTabChoose(chosen_, false);
    chosen_ = index;
    setTabChoose(index, true);
    TabCnf tab = tabs_[std::size_t(index - 1)];         // the page may ask for the tabs anew
    refreshBg(tab);
    const std::string& key = tab.pageKey.empty() ? tab.pageName : tab.pageKey;
    pages_.show(key, tab.page, argument.has_value() ? argument : tab.argument);
    if (dead() || chosen_ != index) return;

    using namespace engine;
    Rect box = items_[std::size_t(index - 1)].node->getBoundingBox();
    select_->stopAllActions();
    select_->setVisible(true);
    select_->setOpacity(255);
    select_->setPositionY(box.y);
    select_->runAction(repeatForever(sequence(fadeTo(1, 180), fadeTo(1, 255))));
    float view = list_->getContentSize().height;
    list_->setInnerPosition({0, view / 2 - box.centre().y}, true);
    showArrow();
    tabChosen(tab);
}

void TabFrame::refreshBg(const TabCnf& tab) {
    if (tab.bg.empty()) {
        if (background_) background_->setVisible(false);
        return;
    }
    if (!background_) {
        auto made = create<Image>();
        made->setName("pageBackground");
        made->setAnchorPoint(0.5f, 0.5f);
        addChild(made, look_.bgZ);
        background_ = made;
    }
    background_->setVisible(true);
    if (tab.bg.find('/') != tab.bg.npos) background_->setTexture(tab.bg);
    else background_->setSpriteFrameByName(tab.bg), background_->setFrameSize();
    background_->moveToCenter();
}

void TabFrame::showArrow() {
    float view = list_->getContentSize().height, all = list_->inner().getContentSize().height, y = list_->inner().getPositionY();
    bool long_ = all - view >= arrowsFrom;
    arrowUp_->setVisible(long_ && y > view - all + 10);
    arrowDown_->setVisible(long_ && y < -10);
}

// ---- marks

void TabFrame::refreshTabs(std::function<bool()> TabCnf::*test, void (*mark)(Control&, bool)) {
    for (std::size_t i = 0; i < tabs_.size() && i < items_.size(); ++i) {
        if (tabs_[i].*test) mark(*items_[i].node, (tabs_[i].*test)());
    }
}

void TabFrame::setRedPointByPageName(const std::string& pageName, bool on) {
    auto tab = std::ranges::find(tabs_, pageName, &TabCnf::pageName);
    if (tab != tabs_.end()) commonUI().setRedDot(*items_[std::size_t(tab - tabs_.begin())].node, on, look_.redX, look_.redY);
}

// ---- the large frame

FrameBigTabUI::FrameBigTabUI(Skin skin) : TabFrame(std::move(skin), []() -> const Look& {
    static constexpr Look look{"tablist", "tabname", "top/uititle", "top/close", 1, 10, 20, 30, -12, -8};
    return look;
}()) {
    anchored = true;
}

void FrameBigTabUI::build() {
    TabFrame::build();
    gold_ = need<Label>(*this, "top/gold/goldnum");
    bindGold_ = need<Label>(*this, "top/bindgold/bindgoldnum");
    for (auto* kind : {"gold", "bindGold"}) {
        bool bound = kind == std::string_view("bindGold");
        auto add = need<Button>(*this, bound ? "top/bindgold/addbindgold" : "top/gold/addgold");
        add->onClick = [kind, button = add.get()] { purse().getMore(kind, *button); };
    }
    gold_->setHAlign(), bindGold_->setHAlign();
    listen<Event::PurseRefresh>(&FrameBigTabUI::refreshGold);
    refreshGold();
}

void FrameBigTabUI::initLayout() {
    TabFrame::initLayout();
    find("top")->anchorToTop();                         // the tabs stay beside their page
}

void FrameBigTabUI::refreshGold() {
    gold_->setString(std::to_string(purse().amount("gold")));
    bindGold_->setString(std::to_string(purse().amount("bindGold")));
}

void FrameBigTabUI::tabChosen(const TabCnf& tab) { setTitle(tab.tabName); }

// ---- the small frame

FrameSmallTabUI::FrameSmallTabUI(Skin skin) : TabFrame(std::move(skin), []() -> const Look& {
    static constexpr Look look{"tabList", "tabNameTxt", "top/titleTxt", "top/closeBtn", 1, 20, 30, 10, -12, -8};
    return look;
}()) {}

void FrameSmallTabUI::onShow(const std::string& pageName) {
    refreshCoinBar({"gold", "bindGold"});
    if (std::string title = getUITitle(); !title.empty()) setTitle(title);
    TabFrame::onShow(pageName);
    listen<Event::UpdateFrameSmallRedDot>(&FrameSmallTabUI::showRedDot);
    listen<Event::ActivityDoubleRefreshEvent>(&FrameSmallTabUI::showDoubleSign);
    showRedDot();
    showDoubleSign();
}

void FrameSmallTabUI::onHide() {
    TabFrame::onHide();
    commonUI().removeCoinBarUI(*this);
}

void FrameSmallTabUI::refreshCoinBar(const CoinKinds& kinds) { commonUI().refreshCoinBarUI(*this, kinds); }
void FrameSmallTabUI::showRedDot() {
    refreshTabs(&TabCnf::showRedDot, [](Control& tab, bool on) { commonUI().setRedDot(tab, on, -12, -8); });
}
void FrameSmallTabUI::showDoubleSign() {
    refreshTabs(&TabCnf::showDoubleSign, [](Control& tab, bool on) { commonUI().showDoubleAwardIcon(tab, on); });
}
