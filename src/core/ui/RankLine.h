#pragma once
// A line of a ranking, for `rankline` in the layout. The player's own line below the ranking, `ownline`, may use the
// same type.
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

const char* medalOf(int rank);  // the picture for the ranks 1 to 3; -1: a medal without a number; otherwise ""
Color rankInk(int rank);        // the ranks 1 to 3 have their own colours

struct RankLine : Bound {
    Child<Control> line{this, "."};
    Child<Image> medal{this, "medal"};
    Child<Label> txtRank{this, "txtRank"};

    void showRank(int rank, int textWithout = texts::unranked);  // rank 0: shows the text instead
    void select(bool on);                                        // highlights the line; not for the player's own one
    void offerMenu(PlayerMenuData player);        // at the tapped point; with PlayerId::None there is no menu
    void onTapAt(Call<void(Vec2 inWindow)> run);  // replaces the menu
};
