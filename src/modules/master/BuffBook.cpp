/*
 * Holds the main player's buffs in one list, which the functions here fill, change and shorten.
 * Whatever alters it dispatches Event::BuffRefresh, so listeners read the list again, and only
 * addBuff names an id in that event.
 */
#include "modules/master/BuffBook.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "modules/master/PlayerDataUpdate.h"

BuffBook& Master::buffs() { return kept<BuffBook>(); }

const BuffData* BuffBook::getBuffInfoByBuffId(int buffId) const { return findIn(buffs_, buffId, &BuffData::buffId); }

void BuffBook::initBuffList(std::vector<BuffData> list) {
    buffs_ = std::move(list);
    eventBus().dispatch(Event::BuffRefresh{});
}

void BuffBook::updateBuff(const BuffData& update) {
    // Searches from the end: with (7, A), (7, B), (7, A) in the list, an update for (7, A) changes
    // the third.
    auto* latest = findIf(std::views::reverse(buffs_), [&](const BuffData& buff) {
        return buff.buffId == update.buffId && buff.attackerId == update.attackerId;
    });
    if (!latest) return;
    // Only the common length is copied: three values sent for two stored ones overwrite two, and
    // one sent leaves the second as it was.
    std::size_t both = std::min(update.valueList.size(), latest->valueList.size());
    std::copy_n(update.valueList.begin(), both, latest->valueList.begin());
    latest->activeTime = update.activeTime;
    eventBus().dispatch(Event::BuffRefresh{});
}

void BuffBook::addBuff(const BuffData& buff) {
    buffs_.push_back(buff);
    eventBus().dispatch(Event::BuffRefresh{buff.buffId});
}

void BuffBook::removeBuff(int buffId, ActorId attackerId) {
    // Unlike an update, this takes out every match, not just the latest.
    std::erase_if(buffs_, [&](const BuffData& buff) { return buff.buffId == buffId && buff.attackerId == attackerId; });
    eventBus().dispatch(Event::BuffRefresh{});
}

static void onHeroRelive(const Event::HeroRelive&) { eventBus().dispatch(Event::BuffRefresh{}); }

static const Feature buffs("buffs", [](Client& client) { client.hear(onHeroRelive); });
