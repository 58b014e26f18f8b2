/*
 * Chooses and carries out one action of a simulated player at a time. Go waits, then tries the
 * tutorial's hand, then the board by way of PlayOn, and otherwise lets Choices list what can be
 * touched and Take one of them by weighted chance. Two counters tie this together:
 * touchesSinceLevel lowers the appeal of everything but the habits until a level begins, and
 * movesUntilEnd says how long PlayOn still makes moves. All chance comes from the one seeded
 * generator.
 */
#include "CuriousPlayer.h"

#include "engine/TextEntry.h"
#include "game/framework/popups/PopupManager.h"
#include "game/level/LevelServices.h"
#include "game/playback/grid/GridView.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/guidance/TutorialCanvas.h"

// These end the player, or hand the game to another one, or belong to testers.
static const std::set<std::string> forbidden = {"ConfirmDeleteDataButton", "SocialConnectButton",
                                                "SocialDisconnectButton", "DebugMenuButton"};
// What does not lose its appeal: the way to the next level, and what makes that one easier.
static const std::map<std::string, double> habits = {
    {"PlayButton", 1},          {"LevelSelectPlayButton", 1}, {"ContinueLevelButton", 1}, {"MinigameStartButton", 1},
    {"CloseButton", 1},         {"KitchenExitButton", 1},     {"LeaveBingoButton", 1},    {"HomeTabButton", 1},
    {"RetryButton", 1},         {"PlayOnAdButton", 0.3},      {"PlayOnButton", 0.1},      {"RefillLivesButton", 0.1},
    {"BuyBoostButton", 0.1},    {"PreGameBoostRocket", 0.1},  {"PreGameBoostBomb", 0.1},  {"PreGameBoostChilli", 0.1},
    {"InGameBoostHammer", 0.1}, {"InGameBoostPeeler", 0.1},   {"InGameBoostKnife", 0.1},  {"InGameBoostWhisk", 0.1}};

// Objects without an identifier, or with an empty key, go by their name, so the two lists above
// may hold either.
static std::string KeyOf(const SceneObject& object) {
    const auto identifier = object.Get<ObjectIdentifier>();
    return identifier && !identifier->Key.empty() ? identifier->Key : object.name;
}

static std::optional<Vec2> PlaceOfHand() {
    if (!Project().LevelServices) return std::nullopt;  // the game is still starting
    Ref<TutorialController> tutorials = LevelServices::Current().tutorials.As<TutorialController>();
    if (!tutorials || tutorials->Canvas().Object().alpha == 0) return std::nullopt;  // behind a popup
    return tutorials->Canvas().pointer->Target();
}

std::string CuriousPlayer::NameOfFront() {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    Ref<AbstractPopupController> popup = popups ? popups->CurrentPopup() : nullptr;
    return popup ? popup->Object().name : Engine::Current().scenes.ActiveName();
}

std::vector<CuriousPlayer::Choice> CuriousPlayer::Choices() {
    std::vector<Choice> choices;
    const std::string front = NameOfFront();
    for (const Ref<TouchTarget>& target : bot.game.engine.Root().GetAll<TouchTarget>()) {
        SceneObject& object = target->Object();
        const auto button = target.As<Button>();
        const bool isTouchable = button ? button->interactable : target.As<TextEntry>() || target.As<Slider>();
        const std::string key = KeyOf(object);
        if (!isTouchable || !object.IsInteractable() || forbidden.contains(key)) continue;
        // A target counts only if a touch at its centre would reach it or something inside it.
        // What lies under a popup drops out here.
        const auto hit = bot.game.engine.HitAt(object.Bounds().Center());
        if (!hit || hit->GetInParents<TouchTarget>() != target) continue;
        const std::string name = front + " " + key;
        // Right after a level has begun, an untouched target has appeal 1 and one touched before 1
        // / 2. Ten touches later the first factor is 0.93 to the tenth, about 0.48, while a habit
        // keeps its fixed number, so PlayButton becomes ever more likely.
        const double curiosity = std::pow(0.93, touchesSinceLevel) / (1 + touched[name]);
        const auto habit = habits.find(key);
        choices.push_back({&object, name, habit == habits.end() ? curiosity : habit->second});
    }
    return choices;
}

void CuriousPlayer::TouchAt(Vec2 place, const std::string& what) {
    diary.push_back(fmt::format("{:.1f} {} at {:.0f} {:.0f}", bot.time, what, place.x, place.y));
    bot.TouchAt(place);
}

void CuriousPlayer::Take(const Choice& choice) {
    ++touched[choice.name];
    ++touchesSinceLevel;
    const Rect place = choice.object->Bounds();
    // A slider is dragged from its centre by at most half its width to either side. This path
    // writes nothing into the diary.
    if (choice.object->Get<Slider>()) return bot.Swipe(place.Center(), {Between(-0.5f, 0.5f) * place.width, 0});
    // Asked before the touch, which may take the object off the screen.
    const bool isEntry = bool(choice.object->Get<TextEntry>());
    TouchAt(place.Center(), choice.name);
    if (!isEntry) return;
    // The text is there for one step and Enter for the next, and both are cleared again, or later
    // frames would type them once more.
    bot.game.engine.input.typed = choice.name.contains("mail")             ? "cook@example.com"
                                  : choice.name.starts_with("SignInPopup") ? "anna"
                                                                           : fmt::format("Cook {}", random() % 1000);
    bot.Step();
    bot.game.engine.input.typed.clear();
    bot.game.engine.input.keys = {Key::Enter};
    bot.Step();
    bot.game.engine.input.keys.clear();
}

// Whoever plays on for coins was nearly there.
bool CuriousPlayer::IsWinning() {
    const Level& level = bot.Match().level;
    const LevelDifficulty difficulty = level.setup.data.difficulty;
    const bool isHard = difficulty != LevelDifficulty::Easy && difficulty != LevelDifficulty::Medium;
    return Chance(level.account.ContinueUsed ? 0.8 : isHard ? 0.35 : 0.7);
}

// Enough moves for what events count, and then one of the hidden corners that end a level for testers, so that days
// pass quickly.
void CuriousPlayer::PlayOn() {
    // Below zero means that a new count is due: Go sets it so outside a level, and the countdown
    // below ends there. A level that is played on after a loss gets a new count, too, but isn't
    // counted as begun again.
    if (movesUntilEnd < 0) {
        levelsBegun += !bot.Match().level.account.ContinueUsed;
        touchesSinceLevel = 0;
        // One level in ten gets 100 moves, the others 4 to 15.
        movesUntilEnd = Chance(0.1) ? 100 : 4 + int(random() % 12);
    }
    const auto cells = bot.GoodCells();
    // With a count of 4, four calls make a move. The fifth finds 0, leaves -1 behind and goes on
    // to the corner, as does a call that finds no good cell.
    if (movesUntilEnd-- > 0 && !cells.empty())
        return TouchAt(bot.Scene().Board().RectOfCell(cells.front()).Center(), "the board");
    const Vec2 corner = {IsWinning() ? 1060.0f : 20.0f, 20};
    bot.Finger(TouchPhase::Began, corner);
    // The finger rests until the board is no longer settled, for five seconds at most.
    for (float end = bot.time + 5; bot.time < end && bot.IsSettled();) bot.Finger(TouchPhase::Stationary, corner);
    bot.Finger(TouchPhase::Ended, corner);
}

void CuriousPlayer::Go() {
    bot.Wait(Chance(0.2) ? 1.0f : 0.4f);  // what costs something takes no press before a longer pause
    if (Project().TransitionService && Project().TransitionService->IsTransitioning()) return;
    if (const auto hand = PlaceOfHand(); hand && !Chance(0.1)) return TouchAt(*hand, "the hand");
    const bool isInLevel = bool(bot.game.engine.Root().GetInChildren<MatchGameSceneController>());
    // Forgets what was left of the last level's moves, so that the next one draws its own number.
    if (!isInLevel) movesUntilEnd = -1;
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    // Now and then he leaves the board alone and touches a button in the level instead. With a
    // popup in front, he has to.
    if (isInLevel && !(popups && popups->CurrentPopup()) && !Chance(0.06)) {
        if (bot.IsSettled()) PlayOn();
        return;
    }

    auto choices = Choices();
    std::vector<double> appeals;
    for (const Choice& choice : choices) appeals.push_back(choice.appeal);
    // Weights are relative: of two choices with appeals 1 and 0.5, the first is taken twice as
    // often. An empty list must not get here, as there would be nothing to index.
    if (!choices.empty() && !Chance(0.05))
        return Take(choices[std::discrete_distribution<std::size_t>(appeals.begin(), appeals.end())(random)]);
    const Vec2 somewhere = {Between(100, 980), Between(300, 1600)};
    if (Chance(0.5)) return TouchAt(somewhere, "something");  // which lets the mascot go on
    bot.Swipe(somewhere, Chance(0.5) ? Vec2{0, Between(-500, 500)} : Vec2{Between(-500, 500), 0});
}
