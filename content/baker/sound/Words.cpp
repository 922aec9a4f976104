/*
 * Parses the values and lines of recipes and scores, and draws random numbers for them. Line
 * splits a row into words and options. Value turns a text into terms, each with a range and a
 * time; draw() picks a number from each range with a Chance and returns a Curve, which can then be
 * asked for its value at any time. Malformed values throw while they are parsed, and draw()
 * doesn't check again.
 */
#include "content/baker/sound/Words.h"

#include "content/baker/Number.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>

namespace Baker {

namespace {

// Rejects words such as "inf" or "0x10" before readNumber() sees them.
double toNumber(const std::string& text) {
    if (text.find_first_not_of("+-.0123456789e") != std::string::npos)
        throw std::runtime_error("\"" + text + "\" isn't a number");
    return readNumber(text);
}

// Returns the first point later than `time`, or one past the last. There must be at least one
// point, and they must be in order of time.
const Curve::Point* after(const std::vector<Curve::Point>& points, double time) {
    const auto next =
        std::find_if(points.begin(), points.end(), [&](const auto& p) { return p.time > time; });
    return &*points.begin() + (next - points.begin());
}

}

Chance::Chance(const std::string& name) {
    std::seed_seq seed(name.begin(), name.end());
    mGenerator.seed(seed);
}

// Done by hand because the standard fixes the output of mt19937, but not that of its
// distributions. Dividing by 2^32 gives 0 to just below 1.
double Chance::between(double low, double high) { return low + (high - low) * (mGenerator() / 4294967296.0); }

std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> pieces;
    std::istringstream stream(text);
    // "a,,b" gives three pieces, the middle one empty, but "a," gives one and an empty text none.
    for (std::string piece; std::getline(stream, piece, separator);)
        pieces.push_back(piece);
    return pieces;
}

Line::Line(std::string text) {
    // The space is required so that the # in "F#4" stays part of the note.
    const std::size_t comment = text.starts_with("#") ? 0 : text.find(" #");
    if (comment != std::string::npos)
        text.erase(comment);
    isIndented = text.starts_with(" ");
    std::istringstream stream(text);
    for (std::string word; stream >> word;) {
        const std::size_t equals = word.find('=');
        if (equals == std::string::npos)
            words.push_back(word);
        else
            options[word.substr(0, equals)] = word.substr(equals + 1);
    }
}

std::string Line::text(const std::string& key) const {
    const auto found = options.find(key);
    return found == options.end() ? "" : found->second;
}

double Line::number(const std::string& key, double missing) const {
    return has(key) ? toNumber(text(key)) : missing;
}

double frequencyOf(const std::string& note) {
    constexpr int kSemitones[] = {9, 11, 0, 2, 4, 5, 7};   // of the notes A to G, counted from C
    if (note.size() < 2 || note[0] < 'A' || note[0] > 'G')
        return 0;
    const bool isSharp = note[1] == '#';
    const int octave = std::atoi(note.c_str() + (isSharp ? 2 : 1));
    // Octaves begin at C, 9 semitones below A. A4 is 440 * 2^0, and C4 is 440 * 2^(-9 / 12) =
    // 261.6.
    return 440 * std::exp2((kSemitones[note[0] - 'A'] + isSharp - 9) / 12.0 + octave - 4);
}

double Curve::at(double time) const {
    const Point* next = after(points, time);
    if (next == points.data())
        return points.front().value;
    if (next == points.data() + points.size())
        return points.back().value;
    const Point& last = next[-1];
    // Halfway through 900@0,2600@.05 this is 1750. `next` is later than `time` and `last` isn't,
    // so the divisor is above 0 even if two points share a time.
    return last.value + (next->value - last.value) * (time - last.time) / (next->time - last.time);
}

double Curve::atInOctaves(double time) const {
    const Point* next = after(points, time);
    if (next == points.data() || next == points.data() + points.size())
        return at(time);
    const Point& last = next[-1];
    // Equal times give equal ratios: halfway from 900 to 2600 this is about 1530. The values must
    // be above 0.
    return last.value * std::pow(next->value / last.value, (time - last.time) / (next->time - last.time));
}

Value::Value(const std::string& text) {
    for (const std::string& piece : split(text, ',')) {
        // In "x2~3@.1" the time is .1, and "2~3" remains between the x and the @. Without an @ the
        // time is 0.
        const std::size_t sign = piece.find('@');
        Term term{0, 0, sign == std::string::npos ? 0 : toNumber(piece.substr(sign + 1)),
                  piece.starts_with("x")};
        const std::vector<std::string> ends =
            split(piece.substr(term.isTimesNote, sign - term.isTimesNote), '~');
        const auto end = [](const std::string& word) {
            const double frequency = frequencyOf(word);
            return frequency > 0 ? frequency : toNumber(word);
        };
        if (ends.empty())
            throw std::runtime_error("an empty value");
        // A single number becomes both ends, which tells draw() that nothing is random.
        term.low = end(ends.front());
        term.high = end(ends.back());
        mTerms.push_back(term);
    }
}

Curve Value::draw(Chance& chance, double note) const {
    Curve curve;
    for (const Term& term : mTerms) {
        double value = term.low;
        // A fixed term takes no number from `chance`, so turning it into a range changes all later
        // draws. Ranges above 0 are drawn evenly in octaves: 200~800 is below 400 as often as
        // above.
        if (term.low != term.high)
            value = term.low > 0 && term.high > 0
                        ? std::exp(chance.between(std::log(term.low), std::log(term.high)))
                        : chance.between(term.low, term.high);
        curve.points.push_back({term.time, term.isTimesNote ? value * note : value});
    }
    return curve;
}

}
