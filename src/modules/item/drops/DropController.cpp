/*
 * Turns a batch of gained items into pictures on the ground. init subscribes two handlers:
 * onAddDropsHandler lays out a new batch and hands each picture to sceneProxy(), and flyToTarget
 * takes over when a drop is removed. layOut sums the batch up with getDropData and then fills the
 * places in their order, so there are never more pictures than places.
 */
#include "modules/item/drops/DropController.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/Client.h"
#include "modules/sceneProxy/SceneProxyInterface.h"

#include <span>

namespace DropController {

using RenderObjectConsts::DropType;

// Where drops lie around the point, in cells. The nearest nine come first.
static constexpr Vec2 places[] = {
    {-2, 3},   {1, -1}, {2, 5},    {-5, 5},    {5, 5},    {-1, 0.5},  {5, 2.5},  {-5, 0},    {5, 0},   {-9, 0},
    {-9, 2.5}, {-9, 5}, {-9, 7.5}, {-6, 7.5},  {-3, 7.5}, {0, 7.5},   {3, 7.5},  {6, 7.5},   {9, 7.5}, {9, 5},
    {9, 2.5},  {9, 0},  {-12, 0},  {-12, 2.5}, {-12, -5}, {-12, 7.5}, {-12, 10}, {-9, -8},   {-6, 10}, {-3, 10},
    {0, -10},  {3, 10}, {6, 10},   {9, 10},    {12, 10},  {12, -7.5}, {12, 5},   {12, -2.5}, {12, 0}};
// Signed and 64 bits wide like the counts, because std::min takes two arguments of one type.
static constexpr std::int64_t placeCount = std::size(places);

// Coins lie in a few heaps. More would hide the fighting figures.
static constexpr std::int64_t maxHeaps = 3;
static constexpr float sizeOfHeap = 1.4f;

struct Summary {
    std::vector<std::int64_t> items;  // their templates
    std::int64_t goldCnt = 0, bindGoldCnt = 0, dupDropGold = 0;
    bool hasMerit = false;  // then all items are drawn as merit
};

// Gold and bound gold add up their amounts, at most 39 for each entry: 100 and 5 give 39 + 5 = 44.
// A dungeon's gold and other items count once for each entry, whatever the amount.
static Summary getDropData(const std::vector<Event::SceneDrop>& list) {
    Summary sum;
    for (auto [itemTId, count] : list) {
        bool isMerit = itemTId == FAME_JUNGONG_TID1 || itemTId == FAME_JUNGONG_TID2 || itemTId == FAME_JUNGONG_TID3;
        sum.hasMerit |= isMerit;
        // so that the sum can't overflow
        if (itemTId == GOLD_CARD_TID) sum.goldCnt += std::min(count, placeCount);
        else if (itemTId == BINDGOLD_CARD_TID) sum.bindGoldCnt += std::min(count, placeCount);
        else if (itemTId == DROP_BINDGOLD_TID) ++sum.dupDropGold;
        else sum.items.push_back(itemTId);
    }
    return sum;
}

// Decides only how the drop is drawn. A template without a row looks like a plain item.
static DropType typeOfItem(std::int64_t itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    if (!item) return DropType::Item;
    if (item->type == ATLAS) return DropType::Atlas;
    if (item->type == SPE_PROPS && item->subtype == ITEM_SUBTYPE_EXP_PILL) return DropType::ExpDrug;
    return item->type == SKILL ? DropType::SkillBook : DropType::Item;
}

std::vector<DropData> layOut(const Event::AddSceneDrops& batch) {
    Summary sum = getDropData(batch.list);
    std::vector<DropData> drops;
    auto hasRoom = [&] { return std::ssize(drops) < placeCount; };
    auto scatter = [&](DropType type, std::int64_t count, int realTid = 0) {
        for (; count > 0 && hasRoom(); --count) {
            // The number of drops so far is the index of the next free place. hasRoom in the
            // loop's condition keeps it inside the table.
            Vec2 at = batch.targetPoint + places[drops.size()] * BattleConsts::GRID_LENGTH;
            drops.push_back({at, type, batch.isDropFromMonster, realTid});
        }
    };

    for (std::int64_t itemTId : sum.items) {
        // Only merit keeps its template, because the flight's end uses it to find the item in the
        // bag.
        if (sum.hasMerit) scatter(DropType::JunGong, 1, int(itemTId));
        else scatter(typeOfItem(itemTId), 1);
    }
    auto scatterCoins = [&](DropType type, std::int64_t count) {
        // before marks where this call's heaps begin, so that earlier drops keep their size. With
        // enough room, 2 coins become 2 heaps of size 1, and 10 become 3 heaps of size 1.4.
        std::size_t before = drops.size();
        scatter(type, std::min(count, maxHeaps));
        for (DropData& heap : std::span(drops).subspan(before)) heap.size = count > maxHeaps ? sizeOfHeap : 1;
    };
    scatterCoins(DropType::Gold, sum.goldCnt);
    scatterCoins(DropType::BindGold, sum.bindGoldCnt);
    for (std::int64_t left = sum.dupDropGold; left > 0 && hasRoom(); --left) {
        drops.push_back(
            {.position = batch.targetPoint, .dropType = DropType::DupDropGold, .index = int(drops.size()) + 1});
        // The last coin shown gets the mark, whether the coins or the places run out: after 36
        // other drops, 5 coins give 3 pictures, and the third has isEnd. The gold number is
        // refreshed when that one arrives.
        drops.back().isEnd = left == 1 || !hasRoom();
    }
    return drops;
}

static void onAddDropsHandler(const Event::AddSceneDrops& batch) {
    for (const DropData& drop : layOut(batch)) sceneProxy().addSceneDrop(drop);
}

void init(Client& client) {
    client.hear(onAddDropsHandler);
    client.hear(flyToTarget);
}

}
