#include "core/Client.h"
#include "core/dialogs/Offline.h"
#include "core/ui/Helpers.h"
#include "modules/chat/ChatInfo.h"
#include "modules/chat/ChatInterface.h"
#include "modules/chat/voice/AutoPlay.h"
#include "modules/chat/voice/ChatVoiceUtil.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkXunfei.h"
#include "modules/sdk/WebLogic.h"

static constexpr int textTooShort = 86614, textTooLong = 86615, textUploadFailed = 86617, textNoMicrophone = 86618;
static constexpr double MIN_RECORD_TIME = 1.2;

// A recording. Its receiver is fixed when the finger touches the button.
struct Take {
    ChannelType channel{};
    PlayerId target{};
    Vec2 pressedAt;
    std::int64_t startClickTime = 0;  // whole seconds
    int seconds = 0;
    PlayerId speaker = master().attributes().playerId;
};

struct Recorder {
    std::optional<Take> running;
    std::optional<Take> finished;  // a recording that the phone hasn't returned yet
    Scope limitTimer;
};

Vec2 ChatVoiceUtil::pressedAt() { return kept<Recorder>().running.value_or(Take()).pressedAt; }

// Turns the sound on again and closes the overlay. None: there was no recording.
static std::optional<Take> endTake() {
    Recorder& recorder = kept<Recorder>();
    std::optional<Take> take = std::exchange(recorder.running, {});
    if (!take) return {};
    recorder.limitTimer.end();
    uiManager().closeSilently(Screen::ChatVoiceUI);
    kept<AutoPlay>().resumeAllAutoPlay();
    ChatVoiceUtil::setVoiceVolume(ChatVoiceUtil::VolumeType::Original);
    return take;
}

static void discard(const Take& take) {
    SdkXunfei::cancelSpeechRecognizer();
    kept<ChatInfo>().undoSendMsgCD(take.channel);
}

void ChatVoiceUtil::cancelSendMsg() {
    if (std::optional<Take> take = endTake()) discard(*take);
}

void ChatVoiceUtil::sendMsg() {
    std::optional<Take> take = endTake();
    if (!take) return;
    std::int64_t length = std::int64_t(gameClock().seconds()) - take->startClickTime;
    if (double(length) < MIN_RECORD_TIME) {
        refuse(lang(textTooShort), Color::RED);
        return discard(*take);
    }
    take->seconds = int(std::min<std::int64_t>(length, MAX_RECORD_TIME));
    kept<Recorder>().finished = take;
    SdkXunfei::stopSpeechRecognizer();
    kept<ChatInfo>().beginSendMsgCD(take->channel);  // restarts a cooldown that ended during the recording
}

static void startChatVoice(const Take& take) {
    // must come before the current message is stopped, or the next one would start
    kept<AutoPlay>().pauseAllAutoPlay();
    ChatVoiceUtil::stopCurPlayingVoice();
    kept<AutoPlay>().pauseAllAutoPlay();  // again: the end of a tapped message resumes AutoPlay
    ChatVoiceUtil::setVoiceVolume(ChatVoiceUtil::VolumeType::Recording);
    Recorder& recorder = kept<Recorder>();
    recorder.running = take;
    SdkXunfei::startSpeechRecognizer();
    uiManager().openUI(Screen::ChatVoiceUI);
    timers().after(recorder.limitTimer, MAX_RECORD_TIME, [] {
        say(textTooLong);
        ChatVoiceUtil::sendMsg();
    });
}

void ChatVoiceUtil::uiTouchHandler(ChannelType channel, PlayerId target, const TouchRecord& touch) {
    if (touch.etype != TouchPhase::began || kept<Recorder>().running || sayIfOffline()) return;
    ChatInfo& info = kept<ChatInfo>();
    if (!info.mayTalkToOrSay(channel, target) || !info.beginSendMsgCDOrSay(channel)) return;
    if (SdkXunfei::hasRecordPermission())
        return startChatVoice({channel, target, touch.p, std::int64_t(gameClock().seconds())});
    refuse(lang(textNoMicrophone), Color::RED);
    info.undoSendMsgCD(channel);
}

void ChatVoiceUtil::startUploadChatVoiceFile(const Event::SpeechRecorded& clip) {
    std::optional<Take> take = std::exchange(kept<Recorder>().finished, {});
    if (!take) return;
    ChatWords words{clip.text, ChatWords::voice, take->seconds, clip.voiceId};
    webLogic().uploadVoice(clip.ogg, clip.voiceId + ".ogg", [take = *take, words](bool hasArrived) {
        // meanwhile the connection may have been lost, or another character has entered the game
        bool canBeSent = hasArrived && network().isEnterGame && take.speaker == master().attributes().playerId;
        if (canBeSent) kept<ChatInfo>().setChatMsg(take.channel, words, take.target);
        else refuse(textUploadFailed);
    });
}
