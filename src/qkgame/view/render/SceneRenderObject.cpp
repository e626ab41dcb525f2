/*
 * Owns one object's node and the list of its parts, and passes orders for height, scale and
 * animation on to those parts. New parts come in through addPart(), which first takes out a part
 * of the same kind, so a lookup by kind has at most one answer. The object's node, the optional
 * front and back nodes and the name plate hang in separate layers, so setPosition() must move them
 * together. An animation goes through playPart() part by part, and keepInStep() then lines the
 * models up with the body. The ring under the target is shared between objects.
 */
#include "qkgame/view/render/SceneRenderObject.h"

#include "core/Kept.h"
#include "platform/zr/HitTest.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/render/EffectAnimationRo.h"
#include "qkgame/view/render/ModelAnimationRo.h"
#include "qkgame/view/render/NamePlates.h"
#include "qkgame/view/render/PictureNode.h"
#include "qkgame/view/render/parts/TitleRo.h"

namespace {

// The one ring under the main player's target.
struct ChosenRing {
    // Weak, because the figure's node owns the ring: the ring goes with its figure and leaves
    // nothing to tidy up here.
    WeakRef<engine::Node> node;
};

ChosenRing& chosenRing() { return kept<ChosenRing>(); }

// `held` keeps the node alive between leaving its old parent and joining the new one. Without a
// layer the node just stays detached.
void moveToLayer(engine::Node& node, engine::Node* layer) {
    Ref<engine::Node> held = node.detach();
    if (layer && !node.dead()) layer->addNode(held);
}

// The cast relies on hasStateAnimation() being true for ModelRo parts only. A null part gives
// null.
ModelRo* asModel(BaseRo* part) { return part && part->hasStateAnimation() ? static_cast<ModelRo*>(part) : nullptr; }

}

SceneRenderObject::SceneRenderObject(ActorOwner& owner) : owner_(owner), node_(make<engine::Node>()) {
    node_->setCascadeColorEnabled(true);
}

void SceneRenderObject::onClear() {
    // The list is emptied before the first destroy(), so code that runs meanwhile finds no
    // half-destroyed parts.
    for (Slot& slot : std::exchange(parts_, {})) slot.part->destroy();
    if (plate_) plate_->clear();
    if (backNode_) backNode_->clear();
    if (frontNode_) frontNode_->clear();
    node_->clear();
}

// ---- parts

void SceneRenderObject::addSign(Ref<engine::Node> sign) {
    (plate_ ? static_cast<engine::Node&>(*plate_) : *node_).addNode(sign, RenderObjectConsts::ZOrders::Title);
}

// With a plate, a title goes onto the plate whatever `parent` says. It must then really be a
// TitleRo, because the cast is not checked.
BaseRo& SceneRenderObject::addPart(Part kind, Ref<BaseRo> part, engine::Node* parent) {
    removeParts(kind);
    if (kind == Part::Title && plate_) {
        parent = plate_.get();
        plate_->setTitle(static_cast<TitleRo*>(part.get()));
    }
    part->setOwner(&owner_);
    part->setParent(parent);
    parts_.push_back({kind, part});
    return *part;
}

// Copies the old part's state by hand, since addPart() sets only owner and parent. All reading
// from `old` must come before the final addPart(), which destroys it.
BaseRo& SceneRenderObject::replacePart(Part kind, Ref<BaseRo> part) {
    BaseRo* old = getParts(kind);
    if (!old) return addPart(kind, std::move(part), getNode());
    part->setPosition(old->getPosition());
    part->setOffset(old->getOffset());
    part->setHeight(old->getHeight());
    part->setVisible(old->isVisible());
    old->setReservedForRemove(false);
    if (reserveForRemove_) part->setReservedForRemove(true);
    ModelRo *model = asModel(part.get()), *oldModel = asModel(old);
    if (model && oldModel) model->sprite().standInFor(oldModel->sprite());
    return addPart(kind, std::move(part), old->getParent() ? old->getParent() : getNode());
}

// The local Ref keeps the part alive after its slot is erased. By the time destroy() runs,
// getParts() no longer finds it, and the plate has let go of the title.
void SceneRenderObject::removeParts(Part kind) {
    Ref<BaseRo> part = getParts(kind);
    if (!part) return;
    if (kind == Part::Title && plate_) plate_->setTitle(nullptr);
    std::erase_if(parts_, [kind](const Slot& slot) { return slot.kind == kind; });
    part->destroy();
}

BaseRo* SceneRenderObject::getParts(Part kind) const {
    auto* found = findIn(parts_, kind, &Slot::kind);
    return found ? found->part.get() : nullptr;
}

engine::Node* SceneRenderObject::getPartsNode(Part kind) const {
    BaseRo* part = getParts(kind);
    return part ? part->getNode() : nullptr;
}

void SceneRenderObject::setPartVisible(Part kind, bool visible) {
    BaseRo* part = getParts(kind);
    if (!part || part->isVisible() == visible) return;
    part->setVisible(visible);
    // A part that was hidden may have fallen behind, so it takes up the body's progress now.
    if (visible) keepInStep();
}

bool SceneRenderObject::isPartVisible(Part kind) const {
    BaseRo* part = getParts(kind);
    return part && part->isVisible();
}

void SceneRenderObject::setPartOpacity(Part kind, int opacity) {
    if (BaseRo* part = getParts(kind)) part->setOpacity(opacity);
}

// ---- place

engine::Node* SceneRenderObject::getFrontNode(bool create) {
    if (!frontNode_ && create) {
        frontNode_ = make<engine::Node>();
        frontNode_->setPosition(getPosition());
    }
    return frontNode_.get();
}

engine::Node* SceneRenderObject::getBackNode(bool create) {
    if (!backNode_ && create) {
        backNode_ = make<engine::Node>();
        backNode_->setPosition(getPosition());
    }
    return backNode_.get();
}

void SceneRenderObject::setParent(engine::Node* layer) { moveToLayer(*node_, layer); }
void SceneRenderObject::setFrontParent(engine::Node* layer) { moveToLayer(*getFrontNode(true), layer); }
void SceneRenderObject::setBackParent(engine::Node* layer) { moveToLayer(*getBackNode(true), layer); }

// A title that is already there is not moved to the plate, so call this before the title is added.
void SceneRenderObject::setPlateLayer(engine::Node& layer) {
    plate_ = make<NamePlate>(owner_, *node_);
    plate_->setPosition(getPosition());
    layer.addNode(plate_);
}

void SceneRenderObject::setPosition(Vec2 position) {
    node_->setPosition(position);
    if (frontNode_) frontNode_->setPosition(position);
    if (backNode_) backNode_->setPosition(position);
    if (plate_) plate_->setPosition(position);
}

// Counts in tenths of a pixel: y = 12.34 gives 123 and so MAP_ZORDER_MAX - 123, while a lower y =
// 12.1 gives 121 and a z that is 2 higher, in front. Heights within the same tenth share one z.
// The clamp comes before the conversion, because turning a float that does not fit into an int is
// undefined.
void SceneRenderObject::updateZOrder() {
    constexpr float farthest = 1e8f;  // positions come from the server, and may be wrong
    float tenths = std::clamp(node_->getPositionY() * 10, -farthest, farthest);
    int z = BattleDefine::MAP_ZORDER_MAX - int(std::floor(tenths));
    if (z != node_->getZOrder()) node_->setZOrder(z);
}

void SceneRenderObject::setHeight(float height) {
    if (height_ == height) return;
    height_ = height;
    for (Slot& slot : parts_) slot.part->setHeight(height);
}

// ---- look

// A part that has loaded may call its owner, who may add parts: so no iterator is kept.
void SceneRenderObject::playAnimation(int action, int dir, Loop loop, bool flip, Call<void()> onEnd, bool force) {
    // The size is read again in each round, so parts added meanwhile are played too. The copied
    // slot holds a Ref, which keeps the part alive even if it is removed during its own call.
    for (std::size_t i = 0; i < parts_.size(); ++i) playPart(Slot(parts_[i]), action, dir, loop, flip, onEnd, force);
    keepInStep();
}

// Parts that are not models take only the flip. The ridden mount takes its duration from the
// horse's action and other models from the actor's, but the stands get none and keep their own
// time.
void SceneRenderObject::playPart(const Slot& slot, int action, int dir, Loop loop, bool flip, const Call<void()>& onEnd,
                                 bool force) {
    if (!slot.part->notFlip()) slot.part->setAnimationFlip(flip);
    ModelRo* model = asModel(slot.part.get());
    if (!model) return;
    bool ridden = slot.kind == Part::HorseBack || slot.kind == Part::HorseFront;
    bool stoodOn = slot.kind == Part::HorseStand || slot.kind == Part::HorseStandFront;
    if (ridden) model->setTotalTime(owner_.getCurHorseActionTotalTime());
    else if (!stoodOn) model->setTotalTime(owner_.getCurActionTotalTime());
    // Only the body gets `onEnd`; otherwise it would run once for each model. Mounts and stands
    // are never forced, so `force` does not reach them.
    model->playAnimation(action, dir, loop, slot.kind == Part::Body ? onEnd : Call<void()>(),
                         force && !ridden && !stoodOn);
}

// A weapon that is loaded after the body, or a mount that was hidden, continues at the same point as the body.
void SceneRenderObject::keepInStep() {
    ModelRo* body = asModel(getParts(Part::Body));
    if (!body || !body->sprite().isPlaying()) return;
    for (Slot& slot : parts_) {
        ModelRo* model = asModel(slot.part.get());
        bool follows = model && model != body && slot.kind != Part::HorseStand && slot.kind != Part::HorseStandFront;
        if (follows && model->sprite().isPlaying()) model->sprite().setProgress(body->sprite().getProgress());
    }
}

void SceneRenderObject::setOffsetScale(float scale) {
    offsetScale_ = scale;
    applyScale();
}

// Both factors are multiplied: a scale of 1 and an offset scale of 1.5 give 1.5. Parts whose
// notFlip() is true, as in BubbleRo and RomoRo, keep their own scale.
void SceneRenderObject::applyScale() {
    for (Slot& slot : parts_) {
        if (!slot.part->notFlip()) slot.part->setScale(scale_ * offsetScale_);
    }
}

void SceneRenderObject::setReservedForRemove(bool reserved) {
    // Remembered so that replacePart() can hand it on to a new part.
    reserveForRemove_ = reserved;
    for (Slot& slot : parts_) slot.part->setReservedForRemove(reserved);
}

const engine::Node* SceneRenderObject::chosenFigure() {
    const ChosenRing& ring = chosenRing();
    return ring.node ? ring.node->parentNode() : nullptr;
}

// The ring is removed first from whichever object has it, even when `chosen` is false. When the
// target changes, call this with false on the old one before calling it with true on the new one.
void SceneRenderObject::setChoosed(bool chosen) {
    ChosenRing& ring = chosenRing();
    if (ring.node) ring.node->clear();
    if (!chosen || dead()) return;
    auto type = owner_.isNpcType() ? BattleDefine::CHOOSE_TYPE_NPC : BattleDefine::CHOOSE_TYPE_MONSTER;
    auto picture = make<PictureNode>(BattleDefine::CHOOSE_TYPE[type]);
    picture->setName("chosen");
    // Just above the shadow, and so below whatever has a higher order.
    node_->addNode(picture, RenderObjectConsts::ZOrders::Shadow + 1);
    ring.node = picture.get();
}

// Without `kind`, or if that part is missing, the effect plays on the object's own node and
// `position` is used as it is. Returns null once the object is dead.
Ref<EffectAnimationRo> SceneRenderObject::playTempEffect(int effectId, std::optional<Part> kind, Vec2 position) {
    if (dead()) return nullptr;
    engine::Node* part = kind ? getPartsNode(*kind) : nullptr;
    if (part) {  // positions on a part count from the part's corner
        Size size = part->getContentSize();
        // Makes `position` count from the part's anchor: on a 100 x 160 part anchored at (0.5,
        // 0.5), {0, 10} becomes {50, 90}.
        position += Vec2{size.width * part->getAnchorPoint().x, size.height * part->getAnchorPoint().y};
    }
    return EffectAnimationRo::playOnce(effectId, part ? *part : *node_, position, RenderObjectConsts::ZOrders::Effect);
}

// ---- touch

void SceneRenderObject::setCheckIDAndMask(int id, ObjectType type) {
    zr::setCheckIDAndMask(*node_, id, unsigned(type));
}
void SceneRenderObject::setCheckRect(const Rect& rect) { zr::setCheckRect(*node_, rect); }
Rect SceneRenderObject::getCheckRect() const { return zr::getCheckRect(*node_); }
