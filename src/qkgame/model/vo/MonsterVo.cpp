/*
 * Answers questions about a monster from two sources: the data sent when it came into view, and
 * the table row that its monTid names. The constructor and setConfigID() both go through
 * reloadConfig(), so the getters can read config_ without a null check. A robot also takes its
 * looks from the attribute list sent with it.
 */
#include "qkgame/model/vo/MonsterVo.h"

#include "core/managers/Statistics.h"
#include "core/utils/Common.h"
#include "core/utils/Random.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/AoiManager.h"

static constexpr int textOfJustice = 133252, textOfEvil = 133253;  // added to the names of the two sides' monsters

MonsterVo::MonsterVo(const SeenMonster& data) : data_(data) {
    initByData(data.actor);
    reloadConfig();
}

void MonsterVo::reloadConfig() {
    config_ = conf::monster().find(data_.monTid);
    if (config_) return;
    warnOnce("no monster " + std::to_string(data_.monTid));
    config_ = &conf::monster().rows().at(0);
}

// A new row can bring another radius, so AoiManager is told after the reload. The event comes
// last, and its listeners find the new row in place.
void MonsterVo::setConfigID(int configId) {
    if (configId == data_.monTid) return;
    data_.monTid = configId;
    reloadConfig();
    aoiManager().setObjVolume(getAoiObjID(), getVolume());
    dispatch(ObjectConsts::Events::ConfigChange{});
}

bool MonsterVo::isBoss() const {
    return getType() == Type::MONSTER_TYPE_BOSS || getType() == Type::MONSTER_TYPE_NIANSHOU_BOSS;
}

BattleDefine::Direction MonsterVo::getInitDir() const {
    bool isDirection = data_.dir >= BattleDefine::DIRECTION_UP && data_.dir <= BattleDefine::DIRECTION_LEFT_UP;
    return isDirection ? data_.dir : BattleDefine::DIRECTION_RIGHT_DOWN;
}

std::string MonsterVo::getName() const {
    if (getCamp() == BattleDefine::CAMP_JUSTIC) return config_->name + lang(textOfJustice);
    if (getCamp() == BattleDefine::CAMP_EVIL) return config_->name + lang(textOfEvil);
    return config_->name;
}

// The substitute is a monster's id, not a model's, so it goes through the table. Without a
// substitute or its row, the monster keeps its own model.
int MonsterVo::getAutoModelId() const {
    if (!statistics().isExceedMemoryLimit()) return getModelId();
    std::optional<int> substitute = sceneModel().getLowMomeryMonsterId(getType());
    const MonsterRow* row = substitute ? conf::monster().find(*substitute) : nullptr;
    return row ? row->cid : getModelId();
}

bool MonsterVo::getIsShowDeathEffects() const {
    // The rate counts in ten-thousandths: 2500 passes for draws from 1 to 2500, a quarter of them.
    // A rate of 0 is answered without a draw.
    return config_->death_effects != 0 && dice().between(1, 10000) <= config_->death_effects;
}

RobotVo::RobotVo(const SeenMonster& data) : MonsterVo(data), playerName_(Common::stripServerName(data.name)) {}

std::int64_t RobotVo::figure(AttrKey key) const {
    // If a key occurs twice, the later entry wins; a missing key gives 0.
    std::int64_t last = 0;
    for (const AttrUpdate& pair : getHumanFigure()) {
        if (pair.key == key) last = pair.value;
    }
    return last;
}
