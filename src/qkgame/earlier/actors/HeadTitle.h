#pragma once
// What stands over somebody's head. On a map it is in the layer of names, where each makes way for the others; whoever
// stands on a stage carries it himself.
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
    void standAmong(NamePlates* names);  // from now on, and also once it is made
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
