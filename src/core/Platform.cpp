#include "core/Platform.h"

#include "core/Ground.h"
#include "platform/engine/Device.h"

static constexpr const char* pictureIndex = "ui/pictures.index";

Ground::Ground(const std::string& content, const std::string& userFolder, engine::Device* device,
               engine::Keyboard& keyboard)
    : files(userFolder), store(files.writablePath() + "store.json"), http(background), textures(files, device),
      frames(files, textures), fonts(files, textures, frames), animations(frames), renderer(device),
      textInput(input, keyboard), audio(files, device != nullptr) {
    files.addSearchPath(content);
    if (files.exists(pictureIndex)) frames.loadIndex(pictureIndex);
    if (device)
        device->setShaderSource([this](const std::string& path) { return files.exists(path) ? files.read(path) : ""; });
}

Ground::~Ground() { endFrame(); }

zr::FrameAnimationDataCache& animations() { return Ground::current().animations; }
engine::Audio& audio() { return Ground::current().audio; }
engine::Director& director() { return Ground::current().director; }
engine::Files& files() { return Ground::current().files; }
engine::Fonts& fonts() { return Ground::current().fonts; }
engine::Background& background() { return Ground::current().background; }
engine::Http& http() { return Ground::current().http; }
engine::Store& store() { return Ground::current().store; }
engine::Frames& frames() { return Ground::current().frames; }
engine::Input& input() { return Ground::current().input; }
engine::TextInput& textInput() { return Ground::current().textInput; }
engine::Textures& textures() { return Ground::current().textures; }
