/*
 * Reads sound effects from lines of text and renders them to stereo samples. A head line gives the
 * name and settings, and each layer after it becomes an object whose constructor reads its own
 * words and options. To render, the layers add themselves one after another to a shared buffer,
 * and a hall may follow. All layers of an effect draw from the same dice, so changing the order of
 * the layers, or how many numbers one draws, changes the later ones.
 */
#include "content/sound/Effects.h"

#include <set>
#include <sstream>

#include "content/shared/Mistakes.h"
#include "content/shared/Words.h"
#include "content/sound/Hall.h"
#include "content/sound/Score.h"
#include "content/sound/Struck.h"

namespace content::sound {

namespace {

// A pitch in hertz that glides through points, written as 500>2600>700.
struct Glide {
    std::vector<double> points;
    // Glides by equal ratios, as the ear hears pitch, not by equal steps in hertz. For
    // 500>2600>700 a `part` of 0.75 gives x = 1.5, halfway from 2600 to 700: 2600 * (700 /
    // 2600)^0.5, about 1349. Parts outside 0..1 hold the first or last pitch.
    double at(double part) const {
        if (points.size() == 1) return points[0];
        const double x = std::clamp(part, 0.0, 1.0) * double(points.size() - 1);
        // At the very end x is the index of the last point, which has no next one. The limit keeps
        // to the last pair, where the exponent 1 gives the last point.
        const std::size_t i = std::min(std::size_t(x), points.size() - 2);
        return points[i] * std::pow(points[i + 1] / points[i], x - double(i));
    }
};

Glide readGlide(Line& line) {
    const std::string word = line.word("a pitch in hertz");
    Glide glide;
    std::istringstream points(word);
    for (std::string point; std::getline(points, point, '>');) {
        double hertz = 0;
        // A pitch of at least 10 keeps the ratios in `Glide::at` positive and finite.
        if (!parseNumber(point, hertz) || hertz < 10) line.fail("\"" + word + "\" is no path of pitches in hertz");
        glide.points.push_back(hertz);
    }
    return glide;
}

// Rises to its peak at `rise` of the whole length, then falls away.
double envelope(double part, double rise, double fall) {
    // These two cases also keep the divisions sound: with `rise` 0 the next line is never taken,
    // and with `rise` 1 the fall is never reached.
    if (part < 0 || part >= 1) return 0;
    if (part < rise) return smooth(0, 1, part / rise);
    // `rest` runs from 0 to 1 over the fall. With `rise` 0.1 and `fall` 4, a part of 0.55 gives
    // rest 0.5 and a loudness of exp(-2), about 0.14. The last fifth is also faded out, since the
    // exponential alone never reaches 0.
    const double rest = (part - rise) / (1 - rise);
    return std::exp(-fall * rest) * (1 - smooth(0, 1, (rest - 0.8) / 0.2));
}

// A sound from one place.
struct Spot : Layer {
    double side = 0;  // -1 left .. 1 right
    virtual void add(double start, double pitch, Dice& dice, Samples& out) const = 0;
    // Lets the kind of sound add itself to a single channel, then spreads that over both.
    void play(double start, double pitch, Dice& dice, Stereo& out) const override {
        Samples own(out.size());
        add(start, pitch, dice, own);
        for (std::size_t n = 0; n < out.size(); ++n) {
            // In the middle both sides are at full strength, and moving to one side only weakens
            // the other: `side` 0.5 gives 0.5 on the left and 1 on the right.
            out.left[n] += float(own[n] * std::min(1.0, 1 - side));
            out.right[n] += float(own[n] * std::min(1.0, 1 + side));
        }
    }
};

struct Strike : Spot {
    // Members are initialized in the order of their declaration, and here that is also the order
    // in which the words are read: the material must stay before the pitch.
    const Material* material;
    Glide hertz;
    double force = 0.6, ring = 1;

    explicit Strike(Line& line)
        : material(&wordOf(line, materials(), line.word("a material"))), hertz(readGlide(line)) {
        static constexpr Option<Strike> options[] = {
            {"at", &Strike::at}, {"side", &Strike::side}, {"force", &Strike::force}, {"ring", &Strike::ring}};
        readOptions(line, *this, options);
    }
    void add(double start, double pitch, Dice& dice, Samples& out) const override {
        // A single stroke has no time to glide, so only the first pitch of the path counts.
        strike(*material, start, hertz.at(0) * pitch, force, ring, dice, out);
    }
};

// Many small strokes that start dense and thin out, as falling shards and sparks do.
struct Shower : Spot {
    const Material* material;
    Glide hertz;
    int count = 12;
    double length = 0.3, force = 0.6, ring = 1, thin = 1.5, spread = 0.3;

    explicit Shower(Line& line)
        : material(&wordOf(line, materials(), line.word("a material"))), hertz(readGlide(line)) {
        static constexpr Option<Shower> options[] = {
            {"at", &Shower::at},       {"side", &Shower::side}, {"for", &Shower::length}, {"count", &Shower::count},
            {"force", &Shower::force}, {"ring", &Shower::ring}, {"thin", &Shower::thin},  {"spread", &Shower::spread}};
        readOptions(line, *this, options);
    }
    void add(double start, double pitch, Dice& dice, Samples& out) const override {
        for (int i = 0; i < count; ++i) {
            // The power pushes the strokes towards the start. With 12 strokes and `thin` 1.5,
            // number 6 falls at 0.5^1.5, about 0.35 of the length, without its random share. That
            // share stays below 0.9 of a step, so for a positive `thin` the strokes keep their
            // order.
            const double part = std::pow((i + dice.upTo(0.9)) / count, thin), higher = 1 + dice.around(spread);
            // A stroke takes the pitch that the path has at its moment, shifted by up to `spread`
            // either way, and between half and all of the force.
            strike(*material, start + part * length, hertz.at(part) * pitch * higher, force * (0.5 + dice.upTo(0.5)),
                   ring, dice, out);
        }
    }
};

// Moving air: noise through a band-pass filter whose pitch glides.
struct Air : Spot {
    Glide hertz;
    double length = 0.3, rise = 0.1, fall = 4, force = 0.5, narrow = 1.2;
    double rough = 0;  // makes the loudness flicker, so many times a second

    explicit Air(Line& line) : hertz(readGlide(line)) {
        static constexpr Option<Air> options[] = {
            {"at", &Air::at},     {"side", &Air::side},   {"for", &Air::length},    {"rise", &Air::rise},
            {"fall", &Air::fall}, {"force", &Air::force}, {"narrow", &Air::narrow}, {"rough", &Air::rough}};
        readOptions(line, *this, options);
    }
    void add(double start, double pitch, Dice& dice, Samples& out) const override {
        Filter band, band2;
        // Without `rough` the softener is never asked, and the 1 is only a filler.
        Softener flicker(rough > 0 ? rough : 1);
        // A higher pitch also makes the sound shorter, as when a recording is played faster.
        const std::size_t from = samplesIn(start), whole = samplesIn(length / pitch);
        // The inner min keeps the unsigned difference from wrapping if the sound starts after the
        // end: 100 samples and a start at 120 give 100 - 100 = 0.
        const std::size_t count = std::min(whole, out.size() - std::min(out.size(), from));
        double gust = 1, target = 1;
        for (std::size_t n = 0; n < count; ++n) {
            // Measured against the whole length, not the part that fits: a sound cut off by the
            // end of the buffer keeps its shape.
            const double part = double(n) / double(whole);
            // The pitch moves slowly, so setting the filters anew for every 16th sample is enough.
            // The first sample sets them before their first use.
            if (n % 16 == 0) {
                band.band(hertz.at(part) * pitch, narrow);
                band2.band(hertz.at(part) * pitch * 1.12, narrow);
            }
            // The chance per sample is such that on average `rough` new targets come each second.
            // They lie between 0.25 and 2.35, and squaring favours the quiet ones: half of them
            // stay below 0.775. The softener then turns the jumps into gusts.
            if (rough > 0 && dice.upTo(1) < rough / sampleRate) target = 0.25 + 2.1 * std::pow(dice.upTo(1), 2);
            if (rough > 0) gust = flicker.pass(target);
            // The noise passes both filters in a row, the second tuned 12% higher, which cuts off
            // more of what lies outside the band than one alone.
            out[from + n] +=
                float(3 * force * gust * envelope(part, rise, fall) * band2.pass(band.pass(dice.around(1.0))));
        }
    }
};

// A soft voice-like tone that glides.
struct Tone : Spot {
    Glide hertz;
    double length = 0.3, rise = 0.05, fall = 4, force = 0.5, bright = 0.2;

    explicit Tone(Line& line) : hertz(readGlide(line)) {
        static constexpr Option<Tone> options[] = {
            {"at", &Tone::at},     {"side", &Tone::side},   {"for", &Tone::length},   {"rise", &Tone::rise},
            {"fall", &Tone::fall}, {"force", &Tone::force}, {"bright", &Tone::bright}};
        readOptions(line, *this, options);
    }
    // Unlike `Air`, it keeps its length at every pitch. It draws no random numbers, so adding a
    // tone leaves those for its neighbours' sounds unchanged.
    void add(double start, double pitch, Dice&, Samples& out) const override {
        const std::size_t from = samplesIn(start), whole = samplesIn(length);
        const std::size_t count = std::min(whole, out.size() - std::min(out.size(), from));
        double phase = 0;
        for (std::size_t n = 0; n < count; ++n) {
            const double part = double(n) / double(whole);
            // Counts turns and adds up the small step of each sample. Taking the pitch times the
            // time instead would give wrong pitches while it glides.
            phase += hertz.at(part) * pitch / sampleRate;
            // The tone and two overtones at two and three times its pitch; a `bright` of 0.2 gives
            // them the strengths 0.2 and 0.04.
            const double wave = std::sin(fullTurn * phase) + bright * std::sin(2 * fullTurn * phase) +
                                bright * bright * std::sin(3 * fullTurn * phase);
            out[from + n] += float(0.4 * force * envelope(part, rise, fall) * wave);
        }
    }
};

// An instrument that plays a few notes.
struct Jingle : Layer {
    Instrument instrument;
    // A line rather than a string, so that a mistake in the notation is reported with the place in
    // the source.
    Line notes;
    double key = 62, tempo = 240, level = 0;

    explicit Jingle(Line& written)
        : instrument(wordOf(written, instruments, written.word("an instrument")).play), notes(written.part("")) {
        // These quotes are taken as they stand, because a backslash is a sign of the notation.
        const std::string rest = written.rest();
        // The search begins after the opening quote, so it finds the closing one; what follows
        // that is read as options.
        const std::size_t end = rest.find('"', 1);
        if (!rest.starts_with('"') || end == std::string::npos) written.fail("expected notes in \"quotes\"");
        notes.text = rest.substr(1, end - 1);
        static constexpr Option<Jingle> options[] = {
            {"at", &Jingle::at},
            {"key", &Jingle::key},
            {"level", &Jingle::level},
            {"tempo", [](Jingle& jingle, Line& line) { jingle.tempo = readAboveZero(line); }}};
        Line settings = written.part(rest.substr(end + 1));
        readOptions(settings, *this, options);
    }
    // The pitch of the variant is ignored, so a jingle stays in its key.
    void play(double start, double, Dice& dice, Stereo& out) const override {
        Notes played = readJingle(notes, key, tempo, dice);
        // The notes are counted from the start of the jingle, so each is moved to where the layer
        // begins.
        for (Note& note : played) note.start += start;
        // The instrument plays into a buffer of its own, so that the gain below touches this layer
        // and not the earlier ones.
        Stereo own(out.size());
        instrument(played, dice, own);
        const double gain = gainOf(level);
        for (std::size_t n = 0; n < out.size(); ++n) {
            out.left[n] += float(gain * own.left[n]);
            out.right[n] += float(gain * own.right[n]);
        }
    }
};

template <class Kind>
std::shared_ptr<const Layer> read(Line& line) {
    // Gives the constructors of all kinds one signature, so that the table below can hold them as
    // plain function pointers.
    return std::make_shared<Kind>(line);
}

constexpr struct {
    std::string_view name;
    std::shared_ptr<const Layer> (*read)(Line&);
} kinds[] = {
    {"strike", read<Strike>}, {"many", read<Shower>}, {"air", read<Air>}, {"tone", read<Tone>}, {"play", read<Jingle>}};

// "strike wood 600 + air 500>900 ..."
void readLayers(const Line& line, const std::string& text, Effect& effect) {
    // "strike wood 600 + air 500>900" is cut at 15, and the next layer starts at 18. For the last
    // one `to` is the length of the text, so `from` passes it and the loop ends.
    for (std::size_t from = 0; from < text.size();) {
        const std::size_t to = std::min(text.find(" + ", from), text.size());
        Line layer = line.part(text.substr(from, to - from));
        // The word for the kind is read first, and the constructor goes on in the same line right
        // after it.
        effect.layers.push_back(wordOf(layer, kinds, layer.word("a layer")).read(layer));
        from = to + 3;
    }
}

Effect readHead(Line& line) {
    static constexpr Option<Effect> options[] = {
        {"wide", &Effect::wide},
        {"level", &Effect::level},
        {"hall", &Effect::hall},
        {"variants", [](Effect& effect, Line& line) { effect.variants = std::clamp(line.whole(), 1, 9); }},
        {"loop", [](Effect& effect, Line& line) { effect.loop = std::clamp(line.value("seconds"), 0.1, 5.0); }}};
    Effect effect{.name = line.word("a name")};
    readOptions(line, effect, options);
    return effect;
}

}

std::vector<Effect> readEffects(std::vector<Line> lines) {
    std::vector<Effect> effects;
    std::set<std::string> known;
    Mistakes mistakes;
    for (const Line& line : lines) {
        mistakes.attempt([&] {
            // Where the text of the layers begins in this line.
            std::size_t layers = 0;
            // An indented line without an effect above it is read as a head.
            if (line.indent > 0 && !effects.empty()) {  // goes on with the layers of the line above
                if (!line.text.starts_with("+ ")) line.fail("expected + and a layer");
                layers = 2;
            } else {
                // If there is no colon, `find` gives the largest number, and adding 1 wraps it to
                // 0. In "knock: strike wood 600" the colon is at 5, so the head is "knock" and the
                // layers start at 6.
                layers = line.text.find(':') + 1;
                if (layers == 0) line.fail("':' is missing after the name");
                Line head = line.part(line.text.substr(0, layers - 1));
                effects.push_back(readHead(head));
                if (!known.insert(effects.back().name).second) line.fail("sound " + effects.back().name + " again");
            }
            // Gathers the text of all lines of the effect. Comments and indentation are already
            // gone, so changing them leaves `source` as it is.
            effects.back().source += line.text + "\n";
            readLayers(line, line.text.substr(layers), effects.back());
        });
    }
    mistakes.throwAny();
    return effects;
}

Stereo renderEffect(const Effect& effect, int variant) {
    // The same name and variant always give the same seed, and so the same sound. Two variants of
    // one name never share a seed, because multiplying by the odd number 31 can't make different
    // values equal.
    std::uint32_t seed = std::uint32_t(variant);
    for (char letter : effect.name) seed = seed * 31 + std::uint8_t(letter);
    Dice dice = diceOf(seed);
    Stereo sound(samplesIn(9));  // the songs ring for more than 8 seconds; trim() removes the silence
    for (const std::shared_ptr<const Layer>& layer : effect.layers) {
        // Variant 0 keeps the written pitch and draws no number for it. In the others each layer
        // is shifted on its own, to between 0.88 and 1.12 of its pitch.
        const double pitch = variant == 0 ? 1 : 1 + dice.around(0.12);
        layer->play(0.003 + layer->at, pitch, dice, sound);
    }
    if (effect.hall > 0) {
        // A copy, so that the hall is fed with the layers alone while `sound` is passed on to
        // receive it.
        const Stereo dry = sound;
        addHall(dry, HallSize{1.4, 0.8, 0.8}, effect.hall, sound);
    }
    return sound;
}

}
