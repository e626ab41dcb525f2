#pragma once
// A line of a ranking, on `rankline` of the layout: the medal or the number of its place, a stripe under every other
// line, and a menu for the player who stands there. A ranking's rows derive from it; the player's own line below them,
// `ownline`, has the same nodes and may be of the same kind.
//     struct Row : RankLine { Child<Label> txtScore{this, "txtScore"}; };
//     fill(*list, ranking, [](Row& row, const Entry& entry, int number) {
//         row.showRank(number);
//         row.offerMenu({.playerId = entry.id, .playerName = entry.name, .btnList = {PlayerMenu::CheckInfo}});
//     });
//     rowOf<Row>(*myRank).showRank(ownRank);

#include "core/dialogs/PlayerMenuUI.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/utils/SharedTexts.h"

const char* medalOf(int rank);  // the picture for the first three, and for the place -1 of a special one; else ""
Color rankInk(int rank);        // the first three have their own

struct RankLine : Bound {
    Child<Control> line{this, "."};
    Child<Image> medal{this, "medal"};
    Child<Label> txtRank{this, "txtRank"};

    void showRank(int rank, int textWithout = texts::unranked);  // rank 0: the text
    void select(bool on);                                        // lit up; not the player's own line
    void offerMenu(PlayerMenuData player);                       // where the line is tapped; player None: no menu
    void onTapAt(Call<void(Vec2 inWindow)> run);                 // in place of the menu
};
