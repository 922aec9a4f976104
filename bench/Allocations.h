#pragma once

// How often this program has allocated memory since it started. A running game allocates none in its frames.
long allocationCount();
