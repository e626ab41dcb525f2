#pragma once

#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "modules/dupPages/DupPagesScreens.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

namespace DupText {
constexpr int resetsDaily = 70125, opensAtLevel = 71024, tapToFight = 70856, nothingToSweep = 10348;
constexpr int alreadyPassed = 65016, passEarlierFirst = 10316, alreadyTaken = 30050;
constexpr int firstAward = 70119, passAward = 70304, firstPassAward = 70303;
constexpr int passedWave = 70117, wavesFromTo = 70120, wave = 13609, passedToday = 65006, buff = 65007;
}

constexpr Color dupYellow{255, 235, 11};

inline bool hasLevelFor(const DupRow& row) { return master().attributes().level >= row.enter_lev; }
inline bool hasPower(std::int64_t recommended) { return master().attributes().fight >= recommended; }

void paintBehind(Control& holder, const std::string& painting);  // fills the holder's background with that picture file
void setGrey(DisplayObject& node, bool grey);
void showFightLight(Control& button, bool on);                       // around the button that starts the next fight
std::string portraitOfBlock(const DupBlockRow& block);               // the picture of its boss
Ref<Control> copyOf(const Control& model, const std::string& name);  // visible, and without a parent yet

// Tells once whether the sword pool has sent the player to this page. False while the page's own guide is at one of its
// first `steps` steps.
bool takePoolGuiding(int guideId, int steps);

// While the player scrolls, an arrow at each side shows that there is more.
template <class Scroller> void followWithArrows(Scroller& scroller, DisplayObject& left, DisplayObject& right) {
    left.setVisible(false);
    right.setVisible(false);
    scroller.template on<Event::ScrollEvent>([&](const Event::ScrollEvent& scroll) {
        bool rests = scroll.etype == ScrollKind::end || scroll.etype == ScrollKind::mouseEndOrOut;
        left.setVisible(!rests && !scroller.isLeft());
        right.setVisible(!rests && !scroller.isRight());
    });
}
