#pragma once
// Something to gather: a herb, an ore, a chest. A tap sends the main player to gather it.

#include "qkgame/view/scene/scene_objects/BaseSo.h"
#include "qkgame/view/scene/scene_objects/TouchLight.h"

class CollectDropVo;

class CollectDropSo : public BaseSo {
public:
    explicit CollectDropSo(Ref<CollectDropVo> vo);
    void createRenderObject(engine::Node& layer, engine::Node* frontLayer = nullptr,
                            engine::Node* backLayer = nullptr) override;
    void onTouch(const TouchRecord& touch) override;
    void showName();  // does nothing until the name is known
    CollectDropVo& getVo() const;
    Rect getLocalBoundingBox() const override;

private:
    TouchLight touchLight_{*this, RenderObjectConsts::Parts::EffectBody};
};
