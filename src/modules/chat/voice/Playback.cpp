/*
 * Plays one voice message at a time, from the folder of recordings or, if it isn't there, from the
 * voice server. playChatVoice first stops the message before it, then loads the clip and starts a
 * timer. The timer, a failure, a second tap or another message all end in stopCurPlayingVoice,
 * which restores the sound and calls onDone.
 */
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/chat/voice/ChatVoiceUtil.h"
#include "modules/sdk/SdkXunfei.h"
#include "modules/settings/Settings.h"
#include "platform/engine/Audio.h"
#include "platform/engine/Files.h"
#include "platform/engine/Http.h"
#include "platform/zr/Ogg.h"

static constexpr int textClipMissing = 86616;
// 2 MiB, for downloads and for stored files.
static constexpr std::uint64_t largestClip = 2 << 20;
static constexpr double fetchSeconds = 10;

// The only voice message that is being downloaded or played.
struct Playback {
    // Empty while nothing is downloaded or played; stopCurPlayingVoice then does nothing.
    std::optional<std::string> voiceId;
    Call<void()> onDone;
    int sound = 0;
    // Holds the download and the timer, so that ending it keeps either from acting on a later
    // message.
    Scope running;
};

void ChatVoiceUtil::setVoiceVolume(VolumeType state) {
    if (state != VolumeType::Original) {
        audioEngineManager().pauseMusic();
        audioEngineManager().pauseAllEffects();
        return;
    }
    // Sounds that the player has muted in the settings stay off.
    if (!Settings::isOn(SETTINGS_ID_MASK_SOUND)) audioEngineManager().resumeAllEffects();
    if (!Settings::isOn(SETTINGS_ID_MASK_MUSIC)) audioEngineManager().resumeMusic();
}

void ChatVoiceUtil::initVoiceFileDic() {
    engine::removeAll(SdkXunfei::ChatVoicePath());
    engine::makeFolder(SdkXunfei::ChatVoicePath());
}

// The id comes from another player, and becomes part of a path and a URL.
static bool isValidVoiceId(std::string_view id) {
    // Without dots and slashes an id can't lead out of the folder. The check for c < 128 keeps the
    // result independent of the locale.
    auto isAllowed = [](unsigned char c) { return (c < 128 && std::isalnum(c)) || c == '-' || c == '_'; };
    return !id.empty() && id.size() <= 64 && std::ranges::all_of(id, isAllowed);
}

static std::string getChatVoiceFileUrl(const std::string& voiceId) {  // a local path
    return SdkXunfei::ChatVoicePath() + "/" + voiceId + ".ogg";
}

void ChatVoiceUtil::stopCurPlayingVoice() {
    Playback& playback = kept<Playback>();
    if (!playback.voiceId) return;
    playback.voiceId.reset();
    playback.running.end();
    audio().stopEffect(std::exchange(playback.sound, 0));
    audio().setEffectsVolume(audioEngineManager().getEffectsVolume());
    setVoiceVolume(VolumeType::Original);
    // Comes last and is taken out first, because the callback may start the next message, which
    // fills the same Playback again.
    std::exchange(playback.onDone, {})();
}

static void giveUpClip() {
    refuse(textClipMissing);
    ChatVoiceUtil::stopCurPlayingVoice();
}

// Uses audio() directly, because the sound manager refuses all effects while a message is played.
static void doPlayVoice(const std::string& path, double seconds) {
    Playback& playback = kept<Playback>();
    audio().setEffectsVolume(1);
    playback.sound = audio().playEffect(path, Loop::no);
    timers().after(playback.running, seconds, ChatVoiceUtil::stopCurPlayingVoice);
}

static void downloadChatVoiceFile(const std::string& voiceId, double seconds) {
    engine::HttpRequest request{.url = config().ChatVoiceServer + "/warehouse/" + voiceId + ".ogg",
                                .timeout = fetchSeconds,
                                .limit = largestClip};
    kept<Playback>().running.add(http().send(request, [=](const engine::HttpReply& reply) {
        // Checked before saving, so that an error page or half a clip isn't stored as a recording.
        if (!reply.ok() || !zr::isWholeOgg(reply.body)) return giveUpClip();
        try {
            engine::writeFile(getChatVoiceFileUrl(voiceId), reply.body);
        } catch (const Error&) {
            return giveUpClip();
        }
        doPlayVoice(getChatVoiceFileUrl(voiceId), seconds);
    }));
}

static bool isStored(const std::string& path) try {
    // A damaged or unreadable file counts as missing and is downloaded again.
    return zr::isWholeOgg(engine::readFile(path, largestClip));
} catch (const Error&) {
    return false;
}

void ChatVoiceUtil::playChatVoice(const std::string& voiceId, double seconds, Call<void()> onDone) {
    Playback& playback = kept<Playback>();
    // Must be compared before the stop, which clears the id.
    bool isSecondTap = playback.voiceId == voiceId;
    stopCurPlayingVoice();
    // The stop has called the first tap's onDone; this one belongs to the second tap.
    if (isSecondTap) return onDone();
    playback.voiceId = voiceId;
    playback.onDone = std::move(onDone);
    // The id and onDone are already stored here, because giveUpClip reaches onDone through
    // stopCurPlayingVoice, which needs both.
    if (!isValidVoiceId(voiceId)) return giveUpClip();
    setVoiceVolume(VolumeType::Playing);
    if (isStored(getChatVoiceFileUrl(voiceId))) doPlayVoice(getChatVoiceFileUrl(voiceId), seconds);
    else downloadChatVoiceFile(voiceId, seconds);
}
