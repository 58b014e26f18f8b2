#pragma once
#include "server/World.h"

void AddChatMessage(World& world, const std::string& clan, const std::string& player, const std::string& text);

// A notice to the clan about one of its players: "JOINED", "LEFT" or "KICKED".  Who has gone hears no more.
void TellClanAbout(World& world, const std::string& clan, const std::string& player, const std::string& event);

void RequireMember(World& world, const std::string& clan, const std::string& player);  // else a 403

void LetNeighboursTalk(World& world, const std::string& clan);
int NeighboursOnline(World& world, const std::string& clan);
