/*
 * Draws a DrawList with OpenGL ES 2 and manages the textures that it uses. draw() uploads the
 * vertices and indices once, then pass() opens the screen or a texture for a layer, and batch()
 * sets the mask, scissor, textures, program and blending before its draw call. A mask is itself a
 * layer, which useMask() draws into the stencil through the same batch(). State remembers what is
 * bound, so that repeated settings can be skipped; code that changes OpenGL's state must keep that
 * record true.
 */
#include "platform/engine/Device.h"

#include "platform/base/Errors.h"
#include "platform/engine/DrawList.h"
#include "platform/engine/Programs.h"

#include <chrono>
#include <cmath>
#include <cstddef>
#include <numbers>

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

namespace engine {

struct Device::State {
    struct Target {
        unsigned framebuffer = 0, stencil = 0;
    };

    Programs programs{[](const std::string&) { return std::string(); }};
    std::map<unsigned, Target> targets;  // by texture
    unsigned vertices = 0, indices = 0;
    unsigned placeholder = 0;
    int slots = Batch::slots;
    int maxTextureSide = 2048;
    bool hasCard = true;
    std::array<unsigned, Batch::slots> bound{};
    int width = 0, height = 0, left = 0, bottom = 0;
    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();

    // The state of the current draw():
    const DrawList* list = nullptr;
    const Program* program = nullptr;
    std::uint32_t baseVertex = 0;
    int mask = -1;  // in the stencil
    bool flipped = false;
    int pixelsX = 0, pixelsY = 0, fromX = 0, fromY = 0;

    void bind(int unit, unsigned handle) {
        // If nothing changes, this returns without choosing the unit, so callers that go on to
        // change the texture must call glActiveTexture() themselves.
        if (std::exchange(bound[std::size_t(unit)], handle) == handle) return;
        glActiveTexture(GL_TEXTURE0 + unsigned(unit));
        glBindTexture(GL_TEXTURE_2D, handle);
    }

    void openTarget(const Texture* texture);
    void pass(const Layer&);
    void layer(const Layer&, const Mask* mask);
    void batch(const Layer&, const Batch&, const Mask* mask);
    void useMask(int index);
    void useProgram(const Layer&, const Batch&, const Mask* mask);
    void setBaseVertex(std::uint32_t first);
};

// A frame with a cross, which nobody takes for a real picture.
static Pixels placeholderPixels() {
    Pixels pixels{placeholderSize, placeholderSize, 4, {}};
    for (int y = 0; y < placeholderSize; ++y) {
        for (int x = 0; x < placeholderSize; ++x) {
            // Distances in pixels to the nearest edge and to the nearest diagonal. Pixel (20, 21)
            // is at most 1 away from a diagonal, so it is part of the cross if all edges are more
            // than 18 away.
            int border = std::min({x, y, placeholderSize - 1 - x, placeholderSize - 1 - y});
            int cross = std::min(std::abs(x - y), std::abs(x + y - placeholderSize + 1));
            bool line = border < 2 || (cross < 2 && border > 18);
            std::array<std::uint8_t, 4> color =
                line ? std::array<std::uint8_t, 4>{150, 130, 110, 200} : std::array<std::uint8_t, 4>{38, 36, 44, 130};
            pixels.bytes.insert(pixels.bytes.end(), color.begin(), color.end());
        }
    }
    return pixels;
}

static std::string glText(unsigned name) {
    const auto* text = reinterpret_cast<const char*>(glGetString(name));
    return text ? text : "";
}

// Without a graphics card, each pixel reads all textures of its batch. So more batches with one texture each are three
// times faster.
static bool isSoftware() {
    std::string renderer = glText(GL_RENDERER);
    for (const char* known : {"llvmpipe", "softpipe", "SwiftShader"})
        if (renderer.find(known) != renderer.npos) return true;
    return false;
}

Device::Device() : state_(std::make_unique<State>()) {
    if (isSoftware()) {
        state_->slots = 1;
        state_->hasCard = false;
    }
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &state_->maxTextureSide);
    glGenBuffers(1, &state_->vertices);
    glGenBuffers(1, &state_->indices);
    state_->placeholder = makeTexture(placeholderPixels());
}

Device::~Device() {
    while (!state_->targets.empty()) dropTexture(state_->targets.begin()->first);
    dropTexture(state_->placeholder);
    glDeleteBuffers(1, &state_->vertices);
    glDeleteBuffers(1, &state_->indices);
}

std::string Device::driver() const { return glText(GL_RENDERER) + ", " + glText(GL_VERSION); }

void Device::setShaderReader(ReadShader read) { state_->programs = Programs(std::move(read)); }

void Device::prepareProgram(const std::string& name) { state_->programs.named(name); }

// ---- textures

unsigned Device::makeTexture(const Pixels& pixels) {
    unsigned handle = 0;
    glGenTextures(1, &handle);
    state_->bind(0, handle);
    glActiveTexture(GL_TEXTURE0);
    // The default filter needs mipmaps, which aren't made here; without them the texture would be
    // incomplete and read as black. Clamping is what OpenGL ES 2 requires for sides that aren't
    // powers of two.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Rows follow each other without padding. By default, OpenGL expects them to start at
    // multiples of 4 bytes: 3 pixels of 2 channels are 6 bytes, and it would step 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    unsigned format = pixels.channels == 2 ? GL_LUMINANCE_ALPHA : GL_RGBA;
    glTexImage2D(GL_TEXTURE_2D, 0, int(format), pixels.width, pixels.height, 0, format, GL_UNSIGNED_BYTE,
                 pixels.bytes.empty() ? nullptr : pixels.bytes.data());
    return handle;
}

static void update(int x, int y, int width, int height, int channels, const std::uint8_t* bytes) {
    glActiveTexture(GL_TEXTURE0);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, channels == 2 ? GL_LUMINANCE_ALPHA : GL_RGBA,
                    GL_UNSIGNED_BYTE, bytes);
}

void Device::updateTexture(unsigned handle, int x, int y, const Pixels& part) {
    state_->bind(0, handle);
    update(x, y, part.width, part.height, part.channels, part.bytes.data());
}

void Device::updateRows(unsigned handle, const Pixels& whole, int first, int count) {
    state_->bind(0, handle);
    std::size_t before = std::size_t(first) * std::size_t(whole.width) * std::size_t(whole.channels);
    update(0, first, whole.width, count, whole.channels, whole.bytes.data() + before);
}

void Device::dropTexture(unsigned handle) {
    // OpenGL unbinds a deleted texture and can give its number to a new one. With the old number
    // still noted, bind() would take the new texture for bound.
    for (unsigned& bound : state_->bound)
        if (bound == handle) bound = 0;
    if (auto target = state_->targets.extract(handle)) {
        glDeleteFramebuffers(1, &target.mapped().framebuffer);
        glDeleteRenderbuffers(1, &target.mapped().stencil);
    }
    glDeleteTextures(1, &handle);
}

void Device::State::openTarget(const Texture* texture) {
    if (!texture) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        return;
    }
    Target& target = targets[texture->handle()];
    // A new entry has framebuffer 0, so it goes on and gets its buffers below, in the size that
    // the texture has now.
    if (target.framebuffer) {
        glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
        return;
    }
    glGenFramebuffers(1, &target.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture->handle(), 0);
    glGenRenderbuffers(1, &target.stencil);
    glBindRenderbuffer(GL_RENDERBUFFER, target.stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8_OES, texture->width(), texture->height());
    // One buffer holds both depth and stencil. OpenGL ES 2 has no joint attachment point for them,
    // so it is attached twice.
    for (unsigned part : {GL_DEPTH_ATTACHMENT, GL_STENCIL_ATTACHMENT}) {
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, part, GL_RENDERBUFFER, target.stencil);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        warnOnce("this device can't draw into textures");
    }
}

// ---- drawing

void Device::setViewport(int width, int height, int left, int bottom) {
    state_->left = left;
    state_->bottom = bottom;
    state_->width = width;
    state_->height = height;
}

int Device::maxTextureSide() const { return state_->maxTextureSide; }

int Device::slots() const { return state_->slots; }

bool Device::hasOwnMemory() const { return state_->hasCard; }

void Device::draw(const DrawList& list) {
    State& state = *state_;
    state.list = &list;
    auto send = [](unsigned kind, unsigned buffer, const auto& items) {
        glBindBuffer(kind, buffer);
        glBufferData(kind, GLsizeiptr(items.size() * sizeof items[0]), items.data(), GL_STREAM_DRAW);
    };
    send(GL_ARRAY_BUFFER, state.vertices, list.vertices);
    send(GL_ELEMENT_ARRAY_BUFFER, state.indices, list.indices);
    for (unsigned i = 0; i <= Program::slot; ++i) glEnableVertexAttribArray(i);
    glEnable(GL_BLEND);
    // Must follow the upload: glVertexAttribPointer() notes the vertex buffer that is bound when
    // it is called.
    state.setBaseVertex(0);
    for (int pass : list.passes) state.pass(list.layers[std::size_t(pass)]);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    state.list = nullptr;
}

// Indices have 16 bits and reach 65536 vertices. OpenGL ES 2 can't add a base to them, so the
// start of the attributes is moved instead: with `first` at 65536, index 0 means vertex 65536.
void Device::State::setBaseVertex(std::uint32_t first) {
    baseVertex = first;
    auto point = [&](unsigned attribute, int count, unsigned type, bool part, std::size_t offset) {
        auto* place = reinterpret_cast<void*>(first * sizeof(DrawVertex) + offset);
        glVertexAttribPointer(attribute, count, type, part, sizeof(DrawVertex), place);
    };
    point(Program::at, 2, GL_FLOAT, false, offsetof(DrawVertex, at));
    point(Program::uv, 2, GL_FLOAT, false, offsetof(DrawVertex, uv));
    // Colors are scaled from 0..255 to 0..1. The slot below isn't: 3 must arrive as 3.
    point(Program::color, 4, GL_UNSIGNED_BYTE, true, offsetof(DrawVertex, color));
    point(Program::tone, 3, GL_UNSIGNED_BYTE, true, offsetof(DrawVertex, gray));
    point(Program::slot, 1, GL_UNSIGNED_BYTE, false, offsetof(DrawVertex, slot));
}

void Device::State::pass(const Layer& to) {
    openTarget(to.target);
    flipped = to.target;  // a texture's first row is its upper one
    pixelsX = to.target ? to.target->width() : width;
    pixelsY = to.target ? to.target->height() : height;
    fromX = to.target ? 0 : left;
    fromY = to.target ? 0 : bottom;
    // Forgetting the program makes useProgram() set u_view anew, as this layer's view can differ.
    // The mask is forgotten because the stencil is cleared below.
    program = nullptr;
    mask = -1;
    glViewport(fromX, fromY, pixelsX, pixelsY);
    // glClear() obeys the scissor, which an earlier batch may have left on.
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    glClearColor(0, 0, 0, to.target ? 0 : 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    layer(to, nullptr);
}

void Device::State::layer(const Layer& from, const Mask* asMask) {
    for (const Batch& next : from.batches) batch(from, next, asMask);
}

void Device::State::batch(const Layer& in, const Batch& batch, const Mask* asMask) {
    // Must come first: drawing a mask runs through batch() too and changes the scissor, textures,
    // program and blending, which are set for this batch below.
    if (!asMask) useMask(batch.mask);
    if (batch.scissor) {
        float x = float(pixelsX) / in.view.width, y = float(pixelsY) / in.view.height;
        const Rect& box = *batch.scissor;
        // Edges are rounded, not sizes, so boxes side by side share an edge. At a scale of 1.5, a
        // box from 1 to 2 goes from pixel 2 to 3, and its neighbor from 2 to 3 goes from pixel 3
        // to 5.
        auto first = int(std::lround(box.x * x)), last = int(std::lround(box.maxX() * x));
        auto low = int(std::lround(box.y * y)), high = int(std::lround(box.maxY() * y));
        // In a target 100 pixels high, 10 to 30 becomes 70 to 90.
        if (flipped) low = pixelsY - std::exchange(high, pixelsY - low);
        glEnable(GL_SCISSOR_TEST);
        glScissor(fromX + first, fromY + low, std::max(0, last - first), std::max(0, high - low));
    } else {
        glDisable(GL_SCISSOR_TEST);
    }
    for (int i = 0; i < batch.textureCount; ++i) {
        unsigned handle = batch.textures[std::size_t(i)]->handle();
        bind(i, handle ? handle : placeholder);
    }
    useProgram(in, batch, asMask);
    switch (batch.blend) {
    // The factors expect colors that are premultiplied by alpha. Half-transparent white, 0.5 in
    // all channels, leaves the picture as it is: dst * 0.5 + dst * 0.5.
    case Blend::multiply: glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA); break;
    case Blend::light: glBlendFunc(GL_DST_COLOR, GL_ONE); break;
    default: glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
    }
    if (batch.firstVertex != baseVertex) setBaseVertex(batch.firstVertex);
    auto* first = reinterpret_cast<void*>(std::size_t(batch.firstIndex) * 2);
    glDrawElements(GL_TRIANGLES, int(batch.indexCount), GL_UNSIGNED_SHORT, first);
}

void Device::State::useProgram(const Layer& in, const Batch& batch, const Mask* asMask) {
    // Masks use neither looks nor the plain program, as they need the usual one with its
    // threshold. A look whose program comes back null falls through to the other two.
    const Program* next = batch.look && !asMask ? programs.named(batch.look->program) : nullptr;
    if (!next && batch.isPlain && !asMask) next = &programs.plain();
    if (!next) next = &programs.usual(batch.textureCount, asMask);
    if (std::exchange(program, next) != next || batch.look || asMask) {
        next->use();
        float up = flipped ? -1.0f : 1.0f;
        // A scale and an offset from the view to clip space: x 0 becomes -1 and x = width becomes
        // 1. For a texture, `up` turns y over, so y 0 becomes 1.
        next->set("u_view", {2 / in.view.width, up * 2 / in.view.height, -1, -up});
        if (asMask) next->set("u_threshold", {asMask->threshold});
    }
    if (!batch.look) return;
    if (const Texture* texture = batch.textures[0]; texture && texture->width() > 0) {
        next->set("u_pixel", {1 / float(texture->width()), 1 / float(texture->height())});
    }
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    // Wraps after about 6.28 s, so the float stays precise however long the game runs, and a sine
    // of it doesn't jump.
    next->set("u_time", {float(std::fmod(seconds, 2 * std::numbers::pi))});
    for (const auto& [name, value] : batch.look->values) next->set(name, value);
}

// The stencil holds how many masks cover a pixel. A pixel is drawn if all masks of its batch cover it.
void Device::State::useMask(int index) {
    if (index < 0) {
        glDisable(GL_STENCIL_TEST);
        return;
    }
    glEnable(GL_STENCIL_TEST);
    int depth = 0;
    for (int at = index; at >= 0; at = list->masks[std::size_t(at)].parent) ++depth;
    // The stencil is drawn again only for another mask. Batches without one don't touch `mask`, so
    // a mask that returns after them is still there.
    if (std::exchange(mask, index) != index) {
        glDisable(GL_SCISSOR_TEST);
        glClear(GL_STENCIL_BUFFER_BIT);
        glColorMask(false, false, false, false);
        // Only pixels that pass the test are counted up. A mask that hits a pixel twice still
        // counts once, as the pixel no longer equals `level` after the first hit.
        glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
        for (int level = 0; level < depth; ++level) {
            int at = index;
            // Climbs from the batch's own mask to the one for this level, as the outermost is
            // drawn first: at depth 3, level 0 takes two steps, level 1 takes one and level 2
            // none.
            for (int up = level + 1; up < depth; ++up) at = list->masks[std::size_t(at)].parent;
            const Mask& next = list->masks[std::size_t(at)];
            glStencilFunc(GL_EQUAL, level, 255);
            layer(list->layers[std::size_t(next.layer)], &next);
        }
        glColorMask(true, true, true, true);
        glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    }
    glStencilFunc(GL_EQUAL, depth, 255);
}

// ---- reading back

Pixels Device::readScreen() {
    Pixels pixels{state_->width, state_->height, 4, {}};
    std::size_t row = std::size_t(pixels.width) * 4;
    pixels.bytes.resize(row * std::size_t(pixels.height));
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glReadPixels(state_->left, state_->bottom, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE,
                 pixels.bytes.data());
    // OpenGL gives the lowest row first, so rows are swapped from both ends inward; with an odd
    // height the middle one stays.
    auto rowAt = [&](int y) { return pixels.bytes.begin() + std::ptrdiff_t(row) * y; };
    for (int low = 0, high = pixels.height - 1; low < high; ++low, --high) {
        std::swap_ranges(rowAt(low), rowAt(low + 1), rowAt(high));
    }
    for (std::size_t i = 3; i < pixels.bytes.size(); i += 4) pixels.bytes[i] = 255;
    return pixels;
}

// Rows aren't turned over here, because in a texture the first row is already the upper one. This
// leaves the screen's framebuffer bound, and pass() opens its own target again.
Pixels Device::readTexture(unsigned handle, int width, int height) {
    Pixels pixels{width, height, 4, std::vector<std::uint8_t>(std::size_t(width) * std::size_t(height) * 4)};
    unsigned framebuffer = 0;
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.bytes.data());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDeleteFramebuffers(1, &framebuffer);
    return pixels;
}

}  // namespace engine
