#pragma once

#include "engine/core/AABB.h"
#include "engine/core/Message.h"
#include "game/editors/CanvasScreen.h"

#include <memory>
#include <string>
#include <vector>

namespace Fluvo {

class InteractiveObject;

// Shows all things that can be added to the level or to the map below this screen. Tapping a thing adds it.
class Screen_EditorObjectSelect final : public CanvasScreen, private Tessaro::MessageReceiver {
public:
    explicit Screen_EditorObjectSelect(int screenId);
    ~Screen_EditorObjectSelect() override;

    void enter() override;
    void update(bool isTop, float dt) override;
    void turnWheel(float notches) override { mSpeed += notches; }   // scrolls, since the view can't zoom
    std::optional<Vector2> reveal(const std::string& name) override;

private:
    struct Preview {
        explicit Preview(const std::string& file);
        void move(Vector2 way);
        void draw(Tessaro::SpriteBatch& batch) const;

        std::string definition;
        std::unique_ptr<InteractiveObject> object;
        Tessaro::SharedPtr<Tessaro::Texture> picture;   // shown instead of the object; null: none
        Tessaro::AABB box;
    };
    void _show(const Tessaro::PropertyList& files);

    void drawWorld() override;
    void fingerDown(Vector2) override { mSpeed = 0; }
    bool fingerMoved(Vector2 now, Vector2 before) override;
    bool fingersMoved(const Pair&) override { return true; }
    void tapped(Vector2 place) override;
    void buttonPressed(int id) override;
    bool messageRx(Tessaro::Message& message) override;

    std::vector<Preview> mPreviews;
    float mSpeed = 0;    // of the view, upwards, per frame
    float mLowest = 0;   // lowest position of the view
};

}
