#pragma once

// The game draws with OpenGL 2.1 and frame buffers. Shaders aren't used.
#define GL_GLEXT_PROTOTYPES
#include <GL/gl.h>
#include <GL/glext.h>
