/*
 * Tests heroes, pets, skill effects, damage numbers and magic weapons in a plain MainScene,
 * without a StageScene behind them. The fixture puts a hero at x = 100 and his enemy 200 pixels to
 * the right, and adds one layer for effects behind and one for those in front. Skills and damage
 * numbers put their nodes into these layers, so tests judge them by what the layers hold. Time
 * passes only in run() or game.run(): what is read before that shows what a call does at once, and
 * an empty layer after it shows that an effect has removed itself.
 */
#include "config/SkillRow.h"
#include "core/scene/MainScene.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/earlier/actors/Actors.h"
#include "qkgame/view/render/ModelResManager.h"

#include <set>

using namespace BattleDefine;

namespace earlier {

// The prefix "S1." matters: a test expects it to be missing from the name over his head. Mount and
// wing are left at their defaults, and the tests that need them set them later.
static SeenPlayer swordswoman() {
    return {.playerId = PlayerId(7),
            .playerName = "S1.阿青",
            .actor = {.hp = 100, .maxHp = 100},
            .sex = SEX_WOMAN,
            .dressId = 21010010,
            .arms = 10001,
            .extKung = 10001};
}

struct Staged : testing::Test {
    TestClient game;
    Ref<MainScene> scene = make<MainScene>();
    Ref<Control> front = create<Control>(), back = create<Control>();
    Ref<Hero> hero, enemy;

    Staged() {
        stage().replaceScene(scene);
        hero = put({100, 100});
        enemy = put({300, 100});
        hero->setTarget(enemy.get());
        scene->addNode(back);
        scene->addNode(front);
    }
    Ref<Hero> put(Vec2 at, const SeenPlayer& seen = swordswoman()) {
        auto made = create<Hero>(make<PlayerVo>(seen));
        made->setPosition(at);
        scene->addNode(made);
        return made;
    }
    void run(double seconds) {
        textures().finish();
        game.run(seconds);
    }
    // The skill gets the enemy as its target even if the hero has none. No reference to it is kept
    // here, so after show() the effect has to last without help from the test.
    void cast(int skillId) {
        auto skill = make<Skill>(SkillLogic{.id = skillId, .master = hero.get(), .targets = {enemy.get()}});
        front->addNode(skill->getFrontNode());
        back->addNode(skill->getBackNode());
        skill->show();
    }
    // A part that doesn't exist and one that is hidden both count as not worn.
    bool wears(Figure::Part part) const {
        const ModelRo* model = hero->figure().get(part);
        return model && model->isVisible();
    }
};

TEST_F(Staged, TheNameOverAPlayerOmitsHisServer) {
    struct Named : Hero {
        using Hero::Hero, Hero::title_;
    };
    auto named = create<Named>(make<PlayerVo>(swordswoman()));
    EXPECT_EQ(named->title_->getNameLabel().getString(), "阿青");
}

TEST_F(Staged, ADeadHeroStaysDead) {
    hero->setHp(0);
    // Once the hit points have reached 0, a later value is ignored, so 40 doesn't revive him.
    hero->setHp(40);
    EXPECT_EQ(hero->getHp(), 0);
}

TEST_F(Staged, ASkillsEffectContinuesWithoutItsCaster) {
    cast(ICE_SKY_SKILL_ID);
    run(0.1);
    // Gives up the fixture's reference as well as the parent's. From here on `hero` is null and
    // the test must not use it.
    std::exchange(hero, nullptr)->removeFromParent();
    run(1);
    // The effect is still there 1.1 s after the cast, with its caster gone, and has removed itself
    // by 6.1 s.
    EXPECT_FALSE(front->nodes().empty());
    run(5);
    EXPECT_TRUE(front->nodes().empty());
}

TEST_F(Staged, FivePlainAttacksRepeatAndEachCallsBack) {
    run(2);
    std::vector<int> hits;
    // Six attacks for five poses: the sixth must show the first pose again.
    for (int i = 0; i < 6; ++i) {
        bool ended = false;
        hero->playAttackWithBlade([&] { ended = true; });
        // The pose is set by the call itself, so it is read before any time passes. The 1.2 s
        // afterwards let the attack finish and call back, yet don't restart the series.
        hits.push_back(hero->figure().action());
        run(1.2);
        EXPECT_TRUE(ended);
    }
    EXPECT_THAT(hits, testing::ElementsAre(MODEL_RES_ACTION_ATT1, MODEL_RES_ACTION_ATT2, MODEL_RES_ACTION_ATT3,
                                           MODEL_RES_ACTION_ATT4, MODEL_RES_ACTION_ATT5, MODEL_RES_ACTION_ATT1));
    hero->getVo().setWing(10001);
    for (int i = 0; i < 5; ++i) {
        hero->playAttack();
        // Only 0.1 s, so that the wing is looked at while the attack is still going on.
        run(0.1);
        EXPECT_TRUE(wears(Figure::wing)) << "also in an attack for which the wing has no pictures";
    }
}

TEST_F(Staged, AHeroTurnsAroundInStepsExceptForASkill) {
    run(2);
    // Since y grows upwards, {0, -90} is a point below him. `shown` omits the direction he starts
    // from: the first one read is already a step further. Half turns between up and down go by way
    // of the right.
    const struct {
        Direction from;
        Vec2 towards;
        std::vector<int> shown;
    } cases[] = {
        {DIRECTION_UP, {0, -90}, {DIRECTION_RIGHT_UP, DIRECTION_RIGHT, DIRECTION_RIGHT_DOWN, DIRECTION_DOWN}},
        {DIRECTION_DOWN, {0, 90}, {DIRECTION_RIGHT_DOWN, DIRECTION_RIGHT, DIRECTION_RIGHT_UP, DIRECTION_UP}},
        {DIRECTION_LEFT_UP, {90, -90}, {DIRECTION_UP, DIRECTION_RIGHT_UP, DIRECTION_RIGHT, DIRECTION_RIGHT_DOWN}},
        {DIRECTION_LEFT, {0, 90}, {DIRECTION_LEFT_UP, DIRECTION_UP}},
        {DIRECTION_RIGHT, {90, 0}, {DIRECTION_RIGHT}}};
    for (const auto& turn : cases) {
        hero->setDirection(turn.from);
        hero->updateDirection(hero->getPosition() + turn.towards);
        // getDirection() has the final direction at once; only the shown one goes there in steps.
        EXPECT_EQ(hero->getDirection(), turn.shown.back());
        std::vector<int> shown;
        // A quarter of a second at 60 frames a second must be enough for a turn of four steps.
        // Repeated directions are stored once, so the time spent on each doesn't matter.
        for (int i = 0; i < 15; ++i) {
            int now = hero->shownDirection(MODEL_RES_ACTION_STAND);
            if (shown.empty() || shown.back() != now) shown.push_back(now);
            run(1 / 60.0);
        }
        EXPECT_EQ(shown, turn.shown);
    }
    hero->updateDirection(hero->getPosition() - Vec2{90, 0});
    // setDirection() cuts short the turn that has just begun: he faces up, with no steps left to
    // show.
    hero->setDirection(DIRECTION_UP);
    run(0.3);
    EXPECT_TRUE(hero->figure().get(Figure::body)->isPlaying(MODEL_RES_ACTION_STAND, DIRECTION_UP)) << "set at once";
    hero->updateDirection(hero->getPosition() - Vec2{90, 0});
    // The same turn to the left, but a skill needs its direction immediately, so the steps are
    // skipped.
    hero->setState(ROLE_STATE_SKILL);
    EXPECT_EQ(hero->shownDirection(MODEL_RES_ACTION_STAND), DIRECTION_LEFT);
}

TEST_F(Staged, TheSwordsLightAppearsAtTheAttack) {
    run(2);
    for (Direction direction : {DIRECTION_LEFT, DIRECTION_RIGHT}) {
        hero->setDirection(direction);
        hero->playAttackWithBlade();
        const auto& layers = hero->figure().rider().nodes();
        // The light has no accessor of its own and is found among the rider's nodes by its
        // z-order.
        auto* light = findIn(layers, int(RenderObjectConsts::ZOrders::KnifeLight), &engine::Node::getZOrder);
        ASSERT_TRUE(light);
        // The left side uses the mirrored picture, hence a horizontal scale of -1.
        EXPECT_EQ(light->getScaleX(), direction == DIRECTION_LEFT ? -1 : 1);
    }
}

TEST_F(Staged, ClothesAndMountFollowTheRecord) {
    run(2);
    hero->playStand();
    EXPECT_TRUE(wears(Figure::weapon) && wears(Figure::shadow));
    hero->getVo().setRide(10001);
    hero->getVo().setIsRide(ROLE_RIDE_STATE_UP);
    // Read without any time passing: the seat height is there as soon as the record changes,
    // before a hop could end.
    EXPECT_EQ(hero->getStandHeight(), 21);
    EXPECT_TRUE(wears(Figure::horseBack) && wears(Figure::horseFront));
    // The moving mount consists of a back and a front part and replaces his shadow. The horseStand
    // part belongs to the other riding state, tested below.
    EXPECT_FALSE(wears(Figure::shadow) || wears(Figure::horseStand));
    hero->playMove();
    EXPECT_TRUE(hero->figure().get(Figure::horseBack)->isPlaying(MODEL_RES_ACTION_MOVE, DIRECTION_RIGHT_DOWN));
    hero->getVo().setIsRide(ROLE_RIDE_STATE_STAND);
    EXPECT_TRUE(wears(Figure::horseStand));
    EXPECT_FALSE(wears(Figure::horseBack));
    hero->playDie();
    // Death takes away the mount as well as the weapon.
    EXPECT_FALSE(wears(Figure::horseStand) || wears(Figure::weapon));
}

TEST_F(Staged, PetsOfAnyHeightStandOnTheirClouds) {
    // A set keeps equal values once, so a size of 1 means that the three armours give exactly the
    // same offset.
    std::set<float> heights;
    for (int armour : {10001, 10003, 10005}) {
        auto pet = create<Pet>(make<PetVo>(SeenPlayer{.playerId = PlayerId(7), .petArmour = armour}), nullptr);
        heights.insert(pet->figure().get(Figure::horseStand)->getOffset().y);
    }
    EXPECT_EQ(heights.size(), 1u);
}

TEST_F(Staged, AHiddenFigureShowsItsCurrentActionWhenVisibleAgain) {
    run(2);
    hero->maskFigure(true);
    bool ended = false;
    hero->playAttack([&] { ended = true; });
    // Nobody sees the attack, so it calls back at once instead of after its pose. No time has
    // passed here.
    EXPECT_TRUE(ended);
    // Given while he is hidden; the figure must catch up with it when the mask goes.
    hero->playMove();
    hero->maskFigure(false);
    EXPECT_TRUE(hero->figure().get(Figure::weapon)->isPlaying(MODEL_RES_ACTION_MOVE, DIRECTION_RIGHT_DOWN));
}

TEST_F(Staged, EachSkillShowsItsEffectsAndRemovesThem) {
    // Some effects may use this layer of the main scene too. It is counted before and after, since
    // it needn't be empty at the start.
    int covers = mainScene().uiEffectLayer().getChildrenCount();
    for (const SkillRow& skill : conf::skill().rows()) {
        // A row without an effect type shows nothing, so there is nothing to check.
        if (!skill.effect_type) continue;
        cast(skill.id);
        run(0.1);
        // Effects of type 20 are put on the caster himself and leave the front layer empty.
        bool isOnHimself = skill.effect_type == 20;
        EXPECT_EQ(front->nodes().empty(), isOnHimself) << skill.name;
        // No effect may last longer than about five seconds, or it would also disturb the check
        // for the next skill.
        run(5);
        EXPECT_TRUE(front->nodes().empty() && back->nodes().empty()) << skill.name;
    }
    EXPECT_EQ(mainScene().uiEffectLayer().getChildrenCount(), covers);
}

TEST_F(Staged, EffectsPointAtTheTargetOrStraightAhead) {
    auto turnOf = [&] {
        // The newest skill is the last node of the layer, which matters for the second cast, while
        // the first is still there.
        const engine::Node& skill = *front->nodes().back();
        return skill.nodes().front()->getRotation();
    };
    cast(2);
    // The enemy is directly to the right, which gives 90. Without a target his own direction
    // counts, and down gives 180, so 0 points up.
    EXPECT_EQ(turnOf(), 90);
    hero->setTarget(nullptr);
    hero->setDirection(DIRECTION_DOWN);
    cast(2);
    EXPECT_EQ(turnOf(), 180);
}

TEST_F(Staged, AnUnknownSkillShowsNothingAndUnknownClothesTheDefault) {
    cast(123456);
    SeenPlayer stranger = swordswoman();
    // Neither id is expected in the tables. The body must fall back to model 1100 instead of being
    // left out.
    stranger.dressId = 99;
    stranger.arms = 98;
    Ref<Hero> drawn = put({}, stranger);
    run(2);
    EXPECT_TRUE(front->nodes().empty());
    EXPECT_EQ(drawn->figure().get(Figure::body)->getModelId(), 1100);
}

TEST_F(Staged, DamageNumbersShowTheTypeOfTheHit) {
    // The value is 12 in each case, so differences in the text come from the attacker and the type
    // of the hit alone.
    struct {
        AttackerType kind;
        BattleHurtType type;
        const char* text;
    } cases[] = {{BATTLE_ATTCKER_TYPE_ROLE, BATTLE_HURT_TYPE_NORMAL, "12"},
                 {BATTLE_ATTCKER_TYPE_ROLE, BATTLE_HURT_TYPE_CRIT, "!#$"},
                 {BATTLE_ATTCKER_TYPE_ROLE, BATTLE_HURT_TYPE_CURE, "ZQR"},
                 {BATTLE_ATTCKER_TYPE_ROLE, BATTLE_HURT_TYPE_PARRY, "[12"},
                 {BATTLE_ATTCKER_TYPE_PET, BATTLE_HURT_TYPE_NORMAL, ";=>"}};
    for (auto [kind, type, text] : cases) EXPECT_EQ((HurtNumber{kind, type, 12}.text()), text);

    // The attacker is to the left of the enemy, so the number must fly to the right.
    doArenaHurtEffect(*enemy, hero->getPosition(), BATTLE_ATTCKER_TYPE_ROLE, BATTLE_HURT_TYPE_CRIT, 12, *front);
    run(0.3);
    EXPECT_GT(front->nodes().front()->getPositionX(), enemy->getPositionX() + 100) << "away from the attacker";
    run(1.5);
    EXPECT_TRUE(front->nodes().empty());
}

TEST_F(Staged, OfManyDamageNumbersTheNewestComeFirst) {
    HurtManager numbers;
    // Nine numbers wait at the same time. Twenty frames would be enough to show them all, but the
    // newest five appear and 1 to 4 are dropped.
    for (int i = 1; i <= 9; ++i) numbers.doEnemyHurtEffect(*enemy, {}, {.value = i});
    for (int i = 0; i < 20; ++i) numbers.onFrame(*front);
    std::string shown;
    for (auto& label : front->nodes()) shown += dynamic_cast<Label&>(*label).getString();
    EXPECT_EQ(shown, "98765");
}

TEST_F(Staged, SimultaneousDamageNumbersDontOverlap) {
    HurtManager numbers;
    // Equal values give labels of the same size, so any gap between them comes from their placing.
    for (int i = 0; i < 5; ++i) numbers.doEnemyHurtEffect(*enemy, {}, {.value = 1234});
    for (int i = 0; i < 10; ++i) numbers.onFrame(*front);
    run(0.3);
    const auto& shown = front->nodes();
    ASSERT_EQ(shown.size(), 5u);
    for (std::size_t i = 0; i < shown.size(); ++i) {
        // Compares each pair once: ten pairs for five numbers.
        for (std::size_t j = 0; j < i; ++j)
            EXPECT_TRUE(shown[i]->getBoundingBox().intersection(shown[j]->getBoundingBox()).empty())
                << i << " and " << j;
    }
}

TEST_F(Staged, AMagicWeaponRestsCirclesAndFollows) {
    auto weapon = create<ExtKung>(10001, *hero);
    scene->addNode(weapon);
    auto fly = [&](double seconds) {
        for (double t = 0; t < seconds; t += 0.1) {
            // Nothing else moves the weapon here, so its onFrame() is called by hand with the same
            // time step as the game.
            weapon->onFrame(0.1f);
            game.run(0.1);
        }
    };
    // Taken before anything moves. The place depends on where the hero stands, so the checks below
    // shift it by his own steps.
    Vec2 rest = weapon->getDestLocation();
    fly(5);
    EXPECT_EQ(weapon->getPosition(), rest);
    fly(3);
    EXPECT_EQ(weapon->getStatus(), ExtKung::Status::rotate);
    hero->setPosition(400, 100);
    fly(1);
    EXPECT_EQ(weapon->getStatus(), ExtKung::Status::chase);
    // He has moved 300 pixels, and after a second the weapon is still behind its new place.
    EXPECT_LT(weapon->getPositionX(), rest.x + 300);
    hero->setPosition(3000, 100);
    fly(0.3);
    // At this distance it doesn't fly but is put beside him at once: from x = 100 to x = 3000
    // makes 2900.
    EXPECT_EQ(weapon->getPosition(), rest + Vec2(2900, 0));
}

}
