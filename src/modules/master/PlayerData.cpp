// The main player's record. Packets change it at once. The rest of the client is notified in batches.

#include "core/Client.h"
#include "core/Feature.h"
#include "core/Platform.h"
#include "core/SystemEvents.h"
#include "core/base/UserAction.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/net/WindowRequests.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "core/ui/SayCode.h"
#include "core/utils/SharedTexts.h"
#include "core/utils/Time.h"
#include "modules/master/LoginState.h"
#include "modules/master/NewDay.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/PlayerIsAlive.h"
#include "modules/master/PlayerState.h"
#include "platform/base/Change.h"
#include "platform/engine/Store.h"
#include "protocol/LoginProtocol.h"
#include "protocol/SystemProtocol.h"

constexpr double pushSeconds = 0.5;
constexpr const char* moneySound = "yb";

PlayerData& Master::attributes() {
    return kept<PlayerData>([] {
        // The record can be read before SC_PLAYER_DATA has arrived. It then describes a man whose
        // level, life and speed are 0.
        PlayerData nobody{.sex = SEX_MAN, .profession = PROFESSION_MAN};
        nobody.level = nobody.maxExp = nobody.hp = nobody.maxHp = nobody.moveSpeed = nobody.moveSpeedRate = 0;
        return nobody;
    });
}

PlayerState& Master::state() { return kept<PlayerState>(); }
// Both times come from timers().now(), not from the server's clock. A death at 12.5 gives 2.5 at
// 15; without a recorded death the result is 0.
double secondsSinceDeath() {
    double diedAt = master().state().diedAt;
    return diedAt > 0 ? timers().now() - diedAt : 0;
}
int Master::getLoginDays() { return state().loginDays; }
int Master::getCurMapId() { return int(attributes().mapId); }

// A guild, VIP rank or title may have ended while the connection was lost. The server doesn't report that.
static void clearUnreportedData() {
    PlayerData& player = master().attributes();
    player.guildId = GuildId::None;
    player.guildName.clear();
    player.vip = 0;
    master().state().titleList.clear();
}

// ---- batches

// The changes since the last PlayerDataUpdate. Empty for each new connection.
struct DataCache : NewAtLogin {
    // data takes each reported key, preData only the fields whose value really changed. Gold
    // reported as 10 while it is 10 enters data alone.
    AttrValues data, preData;
};

// The visit picks the number or the text version of setAttribute() by what the value holds. The
// result is false if the key belongs to no field, and updatePlayerData() then records no previous
// value.
static bool setField(PlayerData& record, AttrKey key, const AttrValue& value) {
    return std::visit([&](const auto& plain) { return setAttribute(record, key, plain); }, value);
}

// Changes the record at once and collects the change for pushDataCache(). Code that reads the
// record directly is therefore up to half a second ahead of the listeners of PlayerDataUpdate.
void updatePlayerData(AttrKey key, const AttrValue& value) {
    DataCache& cache = kept<DataCache>();
    cache.data[key] = value;
    const std::int64_t* number = std::get_if<std::int64_t>(&value);
    // This goes out before the field is set below, so a listener that reads the record still finds
    // the old life. It is sent for each positive report, even if the value is the same.
    if (key == UPDATE_HP && number && *number > 0) eventBus().dispatch(Event::PlayerIsAlive{});
    PlayerData& player = master().attributes();
    // The old value is read as the same kind as the new one, number or text. Variants that hold
    // different kinds are never equal, so a mixed comparison would count each report as a change.
    AttrValue old = number ? AttrValue(attribute(player, key)) : AttrValue(textAttribute(player, key));
    // New gold ends an automatic run: it may be from a recharge, which the run must not spend. New bound gold doesn't,
    // because each monster brings some.
    if (key == UPDATE_GOLD && value > old) UserAction::interrupt(texts::stoppedByPayment);
    // try_emplace keeps the first previous value of a batch. Feats that go from 120 to 90 and then
    // to 100 leave 120 here, so the listeners see one change of -20 instead of two steps.
    if (old != value && setField(player, key, value)) cache.preData.try_emplace(key, std::move(old));
}

void pushDataCache() {
    // The cache is emptied before anybody is notified. A value that a listener sets meanwhile goes
    // into the next batch, and a nested call doesn't send this one again.
    DataCache cache = std::exchange(kept<DataCache>(), {});
    if (cache.data.empty()) return;
    Event::PlayerDataUpdate update{std::move(cache.data), std::move(cache.preData), master().attributes()};
    // "before" starts as a copy of the current record, and the previous values are then written
    // over it. Fields that didn't change are thus equal in both records.
    for (const auto& [key, value] : update.preData) setField(update.before, key, value);
    eventBus().dispatch(update);
}

// ---- packets

static void onDisconnect(const Event::Disconnect&) {
    constexpr int textCutOff = 50101050;
    UserAction::interrupt(textCutOff);  // a recharge may add gold before the player is back
}

static void onSCPlayerData(const SC_PLAYER_DATA& packet) {
    // Replaces the record without passing through the batch. No field counts as changed, so a
    // player who enters with 2000 fame isn't told that he has gained 2000.
    master().attributes() = packet.data;
    // getCreatePlayerDays() reads the time from the login state, so it must be copied on each
    // arrival of the record.
    master().login().playerCreateTime = packet.data.createTime;
    eventBus().dispatch(Event::PlayerData{packet.data});
    eventBus().dispatch(Event::PurseRefresh{});
}

static void onSCPlayerUpdateAttr(const SC_PLAYER_UPDATE_ATTR& packet) {
    for (const AttrUpdate& update : packet.list) updatePlayerData(update.key, update.value);
}

static void onSCPlayerUpdateAttrString(const SC_PLAYER_UPDATE_ATTR_STRING& packet) {
    for (const TextAttrUpdate& update : packet.list) updatePlayerData(update.key, update.value);
}

static void onSCPlayerChangePkMode(const SC_PLAYER_CHANGE_PK_MODE& answer) {
    // Only a refusal is reported here. A new mode is announced by onPlayerDataUpdate() when the
    // record's field changes.
    if (answer.result != 0) sayCode(answer.result);
}

static void onSCSysDate(const SC_SYS_DATE& date) {
    // Kept as a difference, since the local clock runs on between packets: server time 1000 at
    // local time 940 gives 60.
    gameClock().serverTimeOffset = Time::clampedTime(date.serverTime) - gameClock().time();
    master().login().openTime = {Time::clampedTime(date.openTime)};
    master().login().mergeTime = {Time::clampedTime(date.mergeTime)};
}

// The start of the last day that the client knows of. It must outlive a lost connection, because
// checkDay() compares it with the day after the reconnect; so it isn't NewAtLogin like DataCache.
struct KnownDay {
    ServerTime start;
};

static void onSCPlayerResetMsg(const SC_PLAYER_RESET_MSG&) {
    // Noted before the event, so that a later checkDay() on the same day doesn't announce the day
    // a second time.
    kept<KnownDay>().start = Time::getZoreTime(gameClock().getServerTime());
    eventBus().dispatch(Event::PassDay{});
    eventBus().dispatch(Event::AnswersAreStale{});
}

// If the day changes while the connection is lost, the change is announced after the reconnect.
static void noteDay(const Event::EnterGameEnd& entry) {
    // After a reconnect the old day must stay for checkDay(). Overwriting it here would hide a
    // midnight that passed during the loss.
    if (!entry.isRelogin) kept<KnownDay>().start = Time::getZoreTime(gameClock().getServerTime());
}
static void checkDay(const Event::ConnectionIsBack&) {
    ServerTime today = Time::getZoreTime(gameClock().getServerTime());
    if (changeTo(kept<KnownDay>().start, today)) eventBus().dispatch(Event::PassDay{});
}

static void noteLogin(const Event::EnterGameStart& entry) {
    // A reconnect isn't a new login: the time of the previous real login stays on display and in
    // the store.
    if (entry.isRelogin) return;
    // The key holds the player's id, so each character on this device has a time of its own. The
    // record must have arrived before this event, or the id would be that of the empty record.
    std::string key = std::to_string(std::int64_t(master().attributes().playerId)) + "_lastLogin";
    // Read before the next line overwrites it with the time of this login.
    master().state().lastLoginTime = store().getInteger(key);
    store().setInteger(key, gameClock().getServerTime().seconds);
    store().flush();
}

// ---- messages to the player

static void onPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    const PlayerData& now = master().attributes();
    static constexpr std::pair<std::int64_t PlayerData::*, int> gains[] = {
        {&PlayerData::feats, 315}, {&PlayerData::lilian, 316}, {&PlayerData::honor, 314}, {&PlayerData::fame, 313}};
    for (auto [field, text] : gains) {
        if (!update.changed(field)) continue;
        // From 120 to 100 the change is -20. The minus sign comes with the number, while a plus
        // must be added by hand.
        std::int64_t change = now.*field - update.before.*field;
        showMsg(lang(text, (change > 0 ? "+" : "") + std::to_string(change)));
    }
    if (update.changed(&PlayerData::pkMode)) {
        static constexpr std::pair<PkMode, int> modes[] = {
            {PK_MODE_PEACE, 7}, {PK_MODE_ALL, 11}, {PK_MODE_GUILD, 9}, {PK_MODE_EVIL, 10}, {PK_MODE_UNION, 4}};
        for (auto [mode, text] : modes)
            if (mode == now.pkMode) say(text);
    }
    for (auto money : {&PlayerData::gold, &PlayerData::bindGold}) {
        // Only a gain is heard, spending is silent. If both kinds of gold rise in one batch, the
        // sound is started for each.
        if (update.changed(money) && now.*money > update.before.*money) audioEngineManager().playEffect(moneySound);
    }
}

static const Feature player("player", [](Client& client) {
    client.on(onSCPlayerData);
    client.on(onSCPlayerUpdateAttr);
    client.on(onSCPlayerUpdateAttrString);
    client.on(onSCPlayerChangePkMode);
    client.on(onSCSysDate);
    client.on(onSCPlayerResetMsg);
    for (const char* unused :
         {"SC_PLAYER_SHORTCUT_DATA", "SC_PLAYER_SHORTCUT_UPDATE", "SC_PLAYER_ZAZEN_BEGIN", "SC_PLAYER_ZAZEN_END",
          "SC_PLAYER_ZAZEN_EXP", "SC_PLAYER_DOU_ZAZEN_REQ", "SC_PLAYER_DOU_ZAZEN_BEGIN", "SC_PLAYER_CHANGE_POS"}) {
        client.network.ignore(unused);
    }
    // A function instead of a value, because the player's id isn't known yet when the features are
    // set up.
    setOwnPlayerId([] { return master().attributes().playerId; });
    client.hear(onDisconnect);
    client.hear(noteLogin);
    client.hear(noteDay);
    client.hear(checkDay);
    client.hear(onPlayerDataUpdate);
    client.kept.onConnect(clearUnreportedData);
    // With -1 the timer repeats without end. A round without reported values sends nothing, as
    // pushDataCache() returns early.
    client.timers.addTimer(pushDataCache, pushSeconds, -1);
});
