#pragma once

namespace Fluvo {

// Builds and draws a level that isn't shown, so that the first real one starts faster: many files are read
// only once, and the graphics driver prepares each way of drawing at its first use. False: call it again in
// another frame.
bool rehearseLevel();

}
