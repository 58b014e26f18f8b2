/*
 * Copies the picture and name from PlayerProfileManager into the widgets, once at the start and
 * again at each change event.
 */
#include "OwnPortrait.h"

#include "PlayerProfileManager.h"
#include "game/framework/Refs.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"

void OwnPortrait::Started() {
    profile = LevelServices::Current().metaGame->TryGetFeature<PlayerProfileManager>();
    // Without the feature nothing subscribes, so UpdateView is not reached with an empty profile.
    if (!profile) return;
    profile->OnPlayerIconChanged.Add(this, &OwnPortrait::UpdateView);
    profile->OnPlayerNameChanged.Add(this, &OwnPortrait::UpdateView);
    UpdateView();
}

void OwnPortrait::UpdateView() {
    face->Show(profile->GetPlayerIcon());
    if (playerName) playerName->text = profile->GetPlayerName();
}

void OwnPortrait::Describe(Fields& fields) {
    fields("face", face).Required();
    fields("playerName", playerName);
}
