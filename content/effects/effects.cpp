// effect/<id>/<id>.csprite: one animation, or one for each direction; and the table config/effect.table.
#include "config/EffectRow.h"
#include "content/drawings/Drawing.h"
#include "content/effects/Effect.h"
#include "content/figures/Film.h"
#include "core/utils/CellText.h"
#include "platform/base/PackageFile.h"
#include "platform/formats/Paths.h"

namespace content::effects {

using figures::Action;
using figures::Figure;

namespace {

// Both kinds at the end of this namespace read this text, so the painted films and the table agree
// on ids, directions and frame counts.
constexpr const char* source = "content/effects/effects.txt";

// Works on colours already multiplied by their alpha: each channel of `over` is added to what its
// alpha leaves of `under`. With a top alpha of 128 and a top channel of 100 over 200, `rest` is
// 127, the lower share is (200 * 127 + 127) / 255 = 100, and the sum is 200. The +127 rounds to
// the nearest value, and the limit of 255 stops a channel from running over into the next one.
void layOver(Image& under, const Image& over) {
    if (under.width != over.width || under.height != over.height) fail("an effect's layers differ in size");
    for (std::size_t i = 0; i < under.pixels.size(); ++i) {
        const std::uint32_t top = over.pixels[i], low = under.pixels[i], rest = 255 - (top >> 24);
        std::uint32_t sum = 0;
        for (int shift = 0; shift < 32; shift += 8)
            sum |= std::min(255u, (top >> shift & 255) + ((low >> shift & 255) * rest + 127) / 255) << shift;
        under.pixels[i] = sum;
    }
}

// Changes the action's length without changing its movement. From 8 frames to 12 the factor is
// 1.5, so a key at 4 moves to 6. The factor must be taken before `frames` is overwritten.
void stretch(Action& action, int frames) {
    const float times = float(frames) / float(action.frames);
    for (figures::Track& track : action.tracks) {
        for (auto& key : track.keys) key.first *= times;
    }
    action.frames = frames;
}

// The figure's feet are at the effect's foot point. A portrait has no shadow.
std::vector<Image> paintThing(Work& work, const Effect& effect) {
    Figure figure = figures::readFigure(work, effect.thing);
    checkPaints(figure);
    // The figure's own canvas is replaced by the effect's, because layOver() refuses pictures of
    // different sizes.
    figure.width = effect.width;
    figure.height = effect.height;
    // `lift` is the height of the canvas's middle over the feet: a height of 200 with the foot
    // point at 165 gives 65.
    figure.lift = effect.footY - effect.height / 2;
    // This points into `figure` itself, so stretch() changes the figure's own action, and the
    // silhouette copied after it gets the same one.
    auto* action = findIn(figure.actions, effect.action, &Action::name);
    if (!action) effect.body.fail(effect.thing + " has no action " + effect.action);
    const bool isPortrait = effect.portraitScale > 0;
    if (isPortrait) figure.scale *= effect.portraitScale;
    // If its rounds didn't fill the effect exactly, the figure would jump back to its start.
    if (isPortrait || effect.frames % action->frames != 0) stretch(*action, effect.frames);
    Figure silhouette = figure;
    silhouette.shadow = true;
    figures::Painter painter(figure), shadow(silhouette);
    figures::Mesh mesh;
    std::vector<Image> frames;
    // Yields one picture for each frame of the action, which can be fewer than the effect has: an
    // action of 8 frames in an effect of 24 isn't stretched, and makeEffect() repeats it three
    // times.
    play(figure, *action, [&](const figures::Pose& pose, const std::vector<figures::Cloth>& cloths, int) {
        buildMesh(figure, *action, pose, cloths, mesh);
        frames.push_back(isPortrait ? Image(effect.width, effect.height) : shadow.paint(mesh, figures::downRight));
        layOver(frames.back(), painter.paint(mesh, figures::downRight));
    });
    return frames;
}

// Paints one swing of the drawing's bones. The first bone stands on the effect's foot point.
std::vector<Image> paintDrawing(Work& work, const Effect& effect) {
    const drawings::Drawing drawing = drawings::readDrawing(work, effect.drawing);
    const float scale = effect.portraitScale;
    const Vec2 foot = drawing.bones.empty() ? Vec2{} : drawing.bones.front().at;
    constexpr float margin = 0.01f;  // subtracted, so that rounding doesn't add a row of pixels
    // The visible part is in the drawing's units, hence the divisions by the scale. Its corner
    // lies footX / scale to the left of the first bone, so that bone lands on pixel column footX.
    const drawings::Still view{.part = {foot.x - float(effect.footX) / scale, foot.y - float(effect.footY) / scale,
                                        (float(effect.width) - margin) / scale,
                                        (float(effect.height) - margin) / scale},
                               .scale = scale};
    std::vector<Image> frames;
    // Divides by the number of frames, not by one less: 4 frames show 0, 1/4, 1/2 and 3/4 of the
    // swing, so a repeat doesn't show the same moment twice.
    for (int i = 0; i < effect.frames; ++i)
        frames.push_back(paintStill(drawing, view, float(drawings::swingSeconds) * float(i) / float(effect.frames)));
    return frames;
}

// What is under the light; nothing, if the effect is all light.
std::vector<Image> paintBody(Work& work, const Effect& effect) {
    return readNamedBy(effect.body, [&]() -> std::vector<Image> {
        if (!effect.drawing.empty()) return paintDrawing(work, effect);
        if (!effect.thing.empty()) return paintThing(work, effect);
        return {};
    });
}

// The film holds one direction after the other: frame i of direction d is picture d * frames + i.
// The body is painted once and serves every direction; only the light is painted anew.
void makeEffect(Work& work, const Effect& effect) {
    const std::vector<Image> body = paintBody(work, effect);
    std::vector<Image> frames;
    for (int direction = 0; direction < (effect.turning ? int(figures::directions) : 1); ++direction) {
        for (int i = 0; i < effect.frames; ++i) {
            const Image light = paintEffect(effect, i, figures::Direction(direction));
            if (body.empty()) {
                frames.push_back(light);
            } else {
                // Copies the picture, since the body must stay without light for the next
                // direction. The remainder repeats a body that is shorter than the effect.
                frames.push_back(body[std::size_t(i) % body.size()]);
                layOver(frames.back(), light);
            }
        }
    }
    for (int id : effect.ids) {
        figures::Film film(paths::effect(id), int(frames.size()));
        for (int i = 0; i < int(frames.size()); ++i) film.put(i, frames[std::size_t(i)]);
        film.write(work);
    }
}

// Plans one job for each effect. The time is estimated at a million pixels a second, so 200 x 200
// pixels in 25 frames count as one second. The job captures its own copy of the effect, because
// the list read here is gone when the plan returns.
const AddKind effects{{.name = "effects", .plan = [](Project& project) {
    std::vector<Job> jobs;
    for (const Effect& effect : readEffects(project.lines(source)))
        jobs.push_back({.name = effect.name,
                        .settings = effect.source,
                        .seconds = double(effect.width * effect.height * effect.frames) / 1e6,
                        .work = [effect](Work& work) { makeEffect(work, effect); }});
    return jobs;
}}};

// What the client must know before an effect's file is loaded.
void makeEffectTable(Work& work) {
    std::vector<EffectRow> rows;
    for (const Effect& effect : readEffects(work.lines(source))) {
        EffectRow row{.dirtype = effect.turning, .totalFrame = effect.frames, .delay = effect.delay};
        // The way from the foot point to the picture's middle: a width of 60 with the foot at 20
        // gives 10. Halves are whole numbers, so an odd size loses half a pixel.
        row.offsetX = float(effect.width / 2 - effect.footX);
        row.offsetY = effect.isOfWeapon ? 0 : float(effect.footY - effect.height / 2);
        if (!effect.thing.empty() || !effect.drawing.empty())
            row.boundingbox = Rect{0, 0, float(effect.width * 2 / 3), float(effect.footY)};
        // Ids of one effect share a row; only the copy in the list gets the id.
        for (int id : effect.ids) rows.emplace_back(row).id = id;
    }
    work.write(paths::table("effect"), packed(tableOf(rows)));
}

const AddKind table{{.name = "effect table",
                     .plan = [](Project&) { return std::vector<Job>{{.name = "effect", .work = makeEffectTable}}; }}};

}

}
