#pragma once
// The phone's speech recogniser: it records what a player says and writes it down.

#include <cstdint>
#include <string>

namespace Event {
// A recording is finished, and still to be sent.
struct SpeechRecorded {
    std::string ogg;       // the file
    std::string text;      // what was understood, perhaps nothing
    std::string voiceId;   // its name on the voice server, without ".ogg"
    std::int64_t seconds;  // of speech
};
}

namespace SdkXunfei {
void init();
std::string ChatVoicePath();  // where voice clips are kept

bool hasRecordPermission();
void startSpeechRecognizer();
void stopSpeechRecognizer();  // ends in Event::SpeechRecorded, or in a message why not
void cancelSpeechRecognizer();
}
