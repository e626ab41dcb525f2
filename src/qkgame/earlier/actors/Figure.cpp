/*
 * Assembles a figure from body, wing, weapon, shadow and mount models and keeps them in one action
 * and direction. play() stores these in now_, and replay() applies them again after a change of
 * parts, offsets or masks. Both go through playPart(), where shows() decides from the ride, swim
 * and death state what is visible, and end in keepInStep(), which aligns the frames. State such as
 * ride, swims or hop is read during such a pass, so a change shows at the next one.
 */
#include "qkgame/earlier/actors/Figure.h"

#include "platform/base/Change.h"
#include "platform/engine/Action.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/define/StateConsts.h"
#include "qkgame/view/render/ModelResManager.h"
#include "qkgame/view/render/parts/ModelParts.h"

using namespace BattleDefine;
namespace ZOrders = RenderObjectConsts::ZOrders;

namespace earlier {

static constexpr float wingShift = 10, seatedWingShift = 2;  // towards the back, seen from the side

Figure::Figure(engine::Node& role) {
    auto layer = [&](Ref<engine::Node>& node, const char* name, int z) {
        node = make<engine::Node>();
        node->setName(name);
        role.addNode(node, z);
    };
    // The rider's layer lies between the two layers of the mount, so the halves enclose him.
    layer(ground_, "footLayer", ZOrders::Shadow);
    layer(back_, "roleAnimationBackLayer", ZOrders::HorseBack);
    layer(rider_, "roleAnimationLayer", ZOrders::Body);
    layer(front_, "roleAnimationFrontLayer", ZOrders::HorseFront);
    roundShadow_ = make<ShadowRo>();
    roundShadow_->setParent(ground_.get());
}

engine::Node& Figure::layerOf(Part part) const {
    switch (part) {
    case shadow: return *ground_;
    case horseBack:
    case horseStand: return *back_;
    case horseFront: return *front_;
    // Bodies, wing and weapon share the rider's layer, so lift() raises them together while mount
    // and shadows stay below.
    default: return *rider_;
    }
}

static int orderOf(Figure::Part part) {
    switch (part) {
    case Figure::wing: return ZOrders::WingBack;
    case Figure::weapon: return ZOrders::Weapon;
    default: return ZOrders::Body;
    }
}

// ---- the parts

bool Figure::wear(Part part, int model) {
    // Returns whether the model changed. Model 0 takes the part off.
    if (models_[part] == model) return false;
    models_[part] = model;
    if (parts_[part]) std::exchange(parts_[part], nullptr)->destroy();
    if (!model) return true;
    Call<void()> onDownload = [this] { replay(); };
    if (part == body || part == swimBody) parts_[part] = make<BodyRo>(model, onDownload);
    else
        parts_[part] =
            make<SplitModelAnimationRo>(model, part == horseFront ? ModelHalf::front : ModelHalf::back, onDownload);
    parts_[part]->setParent(&layerOf(part), orderOf(part));
    // Before the first play() there is no action yet, and the new part waits for it.
    if (now_.action) {
        playPart(part, {});
        keepInStep();
    }
    return true;
}

void Figure::setFeet(Vec2 toMiddle) {
    toMiddle_ = toMiddle;
    replay();
}

bool Figure::hasPictures(Part part, ModelAction action) const {
    const FrameRow* row = parts_[part] ? conf::frame().find(parts_[part]->getModelId()) : nullptr;
    return row && ModelResManager::findAction(*row, action);
}

// ---- which parts show

bool Figure::shows(Part part) const {
    bool dies = now_.action == MODEL_RES_ACTION_DIE;
    // While an old mount fades, its riding state decides which mount parts show; the shadow below
    // goes by the present one.
    RideState mount = rideOfFadingMount.value_or(ride);
    bool stands = mount == ROLE_RIDE_STATE_STAND, rides = mount == ROLE_RIDE_STATE_UP;
    bool isWet = swims && !stands;  // unlike usesSwimBody(), also during a dash
    switch (part) {
    // Without a swim model the ordinary body stays visible in the water.
    case body: return !usesSwimBody() || !parts_[swimBody];
    case swimBody: return usesSwimBody();
    case weapon: return !dies && !isWet;
    case wing: return !dies && !isWet && !wingMasked;
    case horseBack:
    // A standing rider whose mount has no model of its own for standing gets the two halves
    // instead.
    case horseFront: return !dies && !isWet && (rides || (stands && !parts_[horseStand]));
    case horseStand: return !dies && stands;
    case shadow: return !swims && !isTransformed && !riderMasked_ && ride == ROLE_RIDE_STATE_DOWN;
    default: return false;
    }
}

AnimationRo* Figure::seenBody() const {
    for (Part part : {body, swimBody}) {
        // Null while the rider is masked or no body is visible; keepInStep() then has nothing to
        // follow.
        if (parts_[part] && parts_[part]->isVisible() && !riderMasked_) return parts_[part].get();
    }
    return nullptr;
}

// ---- playing

void Figure::play(ModelAction action, Direction direction, Loop loop, Call<void()> onEnd) {
    now_ = {action, direction, loop};
    // One body alone reports the end, so onEnd isn't called once for each part.
    Part ending = usesSwimBody() && parts_[swimBody] ? swimBody : body;
    if (riderMasked_ || !parts_[ending]) {  // no animation of a body will call onEnd
        for (Part mount : {horseBack, horseFront, horseStand}) playPart(mount, {});
        // Called before play() returns, so a caller must be ready for its callback at once.
        return onEnd();
    }
    for (int part = 0; part < partCount; ++part) playPart(Part(part), part == ending ? onEnd : Call<void()>());
    keepInStep();
}

// An attack that is already playing continues.
void Figure::replay() {
    if (!now_.action) return;
    // The empty callbacks matter: with them playPart() doesn't ask for a restart.
    for (int part = 0; part < partCount; ++part) playPart(Part(part), {});
    keepInStep();
}

// Wings and weapons have no pictures for riding.
static int onFoot(int action) {
    return action == MODEL_RES_ACTION_RIDE_STAND || action == MODEL_RES_ACTION_RIDE_MOVE ? MODEL_RES_ACTION_STAND
                                                                                         : action;
}

static bool isAttackAction(int action) { return contains(StateConsts::AtkActions, action); }

void Figure::playPart(Part part, Call<void()> onEnd) {
    // Comes before the test for a missing model, because a figure without a shadow model needs the
    // round shadow most. It also steps in when the model is hidden: on a mount, for example,
    // shows(shadow) is false and the round one appears.
    if (part == shadow) roundShadow_->setVisible(!swims && !(parts_[shadow] && shows(shadow)));
    ModelRo* model = parts_[part].get();
    if (!model) return;
    // Ahead of the test for a masked rider, so the mount goes on playing without him.
    if (part == horseBack || part == horseFront || part == horseStand) return playMount(part);

    // mask() has paused these parts; playing them here would set them going again.
    if (riderMasked_ && part != shadow) return;

    // A hop overrides the stored action and loops until it is cleared.
    ModelAction doing = hop ? hop : now_.action;
    int action = part == wing || part == weapon ? onFoot(doing) : int(doing);
    // Wings vanish during actions that they have no pictures for, instead of showing a wrong pose.
    bool isShown = shows(part) && (part != wing || hasPictures(wing, ModelAction(action)));
    model->setVisible(isShown);
    // onEnd isn't lost here: play() picks the swim body or the body by the same conditions as
    // shows(), so the part that carries it is visible.
    if (!isShown) return;

    // Only the body that carries onEnd restarts a one-time action, as when the same attack is
    // played twice; keepInStep() then brings shadow, wing and weapon to its frame.
    bool isNew = now_.loop == Loop::no && onEnd;
    model->setTotalTime(isAttackAction(action) ? attackSeconds : 0);
    model->playAnimation(action, now_.direction, hop ? Loop::yes : now_.loop, std::move(onEnd), isNew);

    bool isBody = part == body || part == swimBody;
    // Bodies have offsets of their own; the other parts hang on the middle given to setFeet().
    model->setOffset(isBody ? ModelResManager::getOffset(model->getModelId()) : toMiddle_);
    if (part == wing) placeWing(*model);
}

void Figure::placeWing(ModelRo& wing) {
    int drawn = drawnDirection(now_.direction);
    bool inFront = contains(StateConsts::WingFrongDir, drawn);
    int z = inFront ? ZOrders::WingFront : ZOrders::WingBack;
    if (z != wing.getNode()->getZOrder()) wing.getNode()->setZOrder(z);
    // Other directions keep the offset that playPart() has just set.
    if (drawn != DIRECTION_RIGHT) return;
    float shift = ride == ROLE_RIDE_STATE_UP ? seatedWingShift : wingShift;
    // On foot the wing moves 10 pixels left for a figure facing right and 10 pixels right for a
    // mirrored one; seated, it is 2.
    wing.setOffset(toMiddle_ + Vec2{isMirrored(now_.direction) ? shift : -shift, 0});
}

void Figure::playMount(Part part) {
    ModelRo& mount = *parts_[part];
    // Three reasons can hide a mount independently: the state of the figure, a mask, and
    // leaveMount().
    mount.setVisible(shows(part) && !mountMasked_ && !hasLeftMount_);
    mount.setOffset(ModelResManager::getOffset(mount.getModelId()));
    if (!mount.isVisible()) return;
    // The model for standing has a single pose and direction; only the halves turn and walk. The
    // shorter playing time applies to a dash while standing on the mount.
    bool turns = part != horseStand, rushes = dashes && ride == ROLE_RIDE_STATE_STAND;
    mount.setTotalTime(rushes ? ROLE_FAST_MOVE_HORSE_PLAY_TIME : 0);
    mount.playAnimation(turns && horseMoves ? MODEL_RES_ACTION_MOVE : MODEL_RES_ACTION_STAND,
                        turns ? now_.direction : DIRECTION_RIGHT_DOWN, Loop::yes);
}

// A part that was loaded later than the body joins the body's animation at the same frame.
void Figure::keepInStep() {
    // Mounts are left out, since they loop at their own pace.
    AnimationRo* leader = seenBody();
    if (!leader || !leader->sprite().isPlaying()) return;
    for (Part part : {shadow, wing, weapon}) {
        ModelRo* model = parts_[part].get();
        if (model && model->isVisible() && model->sprite().isPlaying())
            model->sprite().setProgress(leader->sprite().getProgress());
    }
}

// ---- place

void Figure::lift(float height) {
    // The height is kept so that shiftAside() can set the position again without losing it.
    height_ = height;
    rider_->setPosition(aside_, height);
}

void Figure::shiftAside(float distance) {
    aside_ = distance;
    lift(height_);
}

static constexpr int mountOpacity = 200;

void Figure::fadeMount(float seconds) {
    for (const Ref<engine::Node>& layer : {back_, front_}) {
        // A fade that is still running would compete with the new one for the opacity.
        layer->stopAllActions();
        layer->runAction(engine::fadeTo(seconds, mountOpacity));
    }
}

void Figure::leaveMount(bool leaves) {
    // Repeated calls with the same value change nothing and don't touch the animations.
    if (!changeTo(hasLeftMount_, leaves)) return;
    for (Part mount : {horseBack, horseFront, horseStand}) playPart(mount, {});
}

void Figure::appearMount(float seconds) {
    for (const Ref<engine::Node>& layer : {back_, front_}) {
        layer->stopAllActions();
        // Starts from the opacity at which fadeMount() ends.
        layer->setOpacity(mountOpacity);
        layer->runAction(engine::fadeIn(seconds));
    }
}

void Figure::fadeMountInAir(float rising, float falling) {
    using namespace engine;
    constexpr int faint = 10;
    constexpr float share = 0.75f;
    for (const Ref<Node>& layer : {back_, front_}) {
        layer->stopAllActions();
        // The three steps add up to the whole jump. With 0.4 seconds each for rising and falling,
        // the mount fades for 0.3, stays faint for 0.3 and returns within the last 0.2.
        layer->runAction(
            sequence(fadeTo(share * rising, faint), delay((1 - share) * rising + falling / 2), fadeIn(falling / 2)));
    }
}

void Figure::mask(bool rider, bool mount) {
    riderMasked_ = rider;
    mountMasked_ = mount;
    rider_->setVisible(!rider);
    // Pausing keeps the rider's parts at their frames while he is hidden.
    for (Part part : {wing, swimBody, body, weapon}) {
        ModelRo* model = parts_[part].get();
        if (model && rider) model->pauseAction();
        else if (model) model->resumeAction();
    }
    // Comes last, as it reads both masks. After unmasking it brings the resumed parts to the
    // action and direction that may have changed meanwhile.
    replay();
}

}
