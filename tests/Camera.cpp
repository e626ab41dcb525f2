/*
 * Draws the client in an offscreen window and returns the picture or saves it as PNG.
 */
#include "tests/Camera.h"

#include "core/Client.h"
#include "platform/engine/Files.h"

#include <cstdlib>

Camera::Camera(int width, int height) {
    // SDL reads these variables when it starts video and audio, so they are set before the window
    // exists.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    window_ = std::make_unique<engine::Window>("test", width, height);
}

Camera::Photo Camera::take() {
    for (int i = 0; i < 2; ++i) {  // twice, because drawing requests more pictures
        textures().finish();
        client().frame(0);
        client().draw();
    }
    return {window_->picture()};
}

void Camera::save(const std::string& file) { engine::writeFile(file, engine::writePng(take())); }

Color Camera::Photo::at(Vec2 pixel) const {
    // Rows are stored from the top: with a height of 720, y = 0 is row 719.
    std::size_t first = std::size_t((height - 1 - int(pixel.y)) * width + int(pixel.x)) * 4;
    return {bytes.at(first), bytes.at(first + 1), bytes.at(first + 2)};
}
