/*
 * Turns the server's experience packets into player data, texts and effects. onSCPlayerExp works
 * out the gain and writes the new values with updatePlayerData; onExperienceChange hears
 * Event::PlayerDataUpdate and picks a flying effect or a mere move of the bar. The world level's
 * bonus takes its own way: it becomes a buff in the BuffBook.
 */
#include "config/BuffRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/game/MapConsts.h"
#include "core/ui/Flights.h"
#include "core/utils/Lang.h"
#include "modules/master/BuffBook.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/PlayerState.h"

#include <cmath>

constexpr int flyingExpPerLevel = 100;           // gains below this x level only move the experience bar
constexpr int plainValue = 1, percentValue = 2;  // valueType of a buff's value

// Limits values from the server, so that sums can't overflow.
static std::int64_t limitedExp(std::int64_t exp) { return std::clamp<std::int64_t>(exp, 0, std::int64_t(1) << 60); }

static void onSCPlayerExp(const SC_PLAYER_EXP& packet) {
    const PlayerData& player = master().attributes();
    std::int64_t gain = packet.gain;
    // 0: a new level. The player has gained the rest of the old one and what he has now.
    if (gain == 0) {
        // With 900 of 1000 before and 50 now, the gain is 1000 - 900 + 50 = 150. This needs the
        // old values, so it must come before the updates below.
        gain = limitedExp(player.maxExp) - limitedExp(player.exp) + limitedExp(packet.exp);
        bool hasSkippedLevels = packet.level > player.level + 1;  // their experience is missing in this sum
        if (hasSkippedLevels) gain = std::max(gain, packet.baseGain);
    }
    updatePlayerData(UPDATE_EXP, packet.exp);
    updatePlayerData(UPDATE_LEVEL, packet.level);
    updatePlayerData(UPDATE_MAX_EXP, packet.maxExp);

    std::string text = "经验 +" + std::to_string(gain);
    // A gain of 150 on a base of 100 shows 50%. The test for 0 also guards the division.
    if (packet.baseGain != 0 && gain > packet.baseGain) {
        double bonus = std::floor((double(gain) - double(packet.baseGain)) * 100 / double(packet.baseGain));
        eventBus().dispatch(Event::ShowAddExpText{text + "（" + numberText(bonus) + "%）"});
    } else if (gain > 0) {
        eventBus().dispatch(Event::ShowAddExpText{text});
        eventBus().dispatch(Event::RefreshPlayerExp{gain, packet.source});
    }
}

static void onSCPlayerLevelUp(const SC_PLAYER_LEVEL_UP& packet) {
    updatePlayerData(UPDATE_LEVEL, packet.level);
    updatePlayerData(UPDATE_MAX_EXP, packet.maxExp);
}

static void onExperienceChange(const Event::PlayerDataUpdate& update) {
    bool newLevel = update.changed(&PlayerData::level);
    if (!newLevel && !update.changed(&PlayerData::exp)) return;
    const PlayerData& now = master().attributes();
    int levels = int(now.level - update.before.level);
    std::int64_t gain = limitedExp(now.exp) - limitedExp(update.before.exp);
    // One level up adds the rest of the old level, as above: 50 - 900 + 1000 = 150. For any other
    // change of level the experience between isn't known here, so a fixed value just over
    // EXP_LOG_LIMIT stands in.
    if (newLevel) gain = levels == 1 ? gain + limitedExp(update.before.maxExp) : EXP_LOG_LIMIT + 1;

    auto& announced = master().state().flyExpParams;
    // The announced start position is used only if its amount matches this gain exactly. It is
    // copied and cleared before the effect, so it serves one gain.
    if (announced && announced->addExp == gain) {
        const auto start = announced->startPos;
        announced.reset();
        expEffect(levels, gain, start);
    } else if (gain / flyingExpPerLevel >= now.level) {
        expEffect(levels, gain);
    } else if (gain > 0) {
        eventBus().dispatch(Event::UpdateExpAction{levels});
    }
}

// Shows the world level's bonus as a buff, although the server sends none.
static void onSCWorldLvExpRateInfo(const SC_WORLD_LV_EXP_RATE_INFO& info) {
    master().state().worldLevel = info.worldLevel;
    const BuffRow* row = conf::buff_data().find(BattleDefine::BUFF_ID_WORLD_LV_EXP_RATE);
    if (!row) return;
    BuffData buff{.buffId = row->id, .attackerId = ActorId(master().attributes().playerId)};
    // The old one goes first, so repeated packets don't pile up, and a rate of 0 or less just ends
    // the buff.
    master().buffs().removeBuff(buff.buffId, buff.attackerId);
    if (info.extraRate <= 0) return;
    // The values follow the order of the row's valuetypelist; keys other than these two add
    // nothing.
    for (int key : row->valuetypelist) {
        if (key == UPDATE_LEVEL) buff.valueList.push_back({AttrKey(key), info.worldLevel, plainValue});
        if (key == UPDATE_WORLD_LV_EXTRA_EXP) buff.valueList.push_back({AttrKey(key), info.extraRate, percentValue});
    }
    master().buffs().addBuff(buff);
}

static const Feature experience("experience", [](Client& client) {
    client.on(onSCPlayerExp);
    client.on(onSCPlayerLevelUp);
    client.on(onSCWorldLvExpRateInfo);
    client.hear(onExperienceChange);
});
