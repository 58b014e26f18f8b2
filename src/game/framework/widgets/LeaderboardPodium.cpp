/*
 * Fills the three podium places from a list ordered best first, and separately lights the local
 * player's place. SetupPodiumUsers passes each entry its user or null, and SetupHighlight picks
 * background and spotlight from the rank alone.
 */
#include "LeaderboardPodium.h"

#include "engine/Widgets.h"

void PodiumEntry::Setup(const PodiumUser* user) {
    Object().SetActive(user != nullptr);
    if (!user) return;
    PlayerName->hasMarks = false;
    PlayerName->text = user->name;
    // Without an icon the picture that was there before stays.
    if (!user->icon.empty()) AvatarImage->picture = user->icon;
    if (user->isLocalPlayer && animator) animator->Play("Avatar_Podium_Float");
}

void PodiumEntry::Describe(Fields& fields) {
    fields("PlayerName", PlayerName).Required();
    fields("AvatarImage", AvatarImage).Required();
    fields("Animator", animator);
}

void LeaderboardPodium::SetupHighlight(int rank) {
    // Rank 2 gives the dark background and the second spotlight; rank 0 or 4 gives the light one
    // and no place from 1 to 3.
    bool isOnPodium = rank >= 1 && rank <= 3;
    lightBackground->SetActive(!isOnPodium);
    darkBackground->SetActive(isOnPodium);
    for (std::size_t place = 0; place < placeSpotlight.size(); ++place)
        placeSpotlight[place]->SetActive(int(place) + 1 == rank);
}

void LeaderboardPodium::SetupPodiumUsers(std::span<const PodiumUser> users) {
    std::size_t place = 0;
    for (auto& entry : {podiumEntryFirst, podiumEntrySecond, podiumEntryThird}) {
        // With two users the third entry gets null and hides itself.
        entry->Setup(place < users.size() ? &users[place] : nullptr);
        ++place;
    }
}

void LeaderboardPodium::Describe(Fields& fields) {
    fields("lightBackground", lightBackground).Required();
    fields("darkBackground", darkBackground).Required();
    fields("placeSpotlight", placeSpotlight).Required();
    fields("podiumEntryFirst", podiumEntryFirst).Required();
    fields("podiumEntrySecond", podiumEntrySecond).Required();
    fields("podiumEntryThird", podiumEntryThird).Required();
}
