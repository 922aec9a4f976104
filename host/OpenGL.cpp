/*
 * Provides glOrthof() and a set of functions ending in OES by passing each call on to the desktop
 * driver's function. Each wrapper asks find() for its target on the first call and keeps the
 * pointer in a static variable, so later calls cost only a jump. The FORWARD lines at the end
 * create all wrappers but glOrthof(), whose arguments need converting.
 */
#include "host/OpenGL.h"

#include <EGL/egl.h>

// Desktop OpenGL has these functions under other names. They are looked up when they are first called.
template <class Function> Function* find(const char* name) {
    return reinterpret_cast<Function*>(eglGetProcAddress(name));
}

// Desktop OpenGL takes doubles here, so the function type must say so; the floats are then widened
// in the call.
extern "C" void GL_APIENTRY glOrthof(GLfloat left, GLfloat right, GLfloat bottom, GLfloat top, GLfloat near,
                                     GLfloat far) {
    using Function = void GL_APIENTRY(double, double, double, double, double, double);
    static const auto sFunction = find<Function>("glOrtho");
    sFunction(left, right, bottom, top, near, far);
}

// For glBindVertexArray, this defines glBindVertexArrayOES(), which looks up "glBindVertexArray".
// The brackets around `parameters` and `arguments` keep their commas from splitting the macro's
// arguments. The same parameter list also serves as the type of the function pointer, where the
// names don't matter.
#define FORWARD(type, name, parameters, arguments)                                                           \
    extern "C" type GL_APIENTRY name##OES parameters {                                                       \
        static const auto sFunction = find<type GL_APIENTRY parameters>(#name);                              \
        return sFunction arguments;                                                                          \
    }

// The second list must repeat the names in the order of the first. Two swapped values of one type,
// such as GLenum, would still compile.
FORWARD(void, glGenFramebuffers, (GLsizei n, GLuint* names), (n, names))
FORWARD(void, glDeleteFramebuffers, (GLsizei n, const GLuint* names), (n, names))
FORWARD(void, glBindFramebuffer, (GLenum target, GLuint name), (target, name))
FORWARD(GLenum, glCheckFramebufferStatus, (GLenum target), (target))
FORWARD(void, glFramebufferTexture2D,
        (GLenum target, GLenum attachment, GLenum textureTarget, GLuint texture, GLint level),
        (target, attachment, textureTarget, texture, level))
FORWARD(void, glFramebufferRenderbuffer,
        (GLenum target, GLenum attachment, GLenum bufferTarget, GLuint buffer),
        (target, attachment, bufferTarget, buffer))
FORWARD(void, glGenRenderbuffers, (GLsizei n, GLuint* names), (n, names))
FORWARD(void, glDeleteRenderbuffers, (GLsizei n, const GLuint* names), (n, names))
FORWARD(void, glBindRenderbuffer, (GLenum target, GLuint name), (target, name))
FORWARD(void, glRenderbufferStorage, (GLenum target, GLenum format, GLsizei width, GLsizei height),
        (target, format, width, height))
FORWARD(void, glGenVertexArrays, (GLsizei n, GLuint* names), (n, names))
FORWARD(void, glDeleteVertexArrays, (GLsizei n, const GLuint* names), (n, names))
FORWARD(void, glBindVertexArray, (GLuint name), (name))
FORWARD(void*, glMapBuffer, (GLenum target, GLenum access), (target, access))
FORWARD(GLboolean, glUnmapBuffer, (GLenum target), (target))
FORWARD(void, glBlendEquation, (GLenum mode), (mode))
FORWARD(void, glBlendFuncSeparate,
        (GLenum sourceRgb, GLenum targetRgb, GLenum sourceAlpha, GLenum targetAlpha),
        (sourceRgb, targetRgb, sourceAlpha, targetAlpha))
