/*
 * Checks how the Renderer gathers pictures into batches, and how BatchMerger joins batches without
 * changing what covers what. The fixture begins a frame, and the tests draw squares whose left
 * edge serves as their name. order() ends the frame and reads the draw list back as text, so one
 * string shows both the sequence and the batch limits; all drawing has to come before it. The
 * merger test builds its draw list by hand instead.
 */
#include "platform/engine/BatchMerger.h"
#include "platform/engine/DrawList.h"
#include "platform/engine/Files.h"

#include <gtest/gtest.h>
#include <random>

using namespace engine;

namespace {

struct Batching : testing::Test {
    Batching() { renderer.begin({1280, 720}); }
    Ref<Texture> texture() { return textures.fromPixels({1, 1, 4, {255, 255, 255, 255}}); }
    void draw(const Ref<Texture>& texture, float x, const Look* look = nullptr) {
        renderer.picture(texture, {Transform::move({x, 0}), {}, look}, {0, 0, 10, 10}, {0, 0, 1, 1});
    }
    std::string order() {  // the left edges of all quads, "|" between batches
        renderer.end();
        std::string text;
        const DrawList& list = renderer.drawn();
        // Only the layer of the last pass is read.
        for (const Batch& batch : list.layers[std::size_t(list.passes.back())].batches) {
            if (!text.empty()) text += "| ";
            // A quad has six indices for two triangles, and the first of them leads to its left
            // corner. Indices count from the batch's firstVertex, so that has to be added.
            for (std::uint32_t i = 0; i < batch.indexCount; i += 6) {
                const DrawVertex& corner = list.vertices[batch.firstVertex + list.indices[batch.firstIndex + i]];
                text += std::to_string(int(corner.at.x)) + " ";
            }
        }
        return text;
    }

    Files files{testing::TempDir()};
    Textures textures{files, nullptr};
    Renderer renderer;
    // These come after textures because texture() uses it while the fixture is being built.
    Ref<Texture> a = texture(), b = texture();
};

}  // namespace

TEST_F(Batching, PicturesOfOneLookShareABatch) {
    // An effect or a blend mode doesn't end a batch, but a program does. Looks are compared by
    // content: blur and sameBlur are two objects that share a batch, while the different value in
    // otherBlur starts another.
    Look gray, added, blur, sameBlur, otherBlur;
    gray.effect = Effect::gray;
    added.blend = Blend::add;
    blur.program = sameBlur.program = otherBlur.program = "Blur";
    otherBlur.values = {{"blurRadius", {5}}};
    draw(a, 0);
    draw(b, 1, &gray);
    draw(a, 2, &added);
    renderer.fill({}, {3, 0, 1, 1}, {});
    draw(a, 10, &blur);
    draw(a, 11, &sameBlur);
    draw(a, 12, &otherBlur);
    draw(b, 20);
    EXPECT_EQ(order(), "0 1 2 3 | 10 11 | 12 | 20 ");
}

TEST_F(Batching, NodesTakeOverTheLookAbove) {
    struct Square : Node {
        void draw(Renderer& renderer, const Paint& paint) override { renderer.fill(paint, {0, 0, 10, 10}, {}); }
    };
    auto parent = make<Square>(), child = make<Square>(), own = make<Square>();
    parent->look().effect = Effect::gray;
    child->look();  // creates a look that equals the usual one
    // A look that differs from the usual one replaces the parent's altogether, so this node is
    // light and not gray as well.
    own->look().effect = Effect::highlight;
    parent->addNode(child);
    parent->addNode(own);
    parent->visit(renderer, {});
    renderer.end();
    const auto& vertices = renderer.drawn().vertices;
    // Each square has four vertices, so 0, 4 and 8 are the first corners of parent, child and own.
    EXPECT_TRUE(vertices[0].gray && vertices[4].gray && !vertices[8].gray && vertices[8].light);
}

TEST_F(Batching, TooManyTexturesBeginANewBatch) {
    std::vector<Ref<Texture>> many;
    // One texture more than a batch has slots for, so just the last picture moves to a second
    // batch.
    for (int i = 0; i < Batch::slots + 1; ++i) many.push_back(texture());
    for (int i = 0; i < Batch::slots + 1; ++i) draw(many[std::size_t(i)], float(i));
    EXPECT_EQ(order(), "0 1 2 3 4 5 6 7 | 8 ");
}

TEST_F(Batching, TheOrderCountsBeforeTheSequence) {
    draw(a, 0);
    renderer.setOrder(5);
    draw(a, 1);
    renderer.setOrder(-1);
    draw(a, 2);
    renderer.setOrder(0);
    draw(a, 3);
    // Lower orders are drawn first, and equal ones keep their sequence: 0 comes before 3. Those
    // two share a texture and a look but not a batch, because the order changed between them.
    EXPECT_EQ(order(), "2 | 0 | 3 | 1 ");
}

TEST_F(Batching, AGlobalOrderHoldsForAllBelowItsNode) {
    struct Mark : Node {
        void draw(Renderer& to, const Paint& paint) override { to.fill(paint, {0, 0, 10, 10}, {}); }
    };
    auto mark = [](Node& parent, float x, float globalOrder) {
        auto made = make<Mark>();
        made->setPosition(x, 0);
        made->setGlobalZOrder(globalOrder);
        parent.addNode(made);
        return made;
    };
    auto scene = make<Node>();
    auto lifted = mark(*scene, 100, 1);
    mark(*lifted, 1, 2);
    // A global order of 0 means that of the node above, here 1. So 102 is drawn right after 100
    // and before 101, which has the order 2.
    mark(*lifted, 2, 0);
    mark(*scene, 200, 0);
    scene->visit(renderer, {});
    EXPECT_EQ(order(), "200 | 100 | 102 | 101 ");
}

TEST_F(Batching, HiddenPicturesAreNotSent) {
    // The squares are 10 wide: this one ends at -1, and the next starts one pixel beyond the right
    // edge of 1280.
    draw(a, -11);
    draw(a, 1281);
    // The clip runs from 100 to 200. The square at 80 ends before it and is dropped; the one at 95
    // is cut to start at 100, so its left texture coordinate moves to 0.5.
    renderer.pushClip({}, {100, 0, 100, 100});
    draw(a, 80);
    draw(a, 95);  // only half of it is visible
    draw(a, 150);
    renderer.pop();
    draw(a, 300);
    EXPECT_EQ(order(), "100 150 300 ") << "clips of upright pictures end no batch";
    EXPECT_FLOAT_EQ(renderer.drawn().vertices[0].uv.x, 0.5f);
}

TEST_F(Batching, TurnedPicturesNeedTheScissor) {
    // A turn of about 45 degrees: the square reaches 7 pixels to each side of its x. At 50 it lies
    // within the clip and needs no scissor. At 98 it reaches 105, and a slanted shape can't be cut
    // by moving its edges, so the batch gets one.
    Paint turned{{0.7f, 0.7f, -0.7f, 0.7f, 0, 0}, {}};
    renderer.pushClip({}, {0, 0, 100, 100});
    for (float x : {50.0f, 98.0f}) {
        turned.to.tx = x;
        renderer.picture(a, turned, {0, 0, 10, 10}, {0, 0, 1, 1});
    }
    renderer.pop();
    draw(a, 99);  // the clip has ended
    EXPECT_EQ(order(), "50 | 98 | 99 ");
    const auto& batches = renderer.drawn().layers[0].batches;
    EXPECT_FALSE(batches[0].scissor);
    EXPECT_EQ(batches[1].scissor, (Rect{0, 0, 100, 100}));
    EXPECT_FALSE(batches[2].scissor);
}

TEST_F(Batching, TooManyVerticesForAnIndexBeginANewBatch) {
    // 20000 quads have 80000 vertices, but a 16-bit index reaches 65536, which is 16384 quads at
    // most. The second batch counts from 0 again. Texture and look stay the same, so nothing else
    // can end a batch.
    for (int i = 0; i < 20000; ++i) draw(a, float(i % 1000));
    renderer.end();
    EXPECT_EQ(renderer.counts().quads, 20000);
    EXPECT_EQ(renderer.counts().batches, 2);
    const Batch& second = renderer.drawn().layers[0].batches[1];
    EXPECT_EQ(renderer.drawn().indices[second.firstIndex], 0);
}

TEST_F(Batching, ErrorsInAMaskLeaveNothingOpen) {
    // The clip opened in here is never popped, as the error comes first. pushMask() must keep the
    // error in and close the clip, or the square at 50 would be cut away. The one pop() below
    // belongs to the mask.
    renderer.pushMask([&] {
        renderer.pushClip({}, {0, 0, 1, 1});
        throw std::runtime_error("an error on purpose");
    }, 0);
    renderer.pop();
    draw(a, 50);
    EXPECT_EQ(order(), "50 ");
}

TEST_F(Batching, EachFrameStartsFromAnEmptyList) {
    // Draws the same frame each time and returns the size of every list. Anything left over from
    // the frame before would make the second result larger.
    auto costs = [&] {
        renderer.begin({1280, 720});
        renderer.pushMask([&] { draw(a, 0); }, 0);
        draw(b, 1);
        renderer.pop();
        renderer.end();
        const DrawList& list = renderer.drawn();
        return std::array{list.vertices.size(), list.indices.size(), list.layerCount, list.passes.size(),
                          list.masks.size()};
    };
    auto first = costs();
    EXPECT_EQ(costs(), first);
}

TEST(BatchMerger, KeepsTheOrderOfOverlappingPictures) {
    constexpr int pictures = 600;
    const Texture textures[5];
    // The fixed seed gives the same pictures on every run.
    std::mt19937 dice(1);
    DrawList list;
    Layer& layer = list.layers.emplace_back();
    list.layerCount = 1;
    layer.view = {1280, 720};
    std::vector<Rect> boxes;
    for (std::uint16_t i = 0; i < pictures; ++i) {
        // Values in braces are evaluated from left to right, so the dice are thrown in a fixed
        // order. In a call with parentheses the order would be up to the compiler.
        Rect box{float(dice() % 1300) - 20, float(dice() % 740) - 20, float(dice() % 60), float(dice() % 60)};
        boxes.push_back(box);
        for (Vec2 at : {Vec2{box.x, box.y}, {box.maxX(), box.y}, {box.maxX(), box.maxY()}, {box.x, box.maxY()}})
            list.vertices.push_back({.at = at});
        Batch& batch = layer.batches.emplace_back();
        batch.textures[0] = &textures[dice() % std::size(textures)];
        batch.textureCount = 1;
        batch.firstIndex = i * 6u;
        batch.indexCount = 6;
        // 600 pictures need 2400 vertices, which fits the 16-bit indices.
        for (int corner : {0, 1, 2, 0, 2, 3}) list.indices.push_back(std::uint16_t(i * 4 + corner));
    }
    // A copy, because merge() rewrites the layer's batches.
    const std::vector<Batch> before = layer.batches;
    BatchMerger().merge(list);
    // Without this limit a merger that did nothing would pass the checks below.
    EXPECT_LT(layer.batches.size(), 100u);

    std::vector<int> drawn;  // their numbers in the merged order
    for (const Batch& batch : layer.batches) {
        for (std::uint32_t i = 0; i < batch.indexCount; i += 6) {
            // Picture n owns the vertices from 4n to 4n + 3, so dividing an index by 4 gives its
            // number.
            drawn.push_back(list.indices[batch.firstIndex + i] / 4);
            EXPECT_EQ(batch.textures[0], before[std::size_t(drawn.back())].textures[0]);
        }
    }
    ASSERT_EQ(drawn.size(), std::size_t(pictures));
    for (std::size_t late = 0; late < drawn.size(); ++late) {
        for (std::size_t early = 0; early < late; ++early) {
            // A smaller number was drawn earlier before the merge too, so this pair has kept its
            // order. Any pair that was swapped must not overlap, or another picture would end up
            // on top.
            if (drawn[early] < drawn[late]) continue;
            const Rect &a = boxes[std::size_t(drawn[early])], &b = boxes[std::size_t(drawn[late])];
            ASSERT_TRUE(a.intersection(b).empty()) << drawn[late] << " covers " << drawn[early];
        }
    }
}
