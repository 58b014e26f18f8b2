#pragma once
#include "engine/Animator.h"

class Image;
class Label;

// One of the top three players.
struct PodiumUser {
    std::string name, icon;  // as the player wrote it; the picture of the face
    bool isLocalPlayer = false;
};

class PodiumEntry : public Component {
public:
    void Setup(const PodiumUser* user);  // null: the place is empty
    void Describe(Fields& fields) override;

private:
    Ref<Label> PlayerName;
    Ref<Image> AvatarImage;
    Ref<Animator> animator;
};

// The first three of a competition, with a spotlight on the player if among them.
class LeaderboardPodium : public Component {
public:
    void SetupHighlight(int rank);                             // of the local player, from 1
    void SetupPodiumUsers(std::span<const PodiumUser> users);  // best first
    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> lightBackground, darkBackground;
    std::vector<Ref<SceneObject>> placeSpotlight;
    Ref<PodiumEntry> podiumEntryFirst, podiumEntrySecond, podiumEntryThird;
};
