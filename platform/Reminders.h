#pragma once

// Notices that the device shows to players who haven't played for a while.
namespace Fluvo::Reminders {

void schedule();   // counts from now
void clear();      // call it when the player is back

}
