/*
 * Holds the player's public profile and keeps it in step with the login, the server's copy and the
 * leaderboards. Setters change the profile, stamp the group of fields they touch and raise events;
 * the stamps later let Merge decide, group by group, whose value stays. Saves and syncs share one
 * loop, which loads and merges the server's copy before it uploads. TakeUpPlayer has to run before
 * the profile is used for a sync, because the login may have changed since.
 */
#include "PlayerProfileManager.h"

#include "game/account/age/AgeGateService.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/social/OwnClan.h"
#include "game/social/leaderboards/ClanLeaderboardService.h"
#include "game/social/leaderboards/PlayerLeaderboardService.h"

// The server's copy would win a tie, so a second change within one second counts as later.
static void Stamp(int& time) { time = std::max(int(TimeUtils::GetUtcNow()), time + 1); }

PlayerProfileManager::PlayerProfileManager(Surroundings s)
    : Avatars(s.catalogue, s.player, profile),
      server(s.server),
      login(s.login),
      player(s.player),
      clan(s.clan),
      catalogue(s.catalogue),
      names(s.names),
      playerBoards(s.playerBoards),
      clanBoards(s.clanBoards),
      playerLevel(std::move(s.playerLevel)),
      isSaveOnItsWay(std::move(s.isSaveOnItsWay)) {
    Avatars.OnIconRejected.Add(this, &PlayerProfileManager::SetPlayerIcon);
    s.ages.OnAgeSet.Add(this, &PlayerProfileManager::CheckToRandomisePlayerName);
    clan.Changed.Add(this, &PlayerProfileManager::SetClanData);
    // The clan boards start this upload themselves; with both flags false it ends without a
    // RequestUpdate to them or to the player boards.
    clanBoards.uploadScores = [this] { return SyncValuesTask({.players = false, .clans = false}); };
}

// What the server has is taken after the login.
Task<> PlayerProfileManager::Init() {
    (void)co_await server.InitialiseAsync([](auto&) {});
    // Comes after the initialisation because a new profile is read from the server service's data.
    TakeUpPlayer();
    // Null data means that no profile is stored yet, so the one just made is saved at once.
    if (server.GetData().is_null()) co_await SavePlayerProfileTask();
}

// ---- The profile ----

static std::optional<ServerPlayerProfile> ReadProfile(const Json& json) {
    if (!json.is_object()) return {};
    try {
        ServerPlayerProfile profile;
        FromJson(json, profile);
        return profile;
    } catch (const DataError&) {
        Log(LogLevel::Warn, "The player's public profile cannot be read");
        return {};
    }
}

// The device's copy belongs to the player who is logged in.  Without one he gets a random name and face, whose time
// stamps of 0 let anything that the server knows of him win.
void PlayerProfileManager::TakeUpPlayer() {
    const std::string id = login.Id();
    // A profile made before the first login has an empty owner and is handed to whoever logs in
    // first. If "7" logs in, he keeps it; if "8" follows, the ids differ and his profile is read
    // anew.
    if (profileOwner.empty() ? !profile.icon.empty() : id == profileOwner) {
        profileOwner = profile.gmId = id;
        return;
    }
    profile = ReadProfile(server.GetData()).value_or(ServerPlayerProfile());
    profileOwner = profile.gmId = id;
    // Filled in without Stamp, so a made-up face or name does not pass for a recent choice.
    if (profile.icon.empty()) profile.icon = catalogue.GetDefault().id;
    if (profile.displayName.empty()) profile.displayName = names.GetName();
    OnPlayerNameChanged.RaiseGuarded("the player's name");
    OnPlayerIconChanged.RaiseGuarded("the player's face");
}

void PlayerProfileManager::SetPlayerName(const std::string& name) {
    profile.displayName = name;
    Stamp(profile.displayNameTimeStamp);
    OnPlayerNameChanged.RaiseGuarded("the player's name");
}

void PlayerProfileManager::SetPlayerIcon(const std::string& icon) {
    // Must come before the new icon is stored. Record() marks the profile's icon as seen, so in
    // the other order SetSeen would find it there already and would skip the block and its event.
    Avatars.SetSeen(icon);
    profile.icon = icon;
    Stamp(profile.iconTimeStamp);
    OnPlayerIconChanged.RaiseGuarded("the player's face");
}

void PlayerProfileManager::ChoosePlayerIcon(const std::string& icon) {
    // Choosing the present face again leaves its time stamp alone, so it cannot beat a later
    // change from another device.
    if (icon == profile.icon) return;
    SetPlayerIcon(icon);
    OnPlayerIconChosen.RaiseGuarded("the player's choice of a face");
}

// The boards of clans count the scores of their members.
void PlayerProfileManager::SetClanData() {
    // Compared before the new id is stored. A change of the clan's name alone is stamped but
    // starts no upload here.
    const bool isOther = profile.clanId != clan.Id() || !playerBoards.AreScoresOfOwnClan();
    profile.clanId = clan.Id();
    profile.clanName = clan.Current() ? clan.Current()->name : "";
    Stamp(profile.clanInfoTimeStamp);
    if (isOther) (void)SyncValuesTask({.players = false});
}

void PlayerProfileManager::SetRecipeMasteryLevels(const std::array<int, 4>& medals) {
    // The tie holds references, so assigning to it below writes the four fields, in the order
    // bronze, silver, gold, platinum. Equal medals return first and cause neither a stamp nor a
    // save.
    auto own = std::tie(profile.bronzeMasteryRecipe, profile.silverMasteryRecipe, profile.goldMasteryRecipe,
                        profile.platinumMasteryRecipe);
    if (own == std::tuple_cat(medals)) return;
    own = std::tuple_cat(medals);
    Stamp(profile.masteryRecipeTimeStamp);
    Save();
}

// A child's own name may say who he is.
void PlayerProfileManager::CheckToRandomisePlayerName(int age) {
    if (age >= AgeGateService::GetMinimumAgeForGateType(GateType::COPPA_Over13)) return;
    SetPlayerName(names.GetName());
    Ref<PlayerBehaviour> behaviour = player.Model<PlayerBehaviour>();
    behaviour->SetClanChatActive(false);
    Fire(ChatOptionChangedSignal{false});
    behaviour->ClanChatActiveTimeStamp = TimeUtils::GetUtcNow();
    // SetPlayerName does not save, so this one call covers both the name and the chat setting.
    Save();
}

ServerPlayerProfile PlayerProfileManager::GetRandomServerPlayerProfile(int seed) const {
    ServerPlayerProfile opponent;
    opponent.icon = catalogue.GetAvatarWithSeed(seed).id;
    opponent.displayName = names.GetNameWithSeed(seed);
    // The id is at least 1, so seed 0 gives "1", while face and name are drawn from the seed as it
    // is.
    opponent.gmId = std::to_string(std::max(seed, 1));
    return opponent;
}

// ---- The server ----

void PlayerProfileManager::Save() {
    player.RequestWriteProgressSaveDataToExternal("Player Profile Manager", {.forceOfflineSave = true});
    // Asked before the sync starts, because TakeUpPlayer makes the present login the owner and the
    // comparison would then hold for anybody.
    const bool isOwn = login.Id() == profileOwner;
    (void)SavePlayerProfileTask();
    if (isOwn) server.SaveOffline(ToJson(profile));  // the server may be long in answering
}

Task<> PlayerProfileManager::Sync(bool uploads) {
    isLoadWanted = true;
    // A mere load does not cancel an upload that was asked for earlier.
    isUploadWanted |= uploads;
    // At most one loop runs. A call during it only leaves its wishes in the flags and gets the
    // running task.
    if (syncing.IsEnded()) syncing = SyncWhileWanted();
    return syncing;
}

Task<> PlayerProfileManager::SyncWhileWanted() {
    // The flag is cleared before the load, so a call that arrives during the wait sets it again
    // and brings another round.
    while (std::exchange(isLoadWanted, false)) {
        const bool knowsServersCopy = co_await Load();
        // The upload wish stays set in this case and in the offline one below. It is cleared only
        // when the upload to the server is about to start.
        if (login.Id() != profileOwner)
            isLoadWanted = true;  // another player meanwhile, whose own copy comes first
        else if (isUploadWanted && !knowsServersCopy)
            server.SaveOffline(ToJson(profile));  // what is newer there must not be lost: it goes up with the next sync
        else if (std::exchange(isUploadWanted, false))
            (void)co_await server.TrySaveRemoteAsync(ToJson(profile));
    }
}

Task<bool> PlayerProfileManager::Load() {
    TakeUpPlayer();
    // A change that is only on the device is also in `profile`, with which the server's copy is merged here.
    GetPlayerProfileResponse response = co_await server.TryLoadRemoteAsync([](auto&) {});
    // The login may have changed during the wait, and this answer must not be merged into another
    // player's profile.
    if (login.Id() != profileOwner || response.StatusCode == 0) co_return false;
    for (const auto& ban : player.Model<PlayerBehaviour>()->SetCachedRemotePlayerProfile(&response))
        Project().SignalBus->FireSafe(ban);
    // Knowing that the server has nothing counts as knowing its copy, which allows the first
    // upload.
    if (response.StatusCode == GetPlayerProfileResponse::noneOnServer) co_return true;
    if (auto remote = ReadProfile(response.data)) Merge(*remote);
    co_return true;
}

// At equal times the server's name and face win, so that a second device shows those of the first.
void PlayerProfileManager::Merge(const ServerPlayerProfile& other) {
    // Kept to tell afterwards whether the merge changed what is shown.
    const std::string name = profile.displayName, icon = profile.icon;
    // Fields that belong together move with their time stamp, so a group is not mixed from both
    // copies.
    auto takeIf = [&](bool isNewer, auto... members) {
        if (isNewer) ((profile.*members = other.*members), ...);
    };
    auto takeLarger = [&](auto... members) { ((profile.*members = std::max(profile.*members, other.*members)), ...); };
    using P = ServerPlayerProfile;
    takeIf(true, &P::profileId, &P::player);
    takeIf(!other.UnknownDataFields.empty(), &P::UnknownDataFields);
    // An empty name does not replace one that is there, however late its stamp. With both stamps
    // at 100 the server's name is taken; with the device's at 101 its own stays.
    takeIf(!other.displayName.empty() && other.displayNameTimeStamp >= profile.displayNameTimeStamp, &P::displayName,
           &P::displayNameTimeStamp);
    takeIf(!other.icon.empty() && other.iconTimeStamp >= profile.iconTimeStamp, &P::icon, &P::iconTimeStamp);
    // Clan and medals need a strictly later stamp, so at equal times the device's values stay.
    takeIf(other.clanInfoTimeStamp > profile.clanInfoTimeStamp, &P::clanId, &P::clanName, &P::clanInfoTimeStamp);
    takeIf(other.masteryRecipeTimeStamp > profile.masteryRecipeTimeStamp, &P::bronzeMasteryRecipe,
           &P::silverMasteryRecipe, &P::goldMasteryRecipe, &P::platinumMasteryRecipe, &P::masteryRecipeTimeStamp);
    if (other.leaderboardTimeStamp > profile.leaderboardTimeStamp) {
        takeLarger(&P::trophies);
        takeIf(true, &P::leaderboardTimeStamp);
    }
    // These have no stamps, so the larger value stays: level 12 here and 15 there give 15.
    takeLarger(&P::rank, &P::level, &P::levelsPlayed, &P::goldMedal, &P::silverMedal, &P::bronzeMedal);
    // Raised after all fields are merged, so listeners do not see a half-merged profile.
    if (profile.displayName != name) OnPlayerNameChanged.RaiseGuarded("the player's name");
    if (profile.icon != icon) OnPlayerIconChanged.RaiseGuarded("the player's face");
}

// ---- Scores ----

Task<> PlayerProfileManager::SyncValuesTask(Boards boards) {
    // The values below must go into the profile of the player who is logged in now.
    TakeUpPlayer();
    // Nothing is written or sent while the save is on its way; the player boards are told false,
    // so that they hear of the outcome.
    if (isSaveOnItsWay()) co_return playerBoards.OnScoresSent.Raise(false);
    profile.levelsPlayed = player.ReachedLevel();
    profile.level = playerLevel();
    Scores scores = {{"trophies", GetTrophyValue()},
                     {"game_level", profile.levelsPlayed},
                     {"player_level", profile.level},
                     {"player_account_age", int(player.Model<PlayerBehaviour>()->SecondsSinceInstall())}};
    addEventScores(scores);
    // The boards are asked to refresh only after both the profile and the scores have finished.
    co_await WhenAll(SavePlayerProfileTask(), playerBoards.UpdatePlayerScore(std::move(scores)));
    if (boards.players) playerBoards.RequestUpdate();
    if (boards.clans) clanBoards.RequestUpdate();
}

void PlayerProfileManager::SetTrophyValue() {
    // Without a running league both the trophies and their stamp stay as they are.
    if (auto league = runningLeague()) {
        profile.trophies = league->progress;
        Stamp(profile.leaderboardTimeStamp);
    }
}

int PlayerProfileManager::GetTrophyValue() {
    const auto league = runningLeague();
    auto isDuringLeague = [&](std::int64_t time) {
        return time > league->start && time < league->start + league->duration;
    };
    // Trophies count only if their stamp and the present time both lie inside the league. With a
    // start of 1000 and a duration of 500, a stamp of 1200 read at 1300 keeps them, while a stamp
    // of 900 sets them to 0. The empty league is tested first because the lambda reads from it.
    if (!league || !isDuringLeague(profile.leaderboardTimeStamp) || !isDuringLeague(TimeUtils::GetUtcNow()))
        profile.trophies = 0;
    return profile.trophies;
}
