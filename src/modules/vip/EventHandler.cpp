/*
 * Keeps the client's copy of the VIP state and answers questions about it. Four server messages
 * feed it; each handler stores the new values first and dispatches its events last, so that
 * listeners already read the new state. A change of level also exchanges the buff shown for it.
 * The lookups in the VIP table and the way into the screen serve other modules.
 */
#include "config/VipRow.h"
#include "core/Client.h"
#include "core/Config.h"
#include "core/Feature.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/GainWays.h"
#include "modules/master/BuffBook.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/vip/Vip.h"
#include "modules/vip/ui/VipUI.h"

bool VipInfo::checkOnceAwardGet(int level) const {
    // Bit n-1 stands for level n. With 29, binary 11101, level 2 is the one of the first five not
    // taken. The range check keeps the shift valid for a 64-bit number.
    return level > 0 && level <= 63 && info_.onceStatus >> (level - 1) & 1;
}

bool VipInfo::checkVipLvAwardState(int level) const {
    // A reached level has something to take if its one-time gift is open or the weekly mark lies
    // below it. At level 5 with a mark of 3, levels 4 and 5 qualify through their weekly gifts.
    return level <= getVipLv() && (!checkOnceAwardGet(level) || getWeekAwardLv() < level);
}

bool VipInfo::checkHasReward() const {
    return std::ranges::any_of(conf::vip_data().rows(),
                               [this](const VipRow& row) { return checkVipLvAwardState(row.id); });
}

void VipInfo::synVipDetailInfo(const SC_VIP_INFO& info) {
    // Must come before the assignment: setVipLv() compares with the old level, and would otherwise
    // find no change and leave the old buff in place.
    setVipLv(info.vipLevel);
    info_ = info;
}

// Leaves the record of taken gifts alone, as this message doesn't carry it.
void VipInfo::synVipBaseInfo(std::int64_t vipExp, int vipLevel) {
    setVipLv(vipLevel);
    info_.vipExp = vipExp;
}

// The server includes the buff in the attributes; the client only has to list it.
void VipInfo::setVipLv(int level) {
    if (info_.vipLevel == level) return;
    info_.vipLevel = level;
    auto self = ActorId(master().attributes().playerId);
    // Clears the buffs of all levels, not just the previous one, so at most the new level's buff
    // is left. A level without a row, or without a buff in it, ends with none.
    for (const VipRow& row : conf::vip_data().rows()) {
        if (row.buff_id) master().buffs().removeBuff(*row.buff_id, self);
    }
    const VipRow* row = conf::vip_data().find(level);
    if (row && row->buff_id) master().buffs().addBuff({.buffId = *row->buff_id, .attackerId = self});
}

std::optional<int> Vip::levelAllowingMore(int VipRow::* what, std::int64_t fromLevel, int than) {
    // The first match in table order wins, so the result is the lowest such level as long as the
    // rows are sorted by level.
    for (const VipRow& row : conf::vip_data().rows()) {
        if (row.id >= fromLevel && row.*what > than) return row.id;
    }
    return {};
}

std::optional<int> Vip::nextLevelAllowingMore(int VipRow::* what) {
    std::int64_t level = master().attributes().vip;
    const VipRow* own = conf::vip_data().find(level);
    // Without a row of their own the player counts as being allowed 0. If the own level allows 2
    // and the next two allow 2 and 4, the second of them is returned.
    return levelAllowingMore(what, level + 1, own ? own->*what : 0);
}

void Vip::openVipUI(int level) {
    if (!config().IsBanshu) uiManager().openUI(Screen::VipUI, level);
}

static void onSCVipInfo(const SC_VIP_INFO& info) {
    updatePlayerData(UPDATE_VIP, info.vipLevel);
    vipInfo().synVipDetailInfo(info);
    eventBus().dispatch(Event::VipStateChange{});
}

static void onSCVipLevel(const SC_VIP_LEVEL& info) {
    updatePlayerData(UPDATE_VIP, info.vipLevel);
    vipInfo().synVipBaseInfo(info.vipExp, info.vipLevel);
    eventBus().dispatch(Event::VipStateChange{});
    eventBus().dispatch(Event::PlayerVipExpUpdate{});
}

static void onSCVipOnceAward(const SC_VIP_ONCE_AWARD& awards) {
    vipInfo().getOnceAward(awards.onceStatus);
    eventBus().dispatch(Event::VipOnceAwardGot{});
    eventBus().dispatch(Event::VipStateChange{});
}

static void onSCVipWeekAward(const SC_VIP_WEEK_AWARD& awards) {
    vipInfo().getWeekAward(awards.weekAwardLv);
    eventBus().dispatch(Event::VipWeekAwardGot{});
    eventBus().dispatch(Event::VipStateChange{});
}

static const Feature vip("vip", [](Client& client) {
    client.on(onSCVipInfo);
    client.on(onSCVipLevel);
    client.on(onSCVipOnceAward);
    client.on(onSCVipWeekAward);
    client.uiManager.add<VipUI>(Screen::VipUI, {}, 0);
    constexpr int vipGainWay = 107;
    gainWays().add(vipGainWay, [](int level) {
        bool mayOpen = Gate().entry(ENTRY_VIP).checkOrSay();
        if (mayOpen) Vip::openVipUI(level);
        return mayOpen;
    });
});
