#include "RegisterSocial.h"

#include "game/social/profile/OwnPortrait.h"

void RegisterSocial(Types& types) { types.Add<OwnPortrait>("Vantrel.Social.OwnPortrait"); }
