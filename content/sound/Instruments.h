#pragma once
// Each instrument plays a whole line of notes at once, because real ones carry something over from note to note
// (ringing strings, breath).

#include <string_view>
#include <vector>

#include "content/sound/Signal.h"

namespace content::sound {

struct Note {
    double start = 0, length = 0;  // seconds
    double pitch = 60;             // MIDI number
    double force = 0.5;            // 0 whispered .. 1 with full strength
    double growth = 0;             // how much force a held note gains until its end
    double slideFrom = 0;          // the note starts this many semitones off its pitch, and slides to it
    bool shake = false;            // deep vibrato
    bool roll = false;             // quick repeated strokes for the whole length
    char stroke = 0;               // for drums: the kind of stroke
};

using Notes = std::vector<Note>;
using Instrument = void (*)(const Notes&, Dice, Stereo& out);

void playZither(const Notes&, Dice, Stereo& out);
void playFlute(const Notes&, Dice, Stereo& out);
void playStrings(const Notes&, Dice, Stereo& out);
void playBells(const Notes&, Dice, Stereo& out);
void playDrums(const Notes&, Dice, Stereo& out);

inline constexpr struct {
    std::string_view name;
    Instrument play;
} instruments[] = {
    {"zither", playZither}, {"flute", playFlute}, {"strings", playStrings}, {"bells", playBells}, {"drums", playDrums}};

}
