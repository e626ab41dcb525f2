// Each costume that a player owns adds attributes, worn or not, and the number of permanent ones adds more. New players
// own the plain costume.

#include "config/DressRow.h"
#include "config/DressTipRow.h"
#include "modules/bag/BagServer.h"
#include "modules/dress/Dress.h"
#include "modules/dress/DressServer.h"
#include "modules/dress/WornBefore.h"
#include "modules/item/NeededServer.h"
#include "modules/mount/MountServer.h"
#include "protocol/DressProtocol.h"
#include "server/Awards.h"
#include "server/Body.h"
#include "server/Fight.h"

namespace server {

constexpr int textNotOwned = 70163, textTooFewCopies = 100923, textNoMoreStars = 50119001;

// Both the first costume of a new player and the last resort when the worn one expires.
static int plainDressOf(const Player& player) { return player.data.sex == SEX_MAN ? 21010001 : 21010010; }

// Finds the highest star by trying one row after the other, so the rows must be numbered without a
// gap: if star 3 were missing, star 4 would never count.
static OwnedDress newDress(int dressId) {
    OwnedDress dress{.dressId = dressId};
    while (conf::dressStar(dressId, dress.maxlevel + 1)) ++dress.maxlevel;
    return dress;
}

// What a player owns and what he wore before. find() returns a pointer into the vector, which
// becomes invalid when a costume is added or removed.
struct Wardrobe {
    std::vector<OwnedDress> owned;
    WornBefore wornBefore;
    void begin(Player& player) { owned = {newDress(plainDressOf(player))}; }
    RECORD(owned, wornBefore)

    OwnedDress* find(int dressId) { return findIn(owned, dressId, &OwnedDress::dressId); }
    // The collection's level is the number of permanent costumes.
    int level() const { return int(std::ranges::count(owned, 0, &OwnedDress::endTime)); }
};

bool ownsDress(Player& player, int dressId) { return player.get<Wardrobe>().find(dressId); }

// ---- attributes

static EquipAttribs attribsOf(int dressId, int star) {
    // A star's row replaces the costume's basic attributes instead of adding to them. Without a
    // row, the basic ones apply.
    const DressStarRow* row = conf::dressStar(dressId, star);
    return row ? row->attrib : Dress::getAttributes(dressId);
}

static DressProperties asProperties(const EquipAttribs& attribs) {
    DressProperties properties;
    for (auto [type, value] : attribs) properties.push_back({type, value});
    return properties;
}

Attributes attributesOfWardrobe(Player& player) {
    const Wardrobe& wardrobe = player.get<Wardrobe>();
    // Temporary costumes don't raise the collection's level, but the loop below still adds their
    // own attributes.
    Attributes sum = toAttributes(conf::dressCollection(wardrobe.level()).attrib);
    for (const OwnedDress& dress : wardrobe.owned) addTo(sum, toAttributes(attribsOf(dress.dressId, dress.level)));
    return sum;
}

// ---- packets

static void tellWardrobe(Player& player, int newDressId = 0) {
    const Wardrobe& wardrobe = player.get<Wardrobe>();
    player.send(SC_DRESS_INFO{.dressId = int(player.data.dressId),
                              .list = wardrobe.owned,
                              .level = wardrobe.level(),
                              .newDressId = newDressId});
}

static void tellDetail(Player& player, int dressId) {
    const OwnedDress* owned = player.get<Wardrobe>().find(dressId);
    // A costume that isn't owned is described as if it had no star, so the client can show it
    // beforehand.
    int star = owned ? owned->level : 0;
    EquipAttribs now = attribsOf(dressId, star);
    SC_DRESS_DETAIL detail{
        .dressId = dressId, .power = fightPowerOf(toAttributes(now)), .property = asProperties(now), .starnum = star};
    if (const DressStarRow* next = conf::dressStar(dressId, star + 1)) {
        detail.nextproperty = asProperties(next->attrib);
        // The gain in power: 500 now and 620 with the next star gives 120. At the highest star
        // there is no next row, and both fields keep their defaults.
        detail.upfight = fightPowerOf(toAttributes(next->attrib)) - detail.power;
    }
    player.send(detail);
}

static void onCSDressInfo(Player& player, const CS_DRESS_INFO&) { tellWardrobe(player); }
static void onCSDressDetail(Player& player, const CS_DRESS_DETAIL& request) { tellDetail(player, request.dressId); }

static void onCSDressOverviewInfo(Player& player, const CS_DRESS_OVERVIEW_INFO&) {
    // Counted afresh; the level in the request isn't used.
    int level = player.get<Wardrobe>().level();
    const EquipAttribs& gives = conf::dressCollection(level).attrib;
    player.send(SC_DRESS_OVERVIEW_INFO{.ismax = !conf::dress_collect_cfg().find(level + 1),
                                       .level = level,
                                       .nextlevel = level + 1,
                                       .power = fightPowerOf(toAttributes(gives)),
                                       .property = asProperties(gives)});
}

// ---- wearing and upgrading

void wearDress(Player& player, int dressId) {
    player.send(SC_PUT_DRESS{dressId});  // before the change: the client ignores the costume that it already shows
    player.set(UPDATE_DRESS, dressId);
}

static void onCSPutDress(Player& player, const CS_PUT_DRESS& request) {
    // Also ends a request that the client repeats after a lost connection although the first one
    // had arrived.
    if (request.dressId == player.data.dressId) return;
    if (!ownsDress(player, request.dressId)) return player.sayError(textNotOwned);
    // Must come before wearDress(), which overwrites the worn costume.
    player.get<Wardrobe>().wornBefore.add(int(player.data.dressId));
    wearDress(player, request.dressId);
}

// Returns 0 or the id of the text that explains the refusal. Taking the copies is the last check,
// so a refusal costs the player nothing.
static int raiseStar(Player& player, int dressId) {
    OwnedDress* owned = player.get<Wardrobe>().find(dressId);
    if (!owned) return textNotOwned;
    const DressStarRow* next = conf::dressStar(dressId, owned->level + 1);
    if (!next) return textNoMoreStars;
    if (!takeItem(player, dressId, next->cost())) return textTooFewCopies;
    ++owned->level;
    refreshAttributes(player);
    tellDetail(player, dressId);
    return 0;
}

static void onCSDressUpStar(Player& player, const CS_DRESS_UP_STAR& request) {
    int refusal = raiseStar(player, request.dressId);
    // After a refusal the client gets both the text and a result of false. After a success,
    // raiseStar() has already sent the new detail.
    if (refusal) player.sayError(refusal);
    player.send(SC_DRESS_UP_STAR{request.dressId, refusal == 0});
}

// ---- getting and losing

static void addDress(Player& player, int dressId, int days) {
    Wardrobe& wardrobe = player.get<Wardrobe>();
    OwnedDress* dress = wardrobe.find(dressId);
    if (!dress) {
        dress = &wardrobe.owned.emplace_back(newDress(dressId));
        // A new costume starts as a temporary one with no time left, so that the step below can
        // treat it like any other temporary one. Left at 0, it would count as permanent whatever
        // the number of days.
        dress->endTime = player.game.now();
    }
    // With 3 days left, 7 more make 10; if the time has run out, the 7 count from now. A days
    // value of 0 makes the costume permanent, and a permanent one is never shortened.
    if (dress->endTime > 0)
        dress->endTime = days > 0 ? std::max(dress->endTime, player.game.now()) + days * secondsOfDay : 0;
}

void giveDress(Player& player, int dressId, int days) {
    addDress(player, dressId, days);
    // The list already contains the costume here. The client compares it with its previous list to
    // tell a new costume from a prolonged one.
    tellWardrobe(player, dressId);
    refreshAttributes(player);
}

void giveDressQuietly(Player& player, int dressId, int days) {
    addDress(player, dressId, days);
    tellWardrobe(player);
    refreshAttributes(player);
}

// effect_param2: days; 0: permanent. If the player already has the permanent costume, he gets copies to raise its
// stars.
static void useCostume(Player& player, const ItemRow& item, std::int64_t count) {
    int dressId = conf::dress_tip().at(item.id).costumeFor(player.data.sex == SEX_MAN);
    // Three items of 7 days used together give 21 days.
    if (item.effect_param2 > 0) return giveDress(player, dressId, int(item.effect_param2 * count));
    const OwnedDress* owned = player.get<Wardrobe>().find(dressId);
    // A temporary costume doesn't count as owned here: the first item makes it permanent, and only
    // the others become copies. Three items thus give the costume and 2 copies, or 3 copies if it
    // was permanent already.
    if (!owned || owned->endTime > 0) {
        giveDress(player, dressId);
        --count;
    }
    if (count > 0) grant(player, {{.itemTId = dressId, .cnt = count}}, BagSource::OTHER);
}

static Item::NeededCount neededCopies(Player& player, const DressTipRow& look) {
    int dressId = look.costumeFor(player.data.sex == SEX_MAN);
    // Only costumes without a time limit have a need for copies.
    if (!conf::dress_info().at(dressId).time_limit.empty()) return {};
    const OwnedDress* owned = player.get<Wardrobe>().find(dressId);
    // The added 1 is the copy that gives the costume itself.
    return conf::copiesForStarsAfter(dressId, owned ? owned->level : 0) + (owned ? 0 : 1);
}

static void removeExpiredDresses(Player& player) {
    auto hasRunOut = [&](const OwnedDress& dress) { return dress.endTime > 0 && dress.endTime <= player.game.now(); };
    Wardrobe& wardrobe = player.get<Wardrobe>();
    // This runs at every pass for each shown player, so it sends nothing unless a costume has just
    // run out.
    if (std::erase_if(wardrobe.owned, hasRunOut) == 0) return;
    if (!wardrobe.find(int(player.data.dressId))) {
        // The expired costumes have been erased by now, so takeLast() skips them and drops them
        // from the history.
        int last = wardrobe.wornBefore.takeLast([&](int dressId) { return wardrobe.find(dressId) != nullptr; });
        wearDress(player, last != 0 ? last : plainDressOf(player));
    }
    // Comes after wearDress(), so that the list names the costume that is worn now.
    tellWardrobe(player);
    refreshAttributes(player);
}

// A character that starts at a higher level owns what it wears. From level 40 on it also has the ink costume, with a
// star more every twenty levels.
static void prepareWardrobe(Player& player, int level) {
    // A permanent costume that the player already owns is left unchanged by this.
    giveDressQuietly(player, int(player.data.dressId));
    if (level < 40) return;
    int ink = player.data.sex == SEX_MAN ? 21010003 : 21010012;
    giveDressQuietly(player, ink);
    // The division drops the remainder: level 40 gives no star, level 79 gives 1 and level 100
    // gives 3.
    player.get<Wardrobe>().find(ink)->level = (level - 40) / 20;
}

static const Feature dress("dress", [](Game& game) {
    game.on(onCSDressInfo);
    game.on(onCSDressDetail);
    game.on(onCSDressOverviewInfo);
    game.on(onCSPutDress);
    game.on(onCSDressUpStar);
    onUse(game, ItemEffect::costume, {useCostume});
    for (auto kind : {DressTipRow::costumeBySex, DressTipRow::costumeForAll}) onNeed(game, kind, neededCopies);
    // The wardrobe's share is computed anew from the owned costumes whenever the attributes are
    // summed, so no separate total has to be kept up to date.
    game.onAttributes([](Player& player, Attributes& sum) { addTo(sum, attributesOfWardrobe(player)); });
    game.onStartAtLevel(prepareWardrobe);
    game.onPass([](Game& game, double) {
        for (Player* player : game.online()) {
            // Only after the login, when the client knows the player's costumes.
            if (player->body->isShown) removeExpiredDresses(*player);
        }
    });
});

}
