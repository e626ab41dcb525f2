/*
 * Prepares what auto-fight works with: which skills it may use, where it looks for monsters and
 * when it must hold back. The skills on the buttons are filtered by the settings into
 * autoSkillList. A post, if set, takes the place of the map's monster points and limits how far he
 * goes.
 */
#include "qkgame/model/OnHookModel.h"

#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillBook.h"
#include "modules/settings/Settings.h"
#include "qkgame/define/StateConsts.h"
#include "qkgame/model/SceneModel.h"

OnHookModel& onHookModel() { return kept<OnHookModel>(); }

void OnHookModel::updateSkillList() {
    skillList.clear();
    for (auto [position, skillId] : master().skills().skillPosList) {
        if (position >= SKILL_POS_1 && position <= SKILL_POS_4 && skillId > 0) skillList.push_back(skillId);
    }
    settingUpdate();
}

static bool isLeftToPlayer(const OnHookModel& model, int skillId) {
    if (skillId == model.skillForPlayer) return true;
    // A gcd of 0 means no shared cooldown, so it never ties two skills together.
    int group = model.isPlayersTurn ? getSkillConfig(model.skillForPlayer).gcd : 0;
    return group != 0 && getSkillConfig(skillId).gcd == group;
}

void OnHookModel::settingUpdate() {
    autoSkillList.clear();
    // The test lowers i before the body runs, so three skills give 2, 1, 0, and an empty list
    // gives no round in spite of the unsigned type.
    for (std::size_t i = skillList.size(); i-- > 0;) {
        if (Settings::isOn(SETTINGS_ID_HOOK_SKILL[i]) && !isLeftToPlayer(*this, skillList[i]))
            autoSkillList.push_back(skillList[i]);
    }
    autoUseXpSkill = Settings::isOn(SETTINGS_ID_HOOK_XINFA);
    autoRelive = Settings::isOn(SETTINGS_ID_HOOK_HOME);
}

void OnHookModel::initMonsterPoint() {
    monsterPointList.clear();
    // A post belongs to the map it was set on, so it goes even if there is no new map.
    post.reset();
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    if (!map) return;
    for (const ScenePoint& row : map->getSceneConfig().monsterpoint) {
        pushMonsterPoint(row.id, {row.monster, {row.posx, row.posy}});
    }
}

Vec2 AutoFightPost::now() const {
    for (const auto& [id, actor] : sceneModel().getAllMonsters()) {
        // If several monsters have this row, the first one found counts.
        if (monster != 0 && actor->getConfigID() == monster) return actor->getPosition();
    }
    return place;
}

bool OnHookModel::mayGoTo(Vec2 target) const {
    constexpr float aroundHisPost = 500;
    return !post || Math::distance(post->now(), target) <= aroundHisPost;
}

std::optional<AutoFightSpot> OnHookModel::getNearestMonsterPoint(Vec2 to) const {
    if (post) return AutoFightSpot{.point = post->now()};
    auto nearest = std::ranges::min_element(
        monsterPointList, {}, [&](const auto& entry) { return Math::distanceWithNoSqrt(to, entry.second.point); });
    if (nearest == monsterPointList.end()) return std::nullopt;
    return nearest->second;
}

bool OnHookModel::mustWaitOutsideDanger(Vec2 here, int skillId, Vec2 target, float volume) const {
    // Once he is inside the zone, or its time is over, waiting is pointless.
    if (timers().now() >= dangerZone.until || dangerZone.contains(here)) return false;
    bool rushes = contains(StateConsts::Skill2IDs, skillId);
    float reach = float(conf::skill().at(skillId).dis * BattleDefine::GRID_LENGTH);
    // A skill that rushes carries him to the target, so he waits even when it is in reach. With
    // others he waits only if the target is too far: `dis` counts grid cells, so 3 means three
    // times GRID_LENGTH.
    return rushes || !Math::isInCircle(here, target, reach, volume);
}
