#pragma once
#include "server/World.h"

// Throws a refusal when the clan is full or the player may not join it.  His requests to join end.
void AddClanMember(World& world, const std::string& clan, const std::string& player);
void AddClanRequest(World& world, const std::string& clan, const std::string& player);
void LeaveAnyClan(World& world, const std::string& player);  // one that he led gets another leader

void LetNeighboursAct(World& world);  // the made-up players answer requests, and come to the clans of players
