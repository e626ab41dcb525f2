#pragma once
// Reads tunes written in numbered notation (see texts/*.tune).

#include <map>
#include <string>
#include <vector>

#include "content/shared/Source.h"
#include "content/sound/Instruments.h"

namespace content::sound {

struct Part {
    std::string name;
    Instrument play = nullptr;
    double level = 0;   // dB
    double side = 0;    // -1 left .. 1 right
    double hall = 0.3;  // reverb
    Notes line;
};

struct Tune {
    double length = 0;  // seconds, then it starts anew
    std::vector<Part> parts;
};

// Notes with times still in beats.
struct BeatNote {
    double beat = 0, beats = 1;
    Note note;
};

class NoteReader {
public:
    std::map<std::string, Line> patterns;  // names that stand for notes
    double key = 62;                       // the pitch of the note written as 1
    double beatsPerBar = 4;

    // Reads lines of notes and returns how many beats they take.
    double read(const std::vector<Line>& lines, std::vector<BeatNote>& notes) const;

private:
    struct State;
    std::size_t readCell(const std::vector<Line>& words, std::size_t at, double beat, double beats, State&) const;
    void readNote(const Line& written, double beat, double beats, State&) const;
    void readPitches(const Line& written, std::size_t& at, BeatNote sound, State&) const;
    void sweep(const BeatNote& from, double target, State&) const;
    std::vector<Line> split(const Line& notes, int depth = 0) const;  // each word with its place in the source
    double pitchOf(const Line& written, std::size_t& at) const;
};

double readAboveZero(Line&);
Tune readTune(std::vector<Line> lines);
Notes readJingle(const Line& notes, double key, double beatsPerMinute, Dice);

}
