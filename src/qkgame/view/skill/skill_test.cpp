/*
 * Drives the skill view and the flying numbers through a simulated game, with actors that arrive
 * as server messages. Each fixture test starts with a fresh scene holding the main player and one
 * wolf, lets game time run in measured steps, and then looks at the view's counters, the layers'
 * nodes or the offset of the world. Many waits are chosen to fall just before or after a change,
 * so altering an effect's timing can break tests that seem unrelated to it.
 */
#include "core/scene/MainScene.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/settings/Settings.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/flyText/FlyTextUtil.h"
#include "qkgame/view/flyText/FlyTexts.h"
#include "qkgame/view/render/AnimationRo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/scene/scene_objects/companions/PetSo.h"
#include "qkgame/view/scene/tests/SceneTest.h"
#include "qkgame/view/skill/SkillEffectUtil.h"
#include "qkgame/view/skill/SkillView.h"

using namespace BattleDefine;

namespace {

constexpr int plainHit = 1, rageSkill = 5, petSkill = 3001, weaponSkill = 4001, trap = 820501;

// The order of the members matters: view, wolf and me are all initialised through game, and
// meeting the wolf needs the running scene.
struct SkillShow : testing::Test {
    SceneTest game;
    SkillView& view = sceneView()->skillView();
    ActorId wolf = meetWolf(1), me = game.hero().getObjId();

    SeenActor near(Vec2 away) {
        Vec2 at = game.here() + away;
        return {.posX = int(at.x), .posY = int(at.y), .speed = 200, .hp = 100, .maxHp = 100};
    }
    ActorId meetWolf(int number) {
        game.receive(SC_MAP_SEEMONSTER{{.monId = ActorId(80000 + number), .monTid = 1004, .actor = near({200, 0})}});
        game.run(0.1);
        return ActorId(80000 + number);
    }
    PlayerSo& meetPlayer(int number, int sex) {
        game.receive(SC_MAP_SEEPLAYER{{.playerId = PlayerId(70000 + number),
                                       .playerName = "过客",
                                       .actor = near({-100, 0}),
                                       .level = 40,
                                       .sex = sex,
                                       .dressId = 21010001,
                                       .petArmour = 10001}});
        game.run(0.1);
        return *sceneView()->getPlayer(ActorId(70000 + number));
    }
    // The id must belong to an actor in the scene, as the result is dereferenced unchecked.
    ActorSo& actor(ActorId id) { return *sceneView()->getActor(id); }

    // Loading is finished first, so that the result is playing time alone. It fails if something
    // still plays after 6 seconds.
    double secondsUntilOver() {
        textures().finish();
        double start = timers().now();
        EXPECT_TRUE(game.until([&] { return view.playingCount() == 0; }, 6));
        return timers().now() - start;
    }
    // An actor without a look of its own counts as unlit.
    bool isLit(ActorId id) {
        const engine::Look* look = actor(id).getRo()->getPartsNode(RenderObjectConsts::Parts::Body)->ownLook();
        return look && look->effect == engine::Effect::highlight;
    }

    static std::vector<SkillResult> hit(ActorId target, BattleHurtType type, std::int64_t value) {
        return {{.targetId = target, .hp = 50, .hurtList = {{type, value}}}};
    }
    // Reads the texts in the order of the layer's nodes and leaves out those still hidden. The
    // cast requires that the layer holds nothing but labels.
    static std::vector<std::string> numbers() {
        std::vector<std::string> texts;
        for (auto& node : sceneView()->textFlyLayer().nodes()) {
            if (node->isVisible()) texts.push_back(static_cast<Label&>(*node).getString());
        }
        return texts;
    }
};

}

TEST_F(SkillShow, EachEffectLastsItsTimeLeavesNothingAndPlaysAgain) {
    const std::size_t front = view.frontLayer().nodes().size(), back = view.backLayer().nodes().size();
    const std::size_t overScreens = mainScene().uiEffectLayer().nodes().size();
    // Seconds from the cast until nothing plays any more, for each skill. The trap's time includes
    // the wait before its burst.
    const std::pair<int, double> times[] = {{2, 0.55},   {3, 1.76}, {4, 0.7},  {rageSkill, 4},
                                            {7, 1.7},    {8, 1.59}, {9, 0.87}, {weaponSkill, 0.42},
                                            {trap, 2.34}};
    for (auto [skill, seconds] : times) {
        for (int round = 0; round < 2; ++round) {
            textures().finish();
            // Nobody has the id 12345, so effects with targets must cope with one that can't be
            // found.
            view.playSkill(skill, game.hero(), {wolf, ActorId(12345)}, game.here());
            EXPECT_NEAR(secondsUntilOver(), seconds, 0.12) << "skill " << skill;
        }
        // Two rounds leave one idle effect, not two, because the second round took the first one's
        // effect from the pool. The rage skill and the special effects are not kept.
        EXPECT_EQ(view.idleCount(skill), skill < 10 && skill != rageSkill ? 1 : 0) << "skill " << skill;
    }
    // Closing effects and shakes may outlast the skill, so they get time to go before the nodes
    // are counted.
    game.run(0.5);
    EXPECT_EQ(view.frontLayer().nodes().size(), front);
    EXPECT_EQ(view.backLayer().nodes().size(), back);
    EXPECT_EQ(mainScene().uiEffectLayer().nodes().size(), overScreens);
    EXPECT_EQ(sceneView()->rootLayer().getOffset(), Vec2{});
}

TEST_F(SkillShow, MarkedGroundBurstsEarlierOnASlowLine) {
    // The delay is in milliseconds: 600 takes 0.6 seconds off the wait, so 1.74 of the 2.34
    // remain.
    master().login().netDelay = 600;
    textures().finish();
    view.playSkill(trap, game.hero(), {}, game.here());
    EXPECT_NEAR(secondsUntilOver(), 2.34 - 0.6, 0.12);
}

TEST_F(SkillShow, ThreeEffectsAreKeptAndAChangeOfMapEndsThoseThatPlay) {
    // All four start before one has ended, so none can come from the pool. Afterwards three are
    // kept and the fourth is dropped.
    for (int i = 0; i < 4; ++i) view.playSkill(2, game.hero());
    secondsUntilOver();
    EXPECT_EQ(view.idleCount(2), 3);

    auto coversTheScreen = [] {
        auto isIceSky = [](const auto& node) { return node->getName() == "iceSky"; };
        return std::ranges::any_of(mainScene().uiEffectLayer().nodes(), isIceSky);
    };
    view.playSkill(rageSkill, game.hero());
    game.run(0.3);
    EXPECT_TRUE(coversTheScreen());
    // A shake must be under way here, or the check for a zero offset after the change of map would
    // prove nothing.
    EXPECT_NE(sceneView()->rootLayer().getOffset(), Vec2{});
    game.goTo(102, {600, 800});
    EXPECT_FALSE(coversTheScreen());
    EXPECT_EQ(sceneView()->rootLayer().getOffset(), Vec2{});
    // The rage skill lasts 4 seconds. Running on for that long would bring out steps or callbacks
    // that survived the change of map.
    game.run(4);
}

TEST_F(SkillShow, AShakeGoesOutAndBackAndASecondOneIsIgnored) {
    std::string log;
    view.shakeScreen(1, 0.1f, 6, 6, [&] { log += "first"; });
    view.shakeScreen(9, 0.1f, 50, 50, [&] { log += "second"; });
    // Just short of the 0.1 seconds of one move, when the offset is near its full range of 6. The
    // next 0.099 lead to the opposite side.
    game.run(0.099);
    Vec2 out = sceneView()->rootLayer().getOffset();
    EXPECT_NEAR(std::abs(out.x), 6, 0.3);
    game.run(0.099);
    EXPECT_NEAR(sceneView()->rootLayer().getOffset().y, -out.y, 0.3);
    game.run(2);
    // The ignored shake doesn't call its onEnd either, not even after the first one is over.
    EXPECT_EQ(log, "first");
}

TEST_F(SkillShow, AShakeNeverShowsWhatLiesBeyondTheMap) {
    // With the world at x = 0, a positive offset would uncover the space left of the map.
    game.goTo(game.village, {400, 810});  // the left edge holds the camera
    Layer& world = sceneView()->rootLayer();
    ASSERT_EQ(world.getPosition().x, 0);
    view.shakeScreen(1, 0.1f, 12, 12);
    float leftmost = 0, rightmost = 0;
    // The offset is sampled in each of 20 frames, a third of a second in all, so that a brief
    // excursion to the wrong side isn't missed.
    for (int frame = 0; frame < 20; ++frame) {
        game.run(1.0 / 60);
        leftmost = std::min(leftmost, world.getOffset().x);
        rightmost = std::max(rightmost, world.getOffset().x);
    }
    // The shake must still swing to the permitted side; an offset that stayed at 0 would pass the
    // other check.
    EXPECT_LT(leftmost, -8);
    EXPECT_EQ(rightmost, 0);
}

TEST_F(SkillShow, OtherPlayersEffectsAreLimitedButOneOfTheOtherSexIsExempt) {
    PlayerSo &sameSex = meetPlayer(1, int(master().attributes().sex)),
             &followed = meetPlayer(2, !int(master().attributes().sex));
    PlayerSo& another = meetPlayer(3, !int(master().attributes().sex));
    // Tells whether a cast added a playing effect. It really casts, so each call counts towards
    // the limit and the order of the calls matters.
    auto shows = [&](ActorSo& caster, int skill = 3) {
        int before = view.playingCount();
        view.playSkill(skill, caster);
        return view.playingCount() > before;
    };
    // The first player of the other sex becomes the exempt one. The next three casts, from both
    // other players, fill the limit, and the two after them are refused.
    EXPECT_TRUE(shows(followed));
    EXPECT_TRUE(shows(sameSex) && shows(sameSex) && shows(another));
    EXPECT_FALSE(shows(sameSex) || shows(another));
    // The limit doesn't touch the exempt player, the main player or monsters, and another skill
    // has room of its own.
    EXPECT_TRUE(shows(followed) && shows(game.hero()) && shows(actor(wolf)) && shows(sameSex, 2));
    game.run(3.1);
    // The exemption has passed on: three casts of one player fill the limit, yet the fourth, by
    // another, still shows. So the player who was exempt before is now refused.
    EXPECT_TRUE(shows(sameSex) && shows(sameSex) && shows(sameSex) && shows(another));
    EXPECT_FALSE(shows(followed));

    // The setting hides other players and monsters, but neither the main player's effects nor a
    // trap, even a monster's.
    Settings::setSettings(SETTINGS_ID_MASK_EFFECT, true);
    EXPECT_FALSE(shows(another) || shows(actor(wolf)));
    EXPECT_TRUE(shows(game.hero()) && shows(actor(wolf), trap));
}

TEST_F(SkillShow, ATrapEndsWithItsCasterAndOnlyTheMainPlayersPetThrows) {
    view.playSkill(trap, actor(wolf), {}, game.here());
    game.receive(SC_MAP_REMOVEMONSTER{wolf});
    // Far below the trap's usual 2.34 seconds: it ends as soon as it finds its caster gone.
    EXPECT_LT(secondsUntilOver(), 0.2);

    wolf = meetWolf(2);
    view.playSkill(petSkill, *meetPlayer(1, 0).getPetSo(), {wolf});
    // The stranger's pet has an owner who isn't the main player, so its effect finishes within
    // start().
    EXPECT_EQ(view.playingCount(), 0);
    game.hero().getVo().setPetArmour(10001);
    ASSERT_TRUE(game.hero().getPetSo());
    view.playSkill(petSkill, *game.hero().getPetSo(), {wolf});
    // The light flies the distance to the wolf plus one screen width, so it takes longer than the
    // width alone would.
    EXPECT_GT(secondsUntilOver(), stage().width() / PET_SKILL_FLY_SPEED);
}

TEST_F(SkillShow, TargetsFlashArePushedBackAndRememberWhoKilledThem) {
    ActorId stranger = meetPlayer(1, 0).getObjId();
    auto result = hit(wolf, BATTLE_HURT_TYPE_NORMAL, 1);
    // A stranger's plain hit lights nothing up, while his skill 2 does. Further down, the main
    // player's plain hit does too.
    view.playHurtSkill(plainHit, stranger, result);
    EXPECT_FALSE(isLit(wolf));
    view.playHurtSkill(2, stranger, result);
    EXPECT_TRUE(isLit(wolf));
    game.run(0.4);
    EXPECT_FALSE(isLit(wolf));

    // The wolf stands at whole coordinates, so the conversion to int loses nothing and the
    // position can be compared exactly.
    Vec2 back = actor(wolf).getPosition() + Vec2{60, 0};
    view.playHurtSkill(plainHit, me, {{wolf, 50, BATTLE_MOVE_BREAK_BACK, int(back.x), int(back.y)}});
    EXPECT_TRUE(isLit(wolf));
    EXPECT_TRUE(game.until([&] { return actor(wolf).isHurtState(); }, 1));
    EXPECT_EQ(actor(wolf).getPosition(), back);

    // With 0 hp left the wolf is killed, and it keeps the place where its killer stood.
    view.playHurtSkill(weaponSkill, me, {{wolf, 0}});
    EXPECT_EQ(actor(wolf).getBeatFlyPoint(), game.here());
}

TEST(SkillAngles, PointFromTheCasterToHisTarget) {
    // Angle 0 points along +y and 90 along +x. Straight left gives -90, though its neighbours give
    // 225 and 315, and a target at the caster's own place gives 0.
    const std::pair<Vec2, float> angles[] = {{{0, 0}, 0},    {{0, 5}, 0},     {{5, 5}, 45},   {{5, 0}, 90},
                                             {{0, -5}, 180}, {{-5, -5}, 225}, {{-5, 0}, -90}, {{-5, 5}, 315}};
    for (auto [to, angle] : angles) EXPECT_NEAR(SkillEffectUtil::point2PointAngle({}, to), angle, 0.01);
}

TEST(FlyNumbers, EachKindOfHitHasItsOwnSigns) {
    using enum FlySource;
    struct Case {
        BattleHurtType type;
        FlySource kind;
        bool onMainPlayer;
        std::optional<std::string> text;
    };
    // The value is 105 throughout, so differences come only from the type, the source and who was
    // hit. An empty text means that nothing flies.
    const Case cases[] = {
        {BATTLE_HURT_TYPE_NORMAL, Player, false, "105"},   {BATTLE_HURT_TYPE_CRIT, Player, false, "!#kl"},
        {BATTLE_HURT_TYPE_FIXED, Pet, false, ";=<A"},      {BATTLE_HURT_TYPE_CRIT, Pet, false, ";:=<A"},
        {BATTLE_HURT_TYPE_CRIT, Fabao, false, "`baf"},     {BATTLE_HURT_TYPE_CRIT, Player, true, "GFK"},
        {BATTLE_HURT_TYPE_BLOOD, NotSkill, false, "GFK"},  {BATTLE_HURT_TYPE_DODGE, Player, true, ","},
        {BATTLE_HURT_TYPE_JUMP_DODGE, Player, false, "-"}, {BATTLE_HURT_TYPE_SHIELD_ABSORB, Player, true, ".baf"},
        {BATTLE_HURT_TYPE_CURE, Player, true, {}},         {BATTLE_HURT_TYPE_NORMAL, NotSkill, false, {}},
        {BATTLE_HURT_TYPE_PARRY, Player, false, {}}};
    for (const Case& one : cases) EXPECT_EQ((FlyNumber{{one.type, 105}, one.kind, one.onMainPlayer}.text()), one.text);
    // The sign is dropped.
    EXPECT_EQ((FlyNumber{{BATTLE_HURT_TYPE_NORMAL, -7}}.text()), "7");
}

TEST_F(SkillShow, NumbersFlyOnlyWhereTheMainPlayerFights) {
    ActorId stranger = meetPlayer(1, 0).getObjId();
    // Two hits by a stranger: the one on the wolf doesn't concern the main player and must stay
    // without a number, the one on him must show.
    FlyTextUtil::createPlayerFlyText(stranger, game.here(), hit(wolf, BATTLE_HURT_TYPE_NORMAL, 1));
    FlyTextUtil::createPlayerFlyText(stranger, game.here(), hit(me, BATTLE_HURT_TYPE_NORMAL, 2));
    game.run(0.1);
    EXPECT_THAT(numbers(), testing::IsEmpty()) << "until the hit has landed";
    game.run(0.2);
    EXPECT_THAT(numbers(), testing::ElementsAre("H"));
    game.run(1.3);

    FlyTextUtil::createPetFlyText(me, game.here(), hit(wolf, BATTLE_HURT_TYPE_NORMAL, 101));
    game.run(0.6);
    // By now all three parts of the pet's hit are in the air. Their order among the nodes doesn't
    // matter.
    EXPECT_THAT(numbers(), testing::UnorderedElementsAre(";?=", ";?=", ";@="));  // 31, 31 and 41
    FlyTextUtil::clear();

    // The mask holds back the number for lost blood, but not the text of the buff.
    FlyTextUtil::setMask(true);
    FlyTextUtil::createNotSkillFlyText(me, {{BATTLE_HURT_TYPE_BLOOD, 3}});
    FlyTextUtil::createBuffFlyText(1301, game.here());
    game.run(0.1);
    EXPECT_THAT(numbers(), testing::ElementsAre("}o"));
}

TEST_F(SkillShow, NumbersOfOneBurstCanAllBeRead) {
    for (int i = 0; i < 6; ++i) {
        FlyTextUtil::createPlayerFlyText(me, game.here(), hit(wolf, BATTLE_HURT_TYPE_NORMAL, 1000 + i));
        FlyTextUtil::createPlayerFlyText(wolf, game.here(), hit(me, BATTLE_HURT_TYPE_NORMAL, 10 + i));
    }
    game.run(1.1);
    std::vector<Rect> seen;
    for (auto& node : sceneView()->textFlyLayer().nodes()) {
        Rect box = node->getBoundingBox();
        box.height /= 2;  // as high as its digits
        if (!node->isVisible()) continue;
        // Each box is compared with those before it, so each pair is checked once. Less than 30
        // percent of the later box may be covered.
        for (const Rect& other : seen) {
            Rect covered = box.intersection(other);
            EXPECT_LT(covered.width * covered.height, 0.3f * box.width * box.height);
        }
        seen.push_back(box);
    }
    // Without this, the test would pass if hardly a number were visible.
    EXPECT_GE(seen.size(), 6u);
}

TEST_F(SkillShow, AFloodOfNumbersIsLimitedEachTime) {
    auto flood = [&](BattleHurtType type) {
        for (int i = 0; i < 50; ++i) FlyTextUtil::createPlayerFlyText(me, game.here(), hit(wolf, type, 1));
    };
    auto flying = [] { return sceneView()->textFlyLayer().nodes().size(); };
    flood(BATTLE_HURT_TYPE_CRIT);
    flood(BATTLE_HURT_TYPE_NORMAL);  // the queue is full by now
    // One short frame lets only two numbers start, though a hundred were asked for. The rest wait
    // in the queue, and those beyond the limit never fly.
    game.run(1.0 / 30);
    EXPECT_EQ(flying(), 2u);
    game.run(0.6);
    EXPECT_EQ(flying(), 31u);
    // Two seconds clear the air before each flood. The second round shows that the limit applies
    // afresh and that nothing is left over from the first.
    for (int round = 0; round < 2; ++round) {
        game.run(2);
        flood(BATTLE_HURT_TYPE_NORMAL);
        game.run(0.6);
        EXPECT_EQ(flying(), 12u);
    }
}
