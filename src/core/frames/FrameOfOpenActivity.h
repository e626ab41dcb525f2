#pragma once
// The frame of the reward halls: a list of tabs with red marks, and a page for each. Opened without a tab, it shows the
// first that carries a mark. With no tab left it closes. TabPages.h lets features bring their pages themselves.

#include "core/frames/PageHost.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

struct TabInfo {
    std::string key;
    std::string name;
    PageKind page;
    std::function<bool()> isRed = [] { return false; };
    std::any argument = {};  // what its page is shown with
    bool hasTab = true;      // off: its page is shown only when it is asked for by key
};

class FrameOfOpenActivity : public Panel {
public:
    static constexpr const char* layout = "frameUI/FrameOfOpenActivitySkin";
    explicit FrameOfOpenActivity(Skin skin) : Panel(std::move(skin)), pages_(*this, 10) {}

    void onShow(const std::string& key);  // "": its own choice
    void refreshView() { updateTabList(true); }
    void updateTabList(bool reselect);
    void updateTabsRed();
    void selectChildUI(const std::string& key, bool force = false);
    const std::string& getSelectedTabKey() const { return selected_; }
    const TabInfo* getTabInfo(const std::string& key) const;
    void setTitle(const std::string& text) { title_->setString(text); }
    unsigned uiEffect() override { return kSnapshotBg; }

protected:
    virtual std::vector<TabInfo> getTabInfos() = 0;
    virtual void selectUIEndCallBack() {}  // after each choice
    virtual void addEvents() {}            // at each showing; what it listens to ends at the next hide
    void build() override;
    void onHide() override;
    void onClear() override;

private:
    void onTabTouch(DisplayObject& item, TouchPhase phase);
    void showChoice();
    std::string firstChoice() const;

    std::vector<TabInfo> tabs_;  // those that are in the list first
    std::string selected_, touched_;
    PageHost pages_;
    Child<ListView> list_{this, "tabs"};
    Child<Label> title_{this, "top/title"};
    Child<Button> close_{this, "top/close"};
};
