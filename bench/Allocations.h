#pragma once

// How often this program has taken memory since it started. Frames of a running game take none.
long allocationCount();
