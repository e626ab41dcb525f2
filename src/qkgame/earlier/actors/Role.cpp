#include "qkgame/earlier/actors/Role.h"

#include "core/managers/AudioEngineManager.h"
#include "core/utils/Math.h"

using namespace BattleDefine;

namespace earlier {

Role::Role(ObjType type, Ref<ActorVo> vo) : type_(type), vo_(std::move(vo)) { touchEnabled = false; }

void Role::setDirection(Direction direction) { direction_ = direction; }

void Role::updateDirection(Vec2 towards) {
    Direction direction = Math::getDirectionByPoint(getPosition(), towards);
    if (direction != DIRECTION_NIL) setDirection(direction);
}

void Role::setHp(std::int64_t hp) {
    if (!vo_->isDead()) vo_->setHp(hp);
}

void Role::playAction(ModelAction, bool, Call<void()>) {}
void Role::playStand() { playAction(MODEL_RES_ACTION_STAND, true); }
void Role::playMove(RoleMoveType type) {
    if (type == ROLE_MOVE_TYPE_FAST) playFastMove();
    else playAction(MODEL_RES_ACTION_MOVE, true);
}
void Role::playFastMove() { playAction(MODEL_RES_ACTION_JUMP3, true); }
void Role::playJump() { playAction(MODEL_RES_ACTION_JUMP1, true); }
void Role::playDie(Call<void()> onEnd) { playAction(MODEL_RES_ACTION_DIE, false, std::move(onEnd)); }

void Role::playAttack(Call<void()> onEnd, bool) {
    static constexpr ModelAction actions[] = {MODEL_RES_ACTION_ATT1, MODEL_RES_ACTION_ATT2, MODEL_RES_ACTION_ATT3,
                                              MODEL_RES_ACTION_ATT4, MODEL_RES_ACTION_ATT5};
    playAction(actions[attack_ - 1], false, std::move(onEnd));
    attack_ = attack_ % MAX_ATTACK_RES_NUM + 1;
}

void Role::playDaoguangAudioEffect(int number) {
    if (number >= 1 && number <= int(KNIFE_LIGHT_SOUND_EFFECT_LIST.size()))
        audioEngineManager().playEffect(KNIFE_LIGHT_SOUND_EFFECT_LIST[std::size_t(number - 1)]);
}

}
