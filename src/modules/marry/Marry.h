#pragma once
// Marriage, and the ring that grows with it. Nobody can marry so far.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

struct RingData {
    int _ring_tid = 0;  // its item
    int _lv = 0;        // 0: it has yet to be bought
};

struct YinyuanInfo {               // moduleInfo<YinyuanInfo>()
    std::optional<RingData> ring;  // once the player may have one

    bool getRingIsOpen() const { return ring.has_value(); }
    RingData getRingData() const { return ring.value_or(RingData{}); }
};

namespace MarryDefine {
constexpr int MARRY_TITLE_ID[] = {5017, 5018, 5019};
constexpr int MAN_MARRY_DRESS = 21010009, WEMAN_MARRY_DRESS = 21010018;
inline bool isMarryTitle(int titleId) { return std::ranges::count(MARRY_TITLE_ID, titleId) > 0; }
}

namespace Marry {
inline void openMarryMainUI(const std::string& /*page*/ = {}) { say(LANG_FUNC_NOT_OPEN); }
inline void openYinyuanRingUI() { say(LANG_FUNC_NOT_OPEN); }
}
