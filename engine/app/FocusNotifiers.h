#pragma once

#include "engine/core/ListenerList.h"

namespace Tessaro {

// A listener that is told when the game loses or regains the focus, for example to another window or a dialog
// of the system.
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

// A listener that is told whether the game may play sounds. It may not while something else needs the
// speaker, such as a call.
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
