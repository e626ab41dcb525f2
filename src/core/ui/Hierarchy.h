#pragma once
// Display objects as a tree, a row for each, folded or not, for tools. The row's model has a label "txttitle".

#include "core/ui/ListView.h"

namespace Event {
// Its row was touched.
struct EditorSelected {
    DisplayObject& obj;
};
}

class Hierarchy : public ListView {
public:
    struct Entry {
        WeakRef<DisplayObject> node;
        std::string name;
        int depth = 0;
        bool fold = false;  // its children get no rows, from the next refreshHierarchy()
        std::vector<std::unique_ptr<Entry>> children;
    };
    explicit Hierarchy(Skin skin) : ListView(std::move(skin)) { setScrollEnabled(false); }
    std::string_view uiType() const override { return "Hierarchy"; }

    Entry& addObj(DisplayObject& object, Entry* parent = nullptr);  // before its siblings
    void refreshHierarchy();
    void refreshName();  // the rows show what their objects are called now
    void highlightItem(DisplayObject& row);

private:
    void insertHierarchy(Entry& entry);
    Entry root_;
};
