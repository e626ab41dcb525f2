/*
 * Builds the gallery's samples: pictures, lettering, figures, copies, shaders, easing curves,
 * clipping, tints and actions. Each public function fills the control it is given, placing its
 * nodes by fractions of the control's size or by the grid of cell(). Moving samples run as endless
 * actions or looping animations, so nothing has to drive them afterwards. letters(), fight() and
 * bones() return a node for the caller to change, and copies() shows what another control already
 * holds.
 */
#include "modules/gallery/ui/Exhibits.h"

#include "core/Platform.h"
#include "core/base/Shader.h"
#include "core/ui/EffectManager.h"
#include "core/ui/Label.h"
#include "core/ui/SharedEffects.h"
#include "platform/engine/DrawNode.h"
#include "platform/engine/MoreActions.h"
#include "platform/engine/RenderTexture.h"
#include "qkgame/view/FigureShow.h"

using namespace engine;

namespace Exhibits {

static constexpr Color light{248, 236, 212}, dim{182, 162, 133}, gold{241, 207, 134}, jade{143, 227, 181},
    vermilion{208, 64, 47}, azure{169, 220, 245}, plum{36, 18, 31}, faint{138, 90, 36, 150};
static constexpr const char* painting = "ui/qk/qkjpg/qk.jpg.rank01.jpg";
static constexpr float captionHeight = 22;

// Gives a nameless node the number of nodes already in the parent, so the first becomes "0"; named
// nodes and pens count too. The anchor is set to the middle here, so a caller that wants another
// one must set it after this call.
template <class T> static Ref<T> put(Control& parent, Ref<T> node, Vec2 at) {
    if (node->getName().empty()) node->setName(std::to_string(parent.nodes().size()));
    node->setAnchorPoint(0.5f, 0.5f);
    node->setPosition(at);
    return parent.add(node);
}

static Ref<Image> icon(Control& parent, const char* frame, Vec2 at, float width) {
    auto image = put(parent, Image::createWithFrame({}, frame), at);
    // One factor for both directions keeps the proportions: a picture 112 wide becomes 56 wide at
    // a scale of 0.5.
    image->setScale(width / image->getContentSize().width);
    return image;
}

static Ref<Control> group(Control& parent, Vec2 at, Size size) {
    auto made = create<Control>();
    made->setContentSize(size);
    return put(parent, made, at);
}

static Ref<Label> words(Control& parent, const char* text, Vec2 at,
                        const TextStyle& style = {.size = 18, .color = dim}) {
    auto label = put(parent, Label::createWithText({}, text, style.size), at);
    label->setStyle(style);
    return label;
}

// Unlike put(), this sets no position, so what is drawn uses the parent's own coordinates, with
// the origin at its lower left corner.
static Ref<DrawNode> pen(Node& parent) {
    auto made = make<DrawNode>();
    parent.addNode(made);
    return made;
}

// Adds one of several equal cells, with its caption below. Returns the space left for the sample.
static Rect cell(Control& place, int number, int columns, int rows, const char* caption) {
    Size size{place.getContentSize().width / float(columns), place.getContentSize().height / float(rows)};
    // Numbers run from the left and from the top row down, while y grows upwards. In a place of
    // 400 by 200 with 4 columns and 2 rows, number 5 gets the corner (100, 0), and the space
    // returned is 100 by 78 from (100, 22).
    Vec2 corner{float(number % columns) * size.width, float(rows - 1 - number / columns) * size.height};
    words(place, caption, corner + Vec2{size.width / 2, captionHeight / 2});
    return {corner.x, corner.y + captionHeight, size.width, size.height - captionHeight};
}

// The second move undoes the first, so the node doesn't drift however often this repeats. A full
// round takes twice `seconds`.
static Ref<Action> toAndFro(float seconds, Vec2 by) {
    return repeatForever(
        sequence(eased(Ease::sineInOut, moveBy(seconds, by)), eased(Ease::sineInOut, moveBy(seconds, -by))));
}

// ---- pictures and letters

void pictures(Control& place) {
    icon(place, "icon.horse", place.innerPoint(0.12f, 0.55f), 56);
    icon(place, "icon.horse", place.innerPoint(0.38f, 0.55f), 56)->setFlipX(true);
    icon(place, "icon.horse", place.innerPoint(0.64f, 0.55f), 56)->setRotation(30);
    icon(place, "icon.horse", place.innerPoint(0.88f, 0.55f), 36);
}

Ref<Label> letters(Control& place) {
    words(place, "小字 Aa", place.innerPoint(0.14f, 0.2f), {.size = 18, .color = light});
    words(place, "描边", place.innerPoint(0.46f, 0.2f),
          {.size = 24, .color = light, .outline = vermilion, .outlineWidth = 2});
    words(place, "阴影", place.innerPoint(0.83f, 0.21f),
          {.size = 30, .color = vermilion, .shadow = Vec2{2, -2}, .shadowAlpha = 130, .shadowBlur = 1});
    auto large = words(place, "天玄九歌", place.innerPoint(0.5f, 0.73f),
                       {.size = 44,
                        .color = gold,
                        .heavier = 0.6f,
                        .outline = Color{138, 60, 26},
                        .outlineWidth = 2,
                        .shadow = Vec2{3, -3},
                        .shadowAlpha = 220,
                        .shadowBlur = 2});
    // The tests find this label as letters/large, so it needs a fixed name instead of the number
    // from put().
    large->setName("large");
    return large;
}

// ---- animations

static Ref<Image> landscape(Control& parent, Size size) {
    // Setting the size stretches the picture to it. The sizes used here, 320 by 180, 240 by 135
    // and 400 by 225, all have the ratio 16 to 9.
    auto image = Image::createWithFile({}, painting);
    image->setContentSize(size);
    return put(parent, image, parent.innerPoint(0.5f, 0.5f));
}

Ref<FigureShow> fight(Control& place) {
    constexpr std::int64_t dress = 21010001, sword = 10001, wings = 10001;
    auto scene = group(place, place.innerPoint(0.5f, 0.5f), place.getContentSize());
    // Cuts off what reaches beyond the place, such as the edges of the light or the wings.
    scene->clipToBounds();
    landscape(*scene, {320, 180});
    auto effect =
        put(*scene, EffectManager::createEffectById("light", effects::heroLevelUp), scene->innerPoint(0.76f, 0.2f));
    effect->setScale(0.75f);
    effect->playAnimation(Loop::yes);
    auto hero = put(*scene, createFigureShow(), scene->innerPoint(0.36f, 0.08f));
    // Moves the anchor from the middle to the lower edge, so the point given above is where the
    // figure stands.
    hero->setAnchorPoint(0.5f, 0);
    hero->updateFigure(dress, sword, wings);
    return hero;
}

namespace {

// Takes a new picture of a node in each frame.
class LiveCopy : public RenderTexture {
public:
    // The texture takes its size from the original once, here; a later change of the original's
    // size doesn't alter it.
    explicit LiveCopy(Node& original) : RenderTexture(textures(), original.getContentSize()), original_(&original) {}

private:
    void draw(Renderer& renderer, const Paint& paint) override {
        // The capture comes before the drawing, so the copy shows the current frame. Once the
        // original is gone, the last picture stays.
        if (original_) capture(renderer, *original_.get());
        RenderTexture::draw(renderer, paint);
    }
    // Held weakly, so the copy doesn't keep the original alive, and the two may be removed in
    // either order.
    WeakRef<Node> original_;
};

}

void copies(Control& place, Control& original) {
    Size whole = original.getContentSize();
    float scale = place.getContentSize().width / whole.width;
    // Takes the first node of `original`, so there must be one: call fight() on that control
    // before this. The scene made there is as large as its place, which is why `whole` fits.
    auto copy = make<LiveCopy>(*original.nodes().front());
    copy->setAnchorPoint(0.5f, 1);
    copy->setPosition(place.innerPoint(0.5f, 1));
    copy->setScale(scale);
    place.addNode(copy);

    auto blurred = put(place, create<Image>(), place.innerPoint(0.5f, 0));
    // Uses the copy's texture instead of capturing again, so one capture per frame serves both
    // pictures.
    blurred->setTexture(copy->texture());
    blurred->setContentSize(whole);
    blurred->setAnchorPoint(0.5f, 0);
    blurred->setScale(scale);
    blurred->shader(Shader::SHADER_TYPE_BLUR,
                    {{"resolution", {whole.width, whole.height}}, {"blurRadius", {6}}, {"sampleStep", {2}}});
}

Ref<Spine> bones(Control& place) {
    auto charm = put(place, create<Spine>("", "ui/gallery/charm.json"), place.innerPoint(0.5f, 0.04f));
    charm->setScale(0.84f);
    charm->setAnimation(0, "fly", Loop::yes);
    // Tracks play at the same time, so the charm sways while it flies; on track 0 the second
    // animation would replace the first.
    charm->setAnimation(1, "sway", Loop::yes);
    return charm;
}

// ---- looks

void shaders(Control& place) {
    using namespace Shader;
    struct Shade {
        const char *caption, *program;
        std::array<float, 4> outline = {};
    };
    static constexpr Shade shades[] = {{"灰度", SHADER_TYPE_GRAY},
                                       {"高亮", SHADER_TYPE_HIGHLIGHT},
                                       {"冰冻", SHADER_TYPE_FROZEN},
                                       {"中毒", SHADER_TYPE_POISON},
                                       {"石化", SHADER_TYPE_STONE},
                                       {"反相", SHADER_TYPE_NEGATIVE},
                                       {"金边", SHADER_TYPE_OUTLINE, {1, 0.85f, 0.4f}},
                                       {"青边", SHADER_TYPE_OUTLINE, {0.4f, 1, 0.9f}}};
    for (int i = 0; const Shade& shade : shades) {
        // All the programs are given the outline's values, though only the last two shades set a
        // colour; the others pass zeros.
        icon(place, "ui/gallery/tiger.png", cell(place, i++, 4, 2, shade.caption).centre(), 60)
            ->shader(shade.program, {{"u_outlineColor", shade.outline}, {"u_radius", {5}}, {"u_threshold", {0.4f}}});
    }
}

void curves(Control& place) {
    static constexpr std::pair<const char*, Ease> eases[] = {
        {"正弦", Ease::sineInOut}, {"二次", Ease::quadOut}, {"三次", Ease::cubicIn},   {"指数", Ease::exponentialOut},
        {"蓄力", Ease::backIn},    {"回弹", Ease::backOut}, {"落地", Ease::bounceOut}, {"弹簧", Ease::elasticOut}};
    constexpr int steps = 40;
    constexpr float seconds = 2.4f;
    auto lines = pen(place);
    for (int i = 0; auto [caption, ease] : eases) {
        Rect box = cell(place, i++, 4, 2, caption);
        box = {box.x + 5, box.y + 1, box.width - 10, box.height - 3};
        // Leaves 8 units below the curve and 18 above it, because backIn dips below its start and
        // backOut and elasticOut go beyond their end.
        Vec2 start{box.x + 4, box.y + 8}, way{box.width - 8, box.height - 26};
        auto point = [&, ease = ease](int step) {
            float part = float(step) / steps;
            return start + Vec2{way.x * part, way.y * eased(ease, part)};
        };
        lines->drawRect(box, 1, faint);
        // cell() has already raised i, so i <= 4 means the first four curves, the upper row. The
        // line is made of 40 short pieces.
        for (int step = 0; step < steps; ++step)
            lines->drawLine(point(step), point(step + 1), 1.4f, i <= 4 ? jade : azure);
        auto dot = pen(place);
        dot->drawDot({}, 4, gold);
        // The dot moves evenly sideways while only its height is eased, so it follows the drawn
        // curve. Both moves are relative, so each round has to put the dot back to the start
        // first.
        dot->runAction(repeatForever(
            sequence(moveTo(0, start), together(moveBy(seconds, {way.x, 0}), eased(ease, moveBy(seconds, {0, way.y}))),
                     delay(0.6f))));
    }
}

void clips(Control& place) {
    auto framed = [](Control& parent, Vec2 at, Size size, Color color) {
        auto made = group(parent, at, size);
        made->clipToBounds();
        auto frame = pen(*made);
        frame->drawRect({0, 0, size.width, size.height}, 2, color);
        // The contents are added after the frame and would cover it if it had the same order.
        frame->setZOrder(1);
        return made;
    };
    auto outer = framed(place, place.innerPoint(0.28f, 0.5f), {148, 100}, gold);
    landscape(*outer, {240, 135});
    auto inner = framed(*outer, outer->innerPoint(0.45f, 0.5f), {96, 60}, jade);
    icon(*inner, "icon.beast2", inner->innerPoint(0.5f, 0.5f), 112)->runAction(repeatForever(rotateBy(12, 360)));
    // Carries the inner window beyond the outer one, to show that clips combine. Its right edge
    // starts at 0.45 * 148 + 48 = 114.6 and reaches 166.6, past the outer width of 148, and is cut
    // there.
    inner->runAction(toAndFro(2, {52, 0}));

    constexpr const char* star = "ui/gallery/star.png";
    Size size = frames().frame(star).size();
    auto masked = group(place, place.innerPoint(0.8f, 0.5f), size);
    // The group has the mask's own size and is scaled as a whole, so the star and the picture in
    // it shrink or grow together to a width of 116.
    masked->setScale(116 / size.width);
    masked->clipToMask(star);
    landscape(*masked, {400, 225})->runAction(toAndFro(3, {-90, 0}));
}

void tints(Control& place) {
    static constexpr std::pair<const char*, Color> tints[] = {
        {"原色", Color::WHITE}, {"染红", {255, 110, 100}}, {"染青", {110, 220, 255}}, {"半透明", {255, 255, 255, 100}}};
    for (int i = 0; auto [caption, color] : tints) {
        auto item = group(place, cell(place, i++, 4, 1, caption).centre(), {62, 62});
        icon(*item, "cell.white", item->innerPoint(0.5f, 0.5f), 64);
        icon(*item, "icon.fruit", item->innerPoint(0.5f, 0.5f), 52);
        words(*item, "99", item->innerPoint(0.72f, 0.2f), {.size = 18, .outline = plum, .outlineWidth = 1.2f});
        // The group draws nothing itself; without this the tint and the opacity wouldn't reach the
        // cell, the fruit and the number.
        item->setCascadeColorEnabled(true);
        item->setColor(color);
        item->setOpacity(color.a);
    }
}

void actionSamples(Control& place) {
    // Also writes the caption, so call it once for each number.
    auto spot = [&](int number, const char* caption) { return cell(place, number, 4, 1, caption).centre(); };
    // The ingot jumps 24 to the right and back, so starting 12 to the left keeps it centred.
    // Starting 16 lower lets a jump of 34 peak 18 above the middle.
    Vec2 ground = spot(0, "跳跃") - Vec2{12, 16};
    icon(place, "icon.ingot", ground, 44)
        ->runAction(repeatForever(sequence(jumpTo(0.9f, ground + Vec2{24, 0}, 34), jumpTo(0.9f, ground, 34))));
    icon(place, "icon.sun", spot(1, "旋转"), 56)->runAction(repeatForever(rotateBy(6, 360)));
    // The factors cancel out, 1.25 * 0.8 = 1; with others the heart would grow or shrink a little
    // more each round.
    icon(place, "icon.heart", spot(2, "缩放"), 44)
        ->runAction(repeatForever(sequence(eased(Ease::backOut, scaleBy(0.5f, 1.25f)), scaleBy(0.6f, 0.8f))));
    Vec2 pile = spot(3, "置顶");
    icon(place, "icon.sword1", pile, 60)->setGlobalZOrder(1);  // in the tree the sword is behind the shield
    icon(place, "icon.shield", pile, 56);
}

}
