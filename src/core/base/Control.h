#pragma once
// A display object with children.
//
// A touch goes down to the front-most child under the finger. That child reports it, then its parent, and so on up to
// the first whose `touchParent` is false. Names are unique among siblings.

#include "core/base/DisplayObject.h"

class MissingNode {
public:
    MissingNode() = default;
    MissingNode(const Control& parent, std::string_view kind, std::string_view path);
    [[noreturn]] void throwError() const;

private:
    Skin layout_;
    std::string what_;
};

// The result of a search by name; test it like a pointer. Using a node that is missing throws: an update's layout may
// lack it, and then only that screen fails.
template <class T> class NodePtr {
public:
    NodePtr(std::nullptr_t = nullptr) {}
    NodePtr(DisplayObject* node, const Control& parent, std::string_view path) : node_(dynamic_cast<T*>(node)) {
        if (!node_) missing_ = {parent, typeName<T>(), path};
    }
    operator T*() const { return node_; }
    T& operator*() const {
        if (!node_) missing_.throwError();
        return *node_;
    }
    T* operator->() const { return &**this; }

private:
    T* node_ = nullptr;
    MissingNode missing_;
};

class Control : public DisplayObject {
public:
    explicit Control(Skin skin = nullptr);
    std::string_view uiType() const override { return "Control"; }

    // ---- touch
    bool enabled = true;             // off: takes touches, but neither reports nor hands them on
    bool touchChildren = true;       // off: its children get no touches, as in buttons
    bool isClickThrough = false;     // hit only where one of its children is
    bool isClickAndThrough = false;  // gets touches a moment later, and doesn't keep them from what lies below
    bool noBoundingBox = false;      // takes no touches

    virtual bool isGliding() const { return false; }  // it moves after a swipe: the next touch only stops it
    bool touch(TouchRecord&) override;
    // The child that a touch at a point of the window would go to; with `force`, even one that takes no touches.
    // If `touch` is given, children with isClickAndThrough get it.
    virtual DisplayObject* getTouchedChild(Vec2 point, TouchRecord* touch = nullptr, bool force = false);

    // ---- children
    Ref<DisplayObject> addChild(Ref<DisplayObject> child, int z);
    Ref<DisplayObject> addChild(Ref<DisplayObject> child);  // at the child's own z-order
    template <class T> Ref<T> add(Ref<T> child) {
        addChild(child);
        return child;
    }
    Ref<DisplayObject> removeChild(DisplayObject& child, Cleanup cleanup = Cleanup::yes);
    Ref<DisplayObject> removeChildByName(std::string_view name, Cleanup cleanup);
    void removeChildByName(std::string_view name) { removeChildByName(name, Cleanup::yes); }
    void removeAllChildren(Cleanup cleanup = Cleanup::yes);  // ends the children's actions, whatever `cleanup` is

    // By name; an empty name finds the first child without one. `find` follows a path, as "left/list/btnBuy".
    template <class T = DisplayObject> NodePtr<T> getChild(std::string_view name = {}) const {
        return {childNamed(name), *this, name};
    }
    template <class T = DisplayObject> NodePtr<T> find(std::string_view path) const {
        return {nodeAt(path), *this, path};
    }
    DisplayObject& need(std::string_view path) const { return *find(path); }
    template <class T = DisplayObject> NodePtr<T> getChildByType(std::string_view type) const {
        return {childOfType(type), *this, type};
    }
    std::vector<Ref<DisplayObject>> getChildren() const;  // back-most first
    int getChildrenCount() const;
    template <class F> void eachChild(F&& visit) const {  // `visit` may add and remove children
        eachNode([&](engine::Node& node) {
            if (auto* child = dynamic_cast<DisplayObject*>(&node)) visit(*child);
        });
    }

    void createChildren(const Skin& skin);  // in front of the existing children

    // ---- clipping of what the children draw
    void clipToBounds(bool on = true) { clips_ = on; }
    void clipToMask(const std::string& picture);  // children show where the picture isn't transparent

    void setEffect(int effect = Shader::SHADER_EFFECT_TYPE_NONE) override;
    void shader(const std::string& program, Shader::Values values = {}) override;
    using DisplayObject::shader;
    bool picturesReady() const override;

protected:
    void init() override;
    void drawAll(engine::Renderer&, const engine::Paint& own, const engine::Paint& below) override;
    void onClear() override;
    virtual void childAdded(DisplayObject&) {}

private:
    DisplayObject* childNamed(std::string_view name) const;
    DisplayObject* childOfType(std::string_view type) const;
    DisplayObject* nodeAt(std::string_view path) const;
    void passOn(DisplayObject& child, TouchPhase phase, const TouchRecord& touch);
    void touchLater(const TouchRecord& touch);

    WeakRef<DisplayObject> lastTouch_;  // the child that got the last event of the current touch
    bool clips_ = false;
    std::shared_ptr<class Mask> mask_;
};
