/*
 * Paints a film's frames by putting together pictures kept from earlier frames. paint() goes
 * through the drawing's elements from back to front and lists in mLaid which piece is shown, with
 * its matrix and opacity. _piece() paints a piece when it is first needed at a size, and later
 * takes it from mPieces. _compose() draws the list on top of a backdrop that holds leading pieces
 * which haven't changed, and finds these by comparing mLaid with mBefore, the list of the last
 * call.
 */
#include "content/baker/film/Stage.h"

#include "content/baker/Xml.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <sstream>
#include <stdexcept>

namespace Baker {

namespace {

constexpr double kLong = 50000;   // in units; longer than any drawn line, so that all of it is visible

// The pale strokes that run along with water, and the gaps between them, in units. This pattern is repeated.
constexpr double kDashes[] = {26, 14, 9, 74};
// Has to stay the sum of kDashes, or the pattern jumps where it repeats. It moves by 123 / 15 =
// 8.2 units with each picture.
constexpr double kRound = 26 + 14 + 9 + 74;
constexpr int kPhases = 15;         // pictures until the pattern repeats
constexpr double kLongest = 4000;   // in units; no dashes are drawn beyond this length of a line

cairo_surface_t* newSurface(int width, int height) {
    return cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
}

// Turns RGBA bytes into cairo's ARGB32, whose colours are already multiplied by alpha. Adding 127
// makes the division round to the nearest: colour 200 at alpha 128 gives 25727 / 255 = 100. The
// caller owns the surface.
cairo_surface_t* toSurface(const Image& image) {
    cairo_surface_t* surface = newSurface(image.width, image.height);
    unsigned char* rows = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < image.height; ++y) {
        auto* row = reinterpret_cast<std::uint32_t*>(rows + y * stride);
        const std::uint8_t* from = &image.pixels[std::size_t(y) * std::size_t(image.width) * 4];
        for (int x = 0; x < image.width; ++x, from += 4) {
            const std::uint32_t alpha = from[3];
            const auto times = [alpha](std::uint32_t colour) { return (colour * alpha + 127) / 255; };
            row[x] = alpha << 24 | times(from[0]) << 16 | times(from[1]) << 8 | times(from[2]);
        }
    }
    cairo_surface_mark_dirty(surface);
    return surface;
}

// The style for lines of the classes "long" and "runs": how much of them is drawn, and where their dashes
// are.
std::string styleOf(double length, int phase) {
    // A dash list alternates between drawn and blank lengths. It begins with a drawn length of 0,
    // so that the blank before the first dash can follow. Phase 5 puts `place` at 41 - 123 = -82,
    // and the next round of the pattern starts at 41. The list then begins with 0 41 26 14 9:
    // dashes from 41 to 67 and from 81 to 90. Starting a round early lets dashes slide in at the
    // line's beginning.
    std::ostringstream dashes;
    // `seen` is where the last dash ended, `place` where the next dash or gap of the pattern starts.
    double seen = 0, place = kRound * phase / kPhases - kRound;
    for (int i = 0; place < std::min(length, kLongest); i = (i + 1) % 4) {
        const double first = std::max(place, 0.), last = std::min(place + kDashes[i], length);
        if (i % 2 == 0 && last > first) {
            if (seen == 0)
                dashes << "0 " << first << ' ';
            else
                dashes << first - seen << ' ';
            dashes << last - first << ' ';
            seen = last;
        }
        place += kDashes[i];
    }
    std::ostringstream style;
    style << ".long{stroke-dasharray:" << length
          << " 99999}.runs{stroke-dasharray:" << (seen > 0 ? dashes.str() : "0 ") << "99999}";
    return style.str();
}

bool hasClass(xmlNode* node, const std::string& name) {
    for (; node; node = node->next)
        if (node->type == XML_ELEMENT_NODE &&
            (attribute(node, "class") == name || hasClass(node->children, name)))
            return true;
    return false;
}

}

// The script isn't copied: mScript refers to it and mThings points into it. It has to outlive the
// stage, and its list of things must not change.
Stage::Stage(const FilmScript& script, const std::string& drawing, std::map<std::string, Friend> friends)
    : mScript(script), mFriends(std::move(friends)), mDrawing(drawing), mFrame(newSurface(kWidth, kHeight)),
      mBackdrop(newSurface(kWidth, kHeight)) {
    const XmlDocument document = parseXml(drawing);
    for (xmlNode* node = xmlDocGetRootElement(document.get())->children; node; node = node->next)
        if (const std::string id = node->type == XML_ELEMENT_NODE ? attribute(node, "id") : ""; !id.empty()) {
            mOrder.push_back(id);
            if (hasClass(node->children, "runs"))
                mRunning.insert(id);
        }
    for (const StageThing& thing : script.things) {
        if (!std::count(mOrder.begin(), mOrder.end(), thing.id))
            throw std::runtime_error("the drawing has no " + thing.id);
        mThings[thing.id] = &thing;
        // Without a list in `only`, a friend shows its topmost parts, except for hidden ones and
        // those in `without`.
        std::vector<std::string>& seen = mSeen[thing.id] = thing.only;
        if (const auto whose = mFriends.find(thing.friendPath); whose != mFriends.end() && seen.empty())
            for (const Part& part : whose->second.parts)
                if (part.parent.empty() && !part.hidden &&
                    !std::count(thing.without.begin(), thing.without.end(), part.name))
                    seen.push_back(part.name);
    }
}

const Stage::Piece& Stage::_piece(const std::string& key, double scale, const std::string& style,
                                  const Part* part, const Friend* whose) {
    // Sizes go in steps of the square root of 2, from 0.25 to 8 pixels a unit, so that a slow zoom
    // needs few pictures. Scale 1.5 gives ceil(1.16) = 2, which is 2 pixels a unit, and the piece
    // is shrunk to 0.75 when it is laid. The 0.01 keeps a scale that rounding has put just above a
    // step on that step.
    const int level = std::clamp(int(std::ceil(2 * std::log2(scale) - 0.01)), -4, 6);
    Piece& piece = mPieces[key + "@" + std::to_string(level)];
    // A new entry has 0 pixels. An entry without a surface has more than 0 too, so it isn't tried
    // again. Adding entries to the map doesn't move the others, and mLaid and mBefore rely on this
    // for their pointers.
    if (piece.pixels > 0)
        return piece;
    piece.pixels = std::exp2(level / 2.);
    if (part) {
        if (const std::optional<PartPicture> picture = paintPart(whose->drawing, *part, piece.pixels)) {
            piece.surface.reset(toSurface(picture->image));
            piece.x = picture->centreX - picture->image.width / 2. / piece.pixels;
            piece.y = picture->centreY - picture->image.height / 2. / piece.pixels;
        }
        return piece;
    }
    mDrawing.setStyle(style);
    const Svg::Box ink = mDrawing.inkOf(key.substr(0, key.find(' ')));
    if (ink.width <= 0 || ink.height <= 0)
        return piece;
    constexpr double kGlow = 12;   // room for the glow of lamps
    // The size is rounded up to whole pixels, and the painted box grows with it to keep the scale
    // exact. Ink 101 units wide at 0.25 pixels a unit needs 31.25 pixels, so it gets 32, which
    // cover 128 units.
    const int width = int(std::ceil((ink.width + 2 * kGlow) * piece.pixels));
    const int height = int(std::ceil((ink.height + 2 * kGlow) * piece.pixels));
    piece.x = ink.x - kGlow;
    piece.y = ink.y - kGlow;
    piece.surface.reset(
        toSurface(mDrawing.paint({piece.x, piece.y, width / piece.pixels, height / piece.pixels}, width,
                                 height, key.substr(0, key.find(' ')))));
    return piece;
}

// _layFriend() asks here first, so a movement of the script wins over a friend's own of the same
// name.
const Movement* Stage::_findMove(const StagePlay* play) const {
    for (const Movement& movement : mScript.moves.movements)
        if (play && movement.name == play->movement)
            return &movement;
    return nullptr;
}

// Returns where a thing is on the stage, including the movement of the film's script that it plays.
Matrix Stage::_placeOf(const StageThing& thing, const StageRow& row, double time) const {
    const Matrix place = Matrix::of(row.pose, thing.x, thing.y);
    const StagePlay* play = thing.playing(time);
    const Movement* move = _findMove(play);
    if (!move)
        return place;
    return place * Matrix::of(poseAt(move->parts.at("thing"), play->secondOf(*move, time)), thing.x, thing.y);
}

void Stage::_layDrawing(const std::string& id, const Matrix& around, const StageRow& row, double time) {
    const double scale = std::sqrt(std::abs(around.a * around.d - around.b * around.c));
    // Lines with running dashes need a picture for each phase of the dashes, growing lines one for each
    // length. Pictures are kept by `key`, because the phases are repeated.
    std::string key = id, style;
    if (mRunning.count(id) || row.length < kLong) {
        const int phase = mRunning.count(id) ? int(std::lround(time * kPicturesASecond)) % kPhases : 0;
        // The length is rounded in the key and in the style alike, so that one key stands for one
        // picture.
        key += " " + std::to_string(std::lround(row.length)) + " " + std::to_string(phase);
        style = styleOf(double(std::lround(row.length)), phase);
    }
    mLaid.push_back({&_piece(key, scale, style, nullptr, nullptr), around, row.opacity});
}

void Stage::_layFriend(const StageThing& thing, const Matrix& around, const StageRow& row, double time) {
    const Friend& whose = mFriends.at(thing.friendPath);
    const std::vector<std::string>& seen = mSeen.at(thing.id);
    // Used if the friend plays nothing, or a movement of the script, which _placeOf() has already
    // put into `around`.
    static const Movement sStill = [] {
        Movement still;
        still.length = 1;
        still.shown.push_back({0, {}});
        return still;
    }();
    const StagePlay* play = thing.playing(time);
    const bool isHis = play && !_findMove(play);
    const Movement& movement = isHis ? whose.movement(play->movement) : sStill;
    const double second = isHis ? play->secondOf(movement, time) : 0;

    // The feet are the part called "root", or else the topmost part above the first visible one.
    const Part* feet = whose.find("root");
    for (const Part* part = feet ? nullptr : whose.find(seen.at(0)); part; part = whose.find(part->parent))
        feet = part;
    // Read this from the right: the pivot of the feet goes to the origin, is scaled there and then
    // moved to x and y. So a friend of another scale still stands on the same spot.
    const Matrix place = around * Matrix{thing.scale, 0, 0, thing.scale, thing.x, thing.y} *
                         Matrix{1, 0, 0, 1, -feet->pivotX, -feet->pivotY};
    const Moment moment(whose, movement, seen, second);
    std::vector<const Part*> parts;
    for (const Part& part : whose.parts)
        if (part.layer >= 0 && moment.isSeen(part))
            parts.push_back(&part);
    std::stable_sort(parts.begin(), parts.end(),
                     [](const Part* a, const Part* b) { return a->layer < b->layer; });
    const double scale = std::sqrt(std::abs(place.a * place.d - place.b * place.c));
    for (const Part* part : parts)
        mLaid.push_back({&_piece(whose.path + "/" + part->name, scale, "", part, &whose),
                         place * moment.placeOf(*part), row.opacity});
}

const std::uint8_t* Stage::paint(double time) {
    const StageRow view = mScript.camera.at(time);
    // A view 360 units wide gives zoom 2, and is 576 / 2 = 288 units high. If it begins at x = 50,
    // a point at 100 lands on pixel (100 - 50) * 2 = 100.
    const double zoom = kWidth / view.pose.scaleX;
    const Matrix camera = {zoom, 0, 0, zoom, -view.pose.x * zoom, -view.pose.y * zoom};
    mLaid.clear();
    for (const std::string& id : mOrder) {
        const auto found = mThings.find(id);
        if (found == mThings.end()) {
            _layDrawing(id, camera, {0, 0, 0, {}, 1, 2 * kLong}, time);
            continue;
        }
        const StageThing& thing = *found->second;
        const StageRow row = thing.at(time);
        if (row.opacity <= 0)
            continue;
        const Matrix place = camera * _placeOf(thing, row, time);
        if (thing.friendPath.empty())
            _layDrawing(id, place, row, time);
        else
            _layFriend(thing, place, row, time);
    }
    _compose();
    std::swap(mBefore, mLaid);
    return cairo_image_surface_get_data(mFrame.get());
}

void Stage::_compose() {
    const auto lay = [this](cairo_surface_t* target, std::size_t first, std::size_t last) {
        const std::unique_ptr<cairo_t, ReleaseCairo> context(cairo_create(target));
        for (std::size_t i = first; i < last; ++i) {
            const auto& [piece, m, opacity] = mLaid[i];
            if (!piece->surface)
                continue;
            const cairo_matrix_t matrix = {m.a, m.b, m.c, m.d, m.e, m.f};
            cairo_set_matrix(context.get(), &matrix);
            cairo_translate(context.get(), piece->x, piece->y);
            cairo_scale(context.get(), 1 / piece->pixels, 1 / piece->pixels);
            cairo_set_source_surface(context.get(), piece->surface.get(), 0, 0);
            cairo_pattern_set_filter(cairo_get_source(context.get()), CAIRO_FILTER_BILINEAR);
            if (opacity < 1)
                cairo_paint_with_alpha(context.get(), opacity);
            else
                cairo_paint(context.get());
        }
        cairo_surface_flush(target);
    };
    const auto differs = std::mismatch(mLaid.begin(), mLaid.end(), mBefore.begin(), mBefore.end()).first;
    const auto same = std::size_t(differs - mLaid.begin());
    // The backdrop is drawn anew if one of its pieces has changed, or if at least four more have
    // stayed the same. With 10 pieces on it, 13 equal ones leave it alone and three of them are
    // drawn again on the frame, while 14 renew it.
    if (mBackdropCount > same || same > mBackdropCount + 3) {
        std::memset(cairo_image_surface_get_data(mBackdrop.get()), 0, std::size_t(stride()) * kHeight);
        cairo_surface_mark_dirty(mBackdrop.get());
        lay(mBackdrop.get(), 0, same);
        mBackdropCount = same;
    }
    // The bytes are copied without cairo, so drawing has to be flushed before, as lay() does, and
    // the frame marked as dirty afterwards.
    std::memcpy(cairo_image_surface_get_data(mFrame.get()), cairo_image_surface_get_data(mBackdrop.get()),
                std::size_t(stride()) * kHeight);
    cairo_surface_mark_dirty(mFrame.get());
    lay(mFrame.get(), mBackdropCount, mLaid.size());
}

}
