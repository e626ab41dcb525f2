#include "core/scene/MainScene.h"
#include "qkgame/earlier/actors/Actors.h"

using namespace BattleDefine;

namespace earlier {

static Ref<PlayerVo> swordswoman() {
    return make<PlayerVo>(SeenPlayer{.playerId = PlayerId(7),
                                     .playerName = "S1.阿青",
                                     .actor = {.hp = 100, .maxHp = 100},
                                     .sex = SEX_WOMAN,
                                     .dressId = 21010010,
                                     .arms = 1});
}

struct Staged : testing::Test {
    TestClient game;
    Ref<MainScene> scene = make<MainScene>();
    Ref<Hero> hero;

    Staged() {
        stage().replaceScene(scene);
        hero = create<Hero>(swordswoman());
        scene->addNode(hero);
    }
};

TEST_F(Staged, WhoFellStaysDown) {
    hero->setHp(0);
    hero->setHp(40);
    EXPECT_EQ(hero->getHp(), 0);
}

TEST_F(Staged, ABlowTellsItsEnd) {
    bool ended = false;
    hero->playAttack([&] { ended = true; }, true);
    textures().finish();
    game.run(3);
    EXPECT_TRUE(ended);
}

}
