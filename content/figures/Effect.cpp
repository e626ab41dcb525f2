/*
 * Reads effects from text and paints their frames. readEffects() goes through the lines:
 * readHead() begins an effect, new or copied from an earlier one, and the lines after it fill that
 * effect, with readLayer() taking those that start with no other known word. paintEffect() lets
 * the layers shine one after another into one shared plane of light and only then turns the light
 * into colours.
 */
#include "content/figures/Effect.h"

#include "content/figures/Words.h"

#include <set>

namespace content::figures {

Image paintEffect(const Effect& effect, int frame, Direction direction) {
    Image picture(effect.width, effect.height);
    // A loop of 5 frames has the shares 0 to 0.8, since 1 would be its beginning again. Without a
    // loop they go from 0 to 1, so the last frame shows the end. The minimum of 1 serves effects
    // of a single frame.
    float share = float(frame) / float(effect.loop ? effect.frames : std::max(1, effect.frames - 1));
    Screen screen{effect.width, effect.height, {float(effect.footX), float(effect.footY)}, effect.shrink};
    std::vector<float>& light = screen.light;
    light.resize(picture.pixels.size());
    for (const Layer& layer : effect.layers) shine(layer, share, direction, effect.turning, screen);
    int last = int(effect.colours.size()) - 1;
    for (std::size_t i = 0; i < light.size(); ++i) {
        // Light picks a place in the row of colours: with three colours, 0.75 gives 1.5, halfway
        // between the second and the third. More light than 1 counts as 1.
        float place = std::min(light[i], 1.f) * float(last), alpha = 255 * smooth(0.02f, 0.55f, light[i]);
        // At full light `place` is the last colour itself; without this limit, k + 1 would be
        // beyond the end. It needs at least two colours, which readEffects() demands.
        int k = std::min(int(place), last - 1);
        // The colour is multiplied by alpha, so the picture's pixels are premultiplied.
        Vec3 colour = mix(effect.colours[std::size_t(k)], effect.colours[std::size_t(k + 1)], place - float(k)) * alpha;
        picture.pixels[i] = std::uint32_t(alpha) << 24 | std::uint32_t(colour.x) << 16 | std::uint32_t(colour.y) << 8 |
                            std::uint32_t(colour.z);
    }
    return picture;
}

static void readHead(Line& line, std::vector<Effect>& all) {
    Effect effect;
    std::string name = line.word("a name");
    if (std::any_of(all.begin(), all.end(), [&](const Effect& other) { return other.name == name; }))
        line.fail("effect " + name + " again");
    // The copy takes size, layers, colours and flags, and also the source text, so `source` holds
    // the lines that the copied values came from. Ids aren't taken, because an id may appear only
    // once. Flags can be added afterwards but not taken away.
    if (line.take("after")) {
        std::string other = line.word("an effect");
        auto found = std::find_if(all.begin(), all.end(), [&](const Effect& effect) { return effect.name == other; });
        if (found == all.end()) line.fail("there is no effect " + other + " above");
        effect = *found;
        effect.ids.clear();
    } else {
        effect.width = line.whole("a width"), effect.height = line.whole("a height");
        effect.footX = line.whole(), effect.footY = line.whole(), effect.frames = line.whole("a number of frames");
    }
    effect.name = name;
    while (!line.atEnd()) {
        if (line.take("loop")) effect.loop = true;
        else if (line.take("turning")) effect.turning = true;
        else if (line.take("delay")) effect.delay = number(line);
        else if (line.take("shrink")) effect.shrink = number(line);
        else line.expectEnd();
    }
    if (std::min(effect.width, effect.height) < 4 || std::max(effect.width, effect.height) > 1000)
        line.fail("no sensible size");
    if (effect.frames < 1 || effect.frames > 60) line.fail("an effect has 1 to 60 frames");
    all.push_back(std::move(effect));
}

static Layer readLayer(Line& line) {
    Layer layer;
    std::string shape = line.word();
    if (!findShape(shape, layer.shape)) line.fail("there is no shape " + shape);
    while (!line.atEnd()) {
        std::string name = line.word(), value = line.word("a value");
        auto trait = std::find(std::begin(traitNames), std::end(traitNames), name);
        if (trait == std::end(traitNames)) line.fail("there is no value " + name);
        // "0>60" is split at the arrow into a start of 0 and an end of 60. Without an arrow the
        // position becomes the text's length, so the whole value is read and the end equals the
        // start.
        std::size_t arrow = std::min(value.find('>'), value.size());
        double start = 0, end = 0;
        bool good = parseNumber(value.substr(0, arrow), start);
        if (arrow == value.size()) end = start;
        else good = parseNumber(value.substr(arrow + 1), end) && good;
        if (!good) line.fail("\"" + value + "\" is no number");
        // The position in `traitNames` is used as the Trait, so both must have the same order. A
        // trait given twice keeps its last value.
        layer[Trait(trait - std::begin(traitNames))] = {float(start), float(end), true};
    }
    return layer;
}

std::vector<Effect> readEffects(std::vector<Line> lines) {
    std::vector<Effect> all;
    // Ids seen in any effect so far, so a repeat is found across effects as well as within one.
    std::set<int> known;
    bool fresh = false;  // true until the effect's first layer, which replaces the copied ones
    for (Line& line : lines) {
        if (line.take("effect")) {
            readHead(line, all);
            all.back().source += line.text + "\n";
            fresh = true;
            continue;
        }
        if (all.empty()) line.fail("expected an effect");
        // Valid only for this line: the next head can move the list's elements.
        Effect& effect = all.back();
        effect.source += line.text + "\n";
        if (line.take("ids")) {
            while (!line.atEnd()) {
                effect.ids.push_back(line.whole("a number"));
                if (!known.insert(effect.ids.back()).second)
                    line.fail("effect " + std::to_string(effect.ids.back()) + " again");
            }
        } else if (line.take("colours")) {
            effect.colours.clear();
            while (!line.atEnd()) effect.colours.push_back(colour(line));
            if (effect.colours.size() < 2) line.fail("expected two colours at least");
        } else if (line.take("thing")) {
            effect.thing = "content/figures/texts/" + line.word("a figure") + ".figure";
            effect.action = line.word("an action");
            effect.portraitScale = line.take("portrait") ? number(line) : 0;
            // An effect has a figure or a drawing, not both. The later line wins, also over one
            // that came with a copy.
            effect.drawing.clear();
        } else if (line.take("drawing")) {
            effect.drawing = "content/drawings/texts/" + line.word("a drawing") + ".drawing";
            effect.portraitScale = number(line);
            effect.thing.clear();
        } else {
            // A copied effect keeps its layers until it names one of its own; that first one drops
            // them all.
            if (fresh) effect.layers.clear();
            fresh = false;
            effect.layers.push_back(readLayer(line));
        }
        line.expectEnd();
    }
    // Checked only at the end, since the colours may stand on any line below the head.
    for (const Effect& effect : all)
        if (effect.colours.empty()) fail("effect " + effect.name + " has no colours");
    return all;
}

}
