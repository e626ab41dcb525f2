#pragma once
// The frame of the reward halls: a list of tabs with red dots, and a page for each. It closes when no page is left.
// With TabPages.h, features add their pages themselves.

#include "core/frames/PageHost.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

struct TabInfo {
    std::string key;
    std::string name;
    PageKind page;
    std::function<bool()> isRed = [] { return false; };
    std::any argument = {};  // passed to the page's onShow
    bool hasTab = true;      // false: the page is opened only by its key
};

class FrameOfOpenActivity : public Panel {
public:
    static constexpr const char* layout = "frameUI/FrameOfOpenActivitySkin";
    explicit FrameOfOpenActivity(Skin skin) : Panel(std::move(skin)), pages_(*this, 10) {}

    void onShow(const std::string& key);  // "": the first tab with a red dot, or else the first
    void refreshView() { updateTabList(true); }
    void updateTabList(bool reselect);
    void updateTabsRed();
    void selectChildUI(const std::string& key);  // does nothing if it is selected already
    const std::string& getSelectedTabKey() const { return selected_; }
    const TabInfo* getTabInfo(const std::string& key) const;
    void setTitle(const std::string& text) { title_->setString(text); }
    unsigned uiEffect() override { return kSnapshotBg; }

protected:
    virtual std::vector<TabInfo> getTabInfos() = 0;
    virtual void selectUIEndCallBack() {}  // after a page is shown
    virtual void addEvents() {}            // called each time the window is shown
    void build() override;
    void onHide() override;
    void onClear() override;

private:
    void onTabTouch(DisplayObject& item, TouchPhase phase);
    void showChoice();
    void showPage(const std::string& key);
    std::string firstChoice() const;

    std::vector<TabInfo> tabs_;  // in the list's order; pages without a tab come last
    std::string selected_, touched_;
    PageHost pages_;
    Child<ListView> list_{this, "tabs"};
    Child<Label> title_{this, "top/title"};
    Child<Button> close_{this, "top/close"};
};
