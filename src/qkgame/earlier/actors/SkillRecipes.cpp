/*
 * Draws the effects of a skill: run() picks a recipe by number, and the recipe arranges lights,
 * waves and timers on the front and back nodes of the Skill. Many recipes first place the nodes at
 * the caster and then hang lights on turned holders, so that a plain offset along y points towards
 * the target or where the caster looks. A light that plays once usually reports its own end, while
 * a looping one needs an after() to limit its time. Everything is set up in one go; what comes
 * later runs in callbacks that hold references to the skill's lights.
 */
#include "qkgame/earlier/actors/SkillRecipes.h"

#include "config/SkillRow.h"
#include "core/base/Layer.h"
#include "core/base/Stage.h"
#include "core/scene/MainScene.h"
#include "core/ui/InSight.h"
#include "core/utils/Random.h"
#include "platform/engine/Action.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/earlier/actors/ExtKung.h"
#include "qkgame/earlier/actors/Hero.h"
#include "qkgame/earlier/actors/Skill.h"
#include "qkgame/view/render/SpriteRo.h"
#include "qkgame/view/skill/SkillEffectUtil.h"

using SkillConsts::WavePoint;
using SkillEffectUtil::point2PointAngle;

namespace earlier {

void SkillRecipes::run(int effectType, Skill& skill) {
    // The position in this table is the effect type, from 0 for nothing to 22 for arrow, so a new
    // recipe belongs at the end.
    static constexpr void (*recipes[])(Skill&) = {
        nothing, stroke, seals,    starburst, slash, fan,     flight,   iceSky, shot,    chain,  ahead, narrowFan,
        furrow,  ring,   onTarget, line,      trap,  tornado, iceSeals, thrown, onOwner, volley, arrow};
    // An unknown type only warns. No part is added, and the skill ends through the callback that
    // show() holds.
    if (effectType < 0 || effectType >= int(std::size(recipes)))
        return warnOnce("技能效果不存在skill" + std::to_string(effectType));
    recipes[effectType](skill);
}

// ---- 1: a light along the ground and one above it
void SkillRecipes::stroke(Skill& skill) {
    float angle = skill.aimAngle();
    skill.place();
    // The holder is turned by the aim, so the offset of 270 leads forwards in whatever direction
    // that is. This light is on the back node, under the actors; the second is in front of them.
    skill.light(1, addHolder(*skill.back_, {}, angle), {0, 270}, 1.2f).playOnce(skill.partEndCallback());
    skill.light(2, addHolder(skill, {0, 70}, angle), {0, 200}, 1.1f).playOnce(skill.partEndCallback());
}

// ---- 2, 18: rows of lights that run forwards, and the marks that they leave on the ground. All stay upright.

namespace Seals {
constexpr WavePoint points[] = {{0, {0, 140}},   {1, {-90, 250}}, {1, {0, 280}},    {1, {90, 250}},  {2, {60, 390}},
                                {2, {-60, 390}}, {2, {170, 360}}, {2, {-170, 360}}, {3, {220, 465}}, {3, {-220, 465}},
                                {3, {0, 520}},   {3, {120, 505}}, {3, {-120, 505}}};
constexpr WavePoint icePoints[] = {{0, {0, 140}},   {1, {-75, 255}},  {1, {0, 280}},   {1, {75, 255}},
                                   {2, {50, 420}},  {2, {-50, 420}},  {2, {132, 360}}, {2, {-132, 360}},
                                   {3, {200, 475}}, {3, {-200, 475}}, {3, {0, 580}},   {3, {110, 540}},
                                   {3, {-110, 540}}};
// The first number of a point picks its delay: the points of row 3 appear after 0.21 s. The later
// delays are each 0.05 s behind, so a mark follows its light. A further row would need a further
// delay in both lists.
constexpr float delays[] = {0, 0.07f, 0.14f, 0.21f}, laterDelays[] = {0.05f, 0.12f, 0.19f, 0.26f};
}

void SkillRecipes::seals(Skill& skill) {
    float angle = skill.aimAngle();
    skill.place();
    // Turning the lights back cancels the turn of their holder: at an angle of 30 the holder adds
    // 30 and the light takes 30 away. The positions still follow the aim.
    skill.wave({skill.effectId(1), Seals::points, Seals::delays, 1.2f}, addHolder(skill, {0, 60}, angle))
        .setEffectRotation(-angle);
    skill
        .wave({skill.effectId(2), Seals::points, Seals::laterDelays, 1.2f, 1.5f},
              addHolder(*skill.back_, {0, 60}, angle))
        .setEffectRotation(-angle);
    skill.shake(SkillConsts::SKILL_3_SHAKE);
}

void SkillRecipes::iceSeals(Skill& skill) {
    float angle = skill.aimAngle();
    skill.place();
    skill.wave({skill.effectId(1), Seals::icePoints, Seals::laterDelays, 1, 2.0f}, addHolder(*skill.back_, {}, angle))
        .setEffectRotation(-angle);
    skill.shake(SkillConsts::SKILL_3_SHAKE);
}

// ---- 3: eight lights fly out and burst in a circle; more appear behind them. A skill may lack some of these.
void SkillRecipes::starburst(Skill& skill) {
    constexpr int rays = 8;
    constexpr float flyTime = 0.3f;
    constexpr Vec2 end{0, 360};
    float angle = skill.aimAngle();
    // Raises the back node as far as the front one, so that the lights behind the actors share the
    // centre of the circle.
    skill.place(skill.standHeight());
    for (int i = 0; i < rays; ++i) {
        // Eight rays are 45 degrees apart: with an angle of 30 the third one, i = 2, points to
        // 120.
        float turn = angle + 360.0f / rays * float(i);
        engine::Node& ray = addHolder(skill, {}, turn);
        // An id of 0 means that the row has no such light, and its part is left out.
        if (skill.effectId(1)) {
            SkillLight& flying = skill.light(1, ray, {}, 1.2f);
            flying.loop();
            flying.getNode()->runAction(engine::moveTo(flyTime, end));
            // The flying light loops and has to be stopped when it reaches the end of its ray. The
            // burst starts there after the same flyTime.
            skill.after(flyTime, [&flying] { flying.stop(); });
        }
        if (skill.effectId(2)) {
            SkillLight& burst = skill.light(2, ray, end, 1.4f);
            skill.after(flyTime, [&skill, &burst] { burst.playOnce(skill.partEndCallback()); });
        }
        if (skill.effectId(4)) {
            SkillLight& behind = skill.light(4, addHolder(*skill.back_, {}, turn), {0, 200}, 1.2f);
            skill.after(0.5f, [&skill, &behind] { behind.playOnce(skill.partEndCallback()); });
        }
    }
    if (skill.effectId(3)) skill.light(3, skill, {}, 2).playOnce(skill.partEndCallback());
    skill.shake(SkillConsts::SKILL_4_SHAKE);
}

// ---- 4: a slash, with afterimages of the attacker

void SkillRecipes::slash(Skill& skill) {
    float angle = skill.aimAngle();
    skill.place();
    skill.light(1, addHolder(skill, {0, 80}, angle), {0, 300}).playOnce(skill.partEndCallback());
    addGhosts(skill, *skill.logic_.master.get(), angle);
}

void SkillRecipes::addGhosts(Skill& skill, Role& caster, float angle) {
    constexpr int ghosts = 3, opacity = 200;
    constexpr float apart = 130, fadeTime = 2;
    AnimationRo* body = caster.figure().seenBody();
    zr::FrameAnimationData* action = body ? body->getCurrentAnimationData() : nullptr;
    engine::Node& way = addHolder(skill, {0, 60}, angle);
    // Uses the first frames of the animation that the caster is playing, one for each ghost.
    // Without an animation there are none, and an animation of two frames gives two, at 130 and
    // 260.
    for (int i = 1; action && i <= ghosts && action->getFrame(i - 1); ++i) {
        auto ghost = make<PictureNode>();
        ghost->show(action->getFrame(i - 1));
        ghost->picture.flipX = body->isFlipX();
        ghost->setAnchorPoint(0.5f, 0.5f);
        ghost->setPosition(0, apart * float(i));
        // Cancels the turn of the holder, so the ghosts stand upright along the slanted way.
        ghost->setRotation(-angle);
        ghost->setOpacity(opacity);
        ghost->runAction(engine::fadeOut(fadeTime));
        way.addNode(ghost);
    }
    // The ghosts are plain nodes without an end callback, so the skill waits for their fading
    // here.
    skill.after(fadeTime, {});
}

// ---- 5: a fan of lights, followed by a wave. Both go where the caster looks, not to the target.
void SkillRecipes::fan(Skill& skill) {
    static constexpr WavePoint points[] = {{0, {0, 100}},  {1, {-80, 200}},  {1, {0, 210}},
                                           {1, {80, 200}}, {2, {200, 350}},  {2, {100, 360}},
                                           {2, {0, 370}},  {2, {-100, 360}}, {2, {-200, 350}}};
    static constexpr float delays[] = {0.4f, 0.8f, 1.2f};
    constexpr int rays = 9;
    constexpr float spread = 90;
    skill.place();
    engine::Node& turn = addHolder(skill, {0, 40}, skill.facingAngle());
    for (int i = 0; i < rays; ++i) {
        // Nine rays over 90 degrees leave steps of 11.25, from -45 through 0 at i = 4 to 45.
        engine::Node& ray = addHolder(turn, {}, spread / (rays - 1) * float(i) - spread / 2);
        skill.light(1, ray, {0, 200}).playOnce(skill.partEndCallback());
    }
    // Here the turn of the holder is not cancelled: the lights turn with the caster's direction,
    // plus a fixed 90 degrees.
    skill.wave({skill.effectId(2), points, delays, 1.2f}, turn).setEffectRotation(90);
    skill.shake(SkillConsts::SKILL_3_SHAKE);
}

// ---- 6, 17: eight lights fly out, stay a moment and come back

void SkillRecipes::flight(Skill& skill) { flyOutAndBack(skill, 1); }
void SkillRecipes::tornado(Skill& skill) { flyOutAndBack(skill, 0.96f); }

void SkillRecipes::flyOutAndBack(Skill& skill, float scale) {
    using namespace engine;
    constexpr Vec2 ends[] = {{510, 45},  {-510, 45},  {0, 335},    {0, -205},
                             {268, 253}, {-268, 253}, {268, -127}, {-268, -127}};
    // Together 0.1875 + 0.5925 + 0.09 = 0.87 s. The after() below uses the same sum, because the
    // looping lights would not end by themselves.
    constexpr float out = 0.1875f, stay = 0.0625f + 0.5f + 0.03f, back = 0.09f;
    skill.place();
    // The ends are fixed places around the caster; neither his direction nor the target turns
    // them.
    for (Vec2 end : ends) {
        SkillLight& flyer = skill.light(1, skill, {}, scale);
        flyer.loop();
        flyer.getNode()->runAction(sequence(moveTo(out, end), delay(stay), moveTo(back, {})));
    }
    skill.after(out + stay + back, {});
    skill.shake(SkillConsts::SKILL_4_SHAKE);
}

// ---- 7: the sky darkens, the skill's name lights up, and ice falls all over the screen

void SkillRecipes::iceSky(Skill& skill) {
    namespace IceSky = SkillConsts::ICE_SKY_DEFINE;
    constexpr int screenZ = 9997;
    skill.place();
    // Kept in overScreen_ because it hangs in a layer of the user interface, and Skill::onClear()
    // has to clear it there.
    auto screen = skill.overScreen_ = make<engine::Node>();
    mainScene().uiEffectLayer().addNode(screen, screenZ);
    playOutsideWindows(*screen);
    SkillEffectUtil::coverWindow(*screen, IceSky::DARK_COLOR, 0, IceSky::TRUN_DARK_OVER_TIME);

    auto drop = [&skill](std::size_t number, Vec2 at, float scale) {
        // Played without an end callback, so these lights do not keep the skill alive; the timers
        // of this recipe do.
        skill.light(number, skill, at, scale).playOnce();
    };
    skill.after(IceSky::SHOW_TITLE_TIME, [&skill, screen] {
        SkillEffectUtil::coverWindow(*screen, IceSky::LIGHT_COLOR, 0, IceSky::LIGHT_LAST_TIME);
        Vec2 place{stage().width() * IceSky::TITLE_EFFECT_POS_X, stage().height() * IceSky::TITLE_EFFECT_POS_Y};
        SkillLight& title = skill.light(1, *screen, place, IceSky::TITLE_EFFECT_SCALE);
        title.playOnce();
        SkillEffectUtil::addSkillName(*title.getNode(), skill.row_->name);
        skill.shake(IceSky::TITLE_SHAKE);
    });
    skill.after(IceSky::EXPLOSION_PLAY_TIME, [&skill, drop] {
        drop(2, {}, IceSky::EXPLOSION_EFFECT_SCALE);
        skill.shake(IceSky::EXPLOSION_SHAKE);
    });
    skill.after(IceSky::ICE_PITON_SHOW_TIME, [drop] {
        // A random distance to either side of the middle: a length of 800 gives about -400 to 400.
        // The places count from the skill's node at the caster, not from the middle of the screen.
        auto within = [](float length) { return float(dice().between(0, int(length))) - length / 2; };
        for (int i = 0; i < IceSky::ICE_PITON_NUM; ++i)
            drop(3, {within(stage().width()), within(stage().height())}, IceSky::ICE_PITON_SCALE);
    });
    for (const IceSky::BigIceFall& fall : IceSky::BIG_ICE_FALLS) {
        // fall is captured by reference, which works because the table is a constant that outlives
        // the callbacks. A local table would be gone by then.
        skill.after(fall.time, [&skill, &fall, drop] {
            for (int i = 0; i < IceSky::BIG_ICE_NUM; ++i) drop(4, fall.places[i], IceSky::BIG_ICE_SCALE_LIST[i]);
            skill.shake(fall.shake);
        });
    }
    // Holds the skill until the ice has had its time, since whatever is still playing when the
    // last part ends is cleared with it.
    skill.after(IceSky::END_TIME, {});
}

// ---- 8: a pet's light flies at its target, and past it
void SkillRecipes::shot(Skill& skill) {
    constexpr float flyTime = 0.5f, length = 600;
    const Role* target = skill.target();
    // Without a target no part is added, and the skill ends in the next frame.
    if (!target) return;
    float launch = 0.4f * skill.bodyHeight();
    Vec2 from = skill.feet() + Vec2{0, launch};
    Vec2 to = target->getPosition() + Vec2{0, 0.4f * target->getLocalBoundingBox().height};
    skill.place();
    SkillLight& ball = skill.light(1, addHolder(skill, {0, launch}, point2PointAngle(from, to)));
    ball.loop();
    // The light covers 600 in 0.5 s whatever the distance: it passes a target at 400 after about
    // 0.33 s and stops short of one at 700.
    ball.getNode()->runAction(engine::moveTo(flyTime, {0, length}));
    skill.after(flyTime, {});
}

// ---- 9: a magic weapon's beams, from target to target or all from the weapon
void SkillRecipes::chain(Skill& skill) {
    constexpr float seconds = 1.2f;
    auto* owner = dynamic_cast<Hero*>(skill.logic_.master.get());
    const ExtKung* weapon = owner ? owner->getExtKung() : nullptr;
    // There is no place() in this recipe. The front node stays at the origin of its layer, so
    // positions of actors can be used for the lights as they are. A caster who is not a Hero, or
    // has no weapon, sends the beams from his own body.
    Vec2 from = weapon ? weapon->getPosition() : skill.feet() + Vec2{0, skill.logic_.master->getHurtPosition()};
    // Decided once for each use: in about half of them the beams hop from target to target, in the
    // others each one starts at the weapon.
    bool hops = dice().between(1, 2) == 1;
    for (const Role* target : skill.logic_.targets) {
        Vec2 to = target->getPosition() + Vec2{0, target->getHurtPosition()};
        SkillLight& beam = skill.light(1, skill, (from + to) / 2);
        beam.effect().setOffset({});
        beam.getNode()->setRotation(point2PointAngle(from, to));
        // The beam lies in the middle between both ends and is stretched to reach them: a distance
        // of 300 and a painted height of 200 give a scale of 1.5. That height is known only after
        // loading, hence the callback.
        beam.effect().addLoadedCallback([&beam, length = (to - from).length()] {
            float painted = beam.effect().getBoundingBox().value_or(Rect{}).height;
            if (painted > 0) beam.getNode()->setScaleY(length / painted);
        });
        beam.loop();
        skill.light(2, skill, to).loop();
        if (hops) from = to;
    }
    // Beams and hits loop, so this timer ends them. With no targets there is nothing to wait for.
    if (!skill.logic_.targets.empty()) skill.after(seconds, {});
}

// ---- 10: a light in front of the caster
void SkillRecipes::ahead(Skill& skill) {
    skill.place();
    engine::Node& turn = addHolder(skill, {0, skill.bodyHeight() / 2}, skill.facingAngle());
    skill.light(1, turn, {0, 360}).playOnce(skill.partEndCallback());
}

// ---- 11: a narrow fan of eight lights, and a large one in the middle
void SkillRecipes::narrowFan(Skill& skill) {
    constexpr int rays = 8;
    constexpr float spread = 70;
    constexpr Vec2 place{0, 250};
    skill.place();
    engine::Node& turn = addHolder(skill, {0, skill.bodyHeight() / 2}, skill.facingAngle());
    for (int i = 0; i < rays; ++i) {
        // Eight rays over 70 degrees are 10 apart, from -35 to 35. None of them points to 0, where
        // the large light goes.
        engine::Node& ray = addHolder(turn, {}, spread / (rays - 1) * float(i) - spread / 2);
        skill.light(1, ray, place).playOnce(skill.partEndCallback());
    }
    skill.light(2, turn, place).playOnce(skill.partEndCallback());
    skill.shake(SkillConsts::SKILL_3_SHAKE);
}

// ---- 12: like 1, and the screen shakes
void SkillRecipes::furrow(Skill& skill) {
    constexpr Vec2 place{0, 230};
    float angle = skill.aimAngle();
    skill.place();
    skill.light(1, addHolder(skill, {0, skill.bodyHeight() / 2}, angle), place).playOnce(skill.partEndCallback());
    skill.light(2, addHolder(*skill.back_, {}, angle), place).playOnce(skill.partEndCallback());
    skill.shake(SkillConsts::SKILL_3_SHAKE);
}

// ---- 13: a ring of fire around a large flame
void SkillRecipes::ring(Skill& skill) {
    constexpr int tongues = 8;
    float angle = skill.aimAngle();
    // The tongues are behind the actors and the flame is in front of them. Both nodes are raised
    // equally, so the flame is in the centre of the ring.
    skill.place(skill.standHeight());
    for (int i = 0; i < tongues; ++i) {
        engine::Node& spoke = addHolder(*skill.back_, {}, angle + 360.0f / tongues * float(i));
        skill.light(1, spoke, {0, SkillConsts::MALE_SKILL4_NEW_DEFINE::INNER_OFFSET_Y})
            .playOnce(skill.partEndCallback());
    }
    skill.light(2, skill).playOnce(skill.partEndCallback());
    skill.shake(SkillConsts::SKILL_4_SHAKE);
}

// ---- 14: a light on the target
void SkillRecipes::onTarget(Skill& skill) {
    const Role* target = skill.target();
    if (!target) return;
    // Replaces place(): the front node itself goes to the target's body. The position is read
    // once, so the light does not follow a target that moves on.
    skill.setPosition(target->getPosition() + Vec2{0, target->getHurtPosition()});
    skill.light(1, addHolder(skill, {}, skill.facingAngle())).playOnce(skill.partEndCallback());
    skill.shake(SkillConsts::SKILL_3_SHAKE);
}

// ---- 15: four lights in a line, one after the other
void SkillRecipes::line(Skill& skill) {
    // Distance and delay of each light: every 130 further on, the next starts 0.14 s later.
    constexpr std::pair<float, float> lights[] = {{150, 0}, {280, 0.14f}, {410, 0.28f}, {540, 0.42f}};
    float angle = skill.aimAngle();
    skill.place();
    engine::Node& way = addHolder(*skill.back_, {}, angle);
    for (auto [distance, delay] : lights) {
        SkillLight& one = skill.light(1, way, {0, distance});
        // Cancels the turn of the line, so the lights stand upright at any aim.
        one.getNode()->setRotation(-angle);
        skill.after(delay, [&skill, &one] { one.playOnce(skill.partEndCallback()); });
    }
    skill.shake(SkillConsts::SKILL_3_SHAKE);
}

// ---- 16: a warning on the ground, then an explosion
void SkillRecipes::trap(Skill& skill) {
    // Both lights are on the ground, so only the back node is moved. Without a chosen place the
    // trap lies at the caster's feet.
    skill.back_->setPosition(skill.logic_.aim.value_or(skill.feet()));
    SkillLight &warning = skill.light(1, *skill.back_), &burst = skill.light(2, *skill.back_);
    warning.loop();
    // The warning loops until this moment, then makes way for the explosion, whose end callback is
    // taken before the timer's own part ends.
    skill.after(SkillEffectUtil::secondsToBurst(*skill.row_), [&skill, &warning, &burst] {
        warning.stop();
        burst.playOnce(skill.partEndCallback());
    });
}

// ---- 19: a light is thrown at the target
void SkillRecipes::thrown(Skill& skill) {
    constexpr float flyTime = 0.6f, length = 600;
    const Role* target = skill.target();
    if (!target && !skill.logic_.targets.empty()) target = skill.logic_.targets.front();
    // A target on the caster's own position gives a way of length 0, by which the flight below
    // could not be divided.
    if (!target || target->getPosition() == skill.feet()) return;
    Vec2 way = target->getPosition() - skill.feet();
    skill.place();
    SkillLight& thrown = skill.light(1, skill);
    thrown.loop();
    // Stretches the way to 600, whatever the distance: (300, 400) has length 500 and becomes (360,
    // 480). The light moves in the node's own axes and is not turned towards the target.
    thrown.getNode()->runAction(engine::moveTo(flyTime, way * (length / way.length())));
    skill.after(flyTime, {});
}

// ---- 20: a light on the caster's owner, which replaces the previous one
void SkillRecipes::onOwner(Skill& skill) {
    static constexpr const char* name = "effect_skill20";
    Role* owner = skill.logic_.master->getMaster();
    // A caster without a master carries the light himself.
    if (!owner) owner = skill.logic_.master.get();
    // Has to come before the new effect is added and named, or that one would be cleared as well.
    owner->eachNode([](engine::Node& node) {
        if (node.getName() == name) node.clear();
    });
    int front = RenderObjectConsts::ZOrders::Effect;
    // Belongs to the owner's node and is not counted as a part, so it goes on playing after the
    // skill has ended.
    auto effect = EffectAnimationRo::playOnce(skill.effectId(1), *owner, {0, owner->getStandHeight()}, front);
    effect->getNode()->setName(name);
}

// ---- 21, 22: shots at all targets, or at one

void SkillRecipes::volley(Skill& skill) {
    for (const Role* target : skill.logic_.targets) shoot(skill, *target, 0.6f);
}

void SkillRecipes::arrow(Skill& skill) {
    if (skill.target()) shoot(skill, *skill.target(), 0.4f);
}

// Like the chain, this relies on the front node being at the origin of its layer: hand and to are
// positions among the actors. Calling place() first would shift them by the caster's position.
void SkillRecipes::shoot(Skill& skill, const Role& target, float launchHeight) {
    constexpr float flyTime = 0.12f, shortOfTarget = 150;
    Vec2 from = skill.feet() + Vec2{0, skill.bodyHeight() / 2};
    Vec2 to = target.getPosition() + Vec2{0, target.getHurtPosition()};
    Vec2 hand = skill.feet() + Vec2{0, skill.standHeight() + launchHeight * skill.bodyHeight()};
    SkillLight& flying = skill.light(1, addHolder(skill, hand, point2PointAngle(from, to)));
    SkillLight& hit = skill.light(2, skill, to);
    flying.loop();
    // The flight ends 150 before the target: at a distance of 500 it covers 350. For a target
    // closer than 150 the limit of 0 keeps the light at the hand instead of sending it backwards.
    flying.getNode()->runAction(engine::moveTo(flyTime, {0, std::max(0.0f, (to - from).length() - shortOfTarget)}));
    // The hit stays where the target was at launch. It starts when the flying light stops, and
    // takes its end callback in time to keep the skill alive.
    skill.after(flyTime, [&skill, &flying, &hit] {
        flying.stop();
        hit.playOnce(skill.partEndCallback());
    });
}

}
