/*
 * Shows the player's picture, name, VIP mark and server, with the general switches and buttons for
 * the picture, the account and feedback. Switches come in two groups: those for sound and display
 * go to Settings on this device, those for guild, chat and friends go through SettingsLogic to the
 * server. build ties each box to its group, and onShow loads the values. The player's data is
 * drawn again when it changes, the boxes at each show.
 */
#include "modules/settings/ui/SystemSettingsUI.h"

#include "core/dialogs/TipsUI.h"
#include "core/utils/Common.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/Portrait.h"
#include "modules/sdk/Servers.h"
#include "modules/settings/Settings.h"
#include "modules/settings/SettingsLogic.h"

static constexpr float nextMoment = 0.01f;

// One line of a switch table: the child's name in the layout, its caption and the setting. The
// type of the id differs because local settings are keyed by text and the server's by number.
template <class Id> struct SystemSwitch {
    const char* box;
    int caption;
    Id id;
};
static constexpr SystemSwitch<const char*> localSwitches[] = {
    {"sound", 130733, SETTINGS_ID_MASK_SOUND},   {"music", 130738, SETTINGS_ID_MASK_MUSIC},
    {"titel", 130734, SETTINGS_ID_MASK_TITEL},   {"figure", 130739, SETTINGS_ID_MASK_FIGURE},
    {"effect", 130735, SETTINGS_ID_MASK_EFFECT},
};
static constexpr SystemSwitch<SysServerSetting> serverSwitches[] = {
    {"guild", 130740, SETTINGS_ID_MASK_GUILD},
    {"chat", 130736, SETTINGS_ID_MASK_PRIVATE_CHAT},
    {"friend", 130741, SETTINGS_ID_MASK_FRIEND},
};

CheckBox& SystemSettingsUI::box(const char* name) const { return *getChild<CheckBox>(name); }

void SystemSettingsUI::build() {
    constexpr int textAvatar = 35, textService = 130742, textSwitchAccount = 130743;
    for (const auto& each : localSwitches) {
        box(each.box).label()->setString(lang(each.caption));
        // The handler copies the id, since each ends with its turn of the loop.
        box(each.box).onChange = [id = each.id](bool on) { Settings::setSettings(id, on); };
    }
    for (const auto& each : serverSwitches) {
        box(each.box).label()->setString(lang(each.caption));
        // On means refused: with friend ticked, the server turns friendships away.
        box(each.box).onChange = [id = each.id](bool on) { SettingsLogic::chooseOnServer(id, on); };
    }
    btnAvatar->setString(lang(textAvatar));
    btnService->setString(lang(textService));
    btnSwitch->setString(lang(textSwitchAccount));
    btnAvatar->onClick = [] { uiManager().openUI(Screen::AvatarSettingsUI); };
    // The button stays visible, and a tap on it says that the function is closed.
    disable(*btnService, [] { refuse(texts::functionClosedForNow); });
    btnSwitch->onClick = [this] { switchAccount(); };
    btnFeedback->onClick = [] {
        if (Gate().entry(ENTRY_SETTING_FEEDBACK).checkOrSay()) Settings::openFeedBackUI();
    };
}

void SystemSettingsUI::onShow() {
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        // Other changes of the player's data come in too and are passed over, as nothing else from
        // this event is drawn here.
        if (update.changed(&PlayerData::avatar) || update.changed(&PlayerData::playerName)) showPlayer();
    });
    listen<Event::PlayerVipExpUpdate>(&SystemSettingsUI::showPlayer);
    showPlayer();
    // Set silently; otherwise opening the page would store the local values again and send the
    // server's switches back to it.
    for (const auto& each : localSwitches) box(each.box).setSelected(Settings::isOn(each.id), CheckBox::Tell::nobody);
    for (const auto& each : serverSwitches) {
        box(each.box).setSelected(kept<SettingsInfo>().getSysServerSettings(each.id), CheckBox::Tell::nobody);
    }
}

void SystemSettingsUI::showPlayer() {
    const PlayerData& player = master().attributes();
    showPicture(*picture, Settings::getAvatarTextureUrl(player.avatar, player.sex));
    vip->setVisible(player.vip > 0);
    name->setString(Common::stripServerName(player.playerName));
    server->setString(Servers::getServerName());
}

void SystemSettingsUI::switchAccount() {
    constexpr int textReallyLeave = 50167001;
    // The gate is asked before the question appears, so a closed entry never gets as far as the
    // dialog.
    if (!Gate().entry(ENTRY_SETTING_SWITCH).checkOrSay()) return;
    // The event goes out a moment after the confirmation, so the dialog's own call has returned
    // before the account is switched.
    showTips(scope(), {.text = lang(textReallyLeave),
                       .confirm = [this] { after(nextMoment, [] { eventBus().dispatch(Event::SwitchAccount{}); }); }});
}
