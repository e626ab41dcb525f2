/*
 * Compares a message's sender with the logged-in player, looks up whether voice messages show
 * their transcript, and switches automatic voice playing per channel.
 */
#include "modules/chat/ChatVo.h"

#include "modules/master/Master.h"
#include "modules/settings/Settings.h"
#include "protocol/PlayerProtocol.h"

bool ChatVo::isSelfSend() const { return sender.id == master().attributes().playerId; }

bool ChatVo::isVoiceTranslated() const { return isVoice() && Settings::isOn(SETTINGS_CHATVOICE_AUTO_TRANSLATE); }

void ChatSettingVo::setChannelSoundAutoPlay(ChannelType channel, bool on) {
    if (on) soundAutoPlayDic.insert(channel);
    else soundAutoPlayDic.erase(channel);
}
