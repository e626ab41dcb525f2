#pragma once
// A window with one page, a title, a close button and two currencies. A feature derives from it and says what is in it.

#include "core/frames/PageHost.h"
#include "core/ui/CoinBarUI.h"

struct WindowData {
    PageKind page;
    std::string name;                                   // the title
    CoinKinds coinList{"gold", "bindGold"};
    std::string bg;                                     // a frame's name, or a picture file's path; empty: the window's own
};

class WindowUI : public Panel {
public:
    static constexpr const char* layout = "frameUI/WindowUISkin";
    explicit WindowUI(Skin skin) : Panel(std::move(skin)), pages_(*this, 2) {}

    void onShow(const std::any& argument = {});         // goes to the page
    Panel* getChildUI() const { return pages_.shown(); }
    unsigned uiEffect() override { return kSnapshotBg; }

protected:
    virtual WindowData getWindowData() = 0;
    void build() override;
    void onHide() override;
    void onClear() override;
    virtual void refreshBg(const WindowData&);

private:
    PageHost pages_;
};
