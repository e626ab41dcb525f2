/*
 * Checks the pet, the escorted lady and the magic weapon that accompany a player. The owner is
 * moved, or his record is changed, and the companions must react by themselves as time passes.
 * Distances from the owner show whether they follow, and a low opacity shows that one has just
 * been put in a new place and is fading in. The last test also counts the objects in the grid,
 * which companions must leave together with their owner.
 */
#include "qkgame/model/util/AoiManager.h"
#include "qkgame/view/scene/scene_objects/companions/BeautySo.h"
#include "qkgame/view/scene/scene_objects/companions/ExtKungSo.h"
#include "qkgame/view/scene/scene_objects/companions/PetSo.h"
#include "qkgame/view/scene/tests/Visitors.h"

static float between(const BaseSo& one, const BaseSo& other) {
    return (one.getPosition() - other.getPosition()).length();
}

static int opacityOf(const BaseSo& so) { return so.getRo()->getNode()->getOpacity(); }

TEST(WorldCompanions, ThePetFollowsStrollsAndIsPutBesideItsOwnerWhenFarBehind) {
    SceneTest game;
    PlayerSo& owner = meet(game, strangerAt(game.here() + Vec2{500, 0}));
    PetSo& pet = *owner.getPetSo();
    owner.doMove(game.here());
    ASSERT_TRUE(game.until([&] { return owner.isIdleState() && pet.isIdleState(); }));
    EXPECT_LE(between(pet, owner), 200);
    // While its owner stands still the pet sets off by itself within 4 s, and its stroll ends 100
    // away from him.
    ASSERT_TRUE(game.until([&] { return pet.isMoveState(); }, 4));
    ASSERT_TRUE(game.until([&] { return pet.isIdleState(); }));
    EXPECT_NEAR(between(pet, owner), 100, 1);

    // At 700 away the pet is too far behind to walk. It is put beside its owner within 0.1 s and
    // is still faint from fading in.
    pet.getVo().setPosition(owner.getPosition() + Vec2{700, 0});
    owner.doMove(game.here() - Vec2{300, 0});
    game.run(0.1);
    EXPECT_LT(between(pet, owner), 130);
    EXPECT_LT(opacityOf(pet), 100);
}

TEST(WorldCompanions, ThePetAndTheLadyOfAPlayerWhoWasSlowKeepUpWithHimLater) {
    SceneTest game;
    SeenPlayer slow = strangerAt(game.here() + Vec2{500, 0});
    slow.actor.speed = 60;
    PlayerSo& owner = meet(game, slow);
    owner.getVo().setConvoyLevel(1);
    // Both companions exist by now, made when he was slow. In 2.5 s he covers 500; at the old
    // speed of 60 they would cover 150 and be some 350 behind, over the limit of 270.
    owner.getVo().setSpeed(200);
    owner.doMove(game.here() - Vec2{500, 0});
    game.run(2.5);
    EXPECT_LT(between(*owner.getPetSo(), owner), 270);
    EXPECT_LT(between(*owner.getBeautySo(), owner), 270);
}

TEST(WorldCompanions, TheMagicWeaponWaitsCirclesAndChases) {
    using State = ExtKungSo::State;
    SceneTest game;
    PlayerSo& owner = meet(game, strangerAt(game.here()));
    ExtKungSo& weapon = *owner.getExtKungSo();
    // After 5.5 s the weapon still waits in its place, 2 s later its circle has taken it to the
    // far left of its owner, and within another 2.7 s it waits again.
    game.run(5.5);
    EXPECT_EQ(weapon.getPosition(), weapon.getWaitPosition());
    game.run(2);
    EXPECT_LT(weapon.getPosition().x, owner.getPosition().x - 90);
    ASSERT_TRUE(game.until([&] { return weapon.getState() == State::Wait; }, 2.7));

    owner.doMove(game.here() + Vec2{200, 0});
    game.run(0.5);
    EXPECT_EQ(weapon.getState(), State::Chase);
    EXPECT_TRUE(game.until([&] { return weapon.getState() == State::Wait; }, 4));
    owner.getVo().setPosition(game.here() - Vec2{700, 0});
    game.run(0.1);
    EXPECT_EQ(weapon.getPosition(), weapon.getWaitPosition());
    EXPECT_LT(opacityOf(weapon), 100);
}

TEST(WorldCompanions, TheMainPlayersCompanionsJoinHisFights) {
    SceneTest game;
    game.hero().getVo().setPetArmour(10001);
    game.hero().getVo().setExtKung(10001);
    game.run(3.5);
    ActorId ape = game.spawn(1201, {80, 0});
    game.tap(ape);
    game.run(3);
    auto petSkills = game.sent<CS_BATTLE_PETSKILL>();
    ASSERT_FALSE(petSkills.empty());
    EXPECT_EQ(petSkills[0].targets, list(ape));
    // In the same 3 s the pet may strike repeatedly, but the magic weapon is used once.
    EXPECT_EQ(game.sent<CS_BATTLE_FBSKILL>().size(), 1u);

    // Here true hides the pet. After the change of map it must be near its owner again and still
    // be hidden.
    game.hero().showOrHideFigure(PlayerSo::FigureLine::pet, true);
    game.goTo(102, {2480, 1185});
    EXPECT_LT(between(*game.hero().getPetSo(), game.hero()), 200);
    EXPECT_FALSE(game.hero().getPetSo()->getRo()->getNode()->isVisible());
}

TEST(WorldCompanions, OnlyOneLadyIsEscortedAndCompanionsLeaveTheGrid) {
    SceneTest game;
    std::size_t before = aoiManager().objectCount();
    PlayerSo& escort = meet(game, strangerAt(game.here()));
    escort.getVo().setConvoyLevel(1);
    std::size_t escorting = aoiManager().objectCount();
    escort.getVo().setConvoyLevel(2);
    // The second lady replaces the first, so the grid holds as many objects as before.
    EXPECT_EQ(aoiManager().objectCount(), escorting);

    escort.doMove(game.here() - Vec2{500, 0});
    game.run(3.5);
    EXPECT_NEAR(between(*escort.getBeautySo(), escort), 250, 15);
    game.receive(SC_MAP_REMOVEPLAYER{escort.getVo().getPlayerId()});
    EXPECT_EQ(aoiManager().objectCount(), before);
}
