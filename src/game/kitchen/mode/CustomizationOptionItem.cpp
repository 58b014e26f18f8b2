/*
 * Fills one card with a look's picture, caption, season and padlock, and follows its packs until
 * they are there. InitializeItem has to run first, since it sets the option and the need that the
 * other steps read; Update then asks for the state until it is Available. A press goes to the
 * download gate, shakes the padlock or raises pressed, depending on that state and on the lock.
 */
#include "CustomizationOptionItem.h"

#include "engine/Animator.h"
#include "game/content/QJContentSystem.h"
#include "game/framework/Refs.h"
#include "game/framework/progress/CustomizationOptionDownloadingIndicator.h"
#include "game/kitchen/customization/KitchenCustomizationUtils.h"

void CustomizationOptionItem::Created() { cask = std::make_unique<CASK>(Project().ContentSystem->CAS); }

void CustomizationOptionItem::InitializeItem(const KitchenCustomizationOptionSO& newOption,
                                             CustomizationOptionState newState, const std::string& text) {
    option = &newOption;
    state = newState;
    // The thumbnail's path and the one in HasPicture are built from this theme and key, so they
    // have to be set before either is looked up.
    KitchenCustomizationUtils::TryGetThemeAndOptionKeyFromOptionID(option->OptionID, theme, key);
    caption->text = text;

    auto season = SeasonIconsArray.find(option->CustomizationSeason);
    // A season without an entry in the map hides the icon, so the map need not name them all.
    seasonIcon->Object().SetActive(season != SeasonIconsArray.end());
    if (season != SeasonIconsArray.end()) seasonIcon->picture = season->second;

    if (option->IsNoneOption)
        thumbnail->picture = "kitchen-none";
    else if (auto picture = cask->LoadAsset<Picture>(
                 KitchenCustomizationUtils::ThemeOptionThumbnailVirtualPath(theme, key) + ".png"))
        thumbnail->sprite = picture;

    // A new look is drawn as if locked until ReleasePadlock, but IsLocked is already false for it,
    // so a press can try it before the padlock has gone.
    bool isNotYetTheirs = IsLocked() || state == CustomizationOptionState::New;
    lockedImage->SetActive(isNotYetTheirs);
    thumbnail->Object().alpha = isNotYetTheirs ? 0.45f : 1;
    if (isNotYetTheirs) padlock->Play("PadlockAndChain");
    AddContentDependency();
}

void CustomizationOptionItem::ShowState(bool isTried, bool isAppliedNow) {
    isApplied = isAppliedNow;
    card->picture = isTried ? "card-on" : "card";
    selectedMark->SetActive(isTried);
    // A look that is both applied and tried shows the mark for tried alone.
    appliedMark->SetActive(isApplied && !isTried);
}

// ---- New looks ----

void CustomizationOptionItem::ReleasePadlock() {
    // A locked look keeps its padlock, and one the player has had for longer shows none.
    if (state != CustomizationOptionState::New) return;
    padlock->Play("PadlockAndChainRelease");
    thumbnail->Object().alpha = 1;
    StartRoutine(ShowNewLabel());
}

Routine CustomizationOptionItem::ShowNewLabel() {
    constexpr float pause = 2;
    // lockedImage stays on through the pause, so the release has two seconds to be seen before the
    // label takes over.
    co_await Seconds(pause);
    (option->NewLabelType == CustomizationNewLabelType::Gold ? goldLabel : redLabel)->SetActive(true);
    newGlow->SetActive(true);
    lockedImage->SetActive(false);
}

// ---- Whether its pictures are there ----

void CustomizationOptionItem::AskForContent(float priority) {
    // Emplace throws away the former need, so asking again with another priority starts afresh and
    // does not add to the old one.
    need.emplace("CustomizationOptionItem_" + option->OptionID);
    VirtualDependencyGenerators::AddKitchenOption(*need, option->OptionID, priority);
}

// What he only sees must not come before what he presses.
void CustomizationOptionItem::AddContentDependency() {
    AskForContent(QJPriorityUtils::Later);
    // This reads need, so AskForContent has to come before it. When the look is already here,
    // nothing below is needed.
    UpdateAvailabilityStatus();
    if (availability == Availability::Available) return;
    QJContentSystem& content = *Project().ContentSystem;
    auto packs = need->TryResolve(content.ContentCatalogManager);
    // Packs that cannot be resolved yet have no priority to raise. Update goes on trying to
    // resolve them for the indicator.
    if (!packs) return;
    content.ContentPriorityProcessor.ClearErrorsOnContentDependency(*packs);
    content.ContentPriorityProcessor.SetPriorityToImmediateForDependency(*packs);
}

void CustomizationOptionItem::Update(float) {
    // The component may be updated before InitializeItem has given it an option. Once the look is
    // Available the polling stops.
    if (option && availability != Availability::Available) UpdateAvailabilityStatus();
}

bool CustomizationOptionItem::HasPicture() const {
    // The empty choice has no file to wait for. Other looks are judged by their main picture, not
    // by the thumbnail on the card.
    return option->IsNoneOption
           || Project().ContentSystem->CAS.Find(KitchenCustomizationUtils::ThemeOptionVirtualPath(theme, key)
                                                + "_Main.png");
}

void CustomizationOptionItem::UpdateAvailabilityStatus() {
    QJContentSystem& content = *Project().ContentSystem;
    // While the need does not resolve, availability and progress keep their last values; a new
    // card starts as Progressing.
    if (auto packs = need->TryResolve(content.ContentCatalogManager)) {
        auto status = content.ContentAvailabilityManager.CreateAggregateAvailabilityStatus(packs->Packs);
        bool isInstalled = status.State() == AvailabilityState::Available;
        // Installed packs are not enough. Installed with the main picture is Available, installed
        // without it is Error, not installed and failing is Error too, and what remains is
        // Progressing.
        availability = isInstalled && HasPicture()         ? Availability::Available
                       : isInstalled || status.IsFailing() ? Availability::Error
                                                           : Availability::Progressing;
        downloadIndicator->SetNormalizedProgress(status.Progress());
    }
    downloadIndicator->Object().SetActive(availability != Availability::Available);
    downloadIndicator->SetError(availability == Availability::Error);
}

void CustomizationOptionItem::ShowDLCPopup() {
    // The need is made again with the priority Now before the gate receives it, in place of the
    // one asked for with Later.
    AskForContent(QJPriorityUtils::Now);
    Project().ContentSystem->ContentGatingSystem.TryOpenGate({.Name = need->Name,
                                                              .Needs = *need,
                                                              .OnPassed =
                                                                  [self = Ref(this)] {
                                                                      // The gate may pass long after the press, when the
                                                                      // card is already gone.
                                                                      if (!self) return;
                                                                      // The state is read afresh here, as Update may not
                                                                      // have run since the packs came. A look that is
                                                                      // still locked raises nothing, since the player may
                                                                      // not try it yet.
                                                                      self->UpdateAvailabilityStatus();
                                                                      if (self->availability == Availability::Available
                                                                          && !self->IsLocked())
                                                                          self->arrived.Raise();
                                                                  },
                                                              .OnCancelled = [] {},
                                                              .UIParameters = "KitchenCustomizationOption"});
}

// ---- The player's finger ----

void CustomizationOptionItem::OnPressed() {
    // Content comes before the lock: a locked look whose pictures are missing leads to the gate,
    // and its padlock shakes only once they are here.
    if (availability != Availability::Available) return ShowDLCPopup();
    if (!IsLocked()) return pressed.Raise();
    padlock->Play("PadlockAndChainShake");
    ShowInfo("Info[Kitchen_LookLocked]");
}

void CustomizationOptionItem::ShowInfo(const std::string& text) {
    infoLabel->text = text;
    info->Play("OptionLockedInfo");
}

void CustomizationOptionItem::Describe(Fields& fields) {
    fields("thumbnail", thumbnail).Required();
    fields("card", card).Required();
    fields("seasonIcon", seasonIcon).Required();
    fields("caption", caption).Required();
    fields("selectedMark", selectedMark).Required();
    fields("appliedMark", appliedMark).Required();
    fields("redLabel", redLabel).Required();
    fields("goldLabel", goldLabel).Required();
    fields("newGlow", newGlow).Required();
    fields("lockedImage", lockedImage).Required();
    fields("padlock", padlock).Required();
    fields("info", info).Required();
    fields("infoLabel", infoLabel).Required();
    fields("downloadIndicator", downloadIndicator).Required();
    // Not required, since a season without a picture merely hides its icon.
    fields("SeasonIconsArray", SeasonIconsArray);
    fields.Operation("OnPressed", &CustomizationOptionItem::OnPressed).Required();
}
