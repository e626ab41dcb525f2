// Each title that a player owns adds attributes. He wears one at a time.

#include "config/ItemRow.h"
#include "config/TitleRow.h"
#include "modules/bag/BagServer.h"
#include "modules/dress/WornBefore.h"
#include "modules/item/NeededServer.h"
#include "modules/mount/MountServer.h"
#include "modules/title/TitleServer.h"
#include "protocol/TitleProtocol.h"
#include "server/Body.h"
#include "server/Fight.h"
#include "server/Play.h"

namespace server {

constexpr int textNotHis = 50158001, textHasItForGood = 50158002;

// At most one title is worn, since wear() replaces the whole list. A title id appears once in
// owned, because giveTitle() searches before it adds.
struct Titles {
    std::vector<int> worn;
    std::vector<OwnedTitle> owned;
    WornBefore wornBefore;
    RECORD(worn, owned, wornBefore)

    OwnedTitle* find(int titleId) { return findIn(owned, titleId, &OwnedTitle::titleId); }
    void wear(int titleId) {
        // Wearing the same title again changes nothing, so a title isn't noted as its own
        // predecessor.
        if (contains(worn, titleId)) return;
        if (worn.empty()) wornBefore = {};  // no title was worn
        else wornBefore.add(worn.back());
        worn = {titleId};
    }
    // Only for a title that is already gone from owned: the test for earlier titles asks find(),
    // which must no longer see the lost one. If 1, 2 and 3 were put on in that order and 3 is
    // lost, 2 can return if he still owns it.
    void lose(int titleId) {
        if (std::erase(worn, titleId) == 0) return;
        // A result of 0 means that no earlier title is left, and then worn stays empty.
        if (int last = wornBefore.takeLast([this](int id) { return find(id) != nullptr; })) worn = {last};
    }
};

bool ownsTitle(Player& player, int titleId) { return player.get<Titles>().find(titleId); }

// Sums over the owned titles, worn or not. This is why changing the worn title needs no
// refreshAttributes().
Attributes attributesOfTitles(Player& player) {
    Attributes sum;
    for (const OwnedTitle& title : player.get<Titles>().owned) {
        // An owned title without a row in the config is skipped and adds nothing.
        if (const TitleRow* row = conf::title().find(title.titleId)) addTo(sum, toAttributes(row->attribute));
    }
    return sum;
}

static void showWornTitle(Player& player) { showTitles(player, player.get<Titles>().worn); }

// ---- getting and losing

void giveTitle(Player& player, int titleId) {
    std::int64_t lasts = conf::title().at(titleId).activate_time;
    Titles& titles = player.get<Titles>();
    OwnedTitle* title = titles.find(titleId);
    if (!title) {
        // The pointer stays valid until endTime is set, as wear() doesn't touch owned.
        title = &titles.owned.emplace_back(OwnedTitle{titleId});
        titles.wear(titleId);
    }
    // Time is added to what is left, or to now if the old end has passed. With 500 seconds a title
    // that ends at 1500 will end at 2000 if now is 1200, and one that ended at 900 will end at
    // 1700. An endTime of 0 means for good.
    title->endTime = lasts > 0 ? std::max(title->endTime, player.game.now()) + lasts : 0;
    player.send(SC_UPDATE_TITLE_ACTIVATION_TIME{titles.owned});
    player.send(SC_PLAYER_UPDATE_ATTR_TITLE{titles.worn});
    showWornTitle(player);
    refreshAttributes(player);
}

void takeTitle(Player& player, int titleId) {
    Titles& titles = player.get<Titles>();
    // If he doesn't own the title, nothing is sent. The erasing must come before lose(), which
    // looks for a replacement among the titles still owned.
    if (std::erase_if(titles.owned, [&](const OwnedTitle& title) { return title.titleId == titleId; }) == 0) return;
    titles.lose(titleId);
    player.send(SC_PLAYER_TITLE_DATA_DEL{titles.worn, titles.owned});
    showWornTitle(player);
    refreshAttributes(player);
}

static void removeExpiredTitles(Player& player) {
    const std::vector<OwnedTitle>& owned = player.get<Titles>().owned;
    // Titles for good have endTime 0 and must be left out here, or they would count as ended long
    // ago.
    auto hasRunOut = [&](const OwnedTitle& title) { return title.endTime > 0 && title.endTime <= player.game.now(); };
    // One title per call, because takeTitle() changes the vector that is being searched. If
    // several end together, the next passes take the others.
    if (auto* ended = findIf(owned, hasRunOut)) takeTitle(player, ended->titleId);
}

static void useTitle(Player& player, const ItemRow& item, std::int64_t count) {
    // Each item prolongs the title by its full time, so 3 items of 500 seconds give 1500.
    for (std::int64_t i = 0; i < count; ++i) giveTitle(player, item.effect_param1);
}

// Returns 0 if the items may be used. A title for good can be gained once, so a second item would
// be wasted, whether he owns the title already or uses two at once. Titles for a limited time can
// be stacked freely.
static int whyNoTitle(Player& player, const ItemRow& item, std::int64_t count) {
    bool isForGood = conf::title().at(item.effect_param1).activate_time == 0;
    return isForGood && (count > 1 || ownsTitle(player, item.effect_param1)) ? textHasItForGood : 0;
}

static Item::NeededCount neededTitle(Player& player, const DressTipRow& look) {
    // A title for a limited time can be prolonged again and again, so no fixed number is given for
    // it. One for good is needed once, or not at all if he owns it.
    if (conf::title().at(look.award).activate_time > 0) return {};
    return ownsTitle(player, look.award) ? 0 : 1;
}

// ---- requests

static void onCSPlayerTitleData(Player& player, const CS_PLAYER_TITLE_DATA&) {
    const Titles& titles = player.get<Titles>();
    player.send(SC_PLAYER_TITLE_DATA{titles.worn, titles.owned});
}

static void onCSPlayerTitlePowerData(Player& player, const CS_PLAYER_TITLE_POWER_DATA&) {
    SC_PLAYER_TITLE_POWER_DATA powers;
    // Goes through the rows of the config, so titles that he doesn't own are listed too.
    for (const TitleRow& row : conf::title().rows())
        powers.list.push_back({row.id, fightPowerOf(toAttributes(row.attribute))});
    player.send(powers);
}

static void onCSPlayerTitleUseChange(Player& player, const CS_PLAYER_TITLE_USE_CHANGE& request) {
    if (!ownsTitle(player, request.titleId)) return player.sayError(textNotHis);
    Titles& titles = player.get<Titles>();
    // Taking a title off uses a plain erase instead of lose(), or an earlier title would take its
    // place at once.
    if (request.wear) titles.wear(request.titleId);
    else std::erase(titles.worn, request.titleId);
    player.send(SC_SELECT_TITLE_ID{titles.worn});
    showWornTitle(player);
}

static void prepareTitles(Player& player, int level) {
    constexpr std::pair<int, int> titleOfLevel[] = {{40, 1}, {60, 2}, {85, 3}};
    for (auto [from, titleId] : titleOfLevel) {
        // A start at level 60 gives titles 1 and 2. The last one given is worn, so the table's
        // order puts the highest on him.
        if (level >= from) giveTitle(player, titleId);
    }
}

static const Feature title("title", [](Game& game) {
    game.on(onCSPlayerTitleData);
    game.on(onCSPlayerTitlePowerData);
    game.on(onCSPlayerTitleUseChange);
    onUse(game, ItemEffect::title, {useTitle, whyNoTitle});
    onNeed(game, DressTipRow::title, neededTitle);
    game.onEnter(showWornTitle);
    game.onAttributes([](Player& player, Attributes& sum) { addTo(sum, attributesOfTitles(player)); });
    game.onStartAtLevel(prepareTitles);
    // Expiry is found by asking on each pass, not by a timer for each title.
    game.onPass([](Game& game, double) {
        for (Player* player : game.online()) {
            // not before the client knows the owned titles
            if (player->body->isShown) removeExpiredTitles(*player);
        }
    });
    game.addCommand("title", [](Player& player, const CommandArgs& words) { giveTitle(player, words.whole()); });
});

}
