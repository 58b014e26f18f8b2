/*
 * Keeps the lists of unlocked and seen avatars in the player's MetaProgressModel and works out
 * from them what comes next and how many are new. Nearly everything goes through Record(), which
 * repairs the lists before handing them out. How many level avatars are owned decides the level of
 * the next one, so no unlock level is stored. Changes to the unseen count are mostly announced by
 * OnUnseenAvatarsChanged, while saving is left to the caller.
 */
#include "PlayerAvatars.h"

#include "game/save/Player.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/save/models/social/ServerPlayerProfile.h"

static bool HasId(const std::vector<std::string>& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
}

static bool AddId(std::vector<std::string>& ids, const std::string& id) {
    if (HasId(ids, id)) return false;
    ids.push_back(id);
    return true;
}

// A load or a change of player may bring a record that lacks what everybody has, so it is completed at each use.
LocalPlayerProfile& PlayerAvatars::Record() const {
    std::optional<LocalPlayerProfile>& record = player.Model<MetaProgressModel>()->Profile;
    if (!record) record.emplace();
    // Missing defaults go to the front, so a record that had none of them begins with a default.
    for (const Avatar& avatar : catalogue.defaultAvatars)
        if (!HasId(record->avatars, avatar.id)) record->avatars.insert(record->avatars.begin(), avatar.id);
    // The face in use counts as seen, even if it was set without SetSeen.
    if (!publicProfile.icon.empty()) AddId(record->seenAvatars, publicProfile.icon);
    return *record;
}

// ---- Unlocking ----

bool PlayerAvatars::IsAvatarUnlocked(const std::string& id) const { return HasId(Record().avatars, id); }

std::vector<Avatar> PlayerAvatars::GetOrderedAvatars() const { return catalogue.GetOrderedAvatars(Record().avatars); }

int PlayerAvatars::GetNumberOfUnlockedPlayerLevelAvatars() const {
    return int(std::ranges::count_if(Record().avatars, [&](auto& id) { return !catalogue.IsDefaultAvatar(id); }));
}

// The count of owned avatars that are not defaults gives the level. With an introduction at 10, a
// cadence of 5 and 2 owned, the next comes at 10 + 2 * 5 = 20. Empty once as many are owned as the
// catalogue has for levels.
std::optional<int> PlayerAvatars::GetPlayerLevelOfNextAvatarUnlock() const {
    const int unlocked = GetNumberOfUnlockedPlayerLevelAvatars();
    if (unlocked >= std::ssize(catalogue.playerLevelAvatars)) return {};
    return catalogue.playerLevelIntroduction + unlocked * catalogue.playerLevelCadence;
}

// Looks one step back from the next unlock: with the introduction at 10, a cadence of 5 and 2
// owned, only level 15 gives true.
bool PlayerAvatars::WasPlayerLevelAvatarUnlocked(int playerLevel) const {
    const int unlocked = GetNumberOfUnlockedPlayerLevelAvatars();
    return unlocked > 0
           && playerLevel == catalogue.playerLevelIntroduction + catalogue.playerLevelCadence * (unlocked - 1);
}

// Goes by the catalogue's order. The pointer leads into the catalogue, and is null when all are
// owned.
const Avatar* PlayerAvatars::NextLocked() const {
    const std::vector<std::string>& owned = Record().avatars;
    auto next =
        std::ranges::find_if(catalogue.playerLevelAvatars, [&](auto& avatar) { return !HasId(owned, avatar.id); });
    return next == catalogue.playerLevelAvatars.end() ? nullptr : &*next;
}

bool PlayerAvatars::TryUnlockAvatar(int playerLevel, bool isHeldBack) {
    if (!unlocksByLevel()) return false;
    bool isAnyNew = false;
    // A player may pass several unlock levels at once, so the level is worked out anew after each
    // unlock. With the introduction at 10, a cadence of 5 and none owned, level 16 unlocks those
    // of 10 and 15 and stops at 20.
    for (auto next = GetPlayerLevelOfNextAvatarUnlock(); next && playerLevel >= *next && NextLocked();
         next = GetPlayerLevelOfNextAvatarUnlock()) {
        // An avatar held back is owned at once but left out of the unseen count until the block is
        // reset.
        unseenAvatarBlock += isHeldBack;
        Record().avatars.push_back(NextLocked()->id);
        isAnyNew = true;
    }
    return isAnyNew;
}

void PlayerAvatars::UnlockAvatar(const std::string& avatarId) {
    // An empty id asks for the next locked avatar. PictureOfAvatar resolves it the same way, so a
    // picture asked for beforehand matches what is then unlocked.
    const Avatar* next = avatarId.empty() ? NextLocked() : nullptr;
    if (avatarId.empty() && !next) return;  // the player has them all
    const std::string id = next ? next->id : avatarId;
    if (std::ranges::find(catalogue.playerLevelAvatars, id, &Avatar::id) == catalogue.playerLevelAvatars.end())
        return Log(LogLevel::Error, fmt::format("Missing Avatar ID requested to be unlocked: \"{}\". Check avatar ID "
                                                "to be unlocked and AvatarConfig.json",
                                                id));
    AddId(Record().avatars, id);
    OnUnseenAvatarsChanged.RaiseGuarded("a new avatar");
}

void PlayerAvatars::UnlockAllAvatars() {
    for (const Avatar& avatar : catalogue.playerLevelAvatars) {
        AddId(Record().avatars, avatar.id);
        AddId(Record().seenAvatarUnlockedPopup, avatar.id);
    }
    OnUnseenAvatarsChanged.RaiseGuarded("a new avatar");
}

std::string PlayerAvatars::PictureOfAvatar(const std::string& avatarId) const {
    const Avatar* next = avatarId.empty() ? NextLocked() : nullptr;
    return catalogue.PictureOf(next ? next->id : avatarId);
}

// ---- Seeing ----

int PlayerAvatars::GetNumberOfUnseenAvatars() const {
    const LocalPlayerProfile& record = Record();
    // With 5 owned, 3 seen and 1 held back, 1 is reported. The floor of 0 covers a block larger
    // than what is left.
    return int(std::max(0l, std::ssize(record.avatars) - std::ssize(record.seenAvatars) - unseenAvatarBlock));
}

bool PlayerAvatars::HasAvatarBeenSeen(const std::string& id) const { return HasId(Record().seenAvatars, id); }

void PlayerAvatars::SetSeen(const std::string& id) {
    if (!AddId(Record().seenAvatars, id)) return;
    unseenAvatarBlock = std::max(unseenAvatarBlock - 1, 0);
    OnUnseenAvatarsChanged.RaiseGuarded("a seen avatar");
}

bool PlayerAvatars::AllAvatarsSeen() {
    LocalPlayerProfile& record = Record();
    if (record.seenAvatars.size() == record.avatars.size()) return false;
    record.seenAvatars = record.avatars;
    OnUnseenAvatarsChanged.RaiseGuarded("seen avatars");
    return true;
}

void PlayerAvatars::ResetUnseenAvatarBlock() {
    unseenAvatarBlock = 0;
    OnUnseenAvatarsChanged.RaiseGuarded("unseen avatars");
}

// ---- For testers ----

void PlayerAvatars::ResetPlayerProfile() {
    // The lists do not stay empty: the next call of Record() puts the defaults back, and the face
    // in use among the seen ones.
    Record().avatars.clear();
    Record().seenAvatars.clear();
    ResetUnseenAvatarBlock();
}

void PlayerAvatars::ValidatePlayerProfile() {
    // PlayerProfileManager listens with SetPlayerIcon, so the first owned avatar replaces a face
    // that is no longer unlocked.
    if (!IsAvatarUnlocked(publicProfile.icon)) OnIconRejected.Raise(Record().avatars.front());
}
