#pragma once
//     grant(player, awardsOf(game, row.award_id), BagSource::PASS_DUP);

#include "modules/item/AwardList.h"
#include "protocol/BagProtocol.h"
#include "server/Game.h"

namespace server {

Awards awardsOf(Game&, int awardId);  // an id in the table award; entries with a chance are rolled. 0: no awards

// Experience and currencies go to the player's attributes, all else into the bag. One SC_BAG_UPDATE lists all except
// monsters' experience. What doesn't fit is sent by mail. Bots get nothing.
void grant(Player&, const Awards&, BagSource, std::vector<std::int64_t> paramList = {});
Award currencyAward(AttrKey currency, std::int64_t amount);  // for mails: the item that stands for the currency
bool goesIntoBag(Game&, int itemTId);

// For items that stand for a number which a feature keeps itself, such as stamina: `grant` passes them to `take`.
void onAward(Game&, int itemTId, void (*take)(Player&, std::int64_t count));
void onAwardOfType(Game&, int itemType, void (*take)(Player&, int itemTId, std::int64_t count));
// Limits drops: `allow` returns how many of the dropped items the player gets.
void onDrop(Game&, std::int64_t (*allow)(Player&, const Award&));
// `keep` gets what doesn't fit into the bag. isLoot: see BagServer.h
void onOverflow(Game&, void (*keep)(Player&, const Awards&, bool isLoot));

}
