#pragma once
#include "base/Base.h"

struct Avatar {
    std::string id;        // how profiles name it
    std::string spriteID;  // its picture

    void Describe(Fields& fields) {
        fields("id", id);
        fields("spriteID", spriteID);
    }
};

// The faces that players can have: data/MetaGameConfigs/AvatarConfig.json.  All pictures are given by name.  An id
// comes from other players' programs, and is only ever looked up here.
struct AvatarConfig {
    std::vector<Avatar> defaultAvatars;      // which everybody has
    std::vector<Avatar> playerLevelAvatars;  // unlocked one by one, in this order
    int playerLevelIntroduction = 1, playerLevelCadence = 1;
    std::string lockedSprite, missingAvatarSprite;

    const Avatar* Find(const std::string& id) const;
    bool IsDefaultAvatar(const std::string& id) const;
    const Avatar& GetDefault() const;  // any of them
    const Avatar& GetAvatarWithSeed(int seed) const;
    std::vector<Avatar> GetOrderedAvatars(const std::vector<std::string>& unlocked) const;  // for choosing one

    std::string PictureOf(const std::string& id) const;  // that of a missing avatar for an unknown id
    std::string LockedPictureOf(const std::string& id) const;
    std::vector<std::string> AllPictures() const;

    void Describe(Fields& fields) {
        fields("defaultAvatars", defaultAvatars);
        fields("playerLevelAvatars", playerLevelAvatars);
        fields("playerLevelIntroduction", playerLevelIntroduction);
        fields("playerLevelCadence", playerLevelCadence);
        fields("lockedSprite", lockedSprite);
        fields("missingAvatarSprite", missingAvatarSprite);
    }
};
