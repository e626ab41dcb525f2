#pragma once
// An object on the map: a player, a monster, an NPC, an exit, a drop. It has a record, and a render object while it is
// near enough to be seen.
//     Ref<MonsterSo> monster = createSo<MonsterSo>(record);
// Subclasses release what they hold in onClear().

#include "core/base/Touch.h"
#include "platform/base/Geometry.h"
#include "platform/base/Scope.h"
#include "protocol/Ids.h"
#include "qkgame/define/ObjectConsts.h"
#include "qkgame/define/StateConsts.h"
#include "qkgame/model/vo/ObjectVo.h"
#include "qkgame/view/render/SceneRenderObject.h"

#include <optional>

namespace engine {
class Node;
}

class BaseSo : public Counted, public ActorOwner {
public:
    explicit BaseSo(Ref<ObjectVo> vo);
    virtual void init() {}  // the second step of making it, where virtual functions may be called
    void destroy() { clear(); }
    Scope& scope() { return scope_; }  // for listeners and timers that end with the object

    // ---- being seen
    // Players and monsters keep an older render object, others replace it. Only players use the layers in front of and
    // behind all objects.
    virtual void createRenderObject(engine::Node& layer, engine::Node* frontLayer = nullptr,
                                    engine::Node* backLayer = nullptr);
    virtual void destroyRenderObject();
    SceneRenderObject* getRo() const { return ro_.get(); }  // null while out of view
    void setNeedFadeIn(bool fades);                         // false changes nothing
    void setVisible(bool visible);
    void setChoosed(bool chosen);  // the ring under a target; only one object on the map has it

    // ---- time
    virtual void update(double dt);
    void updatePos();  // moves the render object to the record's position
    // Called during walks, jumps and dashes, and with States::JumpPoint at a landing.
    virtual void updateStatePositionHandler(std::optional<int> /*markerState*/ = {}) {}

    // ---- called by the scene view
    virtual void onTouch(const TouchRecord&) {}  // a touch has begun or ended on the object
    virtual void onCampChange() {}               // the main player's camp has changed
    virtual void onUnionChange() {}

    // ---- its record
    ObjectVo& getVo() const { return *vo_; }
    ObjectType getObjType() const;  // None once the record has left the map: then most tests below are false
    ActorId getObjId() const;
    int getAoiID() const;
    float getVolume() const;
    virtual Vec2 getPosition() const;
    virtual bool getIsInSafeArea() const { return false; }

    bool isMonsterType() const override { return getObjType() == ObjectType::Monster; }
    bool isPlayerType() const override { return getObjType() == ObjectType::Player || isMainPlayerType(); }
    bool isMainPlayerType() const override { return getObjType() == ObjectType::MainPlayer; }
    bool isNpcType() const override { return getObjType() == ObjectType::Npc; }
    bool isExitType() const { return getObjType() == ObjectType::Exit; }
    bool isCollectType() const { return getObjType() == ObjectType::Collect; }
    bool isJumpPointType() const { return getObjType() == ObjectType::JumpPoint; }
    bool isSceneEffectType() const { return getObjType() == ObjectType::SceneEffect; }
    bool isOtherType() const override { return getObjType() == ObjectType::Others; }

    // ---- for debugging; they need a render object
    void showBoundingBox();
    void showVolume(float radius);

protected:
    ~BaseSo() override;
    void onClear() override;
    virtual int figureOpacity() const { return 255; }

    Ref<ObjectVo> vo_;
    Ref<SceneRenderObject> ro_;

private:
    void fadeInStep();

    Scope scope_;
    double updateZOrderTime_ = 0;
    bool needFadeIn_ = false;
};

template <class So, class... Args> Ref<So> createSo(Args&&... args) {
    Ref<So> object = make<So>(std::forward<Args>(args)...);
    object->init();
    return object;
}
