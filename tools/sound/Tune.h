// Music written as chords, a melody and a form.
//     speed 68                                       beats a minute; "swing 0.56" may follow
//     chords A : Dm7 G7 Cmaj7 Am7                    a bar of four beats each
//     melody A : A4:1.5 F4:0.5 E4 D4 | B4:3 -        notes and how many beats they last; "-" is a rest
//     play left piano 46 : 1.3.5.3.                  how an instrument plays each chord, and how hard: eighths
//                                                    (more than 8 signs share the bar); 1 is its lowest note, 4 or 5
//                                                    the first an octave up, X all at once, "." holds, "-" is a rest
//     play air slow 34 : hold                        the whole chord, a bar long
//     play beat drums 50 : k.h.s.h.
//     form : A(left) A(left flute) A(air piano*1)    who plays in each pass: such lines, or the melody's instruments;
//                                                    "flute=70*1" that hard, and an octave higher
#pragma once
#include <map>
#include <string>

#include "Orchestra.h"

class Tune {
public:
    explicit Tune(const std::string& text);  // throws if something is wrong with it
    double Seconds() const { return beats * 60 / beatsPerMinute; }
    const std::vector<Note>& Notes() const { return notes; }

private:
    struct Chord {
        int root;
        std::vector<int> steps;  // semitones above it
    };
    struct Part {
        std::string instrument;
        int strength;
        std::string pattern;
    };
    double beatsPerMinute = 80, swing = 0.5, beats = 0;
    std::map<std::string, std::vector<Chord>> chords;
    std::map<std::string, std::string> melodies;
    std::map<std::string, Part> parts;
    std::vector<Note> notes;
    std::mt19937 random{7};

    static Chord ReadChord(const std::string& name);
    void Perform(const std::string& form);
    void Accompany(const Part& part, const std::vector<Chord>& chords);
    void Sing(const std::string& player, const std::string& melody, const std::vector<Chord>& chords);
    void Add(const std::string& instrument, int key, double beat, double length, int strength, bool isMelody = false);
    double TimeOf(double beat) const;
};
