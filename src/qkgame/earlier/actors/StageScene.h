#pragma once
// Actors need this from the scene that they are in. The scene calls their act().

#include "core/game/MapGround.h"
#include "platform/engine/Node.h"
#include "protocol/Ids.h"
#include "qkgame/define/MoveDefine.h"
#include "qkgame/earlier/actors/Obj.h"

class NamePlates;
class PictureNode;

namespace earlier {

class Role;

enum class EffectLayer { back, roles, front };

class StageScene {
public:
    virtual bool checkIsTargetCanAttack(const Role&) { return false; }  // by the main player

    // ---- the ground
    virtual MapGround* getGround() const { return nullptr; }  // null: the ground is the same everywhere
    int getMarks(Vec2 point) const;                           // a set of GroundMark
    bool isOn(GroundMark mark, Vec2 point) const { return getMarks(point) & mark; }
    virtual bool isInScreen(Vec2) const { return true; }

    // ---- layers that move with the ground: behind the actors, among them, and in front of them
    virtual engine::Node* getEffectLayer(EffectLayer) { return nullptr; }
    void playEffect(int effectId, EffectLayer layer, Vec2 at);  // once; among the actors it is sorted by its position
    virtual NamePlates* getNames() { return nullptr; }          // null: each actor carries its own name

    // ---- the ring under the main player's target
    void choose(Obj* chosen);
    Obj* getChosen() const { return chosen_.get(); }

    // ---- events
    virtual void shake(int /*times*/, int /*range1*/, int /*range2*/) {}
    virtual void showBuffWord(int /*buffId*/) {}  // the main player has given this buff to somebody
    virtual void onSafeAreaChanged(Role&, bool /*isSafe*/) {}
    virtual void onDied(Role&) {}  // the role is no longer a target

protected:
    ~StageScene() = default;

private:
    WeakRef<Obj> chosen_;
    Ref<PictureNode> ring_;
};

}
