/*
 * Turns hits into labels that fly off, fade and go back to the node pool. A hit waits in the queue
 * of the role that took it, and on alternate calls onFrame() takes the newest number from each
 * queue, starts its label and drops the queues that are then empty. Numbers on the main player
 * become children of that role and follow it, while the others are added to the given layer.
 * doArenaHurtEffect() needs no manager: it starts the label at once.
 */
#include "qkgame/earlier/actors/HurtManager.h"

#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/ui/Label.h"
#include "core/utils/Math.h"
#include "platform/engine/Action.h"
#include "qkgame/earlier/actors/Role.h"
#include "qkgame/view/flyText/FlyTextUtil.h"
#include "qkgame/view/flyText/FlyTexts.h"
#include "qkgame/view/scene/util/NodePool.h"

using namespace BattleDefine;

namespace earlier {

static constexpr std::size_t maxQueues = 8, maxQueueLength = 5;
static constexpr int faintOpacity = 10;

// Healing has its own characters: a plus sign, then one letter per digit, so 305 becomes "ZSPU". A
// minus sign is dropped, so -305 gives the same text.
std::string HurtNumber::text() const {
    constexpr const char* healing = "PQRSTUVWXY";
    constexpr char plus = 'Z', parryWord = '[';
    if (type == BATTLE_HURT_TYPE_CURE) {
        std::string text(1, plus);
        for (char digit : std::to_string(value)) text += digit == '-' ? "" : std::string(1, healing[digit - '0']);
        return text;
    }
    FlyNumber known{.hurt = {type, value}, .kind = FlySource(kind), .onMainPlayer = onMainPlayer};
    // A type for which FlyNumber has no text is written like normal damage, or in plain digits if
    // that has none either. A parry that gets here keeps its parry character in front of the
    // number.
    if (auto text = known.text()) return *text;
    known.hurt.hurtType = BATTLE_HURT_TYPE_NORMAL;
    std::string plain = known.text().value_or(std::to_string(value));
    return type == BATTLE_HURT_TYPE_PARRY ? parryWord + plain : plain;
}

static Ref<Label> write(const HurtNumber& number, Vec2 at) {
    Ref<Label> label = NodePool::allocLabel();
    label->setFontName("battleFight");
    label->setString(number.text());
    // The anchor is the middle of the lower edge. findPlace() builds its boxes from the same
    // point, so the two must change together.
    label->setAnchorPoint(0.5f, 0);
    label->setPosition(at);
    return label;
}

// The label is captured by reference and not kept alive, so this belongs at the end of a sequence
// that the label itself runs.
static Ref<engine::Action> putAway(Label& label) {
    return engine::call([&label] { NodePool::free(&label); });
}

// Gives a random offset that continues the direction of the blow. A pet's blow towards the lower
// left gives x = -100 and y between -136 and -76. Straight up or down, x only sways by up to 25,
// and a blow to the left goes to the upper left.
static Vec2 awayFrom(Vec2 attacker, Vec2 target, AttackerType kind) {
    auto dx = float(kind == BATTLE_ATTCKER_TYPE_PET ? 100 : dice().between(130, 230)),
         dy = float(dice().between(76, 136));
    auto sway = float(dice().between(-25, 25));
    switch (Math::getDirectionByPoint(attacker, target)) {
    case DIRECTION_UP: return {sway, dy};
    case DIRECTION_DOWN: return {sway, -dy};
    case DIRECTION_RIGHT_DOWN: return {dx, -dy};
    case DIRECTION_LEFT_DOWN: return {-dx, -dy};
    case DIRECTION_LEFT:
    case DIRECTION_LEFT_UP: return {-dx, dy};
    default: return {dx, dy};
    }
}

// Two numbers at the same place would look like a third one.
Vec2 HurtManager::TakenPlaces::findPlace(const Label& number, Call<Vec2()> somewhere) {
    constexpr int tries = 8, steps = 12;
    constexpr double secondsToFade = 0.7;
    double now = timers().now();
    // Expired places go first, so the list holds only numbers of the last moments and old ones
    // don't block a place.
    std::erase_if(taken_, [now](const Taken& other) { return other.until < now; });
    Size size = number.getContentSize();
    auto boxAt = [size](Vec2 at) { return Rect{at.x - size.width / 2, at.y, size.width, size.height}; };
    auto isFree = [&](Vec2 at) {
        return std::ranges::none_of(taken_,
                                    [&](const Taken& other) { return !other.box.intersection(boxAt(at)).empty(); });
    };
    Vec2 at = somewhere();
    // Up to eight places are drawn, counting the first. This only helps if the callback gives a
    // different place each time.
    for (int i = 1; i < tries && !isFree(at); ++i) at = somewhere();
    // If all of them are taken, the last one moves up by half a label's height at a time: with a
    // height of 20, by 10 up to 120 in all. After that the place is used even if it overlaps.
    for (int i = 0; i < steps && !isFree(at); ++i) at.y += size.height / 2;
    taken_.push_back({boxAt(at), now + secondsToFade});
    return at;
}

static void flyOff(const HurtNumber& number, Vec2 attacker, Vec2 at, engine::Node& layer,
                   HurtManager::TakenPlaces& takenPlaces) {
    using namespace engine;
    constexpr float rise = 50;
    Ref<Label> label = write(number, at);
    // findPlace() works with places in the layer, so the start is subtracted again to get the
    // offset. Its sign decides the drift: a number that had to be moved above its start drifts up,
    // even if the blow went down.
    Vec2 away = takenPlaces.findPlace(*label, [&] { return at + awayFrom(attacker, at, number.kind); }) - at;
    Vec2 drift{0, away.y < 0 ? -rise : rise};
    label->runAction(sequence(moveTo(0.2f, at + away), delay(0.2f), moveTo(0.5f, at + away + drift),
                              fadeTo(0.5f, faintOpacity), putAway(*label)));
    layer.addNode(label, numbersZ);
}

// Places here are relative to the player, because the label becomes its child. They can't be
// compared with places in the layer, which is why the manager keeps a second TakenPlaces for them.
static void riseFrom(Role& player, const HurtNumber& number, HurtManager::TakenPlaces& takenPlaces) {
    using namespace engine;
    constexpr float rise = 50;
    Vec2 at{0, player.getStandHeight() + SELF_HURT_HEIGHT};
    Ref<Label> label = write(number, at);
    Vec2 to = takenPlaces.findPlace(*label, [at] { return at + Vec2{float(dice().between(-10, 10)), rise}; });
    label->setScale(0);
    label->runAction(sequence(together(eased(Ease::sineIn, moveTo(0.2f, to)), scaleTo(0.2f, 1)), delay(0.2f),
                              together(moveBy(0.5f, {0, rise}), fadeTo(0.5f, faintOpacity)), putAway(*label)));
    player.addNode(label, MAP_ZORDER_MAX);
}

void doArenaHurtEffect(Role& target, Vec2 attacker, AttackerType kind, BattleHurtType type, std::int64_t value,
                       engine::Node& layer) {
    // A new, empty list means that the first place drawn is accepted, so numbers of separate calls
    // may overlap.
    HurtManager::TakenPlaces alone;
    flyOff({kind, type, value, target.isMainPlayerType()}, attacker, target.getPosition(), layer, alone);
    if (kind == BATTLE_ATTCKER_TYPE_ROLE) target.playHitEffect();
}

static bool leavesSpark(int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    // A skill id without a row counts as one that leaves a spark.
    return !skill || (skill->cost_type != WARSKILL_COST_TYPE_NQ && skill->effect_type != SKILL_EFFECTTYPE_FIGURE);
}

HurtManager::Queue* HurtManager::findOrAddQueue(Role& role, std::size_t max) {
    for (Queue& queue : queues_) {
        if (queue.role.get() == &role) return &queue;
    }
    // The pointer is valid only until the next queue is added or erased, because the vector may
    // move its elements.
    return queues_.size() < max ? &queues_.emplace_back(Queue{&role, {}}) : nullptr;
}

void HurtManager::add(Queue& queue, const Waiting& waiting) {
    if (FlyTextUtil::isMasked()) return;
    // A full queue loses its oldest number. If 1 to 6 arrive between two showings, 1 is dropped
    // and 6 is shown first.
    if (queue.waiting.size() == maxQueueLength) queue.waiting.pop_front();
    queue.waiting.push_back(waiting);
}

void HurtManager::doEnemyHurtEffect(Role& target, Vec2 attacker, const HurtNumber& number, int skillId) {
    if (target.isMonsterType()) target.hurtShader();
    if (Queue* queue = findOrAddQueue(target, maxQueues))
        add(*queue, {number, attacker, target.getPosition() + Vec2{0, target.getHurtPosition()}});
    if (number.kind == BATTLE_ATTCKER_TYPE_ROLE && leavesSpark(skillId)) target.playHitEffect();
}

void HurtManager::doSelfHurtEffect(Role& player, const HurtNumber& number) {
    // The extra slot gives the player a queue even when others have filled the usual eight. The
    // points stay empty because riseFrom() takes its place from the player.
    if (Queue* queue = findOrAddQueue(player, maxQueues + 1)) add(*queue, {number, {}, {}});
}

void HurtManager::onFrame(engine::Node& frontLayer) {
    isOddFrame_ = !isOddFrame_;
    if (isOddFrame_) return;
    for (Queue& queue : queues_) {
        if (queue.waiting.empty()) continue;
        Waiting newest = queue.waiting.back();
        queue.waiting.pop_back();
        if (!queue.role || !queue.role->isMainPlayerType())
            flyOff(newest.number, newest.attacker, newest.at, frontLayer, takenPlaces_);
        else riseFrom(*queue.role.get(), newest.number, takenPlacesOverPlayer_);
    }
    // Dropping empty queues frees their slots for other roles, and also removes those whose role
    // no longer exists once their numbers are shown.
    std::erase_if(queues_, [](const Queue& queue) { return queue.waiting.empty(); });
}

}
