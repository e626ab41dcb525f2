#pragma once
// The window that most large screens share: a column of tabs, a title, a close button, and a page for each tab. A
// feature derives from one of the two frames below and lists its tabs:
//     std::vector<TabCnf> ShopUI::getTabList() { return {{.pageName = "gold", .tabName = "元宝", .page = ...}}; }
// Tabs are numbered from 1.

#include "core/frames/PageHost.h"
#include "core/ui/Button.h"
#include "core/ui/CoinBarUI.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/ScrollView.h"

class Painting;

namespace Event {
struct UpdateFrameSmallRedDot {};      // the result of a tab's showRedDot may have changed
struct ActivityDoubleRefreshEvent {};  // the same for showDoubleSign
}

struct TabCnf {
    std::string pageName;
    std::string tabName;
    std::string norImg, choImg;  // pictures of the tab; empty: the usual ones
    PageKind page;
    std::string pageKey;             // tabs with the same key share one page; empty: the tab has its own
    std::any argument;               // passed to the page's onShow, unless choosePage gets another argument
    std::string bg;                  // a sprite frame's name, or a picture file's path; empty: the default
    std::function<bool()> openFunc;  // false: the tab is omitted
    std::function<bool()> showRedDot, showDoubleSign;  // used by the small frame only
};

class TabFrame : public Panel {
public:
    void onShow(const std::string& pageName, const std::any& argument = {});

    void choosePage(int index, const std::any& argument = {});                 // out of range: the first
    void setDefaultPage(const std::string& pageName, std::any argument = {});  // for the next refreshView
    virtual void refreshView();  // builds the tabs anew, and shows the default page
    void clearChoosePage();

    const std::vector<TabCnf>& tabs() const { return tabs_; }
    int tabIndex(const std::string& pageName) const;  // 0: none
    const TabCnf* chosenTab() const { return chosen_ > 0 ? &tab(chosen_) : nullptr; }
    Control* tabItem(const std::string& pageName) const;  // for a guide to point at
    Panel* page() const { return pages_.shown(); }
    template <class Page> Page* page() const { return dynamic_cast<Page*>(page()); }  // null: another page is shown

    void setRedPointByPageName(const std::string& pageName, bool on) { setRedPointByPageIndex(tabIndex(pageName), on); }
    void setRedPointByPageIndex(int index, bool on);

protected:
    struct FrameNodes {  // the nodes of a frame's layout, and their z-orders
        const char *list, *caption, *title, *close;
        int tabZ, topZ, pageZ;
        float closeMargin;
    };
    TabFrame(Skin skin, const FrameNodes& nodes);

    virtual std::vector<TabCnf> getTabList() = 0;
    virtual std::string getDefaultBg() = 0;
    virtual void addEvents() {}  // called each time the window is shown
    virtual void setPageVisible(int index, bool visible, const std::any& argument);
    virtual void onTabChosen(const TabCnf&) {}  // called after the tab's page is shown
    virtual void refreshBg(const TabCnf&);      // called before the page is shown
    void preparePage(const TabCnf& tab);        // for onPrepare: builds the page before it is first shown
    void setTitle(const std::string& text) { title_->setString(text); }
    const TabCnf& tab(int index) const { return tabs_.at(std::size_t(index - 1)); }
    Control& item(int index) const { return *items_.at(std::size_t(index - 1)).node; }

    void build() override;
    void onHide() override;
    void onClear() override;

    WeakRef<Painting> painting_;

private:
    struct Item {
        Ref<Control> node;
        WeakRef<PictureBase> picture;
        WeakRef<Label> caption;
        std::string pageName;
    };
    void refreshTabList();
    Item makeItem(int index);
    void setTabChoose(int index, bool chosen);
    void leaveTab();
    void scrollColumnTo(float y);

    const FrameNodes& nodes_;
    std::vector<TabCnf> tabs_;
    std::vector<Item> items_;
    int chosen_ = 0;
    std::string defaultPage_;
    std::any defaultArgument_;
    bool keepsPage_ = false;  // true during a change between two tabs that share their page
    PageHost pages_;
    Ref<ScrollView> list_;
    Ref<Control> template_, select_;
    Ref<Label> title_;
    Ref<engine::Action> scrolling_;
};

// A painting fills the screen; the title is the chosen tab's name. A tab without its own painting gets the default one,
// and a platform on which a figure can stand.
class FrameBigTabUI : public TabFrame {
public:
    static constexpr const char* layout = "frameUI/FrameBigTabUISkin";
    static constexpr int BG_ZORDER = 1, TAB_ZORDER = 10, TOP_ZORDER = 20, CHILD_ZORDER = 30;
    explicit FrameBigTabUI(Skin skin);
    unsigned uiEffect() override { return UI_EFFECT_MASK_SNAPSHOT; }
    void refreshUITitle(const std::string& text) { setTitle(text); }

protected:
    std::string getDefaultBg() override { return "ui/qk/qkjpg/qk.jpg.mount01.jpg"; }
    void refreshBg(const TabCnf& tab) override;
    void build() override;
    void initLayout() override;
    void drawBackdrop(engine::Renderer&, const engine::Paint&) override;

private:
    void refreshGold();
    Child<Label> gold_{this, "top/gold/goldnum"}, bindGold_{this, "top/bindgold/bindgoldnum"};
    Child<Button> addGold_{this, "top/gold/addgold"}, addBindGold_{this, "top/bindgold/addbindgold"};
    Child<DisplayObject> border_{this, "border"}, platform_{this, "platform"};
};

// A window with the feature's name as title, and a currency bar for the page.
class FrameSmallTabUI : public TabFrame {
public:
    static constexpr const char* layout = "frameUI/FrameSmallTabUISkin";
    static constexpr int BG_ZORDER = 1, CHILD_ZORDER = 10, TAB_ZORDER = 20, TOP_ZORDER = 30;
    explicit FrameSmallTabUI(Skin skin);
    unsigned uiEffect() override { return kSnapshotBg; }
    void onShow(const std::string& pageName, const std::any& argument = {});
    void refreshCoinBar(const CoinKinds& kinds);
    void refreshUITitle();
    void showRedDot();
    void showDoubleSign();

protected:
    virtual std::string getUITitle() { return {}; }  // empty: the title in the layout
    std::string getDefaultBg() override { return "qk.img.speacialbg"; }
    void build() override;
    void onHide() override;

private:
    Child<Control> background_{this, "bg"}, canvas_{this, "bg/painting"};
};
