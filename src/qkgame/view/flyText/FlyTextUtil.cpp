/*
 * Turns battle results into numbers for one shared FlyTexts. The three functions for skills differ
 * only in the source and the table of shares, and meet in addSkillNumbers(). Numbers just wait in
 * a queue until update() runs with a scene on show, while a buff's name goes to the scene's layer
 * at once.
 */
#include "qkgame/view/flyText/FlyTextUtil.h"

#include "core/Kept.h"
#include "qkgame/view/flyText/FlyTexts.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"
#include "qkgame/view/skill/SkillEffectUtil.h"

namespace FlyTextUtil {

namespace {

// A hit's number may be split into several.
struct Share {
    // The percentages of one table add up to 100.
    int percent;
    float pause;
};
constexpr Share afterTheSwing[] = {{100, 0.2f}}, atOnce[] = {{100, 0}},
                inThreeBites[] = {{30, 0}, {30, 0.2f}, {40, 0.4f}};

FlyTexts& flyTexts() { return kept<FlyTexts>(); }

Vec2 middleOf(const ActorSo& actor) { return actor.getPosition() + Vec2{0, actor.getLocalBoundingBox().height / 2}; }
Vec2 middleOnMount(const ActorSo& actor) { return middleOf(actor) + Vec2{0, actor.getMountStandHeight()}; }

// That percentage of `value`, rounded up.
std::int64_t partOf(std::int64_t value, int percent) {
    // Hundreds and the rest are multiplied apart, so a large value doesn't overflow on the way. 30
    // percent of 101 is 1 * 30 + (1 * 30 + 99) / 100 = 31. As each part is rounded up, the parts
    // of a hit may add up to a little more than the hit.
    return value / 100 * percent + (value % 100 * percent + 99) / 100;
}

void addSkillNumbers(FlySource kind, std::span<const Share> shares, ActorId attackerId, Vec2 from,
                     const std::vector<SkillResult>& targets) {
    // The mask only stops new numbers; those that wait or fly already go on.
    if (flyTexts().masked) return;
    // The attacker may be out of sight. His hits on the main player are shown all the same.
    const ActorSo* attacker = SkillEffectUtil::findActor(attackerId);
    bool byMainPlayer = attacker && attacker->isMainPlayerType();
    for (const SkillResult& result : targets) {
        const ActorSo* target = SkillEffectUtil::findActor(result.targetId);
        if (!target) continue;
        bool onMainPlayer = target->isMainPlayerType();
        // Companions' hits on a boss are marked as faint.
        bool isFaint = target->isBossType() && (kind == FlySource::Pet || kind == FlySource::Fabao);
        if (!byMainPlayer && !onMainPlayer) continue;
        for (const Hurt& hurt : result.hurtList) {
            for (const Share& share : shares) {
                // A whole share keeps the value as it is, since the rounding in partOf() would
                // turn -305 into -304.
                Hurt part{hurt.hurtType, share.percent == 100 ? hurt.hurtValue : partOf(hurt.hurtValue, share.percent)};
                // Only the main player's numbers are raised by the height of his mount.
                Vec2 at = onMainPlayer ? middleOnMount(*target) : middleOf(*target);
                flyTexts().add({part, kind, onMainPlayer, at, from, share.pause, isFaint});
            }
        }
    }
}

}

void createPlayerFlyText(ActorId attacker, Vec2 from, const std::vector<SkillResult>& targets) {
    addSkillNumbers(FlySource::Player, afterTheSwing, attacker, from, targets);
}

void createPetFlyText(ActorId owner, Vec2 from, const std::vector<SkillResult>& targets) {
    addSkillNumbers(FlySource::Pet, inThreeBites, owner, from, targets);
}

void createFabaoFlyText(ActorId owner, Vec2 from, const std::vector<SkillResult>& targets) {
    addSkillNumbers(FlySource::Fabao, atOnce, owner, from, targets);
}

void createNotSkillFlyText(ActorId actorId, const std::vector<Hurt>& hurts) {
    const ActorSo* actor = SkillEffectUtil::findActor(actorId);
    if (!actor || flyTexts().masked) return;
    for (const Hurt& hurt : hurts) {
        // Here the fight of any actor in sight counts, not just the main player's;
        // FlyNumber::text() decides later what shows.
        flyTexts().add({hurt, FlySource::NotSkill, actor->isMainPlayerType(), middleOnMount(*actor)});
    }
}

void createBuffFlyText(int buffId, Vec2 actorPosition) {
    std::optional<std::string> text = buffFlyText(buffId);
    // Names pass by the queue and the mask, but need a scene to fly in.
    if (text && sceneView()) flyTexts().showName(*text, FlyTrack::ofBuff(actorPosition), sceneView()->textFlyLayer());
}

void setMask(bool masked) { flyTexts().masked = masked; }
bool isMasked() { return flyTexts().masked; }

void update(float seconds) {
    // Without a scene time stands still for the numbers, and the queue is kept.
    if (sceneView()) flyTexts().update(seconds, sceneView()->textFlyLayer());
}

void clear() { flyTexts().clear(); }

}
