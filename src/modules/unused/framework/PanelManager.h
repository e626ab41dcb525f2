#pragma once

#include "modules/unused/framework/PanelDefine.h"

// The scene framework's own manager of screens, here called panels: it builds them by number, keeps a stack and a cache
// of them, and gives them masks, backgrounds and movements. The game's screens don't pass through it, but through
// UIManager. Its one panel is the second friend window, which nothing in the game opens.
class PanelManager {
public:
    std::map<int, PanelDefine::Entry> list = PanelDefine::UI_LIST();

    // ---- building: hidden, in the layer of screens
    Panel& createUI(int id);  // fails for one that is unknown, or built already
    void prepareUI(int id);   // ahead of use, if it is one to be kept

    // ---- opening and closing
    Panel* open(Panel* panel, std::any args = {});  // nullptr: it is open already, or may not open
    bool checkUICanOpen(int id) const;              // if not, the player is told
    void close(Panel* panel, bool silent = false);
    void releaseAllUI();

    // ---- questions
    Panel* getCachedUI(int id) const;
    Panel* getOpenedUI(int id) const { return isUIOpened(id) ? getCachedUI(id) : nullptr; }
    bool isUIOpened(int id) const { return std::ranges::count(stack_, id) > 0; }
    std::optional<int> getTopUIName() const;
    bool hasSnapshot(int id) const;  // another open panel has one; the newest isn't looked at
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
