/*
 * Answers questions about the age from the PlayerAgeGateModel of the current player, and writes to
 * it. SetAge stores the age, tells the listeners and then saves. When the data models are
 * replaced, the new age is compared with the one last noted, and only a drop is announced.
 */
#include "AgeGateService.h"

#include "PlayerAgeGateModel.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"

// Empty without a model and for any status but AgeProvided, whatever number is stored.
std::optional<int> AgeGateService::Age() const {
    auto model = player.Model<PlayerAgeGateModel>();
    return model && model->IsAgeSet() ? std::optional(model->PlayerAge) : std::nullopt;
}

bool AgeGateService::HasUserProvidedAge() const { return Age().has_value(); }

int AgeGateService::GetMinimumAgeForGateType(GateType gate) {
    static const std::map<GateType, int> minimumAges = {
        {GateType::COPPA_Over13, 13}, {GateType::GDPR_Over16, 16}, {GateType::Chat_Over18, 18}};
    // A new GateType needs an entry in the map, as at() throws for a missing one.
    return minimumAges.at(gate);
}

bool AgeGateService::HasReachedAgeOfConsent(GateType gate) const {
    // Without an age the gate's own minimum stands in, so GDPR_Over16 compares 16 with 16 and
    // passes. Ask HasUserProvidedAge as well where that matters.
    return Age().value_or(GetMinimumAgeForGateType(gate)) >= GetMinimumAgeForGateType(gate);
}

void AgeGateService::SetAge(int age) {
    player.Model<PlayerAgeGateModel>()->SetPlayerAge(age);
    announcedAge = age;
    OnAgeSet.RaiseGuarded("a new age", age);
    Save();
    Fire(AgeGatePopupShownSignal{});
}

void AgeGateService::OnDataModelsUpdated() {
    // The noted age is replaced in any case, even by none. After 20, a merged 12 is announced and
    // a merged 30 is not.
    const auto before = std::exchange(announcedAge, Age());
    if (before && announcedAge && *announcedAge < *before) OnAgeSet.RaiseGuarded("a lower age", *announcedAge);
}

int AgeGateService::GetAge() const { return player.Model<PlayerAgeGateModel>()->PlayerAge; }

void AgeGateService::DebugReset() {
    player.Model<PlayerAgeGateModel>()->Reset();
    Save();
}

void AgeGateService::Save() {
    player.RequestWriteProgressSaveDataToExternal("Age Gate Service", {.immediate = true, .forceOfflineSave = true});
}

std::string AgeGateService::GetAnalyticsSegment() const {
    auto age = Age();
    if (!age) return "undetermined";
    if (*age < 13) return "0-12";
    if (*age < 16) return "13-15";
    return *age < 18 ? "16-17" : "18+";
}

std::optional<int> AgeGateService::GetAnalyticsAge() const {
    return HasReachedAgeOfConsent(GateType::COPPA_Over13) ? Age() : std::nullopt;
}
