// sound/*.ogg: tunes and sound effects. The tables audio.tsv have the ids under which the game plays them.
#include "content/builder/Kind.h"
#include "content/sound/Effects.h"
#include "content/sound/Hall.h"
#include "content/sound/Mastering.h"
#include "content/sound/Score.h"
#include "platform/formats/Paths.h"
#include "platform/zr/Ogg.h"

#include <filesystem>

namespace content::sound {

namespace {

constexpr double musicLoudness = -19;   // dB of the whole tune; leaves room for the effects
constexpr double effectLoudness = -17;  // dB of its loudest 200 ms
constexpr double ceiling = 0.75;        // -2.5 dB: the encoder adds a little to peaks
constexpr double tail = 8;              // seconds that strings and hall may ring on

// Channel 0 is the left side, so a mono effect needs both sides mixed into the left one first, as
// makeEffect does.
void writeSound(Work& work, const std::string& name, const Stereo& sound, int channels) {
    auto sample = [&](std::size_t place, int channel) { return (channel == 0 ? sound.left : sound.right)[place]; };
    work.write(paths::sound(name), zr::oggOf({.channels = channels, .rate = int(sampleRate)}, sound.size(), sample));
}

void makeTune(Work& work, const std::string& file) {
    const Tune tune = readTune(work.lines(file));
    Stereo mix(samplesIn(tune.length + tail)), send(mix.size());
    for (std::size_t i = 0; i < tune.parts.size(); ++i) {
        const Part& part = tune.parts[i];
        Stereo sound(mix.size());
        // Each part plays into a buffer of its own, so that its gain and its share of the hall
        // touch no other part. Its dice depend only on its place in the tune: moving a part
        // changes them.
        part.play(part.line, diceOf(std::uint32_t(100 + i)), sound);
        // Balance only lowers the far side: with `side` 0.5, left gets half the gain, and right,
        // held at 1, the full gain.
        const double gain = gainOf(part.level), left = gain * std::min(1.0, 1 - part.side),
                     right = gain * std::min(1.0, 1 + part.side);
        for (std::size_t n = 0; n < mix.size(); ++n) {
            const double l = left * sound.left[n], r = right * sound.right[n];
            mix.left[n] += float(l);
            mix.right[n] += float(r);
            send.left[n] += float(part.hall * l);
            send.right[n] += float(part.hall * r);
        }
    }
    addHall(send, HallSize{}, 1.0, mix);
    // The hall has to be in the mix by now, since its ringing reaches into the tail too. Loudness
    // is measured after that, and peaks are limited last because the gain may lift them over the
    // ceiling.
    foldTail(mix, tune.length);
    amplify(mix, gainOf(musicLoudness - loudnessOf(mix)));
    limitPeaks(mix, ceiling, true);
    writeSound(work, std::filesystem::path(file).stem(), mix, 2);
}

// Cuts off the silent end, and fades the sound out.
void trim(Stereo& sound) {
    std::size_t end = sound.size();
    while (end > 1 && std::abs(sound.left[end - 1]) < 0.0008 && std::abs(sound.right[end - 1]) < 0.0008) --end;
    // A sound shorter than 30 ms fades as a whole. The factor falls from 1 to 1 / fade: over four
    // samples 1, 0.75, 0.5, 0.25.
    const std::size_t fade = std::min(end, samplesIn(0.03));
    for (Samples* side : {&sound.left, &sound.right}) {
        side->resize(end);
        for (std::size_t n = end - fade; n < end; ++n) (*side)[n] *= float(end - n) / float(fade);
    }
}

void makeEffect(Work& work, const Effect& effect) {
    for (int variant = 0; variant < effect.variants; ++variant) {
        Stereo sound = renderEffect(effect, variant);
        if (!effect.wide)
            for (std::size_t n = 0; n < sound.size(); ++n)
                sound.left[n] = sound.right[n] = (sound.left[n] + sound.right[n]) / 2;
        if (effect.loop > 0) foldTail(sound, effect.loop);
        // `level` shifts the target: at 3 it is -14 dB, and a sound whose loudest moment has -20
        // dB is raised by 6 dB.
        amplify(sound, gainOf(effectLoudness + effect.level - loudestMoment(sound, 0.2)));
        limitPeaks(sound, ceiling, effect.loop > 0);
        // A loop keeps its full length, for a cut or a fade would be heard at each turn. Trimming
        // may follow the limiter, as it only lowers samples.
        if (effect.loop == 0) trim(sound);
        const std::string number = effect.variants > 1 ? "_" + std::to_string(variant + 1) : "";
        writeSound(work, effect.name + number, sound, effect.wide ? 2 : 1);
    }
}

AddKind sounds{{.name = "sounds", .plan = [](Project& project) {
    std::vector<Job> jobs;
    // The jobs hold copies of the file name or effect, as they outlive these loop variables.
    for (const std::string& file : project.files(".tune"))
        jobs.push_back({.name = file, .seconds = 6, .work = [file](Work& work) { makeTune(work, file); }});
    for (const std::string& file : project.files(".sounds"))
        for (const Effect& effect : readEffects(project.lines(file)))
            jobs.push_back({.name = effect.name,
                            .settings = effect.source,
                            .seconds = 0.3 * effect.variants,
                            .work = [effect](Work& work) { makeEffect(work, effect); }});
    return jobs;
}}};

}

}
