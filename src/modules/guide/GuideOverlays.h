#pragma once
// Words that appear over the game for a few seconds.

struct MonsterRow;

namespace GuideInterface {

// Least answer: there are no such overlays yet.
inline void showWordTips(double /*duration*/, double /*delay*/, int /*languageId*/) {}
inline void showTaskwordImg(double /*showTime*/, double /*delay*/, int /*imageId*/) {}
inline void showBossTalkUI(const MonsterRow&, int /*langId*/) {}

}
