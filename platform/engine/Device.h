#pragma once
// Draws with OpenGL ES 2, in the current context.

#include "platform/engine/Image.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {

struct DrawList;

class Device {
public:
    // Returns the text of a shader file, by its path in the content package; "" if there is none.
    using ReadShader = std::function<std::string(const std::string& path)>;

    Device();
    ~Device();

    void setShaderReader(ReadShader);  // forgets the programs read so far

    // Compiles a program, so that its first use delays no frame.
    void prepareProgram(const std::string& name);

    unsigned makeTexture(const Pixels&);  // no bytes: an empty texture, to draw into
    void updateTexture(unsigned handle, int x, int y, const Pixels& part);
    void updateRows(unsigned handle, const Pixels& whole, int first, int count);
    void dropTexture(unsigned handle);

    // The view's size on the screen, and its distance from the lower left corner, in pixels. The rest is black.
    void setViewport(int width, int height, int left = 0, int bottom = 0);
    int maxTextureSide() const;  // in pixels
    int slots() const;           // how many textures a batch may use on this device
    bool hasOwnMemory() const;   // a graphics card; without one, textures use this process's memory
    std::string driver() const;  // name and version, for the log
    void draw(const DrawList&);
    Pixels readScreen();
    Pixels readTexture(unsigned handle, int width, int height);

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace engine
