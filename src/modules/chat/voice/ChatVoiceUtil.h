#pragma once
// Voice messages. While a talk button is held, the phone records. The recording goes to the voice server, and its id to
// the chat, where a tap downloads it. Music and effects are silent while a message is recorded or played.

#include "core/base/Touch.h"
#include "modules/chat/ChatDefine.h"
#include "platform/base/Call.h"

namespace Event {
struct SpeechRecorded;
}

namespace ChatVoiceUtil {

// ---- recording (Recording.cpp)
void uiTouchHandler(ChannelType channel, PlayerId target, const TouchRecord& touch);  // for a talk button
Vec2 pressedAt();
void sendMsg();        // ends the recording, and sends it
void cancelSendMsg();  // ends the recording
void startUploadChatVoiceFile(const Event::SpeechRecorded& clip);

// ---- playing (Playback.cpp)
// `onDone` is called once, also after a failure. If this message is playing already, it is stopped.
void playChatVoice(const std::string& voiceId, double seconds, Call<void()> onDone);
void stopCurPlayingVoice();
void initVoiceFileDic();  // empties the folder of recordings

enum class VolumeType { Recording = 1, Playing, Original };
void setVoiceVolume(VolumeType state);  // pauses other sounds; Original: resumes them

}
