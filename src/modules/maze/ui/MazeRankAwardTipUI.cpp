/*
 * Lists the awards for the first five ranks and for taking part, one row each, read from the award
 * table; a tap closes it.
 */
#include "modules/maze/ui/MazeRankAwardTipUI.h"

#include "core/dialogs/Popup.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/maze/MazeInfo.h"

void MazeRankAwardTipUI::build() { closeAtTap(*this, *bg); }

void MazeRankAwardTipUI::onShow() {
    constexpr int textHow = 6357, textRank = 6355, textTakingPart = 6356, ranks = 5;
    struct Rank : Bound {
        Child<Control> all{this, "."};
        Child<Label> rank{this, "rank"};
    };
    rtAwardDes->setString(lang(textHow));
    std::vector<int> rows;
    for (int rank = 1; rank <= ranks; ++rank) rows.push_back(rank);
    // Rank 0 is the table's row for taking part. It is added last, so the list reads 1, 2, 3, 4,
    // 5, 0.
    rows.push_back(0);
    fill(*lvRankAward, rows, [](Rank& row, int rank, int) {
        row.rank->setString(rank == 0 ? lang(textTakingPart) : lang(textRank, rank));
        showIn(cellsOf(*row.all, "good"), conf::maze_rank_award().at(rank).award_items);
    }, {.fade = 0.05f, .step = 0.05f});
}
