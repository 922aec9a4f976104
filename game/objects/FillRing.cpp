/*
 * Builds the ring as one triangle strip of paired outer and inner points, and hands it to the
 * batch without a texture.
 */
#include "game/objects/FillRing.h"

#include "engine/core/Trigonometry.h"
#include "engine/render/SpriteBatch.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

using namespace Tessaro;

void drawFillRing(SpriteBatch& batch, const FillRing& ring) {
    constexpr int kMostSegments = 64;
    const int segments = std::clamp(ring.segments, 1, kMostSegments);
    // At progress 1 the inner edge comes to radius + amplitude + wave, and wave is at least
    // -amplitude. Both edges are then clamped to the radius, and the ring has no width.
    const float reach = (ring.thickness + ring.radius + ring.amplitude) * ring.progress;
    SpriteBatch::Vertex strip[2 * (kMostSegments + 1)];
    // The last pair repeats the first angle and closes the ring.
    for (int i = 0; i <= segments; ++i) {
        const float angle = 2 * kPi * float(i) / float(segments);
        const float wave = std::cos(angle * float(ring.waves) + ring.phase * ring.progress) * ring.amplitude;
        const float outer = std::clamp(reach + wave, 0.0f, ring.radius);
        const float inner = std::clamp(reach + wave - ring.thickness, 0.0f, ring.radius);
        const Vector2 direction = {std::cos(angle), std::sin(angle)};
        strip[2 * i] = {ring.centre + direction * outer, {}, ring.color};
        strip[2 * i + 1] = {
            ring.centre + direction * inner, {}, ring.fadeInner ? Color(0, 0, 0, 0) : ring.color};
    }
    batch.drawStrip(nullptr, strip, 2 * (segments + 1));
}

}
