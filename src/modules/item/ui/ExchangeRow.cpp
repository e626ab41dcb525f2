#include "modules/item/ui/ExchangeRow.h"

#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Inks.h"
#include "modules/bag/Bag.h"

bool ExchangeRow::showSources(const Awards& sources) {
    bool hasAll = true;
    for (std::size_t i = 0;; ++i) {
        auto* cell = dynamic_cast<ItemGrid*>(all->find(look_.source + std::to_string(i + 1)));
        if (!cell) return hasAll;
        cell->clearGrid();
        cell->setVisible(i < sources.size());
        if (i >= sources.size()) continue;
        std::int64_t owned = Bag::getCntByItemTId(sources[i].itemTId), needed = sources[i].cnt;
        cell->setIcon(sources[i].itemTId);
        cell->setRightBottomLabel(std::to_string(owned) + "/" + std::to_string(needed),
                                  owned >= needed ? ink::jade : ink::red);
        hasAll = hasAll && owned >= needed;
    }
}

void ExchangeRow::show(const ExchangeOffer& offer) {
    bool can = showSources(offer.sources) && offer.isAllowed;
    if (can || offer.id != id_) hasFlown_ = false;
    id_ = offer.id;
    auto& target = dynamic_cast<ItemGrid&>(*all->find(look_.target));
    auto& button = dynamic_cast<Button&>(*all->find(look_.button));
    target.show(offer.target);
    button.onClick = [this, &target, take = offer.take] {
        take();
        if (!std::exchange(hasFlown_, true)) flyToBag({&target});
    };
    if (can) enable(button);
    else disable(button, offer.whyNot);
    if (look_.glow) showBtnEffect(button, look_.glow, can);
    else commonUI().setRedDot(button, can);
}
