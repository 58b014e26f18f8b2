/*
 * Looks up the running project's reward services, which must be set before the call.
 */
#include "RewardServices.h"

#include "game/framework/Refs.h"

RewardServices& RewardServices::Current() { return *Project().RewardServices; }
