#include "content/sound/Effects.h"

#include <map>
#include <set>
#include <sstream>

#include "content/sound/Hall.h"
#include "content/sound/Score.h"
#include "content/sound/Struck.h"

namespace content::sound {

namespace {

// A pitch that glides through points in hertz, such as 500>2600>700.
struct Path {
    std::vector<double> points;
    double at(double part) const {
        if (points.size() == 1) return points[0];
        const double x = std::clamp(part, 0.0, 1.0) * double(points.size() - 1);
        const std::size_t i = std::min(std::size_t(x), points.size() - 2);
        return points[i] * std::pow(points[i + 1] / points[i], x - double(i));
    }
};

struct Layer {
    std::string kind, what, notes;
    Path hertz;
    std::map<std::string, double> settings;
    double get(const std::string& name, double otherwise) const {
        const auto found = settings.find(name);
        return found == settings.end() ? otherwise : found->second;
    }
};

Layer readLayer(const std::string& text) {
    std::istringstream words(text);
    Layer layer;
    words >> layer.kind;
    if (layer.kind == "strike" || layer.kind == "many" || layer.kind == "play") words >> layer.what;
    if (layer.kind == "play") {
        std::getline(words, layer.notes, '"');
        std::getline(words, layer.notes, '"');
    } else {
        std::string path;
        words >> path;
        std::istringstream points(path);
        for (std::string point; std::getline(points, point, '>');)
            layer.hertz.points.push_back(std::strtod(point.c_str(), nullptr));
        for (double point : layer.hertz.points)
            if (point < 10) fail("'" + path + "' is no path of pitches in hertz");
        if (layer.hertz.points.empty()) fail("'" + layer.kind + "' lacks its pitch");
    }
    for (std::string name; words >> name;) {
        if (!(words >> layer.settings[name])) fail("a number should follow '" + name + "'");
    }
    return layer;
}

// Rises to its peak at `rise` of the whole length, then falls away.
double envelope(double part, double rise, double fall) {
    if (part < 0 || part >= 1) return 0;
    if (part < rise) return smooth(0, 1, part / rise);
    const double rest = (part - rise) / (1 - rise);
    return std::exp(-fall * rest) * (1 - smooth(0, 1, (rest - 0.8) / 0.2));
}

// Moving air: noise through a band-pass filter whose pitch glides. `rough` makes the loudness flicker.
void addAir(const Layer& layer, double at, double pitch, Dice& dice, Samples& out) {
    const double length = layer.get("for", 0.3) / pitch;
    const double rise = layer.get("rise", 0.1), fall = layer.get("fall", 4);
    const double rough = layer.get("rough", 0), narrow = layer.get("narrow", 1.2), force = layer.get("force", 0.5);
    Filter band, band2;
    Softener flicker(rough > 0 ? rough : 1);
    const std::size_t from = samplesIn(at);
    const std::size_t count = std::min(samplesIn(length), out.size() - std::min(out.size(), from));
    double gust = 1, target = 1;
    for (std::size_t n = 0; n < count; ++n) {
        const double part = double(n) / double(samplesIn(length));
        if (n % 16 == 0) {
            band.band(layer.hertz.at(part) * pitch, narrow);
            band2.band(layer.hertz.at(part) * pitch * 1.12, narrow);
        }
        if (rough > 0 && dice.upTo(1) < rough / sampleRate) target = 0.25 + 2.1 * std::pow(dice.upTo(1), 2);
        if (rough > 0) gust = flicker.pass(target);
        out[from + n] += float(3 * force * gust * envelope(part, rise, fall) * band2.pass(band.pass(dice.around(1.0))));
    }
}

// A soft voice-like tone that glides.
void addTone(const Layer& layer, double at, double pitch, Samples& out) {
    const double length = layer.get("for", 0.3), rise = layer.get("rise", 0.05), fall = layer.get("fall", 4);
    const double force = layer.get("force", 0.5), bright = layer.get("bright", 0.2);
    const std::size_t from = samplesIn(at);
    const std::size_t count = std::min(samplesIn(length), out.size() - std::min(out.size(), from));
    double phase = 0;
    for (std::size_t n = 0; n < count; ++n) {
        const double part = double(n) / double(samplesIn(length));
        phase += layer.hertz.at(part) * pitch / sampleRate;
        const double wave = std::sin(fullTurn * phase) + bright * std::sin(2 * fullTurn * phase) +
                            bright * bright * std::sin(3 * fullTurn * phase);
        out[from + n] += float(0.4 * force * envelope(part, rise, fall) * wave);
    }
}

void addLayer(const Layer& layer, int variant, Dice& dice, Stereo& out) {
    const double pitch = variant == 0 ? 1 : 1 + dice.around(0.12), at = 0.003 + layer.get("at", 0);
    if (layer.kind == "play") {
        const Instrument play = findInstrument(layer.what);
        if (!play) fail("no instrument is called '" + layer.what + "'");
        Notes line = readJingle(layer.notes, layer.get("key", 62), layer.get("tempo", 240), dice);
        for (Note& note : line) note.start += at;
        Stereo own(out.size());
        play(line, dice, own);
        const double gain = gainOf(layer.get("level", 0));
        for (std::size_t n = 0; n < out.size(); ++n) {
            out.left[n] += float(gain * own.left[n]);
            out.right[n] += float(gain * own.right[n]);
        }
        return;
    }
    Samples own(out.size());
    if (layer.kind == "strike" || layer.kind == "many") {
        const Material* material = findMaterial(layer.what);
        if (!material) fail("no material is called '" + layer.what + "'");
        const int count = layer.kind == "many" ? int(layer.get("count", 12)) : 1;
        const double length = layer.get("for", 0.3), force = layer.get("force", 0.6);
        for (int i = 0; i < count; ++i) {
            // Grains start dense and thin out, as falling shards and sparks do.
            const double part = count > 1 ? std::pow((i + dice.upTo(0.9)) / count, layer.get("thin", 1.5)) : 0;
            const double spread = count > 1 ? 1 + dice.around(layer.get("spread", 0.3)) : 1;
            strike(*material, at + part * length, layer.hertz.at(part) * pitch * spread,
                   force * (count > 1 ? 0.5 + dice.upTo(0.5) : 1), layer.get("ring", 1), dice, own);
        }
    } else if (layer.kind == "air") {
        addAir(layer, at, pitch, dice, own);
    } else if (layer.kind == "tone") {
        addTone(layer, at, pitch, own);
    } else {
        fail("no layer is called '" + layer.kind + "'");
    }
    const double side = layer.get("side", 0);
    for (std::size_t n = 0; n < out.size(); ++n) {
        out.left[n] += float(own[n] * std::min(1.0, 1 - side));
        out.right[n] += float(own[n] * std::min(1.0, 1 + side));
    }
}

}

std::vector<Effect> readEffects(std::vector<Line> lines) {
    std::vector<Effect> effects;
    std::set<std::string> known;
    for (Line& line : lines) {
        if (line.indent > 0 && !effects.empty()) {  // continues the line before
            effects.back().layers += " " + line.text;
            continue;
        }
        const std::size_t colon = line.text.find(':');
        if (colon == std::string::npos) line.fail("':' is missing after the name");
        Effect effect;
        effect.layers = line.text.substr(colon + 1);
        line.text.resize(colon);
        effect.name = line.word("a name");
        if (!known.insert(effect.name).second) line.fail("sound " + effect.name + " again");
        while (!line.atEnd()) {
            if (line.take("wide")) effect.wide = true;
            else if (line.take("variants")) effect.variants = std::clamp(line.whole(), 1, 9);
            else if (line.take("level")) effect.level = line.value();
            else if (line.take("hall")) effect.hall = line.value();
            else if (line.take("loop")) effect.loop = std::clamp(line.value("seconds"), 0.1, 5.0);
            else line.expectEnd();
        }
        effect.line = line;
        effects.push_back(std::move(effect));
    }
    return effects;
}

Stereo renderEffect(const Effect& effect, int variant) try {
    std::uint32_t seed = std::uint32_t(variant);
    for (char letter : effect.name) seed = seed * 31 + std::uint8_t(letter);
    Dice dice = diceOf(seed);
    Stereo sound(samplesIn(9));  // the songs ring for more than 8 seconds; trim() removes the silence
    std::string text = effect.layers + " ";
    for (std::size_t from = 0; from < text.size();) {
        std::size_t to = text.find(" + ", from);
        if (to == std::string::npos) to = text.size();
        addLayer(readLayer(text.substr(from, to - from)), variant, dice, sound);
        from = to + 3;
    }
    if (effect.hall > 0) {
        const Stereo dry = sound;
        addHall(dry, HallSize{1.4, 0.8, 0.8}, effect.hall, sound);
    }
    return sound;
} catch (const Error& problem) {
    effect.line.fail(problem.what());
}

}
