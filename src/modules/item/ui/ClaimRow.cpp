/*
 * Shows one claimable award per row and keeps track of a claim until its result arrives. A tap
 * sets asked_; when a later offer with the same id is taken, the items fly from the cells that
 * still show them, and only then is the row redrawn.
 */
#include "modules/item/ui/ClaimRow.h"

#include "core/base/TapMeaning.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"

std::vector<ClaimOffer> readyFirst(std::vector<ClaimOffer> offers) {
    // Indexed by Claim, so the order must follow the enum: notYet goes to place 1, ready to 0,
    // taken to 2.
    constexpr int places[] = {1, 0, 2};
    std::ranges::stable_sort(offers, {}, [&](const ClaimOffer& offer) { return places[int(offer.claim)]; });
    return offers;
}

std::vector<ClaimOffer> takenLast(std::vector<ClaimOffer> offers) {
    std::ranges::stable_partition(offers, [](const ClaimOffer& offer) { return offer.claim != Claim::taken; });
    return offers;
}

ItemCells ClaimRow::cells() const {
    ItemCells cells = cellsOf(*wholeRow, look_.cell);
    std::erase_if(cells, [](ItemGrid* cell) { return !cell->isValid(); });
    return cells;
}

void ClaimRow::flyIfTaken(const ClaimOffer& now) {
    if (!asked_ || now.id != id_ || now.claim != Claim::taken) return;
    asked_ = false;
    if (look_.flies) flyToBag(cells());
}

void ClaimRow::show(const ClaimOffer& offer) {
    // Must come before id_ and the cells change, since it compares and uses the old ones.
    flyIfTaken(offer);
    // An offer that is still ready keeps the flag, as the answer may be on its way.
    if (offer.id != id_ || offer.claim != Claim::ready) asked_ = false;
    id_ = offer.id;
    bool taken = offer.claim == Claim::taken;
    ItemCells cells = cellsOf(*wholeRow, look_.cell);
    for (ItemGrid* cell : cells) cell->setColorEffect(!taken);
    showIn(cells, offer.awards);
    wholeRow->setEffect(taken ? Shader::SHADER_EFFECT_TYPE_GRAY : Shader::SHADER_EFFECT_TYPE_NONE);
    showButton(offer);
    if (DisplayObject* stamp = wholeRow->find(look_.stamp)) {
        stamp->setVisible(taken);
        // After the row was greyed, so that the stamp keeps its colours.
        stamp->setEffect(Shader::SHADER_EFFECT_TYPE_NONE);
    }
}

void ClaimRow::showButton(const ClaimOffer& offer) {
    auto button = wholeRow->find<Button>(look_.button);
    auto way = wholeRow->find<Button>(look_.goTo);
    require(button, wholeRow->getName() + " has no button " + look_.button);
    // The way button replaces the claim button only if the offer has `go` and the layout has the
    // node; otherwise a grey button explains.
    bool ready = offer.claim == Claim::ready, leads = offer.claim == Claim::notYet && offer.go && way;
    if (way) {
        way->setVisible(leads);
        way->onClick = offer.go;
    }
    button->setVisible(offer.claim != Claim::taken && !leads);
    setHarmless(*button);
    button->onClick = [this, take = offer.take] {
        // Set first, so that an answer within take() already finds it.
        asked_ = true;
        take();
    };
    if (ready) enable(*button);
    else disable(*button, offer.whyNot);

    if (look_.glow) showBtnEffect(*button, look_.glow, ready);
    else commonUI().setRedDot(*button, ready);
}
