#pragma once

namespace Fluvo::DeveloperButtons {

// Buttons that only developers see do the same on every page that has them. False: it is none of them.
bool press(int id);

}
