#pragma once
// Records a desktop's microphone: one channel of 16-bit samples, low byte first, at 16 kHz.

#include <string>

class Microphone {
public:
    static bool isPresent();

    Microphone();  // starts to record, if a microphone can be opened
    ~Microphone();
    Microphone(const Microphone&) = delete;

    std::string take();  // what was recorded since the last call

private:
    bool hasSoundSystem_ = false;
    unsigned device_ = 0;
};
