/*
 * Runs the secret realm on the server: which cities a player sees, how far the route is explored,
 * and what explorations, purchases and refreshes cost. All of it hangs on one SecretRealmRecord
 * per player, which each handler checks before changing it. A handler sends its own answer first,
 * and most end with tellRealm(), which sends the full state. The client relies on that closing
 * message to redraw its window and to accept the next tap.
 */
#include "config/AdventureCityRow.h"
#include "config/SystemParamRow.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "protocol/MijingExploreProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

constexpr Attempts explorations{.function = ADVENTURE, .free = 10};
constexpr int purchasesPerDay = 5, refreshesPerDay = 3, purchasePrice = 20, refreshPrice = 10;
constexpr int shownCities = 5, chanceOfNextCity = 70;  // percent, for adding the route's next city before the draw
constexpr int awardOfCities = 3211100;                 // plus 1 to 4: the ids of the awards

struct SecretRealmRecord {
    std::vector<int> cities;  // shown to the player
    int line = 0;             // the first city of the player's route; 0: none
    int explored = 0;         // how many cities of the route are explored
    int refreshes = 0, day = 0;
    RECORD(cities, line, explored, refreshes, day)
    void newDay() { refreshes = 0; }
};

static SecretRealmRecord& realmOf(Player& player) { return player.get<SecretRealmRecord>(); }

static std::vector<int> citiesOfLine(const SecretRealmRecord& realm) {
    // A route is stored as its first city alone; that city's row lists all cities of the route in
    // their order. Without a route the list is empty.
    const AdventureCityRow* line = conf::adventure_city_config().find(realm.line);
    return line ? line->stage : std::vector<int>();
}

static bool isComplete(const SecretRealmRecord& realm) {
    // A complete route blocks exploring and refreshing until its award is claimed.
    return realm.line != 0 && realm.explored == int(citiesOfLine(realm).size());
}

static void showOtherCities(Player& player) {
    SecretRealmRecord& realm = realmOf(player);
    // Needs at least shownCities rows in the table, as cities are drawn without putting them back.
    std::vector<int> before = realm.cities, lineCities = citiesOfLine(realm);
    do {
        std::vector<int> all;
        for (const AdventureCityRow& row : conf::adventure_city_config().rows()) all.push_back(row.id);
        realm.cities.clear();
        bool goesOn = realm.explored < int(lineCities.size()) && player.game.dice.chance(chanceOfNextCity);
        // 0 means that no city is added on purpose. The route's next city then stays in the draw,
        // and may still turn up by chance.
        int next = goesOn ? lineCities[std::size_t(realm.explored)] : 0;
        std::erase(all, next);
        // Draws four cities if the next one is added below, otherwise five. The next one was
        // erased from the draw, so it can't appear twice.
        while (int(realm.cities.size()) < shownCities - (next != 0)) {
            auto drawn = all.begin() + player.game.dice.between(0, int(all.size()) - 1);
            realm.cities.push_back(*drawn);
            all.erase(drawn);
        }
        if (next != 0)
            realm.cities.insert(realm.cities.begin() + player.game.dice.between(0, int(realm.cities.size())), next);
    } while (realm.cities == before);
}

static void tellRealm(Player& player) {
    SecretRealmRecord& realm = realmOf(player);
    // A new record has no cities yet, so the first request draws them.
    if (realm.cities.empty()) showOtherCities(player);
    const AdventureCityRow* line = conf::adventure_city_config().find(realm.line);
    player.send(SC_MIJINGEXPLORE_INFO{{.exploreCount = explorations.left(player),
                                       .exploreDayBuyMaxCount = purchasesPerDay,
                                       .exploreDayBuyCurCount = purchasesPerDay - explorations.bought(player),
                                       .exploreBuyCost = purchasePrice,
                                       .refreshCount = std::max(0, refreshesPerDay - realm.refreshes),
                                       .refreshCost = refreshPrice,
                                       .lineIdList = citiesOfLine(realm),
                                       .curLineIndex = realm.explored,
                                       .itemTid = line ? line->final_award : 0,
                                       .itemNum = 1,
                                       .treasureList = realm.cities}});
}

static void onCSMijingexploreInfo(Player& player, const CS_MIJINGEXPLORE_INFO&) { tellRealm(player); }

static void giveFromRealm(Player& player, Awards awards) {
    bool isDouble = isDoubled(player.game, AreaDefine::ADVENTURE);
    // Passes on whether the gain was doubled: the client reads this 2 or 1 to show one or two
    // flying items.
    grant(player, doubled(std::move(awards), isDouble), MIJING_SOURCE, {isDouble ? 2 : 1});
}

static void onCSMijingexploreExplore(Player& player, const CS_MIJINGEXPLORE_EXPLORE& request) {
    SecretRealmRecord& realm = realmOf(player);
    bool mayGo = isOpen(player, ADVENTURE) && !isComplete(realm) && contains(realm.cities, request.id);
    // use() comes last in the condition, so a request that is refused for another reason costs no
    // exploration.
    if (!mayGo || !explorations.use(player)) {
        player.send(SC_MIJINGEXPLORE_EXPLORE{Refused::yes, request.id});
        return tellRealm(player);
    }
    player.send(SC_MIJINGEXPLORE_EXPLORE{Refused::no, request.id});
    std::vector<int> lineCities = citiesOfLine(realm);
    bool isNext = realm.explored < int(lineCities.size()) && lineCities[std::size_t(realm.explored)] == request.id;
    // A city out of order begins its own route, with itself already explored. On a route 3, 7, 9
    // with one explored city, 7 raises the count to 2, while 9 sets line to 9 and the count to 1.
    if (!isNext) realm.line = request.id;
    realm.explored = isNext ? realm.explored + 1 : 1;
    showOtherCities(player);
    giveFromRealm(player, awardsOf(player.game, awardOfCities + player.game.dice.between(1, 4)));
    did(player, {Did::explore});
    tellRealm(player);
}

static void onCSMijingexploreAddExploreCount(Player& player, const CS_MIJINGEXPLORE_ADD_EXPLORE_COUNT&) {
    bool isBought = isOpen(player, ADVENTURE) && explorations.buy(player, purchasesPerDay, purchasePrice);
    // No full state follows here. The client takes the new count from this answer and lowers its
    // purchases left by itself.
    player.send(SC_MIJINGEXPLORE_ADD_EXPLORE_COUNT{Refused(!isBought), explorations.left(player)});
}

static bool payRefresh(Player& player, const SecretRealmRecord& realm) {
    if (!isOpen(player, ADVENTURE) || isComplete(realm)) return false;
    // Gold is taken only once the free refreshes are used up: the fourth of a day finds 3 < 3
    // false and pays 10.
    return realm.refreshes < refreshesPerDay || player.pay(UPDATE_GOLD, refreshPrice);
}

static void onCSMijingexploreRefresh(Player& player, const CS_MIJINGEXPLORE_REFRESH&) {
    SecretRealmRecord& realm = realmOf(player);
    bool isPaid = payRefresh(player, realm);
    if (isPaid) {
        ++realm.refreshes;
        showOtherCities(player);
    }
    // Paid refreshes are counted as well, so after the fourth the difference is -1, and is sent as
    // 0.
    player.send(SC_MIJINGEXPLORE_REFRESH{Refused(!isPaid), std::max(0, refreshesPerDay - realm.refreshes)});
    tellRealm(player);
}

static void onCSMijingexploreGetfinal(Player& player, const CS_MIJINGEXPLORE_GETFINAL&) {
    SecretRealmRecord& realm = realmOf(player);
    if (isComplete(realm)) {
        // The award must be read before the route is cleared, since its id comes from the route's
        // row.
        int award = conf::adventure_city_config().at(realm.line).final_award;
        realm.line = realm.explored = 0;
        showOtherCities(player);
        giveFromRealm(player, awardsOf(player.game, award));
    }
    // Sent even if nothing could be claimed, because the client holds back its window until a
    // state arrives.
    tellRealm(player);
}

static const Feature mijingexplore("mijingexplore", [](Game& game) {
    game.on(onCSMijingexploreInfo);
    game.on(onCSMijingexploreExplore);
    game.on(onCSMijingexploreAddExploreCount);
    game.on(onCSMijingexploreRefresh);
    game.on(onCSMijingexploreGetfinal);
    game.onNewDay(tellRealm);
});

}
