#pragma once
// The player's switches, those of his device and those that the server acts on: moduleInfo<SettingsInfo>()

#include "platform/base/Call.h"

#include <map>
#include <string>

enum SysServerSetting : int {  // numbered as in packets
    SETTINGS_ID_MASK_GUILD = 1,
    SETTINGS_ID_MASK_PRIVATE_CHAT,
    SETTINGS_ID_MASK_FRIEND,
};
constexpr SysServerSetting SynServerSettingData[] = {SETTINGS_ID_MASK_GUILD, SETTINGS_ID_MASK_PRIVATE_CHAT,
                                                     SETTINGS_ID_MASK_FRIEND};

constexpr const char* SETTINGS_ID_HOOK_HOME = "hookHome";      // who falls comes back at home, without a question
constexpr const char* SETTINGS_ID_MASK_EFFECT = "maskEffect";  // the skills of all others show no effects
constexpr const char* SETTINGS_EXAM_NOTICE = "examNotice";     // when the quiz's opening was last told

class SettingsInfo {
public:
    void reset() {}       // a new connection changes nothing; the server tells what has
    Call<void()> update;  // to those of this account and server, once they are stored
    bool getSettingsInfo(const std::string& id) const { return own_.contains(id) && own_.at(id); }
    void setSettingsInfo(const std::string& id, bool on) { own_[id] = on; }
    std::int64_t getNumber(const std::string& id) const { return numbers_.contains(id) ? numbers_.at(id) : 0; }
    void setNumber(const std::string& id, std::int64_t number) { numbers_[id] = number; }
    bool getSysServerSettings(SysServerSetting id) const { return servers_.contains(id) && servers_.at(id); }
    void setSysServerSettings(SysServerSetting id, bool on) { servers_[id] = on; }

private:
    std::map<std::string, bool> own_;
    std::map<std::string, std::int64_t> numbers_;
    std::map<SysServerSetting, bool> servers_;
};
