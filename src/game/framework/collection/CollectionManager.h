#pragma once
#include "UICollectionVFX.h"
#include "engine/Template.h"

// A request to fly items of one type to the counter or button that receives them.
struct CollectionInfo {
    using Callback = std::function<void()>;

    std::string type;             // selects the definition: "Coin", "XP"
    Ref<SceneObject> start, end;  // followed while they exist; the end bumps at each landing
    Vec2 startPos, endPos;        // on the canvas, where there is no such object
    float vfxSpacing = 0;         // seconds between two items; 0 takes the definition's
    int vfxQuantity = 1;          // the definition may limit it

    // Each landing runs one of these.  A single item runs only the first, if that is set.  When nothing flies, the last
    // runs, or else the first.
    Callback OnFirstComplete, OnAnyComplete, OnLastComplete;
    Callback OnStarted;
    Callback OnEnded;  // exactly once: after the last landing, or when the scene ends before that

    std::string imagePath;                      // a picture's name, in place of the type's own
    std::shared_ptr<const Picture> spriteSwap;  // wins over that
    std::string travelAnimationOverride;
};

struct CollectionDefinition {
    std::string type;
    Template<UICollectionVFX> vfxResourcePath = {"Prefabs/UI/Collection/FlyingItem"};
    std::string imagePath;  // without one: the item's picture in the RewardSpriteConfig
    float vfxSpacing = 0.06f;
    int quantityLimit = 0;  // 0: none
    void Describe(Fields& fields);
};

// Flies collected items across the scene, one request after another.  The more follow each other, the faster they fly,
// so that a player with many events does not wait for long.  A callback that throws is logged and stops nothing.  Each
// scene has one, from Frames/Collections: CurrentScene().CollectionManager.
class CollectionManager : public Component {
public:
    // Plays now, or after the requests before it.  With `isInstant` a request that plays now starts all items at once.
    void CollectItem(CollectionInfo info, bool isInstant = false);
    bool IsIdle() const { return requests.empty(); }  // nothing waits or flies

    // Splits coins into flying pieces.  Returns their number and the value of one; together they cover the amount.
    static std::pair<int, int> GetBlockCoinValueAndQuantity(int amount);

    void Update(float seconds) override;
    void Disabled() override;
    void Describe(Fields& fields) override;

private:
    struct Request {
        CollectionInfo info;
        int count = 0, landed = 0;
    };
    using Shared = std::shared_ptr<Request>;

    Routine PlayQueue(bool isInstant);
    Routine Play(Shared request, bool isInstant);
    Routine Launch(Shared request, CollectionDefinition kind, int index, bool isMassing);
    void Land(const Shared& request, int index);
    void EndWithoutFlight(const Shared& request);
    void End(const Shared& request);

    std::vector<CollectionDefinition> definition;
    int minimumCollectionQuantityForMassing = 3;
    std::vector<Shared> requests;  // that have not ended
    std::deque<Shared> collectionQueue;
    bool isPlaying = false;
    int inARow = 0;  // requests without a rest between them
    float restSeconds = 0;
};
