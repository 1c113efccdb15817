#pragma once

#include <string>
#include <vector>

// Writes a MIDI file from voices such as "celesta c6/8 e6/8 g6+c7/2": an instrument, then notes with their octave and
// length. "+" joins notes to a chord, "r/4" is a rest, "=90" sets how loud the notes after it are struck (1 to 127). A
// whole note lasts two seconds. The voice "drums" takes the numbers of General MIDI's percussion as notes.
// Throws when it can't read a voice.
std::string MidiOf(const std::vector<std::string>& voices);
