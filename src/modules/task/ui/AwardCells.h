#pragma once

#include "config/TaskRow.h"
#include "modules/item/ui/ItemGrid.h"

// Fills the holder's cells "good1", "good2" ... as far as they go, and hides the rest. Gives those that show.
inline std::vector<ItemGrid*> showAwardCells(Control& holder, const TaskAwards& awards,
                                             const std::string& name = "good") {
    std::vector<ItemGrid*> shown;
    for (std::size_t place = 0;; ++place) {
        auto* cell = dynamic_cast<ItemGrid*>(holder.getChild(name + std::to_string(place + 1)));
        if (!cell) return shown;
        cell->setVisible(place < awards.size());
        if (place >= awards.size()) continue;
        cell->show(toAward(awards[place]));
        shown.push_back(cell);
    }
}
