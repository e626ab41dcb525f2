#pragma once
// A monster: one body under its name and hit points, and for a boss a pulsing halo. A tap attacks it.

#include "qkgame/view/scene/scene_objects/ActorSo.h"
#include "qkgame/view/scene/scene_objects/TouchLight.h"

class EffectAnimationRo;
class MonsterVo;
class TitleRo;

class MonsterSo : public ActorSo {
public:
    explicit MonsterSo(Ref<MonsterVo> vo);
    void init() override;
    void update(double seconds) override;
    void createRenderObject(engine::Node& layer, engine::Node* frontLayer = nullptr,
                            engine::Node* backLayer = nullptr) override;
    void destroyRenderObject() override;
    MonsterVo& getVo() const;
    Rect getLocalBoundingBox() const override;

    // Always true: a dying monster's record has left the map, and no longer says what it was.
    bool isMonsterType() const override { return true; }
    bool isBossType() const override;
    virtual bool isRobot() const { return false; }

    void onTouch(const TouchRecord& touch) override;
    void onCampChange() override;
    void onUnionChange() override;

    void say(int textId);
    void playBeatBackAction(Vec2 to, Completion onComplete = {}) { doBeatBack(to, onComplete); }

    bool checkFallIntoSwimShoalAreaEffect() const override;
    void showFallIntoSwimShoalAreaEffect();

protected:
    TitleRo* getTitleRo() const;

private:
    void createBody();
    void createTitleRenderObject();
    void createHalo(engine::Node& layer);
    void pulseHalo();
    void updateCheckRect();
    void updateName();
    void updateNameColor();
    void updateHpBar(bool byUnion);
    void onHpChange();

    TouchLight touchLight_{*this, RenderObjectConsts::Parts::Body};
    Ref<EffectAnimationRo> bossEffect_;
    float haloScale_ = 1;
    bool haloGrows_ = true;
};
