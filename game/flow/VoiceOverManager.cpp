/*
 * Chooses voice lines from a database table, plays them and follows them with answers. request()
 * decides whether a line is due and tries the places in turn. _play() picks a row and _start()
 * loads its sound and notes the answer. From then on update() must be called regularly: it ends
 * the delay, starts the answer through _answer() and reports changes of the sound's state. There
 * is one mLine for all types, so a new line cuts off the current one.
 */
#include "game/flow/VoiceOverManager.h"

#include "engine/core/Random.h"
#include "engine/data/DatabaseManager.h"
#include "engine/sound/SoundManager.h"
#include "game/data/DataTableManager.h"

#include <algorithm>
#include <string_view>

namespace Fluvo {

using Tessaro::DatabaseIterator;
using Tessaro::SoundEffectInstance;

namespace {

constexpr const char* kTypeNames[VoiceOverManager::kLineTypes] = {
    "LevelIntro",          "LevelWin",
    "LevelFail",           "IdleBark",
    "LevelIntro_Bonus",    "LevelWin_Bonus",
    "LevelFail_Bonus",     "IdleBark_Bonus",
    "LevelEvent",          "Vexo_LevelIntro",
    "Vexo_LevelWin",       "Vexo_LevelFail",
    "Vexo_IdleBark",       "Vexo_LevelIntro_Bonus",
    "Vexo_LevelWin_Bonus", "Vexo_LevelFail_Bonus",
    "Vexo_IdleBark_Bonus", "Vexo_LevelEvent",
    "Vexo_Interrupted"};
constexpr std::size_t kRemembered = 16;   // how many of the latest lines of each type are avoided
constexpr int kTries = 10;                // random choices until a line may be repeated
constexpr int kPack = -1;                 // number of the newest pack of additional lines; -1: there are none

// Also true for the bonus and Vexo types, whose names contain the same word.
bool isFail(int type) {
    return std::string_view(kTypeNames[type]).find("LevelFail") != std::string_view::npos;
}

struct Row {
    std::string file, reply, speaker, animation;
    float replyDelay;
    int id;
};

// Replies are left out here; _answer() finds them by their file name. Lines without a location are
// included if `place` is empty, and for the fail types also next to the lines of the place.
std::vector<Row> findLines(int type, const std::string& place) {
    DatabaseIterator found(kGameDatabase,
                           "SELECT Filename, NextLine, Character, Animation, NextLineDelay, ID FROM VoiceInfo"
                           " WHERE LineType = ?1 AND IsReply = 0 AND AppearFromPack <= ?2"
                           " AND (Location = ?3 OR ?4 AND Location IS NULL)",
                           {kTypeNames[type], kPack, place, int(place.empty() || isFail(type))});
    std::vector<Row> rows;
    while (found.next())
        rows.push_back({found.getStringAtIndex(0), found.getStringAtIndex(1), found.getStringAtIndex(2),
                        found.getStringAtIndex(3), found.getFloatAtIndex(4), found.getIntAtIndex(5)});
    return rows;
}

}

VoiceOverManager* VoiceOverManager::getInstancePtr() {
    static VoiceOverManager sInstance;
    return &sInstance;
}

bool VoiceOverManager::request(LineType type, const std::vector<std::string>& places, bool force,
                               bool orAnywhere, float delay) {
    TypeState& state = mTypes[type];
    // If 3 are needed, the first two requests end here and the third goes on.
    if (++state.requests < state.needed && !force)
        return false;
    for (const std::string& place : places)
        if (_play(type, place, delay))
            return true;
    // An empty last place means that _play() has already searched without a place, so this isn't
    // repeated. With an empty list nothing is played.
    return orAnywhere && !places.empty() && !places.back().empty() && _play(type, "", delay);
}

bool VoiceOverManager::_play(LineType type, const std::string& place, float delay) {
    TypeState& state = mTypes[type];
    // The count restarts before the search, so it does so even if no line is found. With `between`
    // at 2 and 4, below(3) + 2 gives 2 to 4.
    state.requests = 0;
    state.needed =
        Tessaro::Chance::show().below(state.between.second - state.between.first + 1) + state.between.first;
    const std::vector<Row> rows = findLines(type, place);
    if (rows.empty())
        return false;
    const Row* row = nullptr;
    const auto wasHeard = [&] { return std::count(state.recent.begin(), state.recent.end(), row->id) > 0; };
    // If there are few rows, all may be in `recent`. The limit ends the search then, and the last
    // choice is played although it was heard. `row` is tested first because wasHeard() reads
    // through it.
    for (int i = 0; i < kTries && (!row || wasHeard()); ++i)
        row = &rows[std::size_t(Tessaro::Chance::show().below(int(rows.size())))];
    state.recent.push_back(row->id);
    if (state.recent.size() > kRemembered)
        state.recent.erase(state.recent.begin());

    // This must come before _start(), which replaces the sound and sets the delay and the answer
    // that stop() clears.
    stop();
    mLine.type = type;
    mLine.speaker = row->speaker;
    mLine.animation = row->animation;
    _start(row->file, row->reply, row->replyDelay, delay);
    return true;
}

void VoiceOverManager::_start(const std::string& file, const std::string& reply, float replyDelay,
                              float delay) {
    mLine.sound =
        Tessaro::SoundManager::getInstancePtr()->addSoundFile("/Fluvo/Audio/VO/" + file + ".wav", true);
    // update() compares the new sound with this state, so its start is reported even if the
    // previous sound was still playing.
    mState = SoundEffectInstance::Stopped;
    // The result of onStart replaces `delay` and isn't added to it. The handler reads mLine, so
    // speaker and animation must be set by now.
    mDelay = onStart ? onStart(mLine) : delay;
    if (mDelay <= 0)
        mLine.sound->play();
    // The time runs from the start of the sound, because update() counts it down only after mDelay
    // is over.
    mReply = {reply, mLine.sound->getLengthSeconds() + replyDelay};
}

void VoiceOverManager::_answer() {
    DatabaseIterator next(kGameDatabase,
                          "SELECT Character, NextLine, NextLineDelay FROM VoiceInfo WHERE Filename = ?",
                          {mReply.file});
    // Emptied before _start(), which may store the next answer, so answers can form a chain. If
    // the table lacks the file, the chain ends here. Type and animation stay those of the first
    // line.
    const std::string file = std::exchange(mReply, {}).file;
    if (!next.next())
        return;
    mLine.speaker = next.getStringAtIndex(0);
    _start(file, next.getStringAtIndex(1), next.getFloatAtIndex(2), 0);
}

void VoiceOverManager::update(float dt) {
    if (!mLine.sound)
        return;
    // While the sound is paused, the delay and the time until the answer stand still too.
    if (mLine.sound->getState() != SoundEffectInstance::Paused) {
        if (mDelay > 0) {
            if ((mDelay -= dt) <= 0)
                mLine.sound->play();
        } else if (!mReply.file.empty() && (mReply.secondsLeft -= dt) <= 0) {
            _answer();
        }
    }
    // Checked last, so that a sound started above can be reported in the same call.
    if (const auto state = mLine.sound->getState(); state != mState) {
        mState = state;
        if (onStateChanged)
            onStateChanged(mLine);
    }
}

bool VoiceOverManager::isPlaying() const {
    return mLine.sound && mLine.sound->getState() == SoundEffectInstance::Playing;
}

void VoiceOverManager::stop() {
    if (mLine.sound)
        mLine.sound->stop();
    // Otherwise update() would play the stopped sound once the delay is over. mLine is kept, so
    // getSpeaker() still works.
    mDelay = 0;
    mReply = {};
}

}
