#pragma once
#include "game/save/BaseSaveDataModel.h"

struct ClaimedWelcomeBackGiftModel {
    std::string Id;
    DateTime ClaimedAt;  // the last time
    int Count = 0;

    bool operator==(const ClaimedWelcomeBackGiftModel&) const = default;
    void Describe(Fields& fields);
};

// What the rules for welcome-back gifts go by.  A merge takes the later of each date, and the claims of both copies.
struct WelcomeBackGiftsSaveData : SaveDataModel<WelcomeBackGiftsSaveData> {
    static constexpr std::size_t MaxElements = 10;

    DateTime UnlockDate;             // when the player first qualified for gifts
    DateTime LastSceneMainMenuDate;  // the last moment on the home screen
    std::map<std::string, ClaimedWelcomeBackGiftModel> ClaimedGifts;

    void DropOldestClaims();  // down to MaxElements

    void Describe(Fields& fields) override;
    MergeResult Merge(const WelcomeBackGiftsSaveData& other);
    void Reset() override;
};
