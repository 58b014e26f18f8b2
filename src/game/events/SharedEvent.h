#pragma once
#include "EventKeys.h"
#include "engine/Screen.h"
#include "game/hub/IHubEvents.h"
#include "game/match/GMCEventType.h"
#include "game/records/GmcEventCollectibleType.h"
#include "packages/EventService/EventService.h"

class AbstractPopupController;
class DoubleCollectableEvent;
class GameIapService;
class Player;
class RewardPayoutCollectionHelper;
struct BoardObjective;
struct MedallionFace;

// What events need of the game.  The start-up fills it before the first event is made.
struct EventSurroundings {
    Ref<Player> player;
    Ref<RewardPayoutCollectionHelper> payouts;
    Ref<GameIapService> store;
};

// What levels and other features can give to an event.
struct EventCollectible {
    GmcEventCollectibleType Type;
    std::string PublicScoreName = "";              // under which the player's profile shows the count
    bool UseGenericCollectibleProcessing = false;  // home flies what was added to the medallion
    std::string CollectibleProcessingFxName = "";
};

struct QJBaseEventSaveData : Described {
    static constexpr auto Name = "QJBaseEventSaveData";
    std::map<std::string, int> UnprocessedCollectibles;  // which home has yet to show
    int cachedScore = 0;
    void Describe(Fields& fields) override {
        fields("UnprocessedCollectibles", UnprocessedCollectibles);
        fields("cachedScore", cachedScore);
    }
};

// Base of the game's types of events.  README.md shows how one is made.
class SharedEvent : public LiveEvent, public ILevelResultListener {
public:
    static constexpr auto CollectibleId = "collectable-item";  // how each event's data calls what it collects
    SharedEvent(EventService& service, const EventSurroundings& game) : LiveEvent(service), game(game) {}
    ~SharedEvent() override;

    // ---- What its type is ----
    virtual GMCEventType EventType() const = 0;
    virtual EventKeys Keys() const = 0;
    virtual std::vector<MedallionFace> Medallion() = 0;
    virtual std::vector<EventCollectible> Collectibles() const { return {}; }
    virtual std::vector<GMCEventType> RelatedMedallionEventTypes() const { return {}; }  // hidden while its own shows
    virtual bool MultipleEventInstancesAllowed() const { return false; }
    virtual bool TakesDoubleRewards() const { return true; }
    const std::string& AnalyticName() const { return Type().Name; }

    // ---- What came with it ----
    std::string Text(std::string_view key) const;     // in the player's language; empty without one
    std::string Picture(std::string_view key) const;  // the name under which images and texts find it
    std::string Folder(std::string_view key) const;   // empty unless it is installed
    std::string Name(std::string_view key) const;     // which leads to no other folder
    double Number(std::string_view key, double otherwise = 0) const;
    bool Switch(std::string_view key) const { return Number(key) != 0; }
    std::string Colour() const;  // "berry", "grape", "orange" or "blue": that of its panels, ribbons and headers
    virtual std::vector<std::string> Complaints() const;  // about its content, for the check of the calendar
    void ReleasePictures() const;                         // they load again when they are asked for

    // ---- Where it stands ----
    virtual bool IsVisible() const { return true; }
    virtual bool IsActive() const { return IsVisible() && !IsEventEnded(); }
    bool IsEventStarted() const { return Now() > StartTime; }
    bool IsEventEnded() const { return Now() > EndTime; }
    bool HasReachedVisibilityLevel() const;  // false if the event has none

    // ---- What is collected ----
    bool CanAddCollectibles() const { return Category() == EventStateCategory::Active && !IsEventEnded(); }
    virtual int CalculateQuantityToCollect(GmcEventCollectibleType type, int baseQuantity) const;
    void TryAddCollectibles(GmcEventCollectibleType type, int baseQuantity, bool isExact = false);
    virtual bool HasCollectablesToLose() const { return false; }
    virtual void GetPotentialCollectables(WinLoseItems&, const AcceptedIcons&) const {}

    virtual std::vector<BoardObjective> ObjectivesOnBoard() const;  // what is counted on the boards of main levels
    virtual void SubmitObjectiveProgress(int /*count*/) {}          // the level is won; also with 0
    Ref<DoubleCollectableEvent> DoubleReward() const;               // that now runs for this type; mostly empty

    // ---- What it shows ----
    // Opens a popup, which remembers from where: "MedallionTapped".
    template<class T> Ref<T> OpenPopup(const std::string& context, const char* path = T::PopupPath) {
        auto popup = LoadScreen<T>(path);
        popup->Setup(this, context);
        Launch(popup);
        return popup;
    }
    bool HasOpenPopup() const { return bool(openPopup); }
    virtual void DoInitialisationTasks() {}  // whenever its medallion is made
    virtual Task<> Refresh() { co_return; }  // the game has gone online
    struct Reached {
        int goal = 0, progress = 0;
    };
    virtual Reached ReachedForAnalytics() const { return {}; }
    void FireInteractionAnalytic(const std::string& context, const std::string& outcome) const;

protected:
    const EventSurroundings& game;

private:
    const Json& Member(std::string_view key, EventKey::Kind kind) const;
    void Launch(Ref<AbstractPopupController> popup);
    Ref<AbstractPopupController> openPopup;
};
