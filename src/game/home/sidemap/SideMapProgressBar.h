#pragma once
#include "game/events/rewards/BaseEventRewardContainer.h"
#include "game/events/sidemap/SideMapEvent.h"
#include "game/framework/slideshow/Slideshow.h"

// A level on the path of the side map.  Over one that is still to be won stands its prize.
class SideMapLevelNode : public Component {
public:
    void Setup(const SideMapEvent& event, int level, int reached);  // from 0
    void PlayCompletion();
    SceneObject& PlaceOfPin() const { return *pinPlace; }
    bool IsRewardShowing() const { return tooltip->Object().IsActive(); }
    void HideRewards() { tooltip->HideRewards(); }
    void Describe(Fields& fields) override;

private:
    void OnRewardedButtonClick() { tooltip->ShowRewards(); }
    Ref<Image> node, hamperImage;
    Ref<Label> number;
    Ref<SceneObject> hamper, check, pinPlace;
    Ref<BaseEventRewardContainer> tooltip;
    Ref<Animator> animator;
};

// One page of the path.  The last may have fewer levels than nodes.
class SideMapLevelNodeGroup : public Component {
public:
    void Setup(const SideMapEvent& event, int firstLevel, int reached);
    int Size() const { return int(nodes.size()); }
    SideMapLevelNode& Node(int index) const { return *nodes.at(std::size_t(index)); }
    void Describe(Fields& fields) override;

private:
    std::vector<Ref<SideMapLevelNode>> nodes;
    std::vector<Ref<SceneObject>> links;  // each leads on from the node of its number
};

// The path of a side map's levels, page by page, and the player's pin on it.
class SideMapProgressBar : public Component {
public:
    void Setup(Ref<SideMapEvent> shown);  // without levels that are still to be won it shows nothing
    // The pin jumps to the level that the player has reached, and ends there at once if it stands there already.
    Routine MovePin();
    bool IsMoving() const { return isMoving; }
    bool HideRewards();  // whether any bubble was open
    void Created() override;
    void Describe(Fields& fields) override;

private:
    int PageOf(int level) const { return level / groups.front()->Size(); }
    SideMapLevelNode& NodeOf(int level) const;
    bool IsFirstVisit() const { return !event->Saved().FirstEntryDialoguePlayed && event->CurrentLevelIndex() == 0; }
    void ShowLevels(int reached);
    Routine ShowWholePath();
    void PlacePin(int level);
    void UpdateArrows();
    void OnLeftArrowPressed() { Turn(-1); }
    void OnRightArrowPressed() { Turn(1); }
    void Turn(int direction);

    Ref<SideMapEvent> event;
    Ref<Slideshow> pages;
    Template<> pageTemplate;
    std::vector<Ref<SideMapLevelNodeGroup>> groups;
    Ref<SceneObject> pin, leftArrow, rightArrow;
    Ref<Animator> pinAnimator;
    bool isMoving = false;
    float firstEntryScrollDelay = 0.6f, firstEntryScrollDuration = 1.8f;
};
