/*
 * Holds the latest state that the server sent about the player's own battle and about the top of
 * the tower. Packet handlers write it and then raise SwordCompareRefresh, after which the windows
 * read it.
 */
#pragma once
// The tower's data. The battle ends at PlayHallInfo::getTime(SWORD_COMPARE).

#include "core/Kept.h"
#include "protocol/SwordCompareProtocol.h"

namespace SwordCompareDefine {
constexpr int MAX_LAYER = 9;
constexpr int ARRIVE_TOP_AWARD = 19120001, SECRET_AWARD = 19120002, AWARD_OF_RANK = 30176;  // the last: for rank 1
constexpr int TEXT_LAYER_MAX_TIPS = 86657, TEXT_LAYER_OTHERS_TIPS = 86656, TEXT_GET_CHEST_TIPS = 86662;
}

namespace Event {
// Carries no data: listeners read the new values from swordCompareInfo().
struct SwordCompareRefresh {};
}

class SwordCompareInfo : public NewAtLogin {
public:
    void synPvpptPersonInfo(const SC_PVPPT_PERSON_INFO& own) {
        // Replaces the whole record. The mark below stays set until takeNewLayer collects it, so
        // an arrival isn't lost if the panel opens later.
        person_ = own;
        isNewLayer_ = true;
    }
    void updatePvpptScore(const SC_PVPPT_SCORE& own);
    void synTopLayerInfo(const SC_PVPPT_TOP_INFO& top) { top_ = top; }

    const SC_PVPPT_PERSON_INFO& person() const { return person_; }
    const SC_PVPPT_TOP_INFO& top() const { return top_; }
    int getCurLayer() const { return person_.curLayer; }
    // true once after each arrival on a layer or reconnect
    bool takeNewLayer() { return std::exchange(isNewLayer_, false); }

private:
    SC_PVPPT_PERSON_INFO person_;
    SC_PVPPT_TOP_INFO top_;
    bool isNewLayer_ = false;
};
inline SwordCompareInfo& swordCompareInfo() { return kept<SwordCompareInfo>(); }
