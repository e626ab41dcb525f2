#pragma once
// Creates widgets by the type names that layouts use. Each widget registers itself in its source file:
//     static const WidgetKind button = widgetKind<Button>("Button");
// A type that nobody has registered gives a plain Control.

#include "core/base/DisplayObject.h"

class WidgetKind {
public:
    using Make = Ref<DisplayObject> (*)(Skin);
    WidgetKind(const char* type, Make make) : type_(type), make_(make), next_(first_) { first_ = this; }
    WidgetKind(const WidgetKind&) = delete;  // the list points to it
    static const WidgetKind* find(std::string_view type);
    Ref<DisplayObject> operator()(Skin skin) const { return make_(std::move(skin)); }

private:
    const char* type_;
    Make make_;
    const WidgetKind* next_;
    inline static constinit const WidgetKind* first_ = nullptr;
};

template <class Widget> WidgetKind widgetKind(const char* type) {
    return {type, [](Skin skin) -> Ref<DisplayObject> { return create<Widget>(std::move(skin)); }};
}

Ref<DisplayObject> makeWidget(Skin skin);
