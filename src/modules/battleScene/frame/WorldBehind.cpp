/*
 * Several times a second this compares the window areas that the screen's groups cover with the
 * player's figure. A group that covers too much of him fades, and fades back once he is clear of
 * it. The same pass collects the covered areas in covered_ and hands them to the scene, which
 * keeps names away from them. build() must have filled groups_ and isTransparent_ to the same
 * length, since update() uses one index for both.
 */
#include "modules/battleScene/frame/WorldBehind.h"

#include "modules/battleScene/BattleScene.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/engine/Action.h"
#include "qkgame/model/vo/PlayerVo.h"

static constexpr const char* groupsOverTheWorld[] = {"topleft",    "topmid",     "topright",  "lefttask",
                                                     "leftnotice", "layLeftMid", "bottommid", "bottomright"};
static constexpr std::string_view groupOfFunctions = "bottomright";  // stays opaque while it shows the function buttons
static constexpr double secondsBetweenChecks = 0.15;
static constexpr float fadeSeconds = 0.2f;
static constexpr int transparentOpacity = 100;
static constexpr Rect bodyOfPlayer{-30, 10, 60, 160};  // relative to the feet; includes the name
static constexpr float mayBeHidden = 0.2f;             // this share of bodyOfPlayer may be covered

static Rect inWindow(const engine::Node& node, const Rect& own) {
    Vec2 from = node.convertToWorldSpace({own.minX(), own.minY()});
    Vec2 to = node.convertToWorldSpace({own.maxX(), own.maxY()});
    return Rect::between(from.x, from.y, to.x, to.y);
}

void WorldBehind::build() {
    for (const char* group : groupsOverTheWorld) groups_.push_back(&*screen().find<Control>(group));
    isTransparent_.resize(groups_.size());
    every(secondsBetweenChecks, [this] { update(); });
}

// If a node lets touches through between its children, only the children cover the world.
void WorldBehind::addCovered(const engine::Node& node) {
    auto* object = dynamic_cast<const DisplayObject*>(&node);
    if (!object || !node.isVisible()) return;
    auto* control = dynamic_cast<const Control*>(object);
    if (control && (control->isClickThrough || control->noBoundingBox)) {
        for (const Ref<engine::Node>& child : node.nodes()) addCovered(*child);
    } else {
        Size size = node.getContentSize();
        covered_.push_back(inWindow(node, {0, 0, size.width, size.height}));
    }
}

void WorldBehind::update() {
    const engine::Node* player = sceneProxy().getPlayerFigure();
    if (!player) return;
    const Rect body = inWindow(*player, bodyOfPlayer);
    covered_.clear();
    for (std::size_t i = 0; i < groups_.size(); ++i) {
        // The rectangles from this index on belong to the present group. covered_ itself keeps
        // those of all groups, for the names.
        std::size_t first = covered_.size();
        addCovered(*groups_[i]);
        auto hides = [&](const Rect& place) {
            Rect hidden = place.intersection(body);
            // At equal scale the body measures 60 * 160 = 9600, so a rectangle must hide more than
            // 1920 of it. Each rectangle counts alone: two that hide 1500 each don't make the
            // group transparent.
            return hidden.width * hidden.height > body.width * body.height * mayBeHidden;
        };
        bool isBeingRead = groups_[i]->getName() == groupOfFunctions && !BattleUIInterface::isSwitchSkill();
        bool hidesHim = !isBeingRead && std::any_of(covered_.begin() + long(first), covered_.end(), hides);
        // Only a change starts a fade. The checks come every 0.15 s and a fade lasts 0.2 s, so
        // otherwise a new fade would start before the last one ended.
        if (hidesHim == isTransparent_[i]) continue;
        isTransparent_[i] = hidesHim;
        groups_[i]->runAction(engine::fadeTo(fadeSeconds, hidesHim ? transparentOpacity : 255));
    }
    // Added after the loop, so the marquee keeps names away but is never made transparent itself.
    if (const Control* marquee = screen().getChild<Control>("systemNoticeBgview")) addCovered(*marquee);
    sceneProxy().keepNamesClearOf(covered_);
}
