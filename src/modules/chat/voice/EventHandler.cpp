/*
 * Connects voice messages to the rest of the client: the guild's talk button, the window and the
 * events that begin or end recordings and playback.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "modules/chat/ChatInterface.h"
#include "modules/chat/voice/AutoPlay.h"
#include "modules/chat/voice/ChatVoiceUI.h"
#include "modules/chat/voice/ChatVoiceUtil.h"
#include "modules/guild/Guild.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkXunfei.h"

void ChatInterface::guildVoiceTouch(const TouchRecord& touch) {
    constexpr int textNeedsGuild = 50115035;
    if (GuildInterface::getHasGuild()) ChatVoiceUtil::uiTouchHandler(ChannelType::GUILD, PlayerId::None, touch);
    else if (touch.etype == TouchPhase::began) refuse(textNeedsGuild);
}

// Deletes old recordings, but not after a reconnect: the player may be recording.
static void forgetClips(const Event::EnterGameStart& start) {
    if (!start.isRelogin) ChatVoiceUtil::initVoiceFileDic();
}

static void cancelRecording(const Event::EnterBackground&) { ChatVoiceUtil::cancelSendMsg(); }

static void endAllVoice(const Event::BackLogin&) {
    // The order matters. Cancelling a recording lets AutoPlay resume, so the pause comes after it.
    // Stopping a clip makes AutoPlay start the next one, so the pause comes before that.
    ChatVoiceUtil::cancelSendMsg();
    kept<AutoPlay>().pauseAllAutoPlay();
    ChatVoiceUtil::stopCurPlayingVoice();
}

static const Feature chatVoice("chatVoice", [](Client& client) {
    client.hear(ChatVoiceUtil::startUploadChatVoiceFile);
    client.hear(forgetClips);
    client.hear(cancelRecording);
    client.hear(endAllVoice);
    client.uiManager.add<ChatVoiceUI>(
        Screen::ChatVoiceUI, {.foreground = Foreground::world, .layout = "chat/ChatVoiceUISkin", .isPlayAudio = false});
});
