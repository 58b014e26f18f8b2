/*
 * Answers the questions that levels and the menu ask about the side map by passing them on to the
 * controller's event. Each call looks the event up again and keeps no reference to it, so an event
 * that has ended or been replaced isn't held on to. Without one, the answers are neutral values
 * such as zero, null or Uninitialised. Both ways into the shop build the same popup through
 * ShopOf.
 */
#include "SideMapServices.h"

#include "SideMapEventShopPopup.h"
#include "game/events/popups/EventPicture.h"

// ---- Lives ----

PlayerLivesMode SideMapLives::GetLivesState() const {
    Ref<SideMapEvent> event = mode.Event();
    if (!event) return PlayerLivesMode::Uninitialised;
    switch (event->LivesState()) {
    case SideMapLivesState::Empty: return PlayerLivesMode::Empty;
    case SideMapLivesState::BelowSoftMax: return PlayerLivesMode::BelowMax;
    case SideMapLivesState::AtSoftMax: return PlayerLivesMode::AtSoftMax;
    default: return PlayerLivesMode::AboveSoftMax;
    }
}

std::int64_t SideMapLives::GetTimeOfNextLifeAward() const {
    Ref<SideMapEvent> event = mode.Event();
    // Turns a remaining wait into a point in time: at epoch second 1000 with 90 seconds to go,
    // this gives 1090. Zero means that there is no event.
    return event ? std::int64_t((event->Now() + event->TimeUntilNextLife()).ToEpochSeconds()) : 0;
}

void SideMapLives::TrySetLifeDeductionPromise() {
    // A promise marks a life as owed; it is later either reset, which forgets it, or applied.
    if (auto event = mode.Event()) event->TrySetLifeDeductionPromise();
}
void SideMapLives::ResetLifeDeductionPromises() {
    if (auto event = mode.Event()) event->ResetLifeDeductionPromises();
}
void SideMapLives::ApplyLifeDeductionPromises() {
    // The default argument says that the promise was made in this run. Promises from an earlier
    // run are applied by the event's own DoInitialisationTasks.
    if (auto event = mode.Event()) event->ApplyLifeDeductionPromises();
}

// Gives an empty reference when there is no event, so callers must be ready for no popup. Setup is
// done before the popup is handed out.
static Ref<AbstractPopupController> ShopOf(Ref<SideMapEvent> event) {
    if (!event) return {};
    auto shop = LoadScreen<SideMapEventShopPopup>(SideMapEventShopPopup::PopupPath);
    shop->Setup(event, "Lives");
    return shop;
}

Ref<AbstractPopupController> SideMapLives::CreateLivesPopup() { return ShopOf(mode.Event()); }

// ---- In levels ----

bool SideMapInLevels::IsActive() const {
    Ref<SideMapEvent> event = mode.Event();
    // Stricter than the getters below, which answer for an event that is present but no longer
    // active.
    return event && event->IsActive();
}

int SideMapInLevels::CurrentLevelIndex() const {
    Ref<SideMapEvent> event = mode.Event();
    // Zero is also the index of the first level, so it can't be used to tell whether there is an
    // event.
    return event ? event->CurrentLevelIndex() : 0;
}

int SideMapInLevels::LevelCount() const {
    Ref<SideMapEvent> event = mode.Event();
    return event ? event->LevelCount() : 0;
}

const RawLevelData& SideMapInLevels::LevelData() const {
    // Static, because the method returns a reference, which must still be valid after the call.
    static const RawLevelData none;
    Ref<SideMapEvent> event = mode.Event();
    return event ? event->CurrentLevel() : none;
}

// Home has freed the pictures, and each is loaded again when it is asked for.
const SideMapEventComponentProxy* SideMapInLevels::ComponentProxy() const {
    Ref<SideMapEvent> event = mode.Event();
    if (!event) return nullptr;
    // The result points to this one member, which each call overwrites, so a pointer from an
    // earlier call shows the new values. In the quit label, the quoted name SideMapCurrency is
    // replaced by the quoted path of the event's sprite sheet; the quotes are part of the search,
    // so the bare word stays as it is.
    look = {.LevelBottomPanelImageRel = event->Picture("LevelBottomPanelImageRel"),
            .LevelBottomStretchPanelImageRel = event->Picture("LevelBottomStretchPanelImageRel"),
            .LevelCurvedTopPanelImageRel = event->Picture("LevelCurvedTopPanelImageRel"),
            .LevelInnerTextPanelImageRel = event->Picture("LevelInnerTextPanelImageRel"),
            .LevelTopStretchPanelImageRel = event->Picture("LevelTopStretchPanelImageRel"),
            .LevelZorbelWindowImageRel = event->Picture("LevelZorbelWindowImageRel"),
            .LevelStartHeraldImageRel = event->Picture("LevelStartHeraldImageRel"),
            .LevelLostPopupLivesImageRel = event->Picture("LevelLostPopupLivesImageRel"),
            .LevelLostPopupBrokenLivesImageRel = event->Picture("LevelLostPopupBrokenLivesImageRel"),
            .LevelLostPopupLivesParticlesImageRel = event->Picture("LevelLostPopupLivesParticlesImageRel"),
            .InGameOptionQuitLabelRel = Replaced(event->Text("InGameOptionQuitLabelRel"), "\"SideMapCurrency\"",
                                                 '"' + event->Picture("SideMapGLMroSpriteSheetImageRel") + '"')};
    return &look;
}

std::optional<std::string> SideMapInLevels::TryGetEnvironmentForCurrentLevel() const {
    Ref<SideMapEvent> event = mode.Event();
    // No value means no event, which a caller can tell apart from an empty environment name.
    return event ? std::optional(event->EnvironmentForCurrentLevel()) : std::nullopt;
}

void SideMapInLevels::ApplySeasonalAssets(SceneObject& popup) {
    Ref<SideMapEvent> event = mode.Event();
    if (!event) return;
    // The background is optional: a popup without a child of that name still gets the other
    // seasonal pictures below.
    if (auto panel = popup.Find("Background"))
        ShowEventPicture(*panel->Get<Image>(), event->Picture("LevelWideBackgroundPanelImageRel"));
    event->ApplyOptionalSeasonalAssetsToGameObjectHierarchy(&popup);
}

// ---- In the menu ----

SideMapLivesState SideMapTickets::GetSideMapLivesState() const {
    // Unknown keeps a missing event distinct from Empty, which means a player without lives.
    return HasEvent() ? mode.Event()->LivesState() : SideMapLivesState::Unknown;
}

Duration SideMapTickets::GetTimeUntilSideMapLifeRegeneration() const {
    // Zero is returned without an event, so read it together with the lives state.
    return HasEvent() ? mode.Event()->TimeUntilNextLife() : Duration();
}

std::string SideMapTickets::SideMapTicketsViewImageRel() const {
    return HasEvent() ? mode.Event()->Picture("SideMapTicketsViewImageRel") : "";
}

Ref<AbstractPopupController> SideMapTickets::CreateShopPopup() { return ShopOf(mode.Event()); }
