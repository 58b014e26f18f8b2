#pragma once

namespace AutobotConsts {
// The arguments of `./play --balance`.
constexpr auto CMD_ARG_ITERATIONS = "iterations=";
constexpr auto CMD_ARG_START_LEVEL = "levelStart=";
constexpr auto CMD_ARG_END_LEVEL = "levelEnd=";
constexpr auto CMD_ARG_OVERRIDE_DIRECTORY = "directory=";
constexpr auto CMD_ARG_OVERRIDE_FILE = "file=";

// Its exit codes.  With 1 the run has not begun.
constexpr int exitAfterError = 2, exitAfterStuckLevel = 3;
}
