#pragma once
#include <malloc.h>

// A move of the board takes some hundred kilobytes and frees them again.  To hand them back to the system each time
// would cost a third of the move, so a program that plays calls this when it begins.
inline void KeepFreedMemory() { mallopt(M_TRIM_THRESHOLD, 64 << 20); }
