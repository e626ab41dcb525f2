// A player's power by the categories of the table fight_compare.

#include "modules/bag/BagServer.h"
#include "modules/dress/DressServer.h"
#include "modules/equip/EquipServer.h"
#include "modules/heroSkill/HeroSkillServer.h"
#include "modules/mount/MountServer.h"
#include "modules/title/TitleServer.h"
#include "protocol/PowerProtocol.h"
#include "server/Fight.h"

namespace server {

// These numbers are sent as itemType, and the client matches them with its table's rows, so they
// can't be reordered freely.
enum FightCategory { ofHimself = 1, ofEquipment, ofLines, ofLooks };

// The place where a piece is worn is its part number. An empty place sends no entry, which the
// client counts as 0.
static FightItem equipmentItem(Player& player) {
    FightItem item{ofEquipment, {}};
    for (const BagUnit& piece : wornItems(player)) item.subItems.push_back({piece.pos, detailOf(piece).power});
    return item;
}

static FightItem linesItem(Player& player) {
    FightItem item{ofLines, {}};
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        // A line without a figure is left out along with the pieces in its bag. Whatever power
        // they add to the total then ends up in the rest computed by evaluate().
        if (lineOf(player, kind.sType).figure == 0) continue;
        std::int64_t power = fightPowerOf(toAttributes(attributesOf(player, kind.sType)));
        for (const BagUnit& piece : unitsOf(player, kind.bagType)) power += detailOf(piece).power;
        item.subItems.push_back({kind.order(), power});
    }
    return item;
}

// Power that no other part explains counts as the level's.
static std::vector<FightItem> evaluate(Player& player) {
    std::vector<FightItem> items{
        {ofHimself, {{2, fightPowerOf(attributesOfSkills(player))}}},
        equipmentItem(player),
        linesItem(player),
        {ofLooks, {{1, fightPowerOf(attributesOfWardrobe(player))}, {2, fightPowerOf(attributesOfTitles(player))}}}};
    // Starts from the total and subtracts every listed part: a total of 1000 with parts of 200,
    // 300, 100 and 50 leaves 350.
    std::int64_t rest = player.data.fight;
    for (const FightItem& item : items) {
        for (const FightSubItem& sub : item.subItems) rest -= sub.curPower;
    }
    // Comes last because it needs all other parts, and goes to the first item, which must remain
    // ofHimself. If the parts exceed the total, it is 0. Its place after part 2 doesn't matter, as
    // the client looks parts up by number.
    items.front().subItems.push_back({1, std::max<std::int64_t>(0, rest)});
    return items;
}

// The score is the player's power in percent of what is usual at his level.
static void onCSFightEvaluate(Player& player, const CS_FIGHT_EVALUATE&) {
    auto isStronger = [&](Player* other) { return other->data.fight > player.data.fight; };
    // One more than the number of stronger players, so equals share a rank: 900, 700, 700 and 500
    // get 1, 2, 2 and 4.
    int rank = 1 + int(std::ranges::count_if(player.game.everybody(), isStronger));
    // Multiplied before the division, which drops the fraction: 1500 where 2000 is expected gives
    // 75. The expected value must not be 0.
    int score = int(player.data.fight * 100 / expectedFight(int(player.data.level)));
    player.send(SC_FIGHT_EVALUATE{rank, score, evaluate(player)});
}

static void onCSOtherFightEvaluate(Player& asker, const CS_OTHER_FIGHT_EVALUATE& request) {
    constexpr int textNoSuchPlayer = 50164001;
    Player* other = asker.game.find(request.playerId);
    // An unknown id brings the asker only a message and no data, so his window stays without rows.
    if (!other) return asker.sayError(textNoSuchPlayer);
    const PlayerData& his = other->data;
    // The id goes back with the answer, so that the client can tell whether it belongs to the
    // player it is showing.
    asker.send(SC_OTHER_FIGHT_EVALUATE{.playerId = other->id,
                                       .playerName = his.playerName,
                                       .playerPower = his.fight,
                                       .playerAvatar = his.avatar,
                                       .items = evaluate(*other)});
}

static const Feature powerComparison("powerComparison", [](Game& game) {
    game.on(onCSFightEvaluate);
    game.on(onCSOtherFightEvaluate);
});

}
