/*
 * Turns collection requests into flights of items and reports their progress through the request's
 * callbacks. A request is entered in `requests` until it has ended and in `collectionQueue` until
 * its turn, when one routine launches its items. That routine waits for launches, not landings, so
 * items of two requests may be in the air together. Arrivals come back through Land, which counts
 * them and ends the request at the last one.
 */
#include "CollectionManager.h"

#include "game/framework/Refs.h"
#include "game/framework/widgets/RewardSpriteConfig.h"

static constexpr float restThatEndsARow = 2, hastePerRequest = 0.35f;

static void RunCollectionCallback(const CollectionInfo::Callback& callback) {
    if (callback) Guard("CollectionManager", callback);
}

static std::string PictureOfCollection(const CollectionDefinition& kind) {
    if (!kind.imagePath.empty() || !Project().RewardSpriteConfig) return kind.imagePath;
    return Project().RewardSpriteConfig->GetSpriteForItem(kind.type);
}

void CollectionDefinition::Describe(Fields& fields) {
    fields("type", type);
    fields("vfxResourcePath", vfxResourcePath);
    fields("imagePath", imagePath);
    fields("vfxSpacing", vfxSpacing);
    fields("quantityLimit", quantityLimit);
}

// The piece count grows with the logarithm to base 7, and the value is rounded up, so the pieces
// may add up to more than the amount. For 100 the logarithm is about 2.37, giving 2 * 2 + 2 = 6
// pieces of 99 / 6 + 1 = 17, together 102.
std::pair<int, int> CollectionManager::GetBlockCoinValueAndQuantity(int amount) {
    if (amount <= 0) return {0, 0};
    int pieces = 2 * int(std::nearbyint(std::log(float(amount)) / std::log(7.0f))) + 2;
    return {pieces, (amount - 1) / pieces + 1};
}

void CollectionManager::CollectItem(CollectionInfo info, bool isInstant) {
    // Entered before the check for activity, because End runs OnEnded only for a request that it
    // finds in this list.
    Shared request = requests.emplace_back(std::make_shared<Request>(std::move(info)));
    if (!IsActive()) return EndWithoutFlight(request);
    collectionQueue.push_back(request);
    if (!isPlaying) StartRoutine(PlayQueue(isInstant));
}

void CollectionManager::Update(float seconds) {
    restSeconds = IsIdle() ? restSeconds + seconds : 0;
    if (restSeconds > restThatEndsARow) inARow = 0;
}

Routine CollectionManager::PlayQueue(bool isInstant) {
    isPlaying = true;
    while (!collectionQueue.empty()) {
        Shared request = collectionQueue.front();
        collectionQueue.pop_front();
        // Only the first request of this run can be instant; those queued behind it keep their
        // spacing.
        co_await Play(request, std::exchange(isInstant, false));
    }
    isPlaying = false;
}

Routine CollectionManager::Play(Shared request, bool isInstant) {
    const CollectionInfo& info = request->info;
    RunCollectionCallback(info.OnStarted);
    auto kind = std::ranges::find(definition, info.type, &CollectionDefinition::type);
    // With no item to launch, Land would never be reached, so the request has to be ended here.
    if (kind == definition.end() || info.vfxQuantity <= 0) {
        co_await NextFrame();
        co_return EndWithoutFlight(request);
    }
    float spacing = info.vfxSpacing > 0 ? info.vfxSpacing : kind->vfxSpacing;
    request->count = kind->quantityLimit > 0 ? std::min(kind->quantityLimit, info.vfxQuantity) : info.vfxQuantity;
    bool isMassing = request->count >= minimumCollectionQuantityForMassing;
    ++inARow;
    for (int index = 0; index < request->count; ++index) {
        co_await Launch(request, *kind, index, isMassing);
        if (!isInstant) co_await Seconds(spacing);
    }
    // Massing items gather before they travel, so the next request holds back longer: 5 items at
    // 0.06 seconds add 0.3 seconds.
    if (isMassing && !isInstant) co_await Seconds(spacing * float(request->count));
}

Routine CollectionManager::Launch(Shared request, CollectionDefinition kind, int index, bool isMassing) {
    Ref<UICollectionVFX> item = kind.vfxResourcePath.Create(Object());
    if (!item) {
        Log(LogLevel::Error, "[CollectionManager] Vfx is null!");
        co_await Seconds(0.5);
        // Counts the missing item as landed, since the request ends only when `landed` reaches
        // `count`.
        co_return Land(request, index);
    }
    const CollectionInfo& info = request->info;
    // The first request in a row flies at factor 1, the third at 1 + 0.35 * 2 = 1.7.
    item->Hurry(1 + hastePerRequest * float(inARow - 1));
    item->ShowPicture(PictureOfCollection(kind), nullptr);
    item->ShowPicture(info.imagePath, info.spriteSwap);
    auto onArrival = [self = Ref(this), request, index] {
        if (self) self->Land(request, index);
    };
    item->Init({info.start, info.startPos}, {info.end, info.endPos}, onArrival, isMassing,
               info.travelAnimationOverride);
}

void CollectionManager::Land(const Shared& request, int index) {
    const CollectionInfo& info = request->info;
    // The index is the order of launch, not of arrival. Of three items without an OnFirstComplete,
    // items 0 and 1 run OnAnyComplete and item 2 runs OnLastComplete if that is set.
    if (index == 0 && info.OnFirstComplete)
        RunCollectionCallback(info.OnFirstComplete);
    else if (index == request->count - 1 && info.OnLastComplete)
        RunCollectionCallback(info.OnLastComplete);
    else
        RunCollectionCallback(info.OnAnyComplete);
    if (++request->landed == request->count) End(request);
}

void CollectionManager::EndWithoutFlight(const Shared& request) {
    const CollectionInfo& info = request->info;
    RunCollectionCallback(info.OnLastComplete ? info.OnLastComplete : info.OnFirstComplete);
    End(request);
}

void CollectionManager::End(const Shared& request) {
    // Erasing first makes a second End do nothing, and lets OnEnded already see the manager
    // without this request.
    if (std::erase(requests, request)) RunCollectionCallback(request->info.OnEnded);
}

void CollectionManager::Disabled() {
    // Left true, this would make a later CollectItem queue its request without starting a routine.
    isPlaying = false;
    collectionQueue.clear();
    for (auto& item : Object().GetAll<UICollectionVFX>(true)) item->Object().Destroy();
    // Walks a copy, because End erases from `requests` and its callback may add to it.
    for (const Shared& request : std::vector(requests)) End(request);
}

void CollectionManager::Describe(Fields& fields) {
    fields("definition", definition);
    fields("minimumCollectionQuantityForMassing", minimumCollectionQuantityForMassing);
}
