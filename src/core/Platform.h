#pragma once
// The client's access to the platform. A restart of the client makes all of these anew, but the window stays.

#include "platform/engine/Frames.h"

namespace engine {
class Audio;
class Background;
class Director;
class Files;
class Fonts;
class Http;
class Input;
class Store;
class TextInput;
}

namespace zr {
class FrameAnimationDataCache;
}

zr::FrameAnimationDataCache& animations();
engine::Audio& audio();
engine::Background& background();  // jobs on other threads; their callbacks run between frames
engine::Director& director();
engine::Files& files();
engine::Fonts& fonts();
engine::Frames& frames();
engine::Http& http();
engine::Input& input();
engine::Store& store();  // small values that are saved
engine::TextInput& textInput();
engine::Textures& textures();

class Timers& timers();
std::int64_t milliseconds();  // only for differences; from the client's clock, which tests can set
