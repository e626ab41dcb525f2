#include "modules/maze/ui/MazeRankAwardTipUI.h"

#include "modules/item/ui/ItemGrid.h"
#include "modules/maze/MazeInfo.h"

void MazeRankAwardTipUI::onShow() {
    constexpr int textHow = 6357, textRank = 6355, textTakingPart = 6356, ranks = 5;
    struct Rank : Bound {
        Child<Label> rank{this, "rank"};
        Child<ItemGrid> good1{this, "good1"}, good2{this, "good2"}, good3{this, "good3"};
    };
    rtAwardDes->setString(lang(textHow));
    onTap(*bg, [this] { closeUI(); });
    std::vector<int> rows;
    for (int rank = 1; rank <= ranks; ++rank) rows.push_back(rank);
    rows.push_back(0);
    fill(*lvRankAward, rows, [](Rank& row, int rank, int) {
        row.rank->setString(rank == 0 ? lang(textTakingPart) : lang(textRank, rank));
        Awards awards = toAwards(conf::maze_rank_award().at(rank).award_items);
        ItemGrid* cells[] = {row.good1.get(), row.good2.get(), row.good3.get()};
        for (std::size_t i = 0; i < std::size(cells); ++i) {
            cells[i]->setVisible(i < awards.size());
            if (i < awards.size()) cells[i]->show(awards[i]);
        }
    }, {.fade = 0.05f, .step = 0.05f});
}
