/*
 * Ties the names of the layer and clipping widgets to their classes, and gives LayerColor its
 * look: a rectangle as large as its content, filled with one colour whose alpha becomes the node's
 * opacity.
 */
#include "core/base/Layer.h"

#include "core/base/WidgetFactory.h"
#include "platform/engine/Renderer.h"

static const WidgetKind plainLayer = widgetKind<Layer>("Layer");
static const WidgetKind scissorNode = widgetKind<ScissorNode>("ScissorNode");
static const WidgetKind clippingNode = widgetKind<Control>("ClippingNode");  // clips once clipToMask() is called

LayerColor::LayerColor(std::string name, Color color, float width, float height) {
    setName(std::move(name));
    setColor(color);
    setOpacity(color.a);
    setCascadeOpacityEnabled(false);
    setContentSize({width, height});
}

void LayerColor::draw(engine::Renderer& renderer, const engine::Paint& paint) {
    renderer.fill(paint, {0, 0, getContentSize().width, getContentSize().height}, {});
}
