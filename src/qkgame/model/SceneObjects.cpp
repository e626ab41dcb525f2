// Players and monsters that are reported between two maps are ignored: the server reports all of them again when the
// client has built the map.

#include "qkgame/SceneEvents.h"
#include "qkgame/model/SceneModel.h"

// The pointer is borrowed: it's good for as long as some Ref holds the record. Methods that erase
// a record therefore keep it in a Ref of their own first.
template <class Key, class Vo> static Vo* recordOf(const SceneModel::Records<Key, Vo>& records, Key key) {
    return findIn(records, key);
}

// Files the record under its grid id in objects_.all, which keeps it alive after the local Ref is
// gone. The caller adds it to the map of its own kind.
template <class Vo, class... Args> Vo& SceneModel::addRecord(const Args&... args) {
    Ref<Vo> vo = createVo<Vo>(args...);
    objects_.all[vo->getAoiObjID()] = vo;
    return *vo;
}

// The caller must hold a Ref: the erase may drop the last one in the maps, and destroy() still
// needs the object. The event of the removal has to be sent before, while the record is intact.
void SceneModel::discard(ObjectVo& vo) {
    objects_.all.erase(vo.getAoiObjID());
    vo.destroy();
}

// NPCs and exits can be looked up by the id of their row afterwards. Jump points and effects are
// kept in objects_.all alone, so the view gets hold of them through the event.
void SceneModel::initFixtures(const SceneRow& scene) {
    int offset = sceneInfoVo_->getGridOffsetY();
    for (const SceneNpc& row : scene.npc) {
        NPCVo& npc = addRecord<NPCVo>(row, offset);
        objects_.npc[row.id] = &npc;
        dispatch(SceneConsts::Events::InitNPC{npc});
    }
    for (const SceneExit& row : scene.exits) {
        ExitVo& exit = addRecord<ExitVo>(row, offset);
        objects_.exits[row.id] = &exit;
        dispatch(SceneConsts::Events::InitExit{exit});
    }
    for (const SceneJump& row : scene.jump) {
        dispatch(SceneConsts::Events::InitJumpPoint{addRecord<JumpPointVo>(row, offset)});
    }
    for (const SceneEffect& row : scene.effect) {
        dispatch(SceneConsts::Events::InitSceneEffect{addRecord<SceneEffectVo>(row, offset)});
    }
}

// ---- players

void SceneModel::addPlayer(const SeenPlayer& data) {
    // A second report of the same player changes nothing: the first record stays, with its own
    // data.
    if (!isEntered_ || getPlayer(actorId(data.playerId))) return;
    PlayerVo& player = addRecord<PlayerVo>(data);
    objects_.player[player.getObjId()] = &player;
    dispatch(SceneConsts::Events::AddPlayer{player});
}

void SceneModel::removePlayer(ActorId playerId) {
    Ref<PlayerVo> player = getPlayer(playerId);
    // The main player is in the same map as the others, so a packet that names him must be stopped
    // here.
    if (!player || player->isMainPlayer()) return;
    // Listeners are told while the player can still be found by his id; after that he leaves both
    // maps.
    dispatch(SceneConsts::Events::RemovePlayer{*player});
    objects_.player.erase(playerId);
    discard(*player);
}

void SceneModel::updatePlayerGuildInfo(const SC_MAP_UPDATEGUILD& guild) {
    PlayerVo* player = getPlayer(actorId(guild.playerId));
    if (!player) return;
    player->setGuildId(guild.guildId);
    player->setGuildName(guild.guildName);
    player->setGuildPosition(guild.guildPosition);
}

// ---- monsters

void SceneModel::addMonster(const SeenMonster& data) {
    using namespace BattleDefine;
    if (!isEntered_ || data.actor.hp <= 0 || getMonster(data.monId)) return;
    // The argument is just a tag that names the class. The event gets the exact class, while the
    // map holds each of the three as a MonsterVo. The record is in both maps before the event goes
    // out, because add() runs while the event is being built.
    auto add = [&]<class Vo>(std::type_identity<Vo>) -> Vo& {
        Vo& monster = addRecord<Vo>(data);
        objects_.monster[data.monId] = &monster;
        return monster;
    };
    if (data.type == MONSTER_TYPE_COLLECT || data.type == MONSTER_TYPE_COLLECT_JYBOSS) {
        dispatch(SceneConsts::Events::AddCollectDrop{add(std::type_identity<CollectDropVo>())});
    } else if (data.type == MONSTER_TYPE_ROBOT) {
        dispatch(SceneConsts::Events::AddRobot{add(std::type_identity<RobotVo>())});
    } else {
        dispatch(SceneConsts::Events::AddMonster{add(std::type_identity<MonsterVo>())});
    }
}

// The boss that can be gathered is added like a thing to gather, but removed like a monster.
static CollectDropVo* asPlainCollectable(MonsterVo& monster) {
    // The cast relies on addMonster, which creates a CollectDropVo for this type.
    // MONSTER_TYPE_COLLECT_JYBOSS gives null here, so its end is reported by the monster events.
    return monster.getType() == BattleDefine::MONSTER_TYPE_COLLECT ? static_cast<CollectDropVo*>(&monster) : nullptr;
}

void SceneModel::removeMonster(ActorId monId) {
    Ref<MonsterVo> monster = getMonster(monId);
    if (!monster) return;
    if (CollectDropVo* thing = asPlainCollectable(*monster)) dispatch(SceneConsts::Events::RemoveCollectDrop{*thing});
    else dispatch(SceneConsts::Events::RemoveMonster{*monster});
    objects_.monster.erase(monId);
    discard(*monster);
}

// Ends like removeMonster but with other events. A removal that arrives later for the same id
// finds no record and does nothing.
void SceneModel::dieMonster(ActorId monId) {
    Ref<MonsterVo> monster = getMonster(monId);
    if (!monster) return;
    // This goes to the global bus, not to the listeners of this model, and comes first, while the
    // monster is still on record.
    if (monster->isBoss() || monster->isGoldThief()) eventBus().dispatch(Event::PetChatMonsterDie{*monster});
    if (CollectDropVo* thing = asPlainCollectable(*monster)) dispatch(SceneConsts::Events::DieCollectDrop{*thing});
    else dispatch(SceneConsts::Events::DieMonster{*monster});
    objects_.monster.erase(monId);
    discard(*monster);
}

std::optional<int> SceneModel::getLowMomeryMonsterId(BattleDefine::MonsterType type) {
    std::optional<int> first;
    // Remembering the choice keeps the figure steady while monsters come and go. If 1001 was
    // chosen, it stays chosen as long as one 1001 of this type is on the map, even if a 1002 with
    // a lower actor id appears. When the last 1001 has gone, the first match in order of actor ids
    // takes over.
    int& remembered = lowMemoryMonsterIds_[type];
    for (const auto& [id, monster] : objects_.monster) {
        if (monster->getType() != type || monster->isBoss()) continue;
        if (monster->getConfigID() == remembered) return remembered;
        if (!first) first = monster->getConfigID();
    }
    // With no match, 0 is stored and the caller gets nothing, so the next call chooses afresh.
    remembered = first.value_or(0);
    return first;
}

// ---- statues, and buffs on the ground

void SceneModel::addStatue(const SeenStatue& data) {
    if (!isEntered_) return;
    // A statue reported again replaces the old one. Its entry in objects_.statue isn't erased but
    // overwritten below; without the discard, the old record would stay in objects_.all.
    if (Ref<StatueVo> old = recordOf(objects_.statue, data.statueId)) {
        dispatch(SceneConsts::Events::RemoveStatue{*old});
        discard(*old);
    }
    StatueVo& statue = addRecord<StatueVo>(data);
    objects_.statue[data.statueId] = &statue;
    dispatch(SceneConsts::Events::AddStatue{statue});
}

void SceneModel::addCollectBuff(const SeenCollectBuff& data) {
    if (!isEntered_) return;
    CollectBuffVo& buff = addRecord<CollectBuffVo>(data);
    // The key is the grid id because several buffs can share a buff id, and even the spot.
    objects_.dropBuff[buff.getAoiObjID()] = &buff;
    dispatch(SceneConsts::Events::AddCollectBuff{buff});
}

void SceneModel::removeCollectBuff(int buffId, Vec2 at) {
    // The server names a buff by id and place, and the place must match exactly. Of two equal
    // buffs on one spot, one call removes one.
    auto* found = findIf(objects_.dropBuff, [&](const auto& entry) {
        return entry.second->getBuffId() == buffId && entry.second->getPosition() == at;
    });
    if (!found) return;
    // `found` points into the map and is void after the erase, hence the Ref.
    Ref<CollectBuffVo> buff = found->second;
    dispatch(SceneConsts::Events::RemoveCollectBuff{*buff});
    objects_.dropBuff.erase(buff->getAoiObjID());
    discard(*buff);
}

// ---- buffs on actors

void SceneModel::addBuff(ActorId victimId, const BuffData& buff) {
    ActorVo* victim = getActor(victimId);
    if (victim && !victim->isMainPlayer()) victim->addBuff(buff);
}

void SceneModel::updateBuff(ActorId victimId, const BuffData& buff) {
    ActorVo* victim = getActor(victimId);
    if (victim && !victim->isMainPlayer()) victim->updateBuff(buff);
}

void SceneModel::removeBuff(ActorId victimId, int buffId) {
    ActorVo* victim = getActor(victimId);
    if (victim && !victim->isMainPlayer()) victim->removeBuff(buffId);
}

// ---- lookups

ActorVo* SceneModel::getActor(ActorId id) const {
    if (PlayerVo* player = getPlayer(id)) return player;
    return getMonster(id);
}

PlayerVo* SceneModel::getPlayer(ActorId id) const { return recordOf(objects_.player, id); }
MonsterVo* SceneModel::getMonster(ActorId id) const { return recordOf(objects_.monster, id); }
NPCVo* SceneModel::getNpc(int configId) const { return recordOf(objects_.npc, configId); }

MonsterVo* SceneModel::getMonsterByConfigId(int configId) const {
    // Many monsters can share a config id; this returns the one with the lowest actor id.
    for (const auto& [id, monster] : objects_.monster) {
        if (monster->getConfigID() == configId) return monster.get();
    }
    return nullptr;
}
