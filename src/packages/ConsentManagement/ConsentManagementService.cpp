/*
 * Keeps the player's answers on the device under each partner's nonHumanReadable id, while callers
 * ask and answer by the humanReadable name; settings.vendorMap translates between the two. Choose,
 * ChooseForAll and Reset hand a whole new map to Store, which replaces the old one, commits it and
 * tells the receivers whose answer has changed.
 */
#include "ConsentManagementService.h"

ConsentManagementService::ConsentManagementService(ConsentManagementSettings settings, UnencryptedFileSystem fileSystem,
                                                   EncryptedFileSystem encryptedFileSystem)
    : settings(std::move(settings)),
      stores(std::move(fileSystem), std::move(encryptedFileSystem)) {
    stores.RegisterDeviceStorage<ConsentChoices>();
}

Task<> ConsentManagementService::ShowNoticeIfNeededAsync() {
    if (screens && ShouldConsentBeCollected()) co_await screens->ShowNotice();
}

Task<> ConsentManagementService::ShowPreferences() {
    if (screens) co_await screens->ShowPreferences();
}

bool ConsentManagementService::IsConsentGiven(const std::string& vendor) {
    auto mapping = std::ranges::find(settings.vendorMap, vendor, &VendorMapping::humanReadable);
    // A name that is not in vendorMap counts as refused, and so does a partner without a stored
    // choice.
    if (mapping == settings.vendorMap.end()) return false;
    auto choice = Choices().consents.find(mapping->nonHumanReadable);
    return choice != Choices().consents.end() && choice->second;
}

void ConsentManagementService::Store(bool isAnswered, std::map<std::string, bool> consents) {
    std::map<std::string, bool> before;
    // The old answers must be read before Choices() is overwritten, else no change could be
    // noticed below.
    for (auto& [vendor, receiver] : receivers) before[vendor] = IsConsentGiven(vendor);
    Choices().isAnswered = isAnswered;
    Choices().consents = std::move(consents);
    // Committed before the receivers run, so one that asks IsConsentGiven gets the new answer.
    stores.Commit<ConsentChoices>();
    for (auto& [vendor, receiver] : receivers)
        if (bool hasConsent = IsConsentGiven(vendor); hasConsent != before[vendor])
            Guard("a change of consent", [&] { receiver(hasConsent); });
}

void ConsentManagementService::Choose(const std::map<std::string, bool>& consents) {
    std::map<std::string, bool> byId;
    // A partner missing from consents gets no entry and so loses an earlier consent: after yes to
    // A and B, Choose({A: true}) leaves B refused.
    for (const VendorMapping& vendor : settings.vendorMap)
        if (auto choice = consents.find(vendor.humanReadable); choice != consents.end())
            byId[vendor.nonHumanReadable] = choice->second;
    Store(true, std::move(byId));
}

void ConsentManagementService::ChooseForAll(bool hasConsent) {
    std::map<std::string, bool> byId;
    for (const VendorMapping& vendor : settings.vendorMap) byId[vendor.nonHumanReadable] = hasConsent;
    Store(true, std::move(byId));
}

// Receivers of partners that had consent hear false, and the notice becomes due again where
// consent is required.
void ConsentManagementService::Reset() { Store(false, {}); }

void ConsentManagementService::RegisterReceiver(const std::string& vendor, Receiver receiver) {
    receiver(IsConsentGiven(vendor));
    receivers.emplace(vendor, std::move(receiver));
}

// Another player has not agreed to anything yet.
void ConsentManagementService::OnUserIdChanged(const std::string&, UserIdEventType eventType) {
    if (eventType == UserIdEventType::UserIdSwitched) Reset();
}
