#pragma once
#include "EventContent.h"
#include "EventKeys.h"
#include "engine/Screen.h"
#include "game/hub/IHubEvents.h"
#include "game/records/GMCEventType.h"
#include "game/records/GmcEventCollectibleType.h"
#include "game/records/Reward.h"
#include "game/save/IPlayerInventory.h"
#include "packages/EventService/EventService.h"

class AbstractPopupController;
class BoardRows;
class DoubleCollectableEvent;
class EncryptedFileSystem;
class EventMedallion;
class GameIapService;
class IGiveawayAdapter;
class LeaderboardsService;
class Player;
class PlayerInventory;
class QJContentSystem;
class QJEventService;
class RewardPayoutCollectionHelper;
class SharedEvent;
struct BoardObjective;
struct ContentDependency;
struct MedallionFace;
struct SocialServices;

// What events need of the game.  The start-up fills it before the first event is made.
struct EventSurroundings {
    Ref<Player> player;
    Ref<RewardPayoutCollectionHelper> payouts;
    Ref<PlayerInventory> inventory;  // for what is paid with a receipt
    Ref<GameIapService> store;
    Ref<QJContentSystem> content;
    Ref<EncryptedFileSystem> encryptedFiles;
    std::function<int()> encryptionBegins = [] { return INT_MAX; };  // an event that starts later has no plain files
    std::function<int(const SharedEvent&)> countedOnBoard = [](auto&) { return 0; };  // in the present or last level
    std::function<LevelSelectionUI()> levelDifficulty = [] { return LevelSelectionUI::Default; };
    std::function<bool()> isPlayingMiniGame = [] { return false; };

    // ---- For events that rank players ----
    Ref<LeaderboardsService> boards;
    Ref<const BoardRows> boardRows;    // what the screen shows of a player's or clan's row
    Ref<const SocialServices> social;  // his clan
    Ref<const QJEventService> settingsEvents;
    std::function<Task<>()> publishScores;  // to the server, which ranks them
    std::function<int()> boardRefreshSeconds = [] { return 60; };

    Ref<IGiveawayAdapter> giveaways;  // the server's prize draws

    // Events that know of the level that this run has begun, by their ids: they may be made anew in the middle of it.
    std::shared_ptr<std::set<std::string>> openLevels = std::make_shared<std::set<std::string>>();
};

// Packs of content that an event needs beside its own pictures: "Hampers_Breakfast" is EVENTS_HAMPERS_BREAKFAST_ASSETS.
struct EventBundles {
    std::vector<std::string> essential, optional;
};

// What levels and other features can give to an event.
struct EventCollectible {
    GmcEventCollectibleType Type;
    bool UseGenericCollectibleProcessing = false;       // home flies what was added to the medallion
    std::string CollectibleProcessingFxName = "Event";  // a type of data/Frames/Collections.xml
};

struct AddingCollectibles {
    bool isExact = false;   // the event does not decide how many it makes of them
    bool isSilent = false;  // home flies nothing, and no double reward counts: for what was bought, say
};

struct QJBaseEventSaveData : EventRecord {
    static constexpr auto Name = "QJBaseEventSaveData";
    std::map<std::string, int> UnprocessedCollectibles;  // which home has yet to fly to the medallion
    int cachedScore = 0;
    void List(RecordMembers& members) override {
        members.NotShown("UnprocessedCollectibles", UnprocessedCollectibles);
        members.Grows("cachedScore", cachedScore);
    }
};

// Base of the game's types of events.  README.md shows how one is made.
class SharedEvent : public LiveEvent, public ILevelResultListener {
public:
    static constexpr auto CollectibleId = "collectable-item";  // how each event's data calls what it collects
    SharedEvent(EventService& service, const EventSurroundings& game);
    ~SharedEvent() override;

    // ---- What its type is ----
    virtual GMCEventType EventType() const = 0;
    virtual EventKeys Keys() const = 0;
    virtual std::vector<MedallionFace> Medallion() = 0;
    virtual bool HasMedallion() const { return true; }  // false: home has a place of its own for the event
    virtual std::vector<EventCollectible> Collectibles() const { return {}; }
    virtual std::vector<GMCEventType> RelatedMedallionEventTypes() const { return {}; }  // hidden while its own shows
    virtual bool MultipleEventInstancesAllowed() const { return false; }
    virtual bool TakesDoubleRewards() const { return true; }
    virtual std::string AnalyticName() const { return Type().Name; }
    // What analytics know of the player here.  EventUserProperties says which of several events of one type are asked.
    virtual void AddUserProperties(Json&) const {}

    // ---- What came with it ----
    std::string Text(std::string_view key) const;     // in the player's language; empty without one
    std::string Picture(std::string_view key) const;  // the name under which images and texts find it
    std::string Name(std::string_view key) const;     // which leads to no other folder
    std::string Address(std::string_view key) const;  // empty unless it is an https address
    Json Document(std::string_view key) const;        // null without a sound one
    bool HasFile(std::string_view key) const;         // of a document: the catalogue lists it
    template<class T> bool TryRead(std::string_view key, T& record) const {  // a document; throws DataError
        const Json document = Document(key);
        if (document.is_object()) EventContent::Read(document, record);
        return document.is_object();
    }
    double Number(std::string_view key, double otherwise = 0) const;
    bool Switch(std::string_view key) const { return Number(key) != 0; }
    void ApplyOptionalSeasonalAssetsToGameObjectHierarchy(Ref<SceneObject> screen) const;
    std::string Colour() const;  // "berry", "grape", "orange" or "blue": that of its panels, ribbons and headers
    virtual std::vector<std::string> Complaints() const;  // about its content, for the check of the calendar
    void ReleasePictures() const;                         // they load again when they are asked for
    virtual EventBundles AssetBundles() const { return {}; }
    bool
    HasAllRequiredAssetBundles() const;  // a rule for leaving the first state; it has those that are missing fetched
    void TryFailedBundlesAgain() const;  // the device may have room by now

    // ---- Where it stands ----
    virtual bool IsVisible() const { return true; }
    virtual bool IsActive() const { return IsVisible() && !IsEventEnded(); }
    bool IsEventStarted() const { return Now() > StartTime; }
    bool IsEventEnded() const { return Now() > EndTime; }
    bool IsEventOffline() const { return service.IsOffline(); }
    bool HasReachedVisibilityLevel(bool withoutOne = false) const;  // withoutOne: the answer if the event has none

    // ---- What is collected ----
    virtual bool CanAddCollectibles() const { return Category() == EventStateCategory::Active && !IsEventEnded(); }
    virtual int CalculateQuantityToCollect(GmcEventCollectibleType type, int baseQuantity) const;
    virtual void TryAddCollectibles(GmcEventCollectibleType type, int baseQuantity, AddingCollectibles how = {});
    virtual int MostCollectibles() const { return INT_MAX; }  // also with a double reward
    void TryDeductCollectibles(GmcEventCollectibleType type, int quantity);
    int Collected() const { return Items.TryGetCollectedItemValue(CollectibleId).value_or(0); }
    int CollectedAndShown() const { return Collected() - Unprocessed(); }
    int Unprocessed() const;
    virtual std::string GetCollectibleSprite() const { return ""; }  // what flies; empty: the picture of its kind
    virtual bool IsEventFlowRequired() const { return false; }       // shows something at home also without new items
    // What follows when new items have flown to the medallion, and its ring still stands where it was.
    virtual Routine ShowCollected(Ref<EventMedallion> medallion);
    virtual bool HasCollectablesToLose() const { return false; }
    virtual void GetPotentialCollectables(WinLoseItems&, const AcceptedIcons&) const {}

    virtual std::vector<BoardObjective> ObjectivesOnBoard() const;  // what is counted on the boards of main levels
    virtual void SubmitObjectiveProgress(int /*count*/) {}          // the level is won; also with 0
    Ref<DoubleCollectableEvent> DoubleReward() const;               // that now runs for this type; mostly empty

    // ---- What it pays ----
    // Pays once what the player has earned here, then has `mark` note that, and saves both in one frame.  `what` names
    // it among all that this event pays.  Refused: nothing has changed, and it can be tried again.  What only a later
    // version can pay waits for it in the depot; if that is all, there is nothing to show, as if it had been paid.
    GrantResult Pay(const std::string& what, const std::vector<RewardPayout>& payouts, RewardType type,
                    const std::function<void()>& mark) const;
    std::string ReceiptOf(const std::string& what) const { return Id() + "/" + what; }

    // ---- What it shows ----
    // Opens a popup, which remembers from where: "Medallion".
    template<class T> Ref<T> OpenPopup(const std::string& context, const char* path = T::PopupPath) {
        auto popup = LoadScreen<T>(path);
        popup->Setup(this, context);
        Open(popup);
        return popup;
    }
    bool HasOpenPopup() const { return bool(openPopup); }
    bool HasFailedToPay = false;             // a prize, in this run: home no longer opens it by itself
    virtual void DoInitialisationTasks() {}  // whenever its medallion is made
    virtual Task<> Refresh() { co_return; }  // the game has gone online
    struct Reached {
        int goal = 0, progress = 0;
    };
    virtual Reached ReachedForAnalytics() const { return {}; }
    void FireInteractionAnalytic(const std::string& context, const std::string& outcome) const;

protected:
    // Marks what is claimable here, and paid on another device.  A type that pays more than its rewards has its own.
    void TakeUpClaims() override;
    bool IsPaidElsewhere(const std::string& what) const;
    // Of its own money, for one purchase: nobody pays twice when the game is killed before the purchase is saved.
    bool TryPayCoins(int price, int purchase) const;
    std::vector<std::string> HampersIn(std::initializer_list<std::string_view> keys) const;  // their packs
    bool TakeStartNews() { return TakeNews(Notification::EventStarted); }
    bool TakeNews(const char* type);  // a popup's reason to open by itself
    const EventSurroundings& game;

private:
    const Json& Member(std::string_view key, EventKey::Kind kind) const;
    std::optional<ContentDependency> PacksOfBundles() const;  // nothing until the catalogue is ready
    void Open(Ref<AbstractPopupController> popup);
    Ref<AbstractPopupController> openPopup;
};
