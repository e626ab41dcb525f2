/*
 * Shows the materials of an exchange as owned/needed, and enables the button only if all suffice
 * and the offer is allowed. The target flies to the bag on the first tap, then not again until
 * show() resets this.
 */
#include "modules/item/ui/ExchangeRow.h"

#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Inks.h"
#include "modules/master/Bag.h"

bool ExchangeRow::showSources(const Awards& sources) {
    bool hasAll = true;
    for (ItemGrid* cell : showIn(cellsOf(*all, look_.source), sources)) {
        std::int64_t owned = Bag::getCntByItemTId(cell->getTid()), needed = cell->shown().cnt;
        cell->setRightBottomLabel(std::to_string(owned) + "/" + std::to_string(needed),
                                  owned >= needed ? ink::jade : ink::red);
        hasAll = hasAll && owned >= needed;
    }
    return hasAll;
}

void ExchangeRow::show(const ExchangeOffer& offer) {
    // showSources stands first because it also draws the labels, which are needed even if the
    // offer isn't allowed.
    bool can = showSources(offer.sources) && offer.isAllowed;
    // Without enough materials, a redraw of the same offer leaves the flag set.
    if (can || offer.id != id_) hasFlown_ = false;
    id_ = offer.id;
    auto& target = *all->find<ItemGrid>(look_.target);
    auto& button = *all->find<Button>(look_.button);
    target.show(offer.target);
    button.onClick = [this, &target, take = offer.take] {
        take();
        if (!hasFlown_) {
            hasFlown_ = true;
            flyToBag({&target});
        }
    };
    if (can) enable(button);
    else disable(button, offer.whyNot);
    if (look_.glow) showBtnEffect(button, look_.glow, can);
    else commonUI().setRedDot(button, can);
}
