/*
 * Plays a film in step with its sound. A thread opens the film, play takes it over, and update
 * moves mTime on and marks a picture as due. Only draw decodes it, at most once per update, so
 * frames that aren't drawn cost no decoding. Time runs on after the end, until stop resets
 * everything but the expected film.
 */
#include "engine/scene/MoviePlayer.h"

#include "engine/core/Logger.h"
#include "engine/files/FileManager.h"
#include "engine/render/ProgrammaticTexture2D.h"
#include "engine/render/SpriteBatch.h"
#include "engine/sound/SoundManager.h"
#include "host/Clock.h"

#include <algorithm>
#include <utility>

namespace Tessaro {

MoviePlayer* MoviePlayer::getInstancePtr() {
    static MoviePlayer sInstance;
    return &sInstance;
}

void MoviePlayer::expect(const std::string& path) {
    if (mExpected.film.valid() && path == mExpected.path)
        return;
    const auto open = [](const std::string& bytes) {
        Film film{Host::openMovie(bytes), {}};
        if (film.movie)
            film.sound = film.movie->takeSound();
        return film;
    };
    FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    // The thread owns its bytes and touches no member. If another film is still being opened,
    // replacing its future waits for that.
    mExpected = {path, std::async(std::launch::async, open, std::move(file.bytes))};
}

void MoviePlayer::play(const std::string& path, bool isMuted) {
    stop();
    mState = Running;
    expect(path);
    // Waits if the film isn't open yet. mExpected is left empty, so a later expect with the same
    // path opens the film again.
    Film film = std::exchange(mExpected, {}).film.get();
    mMovie = std::move(film.movie);
    if (!mMovie)
        return Logger::printf("MoviePlayer", Logger::Error, "can't play %s\n", path.c_str());
    mSound = SoundManager::getInstancePtr()->playFilm(
        std::move(film.sound), float(2 * mMovie->seconds() - mMovie->repeatsFrom()), isMuted ? 0 : 1);
}

void MoviePlayer::stop() {
    if (mSound)
        mSound->stop();
    // The assignment below resets mShrink, too, so setShrink has to come after play. The expected
    // film is put aside, since play calls stop before taking it.
    Expected next = std::move(mExpected);
    *this = {};
    mExpected = std::move(next);
}

void MoviePlayer::update(float dt) {
    if (mState == Idle)
        return;
    _listen(dt);
    // A film that couldn't be opened ends here, at the first update.
    if (mState == Running && (!mMovie || mTime >= mMovie->seconds()))
        mState = Ended;
    mIsPictureDue = mMovie != nullptr;
}

void MoviePlayer::_showPicture() {
    std::optional<Host::Picture> picture;
    if (std::exchange(mIsPictureDue, false))
        picture = mMovie->pictureAt(mTime, Host::Clock::isStopped());
    if (!picture)
        return;
    Image image{picture->width, picture->height, std::move(picture->pixels), {}};
    if (mPicture)
        mPicture->setData(std::move(image));
    else
        mPicture = ProgrammaticTexture2D::create("movie", std::move(image));
}

// The film's time follows the sound, because differences between picture and sound are easy to notice.
// Without sound, it follows `dt`.
void MoviePlayer::_listen(float dt) {
    if (!mSound || mSound->hasEnded()) {
        mTime += dt;
        return;
    }
    const double place = mSound->position();
    double passed = place - mHeard;
    const double round = mMovie->seconds() - mMovie->repeatsFrom();
    // A big step back means that the sound has begun to repeat. If a film of 10 seconds repeats
    // from 4, the step from 9.9 to 4.1 is -5.8, and adding 6 makes it 0.2.
    if (passed < -round / 2)
        passed += round;
    mStandstill = passed > 0 ? 0 : mStandstill + dt;
    constexpr float kPatience = 0.5f;   // seconds
    if (mStandstill > kPatience)        // another program may have taken the sound device
        mSound->stop();
    // After a small step back, mHeard keeps the higher position, so that no stretch is counted
    // twice.
    if (passed <= 0)
        return;
    mTime += passed;
    mHeard = place;
}

bool MoviePlayer::takeEnded() {
    if (mState != Ended)
        return false;
    mState = Told;
    return true;
}

float MoviePlayer::getProgress() const {
    return mMovie && mState == Running ? float(std::min(mTime / mMovie->seconds(), 1.0)) : 1;
}

Rect MoviePlayer::draw(SpriteBatch& batch, const Rect& place) {
    _showPicture();
    if (!mPicture)
        return {};
    const Vector2 size = mPicture->getSize();
    const Vector2 room = {place.size.x, std::max(0.f, place.size.y - mShrink)};
    // A picture of 200 x 100 in a place of 400 x 300, with mShrink 50, has room for 400 x 250 and
    // is scaled by 2, not by 2.5.
    const float scale = std::min(room.x / size.x, room.y / size.y);
    const Rect covered = Rect::around(place.corner + room / 2, size * scale);
    batch.drawQuad(mPicture, {.centre = covered.centre(), .size = covered.size});
    return covered;
}

}
