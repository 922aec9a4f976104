#pragma once

// OpenGL ES 1.1 with the extensions that the game needs: frame buffers, vertex-array objects, mapped buffers
// and blend equations. The extensions' functions can be called like all others.
#define GL_GLEXT_PROTOTYPES
#include <GLES/gl.h>
#include <GLES/glext.h>
