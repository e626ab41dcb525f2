#pragma once
// A window with one page, a title, a close button and two currencies.

#include "core/frames/PageHost.h"
#include "core/ui/CoinBarUI.h"

class Painting;

struct WindowData {
    PageKind page;
    std::string name;  // the title
    CoinKinds coinList{"gold", "bindGold"};
    std::string bg;  // a sprite frame's name, or a picture file's path; may be empty
};

class WindowUI : public Panel {
public:
    static constexpr const char* layout = "frameUI/WindowUISkin";
    static constexpr int BG_ZORDER = 1, CHILD_ZORDER = 2, TOP_ZORDER = 4;
    explicit WindowUI(Skin skin) : Panel(std::move(skin)), pages_(*this, CHILD_ZORDER) {}

    void onShow(const std::any& argument = {});  // argument: passed to the page
    virtual void refreshView(const std::any& argument = {});
    Panel* getChildUI() const { return pages_.find("page"); }  // null before the page is first shown
    unsigned uiEffect() override { return kSnapshotBg; }

protected:
    virtual WindowData getWindowData() = 0;
    virtual void addEvents() {}   // called each time the window is shown
    virtual void clearChild() {}  // called before the page hides
    virtual void refreshBg(const WindowData&);
    void build() override;
    void onHide() override;
    void onClear() override;

    WeakRef<Painting> painting_;

private:
    Child<Control> background_{this, "background"}, canvas_{this, "background/painting"}, top_{this, "top"};
    Child<Label> title_{this, "top/lblTitle"};
    Child<Button> close_{this, "top/btnClose"};
    PageHost pages_;
};
