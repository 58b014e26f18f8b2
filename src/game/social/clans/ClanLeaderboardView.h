#pragma once
#include "ClanMember.h"

class LongList;

// Fills a list with the members of a clan, best first.  A press on one offers his profile.
void ShowClanMembers(LongList& list, const ClanMembers& members);
