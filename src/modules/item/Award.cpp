/*
 * Works on lists of awards and shows gained items on their way to the bag. The list functions
 * return new lists and leave the caller's untouched; flyToBag and dropOnMap are for display,
 * moving icons and raising an event.
 */
#include "modules/item/Award.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/managers/AudioEngineManager.h"
#include "core/scene/MainScene.h"
#include "core/ui/Flights.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Bag.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "protocol/BagProtocol.h"
#include "qkgame/SceneEvents.h"

// An id without a config row counts as no title, so doubled does double it.
static bool isTitle(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    return item && (item->type == HONOUR_NAME || (item->type == 0 && item->subtype == ITEM_SUBTYPE_TITLE));
}

static bool isMonsterCard(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    return item && item->type == ATLAS;
}

BagUnit toUnit(const Award& award) {
    return {.itemTId = award.itemTId,
            .cnt = award.cnt,
            .expTime = award.validTime,
            .strength = award.strength,
            .step = award.step};
}

// places remembers where each combination stands in merged: 2 of A, 1 of B and 3 of A become 5 of
// A and 1 of B. Items that differ in step, strength or validTime stay apart.
Awards mergeSame(const Awards& awards) {
    Awards merged;
    std::map<std::tuple<int, int, int, std::int64_t>, std::size_t> places;
    for (const Award& award : awards) {
        auto [place, isNew] =
            places.try_emplace({award.itemTId, award.step, award.strength, award.validTime}, merged.size());
        if (isNew) merged.push_back(award);
        else merged[place->second].cnt += award.cnt;
    }
    return merged;
}

Awards doubled(Awards awards, bool on) {
    for (Award& award : awards) {
        if (on && !isTitle(award.itemTId)) award.cnt *= 2;
    }
    return awards;
}

bool canFlyToBag() { return mainScene()._bagIcon && !master().login().isReconnecting(); }

void flyToBag(const std::vector<ItemGrid*>& cells) {
    if (!canFlyToBag()) return;
    for (ItemGrid* cell : cells) {
        int itemTId = cell->getTid();
        if (!cell->isValid() || isMonsterCard(itemTId) || Bag::isTooFullFor(itemTId)) continue;
        cell->moveIcon(*bagInSight());
        audioEngineManager().playEffect(Sound::INTO_BAG);  // one sound for all
    }
}

// Only the item and its count go into the drops; strength, step and expiry are left out.
void dropOnMap(const std::vector<BagUnit>& gained, Vec2 point) {
    Event::AddSceneDrops drops{.targetPoint = point};
    for (const BagUnit& unit : gained) drops.list.push_back({unit.itemTId, unit.cnt});
    eventBus().dispatch(drops);
}
