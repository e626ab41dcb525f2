#pragma once
// A client that is created while a camera exists draws on an invisible screen.

#include "core/Current.h"
#include "platform/engine/Window.h"

class Camera : public Current<Camera> {
public:
    explicit Camera(int width = 1280, int height = 720);
    static engine::Window* window() { return exists() ? current().window_.get() : nullptr; }

    struct Photo : engine::Pixels {
        Color at(Vec2 pixel) const;  // `pixel` is counted from the lower left, as for nodes
    };
    Photo take();  // waits for all pictures that are still loading
    void save(const std::string& file);

private:
    std::unique_ptr<engine::Window> window_;
};
