#pragma once
#include "engine/Widgets.h"
#include "packages/adservice/TestAdNetwork.h"

// The ad of the test network: a page over the whole game, which closes by itself after a few seconds.  Closed earlier,
// it was not watched.
class TestAdvertPage : public Component {
public:
    static constexpr auto PagePath = "Prefabs/UI/Shop/TestAdvertPage";
    static constexpr int secondsToWatch = 5;
    static void Show(TestAdNetwork::Ad ad);

    void Update(float seconds) override;
    void Destroyed() override { End(/*isWatched=*/false); }
    void Describe(Fields& fields) override;

private:
    void OnClosePressed();
    void OnAdPressed() { ad.onClicked(); }
    void End(bool isWatched);

    TestAdNetwork::Ad ad;
    float secondsLeft = secondsToWatch;
    Ref<Label> countdown;
    Ref<SceneObject> rewardNotice;
};
