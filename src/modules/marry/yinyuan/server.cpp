// Rings are upgraded with bound gold, bonds with enough intimacy. Both add the same attributes per level.

#include "config/MarryDefine.h"
#include "modules/bag/BagServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/item/NeededServer.h"
#include "modules/marry/yinyuan/YinyuanServer.h"
#include "protocol/MarryProtocol.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

// The limit holds for the ring and for the bond separately, so the two together can reach 20
// levels.
constexpr int highestLevel = 10, attackPerLevel = 12;
constexpr int ringItem = MarryDefine::MARRY_NO_WEDDING_RING_ID;

struct Yinyuan {
    int ringLevel = 0, knotLevel = 0;
    RECORD(ringLevel, knotLevel)
};

static std::int64_t fightOfLevel(int level) { return fightPowerOf(balancedAttributes(attackPerLevel * level)); }

static RingData ringOf(Player& player) {
    int level = ringLevelOf(player);
    // The price grows with the present level: 200 at level 1, 1800 at level 9. At level 10 it is
    // 0, which the client takes for the top.
    return {ringItem, level, fightOfLevel(level), fightOfLevel(level + 1), level < highestLevel ? 200 * level : 0};
}

static KnotData knotOf(Player& player) {
    int level = player.get<Yinyuan>().knotLevel, next = level + 1;
    // The needed intimacy grows with the square of the next level: 100 for level 1, 400 for level
    // 2, 10000 for level 10. At level 10 it is 0.
    return {level, fightOfLevel(level), fightOfLevel(next), level < highestLevel ? 100 * next * next : 0};
}

static void sendRingAndKnot(Player& player) {
    // Without a ring nothing is sent, so the client's `ring` stays empty. The bond is sent even at
    // level 0, because the client needs to know the intimacy for level 1.
    if (ringLevelOf(player) > 0) player.send(SC_RING_INFO{ringOf(player)});
    player.send(SC_YINYUAN_INFO{knotOf(player)});
}

// ---- the ring

int ringLevelOf(Player& player) { return player.get<Yinyuan>().ringLevel; }

void giveRing(Player& player) {
    if (ringLevelOf(player) > 0) return;
    // The level is set first, because ringOf() and the refresh of the attributes read it.
    player.get<Yinyuan>().ringLevel = 1;
    player.send(SC_RING_ACTIVE_SUC{ringItem});
    player.send(SC_RING_INFO{ringOf(player)});
    refreshAttributes(player);
}

// A player's first ring goes from the bag to his finger at once, wherever it comes from.
static void putOnRing(Player& player, const Deed& deed) {
    bool hasGotOne = (deed.what == Did::buy || deed.what == Did::gain) && deed.target == ringItem;
    if (!hasGotOne || ringLevelOf(player) > 0) return;
    // The deed names the kind of item and not the unit, so the unit has to be looked up in the
    // bag.
    auto* ring = findIn(unitsOf(player, BagType::BAG), ringItem, &BagUnit::itemTId);
    if (!ring) return;
    // The ring is given only if the unit has really left the bag, so that it can't be worn and
    // carried at once.
    if (takeUnit(player, ring->itemId)) giveRing(player);
}

static Item::NeededCount neededRings(Player& player, int itemTId) {
    if (itemTId != ringItem) return {};
    return MarryDefine::ringsLacking(ringLevelOf(player) > 0, player.data.mateRoleId != PlayerId::None);
}

static void onCSRingLvup(Player& player, const CS_RING_LVUP&) {
    std::int64_t cost = ringOf(player).cost;
    // Must come before the test of the cost, which is 0 at level 0 as well. Without a ring there
    // is no answer at all.
    if (ringLevelOf(player) == 0) return;
    if (cost == 0) return player.send(SC_RING_LVUP{Granted::no, ringOf(player)});  // the highest level
    bool rises = player.pay(UPDATE_BIND_GOLD, cost);
    if (rises) ++player.get<Yinyuan>().ringLevel;
    // Built after the rise, so that it carries the new state: a ring of level 3 that rises for 600
    // is sent as level 4 with a cost of 800.
    player.send(SC_RING_LVUP{Granted(rises), ringOf(player)});
    refreshAttributes(player);
}

// ---- the bond

static void onCSYinyuanUpgrade(Player& player, const CS_YINYUAN_UPGRADE&) {
    const Player* mate = player.game.find(player.data.mateRoleId);
    std::int64_t needed = knotOf(player).neededIntimacy;
    // A needed intimacy of 0 means the highest level and must not pass. Intimacy is only compared
    // here, not used up.
    bool rises = mate && needed > 0 && intimacyOf(player, *mate) >= needed;
    if (rises) ++player.get<Yinyuan>().knotLevel;
    player.send(SC_YINYUAN_UPGRADE{Granted(rises), knotOf(player)});
    refreshAttributes(player);
}

void endBond(Player& player) {
    player.get<Yinyuan>().knotLevel = 0;
    // The client learns of level 0 at once, with 100 as the needed intimacy again.
    player.send(SC_YINYUAN_INFO{knotOf(player)});
    refreshAttributes(player);
}

static const Feature yinyuan("yinyuan", [](Game& game) {
    game.on(onCSRingLvup);
    game.on(onCSYinyuanUpgrade);
    game.onEnter(sendRingAndKnot);
    game.onDeed(putOnRing);
    onNeed(game, neededRings);
    game.onAttributes([](Player& player, Attributes& sum) {
        const Yinyuan& own = player.get<Yinyuan>();
        // The levels are added before the attributes are worked out: a ring of level 3 and a bond
        // of level 2 count as 12 * 5 = 60.
        addTo(sum, balancedAttributes(attackPerLevel * (own.ringLevel + own.knotLevel)));
    });
});

}
