/*
 * Checks what accompanies a player: pets, magic weapons, wings and the escorted lady. The tests
 * change the main player's record or send another player's data, let the game run where drawing or
 * walking takes time, and then read the figures in the scene. Several also travel to another map,
 * because the same state has to hold after arrival.
 */
#include "config/CompanionRow.h"
#include "modules/settings/Settings.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/tests/EarlierWorldPlay.h"

namespace earlier {

TEST_F(EarlierWorldPlay, NewPetsOfHiddenPlayersAreHidden) {
    meet(1, {150, 0});
    game.run(0.5);
    Settings::setSettings(SETTINGS_ID_MASK_FIGURE, true);
    // The owner is already drawn and hidden here, so his pet has to take over the hidden state
    // when it is created.
    sceneModel().getPlayer(actorId(PlayerId(70001)))->setPetArmour(10001);
    ASSERT_TRUE(shownHero(1)->getPet());
    EXPECT_FALSE(shownHero(1)->getPet()->isVisible());
    Settings::setSettings(SETTINGS_ID_MASK_FIGURE, false);
    EXPECT_TRUE(shownHero(1)->getPet()->isVisible());
}

TEST_F(EarlierWorldPlay, InTheSiegeOtherPlayersHaveNoPet) {
    constexpr int siege = 910;
    server::travel(game.player, game.server.begin<server::Play>().spot(siege, "west"));
    ASSERT_TRUE(game.untilOn(siege));
    SeenPlayer other = passerBy(1, game.here() + Vec2{100, 0});
    // Both ids are set, so their absence below comes from the map and not from a player who owns
    // neither.
    other.petArmour = other.extKung = 10001;
    game.receive(SC_MAP_SEEPLAYER{other});
    game.run(0.5);
    // Stops the test if the player himself was not drawn; the next check would otherwise read
    // through a null pointer.
    ASSERT_TRUE(shownHero(1));
    EXPECT_FALSE(shownHero(1)->getPet() || shownHero(1)->getExtKung());
}

TEST_F(EarlierWorldPlay, APetFollowsItsOwnerAndAttacksHisTarget) {
    // Fetches the pet anew on each call, so the measurement stays valid after the map change below
    // even if the pet object is replaced.
    auto petsDistance = [] { return Math::distance(mainPlayer().getPet()->getPosition(), mainPlayer().getPosition()); };
    game.hero().setPetArmour(10001);
    game.hero().setExtKung(10001);
    ASSERT_TRUE(mainPlayer().getPet());
    game.tapGround(game.here() + Vec2{400, 0});
    ASSERT_TRUE(game.untilIdle());
    game.run(1);
    // After a walk of 400, a pet left at the start would be well outside this limit of 200.
    EXPECT_LE(petsDistance(), 200);

    ActorId giant = game.spawn(1201, {80, 0});
    game.tap(giant);
    game.run(3);
    auto petSkills = game.sent<CS_BATTLE_PETSKILL>();
    ASSERT_FALSE(petSkills.empty());
    EXPECT_EQ(petSkills[0].targets, list(giant));
    EXPECT_FALSE(game.sent<CS_BATTLE_FBSKILL>().empty());

    game.goTo(103, {1500, 900});
    game.run(0.5);
    EXPECT_LE(petsDistance(), 200);
}

TEST_F(EarlierWorldPlay, WithEffectsHiddenOnlyThePlayersOwnAttacksShowThem) {
    constexpr int hit = 2;
    game.hero().setPetArmour(10001);
    auto shows = [](Role& caster) {
        // This has to stay a reference to the layer's own list: a copy would keep its size and the
        // comparison below would never see a new effect. No time runs between the two counts, so
        // effects left from earlier calls don't matter.
        const auto& lights = battleScene()->getMap().getFrontEffectLayer().nodes();
        std::size_t before = lights.size();
        Fights::showSkill(hit, caster, {});
        return lights.size() > before;
    };
    EXPECT_TRUE(shows(mainPlayer()) && shows(*mainPlayer().getPet()));
    Settings::setSettings(SETTINGS_ID_MASK_EFFECT, true);
    EXPECT_TRUE(shows(mainPlayer()) && !shows(*mainPlayer().getPet()));
}

TEST_F(EarlierWorldPlay, AMagicWeaponThatAttacksWhileItFadesInStaysVisible) {
    game.hero().setExtKung(10001);
    ExtKung& weapon = *mainPlayer().getExtKung();
    int casts = 0;
    // Counts the cast and accepts it: after the increment casts is at least 1, so the result is
    // true.
    weapon.onCast = [&casts](int) { return ++casts > 0; };
    weapon.setPosition(weapon.getPosition() + Vec2{900, 0});  // far away, so it reappears beside the player
    game.run(1);
    EXPECT_EQ(casts, 1);
    EXPECT_EQ(weapon.getOpacity(), 255);
}

TEST_F(EarlierWorldPlay, InTheSiegeThePlayerHasNoPetAlsoAfterLosingHisChariot) {
    constexpr int chariot = 2511101;
    auto areThere = [] { return mainPlayer().getPet()->isVisible() && mainPlayer().getExtKung()->isVisible(); };
    game.hero().setPetArmour(10001);
    game.hero().setExtKung(10001);
    EXPECT_TRUE(areThere());
    // The row belongs to the shared configuration, so the change reaches beyond this test until
    // the usual type is put back. The check in between is an EXPECT, which lets the test go on to
    // that restoring line even when it fails.
    auto& map = const_cast<SceneRow&>(conf::scene().at(TestWorld::village));
    int usual = std::exchange(map.maptype, BattleDefine::MAP_TYPE_CITY_BATTLE);
    // Taking the figure and dropping it again makes the player return to his normal look while the
    // map already counts as a siege.
    game.hero().setFigrueId(chariot);
    game.hero().setFigrueId(0);
    EXPECT_FALSE(areThere());
    map.maptype = usual;
    game.goTo(103, {1500, 900});
    EXPECT_TRUE(areThere());
}

TEST_F(EarlierWorldPlay, PetsOfOthersShowUpToTheMapsLimit) {
    auto pets = [] { return battleScene()->getMap().getPetCount(); };
    int before = pets();
    for (int i = 1; i <= 4; ++i) {
        SeenPlayer owner = passerBy(i, game.here() + Vec2{float(i * 40), 60});
        owner.petArmour = 10001;
        game.receive(SC_MAP_SEEPLAYER{owner});
    }
    game.run(2);
    // Four owners with pets arrive but three pets are added; counting from before leaves out those
    // already on the map.
    EXPECT_EQ(pets(), before + 3);
}

TEST_F(EarlierWorldPlay, ChangedPlayersAppearWithoutWeaponAndPet) {
    game.hero().setPetArmour(10001);
    // The pet object must exist even while hidden, since it is read without a null check; the
    // weapon is judged by whether the figure has that part at all.
    auto shows = [] {
        return std::pair(mainPlayer().getPet()->isVisible(), bool(mainPlayer().figure().get(Figure::weapon)));
    };
    EXPECT_EQ(shows(), std::pair(true, true));
    game.hero().setFigrueId(conf::figure_cfg().rows().front().id);
    game.goTo(103, {1500, 900});
    EXPECT_EQ(shows(), std::pair(false, false));
    game.hero().setFigrueId(0);
    EXPECT_EQ(shows(), std::pair(true, true));
}

TEST_F(EarlierWorldPlay, TheEscortedLadyFloatsBehindThePlayer) {
    auto lady = [] { return battleScene()->getMap().getRoleLayer().getChildByType("Beauty"); };
    game.hero().setConvoyLevel(1);
    ASSERT_TRUE(lady());
    game.tapGround(game.here() + Vec2{400, 0});
    ASSERT_TRUE(game.untilIdle());
    // The walk covers 400, so a lady who stayed behind would exceed this distance.
    EXPECT_LE(Math::distance(lady()->getPosition(), game.here()), 251);
    game.goTo(103, {1500, 900});
    game.run(0.5);
    EXPECT_LE(Math::distance(lady()->getPosition(), game.here()), 251);
    game.hero().setConvoyLevel(0);
    EXPECT_FALSE(lady());
}

TEST_F(EarlierWorldPlay, SettingsHidePetsAndWings) {
    using Line = Event::ChangeMountFigureShowState::Line;
    game.hero().setPetArmour(10001);
    game.hero().setWing(10001);
    auto shows = [] {
        return std::pair(mainPlayer().getPet()->isVisible(), bool(mainPlayer().figure().get(Figure::wing)));
    };
    EXPECT_EQ(shows(), std::pair(true, true));
    eventBus().dispatch(Event::ChangeMountFigureShowState{Line::pet, false});
    eventBus().dispatch(Event::ChangeMountFigureShowState{Line::wing, false});
    EXPECT_EQ(shows(), std::pair(false, false));
    // The new map must respect the lines switched off before the journey, not just the figures
    // present at that moment.
    game.goTo(103, {1500, 900});
    EXPECT_EQ(shows(), std::pair(false, false));
    eventBus().dispatch(Event::ChangeMountFigureShowState{Line::pet, true});
    eventBus().dispatch(Event::ChangeMountFigureShowState{Line::wing, true});
    EXPECT_EQ(shows(), std::pair(true, true));
}

}
