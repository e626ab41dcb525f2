/*
 * Builds the platform objects of one running client and gives the rest of the code access to them.
 * Each function below asks for the current PlatformParts at every call, so it follows a restart,
 * while a reference that was stored would not.
 */
#include "core/Platform.h"

#include "core/PlatformParts.h"
#include "platform/engine/Device.h"

// Members are made in the order of their declaration in PlatformParts.h, whatever the order here.
// `device` may be null: then no shader reader is set, and audio is told that there is no device.
PlatformParts::PlatformParts(const std::string& content, const std::string& userFolder, engine::Device* device,
                             engine::Keyboard& keyboard)
    : content(content), files(userFolder), store(files.writablePath() + "store.json"), http(background),
      textures(files, device), frames(files, textures), fonts(files, textures, frames), animations(frames),
      renderer(device), textInput(input, keyboard), audio(files, device != nullptr) {
    files.addSearchPath(content);
    // The reader looks up `files` through this object at each call. A missing shader gives an
    // empty text instead of an error.
    if (device)
        device->setShaderReader([this](const std::string& path) { return files.exists(path) ? files.read(path) : ""; });
}

// Runs while all members still exist; they are destroyed only after this body.
PlatformParts::~PlatformParts() { endFrame(); }

zr::FrameAnimationDataCache& animations() { return PlatformParts::current().animations; }
engine::Audio& audio() { return PlatformParts::current().audio; }
engine::Director& director() { return PlatformParts::current().director; }
engine::Files& files() { return PlatformParts::current().files; }
engine::Fonts& fonts() { return PlatformParts::current().fonts; }
engine::Background& background() { return PlatformParts::current().background; }
engine::Http& http() { return PlatformParts::current().http; }
engine::Store& store() { return PlatformParts::current().store; }
engine::Frames& frames() { return PlatformParts::current().frames; }
engine::Input& input() { return PlatformParts::current().input; }
engine::TextInput& textInput() { return PlatformParts::current().textInput; }
engine::Textures& textures() { return PlatformParts::current().textures; }
