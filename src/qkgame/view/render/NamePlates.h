#pragma once
// The layer of names, bars and badges over the figures' heads, in front of figures and lights.
//
// Where figures crowd, names would cover each other. So the plates are placed several times a second, in this order:
// the main player's, his target's, those of talking figures, of NPCs and enemies, of other players, of pets. If the
// place of a plate is taken, it is first raised a little, then loses guild and title, then shows only its bar, and at
// last nothing.
//
// Of equal things that lie close together, only one shows the name. Names also make room for the main screen's panels,
// through which they would show. While the player fights a boss, he must see it and himself: the names of others are
// short and pale, and none is over the boss.

#include "platform/base/Geometry.h"
#include "platform/engine/Node.h"

#include <span>
#include <vector>

class ActorOwner;
class TitleRo;

// The name, badges and hit points over one figure. The node's position is at the figure's feet.
class NamePlate : public engine::Node {
public:
    NamePlate(const ActorOwner& owner, const engine::Node& figure) : owner_(owner), figure_(figure) {}
    void setTitle(TitleRo* title);  // it fades in once it has a place; null: no title any more

protected:
    Vec2 offset() const override { return {0, raise_}; }

private:
    friend class NamePlates;
    enum class Priority { mainPlayer, target, speaker, npcs, enemy, player, other };
    Priority priority(const engine::Node* chosen) const;
    bool isOfKilledEnemy() const;
    bool isOfAThing() const;  // the plate of a thing to open or to gather
    void follow(float seconds);

    const ActorOwner& owner_;
    const engine::Node& figure_;  // lives as long as the plate
    TitleRo* title_ = nullptr;
    float raise_ = 0, raiseTo_ = 0;
    float opacityFactor_ = 1, opacityFactorGoal_ = 1;
};

class NamePlates : public engine::Node {
public:
    explicit NamePlates(const engine::Node* (*chosenFigure)());  // returns the target's figure, or null
    void setCovered(std::span<const Rect> inWindow) { covered_.assign(inWindow.begin(), inWindow.end()); }

protected:
    void update(float seconds) override;

private:
    struct Waiting {
        NamePlate* plate;
        float order;
    };
    void place();
    float wayOutOfPanels(const Rect& box) const;
    void keepBossClear();
    bool isNamedByNeighbour(const NamePlate& plate) const;
    bool findPlace(NamePlate& plate);
    bool isTaken(const Rect& box, float* freeAbove = nullptr) const;

    const engine::Node* (*const chosenFigure_)();
    const engine::Node* chosen_ = nullptr;
    std::vector<Rect> covered_, taken_;
    Rect mainPlayer_;
    bool isBossFight_ = false;
    std::vector<Waiting> waiting_;
    std::vector<const NamePlate*> things_;  // things to open or to gather whose names show
    float sincePlaced_ = 1;
};
