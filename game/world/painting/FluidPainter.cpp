#include "game/world/painting/FluidPainter.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/render/FrameTrace.h"
#include "engine/render/GraphicsGL.h"
#include "engine/render/Projection.h"
#include "engine/render/RenderTexture2D.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "game/data/settings/GraphicsQuality.h"
#include "game/ground/FluidSimulation.h"

#include <algorithm>
#include <initializer_list>
#include <iterator>
#include <utility>

namespace Fluvo {

using Tessaro::Color;
using Tessaro::FrameTrace;
using Tessaro::GraphicsGL;

// How a fluid is drawn. Its particles are first added up in a texture called the field, to 1 at most. The
// fluid is visible where the field is above `cut`. Water has the colour `rim` where the field is below
// `heart`; above that, it fades to the fluid's texture. Other fluids have `heart` 0: their rim has a single
// colour, and steam has no rim.
struct FluidPainter::Look {
    const char* texture;
    float gain;   // contribution of one particle to the field
    float cut;
    float heart;
    Color rim;
};

namespace {

constexpr int kFieldWidth = 512, kFieldHeight = 1024;
constexpr int kFieldColumns = 2, kFieldRows = 3;   // tiles in the field, one for each fluid
constexpr float kUnitsPerPixel = 64 / 720.0f;      // of the textures that fill the bodies
constexpr float kRim = 0.22f;                      // difference between the cut of a rim and that of its body
constexpr Color kGlow = {26, 60, 61};
constexpr float kSteamStrength = 0.55f;   // even dense steam is transparent
// A comet is the soft shape of one particle (see FluidShape). These are fractions of its radius. Beyond
// kGlowing, its light is too faint to see. Where no comet is nearer than kDense, the field is weaker than the
// cut.
constexpr float kGlowing = 0.85f, kDense = 0.75f;

using Settings = std::initializer_list<std::pair<GLenum, GLint>>;

void set(Settings settings) {
    for (const auto& [name, value] : settings)
        glTexEnvi(GL_TEXTURE_ENV, name, value);
}

constexpr Settings kUsualOperands = {{GL_OPERAND0_RGB, GL_SRC_COLOR},   {GL_OPERAND1_RGB, GL_SRC_COLOR},
                                     {GL_OPERAND2_RGB, GL_SRC_COLOR},   {GL_OPERAND0_ALPHA, GL_SRC_ALPHA},
                                     {GL_OPERAND1_ALPHA, GL_SRC_ALPHA}, {GL_TEXTURE_ENV_MODE, GL_COMBINE}};

// Sets up the first texture unit, which hides the fluid where the field is weaker than `cut`. If `heart`
// isn't 0, the unit also computes how far the field is above `heart`.
void cutField(float cut, float heart, int sharpness) {
    GraphicsGL::setActiveTextureUnit(0);
    set(kUsualOperands);
    const float limits[] = {heart, heart, heart, cut};
    glTexEnvfv(GL_TEXTURE_ENV, GL_TEXTURE_ENV_COLOR, limits);
    set({{GL_COMBINE_ALPHA, GL_SUBTRACT},
         {GL_SRC0_ALPHA, GL_TEXTURE},
         {GL_SRC1_ALPHA, GL_CONSTANT},
         {GL_ALPHA_SCALE, sharpness}});
    if (heart > 0)
        set({{GL_COMBINE_RGB, GL_SUBTRACT},
             {GL_SRC0_RGB, GL_TEXTURE},
             {GL_SRC1_RGB, GL_CONSTANT},
             {GL_RGB_SCALE, 2}});
    else
        set({{GL_COMBINE_RGB, GL_REPLACE}, {GL_SRC0_RGB, GL_PRIMARY_COLOR}, {GL_RGB_SCALE, 1}});
}

// Sets up the second texture unit, which adds the colour and sharpens the edge again.
void paint(Settings colour, int sharpness) {
    GraphicsGL::setActiveTextureUnit(1);
    set(kUsualOperands);
    set({{GL_COMBINE_ALPHA, GL_REPLACE}, {GL_SRC0_ALPHA, GL_PREVIOUS}, {GL_ALPHA_SCALE, sharpness}});
    set(colour);
}
constexpr Settings kRimColour = {{GL_COMBINE_RGB, GL_REPLACE}, {GL_SRC0_RGB, GL_PREVIOUS}};
constexpr Settings kBodyColour = {{GL_COMBINE_RGB, GL_REPLACE}, {GL_SRC0_RGB, GL_TEXTURE}};
constexpr Settings kThinBody = {{GL_COMBINE_RGB, GL_REPLACE},
                                {GL_SRC0_RGB, GL_TEXTURE},
                                {GL_COMBINE_ALPHA, GL_MODULATE},
                                {GL_SRC1_ALPHA, GL_CONSTANT}};
constexpr Settings kRimToHeart = {{GL_COMBINE_RGB, GL_INTERPOLATE},
                                  {GL_SRC0_RGB, GL_TEXTURE},
                                  {GL_SRC1_RGB, GL_PRIMARY_COLOR},
                                  {GL_SRC2_RGB, GL_PREVIOUS}};

// The red, green and blue of the water's field set how far each of these channels fades from the colour of
// the rim to that of the texture. So cold water is a deeper blue, hot water is paler, and mixed water is in
// between.
FluidShape::Strength strengthOf(FluidType kind, float gain) {
    const auto of = [&](float red, float green, float blue) {
        const auto channel = [&](float share) { return std::uint8_t(std::round(255 * gain * share)); };
        return Color(channel(red), channel(green), channel(blue), channel(1));
    };
    const Color normal = of(1, 1, 1);
    if (kind != kWater)
        return {normal, normal, normal};
    return {.cold = of(0.5f, 0.7f, 1), .normal = normal, .hot = of(1.7f, 1.5f, 1.3f)};
}

// Makes a texture unit convert world positions to texture coordinates.
void setTextureMatrix(int unit, Vector2 offset, Vector2 scale) {
    GraphicsGL::setActiveTextureUnit(unit);
    glMatrixMode(GL_TEXTURE);
    glLoadIdentity();
    glTranslatef(offset.x, offset.y, 0);
    glScalef(scale.x, scale.y, 1);
    glMatrixMode(GL_MODELVIEW);
}

}

// The colour of a fluid is in its texture (content/Fluvo/Textures/fluids.svg). This table has the colour of
// its rim.
const FluidPainter::Look FluidPainter::kLooks[kFluidTypeCount] = {
    {"/Fluvo/Textures/water_color_steam.webp", 1, 0.375f, 0, {}},
    {"/Fluvo/Textures/water_color.webp", 0.4f, 0.25f, 0.47f, {0x27, 0x96, 0xac}},
    {"/Fluvo/Textures/water_color_poison.webp", 0.4f, 0.25f, 0, {0x7b, 0x34, 0x57}},
    {"/Fluvo/Textures/water_color_ooze.webp", 0.5f, 0.3f, 0, {0x7d, 0x81, 0x26}},
    {"/Fluvo/Textures/water_color_mud.webp", 0.5f, 0.3f, 0, {0x8a, 0x56, 0x38}},
};

FluidPainter::FluidPainter() : mField(Tessaro::RenderTexture2D::create(kFieldWidth, kFieldHeight)) {
    Tessaro::TextureManager& textures = *Tessaro::TextureManager::getManager();
    mBlob = textures.getTexture("/Fluvo/Textures/water_alpha.webp");
    mPuff = textures.getTexture("/Fluvo/Textures/water_alpha_steam.webp");
    mDash = textures.getTexture("/Fluvo/Textures/water_dash.webp");
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        mBodies[kind].texture = textures.getTexture(kLooks[kind].texture);
}

FluidPainter::~FluidPainter() = default;

void FluidPainter::drawFields(const FluidSimulation& fluid, Vector2 cameraCentre, Vector2 cameraSize) {
    const AABB view(cameraCentre - cameraSize * 0.5f, cameraCentre + cameraSize * 0.5f);
    const bool isKnown = FrameTrace::isDrawingParts() && view.min == mView.min && view.max == mView.max;
    mView = view;
    if (!isKnown)
        _build(fluid);
    if (FrameTrace::isOnlyCompared())
        return _tellFields();
    if (!std::exchange(mAreFieldsDrawn, true))
        _drawFields();
}

void FluidPainter::_build(const FluidSimulation& fluid) {
    mAreFieldsDrawn = false;
    const GraphicsQuality::Water& quality = GraphicsQuality::water();
    const Vector2 screen = Tessaro::screenMetrics().size * quality.fieldShare;
    mTile = {std::min(std::round(screen.x), float(kFieldWidth / kFieldColumns)),
             std::min(std::round(screen.y), float(kFieldHeight / kFieldRows))};
    mDashes.clear();
    if (GraphicsQuality::isHighDetail())
        _buildDashes(fluid);
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        mBodies[kind].shape.build(fluid, FluidType(kind), mView, kind == kSteam ? 0 : quality.trail,
                                  strengthOf(FluidType(kind), kLooks[kind].gain));
}

// Reports the comets to FrameTrace. A comet may be visible up to two pixels of the field beyond its corners.
void FluidPainter::_tellFields() const {
    const Vector2 pixel = mView.size() / mTile;
    for (int kind = 0; kind < kFluidTypeCount; ++kind)
        FrameTrace::addStrip(std::span(mBodies[kind].shape.comets()),
                             FrameTrace::lookOf(_blobOf(kind)->getName()), 2 * std::max(pixel.x, pixel.y));
}

void FluidPainter::_drawFields() {
    if (std::all_of(std::begin(mBodies), std::end(mBodies),
                    [](const Body& body) { return body.shape.empty(); }))
        return;
    mField->bind();
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    GraphicsGL::blendPremultiplied();
    GraphicsGL::setTexturing(true);
    GraphicsGL::enableVertexArray();
    GraphicsGL::enableTextureCoordArray();
    Tessaro::useWorldProjection(mView.centre(), mView.size());
    for (int kind = 0; kind < kFluidTypeCount; ++kind) {
        const std::vector<FluidShape::Vertex>& comets = mBodies[kind].shape.comets();
        if (comets.empty())
            continue;
        GraphicsGL::bindTexture(_blobOf(kind)->getName());
        const Vector2 corner = _tileOf(kind);
        GraphicsGL::setViewport(int(corner.x), int(corner.y), int(mTile.x), int(mTile.y));
        glVertexPointer(2, GL_FLOAT, sizeof comets[0], &comets[0].position);
        glTexCoordPointer(2, GL_FLOAT, sizeof comets[0], &comets[0].texture);
        if (const auto& strengths = mBodies[kind].shape.strengths(); strengths.empty()) {
            const float gain = kLooks[kind].gain;
            GraphicsGL::disableColorArray();
            glColor4f(gain, gain, gain, gain);
        } else {
            GraphicsGL::enableColorArray();
            glColorPointer(4, GL_UNSIGNED_BYTE, 0, strengths.data());
        }
        glDrawArrays(GL_TRIANGLE_STRIP, 0, GLsizei(comets.size()));
    }
    glColor4f(1, 1, 1, 1);
    mField->unbind();
}

Vector2 FluidPainter::_tileOf(int kind) const {
    return {float(kind % kFieldColumns) * mTile.x, float(kind / kFieldColumns) * mTile.y};
}

void FluidPainter::drawGlow() {
    if (mBodies[kWater].shape.empty() || !GraphicsQuality::isHighDetail())
        return;
    _begin();
    GraphicsGL::setBlendFunc(true, GL_ONE, GL_ONE);
    _fill(kWater, kGlow, mBodies[kWater].shape.cover(kGlowing));
    _end();
}

void FluidPainter::drawSteam() {
    _begin();
    _drawBody(kSteam);
    _end();
}

void FluidPainter::drawBodies() {
    _begin();
    for (int kind : {kMud, kOoze, kPoison, kWater})
        _drawBody(kind);
    _end();
}

void FluidPainter::_drawBody(int kind) {
    if (mBodies[kind].shape.empty())
        return;
    GraphicsGL::setBlendFunc(true, GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    const Look& look = kLooks[kind];
    const std::vector<Vector2>& cover = mBodies[kind].shape.cover(kind == kSteam ? 1 : kDense);
    const Vector2 size = mBodies[kind].texture->getSize() * kUnitsPerPixel;
    setTextureMatrix(1, {}, {1 / size.x, -1 / size.y});
    GraphicsGL::setTexturing(true);
    GraphicsGL::bindTexture(mBodies[kind].texture->getName());
    if (kind == kSteam) {
        cutField(look.cut, 0, 4);
        const float strength[] = {0, 0, 0, kSteamStrength};
        paint(kThinBody, 1);
        glTexEnvfv(GL_TEXTURE_ENV, GL_TEXTURE_ENV_COLOR, strength);
    } else if (look.heart > 0) {
        cutField(look.cut, look.heart, 4);
        paint(kRimToHeart, 4);
    } else {
        cutField(look.cut, 0, 4);
        paint(kRimColour, 4);
        _fill(kind, look.rim, cover);
        cutField(look.cut + kRim, 0, 4);
        paint(kBodyColour, 4);
    }
    _fill(kind, look.rim, cover);
}

void FluidPainter::_begin() const {
    for (int unit : {1, 0}) {
        GraphicsGL::setActiveTextureUnit(unit);
        GraphicsGL::setTextureEnvMode(Tessaro::ColorMode::Multiply);
        GraphicsGL::enableTextureCoordArray();
    }
    GraphicsGL::setTexturing(true);
    GraphicsGL::bindTexture(mField->getName());
    GraphicsGL::enableVertexArray();
    GraphicsGL::disableColorArray();
}

void FluidPainter::_fill(int kind, Color color, std::span<const Vector2> cover) const {
    if (FrameTrace::isOnlyCompared())
        return FrameTrace::addStrip(cover, FrameTrace::lookOf(mBodies[kind].texture->getName()));
    // Converts world positions to positions in this kind's tile of the field.
    const Vector2 storage = mField->getStorageSize(), scale = mTile / mView.size() / storage;
    setTextureMatrix(0, _tileOf(kind) / storage - mView.min * scale, scale);
    for (int unit : {1, 0}) {
        GraphicsGL::setActiveTextureUnit(unit);
        glTexCoordPointer(2, GL_FLOAT, 0, cover.data());
    }
    glVertexPointer(2, GL_FLOAT, 0, cover.data());
    glColor4ub(color.r, color.g, color.b, 255);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, GLsizei(cover.size()));
}

// Resets both units to the state that other code expects.
void FluidPainter::_end() const {
    for (int unit : {1, 0}) {
        setTextureMatrix(unit, {}, {1, 1});
        set({{GL_TEXTURE_ENV_MODE, GL_MODULATE}, {GL_RGB_SCALE, 1}, {GL_ALPHA_SCALE, 1}});
        if (unit == 1) {
            GraphicsGL::setTexturing(false);
            GraphicsGL::disableTextureCoordArray();
        }
    }
    glColor4f(1, 1, 1, 1);
    GraphicsGL::blendPremultiplied();
}

// One particle of water in seven has a pale streak along its way, which disappears when the water rests.
void FluidPainter::_buildDashes(const FluidSimulation& fluid) {
    constexpr int kOneIn = 7;
    constexpr float kCrowd = 3;   // smallest particle that gets a streak, in units
    constexpr float kWidth = 6 * kUnitsPerPixel, kShort = 3 * kUnitsPerPixel;
    constexpr float kLong = 0.65f;   // of the particle's size; longer streaks would stick out of small drops
    fluid.forEach(kWater, [&](int particle) {
        if (particle % kOneIn || fluid.size(particle) < kCrowd || fluid.fromCharacter(particle))
            return;
        const Vector2 head = fluid.position(particle),
                      run = head - fluid.trail(particle, FluidSimulation::kTrail - 1);
        const float length = std::min(run.length(), kLong * fluid.size(particle));
        const Vector2 way = run.normalized(), side = Vector2(-way.y, way.x) * (kWidth / 2);
        const Vector2 tail = head - way * length;
        const Color color = Tessaro::faded({}, length / kShort);
        if (!color.a)
            return;
        const Vector2 middle = lerp(tail, head, 0.5f);   // the streak is pointed at both ends
        const DashVertex first = {tail, {0, 0.5f}, color}, last = {head, {1, 0.5f}, color};
        mDashes.insert(
            mDashes.end(),
            {first, first, {middle - side, {0.5f, 0}, color}, {middle + side, {0.5f, 1}, color}, last, last});
    });
}

void FluidPainter::drawDashes() const {
    if (mDashes.empty())
        return;
    if (FrameTrace::isOnlyCompared())
        return FrameTrace::addStrip(std::span(mDashes), FrameTrace::lookOf(mDash->getName()));
    GraphicsGL::blendPremultiplied();
    GraphicsGL::setTexturing(true);
    GraphicsGL::bindTexture(mDash->getName());
    GraphicsGL::enableVertexArray();
    GraphicsGL::enableTextureCoordArray();
    GraphicsGL::enableColorArray();
    glVertexPointer(2, GL_FLOAT, sizeof mDashes[0], &mDashes[0].position);
    glTexCoordPointer(2, GL_FLOAT, sizeof mDashes[0], &mDashes[0].texture);
    glColorPointer(4, GL_UNSIGNED_BYTE, sizeof mDashes[0], &mDashes[0].color);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, GLsizei(mDashes.size()));
}

}
