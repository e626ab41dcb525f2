#pragma once
// A map with the main player standing on it, among its folk.

#include "core/base/Control.h"

class FigureShow;
struct PlayerData;
struct SceneRow;

class StillScene : public Control {
public:
    explicit StillScene(const PlayerData& player);

    void showSkill(int skillId);

protected:
    void init() override;

private:
    void addGround();
    void addFolk(const SceneRow& scene);
    void addPlayer();
    Control& addBody(const std::string& node, Vec2 place, const std::string& name, Color nameColor);

    const PlayerData& player_;
    Vec2 place_;
    FigureShow* figure_ = nullptr;
    std::size_t blows_ = 0;  // plain attacks take turns
};
