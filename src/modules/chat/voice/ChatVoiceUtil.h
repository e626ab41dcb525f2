#pragma once
// Voice messages. While a talk control is held the phone records; then the clip goes to the voice server, and its id to
// the chat. Who taps the message fetches the clip by that id. Music and effects are silent during both.

#include "core/base/Touch.h"
#include "modules/chat/ChatDefine.h"
#include "platform/base/Call.h"

namespace Event {
struct SpeechRecorded;
}

namespace ChatVoiceUtil {

// ---- recording (Recording.cpp)
void uiTouchHandler(ChannelType channel, PlayerId target, const TouchRecord& touch);  // of a talk control
Vec2 pressedAt();
void sendMsg();        // the finger was lifted
void cancelSendMsg();  // after it had slid away
void startUploadChatVoiceFile(const Event::SpeechRecorded& clip);

// ---- playing (Playback.cpp)
// `onDone` is told once, however it ends. The clip that is playing is stopped instead.
void playChatVoice(const std::string& voiceId, double seconds, Call<void()> onDone);
void stopCurPlayingVoice();
void initVoiceFileDic();  // empties the folder of clips

enum class VolumeType { Recording = 1, Playing, Original };
void setVoiceVolume(VolumeType state);

}
