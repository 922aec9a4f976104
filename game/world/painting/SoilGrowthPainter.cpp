/*
 * Draws moss and coal, with one tuft for each soil cell of these materials. The constructor reads
 * the whole soil once. Afterwards followSoil() applies only the listed changes, so it has to be
 * called while changes() still holds them, or tufts and cells no longer match. update() advances
 * the phase of each tuft, which draw() turns into size and sway for moss, and into colour and glow
 * for coal.
 */
#include "game/world/painting/SoilGrowthPainter.h"

#include "engine/core/Random.h"
#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/Curve.h"
#include "engine/scene/CurveManager.h"
#include "game/ground/Soil.h"
#include "game/world/effects/LevelEffects.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr float kColdest = 2.5f;   // phase at which coal is coldest; it is hottest at 0
constexpr float kCoalSize = 1.7f, kCoalsApart = 2.2f, kCoalBed = 0.9f;
// Moss is drawn three times in different sizes and colours, so that a cushion has one outline and one shade,
// however many tufts it has.
constexpr struct {
    float size;
    Vector2 slip;
    Tessaro::Color color;
} kMossPrints[] = {{1.3f, {}, {0x3b, 0x22, 0x19}},
                   {1.05f, {}, {0x69, 0x78, 0x3d}},
                   {0.98f, {-0.2f, 0.28f}, {0x92, 0xa3, 0x52}}};
constexpr float kTip = 0.6f;
// Tufts choose among the first three pictures; the fourth, kTipPicture, is kept for the tips.
constexpr int kMossShapes = 3;
constexpr int kTipEvery = 7;
constexpr std::size_t kTipPicture = 3;   // a light tip
constexpr Tessaro::Color kTipColor = {0xb7, 0xc4, 0x6c};
constexpr Tessaro::Color kHeat[] = {{255, 255, 255}, {235, 205, 195}, {175, 150, 150}};   // from hot to cold

constexpr Puff kEmber = {.picture = kEmbers,
                         .pictures = 2,
                         .size = {0.5f, 0.75f},
                         .life = {3, 4},
                         .x = {-0.015f, 0.015f},
                         .y = {0.025f, 0.025f},
                         .turn = Puff::Spinning};

// Mixes two neighbouring colours of kHeat. Phase 1 gives place 0.8, so red is 255 - 16 = 239. The
// limit last - 1 keeps kHeat[i + 1] in range at the coldest phase, where `place` is 2.
Tessaro::Color heatColor(float phase) {
    constexpr int last = int(std::size(kHeat)) - 1;
    const float place = std::clamp(phase / kColdest, 0.0f, 1.0f) * float(last);
    const int i = std::min(int(place), last - 1);
    const auto mix = [&](int from, int to) {
        return std::uint8_t(from + int(float(to - from) * (place - float(i))));
    };
    const Tessaro::Color &a = kHeat[i], &b = kHeat[i + 1];
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b)};
}

}

SoilGrowthPainter::SoilGrowthPainter(const Soil& soil, LevelEffects& effects)
    : mSoil(soil), mEffects(effects) {
    auto& textures = *Tessaro::TextureManager::getManager();
    // The pictures have to be loaded before tufts are added, because _add() chooses by the number
    // of coal pictures.
    for (int i = 1; i <= 4; ++i)
        mMossPictures.push_back(
            textures.getTexture("/Fluvo/Textures/ALGAE_S4_" + std::to_string(i) + ".png"));
    for (int i = 0; i <= 5; ++i)
        mCoalPictures.push_back(
            textures.getTexture("/Fluvo/Textures/PFD2_coal_" + std::to_string(i) + ".png"));
    mGrowing = Tessaro::CurveManager::getManager()->getCurve("/Fluvo/Curves/zero_to_one_with_bounce.xml");
    for (int cell = 0; cell < soil.grid().count(); ++cell)
        _add(cell);
    // _add() starts moss at phase 0, so without this all moss would first have to grow. The random
    // phases also keep the tufts from swaying in step.
    for (Tuft& tuft : mMoss)
        tuft.phase = Tessaro::Chance::show().between(0.5f, 30);   // from 0.5 on, moss is fully grown
}

void SoilGrowthPainter::_add(int cell) {
    const GridCell place = mSoil.grid().cellOf(cell);
    const Material material = mSoil.at(place);
    if (material != kAlgae && material != kCoal)
        return;
    Tessaro::Random& chance = Tessaro::Chance::show();
    const auto& pictures = material == kAlgae ? mMossPictures : mCoalPictures;
    const Tuft tuft = {cell,
                       mSoil.grid().getCellCenter(place),
                       chance.below(material == kAlgae ? kMossShapes : int(pictures.size())),
                       chance.between(1.8f, 3.1f),
                       chance.between(0, 2 * Tessaro::kPi),
                       chance.between(0.01f, 0.0125f),
                       material == kAlgae ? 0 : chance.between(0, kColdest)};
    (material == kAlgae ? mMoss : mCoals).push_back(tuft);
}

// Searches both lists, because the caller doesn't say which one holds the cell. A cell without a
// tuft does no harm.
void SoilGrowthPainter::_remove(int cell) {
    for (auto* tufts : {&mMoss, &mCoals})
        std::erase_if(*tufts, [&](const Tuft& tuft) { return tuft.cell == cell; });
}

void SoilGrowthPainter::followSoil() {
    for (const CellChange& change : mSoil.changes())
        if (change.from == kAlgae || change.from == kCoal)
            _remove(mSoil.grid().indexOf(change.cell));
    // A cell that changed twice gets one tuft, for its current material.
    for (const CellChange& change : mSoil.changes())
        if (change.to == kAlgae || change.to == kCoal) {
            const int cell = mSoil.grid().indexOf(change.cell);
            // _add() reads the soil as it is now, not change.to. If a cell went from empty to moss
            // to coal, both changes get here, and removing first leaves a single coal.
            _remove(cell);
            _add(cell);
        }
}

// Below 0.5 the phase of moss counts the time it has grown. After that it only drives the sway,
// and advances by a fixed step per call, whatever `dt` is.
void SoilGrowthPainter::update(float dt) {
    for (Tuft& moss : mMoss)
        moss.phase += moss.phase < 0.5f ? dt : moss.rate;
    for (Tuft& coal : mCoals)
        _glow(coal, dt);
}

void SoilGrowthPainter::_glow(Tuft& coal, float dt) {
    if (Tessaro::Chance::show().below(400) == 0)
        mEffects.add(LevelEffects::BehindObjects, kEmber, coal.position);
    coal.phase += coal.cools ? dt : -dt;
    // `cools` becomes false at kColdest and true at 0, so the phase swings between them. The clamp
    // below removes what a long frame overshoots, because _drawGlow() uses the phase unchecked.
    if (coal.phase >= kColdest || coal.phase <= 0)
        coal.cools = coal.phase <= 0;
    coal.phase = std::clamp(coal.phase, 0.0f, kColdest);
}

bool SoilGrowthPainter::hasCoalsIn(const Tessaro::AABB& view) const {
    return std::any_of(mCoals.begin(), mCoals.end(),
                       [&](const Tuft& coal) { return view.contains(coal.position); });
}

void SoilGrowthPainter::draw(Tessaro::SpriteBatch& batch) const {
    // All of these use layer 3, so the order of the calls counts: the beds belong behind the
    // lumps, and the glow over them.
    _drawMoss(batch);
    _drawCoalBeds(batch);
    _drawCoals(batch);
    _drawGlow(batch);
}

void SoilGrowthPainter::_drawMoss(Tessaro::SpriteBatch& batch) const {
    const auto drawTuft = [&](const Tuft& moss, std::size_t picture, float share, Vector2 slip, float angle,
                              Tessaro::Color color) {
        const bool grows = moss.phase < 0.5f;
        // Growth ends at phase 0.5, so doubling it runs through the curve from 0 to 1. Without a
        // curve, moss has its full size at once.
        const float size = share * moss.size * (grows && mGrowing ? mGrowing->evaluate(2 * moss.phase) : 1);
        batch.drawQuad(mMossPictures[picture], {.centre = moss.position + slip,
                                                .size = {size, size},
                                                .color = color,
                                                .angle = angle,
                                                .layer = 3});
    };
    // The prints are the outer loop, so that all dark outlines come before the greens. Tuft by
    // tuft, each outline would cut across the neighbours drawn before it.
    for (const auto& print : kMossPrints)
        for (const Tuft& moss : mMoss)
            drawTuft(moss, std::size_t(moss.picture), print.size, print.slip,
                     moss.angle + (moss.phase < 0.5f ? 0 : 0.75f * Tessaro::sine(moss.phase)), print.color);
    // Chosen by cell and not by chance, or the tips would jump about from frame to frame.
    for (const Tuft& moss : mMoss)
        if (moss.cell % kTipEvery == 0)
            drawTuft(moss, kTipPicture, kTip, {}, 0.1f * Tessaro::sine(moss.phase), kTipColor);
}

// Dark squares hide steam and water between the lumps.
void SoilGrowthPainter::_drawCoalBeds(Tessaro::SpriteBatch& batch) const {
    const auto isCoal = [&](int column, int row) {
        return mSoil.grid().contains({column, row}) && mSoil.at({column, row}) == kCoal;
    };
    for (const Tuft& coal : mCoals) {
        const auto [column, row] = mSoil.grid().cellOf(coal.cell);
        // Coal needs coal on all four sides to get a bed, since a square at the border could stick
        // out beyond the lumps. Cells at the grid's edge count as border.
        if (isCoal(column - 1, row) && isCoal(column + 1, row) && isCoal(column, row - 1) &&
            isCoal(column, row + 1))
            batch.drawQuad({.centre = coal.position,
                            .size = {kCoalBed, kCoalBed},
                            .color = {0x3b, 0x22, 0x19},
                            .layer = 3});
    }
}

void SoilGrowthPainter::_drawCoals(Tessaro::SpriteBatch& batch) const {
    std::vector<Vector2> shown;   // lumps near these are left out, or they would look like crumbs
    for (const Tuft& coal : mCoals) {
        if (std::ranges::any_of(shown,
                                [&](Vector2 other) { return distance(other, coal.position) < kCoalsApart; }))
            continue;
        // The first lump in the list wins. New tufts are added at the end, so they can't displace
        // lumps that are already shown.
        shown.push_back(coal.position);
        batch.drawQuad(mCoalPictures[std::size_t(coal.picture)],
                       {.centre = coal.position,
                        .size = Vector2(kCoalSize, kCoalSize) * coal.size,
                        .color = heatColor(coal.phase),
                        .angle = coal.angle,
                        .layer = 3});
    }
}

// Only some lumps at the top get a glow, or the glow would hide the coal.
void SoilGrowthPainter::_drawGlow(Tessaro::SpriteBatch& batch) const {
    for (std::size_t i = 0; i < mCoals.size(); i += 3) {
        const Tuft& coal = mCoals[i];
        const GridCell cell = mSoil.grid().cellOf(coal.cell);
        // Row 0 is ruled out first, because it has no row before it to look at.
        if (cell.row == 0 || mSoil.at({cell.column, cell.row - 1}) != kEmpty)
            continue;
        // The strength falls from 0.45 at the hottest to 0.15 at the coldest; phase 1.25 gives
        // 0.3.
        batch.drawQuad(mEffects.pictures()[kGlow],
                       {.centre = coal.position,
                        .size = Vector2(3, 3) * coal.size,
                        .color = Tessaro::faded({255, 180, 90, 120}, 0.45f - 0.3f * coal.phase / kColdest),
                        .angle = coal.angle,
                        .layer = 3});
    }
}

}
