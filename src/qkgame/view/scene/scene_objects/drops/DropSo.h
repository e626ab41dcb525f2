#pragma once
// The picture of something that the player has gained. It lies in a light for a moment, or is thrown out of a monster.
// Then Event::RemoveSceneDrop lets it fly to its button.

#include "qkgame/view/scene/scene_objects/BaseSo.h"
#include "qkgame/view/scene/states/drop/DropState.h"

class DropVo;

class DropSo : public BaseSo {
public:
    explicit DropSo(Ref<DropVo> vo);
    void init() override;
    void createRenderObject(engine::Node& layer, engine::Node* frontLayer = nullptr,
                            engine::Node* backLayer = nullptr) override;
    void update(double seconds) override;
    DropVo& getVo() const;

    void startAnimation();
    void finish();

protected:
    void onClear() override;

private:
    void addButtomEffect();  // a light below it

    StateMachine<Completion> dropStates_;
};
