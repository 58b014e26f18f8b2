#include "WinStreakPopup.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"

// ---- A state ----

void WinStreakBoostUI::Setup(const std::vector<SegmentedBoostData>& data, int streak) {
    for (const SegmentedBoostData& boost : data)
        if (int quantity = boost.QuantityAt(streak); quantity > 0)
            boostTemplate.Create(*boosts)->Show(boost.GameBoostID, quantity);
    if (flame) flame->picture = fmt::format("win-streak-{}", streak);
    Object().SetActive(!boosts->Children().empty());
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
    popup->Setup(streak->BoostData(), streak->GetStateHistory(false).lastSeen);
    if (!streak->IsActive()) popup->message->LocaliseWithKey("Info[WinStreak_Locked]", {streak->UnlockLevel()});
    popup->OnIntroFinished.Add(popup.Get(), &WinStreakPopup::MoveToPresentState);
    if (auto firstTimeUser = LevelServices::Current().firstTimeUser)
        firstTimeUser->TryFireFTUEAnalytic("WinStreakPopup");
    CurrentScene().PopupManager->Open(popup);
}

void WinStreakPopup::Setup(const std::vector<SegmentedBoostData>& boosts, int streak) {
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
    for (std::size_t i = 0; i < winStreakStates.size(); ++i) winStreakStates[i]->SetReached(int(i) + 1 == streak);
}

void WinStreakPopup::PlayButtonPressed() {
    if (IsClosing()) return;
    Close(true);
    if (auto home = HomeServices::Current().screen) home->OnPlayButtonPressed();
}

void WinStreakPopup::InitWithSpoofData() {
    Setup({{.GameBoostID = "PreGameBoostLineBomb", .Quantity = {1, 1, 2}},
           {.GameBoostID = "PreGameBoostAreaBomb", .Quantity = {0, 1, 1}}},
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
