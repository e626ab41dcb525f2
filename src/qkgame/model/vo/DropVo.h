#pragma once
// The records of things that lie on the ground for a while: buffs to pick up, and pictures of what the player has
// gained.

#include "protocol/BattleProtocol.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/model/vo/ObjectVo.h"

class CollectBuffVo : public ObjectVo {
public:
    static constexpr ObjectType kind = ObjectType::CollectBuff;
    explicit CollectBuffVo(const SeenCollectBuff& data) : data_(data) {
        setPosition({float(data.posX), float(data.posY)});
    }

    int getConfigId() const { return data_.effectId; }  // the effect that draws the buff
    int getBuffId() const { return data_.buffId; }

private:
    SeenCollectBuff data_;
};

struct DropData {
    Vec2 position;
    RenderObjectConsts::DropType dropType = RenderObjectConsts::DropType::Item;
    bool isDropFromMonster = false;  // the drop falls out of a monster, rather than appearing on the ground
    int realTid = 0;                 // for merit points: the item that holds them
    float size = 1;                  // a large one stands for many coins
    int index = 0;                   // for a dungeon's coins: the number of this one
    bool isEnd = false;              // the last of these coins
};

class DropVo : public ObjectVo {
public:
    static constexpr ObjectType kind = ObjectType::Others;
    explicit DropVo(const DropData& data) : data_(data) { setPosition(data.position); }

    RenderObjectConsts::DropType getDropType() const { return data_.dropType; }
    int getConfigId() const {  // the effect that draws the drop
        static constexpr std::array effects{34232, 34221, 34221, 34221, 34232, 34232, 32127, 71047};
        return effects.at(std::size_t(data_.dropType) - 1);
    }
    bool getIsDropFromMonster() const { return data_.isDropFromMonster; }
    int getRealTId() const { return data_.realTid; }
    float getSize() const { return data_.size; }
    int getIndex() const { return data_.index; }
    bool getIsEnd() const { return data_.isEnd; }

    Vec2 getRoPosition() const { return data_.position; }  // where the drop is drawn and its flight starts
    void setRoPosition(Vec2 position) { data_.position = position; }

private:
    DropData data_;
};
