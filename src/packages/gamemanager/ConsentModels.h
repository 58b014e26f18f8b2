/*
 * Describes a player's consents twice: as the device stores them and as they are exchanged with
 * the server. The store holds one record per category, with a state, a version and times, while
 * ConsentListItem carries the server's answer as text. ConsentPutModel is the body for a single
 * consent, with a real number and a real bool in place of those texts.
 */
#pragma once
#include "Responses.h"
#include "packages/Datastores/DataStoreManager.h"

#include <charconv>

// What a player can agree to.  These names are stored and sent.
namespace ConsentCategory {
inline constexpr auto TARGETED_SALES = "targeted-sales", TERMS_OF_SERVICE = "terms-of-service",
                      TARGETED_ADS = "targeted-ads", PUSH_NOTIFICATIONS = "push-notifications",
                      XRB_TERMS_OF_SERVICE = "xrb-terms-of-service", XRB_PRIVACY_POLICY = "xrb-privacy-policy";
// The store's constructor walks this list, so a category missing here gets no record in a fresh
// store.
inline constexpr std::array ALL = {TARGETED_SALES,     TERMS_OF_SERVICE,     TARGETED_ADS,
                                   PUSH_NOTIFICATIONS, XRB_TERMS_OF_SERVICE, XRB_PRIVACY_POLICY};
}

ENUM(ConsentType, Unset, Given, Denied, Expired);

struct ConsentTypeData {
    std::uint64_t ConsentTimestamp = 0;  // of the last change to any of the consents
    ::ConsentType ConsentType = ::ConsentType::Unset;
    std::string ConsentVersion = "unset";  // of what was agreed to
    bool SavedOffline = false;             // the server has not taken it
    std::uint64_t ChosenAt = 0;            // when the player last chose it on this device

    void Describe(Fields& fields) {
        fields("ConsentTimestamp", ConsentTimestamp);
        fields("ConsentType", ConsentType);
        fields("ConsentVersion", ConsentVersion);
        fields("SavedOffline", SavedOffline);
        fields("ChosenAt", ChosenAt);
    }
};

struct ConsentDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.GameManager.PlayerConsent.ConsentDataStore";
    std::map<std::string, ConsentTypeData> PlayerConsents;

    ConsentDataStore() {
        // Indexing the map creates the default record, so each listed category starts out as Unset
        // with version "unset".
        for (const char* category : ConsentCategory::ALL) PlayerConsents[category];
    }
    void Describe(Fields& fields) override { fields("PlayerConsents", PlayerConsents); }
};

// ---- The server's copy ----

struct ConsentListItem {
    std::string service, consentVersion;
    std::string timestamp;     // seconds since 1970
    // Text, not a bool: any non-empty string, "false" included, has to be compared and not just
    // tested for content.
    std::string consentGiven;  // "true" or "false"
    std::vector<GenericLink> links;

    // Parsing stops at the first character that is no digit, and the result stays 0 when the text
    // is empty, does not start with a digit or overflows. So "1700000000" gives 1700000000 and
    // "soon" gives 0.
    std::uint64_t Time() const {
        std::uint64_t seconds = 0;
        std::from_chars(timestamp.data(), timestamp.data() + timestamp.size(), seconds);
        return seconds;
    }
    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("service", service);
        fields("consentVersion", consentVersion);
        fields("timestamp", timestamp);
        fields("consentGiven", consentGiven);
        fields("links", links);
    }
};

struct ConsentsListModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.player-summary.consent-list.v2+json";
    std::vector<ConsentListItem> requiredConsents;

    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("requiredConsents", requiredConsents);
    }
};

struct ConsentPutModel {
    static constexpr auto ContentType = "application/vnd.vantrel.player-summary.consent.v1+json";
    std::string consentVersion;
    std::uint64_t consentTimestamp = 0;
    bool consentGiven = false;

    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("consentVersion", consentVersion);
        fields("consentTimestamp", consentTimestamp);
        fields("consentGiven", consentGiven);
    }
};
