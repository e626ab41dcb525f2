#pragma once
// Takes what the nodes draw and puts it into as few batches as their order allows. Works without a device as well:
// then the batches are built and can be looked at, and nothing is drawn.

#include "platform/base/Errors.h"
#include "platform/engine/Node.h"
#include "platform/engine/Texture.h"

#include <array>
#include <optional>
#include <span>

namespace engine {

class Device;
struct DrawList;

// light: what lies below is made brighter by the picture.
enum class Blend : std::uint8_t { normal, add, multiply, light };

// The looks that need no program of their own and cost no batch.
enum class Effect : std::uint8_t { none = 0, highlight = 1, gray = 2, red = 3, highlight2 = 4 };

// How a node differs from the usual.
struct Look {
    std::string program;  // shader/<program>.vsh and .fsh; empty: the usual one
    std::vector<std::pair<std::string, std::array<float, 4>>> values;  // the program's uniforms, for this node alone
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

    void prepareProgram(const std::string& name);  // ahead of its first use, which would hold a frame up

    void begin(Size view);  // in design units; the frame buffer is cleared
    void end();             // draws it all

    // A part of a texture on a rectangle of the node. Textures that aren't loaded draw nothing.
    void picture(const Ref<Texture>&, const Paint&, const Rect& at, const Rect& uv);
    void triangles(const Ref<Texture>&, const Paint&, std::span<const Vertex>, std::span<const std::uint16_t> indices);
    void fill(const Paint&, const Rect& at, Color);  // plain colour

    // Only what lies inside is drawn until pop(). They nest.
    void pushClip(const Paint&, const Rect& inside);
    // Inside is where the alpha of what drawMask() draws is above the threshold.
    template <class F> void pushMask(F&& drawMask, float threshold) {
        std::size_t open = openMask();
        guarded("mask", drawMask);  // one that fails hides all
        closeMask(open, threshold);
    }
    void pop();

    void setOrder(float order);  // of what is drawn next: higher ones lie in front, 0 is usual

    // Between these calls all is drawn into the texture, which starts out empty. Within a frame it is ready for
    // whatever is drawn after them; outside of one it is drawn at once.
    void pushTarget(const Ref<Texture>& target, Size view);
    void popTarget();

    struct Counts {
        int batches = 0, quads = 0;
    };
    Counts counts() const;          // of the last frame
    const DrawList& drawn() const;  // the last frame, until the next one begins

private:
    std::size_t openMask();
    void closeMask(std::size_t open, float threshold);

    struct Lists;
    std::unique_ptr<Lists> lists_;
};

}  // namespace engine
