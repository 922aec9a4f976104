#pragma once

// OpenGL ES 1.1 with the extensions that the game draws with: frame buffers, vertex-array objects, mapped
// buffers and blend equations. Every function is called by its own name.
#define GL_GLEXT_PROTOTYPES
#include <GLES/gl.h>
#include <GLES/glext.h>
