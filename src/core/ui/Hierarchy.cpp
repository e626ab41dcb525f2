/*
 * Lists a tree of display objects as rows. addObj() puts an entry into the tree, and
 * refreshHierarchy() rebuilds the rows from it, parents before their children. Rows and handlers
 * point at entries directly; that works because each child is held by a unique_ptr, so a growing
 * vector doesn't move it.
 */
#include "core/ui/Hierarchy.h"

#include "core/base/Shader.h"
#include "core/ui/Label.h"
#include "core/ui/WidgetFactory.h"

static const WidgetKind hierarchy = widgetKind<Hierarchy>("Hierarchy");

struct TreeRow {
    Hierarchy::Entry* entry = nullptr;
};

static void setTitle(DisplayObject& row, const std::string& text) {
    dynamic_cast<Label&>(*dynamic_cast<Control&>(row).getChild("txttitle")).setString(text);
}

Hierarchy::Entry& Hierarchy::addObj(DisplayObject& object, Entry* parent) {
    Entry& above = parent ? *parent : root_;
    // The parent unfolds, so that the new entry gets a row in the rebuild below.
    above.fold = false;
    Entry& entry = **above.children.insert(above.children.begin(), std::make_unique<Entry>());
    entry.node = &object;
    entry.name = object.getName();
    entry.depth = above.depth + 1;
    refreshHierarchy();
    return entry;
}

void Hierarchy::refreshHierarchy() {
    clearAllItems();
    for (auto& entry : root_.children) insertHierarchy(*entry);
    refresh();
}

void Hierarchy::insertHierarchy(Entry& entry) {
    DisplayObject* row = insertItemModel(true).get();
    row->ext<TreeRow>().entry = &entry;
    // root_ has depth 0, so a top entry is indented by one space and its children by two.
    setTitle(*row, std::string(std::size_t(entry.depth), ' ') + entry.name);
    row->on<Event::TouchEvent>([this, row, &entry](const Event::TouchEvent& event) {
        if (event.touch.etype != TouchPhase::began) return;
        if (entry.node) dispatch(Event::EditorSelected{*entry.node.get()});
        // A listener of the event may have rebuilt the list, which removes this row.
        if (!row->dead()) highlightItem(*row);
    });
    if (!entry.fold)
        for (auto& child : entry.children) insertHierarchy(*child);
}

void Hierarchy::refreshName() {
    for (auto& row : getItems()) {
        Entry& entry = *row->ext<TreeRow>().entry;
        if (entry.node) entry.name = entry.node->getName();
        setTitle(*row, entry.name);
    }
}

void Hierarchy::highlightItem(DisplayObject& row) {
    for (auto& other : getItems()) other->shader();
    row.shader(Shader::SHADER_TYPE_HIGHLIGHT);
}
