/*
 * The fixture plays the server's part: meet sends a see-player message placed relative to the main
 * player, and shownHero finds the drawn figure again by the same 70000-based id.
 */
#pragma once
// Tests in the earlier world, with other players near the main player.

#include "core/utils/Math.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "tests/TestWorld.h"

namespace earlier {

struct EarlierWorldPlay : testing::Test {
    InEarlierWorld setting;
    // Built after setting and destroyed before it, since members follow their order of
    // declaration.
    TestWorld game;

    static Player& mainPlayer() { return *battleScene()->getPlayer(); }

    static SeenPlayer passerBy(int number, Vec2 at) {
        return {.playerId = PlayerId(70000 + number),
                .playerName = "过客",
                .actor = {.posX = int(at.x), .posY = int(at.y), .hp = 100, .maxHp = 100},
                .level = 60,
                .sex = SEX_WOMAN,
                .dressId = 21010010};
    }
    void meet(int number, Vec2 away) { game.receive(SC_MAP_SEEPLAYER{passerBy(number, game.here() + away)}); }
    // Null when the scene has no such object or it is no Hero.
    static Hero* shownHero(int number) {
        return dynamic_cast<Hero*>(battleScene()->getObj(actorId(PlayerId(70000 + number))));
    }
};

}
