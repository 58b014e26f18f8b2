#pragma once
#include "server/World.h"

// Whose an account of a social network is.  One that nobody owns is the asking player's.
std::string OwnerOfSocialAccount(World& world, const Call& login);
