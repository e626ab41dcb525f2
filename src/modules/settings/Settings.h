#pragma once
// The player's choices. They are kept on this device, for each pair of account and server; three switches live on the
// server instead.

#include "core/managers/UIManager.h"
#include "modules/settings/SettingsDefine.h"
#include "platform/base/Value.h"

#include <set>

enum PkMode : int;  // protocol/PlayerProtocol.h

namespace Event {
struct SettingsUpdate {
    std::string settingsId;
    Value value, preValue;
};
struct OnHookSettingChange {};  // the options of auto-fight have changed
struct SwitchAccount {};        // back to the title, to log in with another account
}

namespace Settings {

Value getSettings(const std::string& id);  // null: no such setting
inline bool isOn(const std::string& id) { return getSettings(id).truth(); }
void setSettings(const std::string& id, Value value, bool noSave = false);  // notifies and saves if the value changes
void save();

// While forced, the setting is on, whatever the player has chosen.
void force(const std::string& id, bool forced);

void init();    // at the start: applies the choices of whoever played last
void update();  // after a login: applies those of this account and server, but leaves the frame rate as it is

void openSettingUI();
void openFeedBackUI();

constexpr int roundAvatars = 1000;  // an avatar's id plus this is the id of its round picture
// A player's picture, large and small. An id without a row gives the usual picture of that sex.
std::string getAvatarTextureUrl(std::int64_t avatarId, std::int64_t sex = 1);
std::string getSmallAvatarTextureUrl(std::int64_t avatarId, std::int64_t sex = 1);
std::string getPkModeName(PkMode mode);

}

// kept<SettingsInfo>()
struct SettingsInfo {
    SettingsInfo();

    Value::List allSettings;  // every stored record, the latest first
    Value settings;           // the record in use
    std::set<std::string> forced;
    std::set<std::string> pushTags;  // as last registered with the phone
    std::set<SysServerSetting> sysServerSettings;

    // whether the setting is on
    bool getSettingsInfo(const std::string& id) const { return forced.contains(id) || settings[id].truth(); }
    void setSettingsInfo(const std::string& id, Value value) { settings.set(id, std::move(value)); }  // notifies nobody
    std::int64_t getNumber(const std::string& id) const { return settings[id].whole(); }
    void setNumber(const std::string& id, std::int64_t number) { Settings::setSettings(id, number); }
    bool getSysServerSettings(SysServerSetting id) const { return sysServerSettings.contains(id); }
    void setSysServerSettings(SysServerSetting id, bool on);
};

SCREEN(SettingsUI, std::string tab);
SCREEN(HookSettingsUI);
SCREEN(AvatarSettingsUI);
SCREEN(PkmodeSettingsUI);
SCREEN(PushSettingsUI);
SCREEN(FeedBackUI);
