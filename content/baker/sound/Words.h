#pragma once

#include <map>
#include <random>
#include <string>
#include <vector>

namespace Baker {

// Random numbers. The seed is the name of a sound, so that baking it again gives the same file.
class Chance {
public:
    explicit Chance(const std::string& name);
    double between(double low, double high);

private:
    std::mt19937 mGenerator;
};

// A line of a recipe or a score: words, and options written as key=value. " #" starts a comment.
struct Line {
    explicit Line(std::string text);

    bool has(const std::string& key) const { return options.count(key) != 0; }
    double number(const std::string& key, double missing) const;
    std::string text(const std::string& key) const;

    bool isIndented = false;
    std::vector<std::string> words;
    std::map<std::string, std::string> options;
};

std::vector<std::string> split(const std::string& text, char separator);

// 440 for "A4"; 0 if it isn't a note.
double frequencyOf(const std::string& note);

// What Value::draw() returns for one sound event: a number, or a curve over the seconds of the event.
struct Curve {
    struct Point {
        double time, value;
    };
    std::vector<Point> points;

    bool isSteady() const { return points.size() == 1; }
    double at(double time) const;            // straight lines between the points
    double atInOctaves(double time) const;   // straight lines on a logarithmic scale
};

// A number (3), a note (A4), a multiple of the note asked for (x2), a random number for each event (2~5), or
// a curve of these (900@0,2600@.05).
class Value {
public:
    explicit Value(const std::string& text);
    Curve draw(Chance& chance, double note) const;

private:
    struct Term {
        double low, high, time;
        bool isTimesNote;
    };
    std::vector<Term> mTerms;
};

}
