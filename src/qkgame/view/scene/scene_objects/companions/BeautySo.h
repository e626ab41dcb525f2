#pragma once
// The lady whom a player escorts. She follows him at a distance.

#include "qkgame/view/scene/scene_objects/ActorSo.h"

class BeautyVo;
class PlayerVo;

class BeautySo : public ActorSo {
public:
    explicit BeautySo(const PlayerVo& owner);  // her record is created and destroyed with her
    void createRenderObject(engine::Node& layer, engine::Node* frontLayer = nullptr,
                            engine::Node* backLayer = nullptr) override;
    BeautyVo& getVo() const;

    void checkFollowToPlayer(const ActorSo& owner);

protected:
    void onClear() override;
};
