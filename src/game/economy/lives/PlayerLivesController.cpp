/*
 * Keeps the player's hearts in the inventory and the times that govern them in the saved status
 * model. Initialise must run once the save is read; until then Model() is empty and the state is
 * Uninitialised. After that Update grows lives back from the time of the last check, keeps the
 * promise of a running level current and writes the save if something marked the model dirty. A
 * promise is made when a level begins, and later either reset or applied, which takes a life.
 */
#include "PlayerLivesController.h"

#include "PlayerLivesStatusModel.h"
#include "UnlimitedResourcesHelper.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/framework/application/UpdateController.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/PlayerStateController.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

using ItemCurrencyId::InfiniteLives;

PlayerLivesController::PlayerLivesController(UpdateController& pump, Player& player, PlayerStateController& save,
                                             GlobalRemoteSettingsProvider& remoteSettings)
    : pump(pump),
      player(player),
      save(save),
      remoteSettings(remoteSettings) {
    remoteSettings.OnRemoteSettingsUpdated.Add(this, &PlayerLivesController::UpdateSettings);
    // Gives the limits and prices their values even before Initialise.
    UpdateSettings();
}

void PlayerLivesController::Initialise() {
    // Must come first, since Model() returns nothing until it is set.
    isInitialised = true;
    UpdateSettings();
    pump.RegisterCallback(this, &PlayerLivesController::Update);
    player.Models.OnNewDataModelsSet.Add(this, &PlayerLivesController::OnDataModelsUpdated);
    player.Inventory.OnItemChanged.Add(this, &PlayerLivesController::OnItemChanged);
    // Read before ApplyPromise clears the promise. One that is still in the save means that the
    // last run ended inside a level.
    wasLevelCutOff = Model() && Model()->TimeOfLifeDeductionPromise() != 0;
    ApplyPromise(/*useTimeStamp=*/true);
    SaveIfDirty();
}

Ref<PlayerLivesStatusModel> PlayerLivesController::Model() const {
    return isInitialised ? player.Models.TryGet<PlayerLivesStatusModel>() : nullptr;
}

void PlayerLivesController::UpdateSettings() { settings = remoteSettings.GetDataModelCopy<LivesSettingsModel>(); }

// The server's copy may still hold the promise of a level that has since been won or cut short, or that another device
// will pay for.  And a merge must not release the level that is being played from its promise.
void PlayerLivesController::OnDataModelsUpdated() { SetPromise(hasPromise ? TimeUtils::GetUtcNow() : 0); }

void PlayerLivesController::Update() {
    if (!Model()) return;
    LookAtSaveIfLivesAreGone();
    // Growing waits while a save is loading, as that save may bring a different start time.
    if (LivesValueIsBelowMaximum() && save.State() != BusyState::Loading) RegenerateLives();
    // Moves the promise to the present, so the next save written carries a recent time for when
    // the level was last played.
    if (hasPromise) SetPromise(TimeUtils::GetUtcNow());
    SaveIfDirty();
}

// What another device has left of the lives may come before the save, which knows since when they grow.
void PlayerLivesController::LookAtSaveIfLivesAreGone() {
    // The exchange stores the new value and returns the old one, so only the step from full to not
    // full counts. If a merge cuts 5 lives to 3 and the last check is two hours old, a life seems
    // due at once, and the full save is loaded first.
    const bool wereFull = std::exchange(areFull, Lives() >= settings.softMaxLives);
    const bool isAnyDue = GetTimeOfNextLifeAward() <= TimeUtils::GetUtcNow();  // never when this device has taken some
    if (wereFull && !areFull && isAnyDue && save.State() != BusyState::Loading)
        (void)save.Load(/*skipRemoteLoadingIfDataAlreadyAvailable=*/false);
}

void PlayerLivesController::SaveIfDirty() {
    // The flag is cleared as it is read, so several changes in one update cause one write.
    if (auto model = Model(); model && std::exchange(model->Dirty, false))
        player.RequestWriteProgressSaveDataToExternal("PlayerLivesController", {.immediate = true});
}

Ref<AbstractPopupController> PlayerLivesController::CreateLivesPopup() {
    return createLivesPopup ? createLivesPopup() : nullptr;
}

// ---- The state ----

int PlayerLivesController::Lives() const { return player.Inventory.GetShownQuantity("Heart"); }

// The order matters: unlimited time is tested before the hearts, so a player with 0 hearts and
// time left is Infinite and not Empty. With a soft maximum of 5, 0 is Empty, 3 is BelowMax, 5 is
// AtSoftMax and 7 is AboveSoftMax.
PlayerLivesMode PlayerLivesController::GetLivesState() const {
    using enum PlayerLivesMode;
    if (!Model()) return Uninitialised;
    if (InfiniteLivesTimeRemaining() > 0s) return Infinite;
    const int lives = Lives();
    if (lives <= 0) return Empty;
    if (lives < settings.softMaxLives) return BelowMax;
    return lives == settings.softMaxLives ? AtSoftMax : AboveSoftMax;
}

// False also for unlimited and uninitialised lives, so neither growing back nor a refill happens
// then.
bool PlayerLivesController::LivesValueIsBelowMaximum() const {
    const PlayerLivesMode state = GetLivesState();
    return state == PlayerLivesMode::Empty || state == PlayerLivesMode::BelowMax;
}

// ---- Growing back ----

// A time in the future would stop the lives until the clock has caught up.
std::int64_t PlayerLivesController::GetSanitisedTimeOfLastRegenerationCheck() const {
    const std::int64_t now = TimeUtils::GetUtcNow();
    // Without a model the answer is now, which makes the next life a full period away.
    return Model() ? std::clamp<std::int64_t>(Model()->TimeOfLastRegenerationCheck(), 0, now) : now;
}

void PlayerLivesController::SetRegenerationCheck(std::int64_t time) {
    auto model = Model();
    if (!model || model->TimeOfLastRegenerationCheck() == time) return;
    model->SetTimeOfLastRegenerationCheck(time);
    model->Dirty = true;
}

// Expects lives below the maximum. With 3 of 5 lives, 1800 seconds per life, a last check at 1000
// and the time at 5000, 4000 seconds make 2 periods: two lives grow, and the check moves to 4600,
// keeping the other 400 seconds. The number is capped at what is missing. With nothing grown, the
// sanitised time is still stored and the award of 0 is refused.
void PlayerLivesController::RegenerateLives() {
    const std::int64_t since = GetSanitisedTimeOfLastRegenerationCheck();
    const std::int64_t elapsed = TimeUtils::GetUtcNow() - since;
    const std::int64_t periods = elapsed > settings.secondsPerLife ? elapsed / settings.secondsPerLife : 0;
    const int grown = int(std::min<std::int64_t>(settings.softMaxLives - Lives(), periods));
    SetRegenerationCheck(since + settings.secondsPerLife * grown);  // the rest of a period carries over
    TryAwardLives(grown);
}

std::int64_t PlayerLivesController::GetTimeOfNextLifeAward() const {
    return GetSanitisedTimeOfLastRegenerationCheck() + settings.secondsPerLife;
}

std::optional<DateTime> PlayerLivesController::TryGetTimeOfLivesRefill() const {
    if (!LivesValueIsBelowMaximum()) return std::nullopt;
    // With a last check at 1000 and two lives missing at 1800 seconds each, this is 4600.
    return TimeUtils::EpochSecondsToDateTime(GetSanitisedTimeOfLastRegenerationCheck()
                                             + settings.secondsPerLife * (settings.softMaxLives - Lives()));
}

// ---- The promise ----

// Making or ending a promise is worth a save; moving its time is not.
void PlayerLivesController::SetPromise(std::int64_t time) {
    auto model = Model();
    if (!model) return;
    hasPromise = time != 0;
    const std::int64_t before = model->TimeOfLifeDeductionPromise();
    if (before != time) model->SetTimeOfLifeDeductionPromise(time);
    // Going from 0 to 100 marks the model dirty, and so does going back to 0; moving from 100 to
    // 101 does not.
    if ((before != 0) != hasPromise) model->Dirty = true;
}

void PlayerLivesController::TrySetLifeDeductionPromise() {
    // A new level begins, so the report about the last run is over.
    wasLevelCutOff = false;
    SetPromise(TimeUtils::GetUtcNow());
}

void PlayerLivesController::ResetLifeDeductionPromises() { SetPromise(0); }

// With `useTimeStamp` the life was lost when the game was killed, and has been growing back since.
void PlayerLivesController::ApplyPromise(bool useTimeStamp) {
    const std::int64_t promise = Model() ? Model()->TimeOfLifeDeductionPromise() : 0;
    if (promise == 0) return;
    // Cleared before the life is taken, so the same promise can't be charged twice; its time lives
    // on in the local copy.
    SetPromise(0);
    Model()->SetTimeOfLastDeduction(TimeUtils::GetUtcNow());
    // The quantity of the unlimited item is compared as an end time: a promise last moved before
    // that end costs nothing.
    if (promise >= player.Inventory.GetQuantity(InfiniteLives)) DeductLives(1);
    // Must follow DeductLives, which may have set the check to now. If the promise stood at 1000
    // with 5 lives and the game starts at 5000, the check goes back to 1000, so the lost life has
    // 4000 seconds of growth behind it. An earlier check is kept.
    if (useTimeStamp) SetRegenerationCheck(std::min(Model()->TimeOfLastRegenerationCheck(), promise));
}

// ---- Giving and taking ----

void PlayerLivesController::DeductLives(int numberOfLives) {
    // Has to look before the life is taken. From full, a new period starts now; below full, the
    // running period goes on undisturbed.
    if (Lives() >= settings.softMaxLives) SetRegenerationCheck(TimeUtils::GetUtcNow());
    player.Inventory.TryTake("Heart", numberOfLives);
}

// All or nothing: with 3 of 5 lives, 2 are given but 3 are refused, as are 0 and negative numbers.
bool PlayerLivesController::TryAwardLives(int livesDelta) {
    return livesDelta > 0 && livesDelta <= settings.softMaxLives - Lives() && player.Inventory.Add("Heart", livesDelta);
}

// Has no upper limit, so this can pass the soft maximum.
void PlayerLivesController::AwardExtraLives(int livesDelta) { player.Inventory.Add("Heart", livesDelta); }

std::optional<int> PlayerLivesController::TryBuyRefill() {
    // The price is the same however many lives are missing: at 2 of 5, it buys 3. `missing` can be
    // zero or negative when lives are full, but the next check returns before it is used.
    const int missing = settings.softMaxLives - Lives(), cost = settings.livesRefillCost;
    if (!LivesValueIsBelowMaximum() || player.Inventory.GetShownQuantity("Coin") < cost) return std::nullopt;
    if (!player.Inventory.TryExchange({{"Coin", cost}}, {{"Heart", missing}})) return std::nullopt;
    SetRegenerationCheck(TimeUtils::GetUtcNow());
    return missing;
}

// ---- Unlimited lives ----

Duration PlayerLivesController::InfiniteLivesTimeRemaining() const {
    return UnlimitedResourcesHelper::GetInfiniteResourceTimeRemaining(player.Inventory, InfiniteLives);
}

// Hearts are ignored here. A change of the unlimited item marks the model dirty, so the next
// Update saves it, and then tells the listeners.
void PlayerLivesController::OnItemChanged(const std::string& item) {
    if (item != InfiniteLives) return;
    if (auto model = Model()) model->Dirty = true;
    OnInfiniteLivesTriggeredEvent.RaiseGuarded("a listener to unlimited lives");
}
