/*
 * Remembers the GL state of each thread and calls GL only when a setter changes a value. The first
 * use in a thread goes through reset(), which puts GL and the cache into the same known state, so
 * a context must be current by then. Code that changes cached state directly must call reset()
 * afterwards, or later setters may skip calls that are needed. Deleted textures are announced to
 * all threads by a shared counter, which bindTexture() checks. Errors and extensions are read from
 * GL and logged.
 */
#include "engine/render/GraphicsGL.h"

#include "engine/core/Logger.h"
#include "engine/render/FrameTrace.h"

#include <atomic>
#include <string>
#include <string_view>
#include <type_traits>

namespace Tessaro {

namespace {

struct Cache : GraphicsGL::State {
    bool known = false;
    unsigned deletions = 0;   // the value of sDeletions when `boundTexture` was last reset
};

// A GL context is current in one thread at a time, so a cache shared by threads would mix the
// states of different contexts.
thread_local Cache sCache;
std::atomic<unsigned> sDeletions = 0;

Cache& cache() {
    if (!sCache.known)
        GraphicsGL::reset();
    return sCache;
}

// Texturing, binding, colour mode and coordinate array belong to the active unit, so
// setActiveTextureUnit() decides what their setters change.
GraphicsGL::TextureUnitState& unit() {
    Cache& state = cache();
    return state.units[state.activeTextureUnit];
}

// Stores the value. True if it has changed, so that GL must be told.
template <class T> bool changes(T& cached, std::type_identity_t<T> value) {
    if (cached == value)
        return false;
    cached = value;
    return true;
}

void enable(GLenum capability, bool on) { (on ? glEnable : glDisable)(capability); }

}

void GraphicsGL::reset() {
    // The defaults of the cache must describe the same settings as the GL calls below. These are
    // made unconditionally, because the state of GL may be unknown here.
    sCache = {};
    sCache.known = true;
    sCache.deletions = sDeletions;
    for (GLenum unit : {GL_TEXTURE1, GL_TEXTURE0}) {   // so that the first unit is active at the end
        glActiveTexture(unit);
        glClientActiveTexture(unit);
        glDisable(GL_TEXTURE_2D);
        glDisableClientState(GL_TEXTURE_COORD_ARRAY);
        glBindTexture(GL_TEXTURE_2D, 0);
        glTexEnvi(GL_TEXTURE_ENV, GL_TEXTURE_ENV_MODE, GL_MODULATE);
    }
    for (GLenum array : {GL_VERTEX_ARRAY, GL_NORMAL_ARRAY, GL_COLOR_ARRAY})
        glDisableClientState(array);
    glDisable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ZERO);
    glColor4f(1, 1, 1, 1);
}

const GraphicsGL::State& GraphicsGL::getState() { return cache(); }

void GraphicsGL::setBlending(bool on) {
    if (changes(cache().blendEnabled, on))
        enable(GL_BLEND, on);
}

void GraphicsGL::setBlendFunc(bool on, GLenum source, GLenum destination) {
    setBlending(on);
    // With `on` false, the function reaches neither GL nor the cache, so both keep the last one
    // that was really set. The braces convert to the cached type because `changes` deduces T from
    // its first argument alone.
    if (on && changes(sCache.blendFunc, {source, destination}))
        glBlendFunc(source, destination);
}

void GraphicsGL::setActiveTextureUnit(int index) {
    if (!changes(cache().activeTextureUnit, index))
        return;
    // GL keeps separate active units for textures and for coordinate arrays. Both must move
    // together, since the cache has one index for them.
    glActiveTexture(GL_TEXTURE0 + index);
    glClientActiveTexture(GL_TEXTURE0 + index);
}

void GraphicsGL::setTexturing(bool on) {
    if (changes(unit().texturingEnabled, on))
        enable(GL_TEXTURE_2D, on);
}

void GraphicsGL::bindTexture(GLuint name) {
    Cache& state = cache();
    // GL may reuse the name of a deleted texture. If 5 was bound, deleted and created again, the
    // cache would still say 5 and the new texture would never be bound. So after any deletion, in
    // whichever thread, the bindings of all units are forgotten and the next bind reaches GL.
    if (changes(state.deletions, sDeletions.load(std::memory_order_relaxed)))
        for (TextureUnitState& unit : state.units)
            unit.boundTexture = GLuint(-1);
    if (changes(unit().boundTexture, name))
        glBindTexture(GL_TEXTURE_2D, name);
}

void GraphicsGL::setTextureEnvMode(ColorMode mode) {
    if (!changes(unit().colorMode, mode))
        return;
    if (mode == ColorMode::Multiply) {
        glTexEnvi(GL_TEXTURE_ENV, GL_TEXTURE_ENV_MODE, GL_MODULATE);
        return;
    }
    // Adds the colours but multiplies the alphas. A vertex with red 0.3 and alpha 0.5 on a texel
    // with red 0.5 and alpha 0.5 gives red 0.8 and alpha 0.25; sums above 1 are clamped. GL
    // ignores the combine settings once the mode is GL_MODULATE again, so switching back takes a
    // single call.
    const GLint settings[][2] = {
        {GL_TEXTURE_ENV_MODE, GL_COMBINE}, {GL_COMBINE_RGB, GL_ADD},
        {GL_SRC0_RGB, GL_PRIMARY_COLOR},   {GL_OPERAND0_RGB, GL_SRC_COLOR},
        {GL_SRC1_RGB, GL_TEXTURE},         {GL_OPERAND1_RGB, GL_SRC_COLOR},
        {GL_COMBINE_ALPHA, GL_MODULATE},   {GL_SRC0_ALPHA, GL_PRIMARY_COLOR},
        {GL_OPERAND0_ALPHA, GL_SRC_ALPHA}, {GL_SRC1_ALPHA, GL_TEXTURE},
        {GL_OPERAND1_ALPHA, GL_SRC_ALPHA},
    };
    for (auto [parameter, value] : settings)
        glTexEnvi(GL_TEXTURE_ENV, parameter, value);
}

void GraphicsGL::enableTextureCoordArray() {
    if (changes(unit().texCoordArrayEnabled, true))
        glEnableClientState(GL_TEXTURE_COORD_ARRAY);
}

void GraphicsGL::disableTextureCoordArray() {
    if (changes(unit().texCoordArrayEnabled, false))
        glDisableClientState(GL_TEXTURE_COORD_ARRAY);
}

void GraphicsGL::enableVertexArray() {
    if (changes(cache().vertexArrayEnabled, true))
        glEnableClientState(GL_VERTEX_ARRAY);
}

void GraphicsGL::disableVertexArray() {
    if (changes(cache().vertexArrayEnabled, false))
        glDisableClientState(GL_VERTEX_ARRAY);
}

void GraphicsGL::enableColorArray() {
    if (changes(cache().colorArrayEnabled, true))
        glEnableClientState(GL_COLOR_ARRAY);
}

void GraphicsGL::disableColorArray() {
    // The colour is only reset when the array was enabled. White is also what reset() sets, so
    // textures drawn without the array keep their own colours.
    if (changes(cache().colorArrayEnabled, false)) {
        glDisableClientState(GL_COLOR_ARRAY);
        glColor4f(1, 1, 1, 1);   // GL leaves the colour undefined after drawing with the array
    }
}

// These two aren't cached: the window binds its own frame buffer directly, and both are only set a few times
// per frame.
void GraphicsGL::setViewport(int x, int y, int width, int height) {
    glViewport(x, y, width, height);
    // FrameTrace converts positions to pixels with these values; without them, it would compare
    // and skip the wrong places.
    FrameTrace::setViewport(x, y, width, height);
}

void GraphicsGL::bindFramebuffer(GLuint name) { glBindFramebuffer(GL_FRAMEBUFFER, name); }

void GraphicsGL::deleteTexture(GLuint name) {
    glDeleteTextures(1, &name);
    // Counted after the deletion: a thread that saw the new count earlier could bind the old name
    // and cache it again. Textures deleted without this function leave the caches outdated.
    ++sDeletions;
}

GLenum GraphicsGL::checkError() {
    // GL keeps an error until it is asked, so the cause may be any call since the last check.
    // Asking also clears it.
    const GLenum error = glGetError();
    if (error == GL_NO_ERROR)
        return error;
    const auto name = [error] {
        switch (error) {
        case GL_INVALID_ENUM:
            return "Invalid enum";
        case GL_INVALID_VALUE:
            return "Invalid value";
        case GL_INVALID_OPERATION:
            return "Invalid operation";
        case GL_STACK_OVERFLOW:
            return "Stack overflow";
        case GL_STACK_UNDERFLOW:
            return "Stack underflow";
        case GL_OUT_OF_MEMORY:
            return "Out of memory";
        default:
            return "Unknown";
        }
    };
    const std::string line(90, '#');
    Logger::printf("Tessaro", Logger::Error, "%s\n", line.c_str());
    Logger::printf("Tessaro", Logger::Error, "OpenGL error: %s [%x]\n", name(), error);
    Logger::printf("Tessaro", Logger::Error, "%s\n", line.c_str());
    return error;
}

const GraphicsGL::Extensions& GraphicsGL::getExtensions() {
    // Runs once, in the first call, and every later caller gets the same result. A context must be
    // current at that time.
    static const Extensions sExtensions = [] {
        Extensions found;
        const auto* text = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
        // glGetString returns null on failure; the list then counts as empty and the flags keep
        // their defaults.
        std::string_view rest = text ? text : "";
        while (!rest.empty()) {
            const std::string_view name = rest.substr(0, rest.find(' '));
            // Removes the name and the space after it, if there is one. From "GL_A GL_B", 5
            // characters go first, then the remaining 4, which ends the loop. Whole names are
            // compared, so an extension whose name merely contains another isn't mistaken for it.
            rest.remove_prefix(name.size() < rest.size() ? name.size() + 1 : rest.size());
            Logger::printf("Tessaro", Logger::Debug, "%.*s\n", int(name.size()), name.data());
            if (name == "GL_ARB_vertex_buffer_object") {
                found.mapBuffer = true;
                Logger::printf("Tessaro", Logger::Debug, "got mapped buffers.\n");
            } else if (name == "GL_ARB_framebuffer_object") {
                found.renderToTexture = true;
                Logger::printf("Tessaro", Logger::Debug, "got RTT support.\n");
            } else if (name == "GL_IMG_texture_compression_pvrtc") {
                found.compressedTextures = true;
            } else if (name == "GL_ARB_texture_non_power_of_two") {
                found.anySize = true;
            }
        }
        return found;
    }();
    return sExtensions;
}

}
