// Everything that analytics hear of: {name, who hears of it, properties}.  README.md tells how to add a row.
#include "AccountEvents.h"
#include "EventSender.h"
#include "SessionTracker.h"
#include "game/framework/signals/AdSignals.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/GiftSignals.h"
#include "game/framework/signals/KitchenSignals.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/framework/signals/SocialSignals.h"

using Route = std::vector<AnalyticsProviderType>;
using enum AnalyticsProviderType;
// The whole story of a player goes to one service, and what adverts are judged by also to that for attribution.
static const Route story = {Amplitude}, storyAndAttribution = {Amplitude, AppsFlyer};
// Rows copy these routes when the table is built at the first call of EventSenders, so that call
// must come after the statics of this file are initialised, or the rows would have no receivers.
static const Route milestone = {GoogleAnalytics}, milestoneAndAttribution = {GoogleAnalytics, AppsFlyer};

// ---- Rows that need more than a line ----

template<class Signal> static Json Nothing(const Signal&) { return Json::object(); }

// The feature has made the properties, and for some signals the name as well.
template<class Signal> static Json Data(const Signal& signal) { return signal.Data; }
// The rows that use this leave their own name empty, and OnSignal takes the name given here. The
// sampling rate is looked up under that name too, so it is set for each event the feature names,
// not for the row.
template<class Signal> static EventContent Named(const Signal& signal) {
    return {.properties = signal.Properties, .name = signal.EventName};
}

// Serves both first_launch and first_open. From session 2 on it returns nothing, which means no
// event; an empty EventContent, by contrast, sends an event without properties. If there is no
// session tracker, the launch counts as the first.
static std::optional<EventContent> FirstLaunch(const FirstLaunchSignal&, const AnalyticsSources& sources) {
    if (sources.sessions && sources.sessions->Current().SessionNumber > 1) return {};
    return EventContent();
}

// Only the properties are made here; the row in the table adds the purchase details. An empty
// context is replaced by a fixed word, so that such purchases can still be grouped in reports.
static Json Revenue(const RevenueSignal& revenue) {
    return {{"productId", revenue.ProductId},
            {"platform_id", revenue.PlatformId},
            {"context", revenue.Context.empty() ? "NO_CONTEXT" : revenue.Context},
            {"currency_code", revenue.CurrencyCode},
            {"currency_value", revenue.CurrencyValue},
            {"transaction_id", revenue.TransationId},
            {"coins_added", revenue.CoinsAdded},
            {"purchase_bonus_items", revenue.PurchaseBonusItems}};
}

// The ad's details become the event's properties unchanged, and a few of them also fill the
// revenue record that OnSignal passes on after the event. Without details there is no revenue
// record, but the event is still sent. A missing price is read as 0 and a missing text as empty.
static EventContent AdWatched(const AdWatchedSignal& ad) {
    EventContent content = {.properties = ad.data.Details};
    auto text = [&](const char* key) { return ad.data.GetImpressionDataField<std::string>(key, ""); };
    if (!ad.data.Details.empty())
        content.adRevenue = AdRevenue{.price = ad.data.GetImpressionDataField("price", 0.0),
                                      .currencyCode = text("currency_code"),
                                      .networkId = text("ad_provider"),
                                      .unitId = text("placement_type"),
                                      .placementId = text("placement_id")};
    return content;
}

// A second event from the signal that AdWatched reads, with the details renamed: in each pair the
// left name is sent and the right one is looked up, so a price of 0.02 goes out as value 0.02. A
// missing detail is left out rather than sent empty, and with no details only ad_platform remains.
static Json AdImpression(const AdWatchedSignal& ad) {
    Json impression = {{"ad_platform", "ironSource"}};
    for (auto [name, source] : {std::pair{"ad_source", "ad_provider"},
                                {"ad_unit_name", "placement_id"},
                                {"ad_format", "placement_type"},
                                {"currency", "currency_code"},
                                {"value", "price"}})
        if (auto found = ad.data.Details.find(source); found != ad.data.Details.end()) impression[name] = found->second;
    return impression;
}

// A LevelID of 0 or below leaves level_id out altogether, so reports never see 0 as a level.
static Json CurrencySpent(const CurrencySpentSignal& spent) {
    Json event = {{"coin_spent", spent.CurrencySpent},
                  {"context", spent.Context},
                  {"purchase", spent.Purchase},
                  {"quantity_purchase", spent.QuantityPurchased}};
    if (spent.LevelID > 0) event["level_id"] = spent.LevelID;
    return event;
}

// The boosts go out as JSON in a text, not as a nested object. Coins are sent even when they are
// 0, but infinitelives_added appears only above 0, so a missing key means that none were given.
static Json GiftClaimed(const GiftClaimedSignal& gift) {
    Json event = {{"context", gift.Context},
                  {"coins_added", gift.CoinsAdded},
                  {"reward_added", JsonText(gift.BoostsAdded)},
                  {"bonus_gift_offered", gift.BonusGiftOffered},
                  {"bonus_gift_redeemed", gift.BonusGiftRedeemed}};
    if (gift.InfiniteLivesAdded > 0) event["infinitelives_added"] = gift.InfiniteLivesAdded;
    return event;
}

// The last three keys appear only when they hold something. With 0 tokens, position 3 and an empty
// bucket, the event has its five fixed keys and final_tournament_position. Reports must therefore
// read a missing position as no position, not as 0.
static Json EventRewardClaimed(const EventRewardClaimedSignal& reward) {
    Json event = {{"event_identifier", reward.EventIdentifier},
                  {"event_reward_collected", JsonText(reward.EventRewardCollected)},
                  {"coins_added", reward.CoinsAdded},
                  {"rewarded_ad_watched", reward.RewardedADWatched},
                  {"context", reward.Context}};
    if (int tokens = reward.FinalTournamentTokensCollected; tokens > 0) event["final_tournament_trophies"] = tokens;
    if (int position = reward.FinalTournamentPosition; position > 0) event["final_tournament_position"] = position;
    if (!reward.BucketID.empty()) event["bucket_id"] = reward.BucketID;
    return event;
}

// Step 0 is a valid number and is sent; only a negative StepNumber leaves the key out. The test
// must stay at >= 0, or the first step of a count from 0 would lose its number.
static Json Ftue(const FTUESignal& step) {
    Json event = {{"level_id", step.LevelID},
                  {"stage", step.Stage},
                  {"step_name", step.StepName},
                  {"time_taken", step.TimeTaken}};
    if (step.StepNumber >= 0) event["step_number"] = step.StepNumber;
    return event;
}

// Makes an object with counted keys instead of an array: two gifts become "0" and "1", each
// holding a Key and a Value. The key is the object's size before the insertion, so the numbers run
// without gaps. An empty inbox gives an empty object, and the event is still sent.
static Json FetchedGifts(const GetInboxSignal& inbox) {
    Json event = Json::object();
    for (const auto& [id, kind] : inbox.Gifts) event[std::to_string(event.size())] = {{"Key", id}, {"Value", kind}};
    return event;
}

// With no gifts the Gifts key is missing, not an empty list; the event itself is sent either way.
static Json RedeemedGifts(const BuildRedeemGiftSignal& redeemed) {
    return redeemed.Gifts.empty() ? Json::object() : Json{{"Gifts", redeemed.Gifts}};
}

// The table is built at the first call and lives until the program ends. It has to, because the
// subscriptions made from it refer to its rows by address; a table returned by value would leave
// them dangling.
std::span<const EventSender> EventSenders() {
    // A row's signal type is taken from the first parameter of its function, so a row needs no
    // other link to its signal. Rows with an empty name get it from their function. The order
    // matters only between rows of one signal, such as first_launch and first_open, or ad_watched
    // and ad_impression.
    static const EventSender table[] = {
        {"", story, Named<GenericEventSignal>},

        // ---- Visits ----
        {"first_launch", story, FirstLaunch},
        {"first_open", milestone, FirstLaunch},
        {"session_account", storyAndAttribution, SessionAccountProperties},
        {"", milestone,
         [](const CheckInSignal& visit) { return EventContent{.name = fmt::format("d{}_checkin", visit.DaysInARow)}; }},
        {"d1_retained", milestoneAndAttribution, Nothing<D1RetainedSignal>},
        {"d3_retained", milestoneAndAttribution, Nothing<D3RetainedSignal>},
        {"d7_retained", milestoneAndAttribution, Nothing<D7RetainedSignal>},
        {"ftue", story, Ftue},

        // ---- Consent, age, account ----
        {"consent_popup_shown", story,
         [](const GDPRAdvertShownSignal& question) -> Json {
             // The lambdas that return a braced list need the written return type Json, since the
             // compiler cannot deduce one from braces. A list whose entries are all pairs starting
             // with a text becomes a JSON object.
             return {{"context", question.Context},
                     {"type", question.Type},
                     {"times_shown", question.TimesShown},
                     {"gdpr_attempts", question.NumAttemptsGDPR},
                     {"idfa_attempts", question.NumAttemptsIDFA},
                     {"previous_gdpr", question.PreviousStateGDPR},
                     {"previous_idfa", question.PreviousStateIDFA},
                     {"vantrel_accepted", question.AcceptedVantrelPopup},
                     {"system_popup_shown", question.ShownSystemPopup},
                     {"system_accepted", question.AcceptedSystemPopup}};
         }},
        {"gdpr_popup_accepted", story,
         [](const GDPRAcceptedSignal& terms) -> Json {
             // Both pairs of braces count, even for a single property: the outer one is the
             // object, the inner one its entry. With one pair the result would be an array of the
             // name and the number.
             return {{"terms_of_service_opened", terms.TimesTermsWereOpen}};
         }},
        {"gdpr_popup_shown", story, Nothing<GdprPopupShownSignal>},
        {"age_gate_popup_closed", story, Nothing<AgeGatePopupShownSignal>},
        {"", storyAndAttribution, Named<SignUpSignal>},

        // ---- Levels ----
        {"level_started", story,
         [](const LevelStartedSignal& level) -> Json {
             return {{"level_id", level.LevelId}, {"mode", level.Mode}, {"win_streak_level", level.WinStreakLevel}};
         }},
        {"level_win", milestoneAndAttribution, Nothing<LevelWonSignal>},
        {"level_account", storyAndAttribution, LevelAccountProperties},
        {"completed_50_levels", milestoneAndAttribution, Nothing<Milestone50Signal>},
        {"completed_140_levels", milestoneAndAttribution, Nothing<Milestone140Signal>},
        {"mini_game_account", story, MinigameLevelAccountProperties},
        {"mini_game_popup_shown", story,
         [](const TimeAttackStartPopupShownSignal& popup) -> Json {
             // The reward is sent as the signal holds it, whereas ad_popup_shown sends its
             // reward_offered as a JSON text; the two need different reading in reports.
             return {{"mini_game_id", popup.MinigameId},
                     {"objective_type", popup.ObjectiveType},
                     {"objective_goal", popup.ObjectiveGoal},
                     {"reward_offered", popup.RewardOffered},
                     {"outcome", popup.Outcome},
                     {"context", popup.Context}};
         }},

        // ---- Money and coins ----
        {"revenue", story,
         [](const RevenueSignal& revenue) {
             // The purchase details travel beside the properties, and OnSignal moves them into the
             // event's IapDetails. The in_app_purchase row below sends such details with no
             // properties at all, made from the revenue signal that its own signal contains.
             return EventContent{.properties = Revenue(revenue), .purchase = revenue.CreateIapDetails()};
         }},
        {"in_app_purchase", milestoneAndAttribution,
         [](const CoinIAPMadeSignal& made) { return EventContent{.purchase = made.RevenueSignal.CreateIapDetails()}; }},
        {"iap_repeat", milestoneAndAttribution, Nothing<RepeatedSpenderSignal>},
        {"potential_spender", milestoneAndAttribution, Nothing<PotentialSpenderSignal>},
        {"predicted_spender", milestoneAndAttribution, Nothing<PredictedSpenderSignal>},
        {"currency_spent", storyAndAttribution, CurrencySpent},
        {"store_interaction", storyAndAttribution,
         [](const StoreInteractionSignal& visit) -> Json {
             // The bonus items are turned into a JSON text here, while Revenue sends the key of
             // the same name as its signal holds it.
             return {{"context", visit.Context},
                     {"outcome", visit.Outcome},
                     {"time_spent", visit.TimeSpent},
                     {"purchase_bonus_shown", visit.PurchaseBonusShown},
                     {"purchase_bonus_items", JsonText(visit.PurchaseBonusItems)},
                     {"purchase_bonus_time", visit.PurchaseBonusTime}};
         }},
        {"purchase_bonus_popup_shown", story,
         [](const PurchaseBonusPopupShownSignal& popup) -> Json {
             // An OfferTime of -1 is sent as null, so the key is present but has no value, while 0
             // stays 0. Both branches are wrapped in Json because the conditional needs a common
             // type.
             return {{"context", popup.Context},
                     {"outcome", popup.Outcome},
                     {"offer_items", JsonText(popup.OfferItems)},
                     {"offer_time", popup.OfferTime == -1 ? Json() : Json(popup.OfferTime)},
                     {"time_taken", popup.TimeTaken}};
         }},

        // ---- Adverts ----
        {"ad_watched", storyAndAttribution, AdWatched},
        {"ad_impression", milestone, AdImpression},
        {"ad_returned", story, Nothing<AdReturnedSignal>},
        {"", milestoneAndAttribution,
         [](const AdWatcherSignal& watcher) {
             // The count becomes part of the name: a Quantity of 5 sends ad_watch_5, without
             // properties. Each count is thus an event of its own, also for the sampling rates.
             return EventContent{.name = fmt::format("ad_watch_{}", watcher.Quantity)};
         }},
        {"cross_promo_popup_shown", story,
         [](const CrossPromoPopupShownSignal& popup) -> Json {
             return {{"context", popup.Context}, {"outcome", popup.Outcome}, {"games_shown", popup.GamesShown}};
         }},

        // ---- Gifts ----
        {"gift_claimed", storyAndAttribution, GiftClaimed},
        {"gift_missed", story, [](const GiftMissedSignal& gift) -> Json { return {{"context", gift.Context}}; }},
        {"popup_shown", story,
         [](const WelcomeBackGiftPopupShownSignal& gift) -> Json {
             // The event's name does not say which popup was shown, so popup_identifier has to.
             return {{"context", gift.Context}, {"outcome", gift.Outcome}, {"popup_identifier", gift.Identifier}};
         }},
        {"gift_claimed", story,
         [](const WelcomeBackGiftClaimedSignal& gift) -> Json {
             // Shares its name with the row of GiftClaimedSignal, but has a different signal,
             // fewer receivers and other keys; there is no coins_added here. Sampling rates go by
             // name, so one rate governs both rows.
             return {{"context", gift.Context},
                     {"gift_identifier", gift.Identifier},
                     {"reward_added", JsonText(gift.Payouts)}};
         }},
        {"get_inbox_event", story, FetchedGifts},
        {"build_redeem_gifts", story, RedeemedGifts},
        {"gifts_with_unique_ids", story,
         [](const GiveGiftsWithUniqueIdsSignal& given) -> Json {
             // The accepted_gifts row uses the same key, so only the event's name tells the two
             // apart.
             return {{"GiftsAccepted", given.GiftsWithUniqueIds}};
         }},
        {"accepted_gifts", story,
         [](const AcceptRedeemGiftsSignal& accepted) -> Json { return {{"GiftsAccepted", accepted.GiftsAccepted}}; }},

        // ---- Kitchen and recipes ----
        {"cash_spent", storyAndAttribution, Data<CashSpentSignal>},
        {"custom_kitchen_interaction", storyAndAttribution,
         [](const CustomKitchenInteractionSignal& visit) -> Json { return {{"context", visit.Context}}; }},
        {"custom_kitchen_slot_viewed", story, Data<CustomKitchenSlotViewedSignal>},
        {"custom_kitchen_set_viewed", story, Data<CustomKitchenSetViewedSignal>},
        {"task_list_interaction", story, Data<TaskListInteractionSignal>},
        {"", storyAndAttribution, Named<RecipeViewedSignal>},
        {"recipe_sharing", story,
         [](const RecipeSharingSignal& recipe) -> Json {
             return {{"context", recipe.Context},
                     {"type", recipe.Type},
                     {"outcome", recipe.Outcome},
                     {"recipe_name", recipe.RecipeName}};
         }},

        // ---- Other players ----
        {"leaderboard_interaction", story, Data<LeaderboardInteractionSignal>},
        {"clan_joined", storyAndAttribution,
         [](const ClanJoinedSignal& clan) -> Json {
             return {{"context", clan.Context}, {"coin_spent", clan.CoinsSpent}};
         }},
        {"clan_left", story, [](const ClanLeftSignal& clan) -> Json { return {{"context", clan.Context}}; }},
        {"clan_request", storyAndAttribution, Nothing<ClanRequestLivesSignal>},
        {"antisocial_behaviour", story,
         [](const AntiSocialBehaviourSignal& ban) -> Json {
             // Only the kind of duration is sent, as one of two words; the length of a temporary
             // ban is not part of the event. The ban type comes from the signal's Context.
             return {{"ban_type", ban.Context}, {"ban_duration", ban.IsPermanent ? "Permanent" : "Temporary"}};
         }},
        {"rate_us_popup", story,
         [](const RateUsSignal& popup) -> Json {
             // Receivers get the keys exactly as spelled here, mixed case included. Evening them
             // out would start new properties beside the old ones.
             return {
                 {"context", popup.Context}, {"pressedContext", popup.PressedContext}, {"isInitial", popup.IsInitial}};
         }},

        // ---- Live events ----
        {"event_interaction", storyAndAttribution,
         [](const EventInteractionSignal& event) -> Json {
             // The key event_identifier also appears in event_reward_claimed and join_event_popup,
             // which lets reports follow one live event through all three. Keep its spelling the
             // same in each.
             return {{"event_identifier", event.EventIdentifier},
                     {"context", event.Context},
                     {"event_goal", event.Goal},
                     {"event_progress", event.Progress},
                     {"outcome", event.Outcome}};
         }},
        {"event_reward_claimed", story, EventRewardClaimed},
        {"join_event_popup", story,
         [](const JoinEventPopupSignal& popup) -> Json {
             return {
                 {"event_identifier", popup.EventIdentifier}, {"context", popup.Context}, {"outcome", popup.Outcome}};
         }},
        {"giveaway_event_entered", story,
         [](const GiveAwayEventEnteredSignal& entry) -> Json {
             // An invalid entry is reported too, with entry_valid telling it apart, so the number
             // of events is not the number of valid entries.
             return {{"giveaway_id", entry.GiveawayId},
                     {"outcome", entry.Outcome},
                     {"entry_valid", entry.EntryValid},
                     {"marketing_consented", entry.MarketingConsent}};
         }},
        {"collect_shop_token_spent", story,
         [](const CollectShopEventTokenSpentSignal& spent) -> Json {
             // Unlike in CurrencySpent, level_id is always present here, whatever its value, so a
             // reader must be ready for 0.
             return {{"context", spent.Context},
                     {"collect_shop_tokens_spent", spent.CollectShopTokensSpent},
                     {"level_id", spent.LevelId},
                     {"purchase", spent.Purchase}};
         }},
        {"ad_popup_shown", story,
         [](const CollectShopEventAsPopupShownSignal& popup) -> Json {
             return {{"context", popup.Context},
                     {"placement_id", popup.PlacementId},
                     {"reward_offered", JsonText(popup.RewardOffered)},
                     {"outcome", popup.Outcome}};
         }},
        {"bingo_numbers_drawn", story, Data<BingoNumbersDrawnSignal>},
    };
    // The span takes its length from the array, so a new row needs no count to be changed, and it
    // stays valid because the array is static.
    return table;
}
