/*
 * Looks up widget kinds by type name in a linked list and creates the widget.
 */
#include "core/base/WidgetFactory.h"

#include "core/base/Control.h"

const WidgetKind* WidgetKind::find(std::string_view type) {
    // The newest registration comes first, so it wins over an older duplicate.
    for (const WidgetKind* kind = first_; kind; kind = kind->next_) {
        if (kind->type_ == type) return kind;
    }
    return nullptr;
}

Ref<DisplayObject> makeWidget(Skin skin) {
    const WidgetKind* kind = WidgetKind::find(skin->type);
    if (kind) return (*kind)(std::move(skin));
    return create<Control>(std::move(skin));
}
