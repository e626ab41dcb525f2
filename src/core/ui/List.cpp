/*
 * Fits older layouts to ListView by giving their record an "inner" node, and shows a tree of
 * objects as the rows of a list. The tree itself is kept in entries under root_; its rows are
 * thrown away and built again from the first model after each addition.
 */
#include "core/ui/List.h"

#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/WidgetFactory.h"
#include "platform/engine/Renderer.h"

static const WidgetKind list = widgetKind<List>("List");
static const WidgetKind hierarchy = widgetKind<Hierarchy>("Hierarchy");

// The record of a ListView: what is a container goes into "inner", the rest stays behind it.
static Skin withInner(const Skin& skin) {
    if (std::ranges::any_of(skin->children, [](const LayoutNode& child) { return child.name == "inner"; })) return skin;
    // Works on a copy, because other widgets may be made from the same record.
    auto changed = std::make_shared<LayoutNode>(*skin);
    LayoutNode inner{.name = "inner", .type = "Container", .width = skin->width, .height = skin->height};
    // Each container is copied into "inner" before it is erased here.
    std::erase_if(changed->children, [&](LayoutNode& child) {
        if (child.type != "Container") return false;
        inner.children.push_back(child);
        return true;
    });
    changed->children.push_back(std::move(inner));
    return changed;
}

List::List(Skin skin) : ListView(withInner(skin)) {}

void List::setBgVisible(bool on) {
    eachChild([&](DisplayObject& child) { if (dynamic_cast<PictureBase*>(&child)) child.setVisible(on); });
}

void List::turnPage(int way, int count) {
    DisplayObject* first = getItem(1);
    if (!first) return;
    Rect box = first->getBoundingBox();
    // The step is the first item's size plus 5: with items 60 high, two steps move the content up
    // by 130. Later items of a horizontal list lie to the right, so its content moves left.
    Vec2 by = direction() == ScrollDirection::vertical ? Vec2{0, box.height + 5} : Vec2{-box.width - 5, 0};
    setInnerPosition(inner().getPosition() + by * float(way * count), true);
}

void List::showTopItem(int position) {
    if (getItem(position)) jumpToItemByAction(position);
}

// ---- trees

Hierarchy::Entry& Hierarchy::addObj(DisplayObject& object, Entry* parent) {
    Entry& above = parent ? *parent : root_;
    // Entries are held by pointer, so the returned reference and the parent pointers stay valid
    // when the vector grows.
    auto entry = std::make_unique<Entry>();
    entry->node = &object;
    entry->parent = &above;
    // Unfolds the direct parent only; a folded entry further up still hides the new row.
    above.fold = false;
    Entry& added = **above.children.insert(above.children.begin(), std::move(entry));
    refreshHierarchy();
    return added;
}

void Hierarchy::refreshHierarchy() {
    clearAllItems();
    for (auto& entry : root_.children) addRows(*entry);
    refresh();
}

void Hierarchy::addRows(const Entry& entry) {
    Ref<DisplayObject> row = insertItemModel(true);
    if (auto* item = dynamic_cast<Control*>(row.get())) {
        auto* title = dynamic_cast<Label*>(item->getChild("txttitle"));
        // An entry directly under the root has depth 1 and gets one space before its name, its
        // child two.
        if (title && entry.node) title->setString(std::string(std::size_t(entry.depth()), ' ') + entry.node->getName());
    }
    row->on<Event::TouchEvent>([this, row = row.get(), node = entry.node](const Event::TouchEvent& event) {
        if (event.touch.etype != TouchPhase::began) return;
        for (auto& other : getItems()) other->setEffect(int(other.get() == row ? engine::Effect::highlight : engine::Effect::none));
        if (node && onSelect) onSelect(*node.get());
    });
    // Children follow their parent directly, and a folded entry leaves out its whole branch.
    if (!entry.fold) for (auto& child : entry.children) addRows(*child);
}
