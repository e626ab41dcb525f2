#pragma once
// What the stand-in's players own, container by container. Each change is told to the client, and one of what is worn
// refreshes his attributes. What a player has earned goes through `grant` (server/Awards.h), which loses nothing.

#include "modules/item/AwardList.h"
#include "protocol/ItemProtocol.h"
#include "server/Game.h"

struct ItemRow;

namespace server {

// ---- any container. Pointers hold until its next change.
const std::vector<BagUnit>& unitsOf(Player&, BagType);  // in the order of their positions
const BagUnit* findUnit(Player&, BagType, std::int64_t itemId);
const BagUnit* unitAt(Player&, BagType, int pos);
// At its position, in place of what lay there. Without an itemId it is a new one.
void setUnit(Player&, BagType, BagUnit unit, BagSource source = BagSource::OTHER);
void setUnits(Player&, BagType,
              std::vector<BagUnit> units);  // all of it anew, for onStartAtLevel: it refreshes nothing

// ---- the main bag. What has expired doesn't count, and isn't taken.
std::int64_t countItem(Player&, int itemTId);
bool hasRoom(Player&, int itemTId, std::int64_t count);
// All, or none: there is no room. With an expTime they are good until then.
bool giveItem(Player&, int itemTId, std::int64_t count, BagSource source, std::int64_t expTime = 0);
bool giveUnit(Player&, BagUnit unit, BagSource source);  // with its strength, stones and binding
// In one update, which also shows `onlyTold`. Gives back what found no room.
Awards giveItems(Player&, const Awards&, BagSource, std::vector<std::int64_t> paramList = {},
                 const Awards& onlyTold = {});
bool takeItem(Player&, int itemTId, std::int64_t count);              // all, or none: there aren't so many
bool takeItems(Player&, const Awards&);                               // likewise
bool takeUnit(Player&, std::int64_t itemId, std::int64_t count = 1);  // of that pile
void emptyBag(Player&);
int bagCapacity(Player&);
void enlargeBag(Player&, int cells);

// ---- equipment
int stepWithin(const ItemRow& item, int step);  // no further than the growth line's last one
BagUnit newUnit(Game&, const Award&);  // with holes, a rune's attributes and its power, but without id and place
EquipDetail detailOf(const BagUnit&);  // what it is worth
bool wearFromBag(Player&, std::int64_t itemId);  // the piece in its place goes into the bag

// ---- using. What an item does is the `effect` of its row, and a feature adds its own effects at the start:
//     onUse(game, ItemEffect::linePill, {.apply = feedPills, .refusal = whyNoPills});
enum class ItemEffect : int {
    attribute = 1,  // effect_param1: its AttrKey; effect_param2: how much
    heal,           // effect_param1: percent of his life
    buff,           // effect_param1: the buff
    gift,           // effect_param1: the row of gift_data
    battleFlag,     // the same, for the price of the shop's row
    calm,           // effect_param1: so much less evil
    experience,     // effect_param1: how much
    levelUp,
    firework,
    bagCells,  // effect_param1: how many more
    wear,
    drawing,
    moreLife,  // effect_param1: so many hit points, for good
    costume,
    changeCamp,
    // Of other features, which may take further numbers.
    linePill = 20,
    title,
    lineStep,    // effect_param1: the MountType; effect_param2: below this big step it gains a whole one
    hangUpTime,  // two hours more of fighting offline
    innerArt,    // effect_param1: its number
};
struct UseEffect {
    void (*apply)(Player&, const ItemRow&, std::int64_t count);             // they have left the bag by then
    int (*refusal)(Player&, const ItemRow&, std::int64_t count) = nullptr;  // the text that says why not; 0: he may
};
void onUse(Game&, ItemEffect effect, UseEffect use);

}
