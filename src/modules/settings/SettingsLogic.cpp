/*
 * Keeps the settings as a list of records, one for each pair of account and server, and moves them
 * between this list, the record in use and the device's store. load() reads the list,
 * updateSettings() picks the player's record and fills its gaps with defaults, and save() puts it
 * at the front, so load() has to run first. Choices for the server's own switches wait in
 * unconfirmed() until the server reports the same value. Push tags are compared with those last
 * registered, and only the differences go to the phone.
 */
#include "modules/settings/SettingsLogic.h"

#include "config/SettingsRow.h"
#include "core/Client.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/sdk/Servers.h"
#include "modules/settings/Settings.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"
#include "platform/engine/Store.h"
#include "protocol/NoticeProtocol.h"

static const std::set<std::string> DEFAULT_OPEN_TAG{"boss", "feast"};

static SettingsInfo& record() { return kept<SettingsInfo>(); }

// Also the list of known ids: initSettings() copies these and the push settings from a stored
// record and drops the rest.
const Value::Object& SettingsLogic::defaultSettings() {
    static const Value::Object DEFAULT_SETTINGS{
        {SETTINGS_ID_MASK_SOUND, false},   {SETTINGS_ID_MASK_MUSIC, false}, {SETTINGS_ID_MASK_EFFECT, false},
        {SETTINGS_ID_MASK_FIGURE, false},  {SETTINGS_ID_MASK_TITEL, false}, {SETTINGS_ID_MASK_FPS, true},
        {SETTINGS_ID_HOOK_SKILL1, true},   {SETTINGS_ID_HOOK_SKILL2, true}, {SETTINGS_ID_HOOK_SKILL3, true},
        {SETTINGS_ID_HOOK_SKILL4, true},   {SETTINGS_ID_HOOK_XINFA, true},  {SETTINGS_ID_HOOK_HOME, false},
        {SETTINGS_ID_DUP_EXP, 0},          {SETTINGS_OFFLINE_UITIME, 0},    {SETTINGS_EXAM_NOTICE, 0},
        {SETTINGS_GAME_NOTICE_VERSION, 0}, {SETTINGS_GUIDE_LOG, ""},        {SETTINGS_CHATVOICE_AUTO_TRANSLATE, false},
        {SETTINGS_DUP_PUSH_CLOSED, 0},     {SETTINGS_CASH_GIFT_SEEN, 0},
    };
    return DEFAULT_SETTINGS;
}

// ---- the switches that the server keeps

struct UnconfirmedChoices : NewAtLogin {  // kept after a reconnect, but not for the next player
    std::map<SysServerSetting, bool> switches;
    void reset() {
        if (!master().login().isReconnecting()) switches.clear();
    }
};
static std::map<SysServerSetting, bool>& unconfirmed() { return kept<UnconfirmedChoices>().switches; }

// The record changes at once, without waiting for the server. The choice is noted as unconfirmed
// even when it is sent right away, since the message may be lost with the connection.
void SettingsLogic::chooseOnServer(SysServerSetting id, bool on) {
    if (record().getSysServerSettings(id) == on) return;
    record().setSysServerSettings(id, on);
    unconfirmed()[id] = on;
    if (network().isEnterGame) network().sendMsg(CS_PLAYER_SETTING{id, on});  // else repeatChoices() sends it
}

void SettingsLogic::takeServerSettings(const SC_PLAYER_SETTING& packet) {
    for (const SettingValue& setting : packet.list) {
        // Keys count from 1 and the array from 0, so key 3 is the last valid one, at index 2.
        // Other keys would read outside the array.
        if (setting.key < 1 || setting.key > std::ssize(SynServerSettingData)) continue;
        SysServerSetting id = SynServerSettingData[setting.key - 1];
        bool on = setting.value > 0;
        // If the player has just turned a switch on, a packet that still says 0 is skipped and the
        // switch stays on. Once a packet says 1, the entry is erased, and later packets decide
        // again.
        auto* choice = findIn(unconfirmed(), id);
        if (choice && *choice != on) continue;  // the server doesn't know the choice yet
        unconfirmed().erase(id);
        record().setSysServerSettings(id, on);
    }
}

// Sending doesn't remove an entry; that takes a matching packet from the server, or a new player.
void SettingsLogic::repeatChoices() {
    for (auto [id, on] : unconfirmed()) network().sendMsg(CS_PLAYER_SETTING{id, on});
}

// ---- push tags

static std::set<std::string> wantedTags() {
    std::set<std::string> tags;
    for (const PushRow& row : conf::push().rows()) {
        if (record().settings[SettingsLogic::getPushSettingsId(row.tag)].truth()) tags.insert(row.tag);
    }
    return tags;
}

// The phone expects an empty list if there are no tags.
static std::string tagsAsJson(const std::set<std::string>& tags) {
    if (tags.empty()) return "[]";
    Value object;
    // Gives an object such as {"boss":true,"feast":true}; load() reads only its keys back.
    for (const std::string& tag : tags) object.set(tag, true);
    return toJson(object);
}

static void saveTagToFile() {
    // guarded() contains a failed write, so a full disk doesn't stop the login or the start.
    guarded("push tags", [] { engine::writeFile(files().writablePath() + "tags.json", tagsAsJson(wantedTags())); });
}

std::string SettingsLogic::getWeekTxt(const std::vector<int>& days) {
    constexpr int textEveryDay = 100498, textEveryWeekOn = 100500;
    constexpr int textsOfWeekdays[] = {100293, 100294, 100295, 100296, 100297, 100298, 100499};
    if (days.size() < 2 || days.size() > 6) return lang(textEveryDay);
    std::string names;
    for (int day : days) {
        // Numbers outside 1 to 7 are left out. The separator goes before each name but the first,
        // so days 1 and 3 give two names with one "、" between them.
        if (day >= 1 && day <= 7) names += (names.empty() ? "" : "、") + lang(textsOfWeekdays[day - 1]);
    }
    return lang(textEveryWeekOn) + names;
}

// With boss and feast registered and only feast wanted, boss is deleted and feast isn't sent
// again. The store is written only after a difference, the file each time.
void SettingsLogic::updatePushTag() {
    std::set<std::string> wanted = wantedTags();
    std::set<std::string>& registered = record().pushTags;
    for (const std::string& tag : registered) {
        if (!wanted.contains(tag)) SdkPush::delTag(tag);
    }
    for (const std::string& tag : wanted) {
        if (!registered.contains(tag)) SdkPush::setTag(tag);
    }
    if (wanted != registered) {
        registered = wanted;
        store().setString(DB_KEY_PUSH_TAG, tagsAsJson(registered));
        store().flush();
    }
    saveTagToFile();
}

// ---- the store

// Invalid JSON counts as empty, and is kept under another key.
static Value storedValue(const std::string& key) {
    std::string text = store().getString(key), parseError;
    if (text.empty()) return {};
    Value value = parseJson(text, &parseError);
    if (parseError.empty()) return value;
    warnOnce("the stored " + key + " are damaged: put aside, and the defaults hold");
    // The text is copied before its key is removed, and one flush covers both. The next load then
    // finds the key empty and doesn't warn again.
    store().setString(key + ".damaged", text);
    store().remove(key);
    store().flush();
    return {};
}

void SettingsLogic::load() {
    record().allSettings = storedValue(DB_KEY_SETTINGS).list();
    Value tags = storedValue(DB_KEY_PUSH_TAG);
    // Tags from earlier sessions have to be known here, or updatePushTag() couldn't delete those
    // that are no longer wanted.
    for (const auto& [tag, on] : tags.object()) record().pushTags.insert(tag);
    // At the start the record holds just the defaults, which contain no push settings, so
    // wantedTags() is empty and the file becomes "[]". After updateSettings() this would no longer
    // hold.
    saveTagToFile();  // empties the last session's file
}

static bool belongsTo(const Value& settings, const std::string& account, int serverId) {
    return settings["account"].text() == account && settings["serverId"].whole() == serverId;
}

// Only known settings are taken over. The result gets the current account and server.
static Value initSettings(const Value& stored) {
    Value settings;
    auto take = [&](const std::string& id, const Value& otherwise) {
        settings.set(id, stored[id].isNull() ? otherwise : stored[id]);
    };
    for (const auto& [id, value] : SettingsLogic::defaultSettings()) take(id, value);
    for (const PushRow& row : conf::push().rows()) {
        // A tag without a stored choice is on only if it is one of DEFAULT_OPEN_TAG.
        take(SettingsLogic::getPushSettingsId(row.tag), DEFAULT_OPEN_TAG.contains(row.tag));
    }
    // Before a login these can be empty and 0, although the choices came from the last player's
    // record. A save then makes a separate record and leaves that player's own as it was.
    settings.set("account", master().login().account);
    settings.set("serverId", master().login().serverId);
    return settings;
}

void SettingsLogic::updateSettings() {
    unconfirmed().clear();  // those of the previous player
    Servers::Played who{master().login().account, master().login().serverId};
    // Without a complete login, the pair that played last decides which record is used.
    if (who.account.empty() || who.serverId == 0) who = Servers::lastPlayed();
    const Value::List& all = record().allSettings;
    auto* found = findIf(all, [&](const Value& one) { return belongsTo(one, who.account, who.serverId); });
    // With no record found, the null value makes initSettings() take each default.
    record().settings = initSettings(found ? *found : Value());
}

// Builds the new list with the current record first and skips its older version: saving B from A,
// B, C gives B, A, C. At MAX_SAVE_ACCOUNT_NUM the loop stops, so the records saved longest ago are
// lost.
void SettingsLogic::save() {
    const Value& current = record().settings;
    Value::List all{current};
    for (const Value& other : record().allSettings) {
        if (all.size() >= MAX_SAVE_ACCOUNT_NUM) break;
        bool isOlderSelf = belongsTo(other, current["account"].text(), int(current["serverId"].whole()));
        // Entries that are no objects, as a damaged store might hold, are dropped here.
        if (other.isObject() && !isOlderSelf) all.push_back(other);
    }
    record().allSettings = all;
    store().setString(DB_KEY_SETTINGS, toJson(all));
    store().flush();
}
