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

// The one film that runs, with its sound. Pictures follow what is heard; the last ones repeat until it is
// stopped. One that can't be read ends at once.
class MoviePlayer {
public:
    static MoviePlayer* getInstancePtr();

    void expect(const std::string& path);   // a thread opens it, for whoever knows what will be played next
    void play(const std::string& path, bool isMuted);
    void stop();
    void update(float dt);       // once a frame
    bool takeEnded();            // true once, when the end begins to repeat
    float getProgress() const;   // 0 to 1

    // In its middle, as large as it fits. Answers what the picture covers.
    Rect draw(SpriteBatch& batch, const Rect& place);
    void setShrink(float height) { mShrink = height; }   // so much of the place is for others, at the bottom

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
    void _showPicture();   // only what is drawn needs one

    Expected mExpected;   // outlasts the film before it
    std::unique_ptr<Host::Movie> mMovie;
    SharedPtr<Host::Voice> mSound;
    SharedPtr<ProgrammaticTexture2D> mPicture;   // none before the first
    double mTime = 0;                            // since the start, repeats counted
    double mHeard = 0;                           // where the sound was then
    float mStandstill = 0;                       // seconds since the sound went on
    bool mIsPictureDue = false;                  // since the last update
    float mShrink = 0;
    enum { Idle, Running, Ended, Told } mState = Idle;
};

}
