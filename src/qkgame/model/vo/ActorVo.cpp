/*
 * Holds an actor's attributes, buffs and titles, and tells listeners about changes through events.
 * initByData() fills the fields directly from the server's first description; later changes of
 * single attributes come through apply(), which passes each to its setter.
 */
#include "qkgame/model/vo/ActorVo.h"

#include "config/BuffRow.h"
#include "qkgame/define/FightDefine.h"

void ActorVo::initByData(const SeenActor& data) {
    setPosition({float(data.posX), float(data.posY)});
    speed_ = float(data.speed);
    moveRate_ = float(data.moveRate);
    hp_ = data.hp;
    maxHp_ = data.maxHp;
    camp_ = data.camp;
    union_ = data.unionId;
    titleList_ = data.titleList;
    initBuffList(data.buffList);
}

// Values arrive as 64-bit integers. Hit points keep that width, while camp and union are narrowed
// to int and the speeds become floats.
void ActorVo::apply(AttrKey key, std::int64_t value) {
    switch (key) {
    case UPDATE_HP: return setHp(value);
    case UPDATE_MAX_HP: return setMaxHp(value);
    case UPDATE_ATTRIB_CAMP: return setCamp(int(value));
    case UPDATE_ATTRIB_UNION: return setUnion(int(value));
    case UPDATE_MOVE_SPEED: return setSpeed(float(value));
    case UPDATE_MOVE_SPEED_RATE: return setMoveRate(float(value));
    default: return;
    }
}

void ActorVo::setHp(std::int64_t hp) {
    // This event goes out before the field changes: on a rise from 80 to 100 a listener still
    // reads 80 from getHp(). A fall sends no HpAdd.
    if (hp > hp_) dispatch(ObjectConsts::Events::HpAdd{});
    change<ObjectConsts::Events::HpChange>(hp_, hp);
}

void ActorVo::initBuffList(const std::vector<BuffData>& list) {
    buffList_.clear();
    // If the list names a buff id twice, the later entry wins.
    for (const BuffData& buff : list) buffList_[buff.buffId] = {buff, getObjId()};
}

void ActorVo::addBuff(const BuffData& buff) {
    BuffVo added{buff, getObjId()};
    buffList_[buff.buffId] = added;
    dispatch(ObjectConsts::Events::AddBuff{added});
}

void ActorVo::updateBuff(const BuffData& buff) {
    BuffVo updated{buff, getObjId()};
    bool isCarried = buffList_.contains(buff.buffId);
    if (isCarried) buffList_[buff.buffId] = updated;
    // A null pointer tells listeners that the actor doesn't carry this buff, which isn't added
    // either. Otherwise the pointer leads to a local variable, so it must not be kept after the
    // call.
    dispatch(ObjectConsts::Events::UpdateBuff{isCarried ? &updated : nullptr});
}

void ActorVo::removeBuff(int buffId) {
    buffList_.erase(buffId);
    dispatch(ObjectConsts::Events::RemoveBuff{buffId});
}

bool ActorVo::isStunned() const {
    return std::ranges::any_of(buffList_, [](const auto& carried) {
        const BuffRow* buff = conf::buff_data().find(carried.first);
        return buff && buff->fid == BattleDefine::BUFF_TYPE_DIZZY;
    });
}

void ActorVo::setCamp(int camp) {
    // The new camp is stored before the event goes out, and the event carries the old one: on a
    // change from 1 to 2 it holds 1, while getCamp() already gives 2.
    if (camp != camp_) dispatch(ObjectConsts::Events::CampChange{std::exchange(camp_, camp)});
}

void ActorVo::setUnion(int unionId) {
    if (unionId != union_) dispatch(ObjectConsts::Events::UnionChange{std::exchange(union_, unionId)});
}

void ActorVo::setTitleList(std::vector<int> titles) {
    titleList_ = std::move(titles);
    dispatch(ObjectConsts::Events::TitleChange{});
}
