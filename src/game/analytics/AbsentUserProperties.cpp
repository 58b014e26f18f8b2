/*
 * Holds a fixed table of analytics names, each with the value that stands for a feature that is
 * absent. The table is built at the first call and then handed out by reference, so callers share
 * one object that they can read but not change.
 */
#include "AbsentUserProperties.h"

const Json& AbsentUserProperties() {
    // An empty JSON list, for names such as giveaway_event_active and bingo_patterns_goal. It
    // differs from the text "{}" that other giveaway names carry, and from a null. It has to stand
    // before the table, which copies it.
    static const Json none = Json::array();
    // Each entry must remain a pair that begins with a text, for only then are the braces read as
    // an object; a single entry of another shape would make the whole table a list. The kinds of
    // value differ and matter: piggy_tier is a real null, while comp_race_event_leaderboard and
    // bonus_event_currency_event hold the texts "null" and "NULL".
    static const Json properties = {
        // ---- The home screen ----
        {"home_background", ""},

        // ---- The league after the last level ----
        {"end_of_content_reached", false},
        {"eoc_tournament_position", 0},
        {"eoc_tournament_trophies", 0},

        // ---- Daily event, recipe challenge, piggy bank ----
        {"daily_event_active", ""},
        {"daily_event_progress", 0},
        {"daily_event_goal", 0},
        {"recipe_event_active", ""},
        {"recipe_event_progress", 0},
        {"recipe_event_goal", 0},
        {"piggy_bank_active", false},
        {"piggy_tier", nullptr},
        {"piggy_capacity_min", nullptr},
        {"piggy_capacity_max", nullptr},
        {"coins_in_piggy", nullptr},

        // ---- Team and competitive events ----
        {"clan_collab_event_active", false},
        {"clan_collab_event_goal", 0},
        {"clan_collab_event_progress", 0},
        {"clan_collab_event_player_progress", 0},
        {"clan_comp_event_active", false},
        {"clan_comp_event_position", 0},
        {"clan_comp_event_trophies", 0},
        {"clan_comp_event_player_trophies", 0},
        {"first_try_event_active", false},
        {"first_try_event_bucket", 0},
        {"first_try_event_trophies", 0},
        {"first_try_event_position", 0},
        {"comp_race_event_open", false},
        {"comp_race_event_active", false},
        {"comp_race_event_leaderboard", "null"},
        {"comp_race_event_position", 0},
        {"comp_race_event_trophies", 0},
        {"win_streak_comp_event_active", false},
        {"win_streak_comp_event_trophies", 0},
        {"win_streak_comp_event_position", 0},
        {"win_streak_comp_event_bucket", ""},

        // ---- Board-style, offer and progression events ----
        {"giveaway_event_active", none},
        {"giveaway_event_goal", "{}"},
        {"giveaway_event_progress", "{}"},
        {"giveaway_event_entries_available", "{}"},
        {"giveaway_event_entries_made", "{}"},
        {"collect_shop_active", false},
        {"total_collect_shop_items_available", 0},
        {"total_collect_shop_items_purchased", 0},
        {"current_collect_shop_tokens", 0},
        {"total_collect_shop_tokens_spent", 0},
        {"total_collect_shop_tokens_collected", 0},
        {"bingo_event_active", false},
        {"current_bingo_tokens", 0},
        {"bingo_numbers_goal", 0},
        {"bingo_numbers_matched", 0},
        {"bingo_numbers_drawn", 0},
        {"bingo_patterns_goal", none},
        {"bingo_patterns_earned", none},
        {"bonus_event_currency_active", false},
        {"bonus_event_currency_event", "NULL"},
        {"bonus_event_currency_modifier", 0},
        {"side_map_active", false},
        {"current_side_map_tickets", 0},
        {"furthest_side_map_level", 0},
        {"max_side_map_level", 0},
        {"chain_offer_event_active", false},
        {"chain_offer_event_goal", 0},
        {"chain_offer_event_progress", 0},
        {"reward_track_event_active", none},
        {"reward_track_event_current_tier", "{}"},
        {"reward_track_event_max_tier", "{}"},
        {"reward_track_event_tier_objective", "{}"},
        {"reward_track_event_tier_progress", "{}"},
        {"reward_track_event_tier_goal", "{}"},
    };
    // The table is static, so the reference stays good after the call. Whoever wants to put real
    // values over it needs a copy.
    return properties;
}
