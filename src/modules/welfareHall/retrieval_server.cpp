// Awards for the dungeons and events that were missed yesterday, and equipment in exchange for fragments.

#include "config/DupRow.h"
#include "config/ItemDefine.h"
#include "config/TaskRow.h"
#include "config/WelfareRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/item/NeededServer.h"
#include "modules/task/TaskServer.h"
#include "protocol/WelfareHallProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

// ---- missed dungeons and events

// `award` is a row of the award table. For free, the player gets half of the experience, bound gold and fame in it.
struct RetrievablePlay {
    // Counted from 1 and unique: it finds the row in the retrieval cost table, is what a request
    // names, and gives the bit in the masks.
    int resId;
    Did deed;
    int target;
    int award;
    int gold;
};
constexpr int halfRatio = ResFindBackEntry::wholeRatio / 2;
static constexpr RetrievablePlay retrievablePlays[] = {
    {1, Did::passDupKind, int(DupType::EXP), 2710901, 20},
    {2, Did::passDupKind, int(DupType::ADVANCE), 2710902, 20},
    {3, Did::passDupKind, int(DupType::STRESS), 2710903, 20},
    {4, Did::passDupKind, int(DupType::MATCH), 2710904, 30},
    {5, Did::answer, 0, 2710905, 10},
    {6, Did::escort, 0, 2710906, 20},
    {7, Did::taskOfType, int(TaskType::TYPE_DAILY), 2710907, 10},
};

// The bits are cleared at a new day because claims concern yesterday, and a new day has another
// yesterday.
struct Retrieval {
    int day = 0;
    int found = 0;  // a bit for each dungeon or event whose award was retrieved
    RECORD(day, found)
    void newDay() { found = 0; }
};

// For example, 1 gives 1, 4 gives 8 and 7 gives 64. An id of 0 would shift by a negative count,
// which is undefined.
static int bitOf(const RetrievablePlay& play) { return 1 << (play.resId - 1); }

// Each growth line has its own kind of advance dungeon. If midnight finishes the daily quest, no deed is reported.
static bool tookPart(Player& player, const RetrievablePlay& play) {
    if (play.deed == Did::taskOfType && hasAcceptedDailyQuestYesterday(player)) return true;
    auto wasDone = [&](int target) { return times(player, play.deed, target).yesterday > 0; };
    if (play.deed != Did::passDupKind || DupType(play.target) != DupType::ADVANCE) return wasDone(play.target);
    // Walks the enum by value, so the advance kinds must stay between ADVANCE and ADVANCElingqi;
    // isAdvanceKind skips other kinds in that range. One passed dungeon of any line is enough.
    for (int kind = play.target; kind <= int(DupType::ADVANCElingqi); ++kind) {
        if (isAdvanceKind(DupType(kind)) && wasDone(kind)) return true;
    }
    return false;
}

// Missed means: the character existed before today began, the function was open by then, and
// yesterday shows no participation. An opening reported today means that it was still closed
// yesterday. Without a row in the cost table nothing is offered.
static bool wasMissed(Player& player, const RetrievablePlay& play) {
    const RetrieveRow* row = conf::retrieve_cost_config().find(play.resId);
    bool wasThere = player.data.createTime < player.game.dayStart();
    bool wasOpen =
        row && isOpen(player, SYSFUNCDEFINE(row->module_id)) && tally(player, Did::open, row->module_id).today == 0;
    return wasThere && wasOpen && !tookPart(player, play);
}

// Leaves out what the player can't use any more, because he may pay gold for the awards.
static Awards awardsOf(Player& player, const RetrievablePlay& play) {
    Awards awards = awardsOf(player.game, play.award);
    std::erase_if(awards, [&](const Award& award) { return stillNeeded(player, award.itemTId) == 0; });
    return awards;
}

// Lists each missed play, even one already retrieved; the mask in resIds tells the client which
// are done. Plays he took part in go into joinedIds instead.
static void sendRetrieval(Player& player) {
    SC_WELFARE_RES_CONFIG config;
    SC_WELFARE_RES masks{.resIds = player.get<Retrieval>().found};
    for (const RetrievablePlay& play : retrievablePlays) {
        if (tookPart(player, play)) masks.joinedIds |= bitOf(play);
        if (!wasMissed(player, play)) continue;
        config.list.push_back({play.resId, awardsOf(player, play), halfRatio, play.gold});
    }
    player.send(config);
    player.send(masks);  // only this packet redraws the client's page
}

static void onCSWelfareResConfig(Player& player, const CS_WELFARE_RES_CONFIG&) { sendRetrieval(player); }

// Collects first and changes the player only after payment. A resId of 0 asks for all missed
// plays: if only the answer event was attended, gold costs 20 + 20 + 20 + 30 + 20 + 10 = 120. Both
// ways set the same bit, so what was retrieved for free can't be bought afterwards.
static void onCSWelfareRes(Player& player, const CS_WELFARE_RES& request) {
    Retrieval& retrieval = player.get<Retrieval>();
    bool isFree = request.type == FindType::free;
    int found = 0;
    std::int64_t price = 0;
    Awards awards;
    for (const RetrievablePlay& play : retrievablePlays) {
        bool isWanted = request.resId == 0 || request.resId == play.resId;
        if (!isWanted || retrieval.found & bitOf(play) || !wasMissed(player, play)) continue;
        found |= bitOf(play);
        price += isFree ? 0 : play.gold;
        for (Award award : awardsOf(player, play)) {
            // Multiplies before dividing, as the ratio alone would be 0 in whole numbers. A count
            // of 100 becomes 50; a count of 1 becomes 0 and is dropped below, like items outside
            // the free kinds.
            if (isFree)
                award.cnt =
                    RetrieveRow::isFree(award.itemTId) ? award.cnt * halfRatio / ResFindBackEntry::wholeRatio : 0;
            if (award.cnt > 0) awards.push_back(award);
        }
    }
    if (!found) {
        sendRetrieval(player);
        return player.send(SC_ACTIVITY_ERROR{texts::cannotClaimYet});
    }
    // Must come before the bits are set, so that a player who lacks the gold keeps his claim.
    if (!player.pay(UPDATE_GOLD, price)) return player.send(SC_ACTIVITY_ERROR{texts::noGold});
    retrieval.found |= found;
    grant(player, mergeSame(awards), BagSource::OTHER);
    sendRetrieval(player);
}

// ---- the exchange

struct Exchanges {
    // There is no newDay here, so midnight doesn't refill the count.
    int left = 4;
    RECORD(left)
};

static void sendExchanges(Player& player) { player.send(SC_EXCHANGE_TIMES{player.get<Exchanges>().left}); }

// Looks only at the first id of the list; an empty list counts as not owned.
static bool owns(Player& player, const std::vector<int>& items, BagType type) {
    return !items.empty() && contains(unitsOf(player, type), items.front(), &BagUnit::itemTId);
}

static bool hasPieceOf(Player& player, const ItemExchangeRow& row) {
    const ExchangeTarget* piece = row.target();
    return owns(player, row.bag_break, BagType::BAG) || owns(player, row.equip_break, BagType::EQUIP) ||
           (piece && stillNeeded(player, piece->item_id) == 0);
}

// A row with both lists empty is a last one: it opens only when the player has the pieces of the
// other rows. The check passes over last rows, otherwise such a row would wait for itself.
static bool mayExchange(Player& player, const ItemExchangeRow& row) {
    auto isLast = [](const ItemExchangeRow& one) { return one.bag_break.empty() && one.equip_break.empty(); };
    if (hasPieceOf(player, row)) return false;
    if (!isLast(row)) return true;
    return std::ranges::all_of(conf::item_exchange_cfg().rows(), [&](const ItemExchangeRow& other) {
        return isLast(other) || hasPieceOf(player, other);
    });
}

// takeItems is the last step that can refuse, so room in the bag is tested before it. Otherwise
// the fragments would be gone with no place for the piece.
static void onCSExchangeItem(Player& player, const CS_EXCHANGE_ITEM& request) {
    constexpr int textNoneLeft = 84505, textLacking = 49001, textBagIsFull = 100423;
    const ItemExchangeRow* row = conf::item_exchange_cfg().find(request.exchangeId);
    const ExchangeTarget* piece = row ? row->target() : nullptr;
    int& left = player.get<Exchanges>().left;
    if (left < 1) return player.send(SC_ACTIVITY_ERROR{textNoneLeft});
    if (!piece || !mayExchange(player, *row)) return player.send(SC_ACTIVITY_ERROR{textLacking});
    if (!hasRoom(player, {piece->item_id})) return player.send(SC_ACTIVITY_ERROR{textBagIsFull});
    Awards sources;
    for (const ExchangeSource& source : row->source_items) sources.push_back({source.item_id, source.count});
    if (!takeItems(player, sources)) return player.send(SC_ACTIVITY_ERROR{textLacking});
    --left;
    grant(player, {{piece->item_id, 1, piece->step, piece->strength}}, BagSource::OTHER);
    player.send(SC_EXCHANGE_ITEM{row->id});
    sendExchanges(player);
}

// At login only the exchange count is sent. The retrieval lists follow on request, at a new day
// and after a growth step.
static const Feature welfareRetrieval("welfareRetrieval", [](Game& game) {
    game.onEnter(sendExchanges);
    game.onNewDay(sendRetrieval);
    game.onDeed([](Player& player, const Deed& deed) {
        if (deed.what == Did::step) sendRetrieval(player);  // a completed growth line needs no more material
    });
    game.on(onCSWelfareResConfig);
    game.on(onCSWelfareRes);
    game.on(onCSExchangeItem);
});

}
