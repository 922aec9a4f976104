#pragma once

namespace Fluvo::DeveloperButtons {

// Handles the buttons that only developers see. They do the same on every page. False: `id` is none of them.
bool press(int id);

}
