#pragma once
// Giving players what they have earned.
//     grant(player, awardsOf(game, row.award_id), BagSource::PASS_DUP);

#include "modules/item/AwardList.h"
#include "protocol/BagProtocol.h"
#include "server/Game.h"

namespace server {

Awards awardsOf(Game&, int awardId);  // of the table award; entries with a chance are rolled. None for 0

// Experience and currencies go to his attributes, all else into the bag; one update tells of both. What finds no room
// there comes by mail. Bots get nothing.
void grant(Player&, const Awards&, BagSource, std::vector<std::int64_t> paramList = {});
Award currencyAward(AttrKey currency, std::int64_t amount);  // as mails show and hold it
bool takesRoom(Game&, int itemTId);                          // `grant` would put it into the bag

// For a feature whose own number is shown as an item, as stamina is: `grant` hands it over. Add it at the start.
void onAward(Game&, int itemTId, void (*take)(Player&, std::int64_t count));
// The same for all items of an ItemType, as cards are.
void onAwardOfType(Game&, int itemType, void (*take)(Player&, int itemTId, std::int64_t count));
// For the limits of drops: how many of what has dropped he gets.
void onDrop(Game&, std::int64_t (*allow)(Player&, const Award&));
// For the mail: where things go that find no room.
void onOverflow(Game&, void (*keep)(Player&, const Awards&));

}
