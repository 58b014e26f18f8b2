#pragma once
#include "game/save/document/SaveJson.h"
#include "game/save/models/MergeRules.h"

// The avatars that the player has unlocked and seen, by id.  Other players see none of this.
struct LocalPlayerProfile {
    std::vector<std::string> avatars, seenAvatars, seenAvatarUnlockedPopup;
    Json UnknownDataFields = {};

    void Describe(Fields& fields) {
        fields("avatars", avatars);
        fields("seenAvatars", seenAvatars);
        fields("seenAvatarUnlockedPopup", seenAvatarUnlockedPopup);
    }

    void Merge(const LocalPlayerProfile& other) {
        AppendMissing(avatars, other.avatars);
        AppendMissing(seenAvatars, other.seenAvatars);
        AppendMissing(seenAvatarUnlockedPopup, other.seenAvatarUnlockedPopup);
        MergeUnknownFields(UnknownDataFields, other.UnknownDataFields);
    }
};
