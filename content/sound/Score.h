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
    std::map<std::string, std::string> patterns;  // names that stand for notes
    double key = 62;                              // the pitch of the note written as 1
    double beatsPerBar = 4;

    // Reads notes up to the end of `text` and returns how many beats they take.
    double read(const std::string& text, std::vector<BeatNote>& notes) const;

private:
    struct State;
    std::size_t readCell(const std::vector<std::string>& words, std::size_t at, double beat, double beats,
                         State&) const;
    void readNote(const std::string& word, double beat, double beats, State&) const;
    void readPitches(const std::string& word, std::size_t& at, BeatNote sound, State&) const;
    void sweep(const BeatNote& from, double target, State&) const;
    std::vector<std::string> split(const std::string& text, int depth = 0) const;
    double pitchOf(const std::string& word, std::size_t& at) const;
};

Tune readTune(std::vector<Line> lines);
Notes readJingle(const std::string& notes, double key, double beatsPerMinute, Dice);

}
