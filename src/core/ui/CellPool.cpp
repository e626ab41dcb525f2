/*
 * Recycles list cells through a queue: putBack() appends, take() takes from the front, and only an
 * empty queue makes a new widget from the model.
 */
#include "core/ui/CellPool.h"

#include "core/base/WidgetFactory.h"

Ref<DisplayObject> CellPool::take() {
    if (spare_.empty()) return makeWidget(model);
    Ref<DisplayObject> cell = std::move(spare_.front());
    spare_.pop_front();
    return cell;
}

void CellPool::putBack(DisplayObject& cell) {
    // Stored before it leaves its parent, whose reference may be the last one.
    spare_.push_back(&cell);
    cell.removeFromParent(Cleanup::no);
}

void CellPool::clear() {
    for (auto& cell : std::exchange(spare_, {})) cell->clear();
}

void placeCell(DisplayObject& cell, Vec2 corner) {
    const LayoutNode& model = *cell.getSkin();
    cell.setPosition(corner + Vec2{cell.getAnchorPoint().x * model.width, cell.getAnchorPoint().y * model.height});
}
