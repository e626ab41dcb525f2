/*
 * Turns drawing calls into a DrawList of vertices, 16-bit indices and layers of batches, which
 * goes to the device when a frame ends or, outside of a frame, when the last target is popped.
 * begin() and pushTarget() open a layer, and each mask opens one above it. What is drawn goes
 * through makeRoom(), which extends the last batch of the innermost layer or starts another. The
 * stacks `open` and `limits` run together: a layer brings its first limit, clips and masks add
 * more, and closing the layer drops them. Targets enter `passes` before the frame around them, as
 * they close first.
 */
#include "platform/engine/DrawList.h"

#include "platform/base/Errors.h"
#include "platform/engine/BatchMerger.h"
#include "platform/engine/Device.h"

namespace engine {

namespace {

struct Tone {
    std::uint8_t gray, light, red;
};
// styleOf() uses the effect's number as the index, so the order has to follow the enum: gray is 2
// and finds {255, 0, 0}.
constexpr Tone tones[] = {{0, 0, 0}, {0, 110, 0}, {255, 0, 0}, {0, 0, 160}, {0, 200, 0}};  // by Effect

// The usual program can apply the effects of these three, so they need no batch of their own.
std::optional<Effect> effectNamed(const std::string& program) {
    if (program == "Gray") return Effect::gray;
    if (program == "Highlight") return Effect::highlight;
    if (program == "Red") return Effect::red;
    return {};
}

// What is left of a Look for the batch. Only `look` and `blend` are compared when a shape joins a
// batch; `tone` and `adds` end up in the vertices and can vary within one.
struct Style {
    const Look* look = nullptr;  // set if the look needs a program of its own
    Blend blend = Blend::normal;
    Tone tone = tones[0];
    bool adds = false;  // added light is drawn with normal blending and an alpha of 0
};

// A program name that stands for an effect wins over look->effect and sets no look. Otherwise
// `look` points to the caller's own Look, which the batch keeps, so it has to live until the list
// is drawn.
Style styleOf(const Look* look) {
    Style style;
    if (!look) return style;
    std::optional<Effect> named = effectNamed(look->program);
    std::size_t effect = std::size_t(named.value_or(look->effect));
    if (effect < std::size(tones)) style.tone = tones[effect];
    if (!look->program.empty() && !named) style.look = look;
    Blend blend = look->blend.value_or(Blend::normal);
    style.adds = blend == Blend::add;
    if (!style.adds) style.blend = blend;
    return style;
}

// Normal blending adds the colour to what is below times (1 - alpha), so an alpha of 0 makes it a
// pure sum. The 127 rounds to the nearest: 100 at alpha 127 is 12827 / 255 = 50, where plain
// division would give 49.
Color premultiplied(Color color, bool adds) {
    auto by = [&](int value) { return std::uint8_t((value * color.a + 127) / 255); };
    return {by(color.r), by(color.g), by(color.b), adds ? std::uint8_t(0) : color.a};
}

bool holds(const Rect& outer, const Rect& inner) {
    const float little = 0.01f;  // a clipped vertex may be off by a rounding error
    return inner.x >= outer.x - little && inner.y >= outer.y - little && inner.maxX() <= outer.maxX() + little &&
           inner.maxY() <= outer.maxY() + little;
}

// Boxes that only touch count as apart, as they have no area in common.
bool apart(const Rect& a, const Rect& b) {
    return a.x >= b.maxX() || b.x >= a.maxX() || a.y >= b.maxY() || b.y >= a.maxY();
}

// Scaled and mirrored nodes pass, as that changes only a and d. A quarter turn doesn't, as it
// fills b and c.
bool upright(const Transform& t) { return t.b == 0 && t.c == 0; }

}  // namespace

struct Renderer::State {
    struct Limit {
        Rect box;
        // An index into list.masks, or -1. The entry there names the mask outside of it, so nested
        // masks form a chain.
        int mask = -1;
        bool clips = false;  // by pushClip(): what leaves the box needs a scissor
    };
    struct OpenLayer {
        int layer;
        std::size_t outerLimits;  // how many limits there were when it was opened
    };

    Device* device;
    int slots = device ? device->slots() : Batch::slots;
    DrawList list;
    BatchMerger merger;
    std::vector<Limit> limits;
    std::vector<OpenLayer> open;   // the last one is drawn into
    std::uint32_t baseVertex = 0;  // indices have 16 bits: they are relative to this vertex
    float order = 0;
    bool inFrame = false;

    // The layers stay and only their count returns to 0, so that openLayer() can use them and
    // their batches' memory again.
    void reset() {
        list.vertices.clear();
        list.indices.clear();
        list.layerCount = 0;
        list.passes.clear();
        list.masks.clear();
        limits.clear();
        open.clear();
        baseVertex = 0;
        order = 0;
    }

    // Needs an open layer. Don't keep the reference across openLayer(), which may add to
    // list.layers.
    Layer& layer() { return list.layers[std::size_t(open.back().layer)]; }

    void openLayer(const Texture* target, Size view, Limit limit) {
        if (list.layerCount == list.layers.size()) list.layers.emplace_back();
        Layer& next = list.layers[list.layerCount];
        next.target = target;
        next.view = view;
        next.batches.clear();
        next.bounds = {};
        next.ordered = false;
        // Counted before the layer's own limit is pushed, so closeLayer() removes that one too.
        open.push_back({int(list.layerCount++), limits.size()});
        limits.push_back(limit);
    }

    int closeLayer() {
        Layer& done = layer();
        if (done.ordered) {
            // std::sort may swap equals, so firstIndex, which grows from batch to batch, keeps
            // their drawing order. Batches with the orders 0, 1, 0 end up as first, third, second.
            std::sort(done.batches.begin(), done.batches.end(), [](const Batch& a, const Batch& b) {
                return a.order != b.order ? a.order < b.order : a.firstIndex < b.firstIndex;
            });
        }
        int closed = open.back().layer;
        limits.resize(open.back().outerLimits);
        open.pop_back();
        return closed;
    }

    // Where one call writes its corners. `base` has to be added to its indices. The pointers hold
    // only until the next makeRoom(), which may move both lists.
    struct Room {
        DrawVertex* vertices;
        std::uint16_t* indices;
        std::uint16_t base;
        std::uint8_t slot;
    };
    // Makes room for triangles in the last batch, or in a new one if they don't fit.
    Room makeRoom(const Texture* texture, const Style& style, const Rect& bounds, std::size_t vertices,
                  std::size_t indices) {
        const Limit& limit = limits.back();
        // quad() has already cut upright shapes to the box, so this is left for turned quads and
        // triangles that cross a clip's edge.
        bool needsScissor = limit.clips && !holds(limit.box, bounds);
        // With 65530 vertices since the base and 8 more to come, the base moves up to the first of
        // the 8, whose indices start at 0 again. The batch ends too, as its firstVertex no longer
        // matches.
        if (list.vertices.size() + vertices > baseVertex + 65536) baseVertex = std::uint32_t(list.vertices.size());

        Layer& into = layer();
        // closeMask() reads these bounds to narrow what is drawn under the mask.
        into.bounds = into.bounds.empty() ? bounds : into.bounds.unite(bounds);
        Batch* batch = into.batches.empty() ? nullptr : &into.batches.back();
        auto sameLook = [&] {
            return batch->look == style.look || (batch->look && style.look && *batch->look == *style.look);
        };
        // A shape that must be cut needs a batch with exactly its box. One that needn't be may
        // still join a batch with a scissor, if it lies wholly inside.
        auto scissorFits = [&] {
            return needsScissor ? batch->scissor == limit.box : !batch->scissor || holds(*batch->scissor, bounds);
        };
        int slot = batch ? slotFor(*batch, texture) : -1;
        // A batch is one unbroken run of indices. A mask or target drawn in between has put its
        // own at the end of the shared list, so the run has to be checked as well.
        bool fits = slot >= 0 && batch->firstVertex == baseVertex && batch->order == order &&
                    batch->mask == limit.mask && batch->blend == style.blend &&
                    batch->firstIndex + batch->indexCount == list.indices.size() && scissorFits() && sameLook();
        if (!fits) {
            batch = &into.batches.emplace_back();
            batch->look = style.look;
            batch->blend = style.blend;
            batch->order = order;
            batch->mask = limit.mask;
            if (needsScissor) batch->scissor = limit.box;
            batch->firstVertex = baseVertex;
            batch->firstIndex = std::uint32_t(list.indices.size());
            // Tells closeLayer() to sort. If all orders are 0, the batches are already in their
            // place.
            into.ordered = into.ordered || order != 0;
            slot = slotFor(*batch, texture);
        }
        // For a texture new to the batch, slotFor() returns the next free slot, and here the
        // texture takes it. A fill has no texture and takes none.
        if (texture && slot == batch->textureCount) batch->textures[std::size_t(batch->textureCount++)] = texture;
        bool hasTone = style.tone.gray || style.tone.light || style.tone.red;
        // Once false, it stays so: one tone or second texture counts for the whole batch.
        batch->isPlain = batch->isPlain && slot == 0 && !hasTone;
        batch->indexCount += std::uint32_t(indices);

        std::size_t firstVertex = list.vertices.size(), firstIndex = list.indices.size();
        list.vertices.resize(firstVertex + vertices);
        list.indices.resize(firstIndex + indices);
        return {&list.vertices[firstVertex], &list.indices[firstIndex], std::uint16_t(firstVertex - baseVertex),
                std::uint8_t(slot)};
    }

    int slotFor(const Batch& batch, const Texture* texture) const {  // -1: no more room
        if (!texture) return DrawVertex::noTexture;
        for (int i = 0; i < batch.textureCount; ++i) {
            if (batch.textures[std::size_t(i)] == texture) return i;
        }
        // A program of its own reads just one texture through texel(), so a second one needs a new
        // batch.
        return batch.textureCount < (batch.look ? 1 : slots) ? batch.textureCount : -1;
    }

    void quad(const Texture* texture, const Transform& to, const Style& style, Color color, const Rect& at,
              const Rect& uv) {
        color = premultiplied(color, style.adds);
        std::array<Vec2, 4> p, t;  // lower left, lower right, upper right, upper left
        Rect bounds;
        const Rect& box = limits.back().box;
        if (upright(to)) {
            float x0 = to.a * at.x + to.tx, x1 = to.a * at.maxX() + to.tx;
            float y0 = to.d * at.y + to.ty, y1 = to.d * at.maxY() + to.ty;
            // uv counts from the upper left but y goes up, so the lower edge gets uv.maxY().
            float u0 = uv.x, u1 = uv.maxX(), v0 = uv.maxY(), v1 = uv.y;
            // A negative scale turns the edges round. Swapping them together with their uv gives
            // the clipping below x0 < x1 and keeps the picture mirrored.
            if (x0 > x1) {
                std::swap(x0, x1);
                std::swap(u0, u1);
            }
            if (y0 > y1) {
                std::swap(y0, y1);
                std::swap(v0, v1);
            }
            if (x0 >= box.maxX() || x1 <= box.x || y0 >= box.maxY() || y1 <= box.y) return;
            // Clipping here avoids a scissor, which would end the batch.
            float perX = (u1 - u0) / (x1 - x0), perY = (v1 - v0) / (y1 - y0);
            // Cuts position and uv by the same share. A picture from x 90 to 110 with u from 0 to
            // 1 has a perX of 0.05; a box that starts at 100 takes 10 units off, so u0 becomes
            // 0.5.
            if (x0 < box.x) {
                u0 += (box.x - x0) * perX;
                x0 = box.x;
            }
            if (x1 > box.maxX()) {
                u1 -= (x1 - box.maxX()) * perX;
                x1 = box.maxX();
            }
            if (y0 < box.y) {
                v0 += (box.y - y0) * perY;
                y0 = box.y;
            }
            if (y1 > box.maxY()) {
                v1 -= (y1 - box.maxY()) * perY;
                y1 = box.maxY();
            }
            p = {{{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}}};
            t = {{{u0, v0}, {u1, v0}, {u1, v1}, {u0, v1}}};
            bounds = Rect::between(x0, y0, x1, y1);
        } else {
            // A turned quad keeps its corners. Its bounding box decides whether it is skipped here
            // and whether makeRoom() asks for a scissor.
            p = {to({at.x, at.y}), to({at.maxX(), at.y}), to({at.maxX(), at.maxY()}), to({at.x, at.maxY()})};
            t = {{{uv.x, uv.maxY()}, {uv.maxX(), uv.maxY()}, {uv.maxX(), uv.y}, {uv.x, uv.y}}};
            bounds = to.box(at);
            if (apart(bounds, box)) return;
        }
        Room to4 = makeRoom(texture, style, bounds, 4, 6);
        for (int i = 0; i < 4; ++i) {
            to4.vertices[i] = {p[i], t[i], color, style.tone.gray, style.tone.light, style.tone.red, to4.slot};
        }
        // Two triangles that share the diagonal from the lower left. With a base of 8 they are 8,
        // 9, 10 and 8, 10, 11.
        constexpr std::uint16_t order[] = {0, 1, 2, 0, 2, 3};
        for (int i = 0; i < 6; ++i) to4.indices[i] = std::uint16_t(to4.base + order[i]);
    }

    void draw();
};

Renderer::Renderer(Device* device) : state_(std::make_unique<State>(device)) {}
Renderer::~Renderer() = default;

void Renderer::prepareProgram(const std::string& name) {
    if (state_->device) state_->device->prepareProgram(name);
}

void Renderer::begin(Size view) {
    state_->reset();
    state_->inFrame = true;
    // The frame's layer has no target, by which popTarget() tells it from a pushed one.
    state_->openLayer(nullptr, view, {{0, 0, view.width, view.height}});
}

void Renderer::end() {
    State& all = *state_;
    require(all.inFrame, "end of a frame that didn't begin");
    while (!all.open.empty()) all.list.passes.push_back(all.closeLayer());  // an error may have left some open
    all.inFrame = false;
    all.draw();
}

void Renderer::State::draw() {
    if (!device) return;
    // With one slot, each change of texture ends a batch, so here merging has the most to gain.
    // Without a device the list stays as it was built.
    if (slots == 1) merger.merge(list);
    device->draw(list);
}

void Renderer::picture(const Ref<Texture>& texture, const Paint& paint, const Rect& at, const Rect& uv) {
    if (!texture || at.empty()) return;
    bool failed = texture->state() == LoadState::failed;
    if (!failed && !texture->ready()) return;
    // A failed texture is drawn too, but whole, as `uv` means a part of the image that didn't
    // load.
    state_->quad(texture.get(), paint.to, styleOf(paint.look), paint.color, at, failed ? Rect{0, 0, 1, 1} : uv);
}

void Renderer::fill(const Paint& paint, const Rect& at, Color color) {
    if (!at.empty()) state_->quad(nullptr, paint.to, styleOf(paint.look), paint.color * color, at, {});
}

void Renderer::triangles(const Ref<Texture>& texture, const Paint& paint, std::span<const Vertex> vertices,
                         std::span<const std::uint16_t> indices) {
    if (vertices.empty() || indices.empty() || (texture && !texture->ready())) return;
    // So many still fit 16-bit indices once makeRoom() has moved the base; more couldn't be
    // addressed from any base.
    require(vertices.size() <= 65536, "too many corners at once");
    Vec2 low = paint.to(vertices[0].at), high = low;
    for (const Vertex& vertex : vertices) {
        Vec2 at = paint.to(vertex.at);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    Rect bounds = Rect::between(low.x, low.y, high.x, high.y);
    if (apart(bounds, state_->limits.back().box)) return;

    Style style = styleOf(paint.look);
    auto room = state_->makeRoom(texture.get(), style, bounds, vertices.size(), indices.size());
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        const Vertex& from = vertices[i];
        room.vertices[i] = {paint.to(from.at), from.uv,          premultiplied(paint.color * from.color, style.adds),
                            style.tone.gray,   style.tone.light, style.tone.red,
                            room.slot};
    }
    for (std::size_t i = 0; i < indices.size(); ++i) {
        require(indices[i] < vertices.size(), "a triangle without its corner");
        room.indices[i] = std::uint16_t(room.base + indices[i]);
    }
}

// ---- clips and masks

void Renderer::pushClip(const Paint& paint, const Rect& inside) {
    // A scissor can only be upright, so a turned clip becomes a mask with a filled rectangle. Both
    // ways leave one more limit, so a single pop() takes back either.
    if (!upright(paint.to)) {
        pushMask([&] { fill({paint.to, {}, nullptr}, inside, {}); }, 0);
        return;
    }
    State::Limit next = state_->limits.back();
    next.box = next.box.intersection(paint.to.box(inside));
    next.clips = true;
    state_->limits.push_back(next);
}

// The mask's picture keeps the current box but not the outer mask, which closeMask() links
// instead. The returned height of the stack lets closeMask() find layers left open above the mask.
std::size_t Renderer::openMask() {
    State& all = *state_;
    const State::Limit& limit = all.limits.back();
    all.openLayer(all.layer().target, all.layer().view, {limit.box, -1, limit.clips});
    return all.open.size();
}

void Renderer::closeMask(std::size_t open, float threshold) {
    State& all = *state_;
    while (all.open.size() > open) all.closeLayer();  // an error may have left some
    int layer = all.closeLayer();
    State::Limit next = all.limits.back();
    // Nothing passes where the mask drew nothing, so the box can shrink to its bounds.
    next.box = next.box.intersection(all.list.layers[std::size_t(layer)].bounds);
    // The layer is reached through this entry and isn't put in `passes`. next.mask still names the
    // outer mask here and becomes the new one after it.
    all.list.masks.push_back({layer, next.mask, threshold});
    next.mask = int(all.list.masks.size()) - 1;
    all.limits.push_back(next);
}

void Renderer::pop() {
    // The layer's own first limit must stay, as drawing reads limits.back(). With outerLimits at
    // 1, a size of 3 leaves one to pop and a size of 2 none.
    require(state_->limits.size() > state_->open.back().outerLimits + 1, "no limit to take back");
    state_->limits.pop_back();
}

// pop() and popTarget() don't restore the order: it holds, in other layers too, until it is set
// again or reset() makes it 0.
void Renderer::setOrder(float order) { state_->order = order; }

// ---- targets

void Renderer::pushTarget(const Ref<Texture>& target, Size view) {
    require(bool(target), "a target needs a texture");
    // Outside of a frame, the first target starts a new list in place of the last frame's. A
    // nested target adds to the list that is being built.
    if (state_->open.empty()) state_->reset();
    state_->openLayer(target.get(), view, {{0, 0, view.width, view.height}});
}

void Renderer::popTarget() {
    State& all = *state_;
    require(!all.open.empty() && all.layer().target, "no target to take back");
    all.list.passes.push_back(all.closeLayer());
    // Nested targets wait for the outermost one and are then drawn in one go, the inner ones first
    // in `passes`.
    if (!all.inFrame && all.open.empty()) all.draw();
}

Renderer::Counts Renderer::counts() const {
    const DrawList& list = state_->list;
    // Six indices count as a quad, also for triangles(): 9 indices add up to 1. Masks and targets
    // are included.
    Counts counts{0, int(list.indices.size() / 6)};
    for (std::size_t i = 0; i < list.layerCount; ++i) counts.batches += int(list.layers[i].batches.size());
    return counts;
}

const DrawList& Renderer::drawn() const { return state_->list; }

}  // namespace engine
