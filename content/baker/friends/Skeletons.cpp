/*
 * Writes what the game needs to show a friend as a skeleton: sprites with their atlas, one
 * skeleton for each figure, and animations with their curves that all these skeletons share. The
 * files refer to each other by name, so bones, sprites and tracks are all named after the parts.
 * Sprites come first because painting them fills the atlas, and curves come last because writing
 * the animations collects them. The drawing has y downwards and clockwise degrees, so y and angles
 * change their sign on the way out.
 */
#include "content/baker/friends/CurveFile.h"
#include "content/baker/friends/Friend.h"

#include <algorithm>
#include <functional>
#include <sstream>
#include <stdexcept>

namespace Baker {

namespace {

constexpr double kPixels = 2;   // per unit, so that friends stay sharp when they turn or stretch

// Returns an XML attribute with a space in front, such as ' localPos="3 -4"', to be added straight
// after another one.
std::string vector(const char* name, double x, double y) {
    std::ostringstream out;
    out << ' ' << name << "=\"" << x << ' ' << y << '"';
    return out.str();
}

// Holds references to the friend and to the list of files, so both must outlive it. Meant for one
// call of `bake`, which adds to the list.
class Skeletons {
public:
    Skeletons(const Friend& whose, std::vector<File>& files)
        : mFriend(whose), mParts(whose.parts), mAtlas(whose.path), mFiles(files) {}

    void bake() {
        _bakeSprites();
        // Only now does the atlas have all its pictures.
        mAtlas.write(mFiles);
        for (const Figure& figure : mFriend.moves.figures)
            mFiles.push_back({"Fluvo/Skeletons/" + figure.name + ".skeleton", _skeleton(figure)});
        CurveFile curves;
        // Fills `curves` as well, so it has to come before their bytes are taken.
        mFiles.push_back({mFriend.path + ".ani", _animations(curves)});
        mFiles.push_back({mFriend.path + ".curves", curves.bytes()});
    }

private:
    // A hidden part is another picture of the part that it replaces, unless it moves by itself.
    bool _isPictureOf(const Part& part, const Part& place) const {
        // `place` is compared by its address, so it must be the friend's own Part and not a copy.
        return part.hidden && !mFriend.isMoved(part) && mFriend.placeOf(part) == &place;
    }
    // A part has its own sprite if it has something to paint and is either drawn visibly, moved by
    // itself, or shown without replacing another part. So "eyes-wide" normally has none, and is an
    // animation in the sprite of "eyes". Once some movement moves it, it gets its own.
    bool _hasSprite(const Part& part) const {
        const bool isAlone =
            !part.hidden || mFriend.isMoved(part) || (mFriend.isShown(part) && !mFriend.placeOf(part));
        return part.layer >= 0 && isAlone;
    }
    std::string _spritePath(const Part& part) const { return mFriend.path + "/" + part.name + ".sprite"; }

    void _bakeSprites() {
        // An animation with one empty frame, which makes the sprite invisible.
        const std::string hidden = spriteAnimation(mAtlas, "hidden", 1, true, "<Frame/>");
        for (const Part& part : mParts) {
            if (!_hasSprite(part))
                continue;
            // The sprite shows its first animation until another one plays.
            std::string sprite = "<Sprite>\n" + (part.hidden ? hidden : "");
            for (const Part& picture : mParts) {
                // One sprite holds the part's own picture and those that can replace it, each as
                // an animation named after its part.
                if (&picture != &part && !_isPictureOf(picture, part))
                    continue;
                std::optional<PartPicture> painted = paintPart(mFriend.drawing, picture, kPixels);
                if (!painted)
                    continue;
                // Relative to the pivot of `part`, even for a picture of another part, because the
                // sprite hangs on the bone of `part`. A centre at 30 and a pivot at 25 give 5.
                sprite += spriteAnimation(mAtlas, picture.name, 1, true,
                                          spriteFrame(picture.id, painted->centreX - part.pivotX,
                                                      painted->centreY - part.pivotY, kPixels));
                mAtlas.add(picture.id, std::move(painted->image));
            }
            mFiles.push_back({_spritePath(part), sprite + (part.hidden ? "" : hidden) + "</Sprite>\n"});
        }
    }

    // Each part that moves has two bones: a fixed one at its joint, and a child of it at 0, which the curves
    // move.
    std::string _skeleton(const Figure& figure) const {
        // The drawing must have a part named "root": its pivot is the origin of the whole
        // skeleton.
        const Part& ground = *mFriend.find("root");
        std::ostringstream out;
        // The bone "place" has the fixed scale and position of the figure. "size" inside it is
        // left to the animations, so they can scale and shift the whole friend without losing the
        // figure's own place. At scale 2, a figure at (10, 30) gets the position 20 -60.
        out << "<Skeleton name=\"" << figure.name << "\" animations=\"/" << mFriend.path
            << ".ani\">\n<Bone name=\"place\""
            << vector("localPos", figure.x * figure.scale, -figure.y * figure.scale)
            << vector("localScale", figure.scale, figure.scale) << "><Bone name=\"size\">\n";
        const std::function<void(const Part&, const std::string&)> write = [&](const Part& part,
                                                                               const std::string& indent) {
            const Part* parent = mFriend.find(part.parent);
            const Part& origin = parent ? *parent : ground;
            const bool moves = mFriend.isMoved(part);
            // The position counts from the parent's pivot, without the parent's shift, which the
            // parent's bone already contains. A pivot at (40, 30) with a shift of (0, 5), below a
            // pivot at (30, 50), gives 10 and -(30 + 5 - 50) = 15.
            out << indent << "<Bone name=\"" << part.name << (moves ? "-joint" : "") << '"'
                << vector("localPos", part.pivotX + part.shiftX - origin.pivotX,
                          -(part.pivotY + part.shiftY - origin.pivotY));
            if (part.degrees != 0)
                out << " localAngleDeg=\"" << -part.degrees << '"';
            // The bone with the plain name is the one that the tracks move. It starts at 0, so its
            // curves hold only the difference from the drawing.
            out << (moves ? "><Bone name=\"" + part.name + "\">\n" : ">\n");
            // The scale of -1 turns the sprite over, because its frames are placed with y
            // downwards. The layer follows the drawing and not the nesting of the bones, so a
            // child can be behind its parent.
            if (_hasSprite(part))
                out << indent << "  <Sprite name=\"" << part.name << "\" relativePath=\"/"
                    << _spritePath(part) << "\" localScale=\"1 -1\" localLayer=\"" << part.layer << "\"/>\n";
            // Children are written inside the moving bone and so follow it. A hidden child without
            // a sprite is left out, with all that is attached to it.
            for (const Part& child : mParts)
                if (child.parent == part.name && (!child.hidden || _hasSprite(child)))
                    write(child, indent + "  ");
            // Must close as many bones as were opened above.
            out << indent << (moves ? "</Bone></Bone>\n" : "</Bone>\n");
        };
        for (const Part& part : mParts)
            if (part.parent.empty() && (!part.hidden || _hasSprite(part)))
                write(part, "");
        out << "</Bone></Bone>\n</Skeleton>\n";
        return out.str();
    }

    std::string _animations(CurveFile& curves) const {
        std::ostringstream out;
        out << "<Animations curveCollection=\"/" << mFriend.path << ".curves\">\n";
        for (const Movement& movement : mFriend.moves.movements) {
            out << "<Animation name=\"" << movement.name << "\">\n";
            const Pose whole = {0, movement.x, movement.y, movement.size, movement.size};
            // Two equal keys keep the whole friend at one size and position from the start to the
            // end.
            _writeTrack(out, curves, movement.name, "size", {{0, whole, 0}, {movement.length, whole, 0}});
            // All movements must move the same bones. Otherwise some would keep their old pose when another
            // movement starts.
            for (const std::string& part : mFriend.movedParts()) {
                // A part that this movement doesn't move gets no keys, and so a track without
                // curves.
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

    // Writes one track, and adds a curve for each channel that leaves its rest value. Their times
    // are those of the keys.
    void _writeTrack(std::ostream& out, CurveFile& curves, const std::string& movement,
                     const std::string& part, const std::vector<PoseKey>& keys) const {
        constexpr double kRadians = 3.14159265358979 / 180;
        // `rest` is the value of a channel in the default pose. The angle goes from clockwise
        // degrees to radians the other way round: -12° becomes about 0.209.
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
                // One key away from rest is enough to need the curve. With no keys the channel
                // counts as at rest.
                isAtRest = isAtRest && channel.value(key.pose) == channel.rest;
            }
            // The track "size" always has its scale curves, because they make the animation as long as the
            // movement.
            if (isAtRest && !(part == "size" && channel.rest == 1))
                continue;
            // The track and the curve file must use the same name, such as
            // "gubbo/happy/body.width".
            const std::string name = mFriend.name + "/" + movement + "/" + part + channel.ending;
            curves.add(name, points);
            out << ' ' << channel.attribute << "=\"" << name << '"';
        }
        out << "/>\n";
    }

    // Writes when the sprite of `part` changes its picture. Only needed if the part has several pictures, or
    // if another part can replace it.
    void _writeShown(std::ostream& out, const Movement& movement, const Part& part) const {
        const bool changes = std::any_of(mParts.begin(), mParts.end(), [&](const Part& other) {
            return other.hidden && (&other == &part || mFriend.placeOf(other) == &part);
        });
        if (!changes)
            return;
        out << "  <SpriteAnimationTrack sprite=\"" << part.name << "\">";
        // Empty, which no picture is called, so the first change always writes an event.
        std::string before;
        for (const Shown& shown : movement.shown) {
            // What the sprite shows if no hidden part in the list concerns it. This also brings
            // the normal picture back after a change.
            std::string picture = part.hidden ? "hidden" : part.name;
            for (const std::string& name : shown.parts) {
                const Part* other = mFriend.find(name);
                if (!other || !other->hidden)
                    throw std::runtime_error(movement.name + " shows what isn't hidden: " + name);
                // Showing "eyes-wide" makes the sprite of "eyes" play "eyes-wide". If "eyes-wide"
                // has its own sprite, that one shows it, and the sprite of "eyes" becomes "hidden"
                // instead.
                if (other == &part || _isPictureOf(*other, part))
                    picture = name;
                else if (mFriend.placeOf(*other) == &part)
                    picture = "hidden";
            }
            // A change that concerns only other parts writes nothing here.
            if (picture != before)
                out << "<SpriteAnimationEvent time=\"" << shown.time << "\" animationName=\"" << picture
                    << "\"/>";
            before = picture;
        }
        out << "</SpriteAnimationTrack>\n";
    }

    const Friend& mFriend;
    const std::vector<Part>& mParts;
    // Collects the pictures of all sprites of the friend, so it must live through the whole bake.
    Atlas mAtlas;
    std::vector<File>& mFiles;
};

}

void bakeSkeletons(const Friend& whose, std::vector<File>& files) {
    // Without figures there is no skeleton to use the sprites and animations, so none of them are
    // baked.
    if (!whose.moves.figures.empty())
        Skeletons(whose, files).bake();
}

}
