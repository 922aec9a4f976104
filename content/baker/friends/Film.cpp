/*
 * Bakes movements into flip-books: pictures on a shared atlas, and sprites whose animations list
 * them. For each film, framesOf() has paint() draw the friend at evenly spaced moments, and adds
 * the cropped pictures to the atlas. draw() makes the drawing for one moment by writing the parts'
 * places into a copy of the SVG. The atlas is written last, when it has the pictures of all films.
 */
#include "content/baker/friends/Moment.h"

#include "content/baker/Xml.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>
#include <stdexcept>

namespace Baker {

namespace {

constexpr double kPixels = 1.5;   // per unit

// The drawing at one moment of a movement.
std::string draw(const Friend& whose, const Moment& moment) {
    const auto place = [&](const auto& self, xmlNode* node, const Matrix& around) -> void {
        for (; node; node = node->next) {
            if (node->type != XML_ELEMENT_NODE)
                continue;
            const std::string id = attribute(node, "id");
            const auto part = std::find_if(whose.parts.begin(), whose.parts.end(),
                                           [&](const Part& other) { return other.id == id; });
            if (part == whose.parts.end()) {
                self(self, node->children, around);
                continue;
            }
            // An SVG element inherits the transforms of those around it, so only the difference is
            // written. If the part around it has moved by 10 and this one should be moved by 15 in
            // total, it gets 5.
            const Matrix matrix = moment.placeOf(*part), local = around.inverse() * matrix;
            std::ostringstream text;
            text << "matrix(" << local.a << ' ' << local.b << ' ' << local.c << ' ' << local.d << ' '
                 << local.e << ' ' << local.f << ')';
            xmlSetProp(node, BAD_CAST "transform", BAD_CAST text.str().c_str());
            // The drawing may hide a part that this moment shows, so the old value has to go
            // first.
            xmlUnsetProp(node, BAD_CAST "display");
            if (part->layer >= 0 && !moment.isSeen(*part))
                xmlSetProp(node, BAD_CAST "display", BAD_CAST "none");
            self(self, node->children, matrix);
        }
    };
    const XmlDocument document = parseXml(whose.drawing);
    place(place, xmlDocGetRootElement(document.get())->children, Matrix());
    return textOf(document.get());
}

struct Filmed {
    std::vector<Image> frames;   // all of one size
    double centreX, centreY;     // in the drawing
};

Filmed paint(const Friend& whose, const Film& film) {
    const Movement& movement = whose.movement(film.movement);
    const double seconds = film.seconds > 0 ? film.seconds : movement.length;
    // Half a second at 12 frames a second gives 6 frames. The moment at the very end isn't
    // painted, so a loop doesn't show its first picture twice. Even a very short film gets one
    // frame.
    const int count = std::max(int(std::lround(seconds * film.framesPerSecond)), 1);
    std::vector<Image> whole;
    std::optional<Area> ink;
    Svg::Box box;
    for (int i = 0; i < count; ++i) {
        const Svg drawing(draw(whose, {whose, movement, film.seen, i / film.framesPerSecond}));
        box = drawing.getBox();
        whole.push_back(drawing.paint(box, int(std::lround(box.width * kPixels)),
                                      int(std::lround(box.height * kPixels))));
        // One area that holds the ink of all frames is used to crop each of them. Cropped one by
        // one, they would differ in size and the figure would jump.
        if (const std::optional<Area> own = inkOf(whole.back()))
            ink = ink ? ink->with(*own) : own;
    }
    if (!ink)
        throw std::runtime_error("the film " + film.sprite + " " + film.animation + " shows nothing");
    // From pixels back to units: ink from 30 to 90 has its centre at 120 / 3 = 40 units from the
    // box's left side.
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
    // Offsets count from the pivot of the topmost part, which is the same for each frame of the
    // film.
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
    std::map<std::string, std::string> known;   // frames by what they show; sprites may share them
    for (const Film& film : whose.moves.films) {
        std::ostringstream what;
        what << film.movement << ' ' << film.seconds << ' ' << film.framesPerSecond;
        for (const std::string& part : film.seen)
            what << ' ' << part;
        std::string& frames = known[what.str()];
        // Empty means that no earlier film showed the same, since framesOf() returns at least an
        // empty frame element. A film that shares frames uses the picture names of the first one.
        if (frames.empty())
            frames = framesOf(whose, film, atlas);
        // A film with a length of its own may stop in the middle of the movement, so only one of
        // the whole movement can loop.
        const bool loops = film.seconds == 0 && whose.movement(film.movement).loops;
        sprites[film.sprite] += spriteAnimation(atlas, film.animation, film.framesPerSecond, loops, frames);
    }
    for (const auto& [name, animations] : sprites)
        files.push_back({"Fluvo/Sprites/" + name + ".sprite", "<Sprite>\n" + animations + "</Sprite>\n"});
    atlas.write(files);
}

}
