#pragma once

// OpenGL ES 1.1 with the extensions that the game needs: frame buffers, vertex-array objects, mapped buffers
// and blend equations. The extensions' functions can be called like all others. Desktop OpenGL can do
// all of this, too, and is what really draws, because newer drivers have no OpenGL ES 1.1.
#define GL_GLEXT_PROTOTYPES
#include <GLES/gl.h>
#include <GLES/glext.h>
