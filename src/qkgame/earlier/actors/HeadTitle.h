#pragma once
// The name and signs over an actor's head. On a map they are in the layer of names, where they avoid each other.
// Without a map they are part of the actor.
//     title_.create(*this, *this, OBJ_TYPE_MONSTER, {.name = {0, 110}});
//     title_->updateName("灰狼");

#include "qkgame/view/render/NamePlates.h"
#include "qkgame/view/render/parts/TitleRo.h"

namespace earlier {

class HeadTitle {
public:
    ~HeadTitle() { remove(); }
    void create(ActorOwner& owner, engine::Node& figure, int type = 0, const TitlePlaces& places = {});
    void remove();
    // Sets the layer, also for titles created later. Null: the actor itself.
    void standAmong(NamePlates* names);
    void moveTo(Vec2 feet);

    TitleRo* operator->() const { return title_.get(); }
    explicit operator bool() const { return bool(title_); }

private:
    void place();

    Ref<TitleRo> title_;
    Ref<NamePlate> plate_;
    ActorOwner* owner_ = nullptr;
    engine::Node* figure_ = nullptr;
    NamePlates* names_ = nullptr;
};

}
