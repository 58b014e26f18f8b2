/*
 * Turns the data of a level, a mini-game or a session into one flat JSON object for analytics.
 * Each builder begins with a table of what its signal carries and then adds further values by
 * name, so that a later step replaces an earlier one where names meet. The frame rates come from
 * the performance tracker through a helper that all three share. Levels and sessions send numbers
 * as numbers, whereas mini-games send theirs as texts.
 */
#include "AccountEvents.h"

#include "packages/PerformanceTracker/PerformanceTrackerService.h"

// Json() is a null, so an empty value is sent as null and not as an empty text or list. It takes
// whatever type has empty().
static Json OrNone(const auto& value) { return value.empty() ? Json() : Json(value); }

// The whole map becomes one text in one property. Two objectives with their counts give neither
// two properties nor a nested object.
std::string JsonText(const std::map<std::string, int>& counts) { return PrintJson(counts); }

using TimeMeasured = const PerformanceDiagnostic& (PerformanceTrackerService::*)() const;

// Those since the last account.
static void AddFrameRates(Json& properties, Ref<PerformanceTrackerService> performance, TimeMeasured time) {
    // Without a tracker the four names are missing altogether, which differs from a frame rate of
    // 0.
    if (!performance) return;
    performance->Save();
    // The caller names the method to read from: GamePlayDiagnostics for levels and mini-games,
    // SessionDiagnostics for sessions. Save has to run before it, so that the order of these lines
    // matters.
    const PerformanceDiagnostic& rates = ((*performance).*time)();
    properties["framerate_mean"] = rates.meanFPS;
    properties["framerate_p1"] = rates.percentile1FPS;
    properties["framerate_p5"] = rates.percentile5FPS;
    properties["framerate_p50"] = rates.percentile50FPS;
}

// ---- A level ----

static Json CourseOf(const LevelAccountData& level) {
    // With 25 moves at the start and 7 remaining, moves_used is 18. With a start of 0 it stays 0,
    // as the difference would be negative as soon as any remain. The combos are sent under other
    // names than their fields: a line bomb is a rocket, an area bomb a bomb and a color bomb a
    // chilli.
    return {{"level_id", level.LevelId},
            {"eoc_level_difficulty", OrNone(level.LevelDifficulty)},
            {"moves_remaining", level.MovesRemaining},
            {"moves_used", level.MovesStarting > 0 ? level.MovesStarting - level.MovesRemaining : 0},
            {"outcome", ToJson(level.Outcome)},
            {"attempts", level.Attempts},
            {"continue_used", level.ContinueUsed},
            {"playon_ad_offered", level.PlayOnAdOffered},
            {"playon_ad_watched", level.PlayOnAdWatched},
            {"times_played_on", level.TimesPlayedOn},
            {"boost_hammer_used", level.BoostHammerUsed},
            {"boost_peeler_used", level.BoostPeelerUsed},
            {"boost_knife_used", level.BoostKnifeUsed},
            {"boost_whisk_used", level.BoostWhiskUsed},
            {"boost_rocket_used", level.BoostRocketUsed},
            {"boost_bomb_used", level.BoostBombUsed},
            {"boost_chilli_used", level.BoostChilliUsed},
            {"rocket_rocket_combo_created", level.SpecialDoubleLineBombCreated},
            {"rocket_bomb_combo_created", level.SpecialLineAreaBombCreated},
            {"rocket_chilli_combo_created", level.SpecialColorLineBombCreated},
            {"bomb_bomb_combo_created", level.SpecialDoubleAreaBombCreated},
            {"bomb_chilli_combo_created", level.SpecialColorAreaBombCreated},
            {"chilli_chilli_combo_created", level.SpecialDoubleColorBombCreated},
            {"num_boosts_used", level.BoostsUsed},
            {"currency_value_used", level.CurrencyValueUsed},
            {"win_streak_level", level.WinStreakLevel},
            {"win_streak_boosts_used", level.WinStreakBoostsUsed},
            {"mode", level.Mode},
            {"tournament_tokens_collected", level.TournamentTokensCollected}};
}

// The objective maps go out as texts, and the collected tokens under names with cubes. It is
// chili_created here but chilli in the combos above; another spelling would be another property,
// so the names have to stay as they are.
static void AddResult(Json& properties, const LevelAccountData& level) {
    for (const auto& [name, value] : Json{
             {"load_time", level.LoadTime},
             {"time_taken", level.TimeTaken()},
             {"rocket_created", level.RocketCreated},
             {"bomb_created", level.BombCreated},
             {"chili_created", level.ChiliCreated},
             {"objective_percentage", level.ObjectivePercentage},
             {"score_posthero", level.ScorePostHero},
             {"score_prehero", level.ScorePreHero},
             {"stars_earned", level.StarsEarned},
             {"level_objective_goal", JsonText(level.LevelObjectiveGoal)},
             {"level_objective_progress", JsonText(level.LevelObjectiveProgress)},
             {"green_cubes_collected", level.GreenTokensCollected},
             {"blue_cubes_collected", level.BlueTokensCollected},
             {"purple_cubes_collected", level.PurpleTokensCollected},
             {"yellow_cubes_collected", level.YellowTokensCollected},
             {"orange_cubes_collected", level.OrangeTokensCollected},
             {"red_cubes_collected", level.RedTokensCollected},
             {"total_rocket_created",
              level.TotalRocketCreated}}.items())
        properties[name] = value;
}

// A feature or event that does not run has no value, which is not the same as none collected.
static void AddEarnings(Json& properties, const LevelAccountData& level) {
    // These two start at 0 and the ones below at null, so that each name is present even if the
    // level has earned nothing of it.
    for (const char* name : {"clan_comp_event_trophies_collected", "cash_collected"}) properties[name] = 0;
    for (const char* name :
         {"piggy_coins_added", "bingo_tokens_earned", "first_try_event_trophies", "comp_race_event_trophies",
          "win_streak_comp_event_trophies", "win_streak_comp_event_level"})
        properties[name] = nullptr;
    // Comes after the defaults, or they would wipe out what was earned. With 15 for
    // piggy_coins_added in Earned that name becomes 15, while bingo_tokens_earned stays null if it
    // is not there. Names without a default are added too.
    for (const auto& [name, value] : level.Earned) properties[name] = value;
}

Json LevelAccountProperties(const LevelAccountSignal& signal, const AnalyticsSources& sources) {
    const LevelAccountData& level = signal.LevelAccountData;
    Json properties = CourseOf(level);
    // Left out, not sent as 0, for a level without starting moves; moves_used is still there, as
    // 0.
    if (level.MovesStarting > 0) properties["moves_starting"] = level.MovesStarting;
    AddFrameRates(properties, sources.performance, &PerformanceTrackerService::GamePlayDiagnostics);
    AddResult(properties, level);
    // Follows the other steps because Earned may hold any name, and what it holds is meant to win
    // over them.
    AddEarnings(properties, level);
    properties["interstital_segment_ad"] = OrNone(level.InterstitialSegmentId);
    return properties;
}

// ---- A mini-game, whose numbers are sent as texts ----

Json MinigameLevelAccountProperties(const MinigameLevelAccountSignal& signal, const AnalyticsSources& sources) {
    const MinigameLevelAccountData& game = signal.MinigameLevelAccountData;
    // Makes a number into a text, so that 12 attempts are sent as "12". The objective fields do
    // not pass through it and keep the type they have in the data.
    auto text = [](auto number) { return fmt::format("{}", number); };
    Json properties = {{"mini_game_id", game.MiniGameId},
                       {"objective_type", game.ObjectiveType},
                       {"objective_goal", game.ObjectiveGoal},
                       {"objective_progress", game.ObjectiveProgress},
                       {"outcome", ToJson(game.Outcome)},
                       {"time_starting", text(game.TimeStarting)},
                       {"time_remaining", text(game.TimeRemaining)},
                       {"time_taken", text(game.TimeTaken)},
                       {"time_added", text(game.TimeAdded)},
                       {"moves_used", text(game.MovesUsed)},
                       {"attempts", text(game.Attempts)},
                       {"rocket_rocket_combo_created", text(game.RocketRocketComboCreated)},
                       {"rocket_bomb_combo_created", text(game.RocketBombComboCreated)},
                       {"rocket_chili_combo_created", text(game.RocketChiliComboCreated)},
                       {"bomb_bomb_combo_created", text(game.BombBombComboCreated)},
                       {"bomb_chili_combo_created", text(game.BombChiliComboCreated)},
                       {"chili_chili_combo_created", text(game.ChiliChiliComboCreated)},
                       {"load_time", text(game.LoadTime)},
                       {"rockets_created", text(game.RocketsCreated)},
                       {"bombs_created", text(game.BombsCreated)},
                       {"chilis_created", text(game.ChilisCreated)}};
    // Collected apart, because AddFrameRates writes numbers and here they must become texts.
    // Without a tracker this stays empty and the loop adds nothing.
    Json rates = Json::object();
    AddFrameRates(rates, sources.performance, &PerformanceTrackerService::GamePlayDiagnostics);
    // Read back as float, so that 59.94 gives the text 59.94. JSON keeps a double, in which the
    // same float would print as 59.939998 and further digits.
    for (const auto& [name, value] : rates.items()) properties[name] = text(value.get<float>());
    return properties;
}

// ---- A session ----

Json SessionAccountProperties(const SessionCompletedSignal& signal, const AnalyticsSources& sources) {
    const SessionData& session = signal.Session;
    // Ad values that are empty are sent as null. The load time loses its fraction, so 3.9 becomes
    // 3, and it is 0 without a tracker, whereas the frame rates are then missing.
    Json properties = {{"session_counter", session.SessionNumber},
                       {"ads_requested", OrNone(session.AdsRequested)},
                       {"ads_started", OrNone(session.AdsShown)},
                       {"ads_seen", OrNone(session.AdsSeen)},
                       {"ads_clicked", OrNone(session.AdsClicked)},
                       {"ads_unfilled", session.AdsUnfilled()},
                       {"ads_seen_why", OrNone(session.AdsSeenContext)},
                       {"load_time", sources.performance ? int(sources.performance->LoadTime()) : 0},
                       {"clan_gifted", session.ClanGiftsSent},
                       {"clan_messages", session.ClanMessagesSent},
                       {"profanity_messages_blocked", session.ClanMessagesBlockedProfanity},
                       {"spam_messages_blocked", session.ClanMessagesBlockedSpam},
                       {"session_duration", session.Duration()}};
    // Takes the rates of the session, not those of game play that the two builders above send.
    AddFrameRates(properties, sources.performance, &PerformanceTrackerService::SessionDiagnostics);
    for (const auto& [name, value] : sources.startNotification().items()) properties[name] = value;
    return properties;
}
