#pragma once
// The older list, built from one template: a ListView that also turns whole pages and brings an item into view. Layouts
// that name the type "List" hold the template, and maybe a ground, directly.

#include "core/ui/ListView.h"

class List : public ListView {
public:
    explicit List(Skin skin);
    std::string_view uiType() const override { return "List"; }

    void turnPage(int direction = 1, int count = 1);    // 1: towards later items
    void showTopItem(int position);
    void showBottom() { jumpToBottom(); }
    void setBgVisible(bool on);
};

// Objects in a tree, a row for each, folded or not, for tools.
class Hierarchy : public ListView {
public:
    struct Entry {
        WeakRef<DisplayObject> node;
        Entry* parent = nullptr;
        bool fold = false;
        std::vector<std::unique_ptr<Entry>> children;
        int depth() const { return parent ? parent->depth() + 1 : 0; }
    };
    explicit Hierarchy(Skin skin) : ListView(std::move(skin)) { setScrollEnabled(false); }
    std::string_view uiType() const override { return "Hierarchy"; }

    Entry& addObj(DisplayObject& object, Entry* parent = nullptr);      // before its siblings
    void refreshHierarchy();
    Call<void(DisplayObject&)> onSelect;

private:
    void addRows(const Entry& entry);
    Entry root_;
};
