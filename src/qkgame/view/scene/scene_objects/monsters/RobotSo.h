#pragma once
// A monster that looks like a player: dressed, armed and standing on its mount, under a player's name. It may be
// attacked by the rules for players, and its attacks are timed like theirs.

#include "qkgame/view/scene/scene_objects/monsters/MonsterSo.h"

class RobotVo;

class RobotSo : public MonsterSo {
public:
    explicit RobotSo(Ref<RobotVo> vo);
    void createRenderObject(engine::Node& layer, engine::Node* frontLayer = nullptr,
                            engine::Node* backLayer = nullptr) override;
    RobotVo& getVo() const;

    bool isMonsterType() const override { return false; }
    bool isPlayerType() const override { return true; }
    bool isRobot() const override { return true; }

    RideState getMountStatesConsts() const override;
    bool getIsSwimState() const override { return false; }
    int getWingFigure() const override;
    std::optional<int> getRideStandModelId() const override;
    float getCurActionTotalTime() const override { return getPoseTime(); }

private:
    void createMount();
};
