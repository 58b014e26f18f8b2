/*
 * Gives four parts of the game their own narrow view of one SideMapEventController: running
 * levels, the lives popups, the menu's counters and the main menu. The adapters hold a reference
 * to the controller and ask it anew at each call, so they have no state of the event to keep in
 * step. Levels reach the lives through SideMapInLevels, which owns its SideMapLives. The
 * controller must outlive them all.
 */
#pragma once
#include "SideMapEventController.h"
#include "game/level/services/ISideMapEvent.h"

// The lives of the side map, as levels and their popups see them.
class SideMapLives : public IPlayerLivesController {
public:
    explicit SideMapLives(const SideMapEventController& mode) : mode(mode) {}
    PlayerLivesMode GetLivesState() const override;
    std::int64_t GetTimeOfNextLifeAward() const override;
    void TrySetLifeDeductionPromise() override;
    void ResetLifeDeductionPromises() override;
    void ApplyLifeDeductionPromises() override;
    Ref<AbstractPopupController> CreateLivesPopup() override;

private:
    // Const, so the lives can only use what the controller offers to readers.
    const SideMapEventController& mode;
};

// The side map, as its levels see it.
class SideMapInLevels : public ISideMapEvent {
public:
    explicit SideMapInLevels(const SideMapEventController& mode) : mode(mode) {}
    bool IsActive() const override;
    bool IsPlayingSideMap() const override { return mode.IsPlayingSideMap(); }
    int CurrentLevelIndex() const override;
    int LevelCount() const override;
    const RawLevelData& LevelData() const override;
    void UpdateLevelConfigurationData() override {}  // the present level follows from those that are won
    // The reference points into this object and is good only as long as it lives.
    IPlayerLivesController& Lives() override { return lives; }
    const SideMapEventComponentProxy* ComponentProxy() const override;
    std::optional<std::string> TryGetEnvironmentForCurrentLevel() const override;
    void ApplySeasonalAssets(SceneObject& popup) override;

private:
    const SideMapEventController& mode;
    // Built from the reference above, and members are initialised in the order of their
    // declaration: mode has to stay declared before lives.
    SideMapLives lives{mode};
    // Mutable so that const methods, such as ComponentProxy, may change it.
    mutable SideMapEventComponentProxy look;
};

// The side map, as the menu's counters see it.
class SideMapTickets : public ISideMapTickets {
public:
    explicit SideMapTickets(const SideMapEventController& mode) : mode(mode) {}
    bool HasEvent() const override { return bool(mode.Event()); }
    // HasEvent comes first because there may be no event to ask; without one the answer is false.
    bool IsActive() const override { return HasEvent() && mode.Event()->IsActive(); }
    bool IsPlayingSideMap() const override { return mode.IsPlayingSideMap(); }
    bool SideMapUiLock() const override { return !mode.IsOnMap(); }
    bool IsEventComplete() const override { return HasEvent() && mode.Event()->IsEventComplete(); }
    SideMapLivesState GetSideMapLivesState() const override;
    // 0 stands both for no event and for no lives left; HasEvent tells them apart.
    int GetSideMapLives() const override { return HasEvent() ? mode.Event()->Lives() : 0; }
    Duration GetTimeUntilSideMapLifeRegeneration() const override;
    std::string SideMapTicketsViewImageRel() const override;
    Ref<AbstractPopupController> CreateShopPopup() override;

private:
    const SideMapEventController& mode;
};

// Keeps the side map up to date while the main menu runs.
class SideMapInMenu : public Tracked, public IHomeListener {
public:
    explicit SideMapInMenu(SideMapEventController& mode) : mode(mode) {}
    void OnPagesSetUp() override { mode.OnPagesSetUp(); }
    void UpdateInMenu() override { mode.Update(); }

private:
    // Not const, unlike in the other adapters, since the menu drives the controller forward.
    SideMapEventController& mode;
};
