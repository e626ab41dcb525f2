#include "qkgame/earlier/others/Robot.h"

#include "platform/engine/Action.h"
#include "qkgame/earlier/actors/Tap.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/SceneModel.h"

namespace earlier {

static Ref<PlayerVo> playerLike(const RobotVo& robot) {
    Vec2 at = robot.getPosition();
    return make<PlayerVo>(SeenPlayer{.playerId = PlayerId(robot.getMonID()),
                                     .playerName = robot.getPlayerName(),
                                     .actor = {.posX = int(at.x),
                                               .posY = int(at.y),
                                               .speed = int(robot.getSpeed()),
                                               .hp = robot.getHp(),
                                               .maxHp = robot.getMaxHp(),
                                               .camp = robot.getCamp()},
                                     .level = robot.getLevel(),
                                     .sex = robot.getSex(),
                                     .isRide = robot.getIsRide(),
                                     .dressId = robot.getDressId(),
                                     .ride = robot.getRide(),
                                     .wing = robot.getWing(),
                                     .arms = robot.getArms()});
}

Robot::Robot(Ref<RobotVo> record) : Hero(playerLike(*record)), record_(std::move(record)) {}

void Robot::init() {
    Hero::init();
    setPosition(record_->getPosition());
    bindTap(*this, [this] { return figure().seenBody(); }, [this] { Fights::attack(*this); });
    record_->listen<ObjectConsts::Events::HpChange>(lifetime(), [this](const auto&) {
        getVo().setHp(record_->getHp());
        if (record_->isDead()) sceneModel().dieMonster(record_->getMonID());
    });
}

void Robot::doDie() {
    constexpr float secondsLying = 1;
    Hero::doDie();
    runAction(engine::sequence(engine::delay(secondsLying), engine::call([this] {
        if (battleScene()) battleScene()->removeRoleByRoleId(getObjId());
    })));
}

}
