/*
 * Shows the lengths of the streak with the boosts each one gives, beside a thermometer. Open()
 * fills the popup with the streak that the player saw last; once the intro has finished,
 * MoveToPresentState() marks the present one as seen and moves the thermometer and the highlight
 * there. Setup() builds the boosts of each state, and after that SetReached() only switches their
 * looks.
 */
#include "WinStreakPopup.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/level/LevelServices.h"

// ---- A state ----

void WinStreakBoostUI::Setup(const std::vector<SegmentedBoostData>& data, int streak) {
    for (const SegmentedBoostData& boost : data)
        if (int quantity = boost.QuantityAt(streak); quantity > 0) {
            Ref<RewardView> view = boostTemplate.Create(*boosts);
            view->Show(boost.GameBoostID, quantity);
            AddAnimatedLook(view->icon, boost.AnimatedID);
        }
    if (flame) flame->picture = fmt::format("win-streak-{}", streak);
    // Checked after the loop, so that a state left with nothing under boosts is hidden whole.
    Object().SetActive(!boosts->Children().empty());
}

void WinStreakBoostUI::AddAnimatedLook(Ref<Image> still, const std::string& animatedId) {
    const std::string screen = "Prefabs/UI/Boosts/" + animatedId;
    // Without an id or a screen of that name, the boost gets no entry in looks and keeps its still
    // image even in the reached state.
    if (animatedId.empty() || !Engine::Current().resources.Find(screen, ".xml")) return;
    Ref<SceneObject> animated = LoadObject(screen, &still->Object());
    animated->SetActive(false);
    looks.push_back({still, animated});
}

void WinStreakBoostUI::SetReached(bool isReached) {
    Object().Get<Animator>()->SetBool("isReached", isReached);
    for (Look& look : looks) {
        // Only the image is switched off, not its object, since the animated look was loaded onto
        // that object.
        look.still->SetEnabled(!isReached);
        look.animated->SetActive(isReached);
    }
}

void WinStreakBoostUI::Describe(Fields& fields) {
    fields("boosts", boosts).Required();
    fields("boostTemplate", boostTemplate).Required();
    fields("flame", flame);
}

// ---- The popup ----

void WinStreakPopup::Open() {
    auto streak = LevelServices::Current().metaGame->TryGetFeature<WinStreakEventController>();
    if (!streak) return;
    auto popup = LoadScreen<WinStreakPopup>(PopupPath);
    // Read without reset: the change counts as seen only when MoveToPresentState() runs, so until
    // then another opening would start from the same old state.
    popup->Setup(streak->BoostData(), streak->GetStateHistory(false).lastSeen);
    if (!streak->IsActive()) popup->message->LocaliseWithKey("Info[WinStreak_Locked]", {streak->UnlockLevel()});
    popup->OnIntroFinished.Add(popup.Get(), &WinStreakPopup::MoveToPresentState);
    if (auto firstTimeUser = LevelServices::Current().firstTimeUser)
        firstTimeUser->TryFireFTUEAnalytic("WinStreakPopup");
    CurrentScene().PopupManager->Open(popup);
}

void WinStreakPopup::Setup(const std::vector<SegmentedBoostData>& boosts, int streak) {
    // Entry 0 stands for a streak of 1, entry 1 for 2, and so on.
    for (std::size_t i = 0; i < winStreakStates.size(); ++i) winStreakStates[i]->Setup(boosts, int(i) + 1);
    thermometer->Show(streak);
    MarkReached(streak);
}

void WinStreakPopup::MoveToPresentState() {
    auto streak = LevelServices::Current().metaGame->TryGetFeature<WinStreakEventController>();
    if (streak) MoveTo(streak->GetStateHistory(/*reset=*/true).current);
}

void WinStreakPopup::MoveTo(int streak) {
    thermometer->MoveTo(streak);
    MarkReached(streak);
}

void WinStreakPopup::MarkReached(int streak) {
    // At most one state is reached; a streak of 0, or one beyond the list, marks none.
    for (std::size_t i = 0; i < winStreakStates.size(); ++i) winStreakStates[i]->SetReached(int(i) + 1 == streak);
}

void WinStreakPopup::PlayButtonPressed() {
    if (!IsClosing()) Close(true);
}

void WinStreakPopup::InitWithSpoofData() {
    // The first state has one line bomb, the second one of each boost, the third two line bombs
    // and one area bomb. The popup starts at 1 and moves to 2 after the intro.
    Setup({{.GameBoostID = "PreGameBoostLineBomb", .AnimatedID = "Rocket", .Quantity = {1, 1, 2}},
           {.GameBoostID = "PreGameBoostAreaBomb", .AnimatedID = "Bomb", .Quantity = {0, 1, 1}}},
          1);
    OnIntroFinished.Add(this, [this] { MoveTo(2); });
}

void WinStreakPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("winStreakStates", winStreakStates).Required();
    fields("thermometer", thermometer).Required();
    fields("message", message).Required();
    fields.Operation("PlayButtonPressed", &WinStreakPopup::PlayButtonPressed).Required();
}
