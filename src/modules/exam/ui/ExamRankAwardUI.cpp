/*
 * Lists the awards of the quiz's ranking, one line per configured band. When the panel is shown,
 * each row from the config is paired by position with a prepared node, gets a text for its places
 * and fills the node's item grids.
 */
#include "modules/exam/ui/ExamRankAwardUI.h"

#include "config/ExamRow.h"
#include "config/ItemDefine.h"
#include "core/dialogs/Popup.h"
#include "modules/item/ui/ItemGrid.h"

void ExamRankAwardUI::build() { closeAtTap(*this, need("qaRank")); }

static std::string bandText(const ExamRankRow& band) {
    constexpr int textPlace = 13700, textFromTo = 13701, textFrom = 13728;
    if (band.ranking_min == 0) return lang(textFrom, band.ranking_max);
    // A smaller number is a better place, so ranking_max comes first: 4 and 10 give the range
    // text, 1 and 1 the text for a single place.
    return band.ranking_max < band.ranking_min ? lang(textFromTo, band.ranking_max, band.ranking_min)
                                               : lang(textPlace, band.ranking_max);
}

void ExamRankAwardUI::onShow() {
    struct Band : Bound {
        Child<Label> name{this, "name"};
        Child<ItemGrid> fame{this, "fame"}, ext{this, "ext"};
    };
    int number = 0;
    for (const ExamRankRow& row : conf::exam_rank().rows()) {
        DisplayObject* node = find("qaRank/item" + std::to_string(++number));
        if (!node) return;
        Band& band = rowOf<Band>(*node);
        band.name->setString(bandText(row));
        band.fame->show(Award{.itemTId = FAME_ITEM_TID, .cnt = row.fame});
        band.ext->setVisible(row.title != 0);
        if (row.title != 0) band.ext->show(Award{.itemTId = row.title});
    }
}
