/*
 * Reads effects from lines of text and paints the light of one frame. readEffects() goes through
 * the lines in order: a head starts an effect, statements fill in its data through a table of
 * readers, and other lines become layers. A head may copy an earlier effect, so later lines
 * replace what was copied, while ids start anew and add up. paintEffect() lets the layers add
 * brightness to one shared buffer and then turns the sums into colours.
 */
#include "content/effects/Effect.h"

#include "content/effects/Patterns.h"
#include "content/shared/Words.h"

#include <set>

namespace content::effects {

Image paintEffect(const Effect& effect, int frame, figures::Direction direction) {
    Image picture(effect.width, effect.height);
    // A loop of 10 frames goes from 0 to 0.9, because 1 would show frame 0 again; without a loop
    // the last frame reaches 1. The max() keeps a single frame from dividing by 0.
    const float share = float(frame) / float(effect.loop ? effect.frames : std::max(1, effect.frames - 1));
    Screen screen{effect.width, effect.height, {float(effect.footX), float(effect.footY)}, effect.shrink};
    screen.light.resize(picture.pixels.size());
    for (const Layer& layer : effect.layers) shine(layer, share, direction, effect.turning, screen);
    std::vector<Vec3> inks;
    for (Color color : effect.colours) inks.push_back(figures::inkOf(color));
    const int last = int(inks.size()) - 1;
    for (std::size_t i = 0; i < screen.light.size(); ++i) {
        // With three colours, light 0.75 gives place 1.5, halfway between the second and the
        // third. Light above 1 counts as 1 here.
        const float light = screen.light[i], place = std::min(light, 1.f) * float(last);
        const float alpha = smooth(0.02f, 0.55f, light);
        // Stops at last - 1 so that k + 1 exists at full light. This needs two colours, which
        // readColours() demands.
        const int k = std::min(int(place), last - 1);
        // The colour is multiplied by its alpha, so the pixels are premultiplied.
        const Vec3 colour = mix(inks[std::size_t(k)], inks[std::size_t(k + 1)], place - float(k)) * alpha;
        picture.pixels[i] = byteOf(alpha) << 24 | byteOf(colour.x) << 16 | byteOf(colour.y) << 8 | byteOf(colour.z);
    }
    return picture;
}

namespace {

const Option<Effect> effectOptions[] = {{"loop", &Effect::loop},
                                        {"turning", &Effect::turning},
                                        {"delay", &Effect::delay},
                                        {"shrink", &Effect::shrink},
                                        {"weapon", &Effect::isOfWeapon}};

struct Trait {
    std::string_view name;
    Layer::Value Layer::* value;
};
constexpr Trait traits[] = {
    {"radius", &Layer::radius}, {"width", &Layer::width},     {"power", &Layer::power},   {"tall", &Layer::tall},
    {"points", &Layer::points}, {"skip", &Layer::skip},       {"spin", &Layer::spin},     {"marks", &Layer::marks},
    {"angle", &Layer::angle},   {"trail", &Layer::trail},     {"hole", &Layer::hole},     {"from", &Layer::from},
    {"until", &Layer::until},   {"upright", &Layer::upright}, {"flying", &Layer::flying}, {"lean", &Layer::lean},
    {"roll", &Layer::roll},     {"aside", &Layer::aside},     {"ahead", &Layer::ahead},   {"height", &Layer::height}};

Layer::Value readValue(Line& line) {  // 5, or 5>20: it changes
    const std::string word = line.word("a value");
    // Without an arrow, min() turns npos into the word's length: 5 starts and ends at 5, while
    // 5>20 goes from 5 to 20.
    const std::size_t arrow = std::min(word.find('>'), word.size());
    double start = 0, end = 0;
    const bool isGood =
        parseNumber(word.substr(0, arrow), start) && (arrow == word.size() || parseNumber(word.substr(arrow + 1), end));
    if (!isGood) line.fail("\"" + word + "\" is no number");
    return {float(start), float(arrow == word.size() ? start : end), true};
}

void readColours(Effect& effect, Line& line) {
    effect.colours.clear();
    while (!line.atEnd()) effect.colours.push_back(line.color());
    if (effect.colours.size() < 2) line.fail("expected two colours at least");
}

void readIds(Effect& effect, Line& line) {
    while (!line.atEnd()) effect.ids.push_back(line.whole("a number"));
}

void readThing(Effect& effect, Line& line) {
    effect.thing = "content/figures/texts/" + line.word("a figure") + ".figure";
    effect.action = line.word("an action");
    // Without `portrait` this also resets a scale copied from another effect. Clearing `drawing`
    // below lets the later of `thing` and `drawing` win.
    effect.portraitScale = line.take("portrait") ? float(line.value()) : 0;
    effect.drawing.clear();
    effect.body = line;
}

void readDrawing(Effect& effect, Line& line) {
    effect.drawing = "content/drawings/texts/" + line.word("a drawing") + ".drawing";
    effect.portraitScale = float(line.value());
    if (effect.portraitScale <= 0) line.fail("expected a scale above 0");
    effect.thing.clear();
    effect.body = line;
}

struct Statement {
    std::string_view name;
    void (*read)(Effect&, Line&);
};
constexpr Statement statements[] = {
    {"ids", readIds}, {"colours", readColours}, {"thing", readThing}, {"drawing", readDrawing}};

Effect readHead(Line& line, const std::vector<Effect>& others) {
    const std::string name = line.word("a name");
    if (contains(others, name, &Effect::name)) line.fail("effect " + name + " again");
    Effect effect;
    if (line.take("after")) {
        const std::string other = line.word("an effect");
        const Effect* found = findIn(others, other, &Effect::name);
        if (!found) line.fail("there is no effect " + other + " above");
        effect = *found;
        // Ids must be unique among all effects, so a copy starts with none.
        effect.ids.clear();
    } else {
        effect.width = line.whole("a width");
        effect.height = line.whole("a height");
        effect.footX = line.whole();
        effect.footY = line.whole();
        effect.frames = line.whole("a number of frames");
    }
    effect.name = name;
    readOptions(line, effect, effectOptions);
    if (std::min(effect.width, effect.height) < 4 || std::max(effect.width, effect.height) > 1000)
        line.fail("no sensible size");
    if (effect.frames < 1 || effect.frames > 60) line.fail("an effect has 1 to 60 frames");
    return effect;
}

Layer readLayer(Line& line) {
    // Traits that the line doesn't name stay not given, and Pattern and shine() then use their own
    // defaults.
    Layer layer{.shape = &wordOf(line, shapes, line.word())};
    while (!line.atEnd()) {
        const Trait& trait = wordOf(line, traits, line.word());
        layer.*trait.value = readValue(line);
    }
    return layer;
}

}

std::vector<Effect> readEffects(std::vector<Line> lines) {
    std::vector<Effect> effects;
    std::set<int> ids;
    bool hasOwnLayers = false;  // its first layer replaces those of the effect that it began as
    for (Line& line : lines) {
        const std::string text = line.text + "\n";
        if (line.take("effect")) {
            effects.push_back(readHead(line, effects));
            // A copy already holds the other effect's source, so this text comes after what it
            // builds on.
            effects.back().source += text;
            hasOwnLayers = false;
            continue;
        }
        if (effects.empty()) line.fail("expected an effect");
        Effect& effect = effects.back();
        effect.source += text;
        // Looks at the first word in a copy: if that is no statement, `line` still stands before
        // it and readLayer() can read it as the shape.
        Line rest = line;
        if (const Statement* statement = findIn(statements, rest.word(), &Statement::name)) {
            const std::size_t known = effect.ids.size();
            statement->read(effect, rest);
            rest.expectEnd();
            for (std::size_t i = known; i < effect.ids.size(); ++i) {
                if (!ids.insert(effect.ids[i]).second) line.fail("effect " + std::to_string(effect.ids[i]) + " again");
            }
        } else {
            // exchange() returns the old value, so only the first layer after a head clears; a
            // copy without layers of its own keeps the copied ones.
            if (!std::exchange(hasOwnLayers, true)) effect.layers.clear();
            effect.layers.push_back(readLayer(line));
        }
    }
    // Colours may come on any line after the head, or from a copy, so this can only be checked at
    // the end.
    for (const Effect& effect : effects) {
        if (effect.colours.empty()) fail("effect " + effect.name + " has no colours");
    }
    return effects;
}

}
