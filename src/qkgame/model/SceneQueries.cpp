/*
 * Answers questions about the current map and the config tables, and changes no records. The
 * searches by area pass straight to the AoiManager and return grid ids, which are not the actor
 * ids that getMonster and getPlayer take. The table lookups come in two kinds: those that return a
 * row throw if it is missing, while the others fall back to false, zero or an empty list.
 */
#include "config/SkillRow.h"
#include "modules/master/Master.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/AoiManager.h"

// The main player has an object type of his own, which is why this mask leaves him out.
static constexpr ObjectType skillTargets = ObjectType::Monster + ObjectType::Player;

SceneModel::AoiIds SceneModel::getTargetsMonsterInCircle(Vec2 centre, float radius) const {
    return aoiManager().queryObjByCircle(centre, radius, ObjectType::Monster);
}

SceneModel::AoiIds SceneModel::getTargetsPlayerInCircle(Vec2 centre, float radius) const {
    return aoiManager().queryObjByCircle(centre, radius, ObjectType::Player);
}

SceneModel::AoiIds SceneModel::getSkillTargetsInCircle(Vec2 centre, float radius) const {
    return aoiManager().queryObjByCircle(centre, radius, skillTargets);
}

SceneModel::AoiIds SceneModel::getSkillTargetsInSkewRect(Vec2 from, Vec2 to, float width) const {
    return aoiManager().queryObjBySkewRect(from, to, width, skillTargets);
}

SceneModel::AoiIds SceneModel::getSkillTargetsInSector(Vec2 apex, Vec2 to, float degrees) const {
    return aoiManager().queryObjBySector(apex, to, degrees, skillTargets);
}

const SceneRow& SceneModel::getMapConfig(int mapId) {
    const SceneRow* scene = conf::scene().find(mapId);
    if (!scene) fail("map config is nil!-->" + std::to_string(mapId));
    return *scene;
}

const SceneNpc& SceneModel::getNpcConfig(int mapId, int npcId) {
    // An unknown map already throws in getMapConfig, so the message below means that the map
    // exists but lacks this NPC.
    const SceneNpc* npc = findIn(getMapConfig(mapId).npc, npcId, &SceneNpc::id);
    if (!npc)
        fail("error! nofound npcId=" + std::to_string(npcId) + ", in mapId=" + std::to_string(mapId) + " map config");
    return *npc;
}

float SceneModel::getSkillPoseTime(int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    // The table holds milliseconds: 1500 becomes 1.5. The cast comes before the division, which
    // would otherwise drop the fraction.
    return skill ? float(skill->pose_time) / 1000 : 0;
}

bool SceneModel::getMapCanUseFlyShose(int mapId) {
    const SceneRow* scene = conf::scene().find(mapId);
    return scene && scene->is_shoes != 0;
}

bool SceneModel::getMapCanFlyIn(int mapId) {
    const SceneRow* scene = conf::scene().find(mapId);
    return scene && scene->teleportflag != 0;
}

bool SceneModel::getMapLevEnough(int mapId) {
    const SceneRow* scene = conf::scene().find(mapId);
    return scene && master().attributes().level >= scene->lowlevel;
}

const std::vector<int>& SceneModel::getChangingFigureSkillList() const {
    // Returned by reference, so the empty list has to outlive the call.
    static const std::vector<int> none;
    int figure = mainPlayerVo_ ? mainPlayerVo_->getFigrueId() : 0;
    if (figure <= 0) return none;
    const TransformationRow* row = conf::figure_cfg().find(figure);
    if (!row) warnOnce("changingFigureConfig is nil!");
    return row ? row->skill_list : none;
}

std::optional<int> SceneModel::getChangingFigureSkill(ActorId target) const {
    const std::vector<int>& skills = getChangingFigureSkillList();
    const MonsterVo* monster = getMonster(target);
    // The index isn't lowered if the list is short: a tower as target and a list of one skill give
    // nothing, not the first skill.
    std::size_t which = monster && monster->getConfig().type == BattleDefine::MONSTER_TYPE_MANOR_TOWER ? 1 : 0;
    return which < skills.size() ? std::optional(skills[which]) : std::nullopt;
}
