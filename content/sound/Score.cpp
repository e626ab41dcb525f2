/*
 * Turns the text of a tune into notes timed in seconds for each part. Score first takes in all
 * lines, keeping the notes of sections unread; play() then reads the sections in the order of the
 * form, with times in beats, while a Clock learns how long each beat lasts. At the end perform()
 * turns beats into seconds. Because notes are read so late, the key and the beats per bar last set
 * hold for the whole tune, but a part has to be declared before its notes. A jingle takes the same
 * path without a Score.
 */
#include "content/sound/Score.h"

#include "content/shared/Words.h"

namespace content::sound {

namespace {

using Section = std::map<std::string, std::vector<Line>>;  // the notes of each part, still unread

// Slows down a little in the last bar of each section.
class Clock {
public:
    Clock(double beatsPerMinute, double ease) : beat_(60 / beatsPerMinute), ease_(ease), seconds_{0} {}
    // Sections are appended in playing order, in steps of a quarter beat; the length is rounded to
    // whole steps.
    void addSection(double beats, double beatsPerBar) {
        for (int step = 0; step < int(beats * 4 + 0.5); ++step) {
            const double left = beats - step / 4.0;
            // With 8 beats and 4 in a bar, the last argument is 0 at beat 4 and 0.5 at beat 6, so
            // only the last bar slows down.
            const double late = smooth(0, 1, (beatsPerBar - left) / beatsPerBar);
            seconds_.push_back(seconds_.back() + beat_ / 4 * (1 + ease_ * late));
        }
    }
    // Interpolates between quarter beats: beat 1.1 is step 4.4, so 0.4 of the way from entry 4 to
    // entry 5. Beats below 0 count back at the plain tempo, and beats past the end go on at the
    // pace of the last step. At least one step must have been added, or `size() - 2` wraps around.
    double at(double beat) const {
        const double steps = std::max(0.0, beat * 4);
        const std::size_t i = std::min(std::size_t(steps), seconds_.size() - 2);
        return seconds_[i] + (steps - double(i)) * (seconds_[i + 1] - seconds_[i]) + std::min(0.0, beat) * beat_;
    }
    double end() const { return seconds_.back(); }

private:
    double beat_, ease_;
    // The time at which each quarter beat starts, plus the end of the last one.
    std::vector<double> seconds_;
};

// Plays as a person would: with small errors of time, strong beats louder, and a chord's notes one after another.
Notes perform(const std::vector<BeatNote>& notes, const Clock& clock, double beatsPerBar, double loopEnd, Dice dice) {
    Notes line;
    double lean = 0;
    for (std::size_t i = 0; i < notes.size(); ++i) {
        const BeatNote& sound = notes[i];
        Note note = sound.note;
        // The 1e-6 lets a beat that rounding left just under a whole number still count as that
        // number.
        const double inBar = std::fmod(sound.beat + 1e-6, beatsPerBar), inBeat = std::fmod(sound.beat + 1e-6, 1.0);
        note.force += inBar < 0.01 ? 0.05 : inBeat < 0.01 ? 0.0 : -0.05;
        note.force = std::clamp(note.force + dice.around(0.035), 0.08, 1.0);
        // Each note keeps 0.7 of the lean before it, so neighbours drift together, yet old errors
        // fade instead of adding up.
        lean = 0.7 * lean + dice.around(0.005);
        note.start = clock.at(sound.beat) + lean + 0.006;
        // A chord is known by exactly equal beats of neighbours. The line is sorted only after the
        // loop, so `line.back()` is still the note written before this one. Drum strokes on one
        // beat are not spread.
        if (note.stroke == 0 && i > 0 && notes[i - 1].beat == sound.beat)
            note.start = line.back().start + 0.022 + dice.around(0.006);
        note.length = std::max(0.05, clock.at(sound.beat + sound.beats) - clock.at(sound.beat));
        if (note.start < 0) note.start += loopEnd;  // notes before the first beat sound at the end of the loop
        line.push_back(note);
    }
    // Random errors and notes moved to the end of the loop can break the order of time.
    std::stable_sort(line.begin(), line.end(), [](const Note& a, const Note& b) { return a.start < b.start; });
    return line;
}

double readKey(Line& line) {  // such as D4 or F#3
    // The place of a letter is its distance from C in semitones, with blanks for the black keys.
    // D4 gives 2 + 12 * 5 = 62, and F#3 gives 5 + 1 + 12 * 4 = 54.
    static const std::string letters = "C D EF G A B";
    const std::string name = line.word("a key");
    const std::size_t step = name.empty() ? std::string::npos : letters.find(name[0]);
    if (step == std::string::npos || name.size() < 2) line.fail("'" + name + "' is no key");
    return double(step) + (name[1] == '#' ? 1 : 0) + 12 * (name.back() - '0' + 1);
}

// The text of a tune: settings, parts and sections.
class Score {
public:
    void read(Line& line);
    Tune play();

private:
    void readPart(Line& line);
    void readForm(Line& line);
    double playSection(const Line& name, double start);  // returns its length in beats

    NoteReader notes_;
    double tempo_ = 80, ease_ = 0.06;
    std::vector<Line> form_;  // names of the sections in the order in which they are played
    std::vector<Part> parts_;
    std::map<std::string, Section> sections_;
    Section* section_ = nullptr;                 // the section of the notes that follow
    std::vector<std::vector<BeatNote>> played_;  // the notes of each part
};

void Score::readPart(Line& line) {
    static constexpr Option<Part> options[] = {{"level", &Part::level}, {"side", &Part::side}, {"hall", &Part::hall}};
    Part part{.name = line.word("a name")};
    part.play = wordOf(line, instruments, line.word("an instrument")).play;
    readOptions(line, part, options);
    parts_.push_back(part);
}

void Score::readForm(Line& line) {
    form_.clear();
    // Names are kept as lines so that playSection() can report a missing section at the place
    // where the form names it. The sections themselves may follow later.
    for (const std::string& name : line.words()) form_.push_back(line.part(name));
}

void Score::read(Line& line) {
    static constexpr Option<Score> settings[] = {
        {"tempo", [](Score& score, Line& line) { score.tempo_ = readAboveZero(line); }},
        {"ease", &Score::ease_},
        {"beats", [](Score& score, Line& line) { score.notes_.beatsPerBar = readAboveZero(line); }},
        {"key", [](Score& score, Line& line) { score.notes_.key = readKey(line); }},
        {"form", [](Score& score, Line& line) { score.readForm(line); }},
        {"part", [](Score& score, Line& line) { score.readPart(line); }}};
    // The first word is taken from a copy, because readOptions() needs the whole line, with the
    // name of the setting.
    Line words = line;
    const std::string first = words.word();
    const bool isPart = contains(parts_, first, &Part::name);
    // "[verse]" gives "verse". A header seen again continues its section, and the pointer stays
    // valid as a map does not move its elements.
    if (first[0] == '[') section_ = &sections_[first.substr(1, first.find(']') - 1)];
    else if (section_ && isPart) (*section_)[first].push_back(line.part(words.rest()));
    else if (words.take("=")) notes_.patterns.insert_or_assign(first, line.part(words.rest()));
    else readOptions(line, *this, settings);
}

double Score::playSection(const Line& name, double start) {
    auto* section = findIn(sections_, name.text);
    if (!section) name.fail("section [" + name.text + "] is missing");
    struct Played {
        const Line& line;
        std::size_t part;
        std::vector<BeatNote> notes;
        double beats;
    };
    std::vector<Played> passages;
    double longest = 0;
    for (const auto& [partName, lines] : *section) {
        // `part` starts at 0 and is counted up to the part's index below. The name is bound to be
        // found, since read() files notes only under names in parts_.
        Played played{.line = lines.front()};
        played.beats = notes_.read(lines, played.notes);
        longest = std::max(longest, played.beats);
        while (parts_[played.part].name != partName) ++played.part;
        passages.push_back(std::move(played));
    }
    // With longest 16, a passage of 4 beats fits (remainder 0.000001) but one of 6 does not
    // (remainder about 4). A passage of 0 beats beside a longer one is refused too, as its repeats
    // would never advance.
    for (const Played& passage : passages) {  // a short one is repeated until the section is full
        if (passage.beats == 0 ? longest > 0 : std::fmod(longest + 1e-6, passage.beats) > 1e-3)
            passage.line.fail("in [" + name.text + "] '" + parts_[passage.part].name + "' lasts " +
                              std::to_string(int(passage.beats)) + " beats, not a share of " +
                              std::to_string(int(longest)));
        // The margin prevents one repeat too many when a sum of fractions ends just below longest.
        for (double from = 0; from < longest - 1e-6; from += passage.beats)
            for (BeatNote note : passage.notes) {
                note.beat += start + from;
                played_[passage.part].push_back(note);
            }
    }
    return longest;
}

Tune Score::play() {
    Clock clock(tempo_, ease_);
    played_.assign(parts_.size(), {});
    double start = 0;
    for (const Line& name : form_) {
        const double beats = playSection(name, start);
        clock.addSection(beats, notes_.beatsPerBar);
        start += beats;
    }
    // Also reached when all the sections named last 0 beats.
    if (start == 0) fail("'form' names no section");
    Tune tune{clock.end(), parts_};
    // Performed only now, because the clock must know all sections and the loop's full length.
    // Each part has a fixed seed of its own, so parts err differently but in the same way on each
    // run.
    for (std::size_t i = 0; i < parts_.size(); ++i)
        tune.parts[i].line = perform(played_[i], clock, notes_.beatsPerBar, tune.length, diceOf(std::uint32_t(i + 1)));
    return tune;
}

}

// Tempo and beats per bar are used as divisors, so 0 must not get through.
double readAboveZero(Line& line) {
    const double number = line.value();
    if (number <= 0) line.fail("expected a number above 0");
    return number;
}

Tune readTune(std::vector<Line> lines) {
    if (lines.empty()) fail("an empty tune");
    Score score;
    for (Line& line : lines) score.read(line);
    return score.play();
}

Notes readJingle(const Line& notes, double key, double beatsPerMinute, Dice dice) {
    NoteReader reader;
    reader.key = key;
    std::vector<BeatNote> played;
    Clock clock(beatsPerMinute, 0);
    const double beats = reader.read({notes}, played);
    // The spare beat gives the clock steps to work with even if the line holds no beats. With an
    // ease of 0 the bar length has no effect.
    clock.addSection(beats + 1, 4);
    double early = 0;  // below 0 if a sweep over the strings starts early: then all notes are shifted
    for (const BeatNote& note : played) early = std::min(early, note.beat);
    // If the earliest note is at -0.25, all move 0.25 later, and the gaps between them stay.
    for (BeatNote& note : played) note.beat -= early;
    // A bar of 64 beats leaves just the opening beat accented in a jingle of up to 64 beats; a
    // loop end of 0 means nothing is moved to the end.
    return perform(played, clock, 64, 0, dice);
}

}
