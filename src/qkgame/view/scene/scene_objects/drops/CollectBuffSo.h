#pragma once
// A buff that lies on a battlefield. The first time the main player is near, it is requested from the server.

#include "qkgame/view/scene/scene_objects/BaseSo.h"

class CollectBuffVo;

class CollectBuffSo : public BaseSo {
public:
    explicit CollectBuffSo(Ref<CollectBuffVo> vo);
    void createRenderObject(engine::Node& layer, engine::Node* frontLayer = nullptr,
                            engine::Node* backLayer = nullptr) override;
    void update(double seconds) override;
    void onTouch(const TouchRecord& touch) override;
    CollectBuffVo& getVo() const;

private:
    void askForItIfNear();

    const float radius_;
    bool hasAsked_ = false;
};
