/*
 * Checks the scene without a server: the grid alone, the routes between maps, and the records with
 * the packets that change them. The grid tests build their own AoiManager, while the record tests
 * use the shared one through a BareWorld. Several tests edit config rows or global settings
 * halfway, so their steps depend on the order.
 */
#include "core/managers/Statistics.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/Sides.h"
#include "qkgame/model/util/AoiManager.h"
#include "tests/BareWorld.h"

using namespace BattleDefine;

TEST(SceneGrid, AWatcherReportsOnlyThoseWhoCrossItsEdge) {
    TestClient game;
    AoiManager grid;
    // Before initialize() the grid takes nothing and answers 0.
    EXPECT_EQ(grid.addObj({}, ObjectType::Monster), 0);
    grid.initialize();
    std::vector<AoiId> heard;  // negative: the object has left
    auto note = [&](int sign) {
        return [&, sign](std::span<const AoiId> ids) {
            for (AoiId id : ids) heard.push_back(sign * id);
        };
    };
    AoiId stays = grid.addObj({50, 0}, ObjectType::Monster);
    // The area reaches 100 to each side and 50 up and down. `stays` is already inside and is
    // reported at once.
    int watcher = grid.addWatcher({0, 0}, 100, 50, ObjectType::Monster, note(1), note(-1));
    AoiId walks = grid.addObj({-90, 0}, ObjectType::Monster);
    grid.addObj({0, 0}, ObjectType::Npc);
    // The point lies exactly on the corner, which still counts as inside, so this step reports
    // nothing. The NPC above is silent too, because the mask asks for monsters.
    grid.updateObj(walks, {90, 50});
    EXPECT_EQ(std::exchange(heard, {}), list(stays, walks));

    grid.updateObj(walks, {160, 0});
    // The area now spans x from 100 to 300. `stays` at 50 drops out and `walks` at 160 comes in;
    // those who leave are reported before those who enter.
    grid.updateWatcher(watcher, {200, 0});
    EXPECT_EQ(heard, list(-walks, -stays, walks));

    grid.finalize();
    grid.initialize();
    // No id is used twice: a drop that outlives its map can't be taken for another object.
    EXPECT_GT(grid.addObj({}, ObjectType::Monster), walks);
}

TEST(SceneGrid, VolumesCountInEveryShape) {
    AoiManager grid;
    grid.initialize();
    AoiId ahead = grid.addObj({120, 0}, ObjectType::Monster);
    AoiId aside = grid.addObj({40, 45}, ObjectType::Player);
    AoiId behind = grid.addObj({-60, 0}, ObjectType::Monster);
    grid.addObj({0, 0}, ObjectType::MainPlayer);
    auto enemies = ObjectType::Monster + ObjectType::Player;
    // The distances are 120, about 60 and 60, so without volumes `ahead` is out of reach. The main
    // player stands in the centre but isn't in the mask.
    EXPECT_EQ(grid.queryObjByCircle({}, 100, enemies), list(aside, behind));
    EXPECT_TRUE(grid.queryObjBySkewRect({}, {100, 0}, 60, enemies).empty());

    grid.setObjVolume(ahead, 30);
    grid.setObjVolume(aside, 20);
    EXPECT_EQ(grid.queryObjByCircle({}, 100, enemies), list(ahead, aside, behind));
    // A width of 60 means 30 to each side. `aside` is 45 off the line and gets in by its volume of
    // 20; `ahead` is 20 past the end and gets in by its 30.
    EXPECT_EQ(grid.queryObjBySkewRect({}, {100, 0}, 60, enemies), list(ahead, aside));
    EXPECT_EQ(grid.queryObjBySector({}, {100, 0}, 120, enemies), list(ahead, aside));
    // `aside` lies about 48 degrees off the axis: inside the 60 to each side of the wider sector,
    // outside the 30 of this one. Its volume would touch the edge, about 19 away, but it isn't
    // expected here: a volume adds to the reach of a sector, not to its angle.
    EXPECT_EQ(grid.queryObjBySector({}, {100, 0}, 60, enemies), list(ahead));
}

TEST(SceneRoutes, LeadByExitsThroughOpenMapsOnly) {
    TestClient game;
    auto mapsOfRoute = [](int from, int to) {
        std::vector<int> maps;
        // Each call builds a new graph, so nothing gathered before a row was edited can play a
        // part.
        for (const RouteStop& stop : SceneGraphVo().spanMapMoveTarget(from, to, {}, {5, 6}, 7))
            maps.push_back(stop.mapId);
        return maps;
    };
    EXPECT_EQ(mapsOfRoute(102, 105), list(102, 101, 103, 104, 105));
    EXPECT_EQ(mapsOfRoute(3001, 3001), list(3001));
    // No way and an unknown map look alike to the caller: an empty route.
    EXPECT_TRUE(mapsOfRoute(101, 3001).empty());
    EXPECT_TRUE(mapsOfRoute(101, 424242).empty());
    constexpr int home = 10302, cityBeside = 10311, otherCityBeside = 10313;
    EXPECT_EQ(mapsOfRoute(cityBeside, home), list(cityBeside, home));
    EXPECT_EQ(std::ranges::count(mapsOfRoute(cityBeside, otherCityBeside), home), 0) << "the enemy isn't let in";
    // The route above led through 103. Once that map is a duplicate, it may not be crossed, and
    // 104 is cut off.
    editRow(conf::scene().at(103)).maptype = MAP_TYPE_DUPLICATE;
    EXPECT_TRUE(mapsOfRoute(101, 104).empty());

    std::vector<SceneExit>& exits = editRow(conf::scene().at(101)).exits;
    exits.push_back({.id = 99, .posx = 900, .posy = 900, .sid = 102});
    // A stop on the way holds the place of the exit to take and 0; the last one holds the target
    // place and the 7 that was passed in.
    EXPECT_EQ(SceneGraphVo().spanMapMoveTarget(101, 102, {1000, 900}, {5, 6}, 7),
              list(RouteStop{101, {900, 900}, 0}, RouteStop{102, {5, 6}, 7}));
}

TEST(SceneRecords, OthersWearPlainFiguresWhileMemoryIsLowAndAUniformInTheTowerBattle) {
    BareWorld game;
    SeenPlayer splendid{.sex = SEX_WOMAN, .dressId = 21010012, .ride = 10003, .arms = 10002, .petArmour = 10002};
    PlayerVo& other = *sceneModel().getPlayer(game.addPlayer({100, 0}, splendid));
    MainPlayerVo& self = *sceneModel().getMainPlayer();
    auto figures = [](const PlayerVo& one) {
        return list(one.getDressId(), one.getRide(), one.getWing(), one.getArms());
    };
    self.setRide(10003);

    // Puts the game into the state of low memory; the old limit is kept to end that state below.
    double limit = std::exchange(statistics().limit, -1);
    EXPECT_EQ(figures(other), list(21010010, 10001, 0, 1));
    EXPECT_EQ(self.getRide(), 10003);
    statistics().limit = limit;
    // The same record shows its real figures again without new data, so the plain ones were a
    // matter of reading and overwrote nothing.
    EXPECT_EQ(figures(other), list(21010012, 10003, 0, 10002));

    editRow(conf::scene().at(game.village)).maptype = MAP_TYPE_BUEL_HUASHAN;
    ActorId rival = game.addPlayer({0, 100}, splendid);
    // A new ride that arrives during the battle must not show through the uniform either.
    game.receive(SC_MAP_UPDATEATTR{rival, {{UPDATE_RIDE_FIGURE, 10002}}});
    self.setRide(10002);
    EXPECT_EQ(figures(*sceneModel().getPlayer(rival)), list(21010014, 10001, 10001, 10001));
    EXPECT_EQ(self.getRide(), 10002);
}

TEST(SceneRecords, NamesAreColouredBySide) {
    BareWorld game;
    PlayerVo& other = *sceneModel().getPlayer(game.addPlayer({100, 0}));
    MonsterVo& guard = *sceneModel().getMonster(game.addMonster(1001, {50, 50}));
    PlayerData& me = master().attributes();
    // The rows show what outranks what. In the city battle the camp beats the faction: a guard of
    // the hostile faction in the own camp gets the friendly colour. In the guild war neither actor
    // has a camp, which makes the player an enemy and leaves the guard plain.
    struct {
        MapType map;
        int ownCamp, camp, faction;
        std::optional<Color> player;
        Color monster;
    } cases[] = {{MAP_TYPE_NORMAL, 0, 0, 0, {}, MONSTER_NAME_COLOR},
                 {MAP_TYPE_NORMAL, 0, 0, UNION_EVIL, {}, CAMP_COLOR2},
                 {MAP_TYPE_NORMAL, 0, 0, UNION_JUSTICE, {}, CAMP_COLOR1},
                 {MAP_TYPE_CITY_BATTLE, 11, 11, UNION_EVIL, CAMP_COLOR1, CAMP_COLOR1},
                 {MAP_TYPE_CITY_BATTLE, 11, 12, UNION_JUSTICE, CAMP_COLOR2, CAMP_COLOR2},
                 {MAP_TYPE_GUILD_WAR, 11, 0, 0, CAMP_COLOR2, MONSTER_NAME_COLOR},
                 {MAP_UNION_BATTLE, 10, 20, UNION_EVIL, CAMP_COLOR2, CAMP_COLOR2},
                 {MAP_TYPE_CROSS_MUL_PVP, 11, 11, 0, CAMP_COLOR1, {236, 157, 4}},
                 {MAP_TYPE_BUEL_HUASHAN, 0, 0, 0, CAMP_COLOR2, CAMP_COLOR2}};
    // Makes UNION_JUSTICE the friendly faction in the rows without camps.
    me.unionId = UNION_JUSTICE;
    for (const auto& c : cases) {
        editRow(conf::scene().at(game.village)).maptype = c.map;
        me.camp = c.ownCamp;
        for (ActorVo* one : {static_cast<ActorVo*>(&other), static_cast<ActorVo*>(&guard)}) {
            one->setCamp(c.camp);
            one->setUnion(c.faction);
        }
        EXPECT_EQ(Sides::nameColor(other), c.player) << c.map << " " << c.camp;
        EXPECT_EQ(Sides::nameColor(guard), c.monster) << c.map << " " << c.camp;
    }
    // The map is still the one of the last row, Hua Shan, where the main player alone keeps his
    // own colour.
    EXPECT_EQ(Sides::nameColor(*sceneModel().getMainPlayer()), PLAYER_NAME_COLOR);
}

TEST(SceneRecords, RemovedObjectsLeaveNothingInTheGrid) {
    BareWorld game;
    std::size_t before = aoiManager().objectCount();
    ActorId other = game.addPlayer({100, 0}, {.dressId = 21010001, .petArmour = 10001, .convoyLevel = 2});
    ActorId hare = game.addMonster(1001, {50, 50}), herb = game.addMonster(1101, {-50, 0});
    // Two equal buffs on one spot are two records, whereas the second statue with id 3 replaces
    // the first.
    game.receive(SC_BATTLE_BUFF_LIST{{{10, 20, 34221, 1101}, {10, 20, 34221, 1101}}});
    game.receive(SC_MAP_SEESTATUE{{{.statueId = 3}, {.statueId = 3}}});
    game.run(0.2);

    game.receive(SC_MAP_REMOVEPLAYER{PlayerId(other)});
    game.attack(actorId(game.self), hare, 0);
    game.receive(SC_MAP_REMOVEMONSTER{herb});
    game.receive(SC_ACTIVITY_BATTLE_BUFF{.buffId = 1101, .x = 10, .y = 20});
    // The main player is removed and added anew, so he must count once, as he did in `before`.
    game.receive(SC_PLAYER_DATA{master().attributes()});  // as after a lost connection
    game.run(0.2);
    EXPECT_EQ(aoiManager().objectCount(), before + 2);  // one statue, one buff
}
