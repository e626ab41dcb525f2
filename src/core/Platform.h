#pragma once
// What the client stands on: files, pictures, fonts, sound, the scene's clockwork and the fingers. One for each client;
// the window is older, and outlives a restart.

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
engine::Background& background();  // work on other threads, whose ends are told between frames
engine::Director& director();
engine::Files& files();
engine::Fonts& fonts();
engine::Frames& frames();
engine::Http& http();
engine::Input& input();
engine::Store& store();  // small things that are there next time
engine::TextInput& textInput();
engine::Textures& textures();

class Timers& timers();       // the stage's, which pass with the frames
std::int64_t milliseconds();  // for differences; the client's clock, which tests turn
