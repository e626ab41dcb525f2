#pragma once

#include "core/ui/Fill.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/guildMine/GuildMineInfo.h"
#include "modules/item/ui/ItemGrid.h"

template <class Mine> const MiningRow& kindOf(const Mine& mine) { return conf::mining_config().at(mine.mineTId); }

// Arrived ore first, then ore on its way, then the rest; the best ore first in each group.
template <class Mine> void sortMines(std::vector<Mine>& mines) {
    std::erase_if(mines, [](const Mine& one) { return !conf::mining_config().find(one.mineTId); });
    std::ranges::stable_sort(mines, std::greater(),
                             [](const Mine& one) { return std::pair(one.state, kindOf(one).color); });
}

FillOptions mineSlide(bool slides);                 // rows slide in from the right, or are there at once
std::string verticalText(const std::string& text);  // one character below the other
void showHead(Control& place, int avatar);
void callForHelp(std::int64_t produceTime);  // asks mates to carry the player's own ore

class MineAwardCells {
public:
    void showCells(Control& row, const Awards& awards);
    void flyAwards() const;  // to the bag

private:
    std::vector<ItemGrid*> cells_;
};

struct MineRow : Bound, MineAwardCells {
    Child<Control> self{this, "."}, panIcon{this, "panIcon"};
    Child<Label> txtMineName{this, "txtMineName"};
    void showKind(const MiningRow& kind, const Awards& awards);
};
