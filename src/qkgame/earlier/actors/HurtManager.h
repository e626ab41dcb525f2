#pragma once
// The numbers of damage and healing that fly off actors.

#include "platform/base/Call.h"
#include "platform/engine/Node.h"
#include "qkgame/define/FightDefine.h"

#include <deque>
#include <map>

class Label;

namespace earlier {

inline constexpr int numbersZ = 1000;  // the numbers' place in their layer: in front of everything else

class Role;

struct HurtNumber {
    BattleDefine::AttackerType kind = BattleDefine::BATTLE_ATTCKER_TYPE_ROLE;
    BattleDefine::BattleHurtType type = BattleDefine::BATTLE_HURT_TYPE_NORMAL;
    std::int64_t value = 0;
    bool onMainPlayer = false;

    std::string text() const;  // in the characters of the font "battleFight"
};

// Shows a number that flies away from the attacker.
void doArenaHurtEffect(Role& target, Vec2 attacker, BattleDefine::AttackerType kind, BattleDefine::BattleHurtType type,
                       std::int64_t value, engine::Node& layer);

// The damage numbers of a scene. The main player and up to eight others have a queue of five numbers each. Every second
// frame shows the newest number of each queue.
class HurtManager {
public:
    // Show the damage that the main player does, and that he takes.
    void doEnemyHurtEffect(Role& target, Vec2 attacker, const HurtNumber& number, int skillId = 0);
    void doSelfHurtEffect(Role& player, const HurtNumber& number);

    void onFrame(engine::Node& frontLayer);
    void reset() { queues_.clear(); }

    // Places of the last 0.7 seconds' numbers, so that new ones don't cover them.
    class TakenPlaces {
    public:
        Vec2 findPlace(const Label& number, Call<Vec2()> somewhere);

    private:
        struct Taken {
            Rect box;
            double until = 0;
        };
        std::vector<Taken> taken_;
    };

private:
    struct Waiting {
        HurtNumber number;
        Vec2 attacker, at;
    };
    struct Queue {
        WeakRef<Role> role;
        std::deque<Waiting> waiting;
    };
    Queue* findOrAddQueue(Role& role, std::size_t max);  // null: there are `max` others
    static void add(Queue& queue, const Waiting& waiting);

    std::vector<Queue> queues_;
    TakenPlaces takenPlaces_, takenPlacesOverPlayer_;
    bool isOddFrame_ = false;
};

}
