/*
 * Opens the default capture device in SDL's queue mode, where samples pile up until take() fetches
 * them. SDL counts starts of the audio system, so each successful one here is paired with one
 * quit.
 */
#include "platform/phone/Microphone.h"

#include <SDL.h>

static constexpr int forCapture = 1;

// SDL's driver for machines without sound reports a device, too.
static bool hasCaptureDevice() {
    // A count of -1 means that SDL can't list the devices, which passes as present.
    return std::string_view(SDL_GetCurrentAudioDriver()) != "dummy" && SDL_GetNumAudioDevices(forCapture) != 0;
}

bool Microphone::isPresent() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    bool isThere = hasCaptureDevice();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return isThere;
}

Microphone::Microphone() : hasSoundSystem_(SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
    if (!hasSoundSystem_ || !hasCaptureDevice()) return;
    SDL_AudioSpec wanted{.freq = 16000, .format = AUDIO_S16LSB, .channels = 1, .samples = 512};
    // Zero allowed changes make SDL convert to the wanted format. The device opens paused.
    device_ = SDL_OpenAudioDevice(nullptr, forCapture, &wanted, nullptr, 0);
    if (device_) SDL_PauseAudioDevice(device_, 0);
}

Microphone::~Microphone() {
    if (device_) SDL_CloseAudioDevice(device_);
    if (hasSoundSystem_) SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

std::string Microphone::take() {
    if (!device_) return {};
    std::string samples(SDL_GetQueuedAudioSize(device_), '\0');
    // Trims to what was delivered; samples arriving in between wait for the next call.
    samples.resize(SDL_DequeueAudio(device_, samples.data(), Uint32(samples.size())));
    return samples;
}
