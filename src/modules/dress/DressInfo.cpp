/*
 * Answers questions about the player's costumes from what the server has sent, and requests a
 * costume's detail when the stored one is missing or outdated. The owned list and the details both
 * carry a star level, and comparing the two shows whether a detail still holds. A request to wear
 * a costume is remembered until noteWorn() clears it.
 */
#include "modules/dress/DressInfo.h"

#include "core/Client.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "platform/base/Change.h"
#include "protocol/PlayerProtocol.h"

int DressInfo::getId() { return int(master().attributes().dressId); }

std::vector<const DressSuitRow*> DressInfo::getDressList() {
    std::vector<const DressSuitRow*> suits;
    for (const DressSuitRow& suit : conf::dress_suit().rows()) {
        if (suit.sex == master().attributes().sex) suits.push_back(&suit);
    }
    std::ranges::stable_sort(suits, {}, &DressSuitRow::order);
    return suits;
}

int DressInfo::getMaxCount() {
    int count = 0;
    for (const DressSuitRow* suit : getDressList()) {
        // The comparison adds 1 for a costume without a time limit and 0 for the others.
        for (int dressId : suit->dress_id_list) count += conf::dress_info().at(dressId).time_limit.empty();
    }
    return count;
}

void DressInfo::putOn(int dressId) {
    requested_ = dressId;
    network().sendMsg(CS_PUT_DRESS{dressId});
}

void DressInfo::putOnAgain() const {
    if (getHaveInfo(requested_)) network().sendMsg(CS_PUT_DRESS{requested_});
}

// ---- owned costumes

const OwnedDress* DressInfo::getHaveInfo(int dressId) const { return findIn(haveInfo_, dressId, &OwnedDress::dressId); }

int DressInfo::getHaveCount() const { return int(std::ranges::count(haveInfo_, 0, &OwnedDress::endTime)); }

int DressInfo::countOwned(const DressSuitRow& suit) const {
    return int(std::ranges::count_if(suit.dress_id_list, [this](int dressId) { return getHaveInfo(dressId); }));
}

// ---- stars

void DressInfo::setPowerInfo(const SC_DRESS_DETAIL& detail) {
    powerInfo_[detail.dressId] = detail;
    // Without this the owned list would keep the old star, and getPowerInfo() would reject the new
    // detail and request it again at each call.
    if (auto* owned = findIn(haveInfo_, detail.dressId, &OwnedDress::dressId)) owned->level = detail.starnum;
}

const SC_DRESS_DETAIL* DressInfo::getPowerInfo(int dressId) const {
    const OwnedDress* owned = getHaveInfo(dressId);
    auto* known = findIn(powerInfo_, dressId);
    // A detail with 2 stars is outdated once the list says 3. A costume that isn't owned has no
    // level to compare, so its known detail is used.
    if (known && (!owned || owned->level == known->starnum)) return known;
    network().sendMsg(CS_DRESS_DETAIL{dressId});
    return nullptr;
}

bool DressInfo::canRaiseStar(int dressId) const {
    const OwnedDress* owned = getHaveInfo(dressId);
    if (!owned || owned->level >= owned->maxlevel) return false;
    // The copies are items with the same id as the costume.
    const DressStarRow* next = conf::dressStar(dressId, owned->level + 1);
    return next && next->cost() <= Bag::getCntByItemTId(dressId);
}

bool DressInfo::checkDressRedDot() const {
    return std::ranges::any_of(haveInfo_, [this](const OwnedDress& owned) { return canRaiseStar(owned.dressId); });
}

bool DressInfo::setLeve(int level) { return changeTo(level_, std::optional(level)); }
