#pragma once
// An object on the map as data, without its picture. Most changes dispatch an event (ObjectConsts::Events).
//     Ref<MonsterVo> wolf = createVo<MonsterVo>(seen);
// A listener may destroy the record whose event it handles; the memory stays until the end of the frame.

#include "core/base/EventDispatcher.h"
#include "platform/base/Geometry.h"
#include "protocol/Ids.h"
#include "qkgame/define/ObjectConsts.h"

class ObjectVo : public Counted, public EventDispatcher {
public:
    virtual void destroy() { unregisterToAoi(); }

    virtual ActorId getObjId() const { return {}; }  // none for pets, escorted ladies, buffs and drops
    virtual bool isMainPlayer() const { return false; }
    virtual float getVolume() const { return 0; }        // the body's radius
    virtual bool getIsTargetHp() const { return true; }  // the main screen can show its hit points

    Vec2 getPosition() const { return position_; }
    void setPosition(Vec2 position) { position_ = position; }  // sends no event; updateAoiPos() tells AoiManager

    AoiId getAoiObjID() const { return aoiId_; }
    ObjectType getAoiType() const { return aoiType_; }  // None while it isn't registered
    bool isRegisterToAoi() const { return aoiId_ != 0; }
    void registerToAoi(ObjectType type);  // does nothing without a map, or if it is registered already
    void unregisterToAoi();
    void updateAoiPos();

protected:
    // Stores a value, and sends an event if it has changed.
    template <class Change, class T> bool change(T& field, const std::type_identity_t<T>& value) {
        if (field == value) return false;
        field = value;
        dispatch(Change{});
        return true;
    }

private:
    Vec2 position_;
    AoiId aoiId_ = 0;
    ObjectType aoiType_ = ObjectType::None;
};

template <class Vo, class... Args> Ref<Vo> createVo(Args&&... args) {
    Ref<Vo> vo = make<Vo>(std::forward<Args>(args)...);
    vo->registerToAoi(Vo::kind);
    return vo;
}

class MoveableVo : public ObjectVo {
public:
    static constexpr float UpdateRange = 8;
    void update();  // tells AoiManager once the object has moved by UpdateRange along an axis

    float getSpeed() const { return speed_; }  // pixels per second
    void setSpeed(float speed) { change<ObjectConsts::Events::MoveDataChange>(speed_, speed); }
    float getMoveRate() const { return moveRate_; }  // percent
    void setMoveRate(float rate) { change<ObjectConsts::Events::MoveDataChange>(moveRate_, rate); }

protected:
    float speed_ = 0, moveRate_ = 100;

private:
    Vec2 lastPosition_;
};
