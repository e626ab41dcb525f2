// The main player's record follows the server at once; the rest of the client hears of it in batches.

#include "core/Client.h"
#include "core/Feature.h"
#include "core/utils/Lang.h"
#include "modules/master/LoginState.h"
#include "modules/master/PlayerDataUpdate.h"
#include "protocol/SystemProtocol.h"

constexpr double pushSeconds = 0.5;
constexpr const char* moneySound = "yb";

// What has changed since the last PlayerDataUpdate. A new connection begins with nothing.
struct DataCache {
    std::set<AttrKey> data;
    PlayerData before;
};

template <class Value> static void updatePlayerData(AttrKey key, const Value& value) {
    DataCache& cache = moduleInfo<DataCache>();
    if (cache.data.empty()) cache.before = master().attributes();
    cache.data.insert(key);
    setAttribute(master().attributes(), key, value);
}
void updatePlayerData(AttrKey key, std::int64_t value) { updatePlayerData<std::int64_t>(key, value); }

static void pushDataCache() {
    DataCache update = std::exchange(moduleInfo<DataCache>(), {});
    if (update.data.empty()) return;
    eventBus().dispatch(Event::PlayerDataUpdate{std::move(update.data), std::move(update.before)});
}

// ---- packets

static void onSCPlayerData(const SC_PLAYER_DATA& packet) {
    master().attributes() = packet.data;
    master().login().playerCreateTime = packet.data.createTime;
    eventBus().dispatch(Event::PurseRefresh{});
}

static void onSCPlayerUpdateAttr(const SC_PLAYER_UPDATE_ATTR& packet) {
    for (const AttrUpdate& update : packet.list) updatePlayerData(update.key, update.value);
}

static void onSCPlayerUpdateAttrString(const SC_PLAYER_UPDATE_ATTR_STRING& packet) {
    for (const TextAttrUpdate& update : packet.list) updatePlayerData(update.key, update.value);
}

static void onSCPlayerExp(const SC_PLAYER_EXP& packet) {
    const PlayerData& player = master().attributes();
    std::int64_t gain = packet.gain;
    if (gain == 0) gain = player.maxExp - player.exp + packet.exp;      // a level was reached
    updatePlayerData(UPDATE_EXP, packet.exp);
    updatePlayerData(UPDATE_LEVEL, packet.level);
    updatePlayerData(UPDATE_MAX_EXP, packet.maxExp);
    bool hasBonus = packet.baseGain != 0 && gain > packet.baseGain;
    if (gain > 0 && !hasBonus) eventBus().dispatch(Event::RefreshPlayerExp{gain, packet.source});
}

static void onSCPlayerLevelUp(const SC_PLAYER_LEVEL_UP& packet) {
    updatePlayerData(UPDATE_LEVEL, packet.level);
    updatePlayerData(UPDATE_MAX_EXP, packet.maxExp);
}

static void onSCSysDate(const SC_SYS_DATE& date) {
    gameClock().serverTimeOffset = date.serverTime - gameClock().time();
    master().login().openTime = {date.openTime};
    master().login().mergeTime = {date.mergeTime};
}

// ---- what the player is told

static void onPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    const PlayerData& now = master().attributes();
    static constexpr std::pair<std::int64_t PlayerData::*, int> gains[] = {
        {&PlayerData::feats, 315}, {&PlayerData::lilian, 316}, {&PlayerData::honor, 314}, {&PlayerData::fame, 313}};
    for (auto [field, text] : gains) {
        if (!update.changed(field)) continue;
        std::int64_t change = now.*field - update.before.*field;
        commonUI().showCenterMsg(lang(text, (change > 0 ? "+" : "") + std::to_string(change)));
    }
    if (update.changed(&PlayerData::pkMode)) {
        static constexpr std::pair<PkMode, int> modes[] = {
            {PK_MODE_PEACE, 7}, {PK_MODE_ALL, 11}, {PK_MODE_GUILD, 9}, {PK_MODE_EVIL, 10}, {PK_MODE_UNION, 4}};
        for (auto [mode, text] : modes) if (mode == now.pkMode) commonUI().showCenterMsg(lang(text));
    }
    for (auto money : {&PlayerData::gold, &PlayerData::bindGold}) {
        if (now.*money > update.before.*money) audioEngineManager().playEffect(moneySound);
    }
}

static const Feature player{"player", [](Client& client) {
    client.on(onSCPlayerData);
    client.on(onSCPlayerUpdateAttr);
    client.on(onSCPlayerUpdateAttrString);
    client.on(onSCPlayerExp);
    client.on(onSCPlayerLevelUp);
    client.on(onSCSysDate);
    client.hear(onPlayerDataUpdate);
    client.timers.addTimer(pushDataCache, pushSeconds, -1);
}};
