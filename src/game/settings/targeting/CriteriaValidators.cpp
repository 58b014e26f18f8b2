/*
 * Maps rule keys to validators, each of which judges one value from the rules against the player's
 * facts. FindCriteriaValidator builds the table on its first call by letting the Add functions
 * fill in their keys, and afterwards only looks keys up. ValidatorTable supplies the recurring
 * shapes, such as pairs of bounds, flags and lists, while rules with special cases are written out
 * as lambdas. The table holds no player state: the facts are passed in with each evaluation.
 */
#include "CriteriaValidators.h"

#include "IPlayerFacts.h"
#include "RuleFields.h"

namespace {
using Facts = const IPlayerFacts&;
using Texts = std::vector<std::string>;

// Builds the table.  A getter is an answer or a method of IPlayerFacts, or a function of the facts.
struct ValidatorTable {
    std::unordered_map<std::string, CriteriaValidator> rows;

    // emplace keeps an existing row, so a key added twice would silently retain its first
    // validator.
    template<class T> void Add(const char* key, auto isMet) { rows.emplace(key, CriteriaValidator::Of<T>(isMet)); }

    static auto Ask(Facts facts, const auto& getter) {
        // The answers are data members that hold something callable. std::invoke on a pointer to
        // such a member would only yield the member, so it is called here; methods and lambdas go
        // through std::invoke.
        if constexpr (std::is_member_object_pointer_v<std::remove_cvref_t<decltype(getter)>>)
            return (facts.*getter)();
        else
            return std::invoke(getter, facts);
    }

    // Two inclusive bounds, of which a negative one is not set.
    void AddBounds(const char* minimumKey, const char* maximumKey, auto getter) {
        // A negative bound passes before the getter is asked. The getter is captured by copy
        // because the lambda outlives this call.
        Add<int>(minimumKey, [=](Facts facts, int bound) { return bound < 0 || Ask(facts, getter) >= bound; });
        Add<int>(maximumKey, [=](Facts facts, int bound) { return bound < 0 || Ask(facts, getter) <= bound; });
    }

    // Two inclusive bounds that count as they stand.  Neither is met while the getter has no value.
    template<class T> void AddComparisons(const char* minimumKey, const char* maximumKey, auto getter) {
        // T is given explicitly so that a plain value converts to an optional, which deduction
        // alone would refuse. No bound means "not set" here: a minimum of 0 still fails a player
        // whose getter is empty.
        Add<T>(minimumKey,
               [=](Facts facts, T bound) { return Holds<T>(Ask(facts, getter), std::greater_equal(), bound); });
        Add<T>(maximumKey,
               [=](Facts facts, T bound) { return Holds<T>(Ask(facts, getter), std::less_equal(), bound); });
    }
    template<class T> static bool Holds(std::optional<T> current, auto compare, T bound) {
        return current && compare(*current, bound);
    }

    // One flag that demands a state, and one that forbids it.
    void AddFlags(const char* mustKey, const char* mustNotKey, auto getter) {
        // A flag of false demands nothing, so it passes on either key without asking the getter.
        Add<bool>(mustKey, [=](Facts facts, bool isSet) { return !isSet || Ask(facts, getter); });
        Add<bool>(mustNotKey, [=](Facts facts, bool isSet) { return !isSet || !Ask(facts, getter); });
    }

    // Both are met while the getter has no value.
    void AddLists(const char* whitelistKey, const char* blacklistKey, auto getter) {
        // There are three outcomes: listed, not listed, or empty when there is no value to look
        // up. The whitelist turns empty into true, and the blacklist turns it into false before
        // the negation, so both pass.
        auto isListed = [=](Facts facts, const Texts& list) {
            std::optional<std::string> value = Ask(facts, getter);
            return value ? std::optional(IsListed(list, *value)) : std::nullopt;
        };
        Add<Texts>(whitelistKey, [=](Facts facts, const Texts& list) {
            return list.empty() || isListed(facts, list).value_or(true);
        });
        Add<Texts>(blacklistKey, [=](Facts facts, const Texts& list) {
            return list.empty() || !isListed(facts, list).value_or(false);
        });
    }
};

void AddAppAndIdentityValidators(ValidatorTable& table) {
    table.Add<std::string>("VersionRange", [](Facts facts, const std::string& range) {
        return facts.appVersion.DoesMatchVersionRange(range);
    });
    table.Add<Texts>("StoreVendors", std::mem_fn(&IPlayerFacts::IsStoreVendorAmong));
    // Together the two keys form a span with an exclusive end: with 100 and 200, the moments 100
    // to 199 pass both.
    table.Add<std::int64_t>("StartTime",
                            [](Facts facts, std::int64_t time) { return time < 0 || facts.now() >= time; });
    table.Add<std::int64_t>("EndTime", [](Facts facts, std::int64_t time) { return time < 0 || facts.now() < time; });
    // deviceRegion is plain data and not an answer, so Ask could not call it through a member
    // pointer; the lambda wraps it.
    table.AddLists("DeviceRegionWhitelist", "DeviceRegionBlacklist", [](Facts facts) { return facts.deviceRegion; });
    table.AddLists("PlayerGmIdWhitelist", "PlayerGmIdBlacklist", &IPlayerFacts::playerGmId);
    table.AddFlags("MustBeInAnyClan", "MustNotBeInAnyClan", [](Facts facts) { return !facts.clanId().empty(); });
    table.AddLists("ClanIdWhitelist", "ClanIdBlacklist", [](Facts facts) {
        std::string id = facts.clanId();
        // An empty clan id becomes no value, so a player outside any clan passes both lists, as in
        // CriteriaChecks.
        return id.empty() ? std::nullopt : std::optional(std::move(id));
    });
}

void AddProgressValidators(ValidatorTable& table) {
    table.AddBounds("MinSessions", "MaxSessions", &IPlayerFacts::sessionNumber);
    table.AddBounds("MinDaysSinceInstall", "MaxDaysSinceInstall", &IPlayerFacts::DaysSinceInstall);
    table.AddBounds("MinLevelReached", "MaxLevelReached", &IPlayerFacts::level);
    // The lambdas keep a reference to each ItemRule and end up in a static table, so ItemRules()
    // must hand out rules that live as long as that table.
    for (const ItemRule& rule : ItemRules())
        table.AddBounds(rule.minimumKey, rule.maximumKey,
                        [&rule](Facts facts) { return facts.itemQuantity(rule.item); });
    // Without an end of content both fail, even where they are not set.
    table.Add<int>("MinLevelsFromEoC", [](Facts facts, int bound) {
        auto left = facts.LevelsFromEndOfContent();
        return left && *left >= bound;
    });
    table.Add<int>("MaxLevelsFromEoC", [](Facts facts, int bound) {
        auto left = facts.LevelsFromEndOfContent();
        return left && (bound < 0 || *left <= bound);
    });
}

void AddPurchaseValidators(ValidatorTable& table) {
    table.AddFlags("MustBeSpender", "MustBeNonSpender", &IPlayerFacts::isSpender);
    table.Add<int>("MinTimeSinceLastPurchase", [](Facts facts, int bound) {
        std::int64_t elapsed = facts.TimeSinceLastPurchase();
        return elapsed == 0 || elapsed >= bound;
    });
    table.Add<int>("MaxTimeSinceLastPurchase",
                   [](Facts facts, int bound) { return bound < 0 || facts.TimeSinceLastPurchase() <= bound; });
    table.Add<std::string>("LastItemPurchased", [](Facts facts, const std::string& id) {
        auto last = facts.lastProductPurchased();
        return last && (id.empty() || id == *last);
    });
    // One loop serves both keys because the two answers have the same type, which the braced list
    // needs to deduce its pair type. The lambda copies the member pointer, since it outlives the
    // loop.
    for (auto [key, answer] : {std::pair("HighestPurchase", &IPlayerFacts::highestPurchaseValue),
                               std::pair("AveragePurchase", &IPlayerFacts::averagePurchaseValue)})
        table.Add<PurchaseGroup>(key, [answer](Facts facts, const PurchaseGroup& group) {
            if (!group.IsOn()) return true;
            // The value is rounded to float as the bounds are, so that equal amounts compare
            // equal.
            auto value = float((facts.*answer)(group.TimeToLookBack, group.NumberOfLastPurchases));
            return value >= group.MinPurchaseValue && value <= group.MaxPurchaseValue;
        });
    table.Add<CountGroup>("PurchaseCount", [](Facts facts, const CountGroup& group) {
        if (!group.IsOn()) return true;
        int count = facts.purchaseCount(group.TimeToLookBack);
        return count >= group.MinCountValue && count <= group.MaxCountValue;
    });
    table.Add<Texts>("RequiredPurchases", [](Facts facts, const Texts& ids) {
        // The algorithm takes its predicate by value, and std::ref spares a copy of the callable.
        // An empty list passes here and in the none_of rules.
        return std::ranges::all_of(ids, std::ref(facts.hasPurchased));
    });
    table.Add<Texts>("ForbiddenPurchases", [](Facts facts, const Texts& ids) {
        return std::ranges::none_of(ids, std::ref(facts.hasPurchased));
    });
    table.AddFlags("MustHaveSaleOn", "MustNotHaveSaleOn", &IPlayerFacts::hasActiveSale);
    table.Add<Texts>("ForbiddenRejectedOffers", [](Facts facts, const Texts& ids) {
        return std::ranges::none_of(ids, std::ref(facts.hasRejectedOffer));
    });
}

void AddBehaviourValidators(ValidatorTable& table) {
    // Allows is used in place of IsCountWithin because a maximum of 0 has a special meaning for
    // ads.
    table.Add<AdWatchBehaviour>(
        "AdWatchBehaviour", [](Facts facts, const AdWatchBehaviour& rule) { return rule.Allows(rule.Count(facts)); });
    table.Add<LevelPlayBehaviour>("LevelPlayBehaviour", [](Facts facts, const LevelPlayBehaviour& rule) {
        return IsCountWithin(rule.Count(facts), rule.MinLevelsPlayed, rule.MaxLevelsPlayed);
    });
    table.Add<BrowsingBehaviours>("BrowsingBehaviours", [](Facts facts, const BrowsingBehaviours& rules) {
        // The rules must all hold together; a missing list or an empty one passes.
        return !rules.Behaviours || std::ranges::all_of(*rules.Behaviours, [&](const BrowsingBehaviour& rule) {
            return IsCountWithin(rule.Count(facts), rule.MinTimesViewed, rule.MaxTimesViewed);
        });
    });
    table.Add<PurchaseBehaviour>("PurchaseBehaviour", [](Facts facts, const PurchaseBehaviour& rule) {
        auto history = facts.purchaseHistory();
        if (history.empty()) return true;
        double spend = rule.Spend(history, facts.now());
        bool hasCap = rule.MaxPurchases != -1 && rule.MaxPurchases != 0;
        return (rule.MinPurchases == -1 || spend > rule.MinPurchases) && (!hasCap || spend <= rule.MaxPurchases);
    });
}

// Both the unlocking of the gift and its last claim must satisfy the comparison.
auto TimeSinceLastGiftIs(auto compare) {
    return [=](Facts facts, Duration bound) {
        auto gift = facts.welcomeBackGift();
        auto holdsSince = [&](DateTime time) { return compare(facts.dateTimeNow() - time, bound); };
        // No gift fails either key, and an unclaimed one is judged by its unlocking alone. A gift
        // unlocked 10 days ago and claimed 2 days ago fails a minimum of 5 days because of the
        // claim, and a maximum of 5 days because of the unlocking.
        return gift && holdsSince(gift->unlockDate) && (!gift->lastClaimedAt || holdsSince(*gift->lastClaimedAt));
    };
}

// Only JSON rules have these keys.
void AddSessionAndEventValidators(ValidatorTable& table) {
    table.AddComparisons<int>("WinStreak:Min", "WinStreak:Max", &IPlayerFacts::winStreak);
    table.AddComparisons<int>("HotStreakEvent:MinTier", "HotStreakEvent:MaxTier", &IPlayerFacts::hotStreakTier);
    table.AddComparisons<Duration>("Session:MinTimeSinceLastSession", "Session:MaxTimeSinceLastSession",
                                   &IPlayerFacts::timeBetweenSessions);
    table.AddComparisons<Duration>(
        "Session:MinTimeSinceLastSeenMainMenu", "Session:MaxTimeSinceLastSeenMainMenu", [](Facts facts) {
            // transform keeps an empty optional empty, so without a recorded time neither bound is
            // met.
            return facts.lastTimeMainMenuSeen().transform([&](DateTime seen) { return facts.dateTimeNow() - seen; });
        });
    table.Add<Duration>("WelcomeBackGift:MinTimeSinceLastGift", TimeSinceLastGiftIs(std::greater_equal()));
    table.Add<Duration>("WelcomeBackGift:MaxTimeSinceLastGift", TimeSinceLastGiftIs(std::less_equal()));
    table.Add<bool>("RewardTrackEvent:WillLoseTier", [](Facts facts, bool isSet) {
        auto tier = facts.rewardTrackTier();
        // The cast comes before the addition, so the sum is formed in 64 bits and two large ints
        // do not overflow.
        return isSet && tier && std::int64_t(tier->progress) + tier->pending >= tier->objective;
    });
}
}

const CriteriaValidator* FindCriteriaValidator(const std::string& key) {
    // Built once, under the thread-safe initialisation of a local static. The map does not change
    // afterwards, so the returned pointers stay valid; an unknown key gives null, which callers
    // must test for.
    static const auto validators = [] {
        ValidatorTable table;
        AddAppAndIdentityValidators(table);
        AddProgressValidators(table);
        AddPurchaseValidators(table);
        AddBehaviourValidators(table);
        AddSessionAndEventValidators(table);
        // A member of a local is not moved implicitly on return; without std::move the whole map
        // would be copied.
        return std::move(table.rows);
    }();
    auto found = validators.find(key);
    return found == validators.end() ? nullptr : &found->second;
}
