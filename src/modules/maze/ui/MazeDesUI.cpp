/*
 * Draws the maze's map in grey under a tint and sets the player's dressed figure on the spot that
 * belongs to his stage. The backdrop is made once in build(), the figure anew at each show, and
 * the box opens a preview of the award for passing.
 */
#include "modules/maze/ui/MazeDesUI.h"

#include "core/frames/Painting.h"
#include "modules/item/AwardPopups.h"
#include "modules/master/Master.h"
#include "modules/maze/MazeInfo.h"
#include "platform/formats/Paths.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/FigureShow.h"

void MazeDesUI::build() {
    constexpr int textTip = 6363;
    txtTip->setString(lang(textTip));
    constexpr int tintOpacity = 120;
    auto drawn = Painting::createIn(*paper);
    drawn->showPicture(paths::mapPicture(mazeMap));
    drawn->shader(Shader::SHADER_TYPE_GRAY);
    tint->setOpacity(tintOpacity);
    box->onClick = [this] { showPassAward(); };
}

void MazeDesUI::onShow(int stageId) {
    constexpr int stageIfUnknown = 2;
    constexpr float scale = 0.7f;
    // Removes the figure of an earlier show, which may have another dress or place.
    bgFrame->removeChildByName("figureShow");
    auto figure = bgFrame->add(createFigureShow());
    figure->updateFigure(master().attributes().dressId, master().attributes().armsFigure);
    figure->setAnchorPoint(0.5f, 0);
    figure->setScale(scale);
    // Stage 0 stands for no known stage and is drawn at stage 2; stage 5, for example, is used as
    // it is.
    figure->setPosition(MazeInterface::getStagePos(stageId == 0 ? stageIfUnknown : stageId));
}

void MazeDesUI::showPassAward() {
    constexpr int textTitle = 6364, textTip = 6365;
    Awards awards = MazeInterface::getPassAward();
    if (awards.empty()) return;
    uiManager().openUI(Screen::ItemAwardUI,
                       {.units = awards, .title = lang(textTitle), .tip = lang(textTip), .okBtn = AwardButton{}});
}
