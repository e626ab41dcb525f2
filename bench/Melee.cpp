/*
 * Fills a village square with players and monsters and keeps them busy, by queueing the packets
 * that a server would send. An actor is known by its index: players come first, monsters follow,
 * and the index gives the id, the looks and the turn to act. The constructor must run before the
 * other methods, since it makes the actors appear and lets the client settle. After that, each
 * call of fight() queues the actions for one frame, which the world's next frame delivers.
 */
#include "bench/Melee.h"

#include "protocol/BattleProtocol.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"

static constexpr int village = 101;
static constexpr Vec2 square{1515, 900};
static constexpr int framesBetweenActions = 60, framesBetweenDamageNumbers = 6;
static constexpr int walkingSpeed = 200, fullLife = 100000;

static ActorId idOf(int who) { return ActorId(900000 + who); }

// A roll of 0 makes a critical hit, and 1 to 3 a normal one. The damage is only a number to show:
// the life left is given separately and isn't computed from it.
static SkillResult woundOf(ActorId victim, std::int64_t lifeLeft) {
    auto type = dice().between(0, 3) ? BattleDefine::BATTLE_HURT_TYPE_NORMAL : BattleDefine::BATTLE_HURT_TYPE_CRIT;
    return {.targetId = victim, .hp = lifeLeft, .hurtList = {{type, dice().between(100, 9999)}}};
}

static SeenActor actorAt(Vec2 at) {
    return {.posX = int(at.x), .posY = int(at.y), .speed = walkingSpeed, .hp = fullLife, .maxHp = fullLife};
}

// Remainders of the index mix the equipment, so a crowd has many combinations but is the same in
// each run. Index 7 is a man with dress 21010002, wings 10004 and arms 10002. Odd indexes must
// stay men, because attack() picks the skills by the same rule.
static SeenPlayer playerAt(Vec2 at, int who, bool hasPet) {
    bool isMan = who % 2;
    return {.playerId = PlayerId(idOf(who)),
            .playerName = "侠客" + std::to_string(who),
            .actor = actorAt(at),
            .level = 50,
            .sex = isMan,
            .isRide = who % 3 ? BattleDefine::ROLE_RIDE_STATE_DOWN : BattleDefine::ROLE_RIDE_STATE_STAND,
            .dressId = (isMan ? 21010001 : 21010010) + who % 3,
            .ride = 10001 + who % 3,
            .wing = 10001 + who % 4,
            .arms = 10001 + who % 3,
            .extKung = hasPet ? 10001 + who % 5 : 0,
            .petArmour = hasPet ? 10001 + who % 2 : 0,
            .guildId = GuildId(1),
            .guildName = "流云山庄",
            .guildPosition = 1 + who % 5};
}

// Needs at least one monster, or the range would end below its start.
int Melee::someMonster() const { return dice().between(players_, fighters_ - 1); }

Melee::Melee(BenchWorld& world, int players, int monsters)
    : world_(world), players_(players), fighters_(players + monsters) {
    world.goTo(village, square);
    world.settle(1);
    DrawLimits& limits = drawLimits();
    // Far above the 160 fighters of the default crowd, so these limits hide nobody.
    limits.MAX_PLAYER_NUM = limits.MAX_PET_NUM = limits.MAX_EXTKUNG_NUM = limits.MAX_SKILL_EFFECT_NUM = 1000;

    // The second half of the players has pets: indexes 40 to 79 of 80.
    for (int who = 0; who < players_; ++who)
        world.tell(SC_MAP_SEEPLAYER{playerAt(somewhere(), who, who >= players_ / 2)});
    for (int who = players_; who < fighters_; ++who)
        world.tell(SC_MAP_SEEMONSTER{{.monId = idOf(who), .monTid = 1001 + who % 6, .actor = actorAt(somewhere())}});
    // attack() and actorsDrawn() look the actors up and dereference them, so the packets must have
    // been handled before either is called.
    world.settle(1);
}

// A random point on the screen. The screen's middle is above the main player.
Vec2 Melee::somewhere() const {
    // This gives x from 955 to 2075 and y from 710 to 1240.
    return square + Vec2{float(dice().between(-560, 560)), float(dice().between(-190, 340))};
}

void Melee::fight() {
    // Spreads the actions over the second: with 160 fighters, frame 0 serves 0, 60 and 120, and
    // frame 59 serves 59 and 119.
    for (int who = frame_ % framesBetweenActions; who < fighters_; who += framesBetweenActions) {
        // Each fighter switches between walking and attacking from one second to the next, and
        // neighbouring indexes do the opposite. Fighter 0 walks in frame 0 and attacks in frame
        // 60.
        if ((frame_ / framesBetweenActions + who) % 2) attack(who);
        else walk(who, {MapPoint::of(somewhere())});
    }
    if (frame_ % framesBetweenDamageNumbers == 0) tradeHitsWithMainPlayer();
    ++frame_;
}

void Melee::walkFor(double seconds) {
    for (int who = 0; who < fighters_; ++who) {
        std::vector<MapPoint> path{MapPoint::of(somewhere())};
        // Adds random points until the legs are long enough: 10 seconds need 2000 units at a speed
        // of 200. The last leg may overshoot, and the way from the actor to the first point isn't
        // counted.
        for (float length = 0; length < seconds * walkingSpeed;) {
            Vec2 next = somewhere();
            length += (next - path.back().point()).length();
            path.push_back(MapPoint::of(next));
        }
        walk(who, path);
    }
}

void Melee::walk(int who, std::vector<MapPoint> path) {
    if (who < players_) world_.tell(SC_MAP_PLAYERMOVE{.playerId = PlayerId(idOf(who)), .path = path});
    else world_.tell(SC_MAP_MONSTERMOVE{{.monId = idOf(who), .path = path}});
}

// Players use the four skills of their sex on monsters, and monsters attack players.
void Melee::attack(int who) {
    bool isPlayer = who < players_;
    // Men use skills 1 to 4 and women 6 to 9. Monsters have only skill 1.
    SC_BATTLE_SEESKILL hit{.attackerId = idOf(who), .skillId = isPlayer ? (who % 2 ? 1 : 6) + dice().between(0, 3) : 1};
    for (int i = 0; i < 2; ++i) {
        // Both victims are drawn independently, so one actor may be hit twice.
        ActorId victim = idOf(isPlayer ? someMonster() : dice().between(0, players_ - 1));
        hit.results.push_back(woundOf(victim, dice().between(1, fullLife)));
    }
    hit.targetId = hit.results.front().targetId;
    MapPoint aim = MapPoint::of(sceneModel().getActor(hit.targetId)->getPosition());
    hit.aimX = aim.posX;
    hit.aimY = aim.posY;
    world_.tell(hit);
}

// Only damage by and to the main player shows as numbers: sixty per second.
void Melee::tradeHitsWithMainPlayer() {
    const ActorVo& hero = *sceneModel().getMainPlayer();
    SC_BATTLE_SEESKILL dealt{.attackerId = hero.getObjId(), .skillId = 1};
    for (int hit = 0; hit < 5; ++hit) dealt.results.push_back(woundOf(idOf(someMonster()), fullLife / 2));
    world_.tell(dealt);
    // The hero's present life is sent as the life left, so a long run of hits doesn't use it up.
    world_.tell(SC_BATTLE_SEESKILL{
        .attackerId = idOf(someMonster()), .skillId = 1, .results = {woundOf(hero.getObjId(), hero.getHp())}});
}

int Melee::actorsDrawn() const {
    int count = 0;
    if (!sceneView()) return count;  // the client is still in the previous scene
    for (int who = 0; who < fighters_; ++who) {
        // Pets count as actors of their own, so the default crowd reaches 160 + 40 = 200 when
        // everything is drawn.
        count += sceneView()->getActor(idOf(who))->getRo() != nullptr;
        count += who < players_ && sceneView()->getPlayer(idOf(who))->getPetSo();
    }
    return count;
}
