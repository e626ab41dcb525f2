// The main player's pet remarks on what happens to him. Each event queues one of its lines, at most once a minute.
// Every few seconds the most urgent line is shown.

#include "config/SceneRow.h"
#include "config/SocialRows.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/mount/MountEvents.h"
#include "modules/petChat/PetChatInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

namespace PetChat {

using namespace PetChatDefine;
using enum PetChatEvent;
using Lines = std::vector<PetLine>;

static PetChatInfo& info() { return kept<PetChatInfo>(); }
static std::int64_t now() { return client().clock.getServerTime().seconds; }

// ---- the lines to choose from

static const PetTalkRow* rowOfType(PetChatEvent event) {
    return findIn(conf::pet_talk_data().rows(), int(event), &PetTalkRow::type);
}

static Lines linesOfRows(auto isWanted) {
    Lines lines;
    for (const PetTalkRow& row : conf::pet_talk_data().rows()) {
        if (isWanted(row)) lines.insert(lines.end(), row.attrib.begin(), row.attrib.end());
    }
    return lines;
}

static Lines getConfigByType(PetChatEvent event) {
    const PetTalkRow* row = rowOfType(event);
    return row ? row->attrib : Lines{};
}

// The map's own lines. If it has none, the lines for all maps.
static Lines getConfigByTypeAndMapId(PetChatEvent event, int mapId) {
    Lines own = linesOfRows([&](const PetTalkRow& row) { return row.type == int(event) && row.map_id == mapId; });
    return own.empty() && mapId != 0 ? getConfigByTypeAndMapId(event, 0) : own;
}

// The map's lines, whatever the event, and the small talk for all maps.
static Lines getConfigBySceneId(int sceneId) {
    return linesOfRows([&](const PetTalkRow& row) {
        return row.map_id == sceneId || (row.type == int(SCENECHAT) && row.map_id == 0);
    });
}

// Some maps find their boss lines in pet_talk_data by their resid, the others by their id.
static int getMapId() {
    int mapId = master().getCurMapId();
    const SceneRow* map = conf::scene().find(mapId);
    return map && contains(SCENEID_TO_RESID, map->resid) ? map->resid : mapId;
}

// ---- the queue

// Small talk waits a minute after any line, other events only after a line about the same event.
static bool checkVaildTimeChat(PetChatEvent event) {
    std::int64_t last = event == SCENECHAT ? info().globalCD : info().eventCD[event];
    return now() - last >= CHAT_INTERVAL_TIME;
}

static void addChat(const std::string& text, PetChatEvent event) {
    if (!checkVaildTimeChat(event)) return;
    info().chatQueue.push_back({event, text});
    std::ranges::stable_sort(info().chatQueue, std::greater(), [](const PetChatEntry& entry) {
        const PetTalkRow* row = rowOfType(entry.event);
        return row ? row->priority_level : 0;
    });
    info().eventCD[event] = now();
    info().globalCD = now();
}

static void chat(PetChatEvent event, const Lines& lines) {
    if (!lines.empty()) addChat(lines[std::size_t(dice().between(0, int(lines.size()) - 1))].talk, event);
}

static void chat(PetChatEvent event) { chat(event, getConfigByType(event)); }

// The greeting of a new pet waits until the pet is visible. The greeting and the line about a new step wait until no
// window covers the pet.
static bool mustWait(const PetChatEntry& entry) {
    if (entry.event == GETPET && !sceneProxy().hasPet()) return true;
    return (entry.event == GETPET || entry.event == PETSTEPUP) && uiManager().foreground() != Foreground::world;
}

// While the map changes, a line would be lost.
static void popChat() {
    if (sceneProxy().playerIsChangeMapIng()) return;
    std::vector<PetChatEntry>& queue = info().chatQueue;
    auto next = std::ranges::find_if_not(queue, mustWait);
    if (next == queue.end()) return;
    sceneProxy().petSay(next->text, CHAT_SHOW_TIME);
    queue.erase(next);
}

// ---- what the pet talks about

static void onEnterScene(const Event::MapChangeEnd& change) {
    for (PetChatEvent ofTheLastMap : {SCENECHAT, ATTACKBOSS, KILLBOSS, KILLGOLDTHIEF}) info().clearQueue(ofTheLastMap);
    chat(SCENECHAT, getConfigBySceneId(change.sceneId));
}

static void randomChat() {
    if (sceneProxy().hasPet()) chat(SCENECHAT, getConfigBySceneId(master().getCurMapId()));
}

static void onPlayerRelive(const Event::HeroRelive&) {
    if (!checkVaildTimeChat(PLAYERRELIVE)) return;
    info().clearQueue();
    chat(PLAYERRELIVE);
}

static void onLessHp(const ObjectConsts::Events::HpChange&) {
    const MainPlayerVo* hero = sceneProxy().getPlayer();
    if (!hero || hero->getMaxHp() <= 0) return;
    double percent = std::floor(double(hero->getHp()) * 100 / double(hero->getMaxHp()));
    if (hero->getHp() <= 0 || percent > lessHpPercent) return info().clearQueue(LESSHP);  // drops an old warning
    if (!checkVaildTimeChat(LESSHP)) return;
    info().clearQueue(SCENECHAT);
    chat(LESSHP);
}

static void onPetStepUp(const Event::MountUIStepChange&) { chat(PETSTEPUP); }

static void onGetPet(const Event::OpenCertainFunc& opened) {
    if (opened.functionId == SYSFUNCDEFINE::MOUNT_PET) chat(GETPET);
}

static void onAttackBoss(const Event::MainPlayerTargetChange& change) {
    using enum MonsterVo::Type;
    auto* target = dynamic_cast<const MonsterVo*>(sceneProxy().getRoleByRoleId(change.targetId));
    if (!target) return;
    MonsterVo::Type type = target->getType();
    if (type == MONSTER_TYPE_BOSS || type == MONSTER_TYPE_ACTIVITY_BOSS || type == MONSTER_TYPE_UNION_BOSS) {
        chat(ATTACKBOSS, getConfigByTypeAndMapId(ATTACKBOSS, getMapId()));
    }
}

static void onMonsterDie(const Event::PetChatMonsterDie& death) {
    if (death.vo.isGoldThief()) chat(KILLGOLDTHIEF);
    if (!death.vo.isBoss()) return;
    info().clearQueue(ATTACKBOSS);
    chat(KILLBOSS);
}

// ---- the start

struct PetChatScopes {
    Scope scope, lifeScope;  // lifeScope: the listener to the player's HP
};

// The player's MainPlayerVo may be a new one on each map.
static void watchLife(const Event::MainPlayerInited&) {
    Scope& scope = kept<PetChatScopes>().lifeScope;
    scope.end();
    if (MainPlayerVo* hero = sceneProxy().getPlayer()) hero->listen(scope, onLessHp);
}

static void onBattleUILoadComp(const Event::BATTLEUI_LOADJ_COMP&) {
    Scope& scope = kept<PetChatScopes>().scope;
    scope.end();
    eventBus().listen(scope, onEnterScene);
    eventBus().listen(scope, onPlayerRelive);
    eventBus().listen(scope, onPetStepUp);
    eventBus().listen(scope, onGetPet);
    eventBus().listen(scope, onAttackBoss);
    eventBus().listen(scope, onMonsterDie);
    eventBus().listen(scope, watchLife);
    watchLife({});
    timers().every(scope, CHAT_QUEUE_WAIT_TIME, popChat);
    chat(LOGINGAME);
}

static const Feature petChat("petChat", [](Client& client) {
    client.hear(onBattleUILoadComp);
    hud().every(CHAT_INTERVAL_TIME, randomChat);
});

}
