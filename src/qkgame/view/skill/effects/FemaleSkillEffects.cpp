/*
 * Plays a slash with images of the caster, a fan of lights with a wave, and lights that fly out
 * and return. The constructors build the lasting nodes once; start() turns, places and plays them
 * for each cast. The slash ends through callbacks held by its parts, while the other two watch
 * clock() in update() and call finish() themselves.
 */
#include "qkgame/view/skill/effects/FemaleSkillEffects.h"

#include "config/SkillRow.h"
#include "platform/engine/Action.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/SpriteRo.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/skill/SkillEffectUtil.h"

namespace Slash = SkillConsts::FEMALE_SKILL2_DEFINE;
namespace Fan = SkillConsts::FEMALE_SKILL3_DEFINE;
namespace Flight = SkillConsts::FEMALE_SKILL4_DEFINE;

// ---- the slash

SkillEffect_4::SkillEffect_4(SkillView& view, const SkillRow& skill)
    : SkillEffect(view, skill), slashHolder_(addHolder(front(), {0, Slash::EFFECT_WHOLE_OFFSET_Y})),
      ghostHolder_(addHolder(front(), {0, Slash::SHADOW_WHOLE_OFFSET_Y})),
      slash_(addLight(1, slashHolder_, Slash::OFFSET)) {}

void SkillEffect_4::start(const SkillCast& cast) {
    float angle = SkillEffectUtil::aimAngle(cast.caster);
    slashHolder_.setRotation(angle);
    ghostHolder_.setRotation(angle);
    auto* main = dynamic_cast<MainPlayerSo*>(&cast.caster);
    if (main && !main->getSkill2RushFlag()) addGhosts(*main, angle);
    slash_.playOnce(partEndCallback());
    showFront(raisedPositionOf(cast.caster));
}

// Each image shows one of the first frames of the caster's current body animation. Without a body
// or an animation there are no images, and a short animation gives fewer, as the loop stops at the
// first missing frame.
void SkillEffect_4::addGhosts(ActorSo& caster, float angle) {
    using namespace engine;
    auto* body = caster.getRo() ? caster.getRo()->getParts<AnimationRo>(RenderObjectConsts::Parts::Body) : nullptr;
    zr::FrameAnimationData* action = body ? body->getCurrentAnimationData() : nullptr;
    for (int number = 1; action && number <= Slash::MAX_SHADOW_NUM && action->getFrame(number - 1); ++number) {
        SpriteRo& ghost = *ghosts_.emplace_back(make<SpriteRo>(action->getFrame(number - 1)));
        ghost.setParent(&ghostHolder_);
        ghost.setFlipX(caster.getDirState().getViewFlipX());
        ghost.setOpacity(Slash::SHADOW_OPACITY);
        ghost.setPosition({0, Slash::SHADOW_INTERVAL * float(number)});
        ghost.setVisible(false);
        // The holder is turned by the angle, so the image turns back: at 90 degrees, 90 - 90 = 0
        // keeps her upright.
        ghost.getNode()->setRotation(-angle);
        // Both waits grow with the number: image 3 appears after three show steps and stays for
        // three stay steps. Each image holds a part callback, so the effect waits for the last one
        // to fade.
        ghost.getNode()->runAction(sequence(delay(Slash::SHADOW_SHOW_STEP * float(number)), show(),
                                            delay(Slash::SHADOW_STAY_STEP * float(number)),
                                            fadeOut(Slash::SHADOW_REMOVE_TIME), call(partEndCallback())));
    }
}

void SkillEffect_4::reset() {
    ghosts_.clear();
    SkillEffect::reset();
}

// ---- the fan

static std::span<const float> fanDelays(int skillId) {
    return contains(Fan::QUICK_SKILL_IDS, skillId) ? Fan::EFFECT_LINE_DELAY_LIST_2 : Fan::EFFECT_LINE_DELAY_LIST;
}

SkillEffect_5::SkillEffect_5(SkillView& view, const SkillRow& skill)
    : SkillEffect(view, skill), holder_(addHolder(front(), {0, Fan::WHOLE_OFFSET_Y})),
      wave_({effectOf(skill, 2), Fan::TRI_TEAM_POS_LIST, fanDelays(skill.id), Fan::TRI_EFFECT_SCALE}, holder_) {
    wave_.setEffectRotation(90);
    for (int i = 0; i < Fan::EFFECT_NUM; ++i) {
        // Nine lights leave eight gaps, hence EFFECT_NUM - 1: light 0 lies at minus half of
        // TOTAL_ANGLE, light 4 straight ahead and light 8 at plus half.
        float angle = Fan::TOTAL_ANGLE / (Fan::EFFECT_NUM - 1) * float(i) - Fan::TOTAL_ANGLE / 2;
        fan_.push_back(&addLight(1, addHolder(holder_, {}, angle), Fan::OFFSET_1, Fan::EFFECT_1_SCALE));
    }
}

void SkillEffect_5::start(const SkillCast& cast) {
    holder_.setRotation(SkillEffectUtil::directionAngle(cast.caster.getDirStateConst()));
    for (SkillLight* light : fan_) light->playOnce();
    showFront(raisedPositionOf(cast.caster));
    if (cast.caster.isMainPlayerType()) shake(SkillConsts::SKILL_3_SHAKE);
}

void SkillEffect_5::update(float) {
    wave_.update(clock());
    bool fanPlays = std::ranges::any_of(fan_, &SkillLight::isVisible);
    // The fan's lights were started without a callback, so their visibility tells when they are
    // over. Either the fan or the wave may last longer.
    if (!fanPlays && clock() >= wave_.getTotalTime()) finish();
}

void SkillEffect_5::reset() {
    wave_.reset();
    SkillEffect::reset();
}

// ---- the flight

SkillEffect_6::SkillEffect_6(SkillView& view, const SkillRow& skill) : SkillEffect(view, skill) {
    engine::Node& below = addHolder(front());
    for (Vec2 point : Flight::POINT_LIST) {
        Flyer& flyer = flyers_.emplace_back(Flyer{point, &addLight(1, front(), {}, Flight::EFFECT_SCALE), {}});
        for (int i = 0; i < Flight::SHADOW_NUM; ++i) {
            flyer.trails[i] =
                &addLight(1, below, point * float(i + 1) / (Flight::SHADOW_NUM + 1), Flight::EFFECT_SCALE);
            flyer.trails[i]->setOpacity(Flight::SHADOW_OPACITY);
        }
    }
}

void SkillEffect_6::start(const SkillCast& cast) {
    caster_ = &cast.caster;
    for (Flyer& flyer : flyers_) flyer.light->loop();
    placeAt(0);
    showFront(raisedPositionOf(cast.caster) + Vec2{0, Flight::WHOLE_OFFSET_Y});
    if (cast.caster.isMainPlayerType()) shake(SkillConsts::SKILL_4_SHAKE);
}

void SkillEffect_6::update(float) {
    constexpr float total = Flight::ACTION_MOVE_TIME_1 + Flight::ACTION_STAY_TIME + Flight::ACTION_MOVE_TIME_2;
    if (clock() < total) {
        // The smallest share wins: the first term grows on the way out, 1 holds during the stay,
        // and the last term shrinks on the way back. Halfway through the return it is 0.5.
        return placeAt(
            std::min({clock() / Flight::ACTION_MOVE_TIME_1, 1.0f, (total - clock()) / Flight::ACTION_MOVE_TIME_2}));
    }
    // The caster may have gone during the flight. Then only the closing effect is left out, and
    // finish() still runs.
    if (caster_ && caster_->getRo()) {
        auto end = caster_->getRo()->playTempEffect(Flight::END_EFFECT_ID, {}, Flight::END_EFFECT_POS);
        if (end) end->setReservedForRemove(true);
    }
    finish();
}

void SkillEffect_6::placeAt(float share) {
    // Trail i stands at (i + 1) / (SHADOW_NUM + 1) of the way. With three trails, a share of 0.5
    // gives int(0.5 * 4) = 2, so those at 1/4 and 2/4 show.
    int trailsPassed = int(share * (Flight::SHADOW_NUM + 1));
    for (Flyer& flyer : flyers_) {
        flyer.light->setPosition(flyer.to * share);
        for (int i = 0; i < Flight::SHADOW_NUM; ++i) flyer.trails[i]->setVisible(i < trailsPassed);
    }
}
