/*
 * Chooses and runs tutorials from one loaded chapter. Update looks for the next one, PlayTutorial
 * makes it current and starts the PlayActions routine, and OnActionsEnded tidies up and, at home,
 * records it through MarkCurrentTutorialComplete. currentTutorial and currentActionIndex carry the
 * state between them: a name with the index -1 is a tutorial whose actions have ended but which
 * still keeps Update from starting another. The two loading methods swap the chapter through
 * Install and then set the flags that suit their scene.
 */
#include "TutorialController.h"

#include "TutorialProgressModel.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/TutorialIdentifiers.h"
#include "game/framework/application/UpdateController.h"
#include "game/level/LevelServices.h"
#include "game/level/overrides/OtaLevelFileOverrideProvider.h"
#include "game/menu/HomeServices.h"
#include "game/save/Player.h"
#include "game/tutorial/firsthour/TutorialGroupManager.h"
#include "game/tutorial/guidance/TutorialCanvas.h"

TutorialController::TutorialController(UpdateController& updates, Ref<Player> player)
    : updates(updates),
      player(player) {
    updates.RegisterCallback(this, &TutorialController::Update);
}

// Without a group manager the player counts as one of group A.
bool TutorialController::IsInGroupA() const { return !groups || groups->IsGroupA(); }

TutorialCanvas& TutorialController::Canvas() {
    // The stage is read when the canvas is loaded; setting another one later does not move a
    // canvas that exists.
    if (!canvas) canvas = LoadScreen<TutorialCanvas>("Tutorial/Prefabs/TutorialCanvas", stage.Get());
    return *canvas;
}

void TutorialController::TryFireFTUEAnalytic(const std::string& step) {
    if (player) player->TryFireFTUEAnalytic(step, player->ReachedLevel());
}

// ---- The chapter ----

void TutorialController::Install(TutorialLibrary newLibrary) {
    Reset();
    UnblockTutorials();  // whoever has blocked them may have gone with the scene
    library = std::move(newLibrary);
}

void TutorialController::Reset() {
    // The routine stops first, so that no action goes on and puts something back on the screen
    // that is cleared below.
    sequence.Stop();
    lesson.reset();
    currentActionIndex = -1;
    currentTutorial.clear();
    CurrentJumpKey.clear();
    requests.clear();
    ClearScreen(/*skipAnimation=*/true);
}

void TutorialController::ClearScreen(bool skipAnimation) {
    IsBoardBlocked = false;
    // This keeps a voice that is still waiting from starting. One that already sounds plays on, as
    // StopSound is not called here.
    delayedAudio.Stop();
    if (canvas) canvas->Dismiss(skipAnimation);
}

void TutorialController::LoadMainMenuTutorialLibrary() {
    Install(TutorialLibrary::Load("MainMenu"));
    // Install leaves both flags as they were in the last scene, so they are set after it.
    recordsAtEnd = true;
    isEnabled = false;
}

static TutorialLibrary LoadChapterOf(const ITutorials::LevelSource& level) {
    if (level.fileName.empty()) return {};  // it has no tutorials
    LevelServices& services = LevelServices::Current();
    // A tutorial from the pack that the level came from goes before the chapter in the resources.
    // If the pack has none, the chapter of the level's file name is taken.
    if (level.isFromOtaPack && services.levelOverrides) {
        const std::string& pack = services.levels.OtaPackCurrentLevelOverrideLoadedFrom();
        if (auto text = services.levelOverrides->TryLoadTutorialForLevelFileOverride(level.levelID, pack))
            return TutorialLibrary::Parse(*text, pack + "/" + level.levelID,
                                          [](const std::string& complaint) { Log(LogLevel::Error, complaint); });
    }
    return TutorialLibrary::Load(level.fileName);
}

std::vector<GridIndex> TutorialController::LoadLevelTutorials(const LevelSource& level) {
    Install(LoadChapterOf(level));
    recordsAtEnd = isEnabled = false;
    std::vector<GridIndex> cells;
    // The level's tutorial is the one whose ID equals the file name. Without it the chapter stays
    // installed, but there are no cells to report.
    auto tutorial = library.TryGet(level.fileName);
    if (!tutorial) return cells;
    for (auto& action : tutorial->Actions)
        for (GridIndex cell : action->HighlightedCells())
            if (!Contains(cells, cell)) cells.push_back(cell);
    return cells;
}

// ---- The choice ----

bool TutorialController::AreMet(const TutorialModel& tutorial) {
    // This stops at the first prerequisite that is not met, so one that uses up a request is not
    // reached before those ahead of it hold. A tutorial without prerequisites is met at once.
    return std::ranges::all_of(tutorial.Prerequisites, [this](auto& each) { return each->IsMet(*this); });
}

void TutorialController::Update() {
    if (!isEnabled || IsAnyTutorialActive()) return;
    // The loop runs over a copy of the pointers, because RemoveValue below changes the library in
    // the middle of it.
    for (auto& tutorial : std::vector(library.begin(), library.end())) {
        if (!unblockedTutorial.empty() && unblockedTutorial != tutorial->TutorialID) continue;
        if (HasCompletedTutorial(tutorial->TutorialID)) continue;
        bool isMet = false;
        if (!Guard("the prerequisites of a tutorial", [&] { isMet = AreMet(*tutorial); }))
            library.RemoveValue(tutorial);  // it would fail again in each frame
        // Returning here keeps it to one start per call; the order of the file decides between
        // several that are met.
        if (isMet) return PlayTutorial(tutorial->TutorialID);
    }
}

void TutorialController::RequestTutorialToPlay(const std::string& tutorialID) {
    if (HasCompletedTutorial(tutorialID)) return onTutorialComplete.Raise();
    // The same ID can be in the list twice, and FulfillTutorialRequest takes one entry away at a
    // time.
    requests.push_back(tutorialID);
}

// ---- What plays ----

void TutorialController::PlayTutorial(const std::string& tutorialID) {
    auto tutorial = library.TryGet(tutorialID);
    if (!tutorial) return;
    sequence.Stop();
    // The name and the lesson token are set before the routine starts, so that its actions find
    // them in place.
    currentTutorial = tutorialID;
    CurrentJumpKey.clear();
    lesson = HomeServices::Current().attention.Take("a lesson");
    sequence = updates.StartRoutine(PlayActions(tutorial));
    onPlayTutorial.Raise(tutorialID);
}

// The routine holds its own pointer to the tutorial, so the actions stay alive even when the
// library drops it. The loop counter is a member so that an action can jump through
// SetCurrentActionIndex. If action 5 sets it to 1, the loop goes on with 2; that is not 5 + 1, so
// it waits a frame first.
Routine TutorialController::PlayActions(std::shared_ptr<const TutorialModel> tutorial) {
    int played = -1;
    for (currentActionIndex = 0; currentActionIndex < int(tutorial->Actions.size()); ++currentActionIndex) {
        if (currentActionIndex != played + 1) co_await NextFrame();  // a circle of jumps would hold up the game
        played = currentActionIndex;
        try {
            co_await tutorial->Actions[played]->Invoke(this);
        } catch (...) {  // the player must get on
            // An action that throws is logged and counts as ended; the next one follows.
            LogError(std::current_exception(), fmt::format("action {} of {}", played, tutorial->TutorialID));
        }
    }
    OnActionsEnded();
}

// The listeners come first: one that is cut off by the end of the game has to find the tutorial open next time.
void TutorialController::OnActionsEnded() {
    // A listener may start another tutorial or end this one, so the ID is kept and compared before
    // anything is recorded.
    const std::string tutorialID = currentTutorial;
    lesson.reset();
    // Listeners already see IsPlaying as false, while IsAnyTutorialActive still holds.
    currentActionIndex = -1;
    CurrentJumpKey.clear();
    ClearScreen(/*skipAnimation=*/false);
    onTutorialComplete.RaiseGuarded("the end of a tutorial");
    if (recordsAtEnd && currentTutorial == tutorialID) MarkCurrentTutorialComplete();
}

void TutorialController::SetCurrentActionIndex(int index) {
    // With no tutorial playing the call is ignored, or IsPlaying would become true without a
    // routine. Setting -1 makes the loop start again at action 0.
    if (IsPlaying()) currentActionIndex = std::max(index, -1);
}

void TutorialController::PlayAudio(const std::string& event, float delay) {
    // An empty event is remembered as well: it leaves the earlier voice alone, and
    // StopCurrentAudio then does nothing.
    currentAudio = event;
    if (event.empty()) return;
    delayedAudio.Stop();
    // The lambda takes itself by value, so its copies of the event and the delay live in the
    // coroutine. Ordinary captures would be gone with the temporary lambda before the delay is
    // over.
    delayedAudio = updates.StartRoutine([=](this auto) -> Routine {
        if (delay > 0) co_await Seconds(delay);
        Engine::Current().sounds.Play(event);
    }());
}

void TutorialController::StopCurrentAudio() {
    if (currentAudio.empty()) return;
    delayedAudio.Stop();
    Engine::Current().sounds.StopSound(currentAudio);
}

// ---- What the player has been through ----

bool TutorialController::HasCompletedTutorial(const std::string& tutorialID) const {
    if (!player) return false;
    auto isComplete = [this](const std::string& id) {
        auto* record = player->Model<TutorialProgressModel>()->TryGet(id);
        return record && record->State == TutorialState::Complete;
    };
    // A record of RecipeBookIntroduction counts for both numbered tutorials. A record of one
    // numbered tutorial says nothing about the other.
    const bool wasOneBefore = tutorialID == TutorialIdentifiers::RecipeBookIntroduction1
                              || tutorialID == TutorialIdentifiers::RecipeBookIntroduction2;
    return isComplete(tutorialID) || (wasOneBefore && isComplete(TutorialIdentifiers::RecipeBookIntroduction));
}

bool TutorialController::IsTutorialCompleted(const std::string& tutorialID) const {
    if (HasCompletedTutorial(tutorialID)) return true;
    // Reading the chapters is slow work, so the set of IDs is built at the first question that
    // needs it and kept from then on.
    if (!taught) {
        taught.emplace();
        for (const std::string& chapter : Engine::Current().resources.List("Tutorials", ".json"))
            for (auto& tutorial : TutorialLibrary::Load(std::filesystem::path(chapter).filename()))
                taught->insert(tutorial->TutorialID);
    }
    // An ID that no chapter has counts as completed, so that nobody waits for a lesson that cannot
    // come.
    return !taught->contains(tutorialID);
}

void TutorialController::SetTutorialComplete(const std::string& tutorialID) {
    player->Model<TutorialProgressModel>()->GetOrCreate(tutorialID).State = TutorialState::Complete;
    Save();
}

void TutorialController::MarkCurrentTutorialComplete() {
    if (!IsAnyTutorialActive()) return;
    // Reset clears both the current ID and the requests. The ID is copied for the record, and the
    // requests are put back because other tutorials may still be waiting for them.
    const std::string tutorialID = currentTutorial;
    std::vector<std::string> requestsForOthers = std::move(requests);
    Reset();
    requests = std::move(requestsForOthers);
    SetTutorialComplete(tutorialID);
}

void TutorialController::OnItemUsed(const std::string& item) {
    // With no current tutorial the empty ID finds nothing, as the parser refuses tutorials without
    // an ID.
    auto tutorial = library.TryGet(currentTutorial);
    if (tutorial && std::ranges::any_of(tutorial->Prerequisites, [&](auto& each) { return each->Needs(item); }))
        MarkCurrentTutorialComplete();
}

void TutorialController::ResetAllTutorials() {
    Reset();
    player->Model<TutorialProgressModel>()->Reset();
    Save();
}

void TutorialController::CompleteAllTutorials() {
    for (auto& tutorial : TutorialLibrary::Load("MainMenu"))
        player->Model<TutorialProgressModel>()->GetOrCreate(tutorial->TutorialID).State = TutorialState::Complete;
}

void TutorialController::CompleteTutorialUntilLevel(int level) {
    for (auto& tutorial : TutorialLibrary::Load("MainMenu"))
        if (std::ranges::any_of(tutorial->Prerequisites, [=](auto& each) { return each->IsOfLevelBelow(level); }))
            player->Model<TutorialProgressModel>()->GetOrCreate(tutorial->TutorialID).State = TutorialState::Complete;
    Save();
}

void TutorialController::Save() {
    player->RequestWriteProgressSaveDataToExternal("Tutorial", {.immediate = true, .forceOfflineSave = true});
}
