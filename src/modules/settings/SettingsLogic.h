#pragma once

#include "modules/settings/SettingsDefine.h"
#include "platform/base/Value.h"

struct SC_PLAYER_SETTING;

namespace SettingsLogic {

constexpr const char *DB_KEY_SETTINGS = "settings", *DB_KEY_PUSH_TAG = "pushTag";
constexpr std::size_t MAX_SAVE_ACCOUNT_NUM = 5;

const Value::Object& defaultSettings();
void load();
void updateSettings();  // loads the choices for this account and server; before the login, those of the last login
void save();

// The switches that the server keeps. A choice made during a disconnect is sent after it.
void chooseOnServer(SysServerSetting id, bool on);
void takeServerSettings(const SC_PLAYER_SETTING& packet);
void repeatChoices();

void updatePushTag();
std::string getWeekTxt(const std::vector<int>& days);  // weekdays as in ActivityRow::activity_type, in words
inline std::string getPushSettingsId(const std::string& tag) { return "push_" + tag; }

}
