#include "content/sound/Score.h"

#include <sstream>

namespace content::sound {

namespace {

// The text of one part in one section, still unread.
struct Passage {
    const Line* line;
    std::string notes;
};
struct Section {
    std::vector<std::string> order;
    std::map<std::string, Passage> passages;
};

// Beats last a little longer where a section ends: the band breathes.
class Clock {
public:
    Clock(double beatsPerMinute, double ease) : beat_(60 / beatsPerMinute), ease_(ease), seconds_{0} {}
    void addSection(double beats, double beatsPerBar) {
        for (int step = 0; step < int(beats * 4 + 0.5); ++step) {
            const double left = beats - step / 4.0;
            const double late = smoothStep((beatsPerBar - left) / beatsPerBar);
            seconds_.push_back(seconds_.back() + beat_ / 4 * (1 + ease_ * late));
        }
    }
    double at(double beat) const {
        const double steps = std::max(0.0, beat * 4);
        const std::size_t i = std::min(std::size_t(steps), seconds_.size() - 2);
        return seconds_[i] + (steps - double(i)) * (seconds_[i + 1] - seconds_[i]) + std::min(0.0, beat) * beat_;
    }
    double end() const { return seconds_.back(); }

private:
    double beat_, ease_;
    std::vector<double> seconds_;
};

// Nobody plays like a clock: small errors of time, weight on the strong beats,
// chords broken upwards.
Notes perform(const std::vector<BeatNote>& notes, const Clock& clock, double beatsPerBar, double loopEnd, Dice dice) {
    Notes line;
    double lean = 0;
    for (std::size_t i = 0; i < notes.size(); ++i) {
        const BeatNote& sound = notes[i];
        Note note = sound.note;
        const double inBar = std::fmod(sound.beat + 1e-6, beatsPerBar), inBeat = std::fmod(sound.beat + 1e-6, 1.0);
        note.force += inBar < 0.01 ? 0.05 : inBeat < 0.01 ? 0.0 : -0.05;
        note.force = std::clamp(note.force + dice.around(0.035), 0.08, 1.0);
        lean = 0.7 * lean + dice.around(0.005);
        note.start = clock.at(sound.beat) + lean + 0.006;
        if (note.stroke == 0 && i > 0 && notes[i - 1].beat == sound.beat)
            note.start = line.back().start + 0.022 + dice.around(0.006);
        note.length = std::max(0.05, clock.at(sound.beat + sound.beats) - clock.at(sound.beat));
        if (note.start < 0) note.start += loopEnd;  // what leads into the first beat sounds at the end of the loop
        line.push_back(note);
    }
    std::stable_sort(line.begin(), line.end(), [](const Note& a, const Note& b) { return a.start < b.start; });
    return line;
}

double number(std::istream& words, const std::string& what) {
    double value;
    if (!(words >> value)) fail("a number should follow '" + what + "'");
    return value;
}

double readKey(const std::string& name) {  // such as D4 or F#3
    static const std::string letters = "C D EF G A B";
    const std::size_t step = name.empty() ? std::string::npos : letters.find(name[0]);
    if (step == std::string::npos || name.size() < 2) fail("'" + name + "' is no key");
    return double(step) + (name[1] == '#' ? 1 : 0) + 12 * (name.back() - '0' + 1);
}

}

Tune readTune(std::vector<Line> lines) {
    if (lines.empty()) fail("an empty tune");
    NoteReader reader;
    double tempo = 80, ease = 0.06;
    std::string form;
    std::vector<std::string> partNames;
    std::vector<Part> parts;
    std::map<std::string, Section> sections;
    Section* section = nullptr;
    const Line* at = &lines.front();  // what is being read, for errors
    try {
        for (const Line& line : lines) {
            at = &line;
            std::istringstream words(line.text);
            std::string first, rest;
            words >> first;
            const auto part = std::find(partNames.begin(), partNames.end(), first);
            if (first[0] == '[') {
                section = &sections[first.substr(1, first.find(']') - 1)];
            } else if (section && part != partNames.end()) {
                std::getline(words, rest);
                Passage& passage = section->passages.try_emplace(first, Passage{at, ""}).first->second;
                passage.notes += " " + rest;
            } else if (first == "tempo") {
                tempo = number(words, first);
            } else if (first == "ease") {
                ease = number(words, first);
            } else if (first == "beats") {
                reader.beatsPerBar = number(words, first);
            } else if (first == "key") {
                words >> rest;
                reader.key = readKey(rest);
            } else if (first == "form") {
                std::getline(words, form);
            } else if (first == "part") {
                std::string name, instrument, setting;
                words >> name >> instrument;
                Part fresh;
                fresh.name = name;
                fresh.play = findInstrument(instrument);
                if (!fresh.play) fail("no instrument is called '" + instrument + "'");
                while (words >> setting) {
                    if (setting == "level") fresh.level = number(words, setting);
                    else if (setting == "side") fresh.side = number(words, setting);
                    else if (setting == "hall") fresh.hall = number(words, setting);
                    else fail("a part has no '" + setting + "'");
                }
                partNames.push_back(name);
                parts.push_back(fresh);
            } else if (words >> rest && rest == "=") {
                std::getline(words, reader.patterns[first]);
            } else {
                fail("'" + first + "' is neither a part nor a setting");
            }
        }

        Clock clock(tempo, ease);
        std::vector<std::vector<BeatNote>> played(parts.size());
        std::istringstream order(form);
        double start = 0;
        for (std::string name; order >> name;) {
            if (!sections.count(name)) fail("section [" + name + "] is missing");
            double longest = 0;
            std::vector<std::pair<std::size_t, std::vector<BeatNote>>> passages;
            std::vector<double> lengths;
            for (auto& [part, passage] : sections[name].passages) {
                at = passage.line;
                std::vector<BeatNote> notes;
                lengths.push_back(reader.read(passage.notes, notes));
                longest = std::max(longest, lengths.back());
                passages.emplace_back(
                    std::size_t(std::find(partNames.begin(), partNames.end(), part) - partNames.begin()),
                    std::move(notes));
            }
            for (std::size_t i = 0; i < passages.size();
                 ++i) {  // a short passage is repeated until the section is full
                if (std::fmod(longest + 1e-6, lengths[i]) > 1e-3)
                    fail("in [" + name + "] '" + partNames[passages[i].first] + "' lasts " +
                         std::to_string(int(lengths[i])) + " beats, not a share of " + std::to_string(int(longest)));
                for (double from = 0; from < longest - 1e-6; from += lengths[i])
                    for (BeatNote note : passages[i].second) {
                        note.beat += start + from;
                        played[passages[i].first].push_back(note);
                    }
            }
            clock.addSection(longest, reader.beatsPerBar);
            start += longest;
        }
        if (start == 0) fail("'form' names no section");
        Tune tune{clock.end(), parts};
        for (std::size_t i = 0; i < parts.size(); ++i)
            tune.parts[i].line = perform(played[i], clock, reader.beatsPerBar, tune.length, Dice(std::uint32_t(i + 1)));
        return tune;
    } catch (const Error& problem) {
        at->fail(problem.what());
    }
}

Notes readJingle(const std::string& notes, double key, double beatsPerMinute, Dice dice) {
    NoteReader reader;
    reader.key = key;
    std::vector<BeatNote> played;
    Clock clock(beatsPerMinute, 0);
    const double beats = reader.read(notes, played);
    clock.addSection(beats + 1, 4);
    double early = 0;  // a sweep before the first beat moves everything back
    for (const BeatNote& note : played) early = std::min(early, note.beat);
    for (BeatNote& note : played) note.beat -= early;
    return perform(played, clock, 64, 0, dice);
}

}
