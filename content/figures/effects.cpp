// effect/<id>/<id>.csprite: one animation, or one for each direction.
#include "content/drawings/Drawing.h"
#include "content/figures/Effect.h"
#include "content/figures/Film.h"

namespace content::figures {

namespace {

// Colours count as already multiplied by their alpha, which sits in the highest byte: a channel of
// `over` is added as it is, and only `under` is weakened. With alpha 128, 60 over 200 gives 60 +
// (200 * 127 + 127) / 255 = 160.
void layOver(Image& under, const Image& over) {
    if (under.width != over.width || under.height != over.height) fail("an effect's layers differ in size");
    for (std::size_t i = 0; i < under.pixels.size(); ++i) {
        std::uint32_t top = over.pixels[i], low = under.pixels[i], rest = 255 - (top >> 24), sum = 0;
        // Adding 127 rounds to the nearest number. The limit keeps a channel from spilling into
        // the next one: with alpha 0, 100 over 200 would make 300.
        for (int shift = 0; shift < 32; shift += 8)
            sum |= std::min(255u, (top >> shift & 255) + ((low >> shift & 255) * rest + 127) / 255) << shift;
        under.pixels[i] = sum;
    }
}

// Keys keep their share of the action: from 8 to 12 frames, a key at 4 moves to 6. The factor
// needs the old count, so `frames` changes last.
void stretch(Action& action, int frames) {
    float times = float(frames) / float(action.frames);
    for (Track& track : action.tracks)
        for (auto& key : track.keys) key.first *= times;
    action.frames = frames;
}

// The figure's feet are at the effect's foot point. A portrait has no shadow.
std::vector<Image> paintThing(Work& work, const Effect& effect) {
    std::vector<Image> frames;
    if (effect.thing.empty()) return frames;
    Figure figure = readFigure(work, effect.thing);
    figure.width = effect.width, figure.height = effect.height;
    figure.lift = effect.footY - effect.height / 2;
    auto action = std::find_if(figure.actions.begin(), figure.actions.end(),
                               [&](const Action& one) { return one.name == effect.action; });
    if (action == figure.actions.end())
        fail("effect " + effect.name + ": " + effect.thing + " has no action " + effect.action);
    // `action` points into `figure.actions`, so stretching changes the figure itself. Size, lift,
    // scale and keys must be settled before the silhouette is copied, or the shadow would not fit
    // the figure.
    if (effect.portraitScale > 0) figure.scale *= effect.portraitScale, stretch(*action, effect.frames);
    Figure silhouette = figure;
    silhouette.shadow = true;
    Painter painter(figure), shadow(silhouette);
    Mesh mesh;
    play(figure, *action, [&](const Pose& pose, std::vector<Cloth>& cloths, int) {
        buildMesh(figure, *action, pose, cloths, mesh);
        frames.push_back(effect.portraitScale > 0 ? Image(effect.width, effect.height) : shadow.paint(mesh, downRight));
        layOver(frames.back(), painter.paint(mesh, downRight));
    });
    return frames;
}

// Paints one swing of the drawing's bones. The first bone stands on the effect's foot point.
std::vector<Image> paintDrawing(Work& work, const Effect& effect) {
    const drawings::Drawing drawing = drawings::readDrawing(work, effect.drawing);
    const float scale = effect.portraitScale;
    const Vec2 foot = drawing.bones.empty() ? Vec2{} : drawing.bones.front().at;
    constexpr float margin = 0.01f;  // subtracted, so that rounding doesn't add a row of pixels
    // The part is in the drawing's units, so pixels are divided by the scale. With the bone at x
    // 50, footX 100 and scale 2, the left edge is 50 - 100 / 2 = 0.
    const drawings::Still view{.part = {foot.x - float(effect.footX) / scale, foot.y - float(effect.footY) / scale,
                                        (float(effect.width) - margin) / scale,
                                        (float(effect.height) - margin) / scale},
                               .scale = scale};
    std::vector<Image> frames;
    for (int i = 0; i < effect.frames; ++i)
        frames.push_back(paintStill(drawing, view, float(drawings::swingSeconds) * float(i) / float(effect.frames)));
    return frames;
}

// A drawing takes precedence over a thing. Either is painted once and lies under the light in
// every direction; the light is painted anew for each.
void makeEffect(Work& work, const Effect& effect) {
    std::vector<Image> thing = effect.drawing.empty() ? paintThing(work, effect) : paintDrawing(work, effect);
    int turns = effect.turning ? int(directions) : 1;
    std::vector<Image> frames;
    for (int direction = 0; direction < turns; ++direction)
        for (int i = 0; i < effect.frames; ++i) {
            Image light = paintEffect(effect, i, Direction(direction));
            // A shorter thing repeats: with 8 pictures, frame 9 shows picture 1. The picture is
            // copied before the light is laid on, because the next direction needs it without
            // light. Testing for empty first also avoids a division by zero.
            if (thing.empty()) frames.push_back(std::move(light));
            else frames.push_back(thing[std::size_t(i) % thing.size()]), layOver(frames.back(), light);
        }
    for (int id : effect.ids) {
        Film film(std::to_string(id), int(frames.size()));
        for (int i = 0; i < int(frames.size()); ++i) film.put(i, frames[std::size_t(i)]);
        work.write("effect/" + film.name + "/" + film.name + ".csprite", film.bytes());
    }
}

std::vector<Job> planEffects(Project& project) {
    std::vector<Job> jobs;
    for (const Effect& effect : readEffects(project.lines("content/figures/effects.txt")))
        jobs.push_back({.name = effect.name,
                        .settings = effect.source,
                        .seconds = double(effect.width * effect.height * effect.frames) / 1e6,
                        .work = [effect](Work& work) { makeEffect(work, effect); }});
    return jobs;
}

const AddKind effects{{.name = "effects", .plan = planEffects}};

}

}
