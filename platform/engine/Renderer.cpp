#include "platform/engine/Renderer.h"

namespace engine {

struct Renderer::Lists {
    float order = 0;
};

Renderer::Renderer(Device*) : lists_(std::make_unique<Lists>()) {}
Renderer::~Renderer() = default;

void Renderer::setOrder(float order) { lists_->order = order; }

} // namespace engine
