/*
 * Covers how other players, monsters and a tower appear, hide and leave when many share the scene.
 * Server messages or spawns bring them in, the game runs until they are drawn, and the tests
 * compare the scene's figures with the records behind them. Limits on numbers, the setting that
 * hides players and the reuse of a figure after its player returns are checked by counting or by
 * comparing the same player before and after.
 */
#include "modules/settings/Settings.h"
#include "protocol/GuildProtocol.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/earlier/others/Monster.h"
#include "qkgame/earlier/tests/EarlierWorldPlay.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/tests/Heard.h"

namespace earlier {

namespace ZOrders = RenderObjectConsts::ZOrders;

TEST_F(EarlierWorldPlay, MonstersThatDieUnseenDontDelayOthers) {
    game.run(5);  // by now the monsters of the village are drawn
    std::size_t before = sceneModel().getAllMonsters().size();
    auto& play = game.server.begin<server::Play>();
    // The explicit reference type matters: with a deduced type the lambda would return a copy, and
    // the pointers collected below would not lead to the server's monsters.
    auto spawnHare = [&]() -> server::Monster& {
        return play.spawn(1001, play.spot(TestWorld::village, game.here() + Vec2{300, 0}));
    };
    std::vector<server::Monster*> hares;
    for (int i = 0; i < 30; ++i) hares.push_back(&spawnHare());
    ActorId living = spawnHare().actorId();
    // A very short wait, so that hares can die while still queued to be drawn.
    game.run(0.05);
    for (server::Monster* hare : hares) server::hurt(*hare, game.player, 1'000'000);
    game.run(0.5);
    EXPECT_TRUE(battleScene()->getObj(living));
    // The thirty dead hares have left the records and the living one remains, hence one more than
    // before.
    EXPECT_EQ(sceneModel().getAllMonsters().size(), before + 1);
}

TEST_F(EarlierWorldPlay, ATowerShowsItsRange) {
    auto marks = [] { return battleScene()->getEffectLayer(EffectLayer::back)->nodes().size(); };
    std::size_t before = marks();
    game.spawn(2510201, {400, 0});
    game.run(0.5);
    EXPECT_EQ(marks(), before + 1);
    // The tower stands at +400, so this step back widens the gap to 550 and its mark has to go.
    mainPlayer().placeAt(game.here() - Vec2{150, 0});
    game.run(0.5);
    EXPECT_EQ(marks(), before);
}

TEST_F(EarlierWorldPlay, AfterHidingACrowdOnlyTenAreShownAgain) {
    for (int i = 1; i <= 12; ++i) meet(i, {float(i * 20), 60});
    game.run(2);
    auto shown = [] {
        std::vector<int> numbers;
        for (int i = 1; i <= 12; ++i) {
            Hero* hero = shownHero(i);
            if (hero && !hero->figure().isRiderMasked()) numbers.push_back(i);
        }
        return numbers;
    };
    EXPECT_EQ(shown().size(), 12u);
    // An unrelated setting must not set off the reshowing: if it did, fewer than twelve would
    // remain.
    Settings::setSettings(SETTINGS_ID_MASK_MUSIC, true);
    EXPECT_EQ(shown().size(), 12u);
    Settings::setSettings(SETTINGS_ID_MASK_FIGURE, true);
    EXPECT_EQ(shown().size(), 0u);
    Settings::setSettings(SETTINGS_ID_MASK_FIGURE, false);
    // The limit of ten applies to showing again, as all twelve were visible at first. Numbers 1 to
    // 10 are both the first met and the nearest, so the result fits either order.
    EXPECT_EQ(shown(), list(1, 2, 3, 4, 5, 6, 7, 8, 9, 10));
}

TEST_F(EarlierWorldPlay, HiddenPlayersShowNoBuffs) {
    constexpr int stun = 1301;
    auto showsBuffs = [](int number) {
        return std::ranges::any_of(shownHero(number)->nodes(), [](const Ref<engine::Node>& node) {
            int z = node->getZOrder();
            return node->isVisible() && (z == ZOrders::Buff || z == ZOrders::BuffBack);
        });
    };
    // Meets and stuns a new player, then reports whether a buff is drawn. The state is checked
    // inside, so a hidden player must still be stunned even though nothing shows it.
    auto stunned = [&](int number) {
        meet(number, {float(number * 60), 60});
        game.run(2);
        game.receive(SC_MAP_ADDBUF{shownHero(number)->getObjId(), {.buffId = stun}});
        game.run(0.1);
        EXPECT_EQ(shownHero(number)->getState(), BattleDefine::ROLE_STATE_DIZZY);
        return showsBuffs(number);
    };
    EXPECT_TRUE(stunned(1));
    Settings::setSettings(SETTINGS_ID_MASK_FIGURE, true);
    EXPECT_FALSE(showsBuffs(1));
    // Player 2 arrives while the setting is already on, whereas player 1 had his buff before it.
    EXPECT_FALSE(stunned(2));
    Settings::setSettings(SETTINGS_ID_MASK_FIGURE, false);
    EXPECT_TRUE(showsBuffs(1) && showsBuffs(2));
}

TEST_F(EarlierWorldPlay, AMonsterFadesInAndStaysHalfTransparentBehindScenery) {
    constexpr int wolf = 1004;
    constexpr Vec2 behindScenery{2650, 950};
    game.goTo(TestWorld::village, behindScenery);
    ActorId id = game.spawn(wolf, {0, 0});
    ASSERT_TRUE(game.until([&] { return battleScene()->getObj(id); }));
    const Obj& figure = *battleScene()->getObj(id);
    EXPECT_LT(figure.getOpacity(), 20);
    game.run(0.3);
    EXPECT_LT(figure.getOpacity(), 130);
    game.run(1);
    // The fade ends at the translucent value instead of full opacity, because the monster stands
    // behind scenery.
    EXPECT_EQ(figure.getOpacity(), BattleDefine::ROLE_TRANSLUCENCE_VALUE);
}

TEST_F(EarlierWorldPlay, TheOpponentInADuelIsVisibleThoughOthersAreHidden) {
    Settings::setSettings(SETTINGS_ID_MASK_FIGURE, true);
    auto& map = const_cast<SceneRow&>(conf::scene().at(TestWorld::village));
    // The first round keeps the village's own type, so type equals usual and the player must be
    // masked. The second sets the duel type, usual then holds the village's type, and he must be
    // visible. Using type + 1 as the number gives each round a new player.
    for (int type : {map.maptype, int(BattleDefine::MAP_TYPE_SYN_1V1)}) {
        int usual = std::exchange(map.maptype, type);
        meet(type + 1, {60, 60});
        game.run(2);
        EXPECT_EQ(shownHero(type + 1)->figure().isRiderMasked(), type == usual) << type;
        map.maptype = usual;
    }
}

TEST_F(EarlierWorldPlay, InACrowdANewPlayerShowsForEachWhoLeaves) {
    constexpr int max = 50;
    // Sends 51 players at offsets from -240 to 260, one more than the limit.
    for (int i = 1; i <= max + 1; ++i) meet(i, {float(i * 10 - 250), 60});
    game.run(6);
    EXPECT_TRUE(shownHero(max));
    EXPECT_FALSE(shownHero(max + 1));
    // Frees one place, which the waiting player 51 has to take within the next 0.2 seconds.
    game.receive(SC_MAP_REMOVEPLAYER{PlayerId(70001)});
    game.run(0.2);
    EXPECT_TRUE(shownHero(max + 1));
}

TEST_F(EarlierWorldPlay, ATapOnAnotherPlayerSelectsHimWithoutAnAttack) {
    constexpr PlayerId stranger{70001};
    meet(1, {150, 0});
    game.run(0.5);
    game.tap(actorId(stranger));
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), actorId(stranger));
    // Leaves time for an attack to be sent, so the empty list below means something.
    game.run(1);
    EXPECT_TRUE(game.sent<CS_BATTLE_USESKILL>().empty());
}

TEST_F(EarlierWorldPlay, APlayerOutOfViewIsNoLongerSelected) {
    constexpr PlayerId stranger{70001};
    meet(1, {150, 0});
    game.run(0.5);
    game.tap(actorId(stranger));
    // Starts listening after the tap, so the selection itself is not counted, just its loss.
    Heard<Event::MainPlayerTargetChange> change;
    game.receive(SC_MAP_REMOVEPLAYER{stranger});
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), ActorId::None);
    EXPECT_EQ(change.count, 1);
}

TEST_F(EarlierWorldPlay, AReturningPlayerIsReusedWithHisNewClothes) {
    meet(1, {150, 0});
    game.run(2);
    // Holding a reference keeps the figure alive while its player is away. Without it a new figure
    // might get the same address, and the comparison below would prove nothing.
    Ref<Hero> before = shownHero(1);
    ASSERT_TRUE(before);
    // Leaves a state behind that must be cleared before the figure is used again.
    before->doDizzy();
    game.run(0.1);
    game.receive(SC_MAP_REMOVEPLAYER{PlayerId(70001)});
    EXPECT_FALSE(shownHero(1));
    SeenPlayer changed = passerBy(1, game.here() + Vec2{-150, 0});
    changed.arms = 10001;
    changed.petArmour = 10001;
    game.receive(SC_MAP_SEEPLAYER{changed});
    game.run(0.5);
    ASSERT_EQ(shownHero(1), before.get());
    EXPECT_EQ(before->getPosition(), game.here() + Vec2(-150, 0));
    EXPECT_EQ(list(before->isShown(), bool(before->figure().get(Figure::weapon)), bool(before->getPet())),
              list(true, true, true));
    EXPECT_TRUE(before->isIdleState()) << "he is no longer stunned";
    // Zero health sent to the player's id must reach the reused figure, which shows that it is
    // tied to him again.
    game.receive(SC_MAP_UPDATEATTR{actorId(PlayerId(70001)), {{UPDATE_HP, 0}}});
    game.run(0.5);
    EXPECT_EQ(before->getState(), BattleDefine::ROLE_STATE_DIE);
}

TEST_F(EarlierWorldPlay, APlayerInDeepWaterAppearsSwimming) {
    game.goTo(TestWorld::village, {2300, 700});
    // Uses an absolute position, unlike meet, which would add the main player's own.
    game.receive(SC_MAP_SEEPLAYER{passerBy(1, {2350, 590})});
    game.run(0.5);
    ASSERT_TRUE(shownHero(1));
    EXPECT_TRUE(shownHero(1)->getIsSwimState());
}

TEST_F(EarlierWorldPlay, ThePlayersRecordGetsHisGuildsName) {
    game.receive(SC_PLAYER_GUILD{{.id = GuildId(7), .position = GuildPosition(1), .name = "青云会", .lv = 1}});
    EXPECT_EQ(game.hero().getGuildName(), "青云会");
}

}
