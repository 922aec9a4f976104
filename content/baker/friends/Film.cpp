#include "content/baker/friends/Friend.h"

#include "content/baker/Xml.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>
#include <stdexcept>

namespace Baker {

namespace {

constexpr double kPixels = 1.5;   // a unit

// The way of SVG: x' = a·x + c·y + e, y' = b·x + d·y + f.
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;

    Matrix operator*(const Matrix& o) const {
        return {a * o.a + c * o.b, b * o.a + d * o.b,     a * o.c + c * o.d,
                b * o.c + d * o.d, a * o.e + c * o.f + e, b * o.e + d * o.f + f};
    }
    Matrix inverse() const {
        const double k = 1 / (a * d - b * c);
        return {d * k, -b * k, -c * k, a * k, (c * f - d * e) * k, (b * e - a * f) * k};
    }
};

double eased(double t, int easing) {
    if (easing == 0)
        return t;
    const int power = easing / 4 + 2;   // quadratic, cubic, quartic
    const auto in = [power](double u) { return std::pow(u, power); };
    switch (easing % 4) {
    case 1:
        return in(t);
    case 2:
        return 1 - in(1 - t);
    default:
        return t < 0.5 ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
    }
}

Pose poseAt(const std::vector<PoseKey>& keys, double time) {
    std::size_t next = 1;
    while (next + 1 < keys.size() && keys[next].time < time)
        ++next;
    const PoseKey &from = keys[next - 1], &to = keys[next];
    const double t = eased(std::clamp((time - from.time) / (to.time - from.time), 0., 1.), from.easing);
    const auto between = [t](double a, double b) { return a + (b - a) * t; };
    return {between(from.pose.degrees, to.pose.degrees), between(from.pose.x, to.pose.x),
            between(from.pose.y, to.pose.y), between(from.pose.scaleX, to.pose.scaleX),
            between(from.pose.scaleY, to.pose.scaleY)};
}

// The drawing at one moment of a movement.
class Moment {
public:
    Moment(const Friend& whose, const Movement& movement, const Film& film, double time)
        : mFriend(whose), mMovement(movement), mFilm(film), mTime(time) {}

    std::string draw() const {
        const XmlDocument document = parseXml(mFriend.drawing);
        _place(xmlDocGetRootElement(document.get())->children, Matrix());
        return textOf(document.get());
    }

private:
    Matrix _matrixOf(const Part& part) const {
        const auto keys = mMovement.parts.find(part.name);
        const Pose pose = keys == mMovement.parts.end() ? Pose() : poseAt(keys->second, mTime);
        const double angle = (pose.degrees + part.degrees) * 3.14159265358979 / 180;
        const double x = part.pivotX, y = part.pivotY, cosine = std::cos(angle), sine = std::sin(angle);
        const Matrix own = Matrix{1, 0, 0, 1, x + part.shiftX + pose.x, y + part.shiftY + pose.y} *
                           Matrix{cosine, sine, -sine, cosine, 0, 0} *
                           Matrix{pose.scaleX, 0, 0, pose.scaleY, 0, 0} * Matrix{1, 0, 0, 1, -x, -y};
        const Part* parent = mFriend.find(part.parent);
        return parent ? _matrixOf(*parent) * own : own;
    }

    // A part is seen when the film names it, or what it hangs on and nothing hides it.
    bool _isSeen(const Part& part) const {
        if (std::count(mFilm.seen.begin(), mFilm.seen.end(), part.name))
            return true;
        const std::vector<std::string>* shown = nullptr;
        for (const Shown& change : mMovement.shown)
            if (change.time <= mTime)
                shown = &change.parts;
        const bool isShown = std::count(shown->begin(), shown->end(), part.name) != 0;
        const bool givesWay = std::any_of(shown->begin(), shown->end(), [&](const std::string& name) {
            const Part* other = mFriend.find(name);
            return other && mFriend.placeOf(*other) == &part;
        });
        const Part* parent = mFriend.find(part.parent);
        return parent && (isShown || !part.hidden) && !givesWay && _isSeen(*parent);
    }

    void _place(xmlNode* node, const Matrix& around) const {
        for (; node; node = node->next) {
            if (node->type != XML_ELEMENT_NODE)
                continue;
            const std::string id = attribute(node, "id");
            const auto part = std::find_if(mFriend.parts.begin(), mFriend.parts.end(),
                                           [&](const Part& other) { return other.id == id; });
            if (part == mFriend.parts.end()) {
                _place(node->children, around);
                continue;
            }
            const Matrix matrix = _matrixOf(*part), local = around.inverse() * matrix;
            std::ostringstream text;
            text << "matrix(" << local.a << ' ' << local.b << ' ' << local.c << ' ' << local.d << ' '
                 << local.e << ' ' << local.f << ')';
            xmlSetProp(node, BAD_CAST "transform", BAD_CAST text.str().c_str());
            xmlUnsetProp(node, BAD_CAST "display");
            if (part->layer >= 0 && !_isSeen(*part))
                xmlSetProp(node, BAD_CAST "display", BAD_CAST "none");
            _place(node->children, matrix);
        }
    }

    const Friend& mFriend;
    const Movement& mMovement;
    const Film& mFilm;
    const double mTime;
};

struct Filmed {
    std::vector<Image> frames;   // all of one size
    double centreX, centreY;     // in the drawing
};

Filmed paint(const Friend& whose, const Film& film) {
    const Movement& movement = whose.movement(film.movement);
    const double seconds = film.seconds > 0 ? film.seconds : movement.length;
    const int count = std::max(int(std::lround(seconds * film.framesPerSecond)), 1);
    std::vector<Image> whole;
    std::optional<Area> ink;
    Svg::Box box;
    for (int i = 0; i < count; ++i) {
        const Moment moment(whose, movement, film, i / film.framesPerSecond);
        const Svg drawing(moment.draw());
        box = drawing.getBox();
        whole.push_back(drawing.paint(box, int(std::lround(box.width * kPixels)),
                                      int(std::lround(box.height * kPixels))));
        if (const std::optional<Area> own = inkOf(whole.back()))
            ink = ink ? ink->with(*own) : own;
    }
    if (!ink)
        throw std::runtime_error("the film " + film.sprite + " " + film.animation + " shows nothing");
    Filmed filmed{{},
                  box.x + (ink->left + ink->right) / (2 * kPixels),
                  box.y + (ink->top + ink->bottom) / (2 * kPixels)};
    for (Image& frame : whole)
        filmed.frames.push_back(cropped(frame, *ink));
    return filmed;
}

std::string framesOf(const Friend& whose, const Film& film, Atlas& atlas) {
    const Part* ground = film.seen.empty() ? nullptr : whose.find(film.seen.front());
    if (!ground)
        return "<Frame/>";
    while (const Part* parent = whose.find(ground->parent))
        ground = parent;
    Filmed filmed = paint(whose, film);
    std::string frames;
    for (std::size_t i = 0; i < filmed.frames.size(); ++i) {
        const std::string name = film.sprite + "-" + film.animation + "-" + std::to_string(i);
        frames +=
            spriteFrame(name, filmed.centreX - ground->pivotX, filmed.centreY - ground->pivotY, kPixels);
        atlas.add(name, std::move(filmed.frames[i]));
    }
    return frames;
}

}

void bakeFilms(const Friend& whose, std::vector<File>& files) {
    Atlas atlas(whose.path + "-films");
    std::map<std::string, std::string> sprites;
    std::map<std::string, std::string> known;   // several sprites may show the same pictures
    for (const Film& film : whose.moves.films) {
        std::ostringstream what;
        what << film.movement << ' ' << film.seconds << ' ' << film.framesPerSecond;
        for (const std::string& part : film.seen)
            what << ' ' << part;
        std::string& frames = known[what.str()];
        if (frames.empty())
            frames = framesOf(whose, film, atlas);
        const bool loops = film.seconds == 0 && whose.movement(film.movement).loops;
        sprites[film.sprite] += spriteAnimation(atlas, film.animation, film.framesPerSecond, loops, frames);
    }
    for (const auto& [name, animations] : sprites)
        files.push_back({"Fluvo/Sprites/" + name + ".sprite", "<Sprite>\n" + animations + "</Sprite>\n"});
    atlas.write(files);
}

}
