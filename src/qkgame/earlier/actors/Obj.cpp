/*
 * Ties an actor's title to the actor: the title is placed among the scene's names, follows each
 * change of position and is removed with the actor.
 */
#include "qkgame/earlier/actors/Obj.h"

#include "config/SkillRow.h"
#include "qkgame/earlier/actors/StageScene.h"

namespace earlier {

Obj::Obj(BattleDefine::ObjType type, Ref<ActorVo> vo) : type_(type), vo_(std::move(vo)) { touchEnabled = false; }

void Obj::onClear() {
    title_.remove();
    Control::onClear();
}

void Obj::setScene(StageScene* scene) {
    scene_ = scene;
    title_.standAmong(scene ? scene->getNames() : nullptr);
}

void Obj::setPosition(Vec2 position) {
    Control::setPosition(position);
    title_.moveTo(position);
}

void Obj::updateZOrder() {
    // Counts in tenths of a pixel: y = 12.34 gives 123 below the maximum.
    int z = BattleDefine::MAP_ZORDER_MAX - int(std::floor(getPositionY() * 10));
    if (z != getZOrder()) reorder(z);
}

bool Obj::checkSkillRange(int skillId, const Obj& target) const {
    const SkillRow* skill = conf::skill().find(skillId);
    if (!skill) return false;
    // The target's volume extends the reach. A distance equal to it is already too far, as is any
    // distance for an unknown skill.
    float reach = float(skill->dis) * BattleDefine::GRID_LENGTH + target.getVo().getVolume();
    return (target.getPosition() - getPosition()).length() < reach;
}

}
