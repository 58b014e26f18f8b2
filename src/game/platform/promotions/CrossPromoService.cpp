/*
 * Joins the promoted games from the remote settings with their downloaded pictures and the current
 * store, and hands out those that are complete. Each settings update replaces the library and
 * requests the downloads. Find builds a promo from scratch at every call, and both the popup list
 * and the medallion's round are made through it, so a game joins them as soon as its folder is
 * there. The place in the round is kept in a data store, separate from the settings.
 */
#include "CrossPromoService.h"

#include "base/RandomNumberProvider.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "packages/BuildManager/Build.h"

CrossPromoService::CrossPromoService(Surroundings given) : surroundings(std::move(given)) {
    // The storage must be registered first, because UpdateSettings may already write a position to
    // it.
    surroundings.stores.RegisterDeviceStorage<CrossPromoDataStore>();
    UpdateSettings();
    surroundings.settings.OnRemoteSettingsUpdated.Add(this, &CrossPromoService::UpdateSettings);
}

void CrossPromoService::UpdateSettings() {
    settings = surroundings.settings.GetDataModelCopy<CrossPromoSettingsDataModel>();
    for (const CrossPromoDefinition& definition : settings.CrossPromoLibrary)
        folders.Request(definition.OtaContentFileName, definition.Id);
    // A reference, so the shuffle below reorders the settings held here. That order is not stored:
    // a randomised round gets a new order and a new start at each update.
    CrossPromoSequenceData& badges = settings.BadgeCycleSequence;
    if (!badges.IsRandomised || badges.IdSequence.empty()) return;
    RandomNumberProvider random;
    random.ShuffleList(badges.IdSequence);
    const int index = random.Next(int(badges.IdSequence.size()));
    SetPosition(badges.IdSequence[index], index);
}

// ---- What can be shown ----

static std::pair<std::string, std::string> InStore(const CrossPromoDefinition& game) {
    // The first value goes to the installed check and the second is the address to open. For Apple
    // the first is a URL, for the others a bundle id; each vendor not named here uses the Android
    // pair.
    switch (Build::Data().StoreVendor) {
    case StoreVendor::Apple: return {game.IosOpenAppUrl, game.IosStoreUrl};
    case StoreVendor::Amazon: return {game.AmazonAppBundleId, game.AmazonStoreUrl};
    default: return {game.AndroidAppBundleId, game.AndroidStoreUrl};
    }
}

std::optional<CrossPromo> CrossPromoService::Find(const std::string& id) const {
    auto game = std::ranges::find(settings.CrossPromoLibrary, id, &CrossPromoDefinition::Id);
    if (game == settings.CrossPromoLibrary.end()) return {};
    const std::string folder = folders.PathOf(game->OtaContentFileName);
    auto [appId, storeUrl] = InStore(*game);
    // A game with no folder yet, or with no entry for this store, counts as not available.
    if (folder.empty() || appId.empty() || storeUrl.empty()) return {};
    // Asked at each call, so the button text and the installed flag follow a game that is
    // installed or removed meanwhile.
    const bool isInstalled = surroundings.isInstalled(appId);
    return CrossPromo{.Id = id,
                      .AppId = appId,
                      .StoreUrl = storeUrl,
                      .TitleKey = game->TitleKey,
                      .ButtonTitleKey = isInstalled ? game->ButtonTitleInstalledKey : game->ButtonTitleNotInstalledKey,
                      .ContentPath = folder,
                      .SourceGameId = game->SourceGameId,
                      .TargetGameId = game->TargetGameId,
                      .CreativeId = game->CreativeId,
                      .Deeplink = game->Deeplink,
                      .IsTargetGameInstalled = isInstalled};
}

std::vector<CrossPromo> CrossPromoService::AvailableOf(const CrossPromoSequenceData& sequence) const {
    std::vector<CrossPromo> available;
    // The order of the settings is kept, and an id that can't be shown is skipped without leaving
    // a hole.
    for (const std::string& id : sequence.IdSequence)
        if (std::optional<CrossPromo> promo = Find(id)) available.push_back(std::move(*promo));
    return available;
}

std::vector<CrossPromo> CrossPromoService::GetCrossPromoSequence() const {
    std::vector<CrossPromo> promos = AvailableOf(settings.PopupSequence);
    // The shuffle works on the returned list, so a randomised popup list may have another order at
    // every call.
    if (settings.PopupSequence.IsRandomised) RandomNumberProvider().ShuffleList(promos);
    return promos;
}

// ---- The medallion's round, which goes on after a restart ----

std::optional<CrossPromo> CrossPromoService::GetNextCrossPromo(bool peek) {
    const std::vector<CrossPromo> round = AvailableOf(settings.BadgeCycleSequence);
    if (round.empty()) return {};
    const int count = int(round.size());
    auto stored = surroundings.stores.Get<CrossPromoDataStore>();
    int current = stored->CurrentPromoIndex;
    // Index and id must both match, since games may have come or gone since the position was
    // stored. If not, the round starts at 0, as it does for a new store, whose index is negative.
    // The range is tested first, so round[current] is never read out of bounds.
    if (current < 0 || current >= count || round[current].Id != stored->CurrentPromoId) current = 0;
    // The stored position is the game to show next: with A, B, C and position 2, C is returned and
    // A with 0 is stored. A peek returns C too but stores nothing.
    if (const int next = (current + 1) % count; !peek) SetPosition(round[next].Id, next);
    return round[current];
}

void CrossPromoService::SetPosition(const std::string& id, int index) {
    auto stored = surroundings.stores.Get<CrossPromoDataStore>();
    stored->CurrentPromoId = id;
    stored->CurrentPromoIndex = index;
    surroundings.stores.Commit<CrossPromoDataStore>();
}

// ---- What the player does ----

void CrossPromoService::Report(const char* event, const CrossPromo& promo, const std::string& context) {
    Fire(GenericEventSignal{event,
                            {{"context", context},
                             {"from_game", promo.SourceGameId},
                             {"to_game", promo.TargetGameId},
                             {"creative_id", promo.CreativeId},
                             {"intention", promo.IsTargetGameInstalled ? "play" : "install"},
                             {"deeplink", promo.Deeplink}}});
}

void CrossPromoService::OpenPromo(const CrossPromo& promo, const std::string& context) {
    // Reported before the address is opened, so the press counts whether or not the opening
    // succeeds.
    Report("xpromo_followed", promo, context);
    surroundings.openAddress(promo.StoreUrl);
}
