/*
 * Small scenes that put the framework's components to work: timers, meters, flights, a camera,
 * curtains, reactive lists and loading. Each sample names its scene objects in Describe and sets
 * itself going in Started. Four of them then run an endless routine, the camera answers touches,
 * and the loading sample runs through once per call of Load. The classes are local to this source,
 * so RegisterComponentSamples is what makes them known outside it, by name.
 */
#include "ComponentSamples.h"

#include "engine/Engine.h"
#include "engine/Template.h"
#include "engine/Touches.h"
#include "engine/Widgets.h"
#include "game/framework/assets/ResourceUtils.h"
#include "game/framework/assets/SpriteAssetCollection.h"
#include "game/framework/effects/AnimatedMessagingGameComponent.h"
#include "game/framework/effects/ArcingSelfDestructor.h"
#include "game/framework/effects/ParticleSystemManager.h"
#include "game/framework/effects/SideMapTransition.h"
#include "game/framework/effects/UIGemGlowComponent.h"
#include "game/framework/layout/CameraController.h"
#include "game/framework/progress/LinearProgressMeter.h"
#include "game/framework/progress/SliderController.h"
#include "game/framework/text/AnimatedText.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/time/TimerLabel.h"
#include "game/framework/utilities/Callback.h"
#include "game/framework/utilities/CoroutineUtils.h"
#include "game/framework/utilities/KavonSerializedDictionary.h"
#include "game/framework/utilities/Reactive.h"
#include "game/framework/widgets/ListView.h"

namespace {
// A meter that fills, and a number that changes in the middle of its clip each time it is full.
class SwitchesSample : public Component {
public:
    void Started() override {
        countdown.emplace(timeLeft);
        // The end of one countdown starts the next, so the label keeps counting.
        countdown->OnTimerCompleteEvent.Add(this, &SwitchesSample::StartCountdown);
        StartCountdown();
        // The mark stays put while Cook fills the same bar, which reaches it after about 2.1 of
        // the 3 seconds.
        heat->AttachObjectAtPercentage(0.7f, *boilingPoint);
        StartRoutine(Cook());
    }
    // The countdown is a plain member, so this component has to drive it. It is empty until
    // Started has filled it.
    void Update(float) override { countdown->Update(); }
    void Describe(Fields& fields) override {
        fields("timeLeft", timeLeft).Required();
        fields("meter", meter).Required();
        fields("portions", portions).Required();
        fields("heat", heat).Required();
        fields("boilingPoint", boilingPoint).Required();
    }

private:
    void StartCountdown() { countdown->StartTimer(TimeUtils::GetUtcNow() + 90, TimeFormatType::CompactMinuteSecond); }
    Routine Cook() {
        // A round lasts about 3.8 seconds: 3 to fill and 0.8 at rest while highlighted.
        for (int cooked = 1;; ++cooked) {
            meter->Unhighlight(/*isInstant=*/false);
            // Not awaited, so the indicator fades in during the first tenth of the filling.
            meter->FadeInProgressIndicator(0.3f);
            co_await CoroutineUtils::NormalisedTimeFunction(3, [this](float part) {
                meter->SetProgress(part);
                heat->SetValue(part);
            });
            meter->Highlight(/*isInstant=*/false);
            portions->SetStringWithAnimation(std::to_string(cooked));
            co_await Seconds(0.8);
        }
    }

    Ref<Label> timeLeft;
    Ref<LinearProgressMeter> meter;
    Ref<AnimatedText> portions;
    Ref<SliderController> heat;
    Ref<SceneObject> boilingPoint;
    std::optional<CountdownTimerView> countdown;
};

// Vegetables fly into a pot.
class FlightsSample : public Component {
public:
    void Started() override {
        // The pot sends its messages by name. This one passes on a path and the object that sent
        // it, and the effects manager makes the particles there.
        pot->RegisterMessageCallbacks(
            std::make_shared<AnimatedMessagingGameComponent::Callbacks>(AnimatedMessagingGameComponent::Callbacks{
                {"createParticleFX", [this](const std::string& path, SceneObject& invokingObject) {
                     effects->CreateParticleFX(path, invokingObject);
                 }}}));
        // Both listen to the same landing, but ShineOnce takes itself off after the first, while
        // Splash answers each one.
        landed.Add(this, &FlightsSample::Splash);
        landed.Add(this, &FlightsSample::ShineOnce);
        StartRoutine(Throw());
    }
    void Describe(Fields& fields) override {
        fields("sky", sky).Required();
        fields("pot", pot).Required();
        fields("glow", glow).Required();
        fields("effects", effects).Required();
        fields("vegetable", vegetable).Required();
    }

private:
    Routine Throw() {
        for (int side = 1;; side = -side) {
            // The side flips between 1 and -1, so the throws start in turn 430 to one side of the
            // sky's position and 430 to the other.
            const Vec2 start = sky->Position() + Vec2(430.0f * float(side), -330), end = pot->Object().Position();
            const Vec2 above = {0, 900};
            Ref<ArcingSelfDestructor> flying = vegetable.Create(*sky);
            flying->Initialise(start, end, start + above, end + above, 1.5f);
            // A flying object destroys itself at the end of its way, and that is what counts as a
            // landing. Must be subscribed for each new object.
            flying->OnDestroyedEvent.Add(this, [this] { landed.Call(); });
            co_await Seconds(0.75);
        }
    }
    void Splash() { pot->Object().Get<Animator>()->Play("Splash"); }
    void ShineOnce() {  // a listener may go while all are being called
        glow->StartShowUIGlow();
        landed.Remove(this, &FlightsSample::ShineOnce);
    }

    Callback<> landed;
    Ref<SceneObject> sky;
    Ref<AnimatedMessagingGameComponent> pot;
    Ref<UIGemGlowComponent> glow;
    Ref<ParticleSystemManager> effects;
    Template<ArcingSelfDestructor> vegetable;
};

// A finger drags the view, which glides on and springs back from the edges.
class CameraSample : public TouchTarget {
public:
    void TouchBegan(Vec2 point) override {
        // Stops the glide, so that the view rests under the finger. The point is kept as the start
        // of the first move.
        camera->ApplyVelocity = false;
        last = point;
    }
    void TouchMoved(Vec2 point) override {
        // Old point minus new: the camera goes against the finger, and the scene seems to follow
        // it. Dividing by the scale keeps the two in step: a finger that moves from 100 to 110 at
        // a scale of 2 shifts the camera by -5.
        camera->Translate((std::exchange(last, point) - point) * (1 / camera->Object().scale));
    }
    void TouchEnded(Vec2) override { camera->ApplyVelocity = true; }
    // A cancelled touch gets no TouchEnded, so the glide has to be given back here as well.
    void TouchCancelled() override { camera->ApplyVelocity = true; }

    // Both areas are centred on the origin. The first spans -1500 to 1500 by -860 to 860; the
    // second reaches 200 further at the sides and 100 further above and below.
    void Started() override { camera->SetMovementBounds({-1500, -860, 3000, 1720}, {-1700, -960, 3400, 1920}); }
    void Describe(Fields& fields) override {
        fields("camera", camera).Required();
        fields.Operation("ZoomBy", &CameraSample::ZoomBy);
        fields.Operation("GoHome", &CameraSample::GoHome);
    }

private:
    void ZoomBy(float factor) {
        camera->ApplyVelocity = true;
        // Zooms about the middle of the screen. The factor multiplies the camera's size, so 0.5
        // halves it.
        camera->ZoomTowardsPoint(camera->Size() * factor, Engine::Current().input.screen * 0.5f);
    }
    void GoHome() { camera->AnimateToPosition({}, 600); }

    Ref<CameraController> camera;
    Vec2 last;
};

// The picture changes behind the curtains.
class SideMapCurtainsSample : public Component {
public:
    void Started() override {
        curtains = curtainsPrefab.Create(Object());
        StartRoutine(Travel());
    }
    void Describe(Fields& fields) override {
        fields("curtainsPrefab", curtainsPrefab).Required();
        fields("places", places).Required();
    }

private:
    Routine Travel() {
        for (std::size_t place = 0;; ++place) {
            co_await Seconds(1.5);
            // The change is handed over as a callback, for the curtains to make while they hide
            // the picture. It copies place, since it runs apart from this loop's own steps.
            curtains->PlayTransition([this, place] {
                // Leaves one place active. With three places, round 0 shows index 1, round 1 shows
                // 2, and round 2 wraps to 0. With no places the loop body, and so the modulo by
                // zero, is not reached.
                for (std::size_t i = 0; i < places.size(); ++i) places[i]->SetActive(i == (place + 1) % places.size());
            });
            co_await Seconds(1.5);
        }
    }

    Template<SideMapTransition> curtainsPrefab;
    Ref<SideMapTransition> curtains;
    std::vector<Ref<SceneObject>> places;
};

// A list and a sum that views follow by themselves.
class OrderSample : public Component {
public:
    void Started() override {
        // The views subscribe before the first dishes are added, so that they hear of those too.
        // Add takes a listener here and an item below.
        order.Add(this, &OrderSample::ShowDishes);
        price.Add(this, &OrderSample::ShowPrice);
        for (const char* ordered : {"soup", "pie", "cake"}) order.Add(ordered);
        StartRoutine(Serve());
    }
    void Describe(Fields& fields) override {
        fields("tray", tray).Required();
        fields("dish", dish).Required();
        fields("sum", sum).Required();
        fields("prices", prices).Required();
        fields.Operation("Add", &OrderSample::Add);
    }

private:
    static constexpr int most = 9;
    using Order = ReactivePropList<std::string>;

    void Add(const std::string& ordered) {
        // A full order ignores further dishes, so the count can reach most but not pass it, and
        // Serve may test for equality.
        if (order.Count() < most) order.Add(ordered);
    }
    void ShowDishes(const Order& dishes) {
        // Goes through a copy, because destroying a child may change the tray's own list during
        // the loop.
        for (SceneObject* shown : std::vector(tray->Children())) shown->Destroy();
        // The tray is built anew on each change, so the pictures keep the order of the list
        // without any comparing.
        for (const std::string& ordered : dishes.List()) dish.Create(*tray)->picture = ordered;
    }
    void ShowPrice(const int& total) { sum->text = std::to_string(total); }
    int PriceOf(const Order& dishes) {
        int total = 0;
        for (const std::string& ordered : dishes.List()) total += prices[ordered];
        return total;
    }
    // Clears the order when it is full or when nothing was added for 4 seconds. With 3 dishes, a
    // fourth ends the wait early; 4 is neither full nor equal to 3, so the order stays and a new
    // wait begins. If none comes, the count is still 3 and the order is cleared.
    Routine Serve() {
        while (true) {
            // Taken afresh in each round, so that each added dish grants another 4 seconds.
            const int before = order.Count();
            co_await CoroutineUtils::WaitForSecondsOrCondition(
                4, [this, before] { return order.Count() == most || order.Count() > before; });
            if (order.Count() == most || order.Count() == before) order.Clear();
        }
    }

    // The order of these members matters: price is built from order and its function reads prices,
    // so both must be constructed before it and destroyed after it.
    KavonSerializedDictionary<std::string, int> prices;
    Order order;
    // Worked out from the order instead of being set by hand, so Add and Clear need not touch the
    // sum.
    ReactiveChild<int, Order> price{order, [this](const Order& dishes) { return PriceOf(dishes); }};
    Ref<SceneObject> tray;
    Template<Image> dish;
    Ref<Label> sum;
};

// A list whose rows and pictures come while it shows that it is loading.
class LoadingSample : public Component {
public:
    void Started() override { Load(); }
    void Describe(Fields& fields) override {
        fields("list", list).Required();
        fields("row", row).Required();
        fields.Operation("Load", &LoadingSample::Load);
    }

private:
    struct Dishes : SpriteAssetCollection {
        // Four pictures with a quarter of a second before each make the load last about a second,
        // long enough to see the loading state.
        Task<> LoadAssetsInternalAsync() override {
            for (const char* name : {"soup", "salad", "bread", "cake"}) {
                co_await Seconds(0.25);  // a pack would take its time
                Sprites[name] = Engine::Current().pictures.Find(name);
            }
        }
    };
    void Load() {
        // Load can be called again while a list is still being filled. Without this, two routines
        // would add their rows to the same list.
        StopAllRoutines();
        StartRoutine(Show());
    }
    Routine Show() {
        // Old rows go first, then the loading state covers the list while new rows are made, and
        // ShowRows comes last, once each row has its picture.
        list->Clear();
        list->ShowLoading();
        // The pictures must be there before the rows are made, because each row looks its own up
        // by name.
        co_await dishes.LoadAssetsAsync();
        // These names must match the ones that Dishes loads.
        for (const char* name : {"soup", "salad", "bread", "cake"}) {
            Ref<SceneObject> made = co_await ResourceUtils::LoadAndInstantiateGameObjectAsync(row, &list->Rows());
            // The row's prefab must hold a child called "dish" with an Image on it; both are used
            // without a check.
            made->Find("dish")->Get<Image>()->sprite = dishes.Find(name);
        }
        list->ShowRows();
    }

    Ref<ListView> list;
    std::string row;
    Dishes dishes;
};
}

// A sample missing from this list cannot be created by name. The strings are separate from the
// class names, so renaming a class does not change them.
void RegisterComponentSamples(Types& types) {
    types.Add<CameraSample>("Vantrel.Samples.CameraSample");
    types.Add<FlightsSample>("Vantrel.Samples.FlightsSample");
    types.Add<LoadingSample>("Vantrel.Samples.LoadingSample");
    types.Add<OrderSample>("Vantrel.Samples.OrderSample");
    types.Add<SideMapCurtainsSample>("Vantrel.Samples.SideMapCurtainsSample");
    types.Add<SwitchesSample>("Vantrel.Samples.SwitchesSample");
}
