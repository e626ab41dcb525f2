#pragma once
// The window that most large screens share: a column of tabs, a title, a close button, and a page for each tab. A feature
// derives from one of the two frames and names its tabs:
//     std::vector<TabCnf> ShopWindowUI::getTabList() { return {{.pageName = "gold", .tabName = "元宝", .page = ...}}; }
// opened with a page's name, it shows that one first.

#include "core/frames/PageHost.h"
#include "core/ui/Button.h"
#include "core/ui/CoinBarUI.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/ScrollView.h"

namespace Event {
struct UpdateFrameSmallRedDot {};                       // a tab's showRedDot may answer otherwise now
struct ActivityDoubleRefreshEvent {};
}

struct TabCnf {
    std::string pageName;
    std::string tabName;
    std::string norImg, choImg;                         // pictures of the tab; empty: the frame's own
    PageKind page;
    std::string pageKey;                                // tabs of one key share one page; empty: the tab's own
    std::any argument;                                  // what its page is shown with, unless the choice brings more
    std::string bg;                                     // a frame's name, or a picture file's path
    std::function<bool()> openFunc;                     // closed ones are left out
    std::function<bool()> showRedDot, showDoubleSign;
};

class TabFrame : public Panel {
public:
    void onShow(const std::string& pageName, const std::any& argument = {});
    void setRedPointByPageName(const std::string& pageName, bool on);
    void choosePage(int index, const std::any& argument = {});      // from 1; beyond the last: the first
    const TabCnf* chosenTab() const { return chosen_ > 0 ? &tabs_[std::size_t(chosen_ - 1)] : nullptr; }
    Panel* page() const { return pages_.shown(); }

protected:
    struct Look {                                       // where a frame's layout has its nodes
        const char *list, *caption, *title, *close;
        int bgZ, tabZ, topZ, pageZ;
        float redX, redY;
    };
    TabFrame(Skin skin, const Look& look);

    virtual std::vector<TabCnf> getTabList() = 0;
    virtual void tabChosen(const TabCnf&) {}            // after its page was shown
    void setTitle(const std::string& text);
    virtual void refreshBg(const TabCnf&);
    void refreshTabs(std::function<bool()> TabCnf::*test, void (*mark)(Control&, bool));

    void build() override;
    void onHide() override;
    void onClear() override;

private:
    struct Item { Ref<Control> node; WeakRef<PictureBase> picture; WeakRef<Label> caption; };
    void refreshTabList();
    Item makeItem(int index);
    void setTabChoose(int index, bool chosen);
    void showArrow();

    const Look& look_;
    std::vector<TabCnf> tabs_;
    std::vector<Item> items_;
    int chosen_ = 0;
    PageHost pages_;
    Ref<ScrollView> list_;
    Ref<Control> template_, select_;
    Ref<Label> title_;
    WeakRef<Image> background_;
    DisplayObject *arrowUp_ = nullptr, *arrowDown_ = nullptr;
};

// A painting fills the screen; the title is the chosen tab's name.
class FrameBigTabUI : public TabFrame {
public:
    static constexpr const char* layout = "frameUI/FrameBigTabUISkin";
    explicit FrameBigTabUI(Skin skin);
    unsigned uiEffect() override { return UI_EFFECT_MASK_SNAPSHOT; }

protected:
    void build() override;
    void initLayout() override;
    void tabChosen(const TabCnf& tab) override;

private:
    void refreshGold();
    Ref<Label> gold_, bindGold_;
};

// A window; its title is the feature's, its currency bar shows what the page pays with.
class FrameSmallTabUI : public TabFrame {
public:
    static constexpr const char* layout = "frameUI/FrameSmallTabUISkin";
    explicit FrameSmallTabUI(Skin skin);
    unsigned uiEffect() override { return kSnapshotBg; }
    void onShow(const std::string& pageName);
    void refreshCoinBar(const CoinKinds& kinds);

protected:
    virtual std::string getUITitle() { return {}; }     // empty: what the layout says
    void onHide() override;

private:
    void showRedDot();
    void showDoubleSign();
};
