// x.friend.svg, a drawing in parts, and beside it x.moves, how they move, become all that the game needs to
// play him: "Fluvo/Friends/gubbo" with the endings .webp and .imagelist (his parts), .ani and .curves (his
// movements), a sprite for each part, and the skeletons that x.moves names.

#include "content/baker/Rules.h"
#include "content/baker/friends/Atlas.h"
#include "content/baker/friends/CurveFile.h"
#include "content/baker/friends/Moves.h"
#include "content/baker/friends/Parts.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <set>
#include <sstream>
#include <stdexcept>

namespace Baker {

namespace {

constexpr double kPixels = 2;   // a unit: friends turn and squash, and stay sharp

class Friend {
public:
    explicit Friend(const Source& source)
        : mSource(source), mPath(source.pathWithout(".friend.svg")),
          mName(mPath.substr(mPath.rfind('/') + 1)), mParts(readParts(source.bytes, mName)),
          mMoves(readMoves(source.neighbour(mName + ".moves"))) {
        for (const Movement& movement : mMoves.movements)
            for (const auto& [part, keys] : movement.parts) {
                if (!_find(part))
                    throw std::runtime_error(movement.name + " moves what isn't drawn: " + part);
                mMoved.insert(part);
            }
    }

    std::vector<File> bake() {
        std::vector<File> files = _bakeSprites();
        for (const Figure& figure : mMoves.figures)
            files.push_back({"Fluvo/Skeletons/" + figure.name + ".skeleton", _skeleton(figure)});
        CurveFile curves;
        files.push_back({mPath + ".ani", _animations(curves)});
        files.push_back({mPath + ".curves", curves.bytes()});
        return files;
    }

private:
    const Part* _find(const std::string& name) const {
        const auto found =
            std::find_if(mParts.begin(), mParts.end(), [&](const Part& part) { return part.name == name; });
        return found == mParts.end() ? nullptr : &*found;
    }

    // A hidden part "eyes-wide" takes the place of "eyes". Unless it moves by itself, it is a picture of
    // theirs.
    const Part* _placeOf(const Part& part) const {
        for (std::size_t dash = part.name.rfind('-'); part.hidden && dash != std::string::npos;
             dash = dash ? part.name.rfind('-', dash - 1) : std::string::npos)
            if (const Part* place = _find(part.name.substr(0, dash)))
                return place;
        return nullptr;
    }
    bool _isPictureOf(const Part& part, const Part& place) const {
        return part.hidden && !mMoved.count(part.name) && _placeOf(part) == &place;
    }
    bool _hasSprite(const Part& part) const {
        return part.layer >= 0 && (!part.hidden || mMoved.count(part.name) || !_placeOf(part));
    }

    std::vector<File> _bakeSprites() const {
        Atlas atlas;
        std::vector<File> files;
        for (const Part& part : mParts) {
            if (!_hasSprite(part))
                continue;
            std::ostringstream sprite;
            // The first one is what is seen before anything plays.
            const char* hidden =
                "  <Animation name=\"hidden\" fps=\"1\" loopCount=\"0\"><Frame/></Animation>\n";
            sprite << "<Sprite>\n" << (part.hidden ? hidden : "");
            for (const Part& picture : mParts) {
                if (&picture != &part && !_isPictureOf(picture, part))
                    continue;
                std::optional<PartPicture> painted = paintPart(mSource, picture, kPixels);
                if (!painted)
                    continue;
                sprite << "  <Animation name=\"" << picture.name << "\" fps=\"1\" loopCount=\"0\" atlas=\"/"
                       << mPath << ".imagelist\"><Frame name=\"" << picture.id << "\" offset=\""
                       << painted->centreX - part.pivotX << ' ' << painted->centreY - part.pivotY
                       << "\"/></Animation>\n";
                atlas.add(picture.id, std::move(painted->image));
            }
            sprite << (part.hidden ? "" : hidden) << "</Sprite>\n";
            files.push_back({_spritePath(part), sprite.str()});
        }
        for (File& file : atlas.files(mPath, 1 / kPixels))
            files.push_back(std::move(file));
        return files;
    }

    std::string _spritePath(const Part& part) const { return mPath + "/" + part.name + ".sprite"; }

    // Each part that moves is two bones: one at its joint that stays, and in it one at 0 that the curves
    // drive.
    std::string _skeleton(const Figure& figure) const {
        const Part& ground = *_find("root");
        std::ostringstream out;
        out << "<Skeleton name=\"" << figure.name << "\" animations=\"/" << mPath
            << ".ani\">\n<Bone name=\"place\""
            << _vector("localPos", figure.x * figure.scale, -figure.y * figure.scale)
            << _vector("localScale", figure.scale, figure.scale) << "><Bone name=\"size\">\n";
        const std::function<void(const Part&, const std::string&)> write = [&](const Part& part,
                                                                               const std::string& indent) {
            const Part* parent = _find(part.parent);
            const Part& origin = parent ? *parent : ground;
            const bool moves = mMoved.count(part.name) != 0;
            out << indent << "<Bone name=\"" << part.name << (moves ? "-joint" : "") << '"'
                << _vector("localPos", part.pivotX + part.shiftX - origin.pivotX,
                           -(part.pivotY + part.shiftY - origin.pivotY));
            if (part.degrees != 0)
                out << " localAngleDeg=\"" << -part.degrees << '"';
            out << (moves ? "><Bone name=\"" + part.name + "\">\n" : ">\n");
            if (_hasSprite(part))
                out << indent << "  <Sprite name=\"" << part.name << "\" relativePath=\"/"
                    << _spritePath(part) << "\" localScale=\"1 -1\" localLayer=\"" << part.layer << "\"/>\n";
            for (const Part& child : mParts)
                if (child.parent == part.name && (!child.hidden || _hasSprite(child)))
                    write(child, indent + "  ");
            out << indent << (moves ? "</Bone></Bone>\n" : "</Bone>\n");
        };
        for (const Part& part : mParts)
            if (part.parent.empty())
                write(part, "");
        out << "</Bone></Bone>\n</Skeleton>\n";
        return out.str();
    }

    static std::string _vector(const char* name, double x, double y) {
        std::ostringstream out;
        out << ' ' << name << "=\"" << x << ' ' << y << '"';
        return out.str();
    }

    std::string _animations(CurveFile& curves) const {
        std::ostringstream out;
        out << "<Animations curveCollection=\"/" << mPath << ".curves\">\n";
        for (const Movement& movement : mMoves.movements) {
            out << "<Animation name=\"" << movement.name << "\">\n";
            const Pose whole = {0, movement.x, movement.y, movement.size, movement.size};
            _writeTrack(out, curves, movement.name, "size", {{0, whole, 0}, {movement.length, whole, 0}});
            // All movements drive the same bones, or one would fade into the other and leave some behind.
            for (const std::string& part : mMoved) {
                const auto keys = movement.parts.find(part);
                _writeTrack(out, curves, movement.name, part,
                            keys == movement.parts.end() ? std::vector<PoseKey>() : keys->second);
            }
            for (const Part& part : mParts)
                if (_hasSprite(part))
                    _writeShown(out, movement, part);
            out << "</Animation>\n";
        }
        out << "</Animations>\n";
        return out.str();
    }

    void _writeTrack(std::ostream& out, CurveFile& curves, const std::string& movement,
                     const std::string& part, const std::vector<PoseKey>& keys) const {
        constexpr double kRadians = 3.14159265358979 / 180;
        const struct {
            const char* attribute;
            const char* ending;
            double rest;
            double (*value)(const Pose&);
        } kChannels[] = {
            {"posXRelCurvePath", ".x", 0, [](const Pose& pose) { return pose.x; }},
            {"posYRelCurvePath", ".y", 0, [](const Pose& pose) { return -pose.y; }},
            {"angleRelCurvePath", ".angle", 0, [](const Pose& pose) { return -pose.degrees * kRadians; }},
            {"scaleXRelCurvePath", ".width", 1, [](const Pose& pose) { return pose.scaleX; }},
            {"scaleYRelCurvePath", ".height", 1, [](const Pose& pose) { return pose.scaleY; }}};
        out << "  <NodeAnimationTrack node=\"" << part << '"';
        for (const auto& channel : kChannels) {
            std::vector<CurvePoint> points;
            bool isAtRest = true;
            for (const PoseKey& key : keys) {
                points.push_back({float(key.time), float(channel.value(key.pose)), key.easing});
                isAtRest = isAtRest && channel.value(key.pose) == channel.rest;
            }
            // The size is always written: it makes the animation as long as the movement.
            if (isAtRest && !(part == "size" && channel.rest == 1))
                continue;
            const std::string name = mName + "/" + movement + "/" + part + channel.ending;
            curves.add(name, points);
            out << ' ' << channel.attribute << "=\"" << name << '"';
        }
        out << "/>\n";
    }

    // What the sprite of `part` shows, for those that have more than one picture or give way to another part.
    void _writeShown(std::ostream& out, const Movement& movement, const Part& part) const {
        const bool changes = std::any_of(mParts.begin(), mParts.end(), [&](const Part& other) {
            return other.hidden && (&other == &part || _placeOf(other) == &part);
        });
        if (!changes)
            return;
        out << "  <SpriteAnimationTrack sprite=\"" << part.name << "\">";
        std::string before;
        for (const Shown& shown : movement.shown) {
            std::string picture = part.hidden ? "hidden" : part.name;
            for (const std::string& name : shown.parts) {
                const Part* other = _find(name);
                if (!other || !other->hidden)
                    throw std::runtime_error(movement.name + " shows what isn't hidden: " + name);
                if (other == &part || _isPictureOf(*other, part))
                    picture = name;
                else if (_placeOf(*other) == &part)
                    picture = "hidden";
            }
            if (picture != before)
                out << "<SpriteAnimationEvent time=\"" << shown.time << "\" animationName=\"" << picture
                    << "\"/>";
            before = picture;
        }
        out << "</SpriteAnimationTrack>\n";
    }

    const Source mSource;
    const std::string mPath;   // "Fluvo/Friends/gubbo"
    const std::string mName;
    const std::vector<Part> mParts;
    const Moves mMoves;
    std::set<std::string> mMoved;   // parts that any movement moves
};

}

void bakeFriend(const Source& source, std::vector<Task>& tasks) {
    const std::string path = source.pathWithout(".friend.svg");
    const std::string moves = source.neighbour(path.substr(path.rfind('/') + 1) + ".moves");
    tasks.push_back({source.path, source.bytes + moves, [source] { return Friend(source).bake(); }});
}

}
