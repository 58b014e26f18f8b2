/*
 * Holds what the types of events have in common: reading what the server sent, showing it,
 * counting what is collected and paying rewards. Every read of the view goes through Member, which
 * checks the key against the type's table, and Text, Picture, Document and the like turn the
 * member into something usable or an empty value. Pictures are kept in the engine under the
 * event's id until they are released. Payments carry a receipt, and progress is marked only after
 * the payout was not refused.
 */
#include "SharedEvent.h"

#include "engine/Engine.h"
#include "game/content/QJContentSystem.h"
#include "game/content/needs/VirtualDependencyGenerators.h"
#include "game/economy/hampers/HamperContents.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"
#include "game/events/home/EventMedallion.h"
#include "game/events/levels/ObjectiveTrackers.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/save/Player.h"
#include "game/save/PlayerInventory.h"
#include "packages/FileManagement/EncryptedFileSystem.h"

SharedEvent::SharedEvent(EventService& service, const EventSurroundings& game) : LiveEvent(service), game(game) {}

// Its medallion and its popups still show them while they leave.  By then the event may have been made anew.
static Task<> ReleasePicturesLater(std::string event, Ref<EventService> service) {
    // The id is a copy because the event itself is gone when this goes on, and the service is
    // checked because it may be gone too.
    co_await Seconds(1);
    // An event made anew has the same id and so the same picture names. Removing them now would
    // take them from the new event.
    if (service && !service->GetEventById(event)) Engine::Current().pictures.Remove(event);
}

SharedEvent::~SharedEvent() { (void)ReleasePicturesLater(Id(), &service); }

// ---- What came with it ----

static const EventKey* FindKey(EventKeys keys, std::string_view name) {
    // Letter case counts here, between the code and the table. It is ignored only for the names
    // that the server wrote, in MemberOf.
    auto found = std::ranges::find(keys, name, &EventKey::name);
    return found == keys.end() ? nullptr : &*found;
}

// A key that the table lacks, or has with another kind, is a mistake in the code and throws. A
// member that the server left out is no error and comes back as null.
const Json& SharedEvent::Member(std::string_view key, EventKey::Kind kind) const {
    const EventKey* known = FindKey(Keys(), key);
    if (!known || known->kind != kind)
        throw std::logic_error(fmt::format("{} has no such key: {}", AnalyticName(), key));
    return EventContent::MemberOf(Components.view, key);
}

// Null, numbers and whole objects all become an empty text, so the readers below need just one
// test for a missing member.
static std::string TextOf(const Json& member) { return member.is_string() ? member.get<std::string>() : ""; }

// The server may name one of the game's own texts.  Its pictures may stand among the words, by their keys:
// <sprite name="CollectableIconGlyphmeshImageRel">
std::string SharedEvent::Text(std::string_view key) const {
    // The view gives an id, the id gives the event's own text, and that text may in turn be a key
    // of the game's tables.
    std::string text =
        LocalisationUtils::GetLocalisedTextFromKey(GetLocalisedText(TextOf(Member(key, EventKey::Text))));
    if (!text.contains("<sprite")) return text;
    // The quotation marks are part of the search, so a key that is the beginning of a longer one
    // does not match it. The key is replaced by the name that Picture returns, such as
    // "spring/icon", which also loads the picture.
    for (const EventKey& each : Keys())
        if (const std::string named = fmt::format("\"{}\"", each.name);
            each.kind == EventKey::Picture && text.contains(named))
            text = Replaced(std::move(text), named, '"' + Picture(each.name) + '"');
    return text;
}

void SharedEvent::ApplyOptionalSeasonalAssetsToGameObjectHierarchy(Ref<SceneObject> screen) const {
    // Folders are applied in the order of the table, and one without a downloaded archive is
    // passed over.
    for (const EventKey& key : Keys())
        if (key.kind == EventKey::Folder)
            if (const std::string folder = GetAssetPath(TextOf(Member(key.name, key.kind))); !folder.empty())
                DiskAssetContainer(folder).FindAndApplyToGameObjectHierarchy(screen);
}

// Tells only that the file has arrived. Document can still give null for it.
bool SharedEvent::HasFile(std::string_view key) const {
    return !GetAssetPath(TextOf(Member(key, EventKey::Data))).empty();
}

// A server may encrypt it, for those games that share a pass phrase with it.  Then a plain one was changed on the
// device.
Json SharedEvent::Document(std::string_view key) const {
    const std::string file = GetAssetPath(TextOf(Member(key, EventKey::Data)));
    if (file.empty()) return nullptr;  // its payload may have what belongs there
    const std::string stored = UnencryptedFileSystem("/").LoadFile(file).value_or("");
    const bool isPlain = stored.starts_with('{');
    // Events that start before encryption begins may still bring a plain document.
    if (isPlain && StartTime.ToEpochSeconds() >= game.encryptionBegins()) {
        Log(LogLevel::Error, fmt::format("{}: {} should be encrypted", Id(), key));
        return nullptr;
    }
    const std::string opened = isPlain ? "" : game.encryptedFiles->Decrypt(stored, file);
    try {
        return ParseJson(opened.empty() ? stored : opened);
    } catch (const DataError& error) {
        // A damaged document is logged and then treated like a missing one, so callers have to
        // test for null only.
        Log(LogLevel::Error, fmt::format("{}: {}: {}", Id(), key, error.what()));
        return nullptr;
    }
}

std::vector<std::string> SharedEvent::HampersIn(std::initializer_list<std::string_view> keys) const {
    std::vector<std::string> bundles;
    // A hamper called "gold" needs the bundle "Hampers_gold". Keys without a usable name add
    // nothing.
    for (std::string_view key : keys)
        if (const std::string hamper = Name(key); !hamper.empty()) bundles.push_back("Hampers_" + hamper);
    return bundles;
}

// There are two kinds of nothing here: an event that needs no bundles gets an empty dependency,
// while an empty optional means that its needs could not be resolved.
std::optional<ContentDependency> SharedEvent::PacksOfBundles() const {
    const auto [essential, optional] = AssetBundles();
    VirtualContentDependency need(Id());
    VirtualDependencyGenerators::AddEvent(need, essential, optional);
    return need.Requests().empty() ? ContentDependency() : need.TryResolve(game.content->ContentCatalogManager);
}

void SharedEvent::TryFailedBundlesAgain() const {
    if (auto packs = PacksOfBundles(); packs && !packs->Packs.empty())
        game.content->ContentPriorityProcessor.ClearErrorsOnContentDependency(*packs);
}

// More than a question: while packs are not usable, each call also moves them to the front of the
// downloads.
bool SharedEvent::HasAllRequiredAssetBundles() const {
    auto packs = PacksOfBundles();
    // Needs that cannot be resolved count as not there, so the event waits.
    if (!packs) return false;
    // Both lists must be empty. Content that the manifest lacks would otherwise pass for an event
    // that needs nothing.
    if (packs->Packs.empty() && packs->MissingContentInManifest.empty()) return true;
    if (game.content->ContentAvailabilityManager.IsUsable(*packs)) return true;
    game.content->ContentPriorityProcessor.SetPriorityToImmediateForDependency(*packs);
    return false;
}

// A name with a slash or backslash, or the name "..", comes back empty, as if the view had none.
// HampersIn then skips it.
std::string SharedEvent::Name(std::string_view key) const {
    std::string name = TextOf(Member(key, EventKey::Name));
    return name.find_first_of("/\\") == name.npos && name != ".." ? name : "";
}

std::string SharedEvent::Address(std::string_view key) const {
    std::string address = TextOf(Member(key, EventKey::Address));
    return address.starts_with("https://") ? address : "";
}

// Reads switches too, as 1 or 0. The fallback is used when the member is missing or is neither a
// number nor a boolean, but a key outside the table still throws.
double SharedEvent::Number(std::string_view key, double otherwise) const {
    const EventKey* known = FindKey(Keys(), key);
    const bool isSwitch = known && known->kind == EventKey::Switch;
    const Json& member = Member(key, isSwitch ? EventKey::Switch : EventKey::Number);
    if (member.is_boolean()) return member.get<bool>();
    return member.is_number() ? member.get<double>() : otherwise;
}

// Returns the name under which the engine holds the picture, and loads it on first use. Asset
// "icon" of event "spring" becomes "spring/icon", so events with equal asset ids do not meet.
std::string SharedEvent::Picture(std::string_view key) const {
    const std::string asset = TextOf(Member(key, EventKey::Picture));
    if (asset.empty()) return "";
    const std::string name = fmt::format("{}/{}", Id(), asset);
    Pictures& pictures = Engine::Current().pictures;
    // Two keys that name the same asset share one picture, with the border of whichever key was
    // asked for first.
    if (pictures.TryFind(name)) return name;
    const std::filesystem::path file = GetAssetPath(asset);
    // The key is certain to be in the table at this point, since Member has thrown otherwise, so
    // the result of FindKey can be used unchecked.
    auto picture =
        file.empty()
            ? nullptr
            : DiskAssetContainer(file.parent_path()).FindAssetAsSprite(file.filename(), FindKey(Keys(), key)->border);
    if (!picture) return "";  // as if the event had none
    ::Picture named = *picture;
    named.name = name;
    // Adding it under the event's id is what lets ReleasePictures drop all of them with one call.
    pictures.Add(std::move(named), Id());
    return name;
}

void SharedEvent::ReleasePictures() const { Engine::Current().pictures.Remove(Id()); }

// Checks the view in both directions: each key of the table against what the server sent, and each
// member sent against the table. It uses the same readers as the game, so what it accepts is what
// the game can show, and pictures are loaded on the way.
std::vector<std::string> SharedEvent::Complaints() const {
    std::vector<std::string> complaints;
    auto complain = [&](const EventKey& key, const std::string& what) {
        complaints.push_back(fmt::format("{} {}", key.name, what));
    };
    for (const EventKey& key : Keys()) {
        const Json& member = Member(key.name, key.kind);
        // A folder or a name may be missing whatever the table says. If it is there, a name still
        // has to be a valid one.
        const bool isOptional = key.isOptional || key.kind == EventKey::Folder || key.kind == EventKey::Name;
        if (member.is_null() || member == "") {
            if (!isOptional) complain(key, "is missing");
        } else if (key.kind == EventKey::Text && Text(key.name).empty()) {
            complain(key, "has no text");
        } else if (key.kind == EventKey::Picture) {
            const auto picture = Engine::Current().pictures.TryFind(Picture(key.name));
            if (!picture)
                complain(key, "has no picture");
            else if (!key.border.Fits(*picture))
                complain(key, "is not drawn for the borders " + key.border.ToText());
        } else if (key.kind == EventKey::Data && Document(key.name).is_null()) {
            complain(key, "has no sound document");
        } else if (key.kind == EventKey::Name && Name(key.name).empty()) {
            complain(key, "is no name");
        } else if (key.kind == EventKey::Address && Address(key.name).empty()) {
            complain(key, "is no https address");
        }
    }
    // Finds misspelt members, which the first loop reports at most as a missing key. Letter case
    // is ignored, as it is when the view is read.
    if (Components.view.is_object())
        for (auto& [name, value] : Components.view.items())
            if (!name.starts_with("Dialogue[")  // what the mascot says is named in the event's own document
                && std::ranges::none_of(Keys(),
                                        [&](const EventKey& key) { return EqualsIgnoringCase(key.name, name); }))
                complaints.push_back(name + " is no key of this type");
    return complaints;
}

// The result is always one of the four listed. The value must match exactly, so "Blue" gives
// "berry", though the member's own name may be in any letter case.
std::string SharedEvent::Colour() const {
    const std::string colour = TextOf(EventContent::MemberOf(CustomPayload(), "color"));
    static constexpr std::string_view colours[] = {"berry", "grape", "orange", "blue"};
    return std::ranges::find(colours, colour) == std::end(colours) ? "berry" : colour;
}

void SharedEvent::Open(Ref<AbstractPopupController> popup) {
    openPopup = popup;
    CurrentScene().PopupManager->Open(popup);
}

// ---- Where it stands ----

bool SharedEvent::HasReachedVisibilityLevel(bool withoutOne) const {
    // An event without this criterion leaves the answer to the caller, who passes what should hold
    // then.
    const std::optional<int> level = Components.Criterion("visibility-level");
    return level ? game.player->ReachedLevel() >= *level : withoutOne;
}

// ---- What is collected ----

int SharedEvent::CalculateQuantityToCollect(GmcEventCollectibleType type, int baseQuantity) const {
    return std::ranges::any_of(Collectibles(), [&](const auto& one) { return one.Type == type; }) ? baseQuantity : 0;
}

// Works out the amount in a fixed order: the type's own rule, then doubling, then the room that is
// left. The amount is tested again at the end because that room can be zero.
void SharedEvent::TryAddCollectibles(GmcEventCollectibleType type, int baseQuantity, AddingCollectibles how) {
    if (!CanAddCollectibles()) return;
    // An exact amount skips the rule that a type may have for quantities, but the loop below still
    // wants a collectible of this type.
    int quantity = how.isExact ? baseQuantity : CalculateQuantityToCollect(type, baseQuantity);
    if (quantity < 1) return;
    if (auto doubling = DoubleReward(); doubling && !how.isSilent)
        quantity = doubling->GetMultipliedRewardValue(quantity);
    // The limit comes after doubling. With at most 100 and 93 collected, a doubled 10 adds 7.
    quantity = std::min(quantity, MostCollectibles() - Collected());
    if (quantity < 1) return;
    for (const EventCollectible& collectible : Collectibles()) {
        if (collectible.Type != type) continue;
        if (!Items.CollectItemById(CollectibleId, unsigned(quantity)))
            throw std::logic_error("its data lists no collectable-item");
        // This count is what the medallion has yet to show. A silent addition is collected without
        // it.
        if (collectible.UseGenericCollectibleProcessing && !how.isSilent)
            GetSavedDataOfType<QJBaseEventSaveData>().UnprocessedCollectibles[CollectibleId] += quantity;
    }
}

void SharedEvent::TryDeductCollectibles(GmcEventCollectibleType type, int quantity) {
    if (quantity > 0 && std::ranges::any_of(Collectibles(), [&](const auto& one) { return one.Type == type; }))
        Items.ConsumeItemById(CollectibleId, unsigned(quantity));
}

// Pays once under a receipt and then has the caller's `mark` record it. A refusal returns before
// anything is marked, so the reward stays open for another try.
GrantResult SharedEvent::Pay(const std::string& what, const std::vector<RewardPayout>& payouts, RewardType type,
                             const std::function<void()>& mark) const {
    const std::string giver = HamperContents::GiftSenderOf(type, /*otherwise=*/"Info[Inbox_Event]");
    const bool paysAny = game.payouts->CanPayAnyOf(payouts);
    // Even with nothing payable the receipt is handed over, with an empty list, because the answer
    // also tells whether it was refused or paid elsewhere.
    const GrantResult result =
        game.payouts->GrantPayouts(paysAny ? payouts : std::vector<RewardPayout>(), type, giver, ReceiptOf(what));
    if (result == GrantResult::Refused) return result;
    // If this version can pay none of the payouts, they are put aside under the same receipt,
    // unless they were paid elsewhere.
    if (!paysAny && result != GrantResult::PaidElsewhere) game.payouts->KeepForLaterVersion(payouts, ReceiptOf(what));
    // Marking comes before the request to write, so that the save holds the mark along with the
    // payout.
    mark();
    game.player->RequestWriteProgressSaveDataToExternal("An event has paid", {.immediate = true});
    // When nothing could be paid, the caller hears AlreadyPaid, since there is nothing to show the
    // player.
    return paysAny ? result : GrantResult::AlreadyPaid;
}

bool SharedEvent::IsPaidElsewhere(const std::string& what) const {
    return game.inventory->IsPaidElsewhere(ReceiptOf(what));
}

// Marks as claimed, without paying again, the rewards whose receipt shows a payment elsewhere.
void SharedEvent::TakeUpClaims() {
    for (const EventReward& reward : Progress.Rewards)
        if (Progress.IsClaimable(reward.Id) && IsPaidElsewhere(reward.Id)) Progress.Claim(reward.Id);
}

bool SharedEvent::TryPayCoins(int price, int purchase) const {
    // Purchase 3 at 50 coins on device "d1" in event "spring" gives "spring/purchase-d1-3/50". The
    // same number and price give the same receipt, so the caller must count on for a new purchase.
    // A price of zero succeeds without touching the inventory.
    const std::string receipt =
        fmt::format("{}/purchase-{}-{}/{}", Id(), service.PlayerState.deviceId(), purchase, price);
    return price == 0 || game.inventory->TryPayOnce({"Coin", price}, receipt);
}

int SharedEvent::Unprocessed() const {
    const auto& counts = GetSavedDataOfType<QJBaseEventSaveData>().UnprocessedCollectibles;
    // Searching, instead of indexing, keeps a mere question from adding an entry to the save.
    auto found = counts.find(CollectibleId);
    return found == counts.end() ? 0 : found->second;
}

Routine SharedEvent::ShowCollected(Ref<EventMedallion> medallion) {
    // The counts are cleared before the medallion moves, so a movement that is cut short is not
    // shown again. Unprocessed gives zero from here on.
    GetSavedDataOfType<QJBaseEventSaveData>().UnprocessedCollectibles.clear();
    co_await medallion->MoveToProgress();
}

Ref<DoubleCollectableEvent> SharedEvent::DoubleReward() const {
    // Empty for types that take no doubling, and TryAddCollectibles then leaves the amount as it
    // is.
    return TakesDoubleRewards() ? DoubleRewardFor(service, EventType()) : nullptr;
}

std::vector<BoardObjective> SharedEvent::ObjectivesOnBoard() const { return {}; }

// True once for news of this type. Taking it empties the whole inbox, so notifications of other
// types go with it.
bool SharedEvent::TakeNews(const char* type) {
    if (!Inbox.HasPendingNotificationsOfType(type)) return false;
    Inbox.ConsumeAllNotifications();
    return true;
}

void SharedEvent::FireInteractionAnalytic(const std::string& context, const std::string& outcome) const {
    // Goal and progress come from the event's own type, so the signal has one shape for all of
    // them.
    const Reached reached = ReachedForAnalytics();
    Fire(EventInteractionSignal{AnalyticName(), context, reached.goal, reached.progress, outcome});
}
