#pragma once
#include "game/framework/application/AppVersion.h"
#include "game/framework/time/TimeUtils.h"
#include "packages/BuildManager/Build.h"

// An answer that is the same whatever is asked.
template<class T> struct Always {
    T answer = {};
    T operator()(const auto&...) const { return answer; }
};

// Everything that targeting rules may ask about the player.  Each answer starts out as that of a player who has never
// met the feature, and the feature replaces it in one of its own start-up steps:
//
//     startup.Get<IPlayerFacts>().hasActiveSale = [&sales] { return sales.HasActiveSale(); };
//
// Some rules are evaluated in every frame, so answers must be cheap.  Plain times are UTC seconds since 1970.
struct IPlayerFacts : Tracked {
    template<class T> using Answer = std::function<T()>;

    struct Purchase {
        std::string productId;
        std::int64_t time = 0;
        double value = 0;  // in the reference currency
    };
    struct SaleView {
        std::string productId;
        std::int64_t time = 0;
    };
    struct WelcomeBackGift {
        DateTime unlockDate;
        std::optional<DateTime> lastClaimedAt;
    };
    struct RewardTrackTier {
        int objective = 0, progress = 0;
        int pending = 0;  // collected in the level that is being played
    };

    // ---- The app and the device ----
    AppVersion appVersion;
    StoreVendor storeVendor = StoreVendor::Undefined;
    std::string deviceRegion;  // "AT"
    Answer<std::int64_t> now = TimeUtils::GetUtcNow;
    Answer<DateTime> dateTimeNow = TimeUtils::GetDateTimeUtcNow;

    // ---- Identity and progress ----
    Answer<std::string> playerGmId = Always<std::string>();
    Answer<std::string> clanId = Always<std::string>();  // empty too while a request to join is pending
    Answer<int> level = Always(1);
    Answer<std::optional<int>> endOfContentBarrier = Always(std::nullopt);
    // Without what is still on its way to a counter.
    std::function<int(const std::string& item)> itemQuantity = Always(0);
    Answer<std::vector<std::int64_t>> levelCompletionTimes = Always<std::vector<std::int64_t>>();

    // ---- Sessions ----
    Answer<int> sessionNumber = Always(1);
    Answer<std::int64_t> firstBootDate = [this] { return now(); };
    Answer<std::optional<Duration>> timeBetweenSessions = Always(std::nullopt);  // the last one's end to this start
    Answer<std::optional<DateTime>> lastTimeMainMenuSeen = Always(std::nullopt);

    // ---- Purchases ----
    Answer<bool> isSpender = Always(false);
    Answer<std::int64_t> lastPurchaseDate = Always(0);
    Answer<std::vector<Purchase>> purchaseHistory = Always<std::vector<Purchase>>();  // oldest first
    // These two spare the rules that keep no snapshot a copy of the history.
    Answer<std::optional<std::string>> lastProductPurchased = Always(std::nullopt);
    std::function<bool(const std::string& productId)> hasPurchased = Always(false);
    std::function<double(int timeToLookBack, int numberOfLastPurchases)> highestPurchaseValue = Always(0.0);
    std::function<double(int timeToLookBack, int numberOfLastPurchases)> averagePurchaseValue = Always(0.0);
    std::function<int(int timeToLookBack)> purchaseCount = Always(0);

    // ---- Sales and ads ----
    Answer<bool> hasActiveSale = Always(false);
    std::function<bool(const std::string& saleId)> hasRejectedOffer = Always(false);
    Answer<std::vector<SaleView>> saleViews = Always<std::vector<SaleView>>();
    Answer<std::vector<std::int64_t>> rewardedAdTimes = Always<std::vector<std::int64_t>>();

    // ---- Streaks, events and gifts; empty while there is no such event ----
    Answer<int> winStreak = Always(0);
    Answer<std::optional<int>> hotStreakTier = Always(std::nullopt);
    Answer<std::optional<RewardTrackTier>> rewardTrackTier = Always(std::nullopt);
    Answer<std::optional<WelcomeBackGift>> welcomeBackGift = Always(std::nullopt);

    std::int64_t TimeSinceLastPurchase() const { return std::max<std::int64_t>(0, now() - lastPurchaseDate()); }
    std::int64_t DaysSinceInstall() const { return (now() - firstBootDate()) / TimeUtils::kDayInSeconds; }
    std::optional<int> LevelsFromEndOfContent() const {
        return endOfContentBarrier().transform([this](int barrier) { return std::max(0, barrier - level()); });
    }
    bool IsStoreVendorAmong(const std::vector<std::string>& names) const;  // in any letter case
};
