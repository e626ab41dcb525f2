/*
 * Puts a client in the world by handing it the packets that a server would send: the player's own
 * data at construction, later sightings of other actors and the results of attacks. Monsters and
 * players are placed by their offset from `start`, where the player stands at first, and take
 * their ids from one shared counter.
 */
#pragma once
// The client in the world without a server: the test adds other players and monsters, and requests get no answers.

#include "modules/master/Master.h"
#include "protocol/BattleProtocol.h"
#include "protocol/LoginProtocol.h"
#include "qkgame/model/SceneModel.h"
#include "tests/TestClient.h"

class BareWorld : public TestClient {
public:
    static constexpr PlayerId self{4};
    static constexpr int village = 101;
    Vec2 start;  // open ground with hares, outside the safe area

    BareWorld() {
        const ScenePoint& meadow = conf::scene().at(village).monsterpoint.at(0);
        start = {meadow.posx, meadow.posy};
        logIn();
    }

    void logIn() {
        receive(SC_PLAYER_DATA{{.playerId = self,
                                .playerName = "青莲",
                                .sex = SEX_MAN,
                                .level = 40,
                                .mapId = village,
                                .x = int(start.x),
                                .y = int(start.y),
                                .dressId = 21010001,
                                .armsFigure = 1}});
        receive(SC_PLAYER_SKILL_LIST{{{1, 0, 1}, {2, 0, 1}, {3, 0, 1}, {4, 0, 1}}});
        receive(SC_PLAYER_END_DATA{});
        run(0.1);
    }

    // Sightings carry the coordinates of MapPoint::of, unlike logIn(), which sends `start` itself
    // as whole numbers.
    SeenActor actorAt(Vec2 offset) const {
        MapPoint at = MapPoint::of(start + offset);
        return {.posX = at.posX, .posY = at.posY, .speed = 160, .hp = 100, .maxHp = 100};
    }

    // `monster` supplies the remaining fields: its id, table id and actor are overwritten, its
    // type only if the monster table has a row for `tid`.
    ActorId addMonster(int tid, Vec2 offset, SeenMonster monster = {}) {
        monster.monId = ActorId(++lastId_);
        monster.monTid = tid;
        if (const MonsterRow* row = conf::monster().find(tid)) monster.type = BattleDefine::MonsterType(row->type);
        monster.actor = actorAt(offset);
        receive(SC_MAP_SEEMONSTER{monster});
        return monster.monId;
    }

    ActorId addPlayer(Vec2 offset, SeenPlayer player = {.level = 40, .dressId = 21010010}) {
        player.playerId = PlayerId(++lastId_);
        player.actor = actorAt(offset);
        receive(SC_MAP_SEEPLAYER{player});
        return actorId(player.playerId);
    }

    // `hpLeft` is the target's health after the hit, not the damage: the reported hurt is 9
    // whatever the health.
    void attack(ActorId attacker, ActorId target, std::int64_t hpLeft) {
        receive(SC_BATTLE_SEESKILL{.attackerId = attacker,
                                   .skillId = 1,
                                   .results = {{.targetId = target, .hp = hpLeft, .hurtList = {{.hurtValue = 9}}}},
                                   .targetId = target});
    }

    Vec2 position() const { return sceneModel().getMainPlayer()->getPosition(); }

private:
    // The first added actor gets 1001, well clear of the player's own id 4.
    std::int64_t lastId_ = 1000;
};
