#pragma once

// Notes of the device to somebody who hasn't played for a while.
namespace Fluvo::Reminders {

void schedule();   // from now on
void clear();      // he is back

}
