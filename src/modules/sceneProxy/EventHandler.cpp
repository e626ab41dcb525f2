#include "core/Client.h"
#include "core/Feature.h"
#include "core/Kept.h"
#include "core/ResourceLoader.h"
#include "core/SystemEvents.h"
#include "core/scene/MainScene.h"
#include "core/ui/Effects.h"
#include "core/ui/Flights.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/PlayerIsAlive.h"
#include "modules/master/PlayerState.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/ResManager.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/control/FightSounds.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/control/SceneRecords.h"
#include "qkgame/define/ObjectConsts.h"
#include "qkgame/earlier/others/SceneManager.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

// Between two maps, the screen darkens. Before a dungeon, a door closes.
static void onMapChangeBegin(const Event::MapChangeBegin& change) {
    using namespace BattleDefine;
    static constexpr MapType dungeons[] = {MAP_TYPE_DUPLICATE, MAP_TYPE_CROSS_MUL_DUPLICATE, MAP_TYPE_GUILD_DUPLICATE};
    bool entersDungeon = contains(dungeons, change.mapType) && change.mapType != change.oldMapType;
    if (!entersDungeon) showMapChangeEffect();
    else if (!worldNeeds().isGuideInDup(change.mapId, 0)) showEnterDupDoor();
}

// Removes the darkness when the new map is shown, or when the change fails.
template <class E> static void liftDarkness(const E&) { showMapChangeEffect(true); }

struct GroundBehindDoor {
    Scope loading;
    std::size_t tilesLeft = 0;
};

static void openDoorOnceLoaded() {
    GroundBehindDoor& ground = kept<GroundBehindDoor>();
    ground.loading.end();
    ResManager::FileList tiles =
        ResManager::getNearMapBlockRes(master().getCurMapId(), sceneProxy().getPlayerPosition().value_or(Vec2{}));
    ground.tilesLeft = tiles.size();
    if (tiles.empty()) return showMapChangeEffect(true);
    for (const std::string& tile : tiles) {
        ResourceLoader::loadCSpriteAsync(ground.loading, tile, ResourceLoader::PRIORITY_MAP_FRONT, [&ground](auto&) {
            if (--ground.tilesLeft == 0) showMapChangeEffect(true);
        });
    }
}

// The door before a dungeon stays shut for a moment, and until the new map is loaded.
static void onMapChange(const Event::MapChange&) {
    constexpr float secondsShut = 0.6f;
    if (isDupDoorShown()) mainScene().delayCall(openDoorOnceLoaded, secondsShut);
    else showMapChangeEffect(true);
}

// The player stops chasing a mouse that is gone, unless a link or the map window has sent him somewhere else.
static void onTargetChange(const Event::MainPlayerTargetChange& change) {
    bool mouseIsGone = change.targetId == ActorId::None && change.lastTargetType == ObjectConsts::MonsterType::Mice;
    if (mouseIsGone && !sceneProxy().playerIsAutoFindPath()) sceneProxy().playerRockerStand();
}

// Whoever hits the player becomes his target, unless he has one, or lets go of his targets by the joystick. In battles
// auto-fight decides whom to hit back.
static void onHit(const Event::MainPlayerIsHit& hit) {
    bool isFree = sceneProxy().getPlayerTargetId() == ActorId::None && !master().state().virtualRockerWorking;
    MainPlayerVo* player = sceneProxy().getPlayer();
    if (!isFree || !player || OnHookController::fightsPlayers()) return;
    bool hasSetOut = player->hasSetOut;
    sceneProxy().setPlayerTargetId(hit.by);
    player->hasSetOut = hasSetOut;  // he hasn't chosen the target himself
}

// The server sends a dead player's new health without a place: he revives where he lies.
static void onPlayerIsAlive(const Event::PlayerIsAlive&) { sceneProxy().playerRiseWhereHeLies(); }

static Vec2 middleOfMainPlayer() {
    constexpr Vec2 halfHisHeight{0, 60};
    Vec2 middleOfWindow{stage().width() / 2, stage().height() / 2};
    return sceneProxy().getPlayerPositionInWindow().value_or(middleOfWindow) + halfHisHeight;
}

static const Feature sceneProxyFeature("sceneProxy", [](Client& client) {
    SceneRecords::init(client);
    FightSounds::routePackets();
    if (client.config.EnableNewScene) SceneController::init(client);
    else earlier::SceneManager::init(client);
    for (const char* unused :
         {"SC_MAP_ENTER", "SC_MAP_MONSTER_DIE", "SC_MAP_SEEDROPITEM", "SC_MAP_DELETEDROPITEM", "SC_MAP_SEETILE",
          "SC_MAP_REMOVETILE", "SC_MAP_STATUE_WORSHIP", "SC_MAP_STATUE_INTERACT", "SC_MAP_JUMPSTOP", "SC_MAP_RETURN",
          "SC_MAP_CHANGE_POS", "SC_BATTLE_ERROR", "SC_BATTLE_PASSIVE"}) {
        client.network.ignore(unused);
    }
    client.hear(onMapChangeBegin);
    client.hear(onMapChange);
    client.hear(liftDarkness<Event::Disconnect>);
    client.hear(liftDarkness<Event::BackLogin>);
    client.hear(onTargetChange);
    client.hear(onHit);
    client.hear(onPlayerIsAlive);
    worldNeeds().takeChangeMapEffect = [] {
        std::optional<int> effect = sceneProxy().getChangeMapEffect();
        sceneProxy().resetChangeMapEffect();
        return effect;
    };
    flightLooks().mainPlayer = middleOfMainPlayer;
});
