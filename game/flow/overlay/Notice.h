#pragma once

#include "engine/core/Vector2.h"
#include "engine/render/SpriteBatch.h"

#include <string>

namespace Fluvo {

struct Notice {
    std::string text;
    float duration;   // seconds; below 0: until another notice comes
    int priority;     // the highest is shown first; a new notice of lower priority hides the current one
    std::string presenter;
};

// A way to show notices, one at a time.
class NoticePresenter {
public:
    virtual ~NoticePresenter() = default;

    virtual void show(const Notice& notice) = 0;
    virtual void hide() = 0;             // the notice starts to leave
    virtual bool update(float dt) = 0;   // false once the notice is gone
    virtual void draw(Tessaro::SpriteBatch& batch) = 0;
    virtual bool isAt(Tessaro::Vector2 place) const = 0;   // whether a touch there hits the notice
};

}
