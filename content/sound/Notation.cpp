// Numbered notation: 1 to 7 are the steps of the scale, each word lasts a beat.
#include "content/sound/Score.h"

namespace content::sound {

namespace {

// Known only between beats: within brackets, these words are read as notes and rejected.
const std::map<std::string, double> dynamics = {{"pp", 0.22}, {"p", 0.34}, {"mp", 0.46},
                                                {"mf", 0.58}, {"f", 0.74}, {"ff", 0.92}};
const std::string drumStrokes = "DdtkKcgG";
// The leading 0 lets the digit serve as index: 5 gives 7 semitones.
constexpr int scaleSteps[8] = {0, 0, 2, 4, 5, 7, 9, 11};

// The zither's next string above (1) or below (-1) a pitch, in its five-note tuning.
double stringBeside(double pitch, double key, int direction) {
    // No gap in this tuning exceeds three semitones, so four tries are enough. With key 60, the
    // string above 64 is 67, and the one below 60 is 57.
    for (int by = 1; by < 5; ++by) {
        const int step = ((int(std::lround(pitch - key)) + direction * by) % 12 + 12) % 12;
        if (step == 0 || step == 2 || step == 4 || step == 7 || step == 9) return pitch + direction * by;
    }
    return pitch;
}

}

struct NoteReader::State {
    std::vector<BeatNote>& notes;
    // The range runs from `latest` up to, but not including, `latestEnd`. It is empty at the start
    // and after a rest, so a `-` there just lets time pass.
    std::size_t latest = 0, latestEnd = 0;  // the notes that a `-` prolongs
    struct Mark {
        double beat, force;
    };
    // Sorted by beat, because read() appends them as it goes. The first entry makes sure that some
    // mark applies at every beat.
    std::vector<Mark> marks{{0, 0.58}};  // dynamics
    std::vector<double> swells{};        // beats where `<` or `>` stands

    // The force at a beat. After `<` or `>`, it moves evenly to that of the next mark.
    double forceAt(double when, bool atEnd) const {
        // At a note's end, a mark on that very beat isn't counted yet, so a swell can lead right
        // up to it; at a note's start it is.
        const double reached = atEnd ? when - 1e-6 : when + 1e-6;
        std::size_t i = marks.size() - 1;
        while (i > 0 && marks[i].beat > reached) --i;
        const double force = marks[i].force;
        // With p and `<` at beat 0 and f at beat 4, beat 2 gives 0.34 + 0.40 * 2 / 4 = 0.54.
        // Without a later mark, a swell changes nothing. The marks alone decide whether it rises
        // or falls.
        for (double from : swells)
            if (i + 1 < marks.size() && from >= marks[i].beat - 1e-6 && from <= reached)
                return force + (marks[i + 1].force - force) * (when - from) / std::max(1e-6, marks[i + 1].beat - from);
        return force;
    }
};

std::vector<Line> NoteReader::split(const Line& notes, int depth) const {
    // Patterns may name other patterns, and one that leads back to itself would otherwise recurse
    // without end.
    if (depth > 8) notes.fail("a pattern contains itself");
    std::vector<Line> words;
    std::string word;
    const auto add = [&](const std::string& text) { words.push_back(notes.part(text)); };
    const auto finish = [&] {
        if (auto* pattern = findIn(patterns, word)) {
            for (Line& inner : split(*pattern, depth + 1)) words.push_back(std::move(inner));
        } else if (!word.empty()) {
            add(word);
        }
        word.clear();
    };
    for (char c : notes.text) {
        // Brackets and bar lines end a word and are words themselves, so `(1 2)|` needs no more
        // spaces.
        if (c == ' ' || c == '\t' || c == '(' || c == ')' || c == '|') {
            finish();
            if (c == '(' || c == ')' || c == '|') add({c});
        } else {
            word += c;
        }
    }
    // The last word has no separator behind it to finish it.
    finish();
    return words;
}

// Moves `at` past what it reads, so the caller can go on with the rest of the word. With key 60,
// `#4'` is 60 + 1 + 5 + 12 = 78.
double NoteReader::pitchOf(const Line& written, std::size_t& at) const {
    const std::string& word = written.text;
    double pitch = key;
    if (at < word.size() && word[at] == '#') {
        pitch += 1;
        ++at;
    }
    if (at >= word.size() || word[at] < '1' || word[at] > '7') written.fail("'" + word + "' is no note");
    pitch += scaleSteps[word[at++] - '0'];
    for (; at < word.size() && (word[at] == '\'' || word[at] == ','); ++at) pitch += word[at] == ',' ? -12 : 12;
    return pitch;
}

// A sweep over the strings that arrives at `target` on the beat.
void NoteReader::sweep(const BeatNote& from, double target, State& state) const {
    std::vector<double> swept;
    const int direction = target > from.note.pitch ? 1 : -1;
    // Stops at or beyond the target, which the caller adds itself. With key 60, `1>5` sweeps over
    // 60, 62 and 64.
    for (double p = from.note.pitch; (target - p) * direction > 0.5; p = stringBeside(p, key, direction))
        swept.push_back(p);
    for (std::size_t i = 0; i < swept.size(); ++i) {
        // Counts back from the beat: three notes start 0.225, 0.15 and 0.075 beats before it, even
        // if that lies before the music's start.
        BeatNote quick{from.beat - 0.075 * double(swept.size() - i), 0.075, {}};
        quick.note.pitch = swept[i];
        quick.note.force = 0.24 + 0.14 * double(i) / double(swept.size());  // softer than the usual 0.5
        state.notes.push_back(quick);
    }
}

// A pitch with its ornament and sweep, and the other notes of its chord.
void NoteReader::readPitches(const Line& written, std::size_t& at, BeatNote sound, State& state) const {
    const std::string& word = written.text;
    const char ornament = word[0] == '/' || word[0] == '\\' || word[0] == '^' ? word[at++] : ' ';
    // Kept because a flick delays sound.beat, while a sweep still aims at the written beat.
    const double beat = sound.beat;
    sound.note.pitch = pitchOf(written, at);
    if (ornament == '^') {  // a flick from the next higher string
        BeatNote flick{beat, 0.09, sound.note};
        flick.note.pitch = stringBeside(sound.note.pitch, key, 1);
        flick.note.force = 0.4;
        state.notes.push_back(flick);
        // The flick takes its 0.09 beats from the main note, so the end stays in place.
        sound.beat += flick.beats;
        sound.beats -= flick.beats;
    } else if (ornament != ' ') {
        // Negative for `/`, which comes from below: `/5` slides up from 3, three semitones lower.
        sound.note.slideFrom = stringBeside(sound.note.pitch, key, ornament == '/' ? -1 : 1) - sound.note.pitch;
    }
    if (at < word.size() && word[at] == '>') {
        const double target = pitchOf(written, ++at);
        sweep({beat, 0, sound.note}, target, state);
        sound.note.pitch = target;
    }
    state.notes.push_back(sound);
    while (at < word.size() && word[at] == '+') {
        // Chord notes share the beat, length and delay of the first, but not its slide.
        BeatNote more = sound;
        more.note.pitch = pitchOf(written, ++at);
        more.note.slideFrom = 0;
        state.notes.push_back(more);
    }
}

void NoteReader::readNote(const Line& written, double beat, double beats, State& state) const {
    const std::string& word = written.text;
    const std::size_t first = state.notes.size();
    BeatNote sound{beat, beats, {}};
    std::size_t at = 0;
    for (; at < word.size() && drumStrokes.find(word[at]) != std::string::npos; ++at) {
        sound.note.stroke = word[at];
        state.notes.push_back(sound);
    }
    if (at == 0) readPitches(written, at, sound, state);
    // The signs behind a word apply to all its notes, including a flick or sweep, and `!` adds up
    // when repeated.
    for (; at < word.size(); ++at)
        for (std::size_t i = first; i < state.notes.size(); ++i) {
            Note& note = state.notes[i].note;
            if (word[at] == '~') note.shake = true;
            else if (word[at] == '*') note.roll = true;
            else if (word[at] == '!') note.force += 0.14;
            else written.fail("'" + word + "' is no note");
        }
    state.latest = first;
    // Flicks (0.09) and sweeps (0.075) fall under 0.1 beats, so a `-` won't prolong them. If the
    // main note is that short too, the search ends at the word's last note.
    while (state.notes[state.latest].beats < 0.1 && state.latest + 1 < state.notes.size())
        ++state.latest;  // the main note, not the quick notes before it
    state.latestEnd = state.notes.size();
}

// Returns the index of the word after the cell.
std::size_t NoteReader::readCell(const std::vector<Line>& words, std::size_t at, double beat, double beats,
                                 State& state) const {
    const std::string& word = words[at].text;
    if (word == "(") {  // notes in brackets share one beat
        std::size_t end = at + 1, count = 0;
        for (int depth = 0; end < words.size() && (depth > 0 || words[end].text != ")"); ++end) {
            // An inner bracket counts as one item, whatever it holds. From beat 4, `(1 (2 3))`
            // puts 1 at 4 for half a beat, then 2 at 4.5 and 3 at 4.75 for a quarter each.
            if (depth == 0) ++count;
            depth += words[end].text == "(" ? 1 : words[end].text == ")" ? -1 : 0;
        }
        if (end == words.size() || count == 0) words[at].fail("a bracket is left open or empty");
        double inner = beat;
        for (std::size_t i = at + 1; i < end; inner += beats / double(count))
            i = readCell(words, i, inner, beats / double(count), state);
        return end + 1;
    }
    if (word == "-") {
        // Adds this cell's share, which may be less than a beat: in `1 (- 2)`, the 1 lasts 1.5
        // beats.
        for (std::size_t i = state.latest; i < state.latestEnd; ++i) state.notes[i].beats += beats;
    } else if (word == "0") {
        state.latest = state.latestEnd;
    } else {
        readNote(words[at], beat, beats, state);
    }
    return at + 1;
}

double NoteReader::read(const std::vector<Line>& lines, std::vector<BeatNote>& notes) const {
    // Collected apart from `notes`, so that the dynamics below touch only what this call has read.
    std::vector<BeatNote> fresh;
    State state{fresh};
    std::vector<Line> words;
    for (const Line& line : lines) std::ranges::move(split(line), std::back_inserter(words));
    double beat = 0, barStart = 0;
    int bar = 1;
    for (std::size_t at = 0; at < words.size();) {
        const std::string& word = words[at].text;
        if (word == "|") {
            // A bar line closes the bar before it, so none may stand at the very start, and the
            // last bar may go unchecked.
            if (std::abs(beat - barStart - beatsPerBar) > 1e-6)
                words[at].fail("bar " + std::to_string(bar) + " has " + std::to_string(int(beat - barStart)) +
                               " beats");
            ++bar;
            barStart = beat;
            ++at;
        } else if (auto* mark = findIn(dynamics, word)) {
            state.marks.push_back({beat, *mark});
            ++at;
        } else if (word == "<" || word == ">") {
            state.swells.push_back(beat);
            ++at;
        } else {
            at = readCell(words, at, beat, 1, state);
            beat += 1;
        }
    }
    // Has to wait until everything is read: a swell depends on the mark after it, and a `-` may
    // still lengthen a note.
    for (BeatNote& sound : fresh) {
        const double force = state.forceAt(sound.beat, false);
        // What differs from 0.5 is the note's own accent: `5!` under mf becomes 0.64 + 0.58 - 0.5
        // = 0.72.
        sound.note.force += force - 0.5;  // 0.5 is Note's default
        sound.note.growth = state.forceAt(sound.beat + sound.beats, true) - force;
    }
    // Not sorted by beat, since a sweep can begin before notes that were added earlier.
    notes.insert(notes.end(), fresh.begin(), fresh.end());
    return beat;
}

}
