/*
 * Wires two HUD buttons to the call screens, shows both while the current map is a union battle
 * map, and redraws their counts when the map, the call list or the score info changes.
 */
#include "modules/union/ui/CallButtons.h"

#include "core/ui/Label.h"
#include "modules/union/UnionDefine.h"
#include "modules/union/UnionInfo.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"

void CallButtons::build() {
    makeHudButton(*btn1, Union::openCallAnswerUI);
    makeHudButton(*btn2, Union::openCallUI);
    listen<Event::MapChange, Event::UnionCallListRefresh, Event::UnionScoreInfoRefresh>(&CallButtons::refresh);
}

void CallButtons::refresh() {
    for (Button* button : {btn1.get(), btn2.get()}) button->setVisible(MapTypeUtil::isUnionBattle(currentMapType()));
    // Must come after the loop, because showCount reads the visibility that the loop has just set.
    showCount(*btn1, int(unionInfo().getCallListExpectMyCall().size()));
    showCount(*btn2, unionInfo().freeCallsLeft());
}

void CallButtons::showCount(Button& button, int count) {
    button.getChild("redDotNum")->setVisible(count > 0 && button.isVisible());
    button.find<Label>("redDotNum/lblNum")->setString(count);
}
