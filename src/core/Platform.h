#pragma once
// What the client stands on: files, pictures, fonts, sound, the scene's clockwork and the fingers. One for each client;
// the window is older, and outlives a restart.

#include "platform/engine/Frames.h"

namespace engine {
class Audio;
class Director;
class Files;
class Fonts;
class Input;
class Renderer;
class TextInput;
}

engine::Audio& audio();
engine::Director& director();
engine::Files& files();
engine::Fonts& fonts();
engine::Frames& frames();
engine::Input& input();
engine::TextInput& textInput();
engine::Textures& textures();

class Timers& timers();                 // the stage's, which pass with the frames
std::int64_t milliseconds();            // for differences; the client's clock, which tests turn
