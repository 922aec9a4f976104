/*
 * Turns curves into bytes and back, in the layout that the flags choose. Both directions send each
 * key through passKey, with either a KeyReader or a KeyWriter, so the order of a key's fields is
 * laid down in one place. What comes after the keys is spelled out separately in read and write:
 * loop types and length for raw data, then the easings of tweened curves. Those two parts have to
 * be changed together.
 */
#include "engine/scene/CurveCoding.h"

#include "engine/core/Assert.h"
#include "engine/core/BinaryReader.h"
#include "engine/scene/CurveKinds.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Tessaro {

namespace {

using Range = CurveCoding::Range;

// Code 0 is reserved for the number 0, so one byte leaves the codes 1 to 255, with 254 steps
// between them. A range from 0 to 254 thus has steps of 1.
template <class Code> float stepOf(const Range& range) {
    return (range.high - range.low) / float(Code(-1) - 1);
}

template <class Code> Code encoded(float number, const Range& range) {
    if (std::fabs(number) < 1e-5f)
        return 0;
    // The step would be 0 here, and the division below needs another number. Code 1 decodes to
    // range.low.
    if (range.high <= range.low)   // all values of the collection are equal
        return 1;
    // With one byte and a range from 0 to 254, 10.4 is rounded to step 10 and stored as code 11,
    // which decodes to 10. Numbers outside the range get the code of its nearer end.
    float steps = std::floor((number - range.low) / stepOf<Code>(range) + 0.5f);
    return Code(std::clamp(steps, 0.f, float(Code(-1) - 1)) + 1);
}

template <class Code> float decoded(Code code, const Range& range) {
    return code == 0 ? 0 : std::fma(float(code - 1), stepOf<Code>(range), range.low);
}

struct KeyReader {
    BinaryReader& reader;
    const CurveCoding& coding;

    template <class T> void plain(T& value) { value = reader.read<T>(); }
    void number(float& value, const Range& range) {
        if (coding.flags & CurveCoding::kOneByte)
            value = decoded(reader.read<std::uint8_t>(), range);
        else if (coding.flags & CurveCoding::kTwoBytes)
            value = decoded(reader.readUInt16(), range);
        else
            plain(value);
    }
};

struct KeyWriter {
    std::string& bytes;
    const CurveCoding& coding;

    template <class T> void plain(const T& value) {
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    void number(const float& value, const Range& range) {
        if (coding.flags & CurveCoding::kOneByte)
            plain(encoded<std::uint8_t>(value, range));
        else if (coding.flags & CurveCoding::kTwoBytes)
            plain(encoded<std::uint16_t>(value, range));
        else
            plain(value);
    }
};

// Reads or writes a key, depending on the type of `stream`.
template <class Stream> void passKey(Stream&& stream, CurveKey& key, Curve::Type type) {
    const CurveCoding& coding = stream.coding;
    stream.number(key.position, coding.positions);
    stream.number(key.value, coding.values);
    if (coding.flags & CurveCoding::kPositionAndValue)
        return;
    if (type == Curve::Bezier) {
        for (float* number : {&key.handleLeft.x, &key.handleLeft.y, &key.handleRight.x, &key.handleRight.y})
            stream.number(*number, coding.values);
        return;
    }
    stream.number(key.tangentIn, coding.values);
    stream.number(key.tangentOut, coding.values);
    std::int8_t step = key.step;
    stream.plain(step);
    key.step = step == 1;
    // kRaw is 0, so it has to be compared and can't be tested as a bit. The padding brings the key
    // to 24 bytes, the size of a raw Bezier key.
    if (coding.flags == CurveCoding::kRaw) {
        // Raw keys have three more bytes for the step, and four unused ones.
        std::array<std::uint8_t, 7> unused = {};
        stream.plain(unused);
    }
}

// In a raw tweened curve, the differences between its keys come before the easings. They are skipped, since
// they can be computed.
constexpr std::size_t kSpanSize = 2 * sizeof(float);

SharedPtr<Curve> newCurve(int type) {
    switch (type) {
    case Curve::Hermite:
        return std::make_shared<HermiteCurve>();
    case Curve::Bezier:
        return std::make_shared<BezierCurve>();
    case Curve::Linear:
        return std::make_shared<LinearCurve>();
    case Curve::TweenedLinear:
        return std::make_shared<TweenedLinearCurve>();
    default:
        return nullptr;
    }
}

// An unknown number, such as 5, becomes Constant and doesn't make the curve fail.
Curve::LoopType loopType(std::uint32_t number) {
    return number <= Curve::Continue ? Curve::LoopType(number) : Curve::Constant;
}

}

SharedPtr<Curve> CurveCoding::read(BinaryReader& reader, int type) const {
    // Bezier keys need their handles, so kPositionAndValue is wrong for them. One-byte files set it, but
    // contain the handles nevertheless.
    if (type == Curve::Bezier && flags & kPositionAndValue)
        return flags & kOneByte ? CurveCoding{kOneByte, positions, values}.read(reader, type) : nullptr;
    SharedPtr<Curve> curve = newCurve(type);
    std::uint32_t count = reader.readUInt32();
    // The count comes from the data, so it is checked before the vector gets its size. Two bytes
    // are the least that a key can take: one each for position and value.
    if (!curve || !reader.has(count, 2))
        return nullptr;
    std::vector<CurveKey> keys(count);
    for (CurveKey& key : keys)
        passKey(KeyReader{reader, *this}, key, curve->getType());
    if (flags == kRaw) {
        curve->setPreLoop(loopType(reader.readUInt32()));
        curve->setPostLoop(loopType(reader.readUInt32()));
        reader.skip(2 * sizeof(float));   // the length and its inverse
    }
    if (curve->getType() == Curve::TweenedLinear) {
        // For three keys, this skips 28 bytes: 4 for the repeated count and 3 times 8 for the
        // differences.
        if (flags == kRaw)
            reader.skip(sizeof count + count * kSpanSize);
        for (CurveKey& key : keys)
            key.ease = Tween::getEaseFunctionForId(reader.read<std::int8_t>());
    }
    if (!reader)
        return nullptr;
    curve->addKeys(keys);
    return curve;
}

std::string CurveCoding::write(const Curve& curve) const {
    TESSARO_ASSERT(!(flags & kPositionAndValue) || curve.getType() != Curve::Bezier);
    std::string bytes;
    KeyWriter writer{bytes, *this};
    // passKey needs keys that it may change, so it works on copies.
    std::vector<CurveKey> keys = curve.getKeys();
    const auto count = std::uint32_t(keys.size());
    writer.plain(count);
    for (CurveKey& key : keys)
        passKey(writer, key, curve.getType());
    if (flags == kRaw) {
        // This is the distance from the first key to the last, while getLength gives the position
        // of the last one.
        float length = keys.empty() ? 0 : keys.back().position - keys.front().position;
        writer.plain(std::uint32_t(curve.getPreLoop()));
        writer.plain(std::uint32_t(curve.getPostLoop()));
        writer.plain(length);
        writer.plain(1 / length);
    }
    if (curve.getType() == Curve::TweenedLinear) {
        if (flags == kRaw) {
            writer.plain(count);
            for (std::uint32_t i = 0; i < count; ++i) {
                // The last key has no next one and gets 0 and 1. Both become floats in these
                // expressions, so each entry has the size kSpanSize.
                bool last = i + 1 == count;
                writer.plain(last ? 0 : keys[i + 1].value - keys[i].value);
                writer.plain(last ? 1 : keys[i + 1].position - keys[i].position);
            }
        }
        for (const CurveKey& key : keys)
            writer.plain(std::int8_t(Tween::getEaseFunctionId(key.ease)));
    }
    return bytes;
}

}
