#pragma once
// The switches that the server keeps for the player, because it acts on them: moduleInfo<SettingsInfo>()

#include <set>

enum SysServerSetting : int {                           // numbered as in packets
    SETTINGS_ID_MASK_GUILD = 1, SETTINGS_ID_MASK_PRIVATE_CHAT, SETTINGS_ID_MASK_FRIEND,
};

class SettingsInfo {
public:
    void reset() {}                                     // a new connection changes nothing; the server tells what has
    bool getSysServerSettings(SysServerSetting id) const { return on_.contains(id); }
    void setSysServerSettings(SysServerSetting id, bool on) { on ? void(on_.insert(id)) : void(on_.erase(id)); }

private:
    std::set<SysServerSetting> on_;
};
