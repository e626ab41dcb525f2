#pragma once
// The phone's speech recogniser: it records the player's speech and converts it to text.

#include <cstdint>
#include <string>

namespace Event {
struct SpeechRecorded {
    std::string ogg;      // the file
    std::string text;     // may be empty
    std::string voiceId;  // the file's name on the voice server, without ".ogg"
    std::int64_t seconds;
};
}

namespace SdkXunfei {
void init();
std::string ChatVoicePath();

bool hasRecordPermission();
void startSpeechRecognizer();
void stopSpeechRecognizer();  // ends in Event::SpeechRecorded, or in an error message
void cancelSpeechRecognizer();
}
