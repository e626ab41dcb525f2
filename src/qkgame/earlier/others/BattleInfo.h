#pragma once
// Actors that are drawn when a frame has time for it, and the main player's next order while he is busy. Each
// connection starts with empty lists.

#include "core/Kept.h"
#include "qkgame/define/ActorDefine.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/model/vo/PlayerVo.h"

#include <deque>

namespace earlier {

// Records in order of arrival, without duplicates: a newer one with the same id replaces the older one.
template <class Vo> class WaitingList {
public:
    void add(Ref<Vo> record) {
        auto same = std::ranges::find(list_, record->getObjId(), &Vo::getObjId);
        if (same == list_.end()) list_.push_back(std::move(record));
        else *same = std::move(record);
    }
    Ref<Vo> pop() {
        if (list_.empty()) return nullptr;
        Ref<Vo> first = list_.front();
        list_.pop_front();
        return first;
    }
    Ref<Vo> popNearest(Vec2 here) {
        auto distance = [here](const Ref<Vo>& record) { return (record->getPosition() - here).length(); };
        auto nearest = std::ranges::min_element(list_, {}, distance);
        if (nearest != list_.end()) std::rotate(list_.begin(), nearest, std::next(nearest));
        return pop();
    }
    void remove(ActorId id) {
        std::erase_if(list_, [id](const Ref<Vo>& record) { return record->getObjId() == id; });
    }
    Vo* find(ActorId id) const { return findIn(list_, id, &Vo::getObjId); }
    bool empty() const { return list_.empty(); }

private:
    std::deque<Ref<Vo>> list_;
};

struct BattleInfo : NewAtLogin {
    Call<void()> waitingOrder;
    bool isWaitingToAttack = false;  // waitingOrder is an attack
    WaitingList<PlayerVo> heroesToShow;
    WaitingList<MonsterVo> monstersToShow;

    void clearToShowData() {
        heroesToShow = {};
        monstersToShow = {};
    }
};

}
