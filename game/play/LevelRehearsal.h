#pragma once

namespace Fluvo {

// The first level of a start would take longer than those after it: much is read only once, and the graphics
// driver makes a program for each way to paint when it is first used. So one is built and drawn long before,
// and nobody sees it. False: there is more to do, in another frame.
bool rehearseLevel();

}
