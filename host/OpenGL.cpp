#include "host/OpenGL.h"

#include <EGL/egl.h>

// The system's library exports only the core functions. The others are looked up when they are first called.
#define FORWARD(type, name, parameters, arguments)                                                           \
    extern "C" type GL_APIENTRY name parameters {                                                            \
        static const auto sFunction =                                                                        \
            reinterpret_cast<type(GL_APIENTRY*) parameters>(eglGetProcAddress(#name));                       \
        return sFunction arguments;                                                                          \
    }

FORWARD(void, glGenFramebuffersOES, (GLsizei n, GLuint* names), (n, names))
FORWARD(void, glDeleteFramebuffersOES, (GLsizei n, const GLuint* names), (n, names))
FORWARD(void, glBindFramebufferOES, (GLenum target, GLuint name), (target, name))
FORWARD(GLenum, glCheckFramebufferStatusOES, (GLenum target), (target))
FORWARD(void, glFramebufferTexture2DOES,
        (GLenum target, GLenum attachment, GLenum textureTarget, GLuint texture, GLint level),
        (target, attachment, textureTarget, texture, level))
FORWARD(void, glFramebufferRenderbufferOES,
        (GLenum target, GLenum attachment, GLenum bufferTarget, GLuint buffer),
        (target, attachment, bufferTarget, buffer))
FORWARD(void, glGenRenderbuffersOES, (GLsizei n, GLuint* names), (n, names))
FORWARD(void, glDeleteRenderbuffersOES, (GLsizei n, const GLuint* names), (n, names))
FORWARD(void, glBindRenderbufferOES, (GLenum target, GLuint name), (target, name))
FORWARD(void, glRenderbufferStorageOES, (GLenum target, GLenum format, GLsizei width, GLsizei height),
        (target, format, width, height))
FORWARD(void, glGenVertexArraysOES, (GLsizei n, GLuint* names), (n, names))
FORWARD(void, glDeleteVertexArraysOES, (GLsizei n, const GLuint* names), (n, names))
FORWARD(void, glBindVertexArrayOES, (GLuint name), (name))
FORWARD(void*, glMapBufferOES, (GLenum target, GLenum access), (target, access))
FORWARD(GLboolean, glUnmapBufferOES, (GLenum target), (target))
FORWARD(void, glBlendEquationOES, (GLenum mode), (mode))
FORWARD(void, glBlendFuncSeparateOES,
        (GLenum sourceRgb, GLenum targetRgb, GLenum sourceAlpha, GLenum targetAlpha),
        (sourceRgb, targetRgb, sourceAlpha, targetAlpha))
