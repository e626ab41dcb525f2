#pragma once
// A player's pet. It follows him, strolls around him while he stands, and appears beside him when it is left far
// behind. The main player's has a name, and asks the server for its own skill whenever he has used one of his.

#include "qkgame/view/scene/scene_objects/ActorSo.h"

class PetVo;

class PetSo : public ActorSo {
public:
    PetSo(Ref<PetVo> vo, bool isMainPlayers);
    void init() override;
    void createRenderObject(engine::Node& layer, engine::Node* frontLayer = nullptr,
                            engine::Node* backLayer = nullptr) override;
    PetVo& getVo() const;

    void keepNear(Vec2 owner);  // is put beside him at once, if he has gone far while it wasn't there
    void checkFollowToPlayer(const ActorSo& owner, double seconds);
    void doFollowAttack(int skillId, Vec2 target);
    void sendUseSkill();
    void say(const std::string& markup, float seconds);  // only the main player's can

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
    int randomMoveCount_ = 0;      // updates for which its owner has stood still
    double currentBlinkTime_ = 0;  // of the running fade-in; 0: none
};
