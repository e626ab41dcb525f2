/*
 * Answers what a setting is at present and carries changes to the sound, the music, the frame rate
 * and the listeners. A forced setting reads as true and covers the stored value, which stays
 * untouched beneath. Both setSettings() and force() therefore note the visible value first, and
 * tellIfChanged() acts only if it differs afterwards. SettingsLogic does the loading and storing,
 * on the same kept<SettingsInfo>().
 */
#include "modules/settings/Settings.h"

#include "config/SettingsRow.h"
#include "core/Client.h"
#include "core/utils/Lang.h"
#include "modules/funcOpen/Gate.h"
#include "modules/settings/SettingsLogic.h"
#include "platform/engine/Director.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"

static constexpr int highFrameRate = 60, lowFrameRate = 45;
static constexpr int usualManAvatar = 1, usualWomanAvatar = 101;

SettingsInfo::SettingsInfo() : settings(SettingsLogic::defaultSettings()) {}

void SettingsInfo::setSysServerSettings(SysServerSetting id, bool on) {
    if (on) sysServerSettings.insert(id);
    else sysServerSettings.erase(id);
}

// ---- effects of a change

static void applySound() {
    if (Settings::isOn(SETTINGS_ID_MASK_SOUND)) audioEngineManager().pauseAllEffects();
    else audioEngineManager().resumeAllEffects();
}

static void applyMusic() {
    if (Settings::isOn(SETTINGS_ID_MASK_MUSIC)) audioEngineManager().pauseMusic();
    else audioEngineManager().resumeMusic();
}

static void updateFps() {
    config().FPS = Settings::isOn(SETTINGS_ID_MASK_FPS) ? highFrameRate : lowFrameRate;
    // The interval is in seconds: about 0.0167 at 60 frames and 0.0222 at 45.
    director().setAnimationInterval(1.0 / config().FPS);
}

static void tellIfChanged(const std::string& id, const Value& before) {
    Value now = Settings::getSettings(id);
    if (now == before) return;
    if (id == SETTINGS_ID_MASK_SOUND) applySound();
    if (id == SETTINGS_ID_MASK_MUSIC) applyMusic();
    eventBus().dispatch(Event::SettingsUpdate{id, now, before});
    // The prefix alone decides, so a new auto-fight option needs an id that starts with "hook" to
    // be noticed.
    if (id.starts_with("hook")) eventBus().dispatch(Event::OnHookSettingChange{});
    if (id == SETTINGS_ID_MASK_FPS) updateFps();
}

// ---- values

Value Settings::getSettings(const std::string& id) {
    const SettingsInfo& info = kept<SettingsInfo>();
    return info.forced.contains(id) ? Value(true) : info.settings[id];
}

void Settings::setSettings(const std::string& id, Value value, bool noSave) {
    require(!value.isNull(), "the setting " + id + " needs a value");
    SettingsInfo& info = kept<SettingsInfo>();
    // Compares with the stored value, not the visible one. While a setting is forced, a new choice
    // is thus still stored, but it reads as true before and after, so nobody is notified.
    if (info.settings[id] == value) return;
    Value before = getSettings(id);
    info.setSettingsInfo(id, std::move(value));
    if (!noSave) save();
    tellIfChanged(id, before);
}

// Isn't saved. If the player's own value is false, both forcing and releasing notify the
// listeners; if it is true, neither does.
void Settings::force(const std::string& id, bool forced) {
    Value before = getSettings(id);
    if (forced) kept<SettingsInfo>().forced.insert(id);
    else kept<SettingsInfo>().forced.erase(id);
    tellIfChanged(id, before);
}

void Settings::save() { SettingsLogic::save(); }

// load() comes first, because updateSettings() searches the list that it reads. The effects are
// applied without a comparison, as there is no earlier value to compare with.
void Settings::init() {
    SettingsLogic::load();
    SettingsLogic::updateSettings();
    applySound();
    applyMusic();
    updateFps();
}

void Settings::update() {
    SettingsLogic::updateSettings();
    save();
    applySound();
    applyMusic();
    SettingsLogic::updatePushTag();
}

// ---- screens

void Settings::openSettingUI() {
    if (Gate().entry(ENTRY_SETTING).checkOrSay()) uiManager().openUI(Screen::SettingsUI, "settings");
}

void Settings::openFeedBackUI() { uiManager().openUI(Screen::FeedBackUI); }

// ---- names and pictures

static std::string avatarFile(std::int64_t avatarId, std::int64_t sex) {
    // Id 0 gets the usual picture silently, while other ids without a row are also warned about.
    // Each sex but SEX_WOMAN gets the man's picture.
    const AvatarRow* row = conf::avatar().find(int(avatarId));
    if (!row && avatarId != 0) warnOnce("error!nofound avatarId=" + std::to_string(avatarId) + ", in avatar config");
    if (!row) row = &conf::avatar().at(sex == SEX_WOMAN ? usualWomanAvatar : usualManAvatar);
    return std::to_string(row->picture_id) + ".png";
}

std::string Settings::getAvatarTextureUrl(std::int64_t avatarId, std::int64_t sex) {
    return "ui/avatar/" + avatarFile(avatarId, sex);
}

std::string Settings::getSmallAvatarTextureUrl(std::int64_t avatarId, std::int64_t sex) {
    return "ui/portrait/" + avatarFile(avatarId, sex);
}

std::string Settings::getPkModeName(PkMode mode) {
    constexpr int textPeace = 701, textAll = 702, textUnion = 703, textGuild = 704, textEvil = 705;
    switch (mode) {
    case PK_MODE_PEACE: return lang(textPeace);
    case PK_MODE_ALL: return lang(textAll);
    case PK_MODE_GUILD: return lang(textGuild);
    case PK_MODE_EVIL: return lang(textEvil);
    case PK_MODE_UNION: return lang(textUnion);
    }
    // Reached only by a number that has no case above; the name is then empty.
    warnOnce("error!invalid pkMode=" + std::to_string(mode));
    return {};
}
