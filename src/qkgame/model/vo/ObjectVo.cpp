/*
 * Keeps a record's entry in AoiManager in step with the record. An id other than 0 means that it
 * is registered, and moves and removal do nothing without one.
 */
#include "qkgame/model/vo/ObjectVo.h"

#include "qkgame/model/util/AoiManager.h"

void ObjectVo::registerToAoi(ObjectType type) {
    if (isRegisterToAoi()) return;
    aoiId_ = aoiManager().addObj(position_, type);
    if (!isRegisterToAoi()) return;
    aoiType_ = type;
    aoiManager().setObjVolume(aoiId_, getVolume());
}

void ObjectVo::unregisterToAoi() {
    if (!isRegisterToAoi()) return;
    // The id is 0 before removeObj() runs, so a nested call can't remove the entry twice.
    aoiManager().removeObj(std::exchange(aoiId_, 0));
    aoiType_ = ObjectType::None;
    dispatch(ObjectConsts::Events::UnRegisterToAoi{});
}

void ObjectVo::updateAoiPos() {
    if (isRegisterToAoi()) aoiManager().updateObj(aoiId_, position_);
}

void MoveableVo::update() {
    Vec2 moved = getPosition() - lastPosition_;
    // lastPosition_ moves only with a report, so small steps add up: two steps of 5 make 10, which
    // passes 8.
    if (std::abs(moved.x) < UpdateRange && std::abs(moved.y) < UpdateRange) return;
    lastPosition_ = getPosition();
    updateAoiPos();
}
