/*
 * Presents the outcome of a war: the player's scores, places and deeds, and a portrait of the best
 * player. build sets what stays the same, the captions and buttons, and onShow writes the values
 * of one result through the same showText, then hands over to showBest if there is a best player.
 */
#include "modules/union/ui/UnionResultUI.h"

#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "qkgame/view/FigurePortrait.h"

void UnionResultUI::showText(const char* path, std::string text) { find<Label>(path)->setString(text); }

void UnionResultUI::build() {
    static constexpr std::pair<const char*, int> captions[] = {
        {"result1/lblScore", 134045},    {"result1/lblWeekScore", 134046}, {"result2/lblRank", 134047},
        {"result2/lblWeekRank", 134048}, {"result3/lblPersonal", 134049},  {"result3/lblExploits", 134050},
        {"lblAwardTips", 134055},        {"left/name/lblScore", 134052}};
    for (auto [path, text] : captions) showText(path, lang(text));
    btnAward->onClick = [] { uiManager().openUI(Screen::UnionTaskWindowUI); };
    btExit->onClick = [this] {
        Union::reqQuitUnionBattle();
        closeUI();
    };
}

void UnionResultUI::onShow(const SC_GVG_RESULT& result) {
    constexpr int textPlace = 134051, textDeeds = 134053, textCities = 134054, textNobody = 50160060;
    // A rank of 3 gives the text for place 3; 0 or less counts as unranked.
    auto place = [](int rank) { return rank > 0 ? lang(textPlace, rank) : lang(texts::unranked); };
    showText("result1/lblNumber", std::to_string(result.score));
    showText("result1/lblWeekNumber", std::to_string(result.weekScore));
    showText("result2/RankNumber", place(result.rank));
    showText("result2/rankWeekNumber", place(result.weekRank));
    showText("result3/kill", lang(textDeeds, result.killCnt, result.deadCnt));
    showText("result3/lblCity", lang(textCities, result.cityCnt));
    bool isAnyBest = !result.name.empty();  // empty if nobody has scored yet
    showText("left/name/lblName", isAnyBest ? result.name : lang(textNobody));
    // Emptied in every case, so a second result neither stacks two portraits nor keeps the former
    // one when nobody has scored.
    model->removeAllChildren();
    if (isAnyBest) showBest(result);
    if (result.hasAward) badges().bind(*btnAward, {"unionTask"});
}

// Expects a result with a name and an emptied model, as onShow provides.
void UnionResultUI::showBest(const SC_GVG_RESULT& result) {
    Ref<FigurePortrait> best = model->add(createFigurePortrait());
    best->updateFigure(result.dressId, result.armsFigure, result.wingFigure);
    fitInto(*model, *best);
}
