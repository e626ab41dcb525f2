#pragma once
// A player's pet. It follows him, and strolls around him while he stands still. After each skill of the main player,
// the client sends a request for his pet's skill.

#include "qkgame/view/scene/scene_objects/ActorSo.h"

class PetVo;

class PetSo : public ActorSo {
public:
    PetSo(Ref<PetVo> vo, bool isMainPlayers);
    void init() override;
    void createRenderObject(engine::Node& layer, engine::Node* frontLayer = nullptr,
                            engine::Node* backLayer = nullptr) override;
    PetVo& getVo() const;

    void keepNear(Vec2 owner);  // puts the pet beside its owner if it is far from him
    void checkFollowToPlayer(const ActorSo& owner, double seconds);
    void doFollowAttack(int skillId, Vec2 target);
    void sendUseSkill();
    void say(const std::string& markup, float seconds);  // only the main player's pet can speak

    void onNameChange();
    void onBodyChange();
    void onWeaponChange();

private:
    void createMount();
    void doFollowMove(Vec2 owner, double seconds);
    void doRandomMove(Vec2 owner);
    void fadeIn(double seconds);
    void setOpacity(int opacity);

    const bool isMainPlayers_;
    int updatesSinceStroll_ = 0;   // or since the owner stopped
    double currentBlinkTime_ = 0;  // seconds since the fade-in began; 0: none is running
};
