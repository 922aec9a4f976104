#pragma once

#include "engine/core/ListenerList.h"

namespace Tessaro {

// Whoever must know that the player looks elsewhere: another window is in front, or a question of the system.
class AppFocusListener {
public:
    virtual ~AppFocusListener() = default;
    virtual void onFocusGained() {}
    virtual void onFocusLost() {}
};

class AppFocusNotifier {
public:
    void addListener(AppFocusListener* listener) { mListeners.add(listener); }
    void removeListener(AppFocusListener* listener) { mListeners.remove(listener); }

    void notifyFocusGained() { mListeners.tell(&AppFocusListener::onFocusGained); }
    void notifyFocusLost() { mListeners.tell(&AppFocusListener::onFocusLost); }

private:
    ListenerList<AppFocusListener> mListeners{"com.varnel.Ostrel.TessaroSrc.AppCycles.AppFocusNotifier",
                                              "Earlobes"};
};

// Whoever may only play sounds while nothing else, such as a call, needs the loudspeaker.
class AudioSafeListener {
public:
    virtual ~AudioSafeListener() = default;
    virtual void onAudioSafe(bool safe) = 0;
};

class AudioSafeNotifier {
public:
    void addListener(AudioSafeListener* listener) { mListeners.add(listener); }
    void removeListener(AudioSafeListener* listener) { mListeners.remove(listener); }

    void notify(bool safe) { mListeners.tell(&AudioSafeListener::onAudioSafe, safe); }

private:
    ListenerList<AudioSafeListener> mListeners{"com.varnel.Ostrel.TessaroSrc.AppCycles.AudioSafeNotifier",
                                               "Earlobes"};
};

}
