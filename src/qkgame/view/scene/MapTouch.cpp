/*
 * Turns a press and its release into one of three results: a change of mount, a message to a scene
 * object, or a walk to the tapped ground. The press stores its point and the object under it, and
 * the release takes both out again, so a stored press serves one release. The release is judged in
 * a fixed order: first as a swipe, then as a tap on an object, and last as a tap on the ground.
 */
#include "qkgame/view/scene/MapTouch.h"

#include "core/Client.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "platform/zr/HitTest.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/Pursuits.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerMapMover.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"

static constexpr int textStopsGathering = 6013, textTapAgainToStop = 89119;
// The player's own figure and pets are left out, so a tap on them finds whatever is behind them,
// or the ground.
static constexpr ObjectType touchable = ObjectType::All - ObjectType::MainPlayer - ObjectType::Pet;

MapTouch::MapTouch(SceneView& view) : view_(view) {
    eventBus().listen<Event::StageClick>(scope_, [this](const Event::StageClick& click) {
        // The handlers below use the main player without a check of their own, so this test must
        // come first.
        if (!view_.getMainPlayer()) return;
        if (click.touch.etype == TouchPhase::began) onBegan(click.touch);
        else if (click.touch.etype == TouchPhase::ended) onEnded(click.touch);
    });
    eventBus().listen<Event::ShrinkAllLayerEvent>(scope_, [this](const auto&) {
        // A repeated event keeps the first time, so it can't prolong the wait.
        if (!buttonsLeftAt_) buttonsLeftAt_ = timers().now();
    });
    eventBus().listen<Event::ResetShrinkAllLayerEvent>(scope_, [this](const auto&) { buttonsLeftAt_.reset(); });
}

// While the buttons slide off the screen, a tap was probably meant for one of them.
bool MapTouch::areButtonsLeaving() const {
    return buttonsLeftAt_ && timers().now() - *buttonsLeftAt_ < BattleConsts::ROLE_MAP_FLY_SHRINK_LAYER_TIME;
}

void MapTouch::onBegan(const TouchRecord& touch) {
    // Clearing first matters: a refused press leaves no start point, so its release counts neither
    // as a swipe nor as a tap on the ground.
    beginTouchPos_.reset();
    beginAoiId_ = 0;
    if (view_.getMainPlayer()->isChangeMapFlyState() || areButtonsLeaving()) return;
    beginTouchPos_ = touch.p;
    beginAoiId_ = objectAt(touch.p);
    tellObject(beginAoiId_, touch);
}

void MapTouch::onEnded(const TouchRecord& touch) {
    std::optional<Vec2> start = std::exchange(beginTouchPos_, {});
    int firstObject = std::exchange(beginAoiId_, 0);
    if (sceneModel().isLeavingMap()) return;
    // Only the vertical distance counts: from y 100 to y 300 the rise is 200, a swipe upwards if
    // it exceeds the limit. Without a start point the rise is 0.
    float rise = start ? touch.p.y - start->y : 0;
    if (std::abs(rise) > BattleConsts::SLIDE_CHECK_DISTANCE) return view_.playerRideChange(rise > 0);
    // The object that got the press also gets the release, even if the finger has left it.
    tellObject(firstObject, touch);
    if (!start) return;

    int lastObject = objectAt(touch.p);
    if (lastObject == 0) {
        if (!objectTap_.isRepeatedBy(touch.p)) onGroundTapped(touch.p);
        return;
    }
    // The same object would otherwise receive this release twice.
    if (lastObject != firstObject) tellObject(lastObject, touch);
    objectTap_.note(touch.p);
}

void MapTouch::onGroundTapped(Vec2 screenPoint) {
    if (!checkCanClickMove()) return;
    Vec2 exact = view_.rootNode().convertToNodeSpace(screenPoint);
    // Both coordinates are rounded up to whole numbers: (10.2, 7) becomes (11, 7).
    Vec2 point{std::ceil(exact.x), std::ceil(exact.y)};
    view_.showTargetPointEffect(point);
    SceneController::mainPlayerMoveTo({}, point);
    view_.mapMover().clearMove();
    eventBus().dispatch(Event::ClickMap{});
    eventBus().dispatch(Event::SwitchToSkillLayer{});
}

bool MapTouch::checkCanClickMove() {
    bool walks = view_.getMainPlayer()->getIsAutoFindingState();
    if (!walks && !pursuits().gathersOrDigs()) return true;
    // Taking the time out uses up the warning: after a confirmed stop, the next one needs a new
    // pair of taps. A second tap that comes too late is treated as a first one and warns again.
    std::optional<double> warnedAt = std::exchange(warnedAt_, {});
    if (warnedAt && timers().now() - *warnedAt < BattleConsts::CLICK_MAP_CANCEL_HOOK_TIME) return true;
    warnedAt_ = timers().now();
    say(walks ? textTapAgainToStop : textStopsGathering);
    return false;
}

bool MapTouch::isBystander(int aoiId) const {
    auto* player = dynamic_cast<PlayerSo*>(view_.getActorByAoiid(aoiId));
    return player && AttackRules::isBystander(player->getVo());
}

int MapTouch::objectAt(Vec2 screenPoint) const {
    auto frontMost = [&](ObjectType types) {
        return zr::checkForChildren(view_.sceneObjectLayer(), screenPoint, unsigned(types));
    };
    // A bystander gives way to a monster, a collectable or an NPC behind him. If there is none, he
    // is the result himself, but in a maze the result is then 0, and the tap counts as one on the
    // ground.
    int front = frontMost(touchable);
    if (!isBystander(front)) return front;
    int behind = frontMost(ObjectType::Monster + ObjectType::Collect + ObjectType::Npc);
    return behind != 0 || MapTypeUtil::isInMaze() ? behind : front;
}

void MapTouch::tellObject(int aoiId, const TouchRecord& touch) const {
    // An object can vanish between press and release, so an id that finds nothing is ignored.
    if (BaseSo* object = view_.getActorByAoiid(aoiId)) object->onTouch(touch);
}
