#pragma once
// Draws one scene object while it is in view: a node with at most one part of each kind, and if parts need them, a node
// in front of all objects and one behind them.
//     BodyRo& body = ro.createParts<BodyRo>(Parts::Body, modelId);
//     if (TitleRo* title = ro.getParts<TitleRo>(Parts::Title)) title->updateName(name);

#include "platform/base/Call.h"
#include "platform/base/Loop.h"
#include "qkgame/define/ObjectConsts.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/view/render/BaseRo.h"

#include <span>

class EffectAnimationRo;
class NamePlate;

class SceneRenderObject : public Counted {
public:
    using Part = RenderObjectConsts::Parts;

    explicit SceneRenderObject(ActorOwner& owner);  // `owner` must destroy this object before itself
    void destroy() { clear(); }

    // ---- parts. A new one replaces an older one of the same kind
    template <class T, class... Args> T& createParts(Part kind, Args&&... args) {
        return createPartsWithParent<T>(kind, getNode(), std::forward<Args>(args)...);
    }
    template <class T, class... Args> T& createFrontParts(Part kind, Args&&... args) {
        return createPartsWithParent<T>(kind, getFrontNode(true), std::forward<Args>(args)...);
    }
    template <class T, class... Args> T& createBackParts(Part kind, Args&&... args) {
        return createPartsWithParent<T>(kind, getBackNode(true), std::forward<Args>(args)...);
    }
    template <class T, class... Args> T& createPartsWithParent(Part kind, engine::Node* parent, Args&&... args) {
        return static_cast<T&>(addPart(kind, make<T>(std::forward<Args>(args)...), parent));
    }
    // The new one keeps the old one's parent, place and visibility.
    template <class T, class... Args> T& replaceParts(Part kind, Args&&... args) {
        return static_cast<T&>(replacePart(kind, make<T>(std::forward<Args>(args)...)));
    }
    void removeParts(Part kind);

    BaseRo* getParts(Part kind) const;  // null where there is none
    template <class T> T* getParts(Part kind) const { return dynamic_cast<T*>(getParts(kind)); }
    engine::Node* getPartsNode(Part kind) const;
    void setPartVisible(Part kind, bool visible);
    bool isPartVisible(Part kind) const;
    void setPartOpacity(Part kind, int opacity);

    // ---- place
    engine::Node* getNode() const { return node_.get(); }
    engine::Node* getFrontNode(bool create = false);
    engine::Node* getBackNode(bool create = false);
    engine::Node* getParent() const { return node_->parentNode(); }
    void setParent(engine::Node* layer);
    void setFrontParent(engine::Node* layer);
    void setBackParent(engine::Node* layer);
    void setPlateLayer(engine::Node& layer);  // titles added later are drawn in that layer
    void addSign(Ref<engine::Node> sign);     // in the titles' layer; only for objects without a title

    Vec2 getPosition() const { return node_->getPosition(); }
    void setPosition(Vec2 position);
    void updateZOrder();                         // whoever stands lower is drawn in front
    float getHeight() const { return height_; }  // above the ground
    void setHeight(float height);                // mounts and the shadow body stay on the ground

    // ---- look. `dir` is one of the five drawn directions; only the body's end calls `onEnd`.
    void playAnimation(int action, int dir, Loop loop, bool flip, Call<void()> onEnd = {}, bool force = false);
    void setOffsetScale(float scale);  // a monster's size, instead of its model's scale
    void setReservedForRemove(bool reserved);
    void setChoosed(bool chosen);               // shows the ring under the target, and removes it from any other object
    static const engine::Node* chosenFigure();  // the node with the ring
    // Plays once, on that part or else on the object, and then destroys itself.
    Ref<EffectAnimationRo> playTempEffect(int effectId, std::optional<Part> kind = {}, Vec2 position = {});

    // ---- touch
    void setCheckIDAndMask(int id, ObjectType type);
    void setCheckRect(const Rect& rect);
    Rect getCheckRect() const;

protected:
    void onClear() override;

private:
    struct Slot {
        Part kind;
        Ref<BaseRo> part;
    };
    BaseRo& addPart(Part kind, Ref<BaseRo> part, engine::Node* parent);
    BaseRo& replacePart(Part kind, Ref<BaseRo> part);
    void playPart(const Slot& slot, int action, int dir, Loop loop, bool flip, const Call<void()>& onEnd, bool force);
    void keepInStep();
    void applyScale();

    ActorOwner& owner_;
    Ref<engine::Node> node_, frontNode_, backNode_;
    Ref<NamePlate> plate_;
    std::vector<Slot> parts_;
    float height_ = 0, scale_ = 1, offsetScale_ = 1;
    bool reserveForRemove_ = false;
};
