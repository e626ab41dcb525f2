#pragma once
// What actors ask of the scene that they live in, and what they tell it. A staged fight has none: its actors only do
// what they are told to. Each frame the scene gives them their turn: role.act().

#include "core/game/MapGround.h"
#include "platform/engine/Node.h"
#include "protocol/Ids.h"
#include "qkgame/define/MoveDefine.h"

class NamePlates;
class PictureNode;

namespace earlier {

class Obj;
class Role;

enum class EffectLayer { back, roles, front };

class StageScene {
public:
    // ---- who is there
    virtual bool checkIsTargetCanAttack(const Role&) { return false; }  // may the main player attack him?

    // ---- the ground
    virtual MapGround* getGround() const { return nullptr; }  // null: it is the same everywhere
    int getMarks(Vec2 point) const;                           // of the cell there, as GroundMark numbers them
    bool isOn(GroundMark mark, Vec2 point) const { return getMarks(point) & mark; }
    virtual bool isInScreen(Vec2) const { return true; }

    // ---- layers that lie as the ground does: behind the actors, theirs, and before them
    virtual engine::Node* getEffectLayer(EffectLayer) { return nullptr; }
    void playEffect(int effectId, EffectLayer layer, Vec2 at);  // once; among the actors by its place
    virtual NamePlates* getNames() { return nullptr; }          // null: each carries his own over his head

    // ---- the ring under the one whom the main player has chosen
    void choose(Obj* chosen);  // null: nobody
    Obj* getChosen() const { return chosen_.get(); }

    // ---- what they tell
    virtual void shake(int /*times*/, int /*range1*/, int /*range2*/) {}
    virtual void showCloud(Vec2 /*way*/, float /*seconds*/) {}         // the main player leaps
    virtual void showBuffWord(int /*buffId*/) {}                       // the main player has given it to somebody
    virtual void sendPlayerUpAndDownHorse(BattleDefine::RideState) {}  // the main player gets on or off
    virtual void moveOnWhenFree(Vec2 /*to*/) {}                        // he was stunned on his way
    virtual void onSkillEnd(Role&) {}                                  // the main player may strike again
    virtual void onSafeAreaChanged(Role&, bool /*isSafe*/) {}
    virtual void onDied(Role&) {}  // nobody aims at him any more

protected:
    ~StageScene() = default;

private:
    WeakRef<Obj> chosen_;
    Ref<PictureNode> ring_;
};

}
