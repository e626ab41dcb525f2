/*
 * Runs windows with a column of tabs and one page at a time, in a large and a small version.
 * refreshView() leaves the current tab, fetches and filters the tabs, updates the rows and calls
 * choosePage(), which is also where a tap ends. Tab indexes count from 1, and chosen_ is 0 while
 * no tab is chosen. Page code can close the window or refresh the tabs from inside these calls,
 * hence the copies and dead() checks. The subclasses supply painting_, which refreshBg() needs.
 */
#include "core/frames/TabFrame.h"

#include "core/base/TapMeaning.h"
#include "core/base/WidgetFactory.h"
#include "core/frames/Painting.h"
#include "core/ui/Badges.h"
#include "core/ui/CommonUI.h"
#include "core/ui/Inks.h"
#include "core/ui/Messages.h"
#include "core/ui/Purse.h"
#include "platform/base/Errors.h"
#include "platform/base/Utf8.h"

static constexpr float scrollSpeed = 400;  // pixels per second
static constexpr Vec2 redDotShift{-6, -4};

TabFrame::TabFrame(Skin skin, const FrameNodes& nodes)
    : Panel(std::move(skin)), nodes_(nodes), pages_(*this, nodes.pageZ) {}

// Tabs with the same pageKey share one page; without a pageKey, a tab has the page under its own
// pageName.
static const std::string& keyOf(const TabCnf& tab) { return tab.pageKey.empty() ? tab.pageName : tab.pageKey; }

void TabFrame::build() {
    list_ = &*find<ScrollView>(std::string("left/") + nodes_.list);
    template_ = &*list_->inner().getChild<Control>("item1");
    select_ = &*list_->inner().getChild<Control>("select");
    title_ = &*find<Label>(nodes_.title);
    template_->setVisible(false);
    select_->setVisible(false);
    select_->setZOrder(1);  // a light over the chosen tab
    list_->setBounceEnabled(false);
    need("left").setZOrder(nodes_.tabZ);
    auto top = getChild<Control>("top");
    top->setZOrder(nodes_.topZ);
    top->isClickThrough = true;
    auto close = find<Button>(nodes_.close);
    close->adjustTouchBox(nodes_.closeMargin);
    close->onClick = [this] { closeUI(); };
    title_->setHAlign();
}

void TabFrame::onClear() {
    pages_.clear();
    items_.clear();
    list_ = nullptr;
    template_ = select_ = nullptr;
    title_ = nullptr;
    scrolling_ = nullptr;
    Panel::onClear();
}

// ---- showing

void TabFrame::onShow(const std::string& pageName, const std::any& argument) {
    // An empty name leaves a default in place that an earlier setDefaultPage() has stored.
    if (!pageName.empty()) setDefaultPage(pageName, argument);
    refreshView();
    if (!dead()) addEvents();
}

void TabFrame::onHide() { clearChoosePage(); }

void TabFrame::setDefaultPage(const std::string& pageName, std::any argument) {
    defaultPage_ = pageName;
    defaultArgument_ = std::move(argument);
}

void TabFrame::refreshView() {
    leaveTab();  // before the list of tabs changes
    if (dead()) return;
    tabs_ = getTabList();
    std::erase_if(tabs_, [](const TabCnf& tab) { return tab.openFunc && !tab.openFunc(); });
    refreshTabList();
    // The default is used up here, so it counts for one refresh. A name that isn't found gives 0,
    // which choosePage() turns into the first tab.
    std::any argument = std::exchange(defaultArgument_, {});
    int wanted = tabIndex(std::exchange(defaultPage_, {}));
    choosePage(wanted, wanted ? argument : std::any());  // the argument for a closed page must not reach the first page
}

void TabFrame::leaveTab() {
    if (chosen_ == 0) return;
    // chosen_ is 0 before the page's code runs, so a nested call returns at once and the page
    // isn't hidden twice.
    int index = std::exchange(chosen_, 0);
    setTabChoose(index, false);
    select_->setVisible(false);
    setPageVisible(index, false, {});
}

void TabFrame::clearChoosePage() {
    leaveTab();
    if (dead()) return;
    // A running scroll would move the column away from the top again.
    if (scrolling_) list_->stopAction(std::exchange(scrolling_, nullptr));
    list_->jumpToTop();
}

void TabFrame::choosePage(int index, const std::any& argument) {
    if (tabs_.empty()) return;
    if (index < 1 || index > int(tabs_.size())) index = 1;
    // refreshView() still gets its page shown again, because leaveTab() has set chosen_ to 0 by
    // then.
    if (index == chosen_) return;
    TabCnf next = tab(index);  // a copy, as the page may refresh the tabs
    // If the old and the new tab share a page, leaveTab() must not hide it: the page stays visible
    // and is shown again with the new argument. The flag is reset straight after, so that a later
    // leaveTab() hides as usual.
    keepsPage_ = chosen_ > 0 && keyOf(tab(chosen_)) == keyOf(next);
    leaveTab();
    keepsPage_ = false;
    if (dead()) return;
    chosen_ = index;
    setTabChoose(index, true);
    refreshBg(next);
    setPageVisible(index, true, argument.has_value() ? argument : next.argument);
    // Showing the page may have chosen another tab. That nested call has already placed the light,
    // and going on would move it back to the wrong row.
    if (dead() || chosen_ != index) return;

    using namespace engine;
    Rect box = item(index).getBoundingBox();
    // The fade of an earlier choice repeats forever and would go on beside the new one.
    select_->stopAllActions();
    select_->setVisible(true);
    select_->setOpacity(255);
    select_->setPositionY(box.y);
    select_->runAction(repeatForever(sequence(fadeTo(1, 180), fadeTo(1, 255))));
    scrollColumnTo(box.centre().y);
    onTabChosen(next);
}

void TabFrame::preparePage(const TabCnf& tab) { pages_.prepare(keyOf(tab), tab.page); }

void TabFrame::setPageVisible(int index, bool visible, const std::any& argument) {
    // A copy, since the page can refresh tabs_ while it is being shown.
    TabCnf shown = tab(index);
    if (!visible) {
        if (!keepsPage_) pages_.hide();
        return;
    }
    // If several tabs share the page, its buttons now act on something else.
    if (Panel* page = pages_.show(keyOf(shown), shown.page, argument))
        setTapTarget(*page, std::int64_t(std::hash<std::string>{}(shown.pageName)));
}

void TabFrame::refreshBg(const TabCnf& tab) { painting_->showPicture(tab.bg.empty() ? getDefaultBg() : tab.bg); }

// ---- the column of tabs

int TabFrame::tabIndex(const std::string& pageName) const { return placeIn(tabs_, pageName, &TabCnf::pageName); }

Control* TabFrame::tabItem(const std::string& pageName) const {
    int index = tabIndex(pageName);
    return index ? &item(index) : nullptr;
}

TabFrame::Item TabFrame::makeItem(int index) {
    Item item;
    if (index == 1) {
        item.node = template_;
    } else {
        // Each further row gets its own copy of the template's layout node, so that naming it
        // doesn't rename the template.
        auto skin = std::make_shared<LayoutNode>(*template_->getSkin());
        skin->name = "item" + std::to_string(index);
        item.node = create<Control>(Skin(skin));
        list_->inner().addChild(item.node);
    }
    item.node->touchChildren = false;
    setHarmless(*item.node);
    item.caption = &*item.node->getChild<Label>(nodes_.caption);
    item.node->eachChild([&](DisplayObject& child) {
        // Only the first picture among the children changes with the tab's state.
        if (auto* picture = dynamic_cast<PictureBase*>(&child); picture && !item.picture) item.picture = picture;
    });
    item.caption->setHAlign();

    // Each row's handler has its own began, set by a press on this row, so a release without one
    // does nothing. The index can be fixed here because rows are added and removed only at the end
    // of items_. Touches on the chosen tab have no effect.
    item.node->on<Event::TouchEvent>([this, index, began = false](const Event::TouchEvent& event) mutable {
        TouchPhase phase = event.touch.etype;
        if (index == chosen_) began = false;
        else if (phase == TouchPhase::began) setTabChoose(index, began = true);
        else if (phase == TouchPhase::out && began) setTabChoose(index, false);
        else if (phase == TouchPhase::ended && std::exchange(began, false)) {
            centerLines().clear();  // the messages of the previous page
            choosePage(index);
        }
    });
    return item;
}

// In the usual size, four characters would touch the ornaments of the chosen tab.
static void setCaption(const WeakRef<Label>& caption, const std::string& name) {
    constexpr float usual = 24, narrow = 21;
    constexpr int usualLetters = 3;
    caption->setFontSize(utf8::count(name) > usualLetters ? narrow : usual);
    caption->setString(name);
}

void TabFrame::refreshTabList() {
    while (items_.size() > tabs_.size()) {
        // The first row is the template for later ones, so it is hidden instead of removed.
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
        if (items_[i].pageName != tabs_[i].pageName) {  // the red dot and other marks belong to the previous tab
            commonUI().setRedDot(*items_[i].node, false);
            commonUI().showDoubleAwardIcon(*items_[i].node, false);
        }
        items_[i].pageName = tabs_[i].pageName;
        // y grows upwards: with rows of 80 and a content height of 240, three tabs stand at 160,
        // 80 and 0.
        items_[i].node->setPosition(template_->home().x, top - each * float(i + 1));
        items_[i].node->setVisible(true);
        setCaption(items_[i].caption, tabs_[i].tabName);
        setTabChoose(int(i) + 1, false);
    }
    list_->jumpToTop();
}

void TabFrame::setTabChoose(int index, bool chosen) {
    Item& item = items_.at(std::size_t(index - 1));
    item.caption->setFontColor(ink::ofTab(chosen));
    if (!item.picture) return;
    const std::string& own = chosen ? tab(index).choImg : tab(index).norImg;
    item.picture->setImageState(chosen ? "down" : "normal", {.fallback = true, .force = true});
    if (!own.empty()) item.picture->setSpriteFrameByName(own);  // the tab's own picture replaces the state's picture
}

void TabFrame::scrollColumnTo(float y) {
    float view = list_->getContentSize().height, from = list_->inner().getPositionY();
    // Centres the row, but not beyond the ends of the content. With a view of 400 and content of
    // 1000, a row at 500 gives -300; one at 900 gives -700, which is limited to -600, the top of
    // the column.
    float to = std::clamp(view / 2 - y, view - list_->inner().getContentSize().height, 0.0f);
    if (scrolling_) list_->stopAction(std::exchange(scrolling_, nullptr));
    if (to == from) return;
    // 120 pixels take 0.3 s; 40 would take 0.1 s and are stretched to 0.2 s, and 600 are cut from
    // 1.5 s to 0.4 s.
    float seconds = std::clamp(std::abs(to - from) / scrollSpeed, 0.2f, 0.4f);
    scrolling_ =
        list_->runAction(engine::progress(seconds, from, to, [this](float now) { list_->setInnerPosition({0, now}); }));
}

void TabFrame::setRedPointByPageIndex(int index, bool on) {
    if (index >= 1 && index <= int(items_.size())) commonUI().setRedDot(item(index), on, redDotShift.x, redDotShift.y);
}

// ---- the large frame

FrameBigTabUI::FrameBigTabUI(Skin skin)
    : TabFrame(std::move(skin), []() -> const FrameNodes& {
          // Static, so the reference given to TabFrame stays valid after the constructor has
          // returned.
          static constexpr FrameNodes nodes{.list = "tablist",
                                            .caption = "tabname",
                                            .title = "top/uititle",
                                            .close = "top/close",
                                            .tabZ = TAB_ZORDER,
                                            .topZ = TOP_ZORDER,
                                            .pageZ = CHILD_ZORDER,
                                            .closeMargin = 30};
          return nodes;
      }()) {
    anchored = true;
}

void FrameBigTabUI::build() {
    TabFrame::build();
    painting_ = Painting::createIn(*this, BG_ZORDER);
    border_->setZOrder(BG_ZORDER + 1);
    platform_->setZOrder(BG_ZORDER + 2);
    addGold_->onClick = [this] { purse().getMore("gold", *addGold_); };
    addBindGold_->onClick = [this] { purse().getMore("bindGold", *addBindGold_); };
    gold_->setHAlign();
    bindGold_->setHAlign();
    listen<Event::PurseRefresh>(&FrameBigTabUI::refreshGold);
    // Shows the amounts now, without waiting for the first event.
    refreshGold();
}

void FrameBigTabUI::initLayout() {
    TabFrame::initLayout();
    // Comes after the base call, as the picture is scaled to the parent's size, which the layout
    // can change.
    painting_->fit();
}

void FrameBigTabUI::drawBackdrop(engine::Renderer& renderer, const engine::Paint& below) {
    painting_->visit(renderer, below);
}

void FrameBigTabUI::refreshBg(const TabCnf& tab) {
    TabFrame::refreshBg(tab);
    // The platform is shown only with the default background.
    platform_->setVisible(tab.bg.empty());
    refreshUITitle(tab.tabName);
}

void FrameBigTabUI::refreshGold() {
    gold_->setString(std::to_string(purse().amount("gold")));
    bindGold_->setString(std::to_string(purse().amount("bindGold")));
}

// ---- the small frame

FrameSmallTabUI::FrameSmallTabUI(Skin skin)
    : TabFrame(std::move(skin), []() -> const FrameNodes& {
          static constexpr FrameNodes nodes{.list = "tabList",
                                            .caption = "tabNameTxt",
                                            .title = "top/titleTxt",
                                            .close = "top/closeBtn",
                                            .tabZ = TAB_ZORDER,
                                            .topZ = TOP_ZORDER,
                                            .pageZ = CHILD_ZORDER,
                                            .closeMargin = 50};
          return nodes;
      }()) {}

void FrameSmallTabUI::build() {
    TabFrame::build();
    background_->setZOrder(BG_ZORDER);
    // Covering the canvas can make the painting stick out: 200x100 scaled for 400x400 becomes
    // 800x400.
    canvas_->clipToBounds();
    painting_ = Painting::createIn(*canvas_);
}

void FrameSmallTabUI::onShow(const std::string& pageName, const std::any& argument) {
    refreshCoinBar({"gold", "bindGold"});
    refreshUITitle();
    TabFrame::onShow(pageName, argument);
    if (dead()) return;
    listen<Event::UpdateFrameSmallRedDot, Event::BadgeRefresh>(&FrameSmallTabUI::showRedDot);
    listen<Event::ActivityDoubleRefreshEvent>(&FrameSmallTabUI::showDoubleSign);
    // The rows are filled by TabFrame::onShow(), and the listeners react only to later events, so
    // both marks are set once here.
    showRedDot();
    showDoubleSign();
}

void FrameSmallTabUI::onHide() {
    TabFrame::onHide();
    commonUI().removeCoinBarUI(*this);
}

void FrameSmallTabUI::refreshCoinBar(const CoinKinds& kinds) { commonUI().refreshCoinBarUI(*this, kinds); }

void FrameSmallTabUI::refreshUITitle() {
    // An empty title leaves the label as it is.
    if (std::string title = getUITitle(); !title.empty()) setTitle(title);
}

void FrameSmallTabUI::showRedDot() {
    for (int i = 1; i <= int(tabs().size()); ++i) {
        // A tab without this function is passed over, so a dot set through
        // setRedPointByPageIndex() stays on it.
        if (tab(i).showRedDot) setRedPointByPageIndex(i, tab(i).showRedDot());
    }
}

void FrameSmallTabUI::showDoubleSign() {
    for (int i = 1; i <= int(tabs().size()); ++i) {
        if (tab(i).showDoubleSign) commonUI().showDoubleAwardIcon(item(i), tab(i).showDoubleSign());
    }
}
