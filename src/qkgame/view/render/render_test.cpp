/*
 * Builds figures from parts in a test scene, lets time pass in fixed steps and checks what the
 * parts show, where they are and when their callbacks come. The fixture holds a client, an owner
 * whose state the tests set by hand, and a first figure. A playAnimation() only asks for pictures;
 * run() finishes loading them and then moves the time on. Several tests look at the state between
 * these two calls, so a run() added there would change what they check.
 */
#include "config/SceneRow.h"
#include "core/managers/ExtPacks.h"
#include "core/scene/MainScene.h"
#include "modules/settings/Settings.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Director.h"
#include "platform/formats/Tables.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/StateConsts.h"
#include "qkgame/view/ModelFrameAnimation.h"
#include "qkgame/view/map/MapBlockRo.h"
#include "qkgame/view/map/MapView.h"
#include "qkgame/view/render/ModelResManager.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/BubbleRo.h"
#include "qkgame/view/render/parts/BuffRo.h"
#include "qkgame/view/render/parts/EffectParts.h"
#include "qkgame/view/render/parts/HpBarRo.h"
#include "qkgame/view/render/parts/ModelParts.h"
#include "qkgame/view/render/parts/TitleRo.h"
#include "tests/Allocations.h"

using namespace BattleDefine;
using RenderObjectConsts::Parts;
namespace Actions = StateConsts::Actions;

namespace {

constexpr int hero = 1000, heroine = 1004, sword = 2001, wings = 2101, horse = 2201, cloud = 1480, wolf = 3001,
              spark = 30099;

// Without any flag set, a living player who isn't the main one. He counts as a player as long as
// he is neither monster nor NPC.
struct Puppet final : ActorOwner {
    bool main = false, monster = false, npc = false, dead = false, jumps = false, dizzy = false;
    float actionTime = 0;

    bool isMainPlayerType() const override { return main; }
    bool isPlayerType() const override { return !monster && !npc; }
    bool isMonsterType() const override { return monster; }
    bool isNpcType() const override { return npc; }
    bool isDiedState() const override { return dead; }
    bool isJumpClassfyState() const override { return jumps; }
    float getCurActionTotalTime() const override { return actionTime; }
    // Only notes the call, so that a test can see whether a buff has reached the owner.
    void doDizzy() override { dizzy = true; }
    void stopDizzy() override { dizzy = false; }
};

// Members are destroyed in reverse order: the figure is released before the owner it was made for,
// and the client goes last. A new member that needs the client has to come after it.
struct Render : testing::Test {
    TestClient game;
    Puppet owner;
    Ref<SceneRenderObject> ro;

    Render() {
        // The scene has to be there first, as layer() asks it for the figure's parent.
        stage().replaceScene(make<MainScene>());
        ro = figure(owner);
    }
    Ref<SceneRenderObject> figure(ActorOwner& of) {
        auto made = make<SceneRenderObject>(of);
        made->setParent(&layer());
        return made;
    }
    engine::Node& layer() { return mainScene().newSceneLayer(); }
    void run(double seconds) {
        // Pictures asked for before this call are finished first, so the results don't depend on
        // how fast files are read.
        textures().finish();
        game.run(seconds);
    }
    // The picture that a part shows, by model, action and number: "100002007".
    std::string shown(Parts kind) { return ro->getParts<AnimationRo>(kind)->getSpriteFrame().name().substr(0, 9); }
    static engine::Node* child(const engine::Node& parent, std::string_view name) {
        // Searches direct children only, by the names that the parts give their nodes, such as
        // "guild" in TitleRo.
        return findIf(parent.nodes(), [&](const auto& node) { return node->getName() == name; });
    }
};

}

TEST_F(Render, ARiderHisMountAndHisWingsEachPlayTheirOwnAction) {
    ro->createParts<BodyRo>(Parts::Body, hero);
    WingRo& wing = ro->createParts<WingRo>(Parts::Wing, wings);
    ro->createParts<HorseBackRo>(Parts::HorseBack, horse);
    ro->createParts<HorseFrontRo>(Parts::HorseFront, horse);
    ro->createParts<HorseStandRo>(Parts::HorseStand, cloud);
    ro->playAnimation(Actions::RideMove, DIRECTION_RIGHT, Loop::yes, true);
    ro->setHeight(17);
    run(0.1);
    // Only the rider plays the riding action, 13. Wings and mount play 02, as actionOnFoot() turns
    // RideMove into Move.
    EXPECT_THAT(shown(Parts::Body), testing::StartsWith("100013"));
    EXPECT_THAT(shown(Parts::Wing), testing::StartsWith("210102"));
    EXPECT_THAT(shown(Parts::HorseBack), testing::StartsWith("220102"));
    // The front half of a mount has 20 more in the action's digits: 22 where the back half has 02.
    EXPECT_THAT(shown(Parts::HorseFront), testing::StartsWith("220122"));
    // The height of 17 lifts the rider alone, because the halves of the mount ignore setHeight().
    EXPECT_EQ(ro->getPartsNode(Parts::Body)->getPositionY(), 17);
    EXPECT_EQ(ro->getPartsNode(Parts::HorseBack)->getPositionY(), 0);
    EXPECT_EQ(ro->getPartsNode(Parts::HorseBack)->getScaleX(), -1);
    EXPECT_EQ(ro->getPartsNode(Parts::HorseStand)->getScaleX(), 1) << "a cloud doesn't turn";
    // The 10 is the wings' shift, positive because the figure is mirrored; the 17 is the height
    // set above.
    EXPECT_EQ(wing.getNode()->getPosition(), (Vec2{10, 17})) << "behind a figure that looks left";
    EXPECT_LT(wing.getNode()->getZOrder(), RenderObjectConsts::ZOrders::Body);

    ro->playAnimation(Actions::Stand, DIRECTION_UP, Loop::yes, false);
    // A figure that faces up shows its back, so its wings have to cover the body.
    EXPECT_GT(wing.getNode()->getZOrder(), RenderObjectConsts::ZOrders::Body);
    // Two rules meet here: Jump2 itself hides the wings, while the owner's jump flag makes the
    // mount play Move.
    owner.jumps = true;
    ro->playAnimation(Actions::Jump2, DIRECTION_UP, Loop::no, false);
    EXPECT_FALSE(wing.isVisible());
    EXPECT_TRUE(ro->getParts<ModelRo>(Parts::HorseBack)->isPlaying(Actions::Move, DIRECTION_UP));
}

TEST_F(Render, AnAttackLastsAsLongAsItsOwnerSaysAndOnlyForHim) {
    // Declared before its figure, so that it is destroyed after it.
    Puppet other;
    Ref<SceneRenderObject> slow = figure(other);
    std::string log;
    owner.actionTime = 0.2f;
    other.actionTime = 1;
    for (auto [figure, name] : {std::pair{ro.get(), "quick "}, {slow.get(), "slow "}}) {
        figure->createParts<BodyRo>(Parts::Body, hero);
        figure->createParts<WeaponRo>(Parts::Weapon, sword);
        // `name` is captured by value, as the callback comes long after this turn of the loop. The
        // weapon plays the same attack, yet each name may be logged only once.
        figure->playAnimation(Actions::Atk1, DIRECTION_DOWN, Loop::no, false, [&log, name] { log += name; });
    }
    // After 0.3 seconds the attack of 0.2 is over and the one of 1 second isn't. The next run()
    // brings the time to 1.1.
    run(0.3);
    EXPECT_EQ(log, "quick ");
    run(0.8);
    EXPECT_EQ(log, "quick slow ");
}

TEST_F(Render, AWeaponThatIsLoadedLaterMovesWithTheHand) {
    ro->createParts<BodyRo>(Parts::Body, hero);
    ro->playAnimation(Actions::Move, DIRECTION_RIGHT, Loop::yes, false);
    // The body gets a quarter of a second's start. A weapon that began with its own first picture
    // would then be out of step.
    run(0.25);
    ro->createParts<WeaponRo>(Parts::Weapon, sword);
    ro->playAnimation(Actions::Move, DIRECTION_RIGHT, Loop::yes, false);
    for (int i = 0; i < 10; ++i) {
        run(0.07);
        // Action and number have to agree after each of ten steps of 0.07 seconds, not just at the
        // start.
        EXPECT_EQ(shown(Parts::Weapon).substr(4), shown(Parts::Body).substr(4));
    }

    std::string walking = shown(Parts::Body);
    ro->playAnimation(Actions::Jump1, DIRECTION_RIGHT, Loop::no, false);
    EXPECT_EQ(shown(Parts::Body), walking) << "the picture stays while the next action loads";
    run(0.1);
    // Counted after the jump has loaded. Move was loaded earlier, so going back to it and moving
    // the figure must allocate nothing.
    long before = allocations();
    ro->playAnimation(Actions::Move, DIRECTION_RIGHT, Loop::yes, true);
    ro->setPosition({3, 4});
    EXPECT_EQ(allocations(), before);
}

TEST_F(Render, OldClothesShowUntilTheNewOnesAreLoaded) {
    ro->createParts<BodyRo>(Parts::Body, hero);
    ro->playAnimation(Actions::Stand, DIRECTION_RIGHT, Loop::yes, false);
    run(0.1);
    const std::string before = shown(Parts::Body);
    ro->replaceParts<BodyRo>(Parts::Body, heroine);
    ro->playAnimation(Actions::Stand, DIRECTION_RIGHT, Loop::yes, false);
    // No run() has come since the change, so the new model can't have its pictures yet.
    EXPECT_EQ(shown(Parts::Body), before);
    run(0.1);
    // Compares the model's digits only, as the number may differ merely because time has passed.
    EXPECT_NE(shown(Parts::Body).substr(0, 4), before.substr(0, 4));
}

TEST_F(Render, ADeathEndsOnTimeEvenIfItsPicturesAreLoadedLater) {
    bool ended = false;
    BodyRo& body = ro->createParts<BodyRo>(Parts::Body, wolf);
    ro->playAnimation(Actions::Die, DIRECTION_DOWN, Loop::no, false, [&] { ended = true; });
    // Moves the time without finishing the pictures, unlike run(). The extra 0.01 seconds take it
    // just past the end.
    director().advance(body.getTotalTime(Actions::Die) + 0.01f);  // loads no file
    EXPECT_TRUE(ended);
    run(0.1);
    zr::FrameAnimationData* dying = body.getCurrentAnimationData();
    // Pictures that arrive after the end show the last frame at once; the death isn't played again
    // from its start.
    EXPECT_EQ(body.getSpriteFrame(), dying->getFrame(dying->getFrameCount() - 1));
}

TEST_F(Render, UnknownModelsAndEffectsAreNoErrorAndStillEnd) {
    int ended = 0;
    ro->createParts<BodyRo>(Parts::Body, 99901);
    ro->createParts<WeaponRo>(Parts::Weapon, 99902);
    ro->playAnimation(Actions::Stand, DIRECTION_DOWN, Loop::yes, false);
    run(0.1);
    // The body has a picture because BodyRo falls back to the common model.
    EXPECT_TRUE(ro->getParts<BodyRo>(Parts::Body)->getSpriteFrame());
    ro->playAnimation(MODEL_RES_ACTION_ATT8, DIRECTION_DOWN, Loop::no, false, [&] { ++ended; });
    // Held weakly, so the check at the end shows that the effect has removed itself.
    WeakRef<EffectAnimationRo> effect = ro->playTempEffect(99903);
    ro->createParts<TitleRo>(Parts::Title).updateTitle(99904);
    EXPECT_FALSE(ro->createParts<BuffRo>(Parts::Buff).addBuffEffect(99905));
    // Even with nothing to show, the end isn't reported within the call itself but only as time
    // passes.
    EXPECT_EQ(ended, 0);
    run(0.1);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(effect);
}

TEST_F(Render, PicturesStaySomeSecondsAfterTheirLastUser) {
    auto cached = [](ModelHalf half) {
        // The key is made of model, half and action, so both halves of one mount are cached
        // separately.
        int key = ModelResManager::actionKey(ModelResManager::modelSetKey(horse, half), Actions::Stand);
        return bool(animations().getDataSetCSprite(key));
    };
    ro->createParts<HorseBackRo>(Parts::HorseBack, horse);
    ro->createParts<HorseFrontRo>(Parts::HorseFront, horse).setVisible(false);
    ro->playAnimation(Actions::Stand, DIRECTION_DOWN, Loop::yes, false);
    EXPECT_FALSE(cached(ModelHalf::front)) << "what is hidden loads nothing";
    ro->setPartVisible(Parts::HorseFront, true);
    run(5);
    EXPECT_TRUE(cached(ModelHalf::front));

    ro->destroy();
    run(1.9);
    // A new user of the back half arrives while both halves are still cached. It keeps the back
    // half, but not the front.
    auto again = make<HorseBackRo>(horse);
    EXPECT_TRUE(cached(ModelHalf::front));
    // Now 3.2 seconds have passed since the figure was destroyed, and at 1.9 the front half was
    // still there. The keeping time has to lie between the two.
    run(1.3);
    EXPECT_FALSE(cached(ModelHalf::front));
    EXPECT_TRUE(cached(ModelHalf::back));
}

TEST_F(Render, APlaceholderShowsUntilThePackIsLoaded) {
    game.readTablesAnew();
    auto read = game.client.tables.read;
    // The old reader is copied into the new one, which calls it for the other tables; a reference
    // to the member would call itself. Only the wolf's row is changed: his pictures now belong to
    // "beasts", with the hero as his placeholder.
    game.client.tables.read = [read](const std::string& path) {
        if (path != "config/frame.table") return read(path);
        auto table = unpacked<TableRecord>(read(path), path);
        auto column = [&](const char* name) {
            // Found by name, so the test doesn't depend on the order of the columns.
            return std::size_t(std::ranges::find(table.columns, name) - table.columns.begin());
        };
        for (auto& row : table.rows) {
            if (row[0] != std::to_string(wolf)) continue;
            row[column("ext")] = "beasts";
            row[column("replaceId")] = std::to_string(hero);
        }
        return packed(table);
    };
    bool there = false;
    game.client.config.IsExt = true;
    extPacks().hasExt = [&](const std::string&) { return there; };
    std::string log;
    auto widget = create<ModelFrameAnimation>(
        "wolf", wolf, ModelHalf::back, ModelCallbacks{[&](auto&) { log += "loaded "; }, [&] { log += "real "; }});
    mainScene().uiLayer().addChild(widget);
    widget->playAnimation(Actions::Move, DIRECTION_LEFT, Loop::yes);
    run(0.2);
    // The hero's model, 1000, stands in and already plays the wolf's action, 02.
    EXPECT_THAT(widget->model().getSpriteFrame().name(), testing::StartsWith("100002"));

    // Set before the event, so that whoever asks hasExt() on receiving it gets the new answer.
    there = true;
    eventBus().dispatch(Event::ExtReady{"beasts"});
    run(0.2);
    EXPECT_THAT(widget->model().getSpriteFrame().name(), testing::StartsWith("300102"));
    // The direction has to survive the change of model.
    EXPECT_TRUE(widget->isFlipX());
    // "loaded" comes for the placeholder and again for the wolf. "real" comes once, when the wolf
    // takes over.
    EXPECT_EQ(log, "loaded real loaded ");
}

TEST_F(Render, OnlyTheTargetHasARingAndLowerFiguresAreInFront) {
    Puppet npc;
    npc.npc = true;
    Ref<SceneRenderObject> other = figure(npc);
    ro->setChoosed(true);
    // Choosing the second figure has to take the ring from the first, which isn't told separately.
    other->setChoosed(true);
    EXPECT_FALSE(child(*ro->getNode(), "chosen"));
    EXPECT_TRUE(child(*other->getNode(), "chosen"));
    ro->setChoosed(false);
    EXPECT_FALSE(child(*other->getNode(), "chosen"));

    ro->setPosition({0, 12.34f});
    ro->updateZOrder();
    // A tenth of a pixel counts: 12.34 gives 123. The lower the figure, the higher its order, so
    // it is drawn in front.
    EXPECT_EQ(ro->getNode()->getZOrder(), 100000 - 123);
}

TEST_F(Render, TheLightOfABladeReportsItsEndExactlyOnce) {
    int ended = 0;
    auto& light = ro->createParts<KnifeLightRo>(Parts::KnifeLight, 1);
    // Each callback adds to a digit of its own. The 111 at the end shows that all three came
    // exactly once, although later calls follow before any time has passed.
    light.playKnifeLightAnimationWithAction(Actions::Stand, DIRECTION_LEFT, [&] { ended += 1; });
    light.playKnifeLightAnimationWithAction(Actions::Atk3, DIRECTION_LEFT, [&] { ended += 10; });
    EXPECT_TRUE(light.getChildRo(3)->isVisible());
    light.playKnifeLightAnimationWithAction(Actions::Atk1, DIRECTION_LEFT, [&] { ended += 100; });
    // The light of Atk3 has to go when Atk1 takes over, not when its own time is up.
    EXPECT_FALSE(light.getChildRo(3)->isVisible());
    run(1);
    EXPECT_EQ(ended, 111);

    Settings::setSettings(SETTINGS_ID_MASK_EFFECT, true);
    light.playKnifeLightAnimationWithAction(Actions::Atk1, DIRECTION_LEFT, [&] { ended = 0; });
    // With effects masked, the end is reported within the call, without any run(), so nobody waits
    // for a light that isn't shown.
    EXPECT_EQ(ended, 0);
    EXPECT_FALSE(light.getChildRo(1)->isVisible());
}

TEST_F(Render, ABuffThatComesTwiceShowsOnceAndIsRemovedAtOnce) {
    constexpr int stun = 1301, slow = 1101;
    auto& buffs = ro->createParts<BuffRo>(Parts::Buff);
    buffs.addBuffEffect(stun);
    run(1);
    // The stun is added again while the first one still runs.
    buffs.addBuffEffect(stun);
    buffs.addBuffEffect(slow);
    run(1);
    EXPECT_TRUE(owner.dizzy);
    EXPECT_EQ(buffs.getNode()->nodes().size(), 1u) << "the frost lies on the ground";
    buffs.removeBuffEffect(stun);
    // One removal is enough although the buff was added twice, and it works without a run().
    EXPECT_FALSE(owner.dizzy);
    EXPECT_TRUE(buffs.getNode()->nodes().empty());
}

TEST_F(Render, TheAuraPassesBehindHimAndTheSwordSpiritReappears) {
    auto& aura = ro->createPartsWithParent<NeikungRo>(Parts::Neikung, nullptr, spark - 50);
    aura.setParentNodes(ro->getFrontNode(true), ro->getBackNode(true));
    // update() takes the time that has passed, so the checks are at 1, 3 and 11 seconds.
    aura.update(1);
    EXPECT_EQ(aura.light(0).getParent(), ro->getFrontNode());
    aura.update(2);
    EXPECT_EQ(aura.light(0).getParent(), ro->getBackNode());
    aura.update(8);
    EXPECT_EQ(aura.light(0).getNode()->getColor(), (Color{255, 255, 0}));

    auto& spirit = ro->createParts<RomoRo>(Parts::Romo, spark, 5.0f);
    run(1);
    // The pause is 5 seconds: after 4.9 the spirit is still hidden, and another 0.2 brings it
    // back.
    spirit.update(4.9f);
    EXPECT_FALSE(spirit.getNode()->isVisible());
    spirit.update(0.2f);
    EXPECT_TRUE(spirit.getNode()->isVisible());

    auto& restless = ro->createParts<RomoRo>(Parts::Romo, spark, 0.0f);
    // Without a pause it must not vanish even for one frame, so each of the 90 frames is checked,
    // not just the last.
    for (int frame = 0; frame < 90; ++frame) {
        run(1.0 / 60);
        EXPECT_TRUE(restless.getNode()->isVisible());
    }
}

TEST_F(Render, RowsOverAHeadMakeRoomForEachOther) {
    auto& title = ro->createParts<TitleRo>(Parts::Title, OBJ_TYPE_HERO);
    auto box = [&](const char* name) { return child(*title.getNode(), name)->getBoundingBox(); };
    // The updates come in another order than the rows have on screen, so the places can only come
    // from the layout.
    title.updateTitle(1);
    title.updateGuildName("听雨楼", 1);
    title.updateName("云中客");
    title.updateHpBar(150, 100, HP_BAR_IMG_GREED);
    title.updateVipIcon();
    title.updateCampIcon(UNION_EVIL);
    // 150 of 100 hit points count as a full bar.
    EXPECT_EQ(title.getHpBar()->getPercentage(), 100);
    EXPECT_GT(box("name").y, box("hpBar").y);
    EXPECT_GE(box("guild").y, box("name").maxY());
    // The small tolerance here and below allows for float rounding where two edges touch.
    EXPECT_GE(box("title").y + 0.01f, box("guild").maxY());
    EXPECT_LE(box("vip").maxX(), box("name").x + 0.01f);
    EXPECT_LE(box("campIcon").maxX(), box("vip").x + 0.01f);
    title.removeGuildName();
    // The title now stands right on the name with its own gap alone; the guild's gap has gone with
    // the guild.
    EXPECT_NEAR(box("title").y, box("name").maxY() + HERO_TITLE_OFFSET_Y, 0.01);

    title.updatePlayerPKColor(0, gameClock().getServerTime().seconds + 3);
    EXPECT_EQ(title.getNameLabel().getFontColor(), HERO_NAME_PINK_COLOR);
    // Just past the 3 seconds. The name gets the colour of other players back, as the owner isn't
    // the main player.
    run(3.1);
    EXPECT_EQ(title.getNameLabel().getFontColor(), HERO_NAME_COLOR);
    // One more than the limit, as a value equal to it isn't red yet.
    title.updatePlayerPKColor(HERO_RED_NAME_EVIL + 1, 0);
    EXPECT_EQ(title.getNameLabel().getFontColor(), HERO_NAME_RED_COLOR);
}

TEST_F(Render, ASecondSpeechShowsForItsFullTime) {
    auto& bubble = ro->createParts<BubbleRo>(Parts::Bubble);
    auto& title = ro->createParts<TitleRo>(Parts::Title, OBJ_TYPE_PET);
    // Each speech lasts 3 seconds, and the second starts at second 2. The first checks come at
    // second 4, when a leftover timer of the first would already have ended it.
    for (int i = 0; i < 2; ++i) {
        bubble.updateContent("何人闯山？");
        title.updatePetDialogContent("主人，我饿了。", 3);
        run(2);
    }
    EXPECT_TRUE(bubble.isVisible());
    EXPECT_TRUE(child(*title.getNode(), "speech"));
    // Second 5.1, just past the end of the second speech at 5.
    run(1.1);
    EXPECT_FALSE(bubble.isVisible());
    // This also shows that the arrow has gone with the speech.
    EXPECT_EQ(title.getNode()->nodes().size(), 1u) << "the name alone";
}

TEST_F(Render, TilesAreLoadedAheadOfTheViewAndReleasedLongAfterIt) {
    auto ground = make<MapView>(101, Vec2{});
    ground->setParent(&layer());
    const MapRecord& map = ResManager::getMapConfigData(101);
    ResManager::MapBlock first{1, 1}, beyondTheEdge = ground->getBlockByPixel({stage().width() + 100, 0});
    // A point far outside the map has to give the last block, not one that doesn't exist.
    ResManager::MapBlock last = ground->getBlockByPixel({1e6, 1e6});
    // The map's height is rounded down to whole cells: 1000 with cells of 256 would give 768.
    EXPECT_EQ(ground->getCenterPixelByBlock(last).y + 128, float(map.height - map.height % map.cellHeight));
    for (int frame = 0; frame < 12; ++frame) ground->update(0.01f);  // tiles off the screen are loaded one by one
    run(0.1);
    ASSERT_TRUE(ground->getBlock(beyondTheEdge));
    EXPECT_TRUE(ground->getBlock(beyondTheEdge)->showsTile());
    // Loading ahead covers the surroundings of the view, not the whole map.
    EXPECT_FALSE(ground->getBlock(last));

    // The view's lower left corner. It moves on before the tiles ahead are loaded, and still no tile may be missing.
    Vec2 corner{1000, 600};
    // The map moves against the view, hence the minus. There is no update() in this loop, so
    // setMapPos() alone has to provide the tiles in sight. The upper right corner is checked, as
    // the view moves that way and meets new tiles there first.
    for (ground->setMapPos(-corner); corner.x < 1200; corner += Vec2{20, 20}) {
        ground->setMapPos(-corner);
        EXPECT_TRUE(ground->getBlock(ground->getBlockByPixel(corner + Vec2{stage().width(), stage().height()})));
    }
    ground->setMapPos({});
    // Lets the loading ahead finish, so that it can't disturb the count of allocations below.
    for (int frame = 0; frame < 40; ++frame) ground->update(0.01f);

    long before = allocations();
    // One pixel changes no tile, and scrolling like this must allocate nothing.
    ground->setMapPos({-1, -1});
    ground->update(0.01f);
    EXPECT_EQ(allocations(), before);

    // The far end of the map, which puts the first tile as far out of view as possible.
    ground->setMapPos({stage().width() - float(map.width), stage().height() - float(map.height)});
    // After 9 seconds the first tile is still kept, and after 29 it is gone, so a quick return
    // needs no loading.
    for (int second = 0; second < 9; ++second) ground->update(1);
    EXPECT_TRUE(ground->getBlock(first));
    for (int second = 0; second < 20; ++second) ground->update(1);
    EXPECT_FALSE(ground->getBlock(first));
    EXPECT_TRUE(ground->getBlock(last));
}
