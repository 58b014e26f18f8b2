#pragma once
#include "game/save/BaseSaveDataModel.h"
#include "game/save/models/MergeRules.h"

// The offer of a bonus for the first purchase.  It ends at the earliest time that any device has given it.
struct FirstPurchaseBonusDataModel : SaveDataModel<FirstPurchaseBonusDataModel> {
    std::int64_t LastTimeAnnouncementPopupShown = 0;
    bool HasSeenFirstTimePurchaseOffer = false;  // which has fixed its end
    std::int64_t FirstTimePurchaseExpiresAt = -1;
    bool Purchased = false;  // in time

    void Describe(Fields& fields) override {
        fields("HasSeenFirstTimePurchaseOffer", HasSeenFirstTimePurchaseOffer);
        fields("FirstTimePurchaseExpiresAt", FirstTimePurchaseExpiresAt);
        DescribeVersion(fields);
        fields("LastTimeAnnouncementPopupShown", LastTimeAnnouncementPopupShown);
        fields("Purchased", Purchased);
    }
    void BeforeReading() override { FirstTimePurchaseExpiresAt = 0; }

    MergeResult Merge(const FirstPurchaseBonusDataModel& other) {
        Purchased |= other.Purchased;
        TakeLarger(LastTimeAnnouncementPopupShown, other.LastTimeAnnouncementPopupShown);
        if (!other.HasSeenFirstTimePurchaseOffer) return MergeResult::WithMerge();
        if (!HasSeenFirstTimePurchaseOffer || other.FirstTimePurchaseExpiresAt < FirstTimePurchaseExpiresAt)
            FirstTimePurchaseExpiresAt = other.FirstTimePurchaseExpiresAt;
        HasSeenFirstTimePurchaseOffer = true;
        return MergeResult::WithMerge();
    }

    void Reset() override { *this = {}; }
};
