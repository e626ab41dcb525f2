#pragma once
// The players' items on the stand-in, by container. Changes are sent to the client, and worn items change the player's
// attributes. For earned awards use `grant` (server/Awards.h), which mails what doesn't fit into the bag.

#include "modules/item/AwardList.h"
#include "protocol/ItemProtocol.h"
#include "server/Game.h"

struct ItemRow;

namespace server {

// ---- any container. Pointers are valid until the container's next change.
const std::vector<BagUnit>& unitsOf(Player&, BagType);  // in the order of their positions
const BagUnit* findUnit(Player&, BagType, std::int64_t itemId);
const BagUnit* unitAt(Player&, BagType, int pos);
// Replaces the unit in the same position. A unit without an itemId gets an id.
void setUnit(Player&, BagType, BagUnit unit, BagSource source = BagSource::OTHER);
// Replaces all units without refreshing the player's attributes. For onStartAtLevel.
void setUnits(Player&, BagType, std::vector<BagUnit> units);

// ---- the main bag. Except for takeUnit(), expired items don't count, unless they can be used out of date.
std::int64_t countItem(Player&, int itemTId);
bool hasRoom(Player&, const Award&, bool isLoot = false);  // isLoot: see below
// Gives nothing and returns false if the bag has no room. The items expire at expTime; 0: never.
bool giveItem(Player&, int itemTId, std::int64_t count, BagSource source, std::int64_t expTime = 0);
bool giveUnit(Player&, BagUnit unit, BagSource source);  // keeps its strength, stones and binding
// Sends a single update packet. It also lists `onlyShown`, which the client shows but the bag doesn't get. Returns what
// didn't fit.
Awards giveItems(Player&, const Awards&, BagSource, std::vector<std::int64_t> paramList = {},
                 const Awards& onlyShown = {});
// Loot isn't bound if the market accepts it. All other items are.
bool isLoot(BagSource, const std::vector<std::int64_t>& paramList);
constexpr std::int64_t lootInMail = 1;  // in the paramList of MAIL: the items are loot that found no room in the bag
bool takeItem(Player&, int itemTId, std::int64_t count);              // takes all, or nothing and returns false
bool takeItems(Player&, const Awards&);                               // in the same way
bool takeUnit(Player&, std::int64_t itemId, std::int64_t count = 1);  // from this pile only
void emptyBag(Player&);
int bagCapacity(Player&);
void enlargeBag(Player&, int cells);

// ---- equipment
int stepWithin(const ItemRow& item, int step);  // `step`, limited to the piece's highest one
BagUnit newUnit(Game&, const Award&);  // with holes, random rune attributes and power, but without id and position
EquipDetail detailOf(const BagUnit&);  // its attributes and power
bool wearFromBag(Player&, std::int64_t itemId);  // for a growth line's piece; the replaced one goes into the bag

// ---- using items. The column `effect` says what an item does. Features register their own effects at the start:
//   onUse(game, ItemEffect::linePill, {.apply = feedPills, .refusal = whyNoPills});
enum class ItemEffect : int {
    attribute = 1,  // effect_param1: its AttrKey; effect_param2: how much
    heal,           // effect_param1: percent of the maximum life
    buff,           // effect_param1: the buff
    gift,           // effect_param1: the row of gift_data
    battleFlag,     // like gift, but using it costs gold: the price in shop_data
    calm,           // effect_param1: how much evil it removes
    experience,     // effect_param1: how much
    levelUp,
    firework,
    bagCells,  // effect_param1: how many cells
    wear,
    drawing,   // a blueprint, which turns the worn piece into a better one
    moreLife,  // effect_param1: hit points, added for ever
    costume,   // effect_param2: for how many days
    changeCamp,
    linePill = 20,
    title,
    lineStep,    // effect_param1: the MountType; effect_param2: a line below this big step rises to its next big step
    hangUpTime,  // adds two hours of offline fighting
    innerArt,    // effect_param1: the art's number
};
struct UseEffect {
    void (*apply)(Player&, const ItemRow&, std::int64_t count);  // called after the items were taken from the bag
    // The text that says why the items can't be used; 0: they can.
    int (*refusal)(Player&, const ItemRow&, std::int64_t count) = nullptr;
};
void onUse(Game&, ItemEffect effect, UseEffect use);

}
