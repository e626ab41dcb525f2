#pragma once
// The records of a map's fixed objects, from the map's row.

#include "config/SceneRow.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/model/vo/ObjectVo.h"

template <class Row> class FixtureVo : public ObjectVo {
public:
    // The row's positions count from the picture's lower edge, which lies `gridOffsetY` below the map's grid.
    FixtureVo(const Row& row, int gridOffsetY) : row_(row) { setPosition({row.posx, row.posy - float(gridOffsetY)}); }

    int getConfigId() const { return row_.id; }
    ActorId getObjId() const override { return ActorId(row_.id); }
    const Row& getConfig() const { return row_; }

private:
    const Row& row_;
};

class NPCVo : public FixtureVo<SceneNpc> {
public:
    static constexpr ObjectType kind = ObjectType::Npc;
    using FixtureVo::FixtureVo;

    int getDialogID() const { return getConfig().dialogid; }
    bool getNeedFadeIn() const { return getConfig().is_fadein == 1; }
    NpcStatus getStatus() const { return worldNeeds().npcStatus(getConfigId()); }  // as the quests stand now
    NpcStatus getShownStatus() const { return status_; }
    void setStatus(NpcStatus shown) { status_ = shown; }

private:
    NpcStatus status_ = NPC_STATUS_NIL;
};

class ExitVo : public FixtureVo<SceneExit> {
public:
    static constexpr ObjectType kind = ObjectType::Exit;
    using FixtureVo::FixtureVo;

    const std::string& getName() const { return getConfig().title; }
};

class JumpPointVo : public FixtureVo<SceneJump> {
public:
    static constexpr ObjectType kind = ObjectType::JumpPoint;
    using FixtureVo::FixtureVo;

    Vec2 getTargetPos() const { return {getConfig().tx, getConfig().ty}; }
    int getRadius() const { return getConfig().radius; }          // in cells
    bool getTouchJump() const { return getConfig().touch == 1; }  // also for players who merely pass
    bool getIsSee() const { return getConfig().is_see != 0; }
};

class SceneEffectVo : public FixtureVo<SceneEffect> {
public:
    static constexpr ObjectType kind = ObjectType::SceneEffect;
    using FixtureVo::FixtureVo;

    int getEffectID() const { return getConfig().effid; }
    // 1 behind the objects, 2 among them, 3 in front of them
    int getEffectLayer() const { return getConfig().eff_layer; }
};
