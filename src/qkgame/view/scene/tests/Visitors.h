#pragma once
// Players and monsters that a test adds by packets. The stand-in server doesn't know of them, and leaves them alone.

#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/render/parts/ModelParts.h"
#include "qkgame/view/scene/scene_objects/monsters/MonsterSo.h"
#include "qkgame/view/scene/tests/SceneTest.h"

using RenderObjectConsts::Parts;

inline constexpr Vec2 villagePond{2350, 590};  // deep water

inline SeenActor actorAt(Vec2 at) {
    return {.posX = int(at.x), .posY = int(at.y), .speed = 200, .hp = 100, .maxHp = 100};
}

// A player on foot, who owns a mount, wings, weapons and a pet.
inline SeenPlayer strangerAt(Vec2 at, int number = 0) {
    return {.playerId = PlayerId(70000 + number),
            .playerName = "过客",
            .actor = actorAt(at),
            .level = 40,
            .sex = 1,
            .dressId = 21010001,
            .ride = 10001,
            .wing = 10001,
            .arms = 1,
            .extKung = 10001,
            .petArmour = 10001};
}

inline SeenMonster wolfAt(Vec2 at, int number = 0) {
    return {.monId = ActorId(80000 + number), .monTid = 1004, .actor = actorAt(at)};
}

inline PlayerSo& meet(SceneTest& game, const SeenPlayer& player) {
    game.receive(SC_MAP_SEEPLAYER{player});
    game.run(0.1);
    return *sceneView()->getPlayer(actorId(player.playerId));
}

inline MonsterSo& meet(SceneTest& game, const SeenMonster& monster) {
    game.receive(SC_MAP_SEEMONSTER{monster});
    game.run(0.1);
    return dynamic_cast<MonsterSo&>(*game.find(monster.monId));
}

inline bool shows(const BaseSo& so, Parts part) { return so.getRo() && so.getRo()->isPartVisible(part); }

inline bool plays(const ActorSo& so, int action, Parts part = Parts::Body) {
    return so.getRo()->getParts<ModelRo>(part)->isPlaying(action, so.getViewDirStateConst());
}
