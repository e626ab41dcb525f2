/*
 * Decides where treasures lie, what a digging yields, and who may take or buy maps. A request for
 * information chooses a place and stores it in the player's TreasureRecord; a digging is checked
 * against this place and clears it, so that the next request chooses another. A digging may also
 * call up a keeper, whose remaining time is stored in the same record so that it can return with
 * the player. Apart from that, a play for the activity places keepers that bots are said to have
 * found and announces them to everybody.
 */
#include "config/ActivityRow.h"
#include "config/SceneRow.h"
#include "config/SystemParamRow.h"
#include "config/TreasureRow.h"
#include "config/VipRow.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/treasure/Treasure.h"
#include "qkgame/define/BattleDefine.h"
#include "server/Activities.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Place.h"

namespace server {

// The awards of the three maps follow one another from awardOfFirstMap, in the order of the map
// items, and keepersAward comes right after them. findsOf() relies on this order.
constexpr int keeper = 3211301, awardOfFirstMap = 3211301, keepersAward = 3211304;
constexpr int textNothingHere = 50159001, textSomebodysFind = 50159002, textNoGold = 18096;
constexpr int keeperSeconds = 180, secondsToReturn = 15, secondsBetweenNews = 600;
constexpr int chanceOfKeeper = 30, chanceOfMap = 12;
// The client lets him dig within 100 of the treasure, while the server accepts 200. This leaves
// room for a position that differs a little between the two.
constexpr float distanceFromPoint = 420, fromEdge = 250, reach = 2 * TreasureDefine::TREASURE_CHECK_DIS;

struct TreasureRecord {
    std::int64_t day = 0;
    bool hasTakenMap = false;
    int bought = 0;
    int mapId = 0, x = 0, y = 0;   // where the player's next treasure lies; 0: not chosen yet
    std::int64_t keeperUntil = 0;  // when the keeper that the player has dug up disappears; 0: there is none
    RECORD(day, hasTakenMap, bought, mapId, x, y, keeperUntil)

    void newDay() {
        // Only the free map and the purchases start afresh. The chosen place and a living keeper
        // outlast midnight.
        hasTakenMap = false;
        bought = 0;
    }
};

// ---- where treasures lie

static bool isHuntingGround(const SceneRow& map, std::int64_t level) {
    // A map without monster points is ruled out because chooseSpot() picks one of them.
    return map.maptype == BattleDefine::MAP_TYPE_NORMAL && !map.monsterpoint.empty() && map.lowlevel <= level &&
           map.id != BattleDefine::MAP_ID_CAPITAL;
}

// Near the monsters of a map that the player may enter.
static Spot chooseSpot(Player& player) {
    Game& game = player.game;
    std::vector<const SceneRow*> maps;
    for (const SceneRow& map : conf::scene().rows()) {
        if (isHuntingGround(map, player.data.level)) maps.push_back(&map);
    }
    // Relies on at least one map that suits the player's level.
    const SceneRow& map = *game.dice.pick(maps);
    ScenePoint near = game.dice.pick(map.monsterpoint);
    Place& place = *commonSpot(game, map.id).place;
    // Near a map's edge the player would stand under the main screen's buttons and the chat.
    auto isOnMap = [&place](Vec2 at) { return place.clampToMap(at) == at; };
    // Testing the points at both ends of this margin keeps all four edges at least 250 away. On a
    // map that begins at 0, an x of 200 fails, as 200 - 250 is below 0.
    constexpr Vec2 margin{fromEdge, fromEdge};
    Vec2 at;
    // Limits the search. After 20 tries the last point is taken, even if it lies near an edge.
    int tries = 20;
    do at = place.freePointNear(place.onGrid({near.posx, near.posy}), distanceFromPoint);
    while (--tries > 0 && !(isOnMap(at - margin) && isOnMap(at + margin)));
    return {&place, at};
}

// Also answers requests for a map that can't be granted, so that the client gets the true state
// back.
static void tellTreasure(Player& player) {
    const TreasureRecord& own = player.get<TreasureRecord>();
    player.send(SC_DIG_TREASURE_INFO{.mapId = own.mapId,
                                     .posx = own.x,
                                     .posy = own.y,
                                     .awardStatus = own.hasTakenMap ? TREASURE_AWARD_TAKEN : TREASURE_AWARD_READY,
                                     .buyTimes = own.bought});
}

static void onCSDigTreasureInfo(Player& player, const CS_DIG_TREASURE_INFO&) {
    TreasureRecord& own = player.get<TreasureRecord>();
    // A place once chosen stays until it is dug up, so asking again doesn't move the treasure.
    if (own.mapId == 0) {
        Spot spot = chooseSpot(player);
        own.mapId = spot.place->row.id;
        // Cut to whole numbers. The client is sent the same values against which the digging is
        // checked later.
        own.x = int(spot.at.x);
        own.y = int(spot.at.y);
    }
    tellTreasure(player);
}

// ---- keepers

// A keeper stands beside the player who has dug it up. It disappears after a while, or if the player leaves. If the
// server stops before that, the keeper returns with the player.
struct DugUpKeeper : Play {
    DugUpKeeper(Game& game, PlayerId digger) : Play(game), digger(digger) {}
    PlayerId digger;
    int secondsOffline = 0;  // the player may reconnect

    void onBegin() override {
        Player* player = game.find(digger);
        Spot here = player->where();
        // Takes the stored end instead of a new 180 seconds. A keeper dug up at 1000 ends at 1180,
        // so if it returns at 1100, it has 80 seconds left.
        endTime = player->get<TreasureRecord>().keeperUntil;
        spawn(keeper, {here.place, here.place->freePointNear(here.at, 160)}).setLevel(int(player->data.level));
        every(1, [this, player, place = here.place] {
            // Each second online sets the count back to 0. He may be away for 15 checks in a row;
            // the 16th removes the keeper.
            secondsOffline = player->session ? 0 : secondsOffline + 1;
            // Another place ends it at once, even if he comes back soon.
            if (player->where().place != place || secondsOffline > secondsToReturn) removeForGood();
        });
    }
    void onKill(Actor&, Actor&) override {
        // The award goes to the digger, no matter who strikes the last blow.
        grant(*game.find(digger), awardsOf(game, keepersAward), BagSource::SOURCE_JG_DROP,
              {game.find(digger)->data.mapId, game.find(digger)->data.x, game.find(digger)->data.y});
        removeForGood();
    }
    void removeForGood() {
        // Without this, bringKeeperBack() would call up the keeper again at his next login. If the
        // time simply runs out, keeperUntil lies in the past and needs no clearing.
        game.find(digger)->get<TreasureRecord>().keeperUntil = 0;
        end();
    }
};

static void bringKeeperBack(Player& player) {
    // After a short break in the connection the keeper may still stand there, and a second one
    // must not join it.
    bool isThere = player.game.running<DugUpKeeper>([&](DugUpKeeper& one) { return one.digger == player.id; });
    if (!isThere && player.game.now() < player.get<TreasureRecord>().keeperUntil)
        player.game.begin<DugUpKeeper>(player.id);
}

// ---- digging

static Awards findsOf(Player& player, int mapItem) {
    Game& game = player.game;
    // The map's distance from the first map item is added to the first award, so an item 1 higher
    // gives 3211302.
    Awards finds = awardsOf(game, awardOfFirstMap + mapItem - TreasureDefine::TREASURE_ITEMID);
    // Doubled here for the treasure time and once more below for the bonus event, so both together
    // give four times the finds.
    if (isActivityTime(game, ACTIVITY_ID::TREASURE)) finds = doubled(finds);
    return doubled(finds, isDoubled(game, AreaDefine::DIG_TREASURE));
}

static void onCSDigTreasureUse(Player& player, const CS_DIG_TREASURE_USE& request) {
    using namespace TreasureDefine;
    Game& game = player.game;
    TreasureRecord& own = player.get<TreasureRecord>();
    Vec2 treasure{float(own.x), float(own.y)};
    bool isThere = player.data.mapId == own.mapId && (player.where().at - treasure).length() <= reach;
    // The item comes from the client. Without this check another item could be used up, and
    // findsOf() would compute an award from its number.
    bool isMap = request.itemTId >= TREASURE_ITEMID && request.itemTId <= TREASURE_ITEMID_3;
    bool mayDig = isThere && isMap && !player.isDead();
    if (!mayDig) return player.send(SC_DIG_TREASURE_ERROR{textNothingHere});
    // The last check, because it already takes the map. A digging refused before costs nothing.
    if (!takeItem(player, request.itemTId, 1)) return player.send(SC_DIG_TREASURE_ERROR{textNothingHere});

    // Repeating the request fails now, as no place is stored until the client asks for the next
    // one.
    own.mapId = 0;
    did(player, {Did::dig, request.itemTId});
    SC_DIG_TREASURE_USE found{.itemTId = request.itemTId};
    Awards finds = findsOf(player, request.itemTId);
    // The keeper is rolled for only if this roll fails, so one digging never brings both an extra
    // map and a keeper. The normal finds are granted in each case.
    if (game.dice.chance(chanceOfMap)) {
        found.resultType1 = TREASURE_MAP_FOUND;
        // One kind better than the map used, but at most the third. It is added after the
        // doubling, so it stays a single map.
        finds.push_back({std::min(request.itemTId + 1, TREASURE_ITEMID_3)});
    } else if (game.dice.chance(chanceOfKeeper)) {
        found.resultType1 = TREASURE_GUARDED;
        found.resultType2 = TREASURE_KEEPER_HERE;
        found.monster = keeper;
        // Must be set before the play begins, as onBegin() reads its end from here.
        own.keeperUntil = game.now() + keeperSeconds;
        game.begin<DugUpKeeper>(player.id);
    }
    found.rewardList = finds;
    grant(player, finds, BagSource::DIG_TREASURE);
    player.send(found);
}

// ---- maps

static void onCSDigTreasureAward(Player& player, const CS_DIG_TREASURE_AWARD&) {
    TreasureRecord& own = player.get<TreasureRecord>();
    // The free map was taken today, so only the state is sent again.
    if (own.hasTakenMap) return tellTreasure(player);
    own.hasTakenMap = true;
    grant(player, conf::activity_all().at(ACTIVITY_ID::TREASURE).award, BagSource::OTHER);
    player.send(SC_DIG_TREASURE_AWARD{TREASURE_AWARD_TAKEN});
}

static void onCSDigTreasureBuy(Player& player, const CS_DIG_TREASURE_BUY&) {
    TreasureRecord& own = player.get<TreasureRecord>();
    const VipRow* vip = conf::vip_data().find(player.data.vip);
    // With 0 maps bought, the price is in row 1. No row means that no more are for sale, whatever
    // the limit says.
    const TreasurePriceRow* price = conf::treasure_num().find(std::int64_t(own.bought) + 1);
    if (!price || own.bought >= (vip ? vip->treasure : conf::systemParam(TreasureDefine::paramPurchases)))
        return tellTreasure(player);
    // Paying comes before counting and granting, so a failed payment leaves his purchases
    // unchanged.
    if (!player.pay(UPDATE_GOLD, price->gold)) return player.send(SC_DIG_TREASURE_ERROR{textNoGold});
    ++own.bought;
    grant(player, {{TreasureDefine::TREASURE_ITEMID}}, BagSource::SHOP_BUY);
    tellTreasure(player);
}

// ---- keepers that bots dig up

// From time to time, a bot tells everybody where it has dug up a keeper and run away.
struct KeepersOfBots : Play {
    using Play::Play;

    void onBegin() override {
        every(secondsBetweenNews, [this] {
            // One of the players online is drawn, and his level decides the map and the keeper's
            // strength.
            std::vector<Player*> online = game.online();
            if (game.lively && !online.empty()) digUp(*game.dice.pick(online));
        });
    }
    void digUp(Player& forWhom) {
        // The keeper announced before makes way, so there is one at a time.
        for (Monster* old : livingMonsters()) old->remove();
        Spot spot = chooseSpot(forWhom);
        Monster& monster = spawn(keeper, spot);
        monster.setLevel(int(forWhom.data.level));
        std::vector<Player*> bots = onlineBots(game);
        const Player& finder = *game.dice.pick(bots);
        // The last parameter holds the map, the position and the monster, which are the values
        // that the client's treasureToMonster() needs to lead a player there.
        announce(
            game,
            {.text = textSomebodysFind,
             .params = {param::player(finder), param::text(spot.place->row.name), param::monster(monster.row.name),
                        param::of(ChatParamType::treasureCoordinate, spot.place->row.id, spot.at.x, spot.at.y, keeper)},
             .show = SHOW_IN_SYSTEM});
    }
    void onKill(Actor&, Actor& by) override {
        // The killer may be no player at all, and bots get nothing.
        if (by.player() && !by.player()->isBot())
            grant(*by.player(), awardsOf(game, keepersAward), BagSource::SOURCE_JG_DROP,
                  {by.data.mapId, by.data.x, by.data.y});
    }
};

static const Feature treasure("treasure", [](Game& game) {
    game.on(onCSDigTreasureInfo);
    game.on(onCSDigTreasureUse);
    game.on(onCSDigTreasureAward);
    game.on(onCSDigTreasureBuy);
    game.onEnter(tellTreasure);  // shows a red dot if the player can take a map
    game.onEnter(bringKeeperBack);
    // The free map and the purchases are available again, so clients that stay online must be
    // told.
    game.onNewDay(tellTreasure);
    game.schedule<KeepersOfBots>({ACTIVITY_ID::TREASURE});
    game.addCommand("treasure", [](Player& player, const CommandArgs&) {  // a bot digs up a keeper
        // Outside of the activity this play isn't running, and the command does nothing.
        if (auto* finds = player.game.running<KeepersOfBots>()) finds->digUp(player);
    });
});

}
