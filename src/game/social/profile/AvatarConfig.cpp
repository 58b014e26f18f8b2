/*
 * Looks avatars up by id, first among the default ones and then among those unlocked by level, and
 * also picks and orders them. An id found in neither list gives a null pointer from Find, and a
 * general picture from the config where a picture is asked for.
 */
#include "AvatarConfig.h"

#include "base/RandomNumberProvider.h"

// The pointer leads into the list itself, so it holds only until that list is changed.
static const Avatar* FindAvatar(const std::vector<Avatar>& avatars, const std::string& id) {
    auto found = std::ranges::find(avatars, id, &Avatar::id);
    return found == avatars.end() ? nullptr : &*found;
}

const Avatar* AvatarConfig::Find(const std::string& id) const {
    const Avatar* found = FindAvatar(defaultAvatars, id);
    return found ? found : FindAvatar(playerLevelAvatars, id);
}

bool AvatarConfig::IsDefaultAvatar(const std::string& id) const { return FindAvatar(defaultAvatars, id); }

// Picks anew on each call, and needs at least one default avatar.
const Avatar& AvatarConfig::GetDefault() const {
    return defaultAvatars.at(std::size_t(RandomNumberProvider().Next(int(defaultAvatars.size()))));
}

const Avatar& AvatarConfig::GetAvatarWithSeed(int seed) const {
    // Both lists count as one, the default avatars first: with 4 of them and 6 others, index 7 is
    // playerLevelAvatars[3].
    const std::size_t count = defaultAvatars.size(), total = count + playerLevelAvatars.size();
    const auto index = std::size_t(RandomNumberProvider(seed).Next(int(total)));
    return index < count ? defaultAvatars.at(index) : playerLevelAvatars.at(index - count);
}

// Default avatars come first, then unlocked ones in the order given, then the rest as in the
// config. With default A, others B, C, D and unlocked D, C, the order goes from A B C D over A D B
// C to A D C B.
std::vector<Avatar> AvatarConfig::GetOrderedAvatars(const std::vector<std::string>& unlocked) const {
    std::vector<Avatar> order = defaultAvatars;
    order.insert(order.end(), playerLevelAvatars.begin(), playerLevelAvatars.end());
    for (std::size_t place = defaultAvatars.size(); const std::string& id : unlocked) {
        // There may be more unlocked ids than places behind the default avatars.
        if (place >= order.size()) break;
        auto target = order.begin() + std::ptrdiff_t(place++);
        // The search starts at the place to be filled, so avatars already placed stay put. The
        // rotation brings the found one there and moves those in between back by one, in unchanged
        // order.
        if (auto found = std::find_if(target, order.end(), [&](auto& avatar) { return avatar.id == id; });
            found != order.end())
            std::rotate(target, found, found + 1);
    }
    return order;
}

std::string AvatarConfig::PictureOf(const std::string& id) const {
    const Avatar* avatar = Find(id);
    return avatar ? avatar->spriteID : missingAvatarSprite;
}

// A picture named face becomes face_Locked, so each avatar needs a second picture of that name.
std::string AvatarConfig::LockedPictureOf(const std::string& id) const {
    const Avatar* avatar = Find(id);
    return avatar ? avatar->spriteID + "_Locked" : lockedSprite;
}

// Covers whatever PictureOf and LockedPictureOf can return. A picture shared by two avatars is
// listed twice.
std::vector<std::string> AvatarConfig::AllPictures() const {
    std::vector<std::string> pictures = {lockedSprite, missingAvatarSprite};
    for (auto* list : {&defaultAvatars, &playerLevelAvatars})
        for (const Avatar& avatar : *list) {
            pictures.push_back(avatar.spriteID);
            pictures.push_back(avatar.spriteID + "_Locked");
        }
    return pictures;
}
