/*
 * Loads curves from XML and evaluates them, also beyond their keys. loadFromXml() chooses the kind
 * of curve, reads its loop types and keys, lets addKeys() thin them out and calls finishKeys()
 * once they are all in. addCurveKey() keeps the positions strictly rising, which the search in
 * _evaluateInside() relies on. evaluate() handles curves with fewer than two keys itself and maps
 * outside positions back into the range, so that _evaluateInside() only has to deal with a segment
 * between two keys.
 */
#include "engine/scene/Curve.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/files/Xml.h"
#include "engine/scene/CurveKinds.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <iterator>

namespace Tessaro {

namespace {

Curve::LoopType loopType(const std::string& keyword) {
    static const char* const kKeywords[] = {"Constant", "Cycle", "CycleOffset", "Oscillate", "Linear"};
    auto found = std::find(std::begin(kKeywords), std::end(kKeywords), keyword);
    // The index in the table becomes the enum's value, so the table must keep the order of the
    // enum. An unknown word, or one with different capitals, means Constant.
    return found == std::end(kKeywords) ? Curve::Constant : Curve::LoopType(found - std::begin(kKeywords));
}

// Each key has five words: position, value, tangent in, tangent out, and "Step" or "Smooth". There is one
// space between any two words.
std::vector<CurveKey> keysFromText(const std::string& text) {
    std::vector<std::string> words(1);
    // Two spaces in a row would give an empty word and shift all the fields after it.
    for (char c : text)
        if (c == ' ')
            words.emplace_back();
        else
            words.back() += c;
    std::vector<CurveKey> keys;
    // An incomplete key at the end is left out: 12 words give two keys.
    for (std::size_t i = 0; i + 5 <= words.size(); i += 5) {
        auto number = [&](std::size_t word) { return std::strtof(words[i + word].c_str(), nullptr); };
        CurveKey key;
        key.position = number(0);
        key.value = number(1);
        key.tangentIn = number(2);
        key.tangentOut = number(3);
        key.step = words[i + 4] == "Step";
        keys.push_back(key);
    }
    return keys;
}

SharedPtr<Curve> newCurve(const XMLNodeIterator& root) {
    if (root.getNodeName() == "XnaContent")
        return std::make_shared<HermiteCurve>();
    std::string type = StringHelper::toLowerCase(root.getAttribute("type").asString());
    if (root.getNodeName() != "Curve")
        return nullptr;
    if (type == "linear")
        return std::make_shared<LinearCurve>();
    if (type == "tweenedlinear")
        return std::make_shared<TweenedLinearCurve>();
    if (type == "bezier")
        return std::make_shared<BezierCurve>();
    Logger::printf("Tessaro", Logger::Error, "%s: there is no type of curve called [%s]\n",
                   root.getFile().c_str(), type.c_str());
    return nullptr;
}

}

SharedPtr<Curve> Curve::loadFromXml(const XMLNodeIterator& root, float threshold) {
    SharedPtr<Curve> curve = root ? newCurve(root) : nullptr;
    if (!curve)
        return nullptr;
    bool isWhole = true;
    // Hermite curves have their keys inside an Asset element. They pass a threshold of 0, and as
    // no difference is below 0, none of their keys is thinned out.
    if (curve->getType() != Hermite) {
        isWhole = curve->addKeys(curve->_readLoopsAndKeys(root), threshold);
    } else if (auto asset = root.getChildNamedIterator("Asset")) {
        if (!asset.hasAttribute("Type"))
            Logger::printf("Tessaro", Logger::Error,
                           "ERROR!  XML parsing error, node does not have 'Type' attribute!\n");
        else if (std::string type = asset.getAttribute("Type").asString(); type != "Framework:Curve")
            Logger::printf("Tessaro", Logger::Error, "ERROR!  XML is not Curve asset type!  It is %s.\n",
                           type.c_str());
        else
            isWhole = curve->addKeys(curve->_readLoopsAndKeys(asset), 0);
    }
    // The curve is still returned, with the keys that were accepted.
    if (!isWhole)
        Logger::printf("Tessaro", Logger::Error, "%s: keys are left out\n", root.getFile().c_str());
    curve->finishKeys();
    return curve;
}

std::vector<CurveKey> Curve::_readLoopsAndKeys(const XMLNodeIterator& root) {
    // Hermite files contain these values as text, the other files as attributes.
    bool asText = getType() == Hermite;
    std::vector<CurveKey> keys;
    for (auto element = root.getChildIterator(); element; ++element) {
        std::string name = element.getNodeName();
        if (name == "Keys" && asText)
            keys = keysFromText(element.getText());
        else if (name == "Keys")
            for (auto key = element.getChildNamedIterator("Key"); key; ++key)
                keys.push_back(readKey(key));
        else if (name == "PreLoop" || name == "PostLoop")
            (name == "PreLoop" ? mPreLoop : mPostLoop) =
                loopType(asText ? element.getText() : element.getAttribute("value").asString());
    }
    return keys;
}

CurveKey Curve::readKey(const XMLNodeIterator& element) const {
    CurveKey key;
    key.position = element.getAttribute("position").asFloat();
    key.value = element.getAttribute("value").asFloat();
    return key;
}

bool Curve::addKeys(const std::vector<CurveKey>& keys, float threshold) {
    // A key whose value hardly differs from that of the last kept key. Of several such keys in a row, only
    // the last one is added.
    const CurveKey* pending = nullptr;
    float last = 0;
    bool isWhole = true;
    for (const CurveKey& key : keys) {
        // The difference is measured from the last key that wasn't pending, so a slow drift
        // exceeds the threshold in the end. With a threshold of 0.1, the values 0, 0.05, 0.02 and
        // 1 leave 0, 0.02 and 1: the flat stretch keeps its end, and the rise starts there.
        if (!mKeys.empty() && std::fabs(key.value - last) < threshold) {
            pending = &key;
            continue;
        }
        if (pending)
            isWhole &= addCurveKey(*pending);
        pending = nullptr;
        isWhole &= addCurveKey(key);
        last = key.value;
    }
    // A flat stretch at the end still needs its last key, or the curve would become shorter.
    if (pending)
        isWhole &= addCurveKey(*pending);
    return isWhole;
}

bool Curve::addCurveKey(const CurveKey& key) {
    // Equal positions are refused too, and because the comparison is negated, so is a NaN after
    // the first key.
    if (!mKeys.empty() && !(key.position > mKeys.back().position)) {
        Logger::printf("Tessaro", Logger::Error,
                       "ERROR!  keys must be added in order! last is [%f] and new is [%f]\n",
                       double(mKeys.back().position), double(key.position));
        return false;
    }
    mKeys.push_back(key);
    return true;
}

float Curve::getLength() const { return mKeys.empty() ? 0 : mKeys.back().position; }

float Curve::evaluate(float x) const {
    // A single key gives the same value everywhere. The code below needs two keys, since it
    // divides by the distance between the first and the last.
    if (mKeys.size() < 2)
        return mKeys.empty() ? 0 : mKeys.front().value;
    const CurveKey &first = mKeys.front(), &last = mKeys.back();
    if (x >= first.position && x <= last.position)
        return _evaluateInside(x);

    bool before = x < first.position;
    LoopType loop = before ? mPreLoop : mPostLoop;
    if (loop == Constant)
        return before ? first.value : last.value;
    // Goes on in a straight line along the tangent of the key at that end.
    if (loop == Continue)
        return before ? first.value + first.tangentIn * (x - first.position)
                      : last.value + last.tangentOut * (x - last.position);

    float length = last.position - first.position;
    float cycle = (x - first.position) / length;
    // Subtracting 1 makes the rounds before the first key count from -1 downward. With keys from 0
    // to 4, x = 9 is in round 2 at 1, and x = -1 is in round -1 at 3.
    float round = std::trunc(cycle < 0 ? cycle - 1 : cycle);
    // The clamp catches rounding errors that would leave the range of the keys.
    float local = std::clamp(x - (length * round + first.position), 0.f, length);
    // Odd rounds run backward: with keys from 0 to 4, x = 5 is read at 3.
    if (loop == Oscillate && std::fmod(round, 2.f) != 0)
        return _evaluateInside(last.position - local);
    // Lets each round start at the value where the one before ended: if the values go from 0 to
    // 10, round 2 adds 20.
    float offset = loop == CycleOffset ? (last.value - first.value) * round : 0;
    return _evaluateInside(first.position + local) + offset;
}

float Curve::_evaluateInside(float x) const {
    std::size_t next = 1;
    // Stops at the first key at or beyond x, so a position exactly on a key belongs to the segment
    // that ends there; only the first key belongs to the segment it starts.
    while (next + 1 < mKeys.size() && mKeys[next].position < x)
        ++next;
    const CurveKey &from = mKeys[next - 1], &to = mKeys[next];
    // In double precision, so that long curves stay smooth.
    double way = double(to.position) - from.position;
    // Passes on how much of the segment lies behind x: keys at 2 and 6 give 0.25 for x = 3. If the
    // keys almost coincide, 0 is used instead of dividing by a tiny distance.
    return evaluateSegment(from, to, way > 1e-10 ? float((double(x) - from.position) / way) : 0);
}

}
