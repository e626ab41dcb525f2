#pragma once
// Draws nodes in as few batches as their order allows. Without a device nothing is drawn, but tests can read the
// batches.

#include "platform/base/Errors.h"
#include "platform/engine/Node.h"
#include "platform/engine/Texture.h"

#include <array>
#include <optional>
#include <span>

namespace engine {

class Device;
struct DrawList;

// light: multiplies what is below by 1 + the picture's colour.
enum class Blend : std::uint8_t { normal, add, multiply, light };

// Effects that need no program and no batch of their own.
enum class Effect : std::uint8_t { none = 0, highlight = 1, gray = 2, red = 3, highlight2 = 4 };

// How a node's drawing differs from the usual.
struct Look {
    std::string program;  // shader/<program>.vsh and .fsh; empty: the usual one
    std::vector<std::pair<std::string, std::array<float, 4>>> values;  // the program's uniforms
    std::optional<Blend> blend;
    Effect effect = Effect::none;
    bool operator==(const Look&) const = default;
    bool usual() const { return program.empty() && !blend && effect == Effect::none; }
};

struct Vertex {
    Vec2 at;  // in the node's space
    Vec2 uv;  // 0 to 1, from the upper left
    Color color;
};

class Renderer {
public:
    explicit Renderer(Device* device = nullptr);
    ~Renderer();

    // Compiles a shader program early, so that its first frame isn't late.
    void prepareProgram(const std::string& name);

    void begin(Size view);  // in design units; the frame buffer is cleared
    void end();             // draws the frame

    // Draws a part of a texture on a rectangle of the node. Nothing is drawn while the texture loads.
    void picture(const Ref<Texture>&, const Paint&, const Rect& at, const Rect& uv);
    void triangles(const Ref<Texture>&, const Paint&, std::span<const Vertex>, std::span<const std::uint16_t> indices);
    void fill(const Paint&, const Rect& at, Color);

    // Only what is inside is drawn, until pop(). Calls can be nested.
    void pushClip(const Paint&, const Rect& inside);
    // Until pop(), draws only where the alpha of drawMask()'s picture is above the threshold.
    template <class F> void pushMask(F&& drawMask, float threshold) {
        std::size_t open = openMask();
        guarded("mask", drawMask);  // if it fails, the mask is what it has drawn so far
        closeMask(open, threshold);
    }
    void pop();

    void setOrder(float order);  // for what is drawn next: higher ones are in front, 0 is usual

    // Everything between these calls is drawn into the texture, which is empty at first. During a frame, anything drawn
    // after popTarget() can show the texture. Outside of a frame, popTarget() fills it at once.
    void pushTarget(const Ref<Texture>& target, Size view);
    void popTarget();

    struct Counts {
        int batches = 0, quads = 0;
    };
    Counts counts() const;          // of drawn()
    const DrawList& drawn() const;  // the last frame, or a target filled after it

private:
    std::size_t openMask();
    void closeMask(std::size_t open, float threshold);

    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace engine
