#pragma once

#include "content/baker/Svg.h"
#include "content/baker/film/Script.h"
#include "content/baker/friends/Moment.h"

#include <cairo.h>

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace Baker {

struct ReleaseCairo {
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* context) const { cairo_destroy(context); }
};

// Paints a film picture by picture. Each thing, and each part of a friend, is painted once for every size
// that it has. A frame only puts these pieces together.
class Stage {
public:
    static constexpr int kWidth = 720, kHeight = 576, kPicturesASecond = 25;

    // `drawing` has an element for each thing, from back to front. The elements of friends are empty: they
    // only mark the friends' place in this order.
    Stage(const FilmScript& script, const std::string& drawing, std::map<std::string, Friend> friends);

    // Returns the pixels at this second of the film, row by row: blue, green, red and an unused byte. They
    // are valid until the next call.
    const std::uint8_t* paint(double time);
    int stride() const { return cairo_image_surface_get_stride(mFrame.get()); }

private:
    using Surface = std::unique_ptr<cairo_surface_t, ReleaseCairo>;
    struct Piece {
        Surface surface;   // null if there is nothing to see
        double x, y;       // of its upper left corner
        double pixels;     // per unit
    };
    struct Laid {
        const Piece* piece;
        Matrix matrix;
        double opacity;
        bool operator==(const Laid&) const = default;
    };

    void _layDrawing(const std::string& id, const Matrix& around, const StageRow& row, double time);
    void _layFriend(const StageThing& thing, const Matrix& around, const StageRow& row, double time);
    const Movement* _findMove(const StagePlay* play) const;   // null for a friend's own movement
    Matrix _placeOf(const StageThing& thing, const StageRow& row, double time) const;
    const Piece& _piece(const std::string& key, double scale, const std::string& style, const Part* part,
                        const Friend* whose);
    void _compose();

    const FilmScript& mScript;
    const std::map<std::string, Friend> mFriends;
    Svg mDrawing;
    std::vector<std::string> mOrder;   // ids of the drawing's elements
    std::set<std::string> mRunning;    // elements with lines of the class "runs"
    std::map<std::string, const StageThing*> mThings;
    std::map<std::string, std::vector<std::string>> mSeen;   // visible parts of each friend
    std::map<std::string, Piece> mPieces;

    std::vector<Laid> mLaid, mBefore;   // the pieces of this frame, and of the one before
    Surface mFrame, mBackdrop;          // the backdrop keeps the pieces that don't change between frames
    std::size_t mBackdropCount = 0;     // how many of the first pieces are on the backdrop
};

}
