#pragma once

#include "core/base/Control.h"

// Drawn at its position plus an offset, which a shake or a flight sets for a moment.
class Layer : public Control {
public:
    explicit Layer(std::string name) { setName(std::move(name)); }
    explicit Layer(Skin skin) : Control(std::move(skin)) {}
    std::string_view uiType() const override { return "Layer"; }

    Vec2 getOffset() const { return offset_; }
    void setOffset(Vec2 offset) {
        offset_ = offset;
        moved();
    }

protected:
    Vec2 offset() const override { return offset_; }

private:
    Vec2 offset_;
};

// Colour and opacity hold for the fill alone, not for the children.
class LayerColor : public Control {
public:
    LayerColor(std::string name, Color color, float width, float height);
    std::string_view uiType() const override { return "LayerColor"; }

protected:
    void draw(engine::Renderer&, const engine::Paint&) override;
};

// Its children show only inside its own box. Control::clipToBounds() does the same for an existing Control.
class ScissorNode : public Control {
public:
    explicit ScissorNode(Skin skin = nullptr) : Control(std::move(skin)) { clipToBounds(); }
    explicit ScissorNode(std::string name) : ScissorNode() { setName(std::move(name)); }
    std::string_view uiType() const override { return "ScissorNode"; }
};
