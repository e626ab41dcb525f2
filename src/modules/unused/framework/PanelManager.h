#pragma once

#include "modules/unused/framework/PanelDefine.h"

// An older manager of screens, here called panels. The game's screens use UIManager. The only panel is a second friend
// window, which nothing opens.
class PanelManager {
public:
    std::map<int, PanelDefine::Entry> list = PanelDefine::UI_LIST();

    // ---- building. New panels are hidden.
    Panel& createUI(int id);  // fails if the id is unknown or the panel exists
    void prepareUI(int id);   // builds it ahead of use, if it has needCache

    // ---- opening and closing
    Panel* open(Panel* panel, std::any args = {});  // nullptr: it is open already, or may not open
    bool checkUICanOpen(int id) const;              // if not, a message says why
    void close(Panel* panel, bool silent = false);
    void releaseAllUI();

    // ---- state
    Panel* getCachedUI(int id) const;
    Panel* getOpenedUI(int id) const { return isUIOpened(id) ? getCachedUI(id) : nullptr; }
    bool isUIOpened(int id) const { return contains(stack_, id); }
    std::optional<int> getTopUIName() const;  // the newest
    bool hasSnapshot(int id) const;           // any open panel has one, except `id` and the top panel
    void printUI() const;

private:
    void showUI(Panel&, std::any args);
    void hideUI(Panel&);
    void releaseUI(Panel&);
    void closeUICb(Panel&);

    void playOpenUIEffect(Panel&);
    void addSnapshot(Panel&);
    void addMask(Panel&);
    void takeTouches(Panel&, Control& cover);
    void setUIBg(bool show);
    void refreshLastGrayMaskOpacity();

    std::vector<int> stack_;  // the newest last
    std::map<int, WeakRef<Panel>> cache_;
    WeakRef<DisplayObject> uiBg_;
};

PanelManager& panelManager();
