#pragma once

#include "engine/core/Vector2.h"
#include "engine/render/SpriteBatch.h"

#include <string>

namespace Fluvo {

struct Notice {
    std::string text;
    float duration;   // seconds; below 0: until another one comes
    int priority;     // the highest is shown first; a lower one drives away what is shown
    std::string presenter;
};

// A way to show notices, one at a time.
class NoticePresenter {
public:
    virtual ~NoticePresenter() = default;

    virtual void show(const Notice& notice) = 0;
    virtual void hide() = 0;             // makes place for another one
    virtual bool update(float dt) = 0;   // false once it is gone
    virtual void draw(Tessaro::SpriteBatch& batch) = 0;
    virtual void reloadFonts() {}
    virtual bool isAt(Tessaro::Vector2 place) const = 0;   // takes a finger there
};

}
