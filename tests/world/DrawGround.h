/*
 * Prepares the fluid's fields, then clears the frame and paints soil, glow, fluids and soil lines
 * over one another; after the soil, depth is only read, not written.
 */
#pragma once

#include "engine/scene/Camera.h"
#include "game/world/painting/FluidPainter.h"
#include "game/world/painting/SoilPainter.h"
#include "host/FrameBuffer.h"
#include "host/OpenGL.h"

// Draws only soil and fluids, in the right order.
inline void drawGround(Fluvo::SoilPainter& soil, Fluvo::FluidPainter& fluids,
                       const Fluvo::FluidSimulation& fluid, const Tessaro::Camera& camera,
                       const Host::FrameBuffer& frame) {
    fluids.drawFields(fluid, camera.getPosition(), camera.getSize());
    frame.bind();
    glClearColor(0.29f, 0.21f, 0.28f, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    camera.applyProjection();
    glTranslatef(0, 0, -1);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    soil.drawBodies([] {});
    glDepthMask(GL_FALSE);
    glDisable(GL_DEPTH_TEST);
    fluids.drawGlow();
    glEnable(GL_DEPTH_TEST);
    glPushMatrix();
    // Moves the fluids slightly back, so soil at the same depth hides them.
    glTranslatef(0, 0, -0.05f);
    fluids.drawSteam();
    fluids.drawBodies();
    fluids.drawDashes();
    glPopMatrix();
    soil.drawLines();
    // glClear() obeys this mask too, so the next call could not clear the depth if it stayed off.
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
}
