#pragma once

namespace Fluvo::DeveloperButtons {

// Presses the developers' button `id`, which does the same on every page. False: `id` is another button, or
// the developers' tools are off.
bool press(int id);

}
