#pragma once

#include "engine/core/Rect.h"
#include "engine/core/SharedPtr.h"
#include "host/Movies.h"
#include "host/Sound.h"

#include <future>
#include <memory>
#include <string>

namespace Tessaro {

class ProgrammaticTexture2D;
class SpriteBatch;

// Plays one film at a time, with its sound. The last part of the film repeats until stop() is called. A film
// that can't be read ends at once.
class MoviePlayer {
public:
    static MoviePlayer* getInstancePtr();

    void expect(const std::string& path);   // opens the next film in a thread, so that play() needn't wait
    void play(const std::string& path, bool isMuted);
    void stop();
    void update(float dt);       // call it once per frame
    bool takeEnded();            // true once, when the last part begins to repeat
    float getProgress() const;   // 0 to 1

    // Draws the picture in the middle of `place`, as large as possible, and returns the area that it covers.
    Rect draw(SpriteBatch& batch, const Rect& place);
    void setShrink(float height) { mShrink = height; }   // draw() keeps this height free at the bottom

private:
    struct Film {
        std::unique_ptr<Host::Movie> movie;
        std::string sound;
    };
    struct Expected {
        std::string path;
        std::future<Film> film;
    };

    void _listen(float dt);
    void _showPicture();   // decodes the current picture; only needed for drawing

    Expected mExpected;   // kept when the current film stops
    std::unique_ptr<Host::Movie> mMovie;
    SharedPtr<Host::Voice> mSound;
    SharedPtr<ProgrammaticTexture2D> mPicture;   // null before the first picture
    double mTime = 0;                            // seconds since the start, including repeats
    double mHeard = 0;                           // the sound's position at mTime
    float mStandstill = 0;                       // seconds for which the sound has stood still
    bool mIsPictureDue = false;                  // true after update(), until the picture is decoded
    float mShrink = 0;
    enum { Idle, Running, Ended, Told } mState = Idle;
};

}
