#pragma once

struct LevelAccountData;

// The summary of one attempt at a level of a mini-game.
struct MinigameLevelAccountData {
    std::string MiniGameId;
    std::string ObjectiveType;                                    // "Infinite" or "Finite"
    std::map<std::string, int> ObjectiveGoal, ObjectiveProgress;  // by "Bronze", "Silver" and "Gold", or by "Goal"
    std::string Outcome;
    float TimeStarting = 0, TimeRemaining = 0, TimeTaken = 0, TimeAdded = 0, LoadTime = 0;  // in seconds
    int MovesUsed = 0, Attempts = 0;
    int RocketsCreated = 0, BombsCreated = 0, ChilisCreated = 0;
    int RocketRocketComboCreated = 0, RocketBombComboCreated = 0, RocketChiliComboCreated = 0, BombBombComboCreated = 0,
        BombChiliComboCreated = 0, ChiliChiliComboCreated = 0;

    // Moves, specials and combinations: the rules count them in the account that every level has.
    void SetCounts(const LevelAccountData& account);

    // The names under which analytics send it.
    static constexpr std::string_view mini_game_id = "mini_game_id", objective_type = "objective_type",
                                      objective_goal = "objective_goal", objective_progress = "objective_progress",
                                      outcome = "outcome", time_starting = "time_starting",
                                      time_remaining = "time_remaining", time_taken = "time_taken",
                                      time_added = "time_added", moves_used = "moves_used", attempts = "attempts",
                                      rocket_rocket_combo_created = "rocket_rocket_combo_created",
                                      rocket_bomb_combo_created = "rocket_bomb_combo_created",
                                      rocket_chili_combo_created = "rocket_chili_combo_created",
                                      bomb_bomb_combo_created = "bomb_bomb_combo_created",
                                      bomb_chili_combo_created = "bomb_chili_combo_created",
                                      chili_chili_combo_created = "chili_chili_combo_created",
                                      framerate_mean = "framerate_mean", framerate_p1 = "framerate_p1",
                                      framerate_p5 = "framerate_p5", framerate_p50 = "framerate_p50",
                                      load_time = "load_time", rockets_created = "rockets_created",
                                      bombs_created = "bombs_created", chilis_created = "chilis_created";
};
