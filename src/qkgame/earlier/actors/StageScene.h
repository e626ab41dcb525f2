#pragma once
// What actors ask of the scene that they belong to. A staged fight has none: its actors only do what they are told to.

#include "protocol/Ids.h"

namespace earlier {

class Role;

class StageScene {
public:
    virtual Role* getRoleByRoleId(ActorId) { return nullptr; }          // null: he isn't here
    virtual bool checkIsTargetCanAttack(const Role&) { return false; }  // may the main player attack him?
    virtual void shake(int /*times*/, int /*range1*/, int /*range2*/) {}

protected:
    ~StageScene() = default;
};

}
