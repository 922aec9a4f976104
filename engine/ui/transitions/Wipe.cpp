#include "engine/core/Random.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/TextureManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenTransition.h"
#include "engine/ui/transitions/TransitionKinds.h"

#include <algorithm>
#include <cmath>

namespace Tessaro {

namespace {

constexpr float kTurn = 2 * kPi;
constexpr int kBubbles = 40;

// The view fills with water that has waves on its surface, and drains again.
// Parameters: wipeDirection or wipeDirectionIn, and wipeDirectionOut (where the surface moves: 0 left, 1
// right, 2 up, 3 down); wipeIn, wipeOut; wipeCapTextureName (picture along the surface) and wipeTextureName
// (below it), both repeated sideways and moved by wipeScrollUVs (in widths of the picture, during the whole
// transition); wipeSpawnParticles, particleTextureName1 and particleTextureName2 (bubbles); wipeUpSfx and
// wipeDownSfx (sounds).
class Wipe : public ScreenTransition {
public:
    void start(const PropertyList& parameters, float duration) override;
    State update(float dt) override;

protected:
    void drawCover(SpriteBatch& batch) override;

private:
    struct Wave {
        float raised;   // pixels above the surface
        float phase;
        Color color;
        float glow;   // how much of the cap's upper half is drawn above the surface, 0 to 1
    };
    // Coordinates in the water: x runs along the side of the view from which the water rises, and h is the
    // distance from that side.
    struct Frame {
        Vector2 origin, along, up;
        float width, height;

        explicit Frame(int towards);
        Vector2 at(float x, float h) const { return origin + along * x + up * h; }
    };

    float _surface(const Frame& frame, const Wave& wave, float x) const;
    void _drawFluid(SpriteBatch& batch, const Frame& frame, const Wave& wave) const;
    void _drawBubbles(SpriteBatch& batch, const Frame& frame, const Wave& wave) const;

    int mDirectionIn = 2;
    int mDirectionOut = 3;
    struct Bubble {
        float x;       // Frame's x, as a fraction of its width
        float start;   // where it starts, as a fraction of the way up
        float speed;   // pixels per second
        float size;
    };

    SharedPtr<Texture> mBody;
    SharedPtr<Texture> mCap;
    Vector2 mScroll;
    std::vector<SharedPtr<Texture>> mBubbleTextures;
    std::vector<Bubble> mBubbles;
    std::string mSoundOut;
    bool mSoundedOut = false;
};

Wipe::Frame::Frame(int towards) {
    Vector2 size = screenMetrics().size;
    bool sideways = towards < 2;
    width = sideways ? size.y : size.x;
    height = sideways ? size.x : size.y;
    along = sideways ? Vector2(0, 1) : Vector2(1, 0);
    up = towards == 0 ? Vector2(-1, 0) : towards == 1 ? Vector2(1, 0) : Vector2(0, towards == 2 ? -1 : 1);
    origin = {towards == 0 ? size.x : 0, towards == 2 ? size.y : 0};
}

SharedPtr<Texture> textureOf(const PropertyList& parameters, const char* name) {
    return parameters.keyExists(name) ? TextureManager::getManager()->getTexture(parameters.getString(name))
                                      : nullptr;
}

void Wipe::start(const PropertyList& parameters, float duration) {
    ScreenTransition::start(parameters, duration);
    readWays(parameters, "wipeIn", "wipeOut");
    mDirectionIn = parameters.getInt("wipeDirectionIn", parameters.getInt("wipeDirection", mDirectionIn));
    mDirectionOut = parameters.getInt("wipeDirectionOut", mDirectionIn);
    mBody = textureOf(parameters, "wipeTextureName");
    mCap = textureOf(parameters, "wipeCapTextureName");
    mScroll = parameters.getVector2("wipeScrollUVs");
    if (parameters.getBool("wipeSpawnParticles"))
        for (const char* name : {"particleTextureName1", "particleTextureName2"})
            if (SharedPtr<Texture> bubble = textureOf(parameters, name))
                mBubbleTextures.push_back(bubble);
    Random& chance = Chance::show();
    for (int i = 0; i < kBubbles && !mBubbleTextures.empty(); i++) {
        const float small = chance.uniform();
        mBubbles.push_back({chance.uniform(), chance.uniform(), 520 - 260 * small, 44 - 30 * small});
    }
    if (parameters.keyExists("wipeUpSfx"))
        SoundManager::getInstancePtr()->playSoundFile(parameters.getString("wipeUpSfx"));
    mSoundOut = parameters.getString("wipeDownSfx");
}

ScreenTransition::State Wipe::update(float dt) {
    State state = ScreenTransition::update(dt);
    if (state == kUncovering && !std::exchange(mSoundedOut, true) && !mSoundOut.empty())
        SoundManager::getInstancePtr()->playSoundFile(mSoundOut);
    return state;
}

float Wipe::_surface(const Frame& frame, const Wave& wave, float x) const {
    constexpr float kMargin = 170;   // hides the cap and the waves at the beginning and at the end
    float c = getCoverage();
    float level = -kMargin + (frame.height + 2 * kMargin) * c * c * (3 - 2 * c);
    float t = mElapsed + wave.phase;
    float tilt = 50 * (x / frame.width - 0.5f) * std::sin(5 * t);
    return level + wave.raised + tilt + 15 * std::sin(kTurn * (x / 410 + 0.8f * t)) +
           7 * std::sin(kTurn * (x / 170 - 1.1f * t));
}

void Wipe::_drawFluid(SpriteBatch& batch, const Frame& frame, const Wave& wave) const {
    constexpr int kColumns = 36;
    float capHeight = mCap ? mCap->getSize().y : 0;
    Vector2 bodySize = mBody ? mBody->getSize() : Vector2(1, 1);
    float scroll = mScroll.x * mElapsed / std::max(mDuration, 0.001f) + wave.phase;
    SpriteBatch::Vertex cap[2 * (kColumns + 1)];
    SpriteBatch::Vertex body[2 * (kColumns + 1)];
    for (int i = 0; i <= kColumns; i++) {
        float x = frame.width * i / kColumns;
        float surface = _surface(frame, wave, x);
        float under = surface - capHeight / 2;
        float capU = mCap ? x / mCap->getSize().x + scroll : 0;
        float bodyU = x / bodySize.x + scroll;
        cap[2 * i] = {
            frame.at(x, surface + wave.glow * capHeight / 2), {capU, (1 - wave.glow) / 2}, wave.color};
        cap[2 * i + 1] = {frame.at(x, under), {capU, 1}, wave.color};
        body[2 * i] = {frame.at(x, under), {bodyU, 0}, wave.color};
        body[2 * i + 1] = {
            frame.at(x, std::min(under, 0.0f)), {bodyU, std::max(under, 0.0f) / bodySize.y}, wave.color};
    }
    batch.drawStrip(mBody, body, std::size(body));
    if (mCap)
        batch.drawStrip(mCap, cap, std::size(cap));
}

// Bubbles rise from the side to the surface; large ones are faster.
void Wipe::_drawBubbles(SpriteBatch& batch, const Frame& frame, const Wave& wave) const {
    for (std::size_t i = 0; i < mBubbles.size(); i++) {
        const Bubble& bubble = mBubbles[i];
        float x = frame.width * bubble.x + 12 * std::sin(5 * mElapsed + kTurn * bubble.start);
        float room = _surface(frame, wave, x) - 70;
        float way = frame.height + 200;
        float h = std::fmod(bubble.start * way + bubble.speed * mElapsed, way);
        if (h < room)
            batch.drawQuad(mBubbleTextures[i % mBubbleTextures.size()],
                           {.centre = frame.at(x, h),
                            .size = {bubble.size, bubble.size},
                            .color = faded({}, (room - h) / 80)});
    }
}

void Wipe::drawCover(SpriteBatch& batch) {
    static constexpr int kOpposite[] = {1, 0, 3, 2};
    Frame frame(isUncovering() ? kOpposite[mDirectionOut & 3] : mDirectionIn & 3);
    Color base = mBody ? Color() : mColor;
    const Wave behind = {34, 0.37f, {Color(base.r * 0.72f, base.g * 0.82f, base.b * 0.86f, base.a)}, 1};
    const Wave front = {0, 0, base, 0};
    _drawFluid(batch, frame, behind);
    _drawFluid(batch, frame, front);
    _drawBubbles(batch, frame, front);
}

}

std::unique_ptr<ScreenTransition> makeWipe() { return std::make_unique<Wipe>(); }

}
