#include "config/ItemRow.h"
#include "config/VipRow.h"
#include "modules/chat/ChatServer.h"
#include "modules/vip/VipServer.h"
#include "protocol/VipProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

static constexpr std::int64_t buffAttack = 6;  // for each level; other attributes in proportion

struct VipRecord {
    std::int64_t exp = 0;
    std::int64_t onceStatus = 0;  // bit n-1: the gift of level n was taken
    std::int64_t week = 0;
    int weekAwardLv = 0;  // the highest level whose weekly gift was taken in that week
    RECORD(exp, onceStatus, week, weekAwardLv)
};

static Awards weekGifts(const VipRecord& record, std::int64_t upTo) {
    Awards gifts;
    for (const VipRow& row : conf::vip_data().rows()) {
        if (row.id > record.weekAwardLv && row.id <= upTo) gifts.push_back({.itemTId = row.week_item});
    }
    return gifts;
}

// Unclaimed gifts of an earlier week are mailed.
static VipRecord& updatedRecord(Player& player) {
    constexpr int textMail = 50161012, textMailBody = 50161013;
    VipRecord& record = player.get<VipRecord>();
    int week = weekOf(player.game);
    if (record.week != week) {
        if (record.week != 0) mailWhatIsLeft(player, textMail, textMailBody, weekGifts(record, player.data.vip));
        record.week = week;
        record.weekAwardLv = 0;
    }
    return record;
}

static int levelOf(std::int64_t exp) {
    int level = 0;
    for (const VipRow& row : conf::vip_data().rows())
        if (exp >= row.exp) level = row.id;
    return level;
}

void gainVipExp(Player& player, std::int64_t gain) {
    // updatedRecord() first mails last week's gifts, by the old level
    std::int64_t exp = updatedRecord(player).exp += gain;
    player.set(UPDATE_VIP, levelOf(exp));
    player.send(SC_VIP_LEVEL{exp, int(player.data.vip)});
    refreshAttributes(player);
}

static void tellVip(Player& player) {
    const VipRecord& record = updatedRecord(player);
    player.send(SC_VIP_INFO{.vipExp = record.exp,
                            .vipLevel = int(player.data.vip),
                            .onceStatus = record.onceStatus,
                            .weekAwardLv = record.weekAwardLv});
}

// ---- gifts

static const VipRow* reachedRow(const Player& player, int level) {
    return level <= player.data.vip ? conf::vip_data().find(level) : nullptr;
}

static void onCSVipOnceAward(Player& player, const CS_VIP_ONCE_AWARD& claim) {
    VipRecord& record = updatedRecord(player);
    const VipRow* row = reachedRow(player, claim.level);
    std::int64_t bit = row ? std::int64_t(1) << (row->id - 1) : 0;
    if (row && !(record.onceStatus & bit) && !row->once_award.empty()) {
        record.onceStatus |= bit;
        Awards gift = awardsOf(player.game, row->once_award.front());
        if (row->id == vipLevelOfCostume && row->best.size() > 1) {
            gift.push_back({.itemTId = row->best[player.data.sex == SEX_WOMAN ? 1 : 0]});
        }
        grant(player, gift, BagSource::VIP);  // no award window: the screen shows the gift
    }
    player.send(SC_VIP_ONCE_AWARD{record.onceStatus});
}

// The lower levels' gifts are given as well, because they count as taken from now on.
static void onCSVipWeekAward(Player& player, const CS_VIP_WEEK_AWARD& claim) {
    VipRecord& record = updatedRecord(player);
    if (reachedRow(player, claim.level) && record.weekAwardLv < claim.level) {
        Awards gifts = weekGifts(record, claim.level);
        record.weekAwardLv = claim.level;
        constexpr std::int64_t shown = 1;
        grant(player, gifts, BagSource::VIP, {shown});
    }
    player.send(SC_VIP_WEEK_AWARD{record.weekAwardLv});
}

static const Feature vip("vip", [](Game& game) {
    game.on(onCSVipOnceAward);
    game.on(onCSVipWeekAward);
    game.onEnter(tellVip);
    game.onNewDay(tellVip);  // a new day may begin a new week
    game.onAttributes(
        [](Player& player, Attributes& sum) { addTo(sum, balancedAttributes(buffAttack * player.data.vip)); });
});

}
