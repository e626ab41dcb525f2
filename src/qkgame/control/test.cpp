/*
 * Feeds packets and events to a bare newer world and checks what the controllers make of them: the
 * current map, the selected target, the packets sent, the messages said and whether auto-fight
 * runs. Tests set up their case by changing rows of the config tables and the player's data in
 * place. What was logged or sent is handed over once and then forgotten, so a test may fetch it
 * early just to drop it. Two tests at the end send faulty and random packets, after which the
 * player must still be able to walk.
 */
#include "config/SkillRow.h"
#include "core/SystemEvents.h"
#include "core/utils/Lang.h"
#include "core/utils/Math.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/settings/Settings.h"
#include "protocol/SystemProtocol.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/control/TargetController.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "tests/BareWorld.h"
#include "tests/PacketGenerator.h"

using namespace BattleDefine;
using namespace SceneController;

namespace {

struct SceneControl : testing::Test {
    // Built before `game`, which starts in the world chosen here.
    InNewerWorld setting;
    template <class E> void logEvent(const char* word) {
        // The words end up in one string, each with a space after it, so a single comparison
        // checks both the events and their order.
        eventBus().listen<E>(scope, [this, word](const E&) { log += std::string(word) + " "; });
    }
    std::string heard() { return std::exchange(log, {}); }
    // Changes the type of the map the player is on. No map is loaded, so the actors stay.
    void makeMap(MapType type) { editRow(conf::scene().at(game.village)).maptype = type; }
    bool mayAttack(ActorId id) { return TargetController::checkIsTargetCanAttack(*getActorSo(id)); }

    // Tells whether the player still obeys, whatever a test has done to him before.
    bool canWalk() {
        // Lets a movement under way come to its end, so that it isn't taken for the walk.
        game.run(3);
        Vec2 from = game.position();
        // One way may be blocked where the player happens to stand, so four are tried.
        for (Vec2 way : {Vec2{90, 0}, {-90, 0}, {0, 90}, {0, -90}}) {
            mainPlayerMoveTo({}, from + way);
            game.run(1);
            // Less than half of the 90 pixels will do, as an obstacle may cut the walk short.
            if (Math::distance(from, game.position()) > 40) return true;
        }
        return false;
    }

    BareWorld game;
    // The live data of the player: what a test writes here counts at the next check, without a
    // packet.
    PlayerData& me = master().attributes();
    std::string log;
    // Declared after `log`, so it is destroyed before it, and no listener writes to a string that
    // is gone.
    Scope scope;
};

}

// ---- from map to map

TEST_F(SceneControl, AChangeOfMapSendsItsEventsInOrderAndRemovesTheOldActors) {
    logEvent<Event::MapChangeBegin>("begin");
    logEvent<Event::MapChangeEnd>("end");
    eventBus().listen<Event::MapChange>(scope, [&](const Event::MapChange& change) {
        log += std::to_string(change.oldMapId) + ">" + std::to_string(change.mapId);
        // When this event comes, the new map must have been entered with exactly one packet and
        // its NPC must be there. Otherwise the log says "early".
        log += game.sent<CS_MAP_ENTER>().size() == 1 && sceneModel().getNpc(8011) ? " built " : " early ";
    });
    ActorId hare = game.addMonster(1001, {60, 0});
    setMainPlayerTargetId(hare);
    // Drops the packet sent on entering the first map, which would make the count in the listener
    // 2.
    game.sent<CS_MAP_ENTER>();
    const SceneRow& mountain = conf::scene().at(102);
    game.receive(SC_MAP_LEAVE{102, int(mountain.safeposx), int(mountain.safeposy)});
    EXPECT_EQ(heard(), "begin 101>102 built end ");
    EXPECT_FALSE(getActorVo(hare));
    EXPECT_FALSE(getMainPlayerTarget());
    EXPECT_EQ(game.position(), (Vec2{mountain.safeposx, mountain.safeposy}));
}

TEST_F(SceneControl, AFlownChangeWaitsForTheFlightAndTheClouds) {
    auto flyTo = [&](int mapId) {
        // The mark must be set before the packet arrives, as it makes this change of map a flown
        // one.
        sceneModel().setNeedChangeMapFly();
        const SceneRow& map = conf::scene().at(mapId);
        game.receive(SC_MAP_LEAVE{mapId, int(map.safeposx), int(map.safeposy)});
    };
    flyTo(102);
    // A second change during the flight replaces the first: the player ends up on 103 and doesn't
    // see 102.
    flyTo(103);
    EXPECT_EQ(sceneModel().getCurSceneId(), 101);
    eventBus().dispatch(Event::ChangeMapCloudBegin{});
    // Even four seconds of clouds don't load the map. It takes the event that ends them, and then
    // the change comes at once, without another frame.
    game.run(4);
    EXPECT_EQ(sceneModel().getCurSceneId(), 101);
    eventBus().dispatch(Event::ChangeMapCloudFinish{});
    EXPECT_EQ(sceneModel().getCurSceneId(), 103);

    game.run(4);
    flyTo(102);
    game.attack(ActorId(1), actorId(game.self), 0);  // the player dies in the air, but the server has moved him
    game.run(0.2);
    EXPECT_EQ(sceneModel().getCurSceneId(), 102);

    game.receive(SC_PLAYER_RELIVE{int(game.position().x), int(game.position().y), 50});
    // A return to the login during a flight drops the scene. The end of the flight, reported
    // afterwards, must not load a map again.
    flyTo(101);
    eventBus().dispatch(Event::BackLogin{});
    eventBus().dispatch(Event::FlyMapUpComp{});
    EXPECT_FALSE(sceneModel().getSceneInfo());
}

TEST_F(SceneControl, ARefusedFlightShowsAMessageAndIsForgotten) {
    // Grants the one flight that the next step needs.
    game.receive(SC_PLAYER_UPDATE_ATTR{{{UPDATE_FLY_LEFT_COUNT, 1}}});
    ASSERT_TRUE(mainPlayerMoveTo(103, {1800, 1100}, {.fly = true}));
    EXPECT_EQ(game.sent<CS_MAP_FLYMAP>(),
              list(CS_MAP_FLYMAP{.flyType = FLY_MAP_TYPE_SHOSE, .mapId = 103, .x = 1800, .y = 1100}));
    game.receive(SC_MAP_FLYMAP{70820});
    EXPECT_EQ(game.said(), list(lang(70820)));
    game.receive(SC_MAP_LEAVE{103, 1800, 1200});  // the player leaves through an exit later
    game.run(1);
    // 1200 is the exit's place and 1100 was the flight's. So the refused flight has no say in this
    // change of map.
    EXPECT_EQ(game.position(), (Vec2{1800, 1200}));
}

// ---- enemies

TEST_F(SceneControl, TheMapAndTheAttackModeDecideWhichPlayersAreEnemies) {
    // The other player gets something for each rule to look at: a guild here, a camp and a union
    // below. His evil is exactly at the limit, which doesn't count as a red name yet.
    ActorId id =
        game.addPlayer({60, 0}, {.level = 30, .evil = RED_NAME_EVIL, .dressId = 21010001, .guildId = GuildId(5)});
    PlayerVo& other = *sceneModel().getPlayer(id);
    other.setCamp(11);
    other.setUnion(UNION_JUSTICE);
    game.run(0.1);
    // `sameSide` puts both players into the same guild, camp and union, or into different ones. In
    // guild mode on a common map, for example, guild 5 is spared and guild 6 is an enemy.
    struct {
        MapType map;
        PkMode mode;
        bool sameSide, isEnemy;
    } cases[] = {
        {MAP_TYPE_NORMAL, PK_MODE_PEACE, false, false},       {MAP_TYPE_NORMAL, PK_MODE_ALL, true, true},
        {MAP_TYPE_NORMAL, PK_MODE_GUILD, true, false},        {MAP_TYPE_NORMAL, PK_MODE_GUILD, false, true},
        {MAP_TYPE_NORMAL, PK_MODE_UNION, true, false},        {MAP_TYPE_BOSS, PK_MODE_UNION, false, true},
        {MAP_TYPE_NORMAL, PK_MODE_EVIL, false, false},        {MAP_TYPE_NORMAL, PkMode(77), false, false},
        {MAP_TYPE_CROSS_BOSS, PK_MODE_ALL, false, true},      {MAP_TYPE_SAFE, PK_MODE_ALL, false, false},
        {MAP_TYPE_DUPLICATE, PK_MODE_ALL, false, false},      {MAP_TYPE_CITY_BATTLE, PK_MODE_ALL, false, true},
        {MAP_TYPE_GUILD_WAR, PK_MODE_PEACE, false, true},     {MAP_TYPE_CROSS_MUL_PVP, PK_MODE_ALL, true, false},
        {MAP_TYPE_TERRITORY_WAR, PK_MODE_PEACE, false, true}, {MAP_UNION_BATTLE, PK_MODE_PEACE, false, true},
        {MAP_UNION_BATTLE, PK_MODE_ALL, true, false},         {MAP_UNION_BATTLE_EVIL, PK_MODE_ALL, false, false},
        {MAP_TYPE_SYN_1V1, PK_MODE_PEACE, true, true},        {MAP_TYPE_BUEL_HUASHAN, PK_MODE_PEACE, true, true}};
    for (auto [map, mode, sameSide, isEnemy] : cases) {
        makeMap(map);
        me.pkMode = mode;
        // The other player is in guild 5 and camp 11, so 6 and 12 make the two strangers.
        me.guildId = GuildId(sameSide ? 5 : 6);
        me.camp = sameSide ? 11 : 12;
        me.unionId = sameSide ? UNION_JUSTICE : UNION_EVIL;
        EXPECT_EQ(mayAttack(id), isEnemy) << "map type " << map << ", mode " << mode << ", same side " << sameSide;
    }

    makeMap(MAP_TYPE_NORMAL);
    me.pkMode = PK_MODE_EVIL;
    // One point above the limit makes him an enemy in this mode.
    other.setEvil(RED_NAME_EVIL + 1);
    EXPECT_TRUE(mayAttack(id));
    // At level 30 he could be attacked a moment ago. At 29 he can't, and a message says so.
    other.setLevel(29);
    EXPECT_FALSE(TargetController::mayAttackOrSay(*getActorSo(id)));
    EXPECT_EQ(game.said(), list(lang(17)));
}

TEST_F(SceneControl, PlayersCantBeAttackedInASafeAreaNorFromIt) {
    const SceneRow& map = conf::scene().at(game.village);
    const Vec2 square{map.safeposx, map.safeposy};
    me.pkMode = PK_MODE_ALL;
    // addPlayer() takes an offset from the start, so the subtraction puts this player right on the
    // square.
    ActorId outside = game.addPlayer({60, 0}), inside = game.addPlayer(square - game.start);
    game.run(0.1);
    EXPECT_EQ(list(mayAttack(outside), mayAttack(inside)), list(true, false));
    // The packet counts in map points, not in pixels.
    MapPoint at = MapPoint::of(square);
    game.receive(SC_MAP_RESETPLAYERPOS{at.posX, at.posY});
    game.run(0.1);
    ASSERT_TRUE(sceneModel().isSafeGrid(game.position()));
    // The one outside hasn't moved. He is out of bounds now because the main player himself stands
    // in the safe area.
    EXPECT_EQ(list(mayAttack(outside), mayAttack(inside)), list(false, false));
    TargetController::mayAttackOrSay(*getActorSo(outside));
    EXPECT_TRUE(game.hasSaid(20));
}

TEST_F(SceneControl, CampAndSexDecideWhichMonstersMayBeAttacked) {
    ActorId hare = game.addMonster(1001, {60, 0});
    makeMap(MAP_TYPE_GUILD_WAR);
    EXPECT_FALSE(mayAttack(hare));  // the player has no camp
    me.camp = 11;
    EXPECT_TRUE(mayAttack(hare));
    // With both in camp 11 the hare is a friend, though on this kind of map alone: on a common one
    // the camp doesn't matter.
    game.receive(SC_MAP_UPDATEATTR{hare, {{UPDATE_ATTRIB_CAMP, 11}}});
    EXPECT_FALSE(mayAttack(hare));
    makeMap(MAP_TYPE_NORMAL);
    EXPECT_TRUE(mayAttack(hare));
    // The row is read at each check, so the change also affects the hare that is already there.
    editRow(conf::monster().at(1001)).sex = SEX_WOMAN;
    EXPECT_FALSE(mayAttack(hare));
}

TEST_F(SceneControl, RobotsAreAttackedLikePlayers) {
    MonsterRow& row = editRow(conf::monster().at(1001));
    // The row is changed before the monster appears, so that it is created as a robot. Level 30 is
    // one at which players may be attacked too.
    row.lv = 30;
    row.type = MONSTER_TYPE_ROBOT;
    ActorId robot = game.addMonster(row.id, {60, 0});
    me.pkMode = PK_MODE_PEACE;
    EXPECT_FALSE(mayAttack(robot));
    me.pkMode = PK_MODE_ALL;
    EXPECT_TRUE(mayAttack(robot));
    makeMap(MAP_TYPE_SYN_1V1);
    EXPECT_TRUE(mayAttack(robot));
}

TEST_F(SceneControl, AnAttackHitsTheMonsterUnderThePlayersFeet) {
    ActorId beast = game.addMonster(1001, {-3, 0});
    Vec2 here = SceneController::getMainPlayerPosition().value();
    // The AoiManager still has the monster 3 pixels to the left, while its record now has it on
    // the player's spot.
    getActorVo(beast)->setPosition(here + Vec2{3, 0});  // the AoiManager isn't told of so short a step
    SkillRow& skill = editRow(conf::skill().at(1));
    // The shape matters: getTargetList() looks for a target underfoot just for sectors.
    skill.range = SKILL_RANGE_SECTOR;
    skill.radius = 4;
    // One hit at most, so the list can hold nothing but the target.
    skill.count = skill.num = 1;
    setMainPlayerTargetId(beast);
    EXPECT_EQ(TargetController::getTargetList(1), list(beast));
}

TEST_F(SceneControl, ASkillHitsTheSelectedTargetFirstAndTheButtonCyclesThroughAll) {
    ActorId west = game.addMonster(1001, {-80, 0}), east = game.addMonster(1001, {80, 0});
    ActorId farEast = game.addMonster(1001, {110, 10});
    game.addPlayer({40, 0});  // this player may not be attacked
    // Beyond both the skill's reach and the 400 pixels of the button, so it must not turn up in a
    // list below.
    game.addMonster(1001, {900, 0});
    SkillRow& skill = editRow(conf::skill().at(1));
    skill.radius = 4;
    skill.count = 1;
    setMainPlayerTargetId(farEast);
    // As count is 1, `max` is the whole cap.
    auto hit = [&](int shape, int max) {
        skill.range = shape;
        skill.num = max;
        return TargetController::getTargetList(1);
    };
    EXPECT_EQ(hit(SKILL_RANGE_CIRCLE, 9), list(farEast, west, east));
    // The target takes the first of the two places, though both others are nearer.
    EXPECT_EQ(hit(SKILL_RANGE_CIRCLE, 2), list(farEast, west));
    // The sector points at the target in the east, so the monster in the west is behind the
    // player.
    EXPECT_EQ(hit(SKILL_RANGE_SECTOR, 9), list(farEast, east));
    // A cap of 0 shuts out the others, but the target was added before the cap is checked.
    EXPECT_EQ(hit(SKILL_RANGE_RECTANGLE, 0), list(farEast));
    EXPECT_TRUE(hit(SKILL_RANGE_NIL, 9).empty());

    // Nobody has attacked the player, so the presses go through the candidates in their order. The
    // fourth starts over with the first.
    for (ActorId next : {west, east, farEast, west}) {
        playerChangeTarget();
        EXPECT_EQ(getMainPlayerTargetId(), next);
    }
    game.receive(SC_MAP_REMOVEMONSTERLIST{{west, east, farEast}});
    playerChangeTarget();
    EXPECT_EQ(game.said(), list(lang(86100)));
}

TEST_F(SceneControl, AnErrorAboutTheTargetDeselectsIt) {
    constexpr int cannotAttack = 6500, isProtected = 6501, gatheredByOther = 13602, another = 68020;
    // `secondsOld` is the age of the monster. At 20 seconds the message names the 40 that are left
    // of its protection; at 80 nothing is left to tell, but the target is dropped all the same.
    struct {
        int code, tid, secondsOld;
        bool keepsTarget, fightsOn;
        std::vector<std::string> said;
    } cases[] = {{cannotAttack, 1001, 0, false, false, {lang(cannotAttack)}},
                 {isProtected, 1001, 20, false, false, {lang(isProtected, 40)}},
                 {isProtected, 1001, 80, false, false, {}},
                 {gatheredByOther, 1101, 0, false, true, {lang(gatheredByOther)}},
                 {another, 1001, 0, true, true, {lang(another)}}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.code);
        // The packet wants the time of creation in milliseconds.
        std::int64_t created = (gameClock().getServerTime().seconds - one.secondsOld) * 1000;
        ActorId target = game.addMonster(one.tid, {300, 0}, {.creatTime = created});
        setMainPlayerTargetId(target);
        OnHookController::startOnHook(60);
        game.receive(SC_SYS_ERROR{one.code, {}});
        EXPECT_EQ(getMainPlayerTarget() != nullptr, one.keepsTarget);
        EXPECT_EQ(OnHookController::getIsAutoBattle(), one.fightsOn);
        EXPECT_EQ(game.said(), one.said);
        // The refusal also marks the thing as taken, so that auto-fight, which goes on, doesn't
        // choose it again.
        if (auto* thing = dynamic_cast<CollectDropVo*>(getActorVo(target))) EXPECT_TRUE(thing->getHasCollectByOther());
        game.run(5);
    }
}

TEST_F(SceneControl, HitPointsReviveThePlayer) {
    logEvent<Event::HeroRelive>("HeroRelive");
    game.attack(ActorId(1), actorId(game.self), 0);
    // Zero hit points leave him dead, even with a new maximum.
    game.receive(SC_PLAYER_UPDATE_ATTR{{{UPDATE_HP, 0}, {UPDATE_MAX_HP, 500}}});
    EXPECT_TRUE(getMainPlayerSo()->isDiedState());
    // Hit points above zero revive him without the event, and the second value in the same packet
    // must not upset that.
    game.receive(SC_PLAYER_UPDATE_ATTR{{{UPDATE_HP, 1}, {UPDATE_HP, 2}}});
    EXPECT_EQ(heard(), "");
    EXPECT_TRUE(canWalk());

    game.attack(ActorId(1), actorId(game.self), 0);
    // This packet sends the event, and it also sets his place and his hit points.
    game.receive(SC_PLAYER_RELIVE{1400, 900, 300});
    EXPECT_EQ(heard(), "HeroRelive ");
    EXPECT_EQ(game.position(), (Vec2{1400, 900}));
    EXPECT_EQ(getMainPlayerVo()->getHp(), 300);
}

// ---- auto-fight

TEST_F(SceneControl, AutoFightAttacksItsTargetsWithItsLastReadySkill) {
    game.addMonster(1001, {40, 0});
    ActorId fox = game.addMonster(1002, {-70, 0});
    // Leaves skills 1 and 3 on. The list starts with the last, so 3 is tried before 1.
    for (const char* skill : {SETTINGS_ID_HOOK_SKILL2, SETTINGS_ID_HOOK_SKILL4}) Settings::setSettings(skill, false);
    eventBus().dispatch(Event::OnHookSettingChange{});
    EXPECT_EQ(onHookModel().autoSkillList, list(3, 1));

    // The wishes are tried in order. Nothing is there to gather, so the second one counts, and its
    // row skips the nearer monster 1001 for the fox.
    OnHookController::startOnHook(0, {{ObjectType::Collect}, {ObjectType::Monster, 1002}});
    game.run(0.2);
    EXPECT_EQ(getMainPlayerTargetId(), fox);
    EXPECT_EQ(game.sent<CS_BATTLE_USESKILL>().at(0).skillId, 3);
}

TEST_F(SceneControl, AutoFightStaysOutOfABosssDangerZone) {
    ActorId boss = game.addMonster(1201, {-380, 0});
    // The danger zone lies between the player and the boss, who stands 380 pixels to the left.
    MapPoint middle = MapPoint::of(game.start - Vec2{200, 0});
    game.receive(SC_BATTLE_TRAP_SKILL{.actorId = boss, .skillId = 820501, .x = middle.posX, .y = middle.posY});
    OnHookController::startOnHook(0);
    game.run(1.5);
    // He waits where he is instead of walking into the zone. Once it is over, a second is enough
    // for him to set off.
    EXPECT_EQ(game.position(), game.start);
    game.run(1);
    EXPECT_LT(game.position().x, game.start.x - 30);
}

TEST_F(SceneControl, AutoFightStopsAtTheSecondTapAndResumesAfterDeathAndALostConnection) {
    logEvent<Event::OnHookStart>("start");
    logEvent<Event::OnHookEnd>("end");
    OnHookController::startOnHook();
    // Starting again while it runs must not log a second "start".
    OnHookController::startOnHook(0.3);
    game.run(0.1);
    eventBus().dispatch(Event::ClickMap{});
    // The taps are too far apart to count as two in a row. The second one opens a new pair, which
    // the third completes.
    game.run(2.1);
    eventBus().dispatch(Event::ClickMap{});
    EXPECT_EQ(heard(), "start ");
    eventBus().dispatch(Event::ClickMap{});
    // Already stopped by the taps, so there is no second "end".
    OnHookController::stopOnHook();
    EXPECT_EQ(heard(), "end ");

    OnHookController::startOnHook();
    game.attack(ActorId(1), actorId(game.self), 0);
    game.receive(SC_PLAYER_DEAD{"山贼"});
    // Death interrupts auto-fight, which takes itself up again after the revival without a new
    // start by the player.
    EXPECT_FALSE(OnHookController::getIsAutoBattle());
    game.run(0.1);
    game.receive(SC_PLAYER_RELIVE{int(game.start.x), int(game.start.y), 100});
    game.run(0.1);
    EXPECT_TRUE(OnHookController::getIsAutoBattle());

    network().disconnect();
    eventBus().dispatch(Event::Disconnect{});
    game.run(0.1);
    EXPECT_FALSE(OnHookController::getIsAutoBattle());
    network().isEnterGame = true;
    // Back in the game, auto-fight doesn't resume at once, as the scene is still without its
    // actors.
    eventBus().dispatch(Event::EnterGameEnd{true});
    EXPECT_FALSE(OnHookController::getIsAutoBattle()) << "nobody has told yet who is there";
    // Gives the answers a few frames to come in.
    for (int answers = 0; answers < 3; ++answers) game.run(0.1);
    EXPECT_TRUE(OnHookController::getIsAutoBattle());
}

// ---- bad input

TEST_F(SceneControl, AFaultyPacketLogsOneLineAtMost) {
    // No table has a row with this id.
    constexpr int unknown = 987654;
    constexpr ActorId nobody{4242};
    ActorId self = actorId(game.self);
    // The cases run one after the other in the same world, so later ones also meet the actors that
    // earlier ones left behind.
    std::pair<const char*, std::function<void()>> cases[] = {
        {"an unknown map", [&] { game.receive(SC_MAP_LEAVE{unknown, 5, 5}); }},
        {"an unknown monster", [&] { EXPECT_TRUE(getActorSo(game.addMonster(unknown, {50, 0}))); }},
        {"a monster changed into an unknown one",
         [&] { game.receive(SC_MAP_MONSTECHANGEMODEL{game.addMonster(1001, {0, 50}), unknown + 1}); }},
        {"an unknown costume", [&] { game.addPlayer({50, 0}, {.dressId = unknown}); }},
        {"an unknown mount",
         [&] { game.addPlayer({50, 0}, {.isRide = ROLE_RIDE_STATE_UP, .dressId = 21010001, .ride = unknown}); }},
        {"an unknown pet", [&] { game.addPlayer({50, 0}, {.dressId = 21010001, .petArmour = unknown}); }},
        {"an unknown magic weapon", [&] { game.receive(SC_PLAYER_UPDATE_ATTR{{{UPDATE_EXTKUNG_FIGURE, unknown}}}); }},
        {"an unknown sword spirit", [&] { game.receive(SC_PLAYER_UPDATE_ATTR{{{UPDATE_ROMO_FIGURE, unknown}}}); }},
        {"an unknown title", [&] { game.receive(SC_MAP_UPDATEATTR_TITLE{game.self, {unknown}}); }},
        {"an unknown buff",
         [&] {
        // The player and a monster get the same unknown buff, and still there may be just one line
        // in the log.
        game.receive(SC_PLAYER_ADD_BUFF{{unknown}});
        game.receive(SC_MAP_ADDBUF{game.addMonster(1001, {0, 50}), {unknown}});
    }},
        {"an unknown skill",
         [&] {
        game.receive(
            SC_BATTLE_SEESKILL{.attackerId = game.addPlayer({50, 0}), .skillId = unknown, .results = {{self, 90}}});
    }},
        {"packets about an unknown actor",
         [&] {
        game.attack(nobody, nobody, 0);
        game.receive(SC_MAP_MONSTERMOVE{{.monId = nobody, .path = {{1, 1}}}});
        game.receive(SC_MAP_UPDATEATTR{nobody, {{UPDATE_HP, 1}}});
        game.receive(SC_MAP_PLAYER_RELIVE{.playerId = PlayerId(nobody), .x = 1, .y = 1, .hp = 1});
        // This one names the player himself. He has to stay, or the walk afterwards would fail.
        game.receive(SC_MAP_REMOVEPLAYER{game.self});
    }},
        {"killed twice by one hit, during its own attack",
         [&] {
        ActorId hare = game.addMonster(1001, {40, 0});
        // The hare is the player's target as well, so its death also has to end the selection.
        setMainPlayerTargetId(hare);
        game.run(0.1);
        // The second and third results concern a hare that the first has already killed, and the
        // third gives it hit points again.
        game.receive(
            SC_BATTLE_SEESKILL{.attackerId = hare, .skillId = 1, .results = {{hare, 0}, {hare, 0}, {hare, 5}}});
    }},
        {"others off the map",
         [&] {
        ActorId hare = game.addMonster(1001, {-9e8, 9e8});
        // The number still fits in an int, but twice as much wouldn't, so reckoning with it in int
        // can overflow.
        game.receive(SC_MAP_MONSTERMOVE{{.monId = hare, .path = {{2'000'000'000, -2'000'000'000}}}});
        game.receive(SC_MAP_FLYTARGET{PlayerId(game.addPlayer({50, 0})), 2'000'000'000, 5});
    }},
        {"a player revives out of sight",
         [&] {
        game.receive(SC_MAP_PLAYER_RELIVE{.playerId = PlayerId(game.addPlayer({2000, 0})), .x = 5, .y = 5, .hp = 9});
    }},
        {"put off the map", [&] { game.receive(SC_MAP_RESETPLAYERPOS{-5000, 90000}); }},
        {"sent off another map", [&] { game.receive(SC_MAP_LEAVE{102, 90000, -5}); }},
    };
    for (auto& [name, tell] : cases) {
        // The walk is captured as well, since a bad record may be complained about frames later.
        testing::internal::CaptureStderr();
        tell();
        bool walks = canWalk();
        std::string lines = testing::internal::GetCapturedStderr();
        EXPECT_TRUE(walks) << name;
        EXPECT_LE(std::ranges::count(lines, '\n'), 1) << name << ": " << lines;
    }
}

// The generator prefers small numbers: many of its packets concern actors that exist.
TEST_F(SceneControl, ThePlayerCanStillWalkAfterThousandsOfRandomPackets) {
    // A fixed seed, so that a failure can be repeated.
    PacketGenerator generator(1);
    std::mt19937& random = generator.random;
    std::vector<PacketType> types = network().handled();
    std::erase_if(types, [](const PacketType& type) {
        bool isOfTheWorld = type.name.starts_with("SC_MAP_") || type.name.starts_with("SC_BATTLE_");
        // A change of map would take the player away from the actors that the other packets are
        // about.
        return !isOfTheWorld || type.name == "SC_MAP_LEAVE";
    });
    // Sorted by name, so that the seed picks the same packets whatever order the handlers are
    // listed in.
    std::ranges::sort(types, {}, &PacketType::name);
    testing::internal::CaptureStderr();
    // With 20 packets in each of the 300 frames, 6000 random ones arrive within ten seconds of the
    // game.
    for (int frame = 0; frame < 300; ++frame) {
        Vec2 near{float(random() % 400) - 200, float(random() % 400) - 200};
        auto type = MonsterType(random() % 21);
        // Ids 0 to 2 come again and again, each time with another type and place, so they often
        // meet a monster that is already there.
        game.receive(SC_MAP_SEEMONSTER{
            {.monId = ActorId(frame % 3), .monTid = 1001, .type = type, .actor = game.actorAt(near)}});
        game.receive(SC_MAP_SEEPLAYER{
            {.playerId = PlayerId(3), .actor = game.actorAt(-near), .ride = 10001, .petArmour = 10001}});
        // Some of these ids may belong to nobody, which has to be harmless too.
        setMainPlayerTargetId(ActorId(random() % 5));
        OnHookController::tryAutoSkillOnce();
        for (int i = 0; i < 20; ++i) network().receive(generator.packet(types[random() % types.size()].name));
        game.run(1.0 / 30);
    }
    // The log is dropped, as random packets may well cause many lines.
    testing::internal::GetCapturedStderr();
    // The packets may have left him with a target, without speed or dead. These steps undo that,
    // so a failed walk points to a state that the server can't repair.
    resetMainPlayerTargetId();
    game.receive(SC_MAP_UPDATEATTR{actorId(game.self), {{UPDATE_MOVE_SPEED, 200}}});
    game.receive(SC_PLAYER_RELIVE{int(game.start.x), int(game.start.y), 100});
    EXPECT_TRUE(canWalk());
}
