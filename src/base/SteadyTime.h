#pragma once
// Frame rates, load times and other figures of the running game go by a clock that counts every moment.  The times of
// the MainLoop fall behind it: there a long frame is shortened, so that nothing jumps or gives up after a stop.

double SteadyTime();                // in seconds, since the game began
float ShortenFrame(float seconds);  // how much of a frame passes for all else
