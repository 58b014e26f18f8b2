#pragma once
#include "MedallionFace.h"
#include "engine/Widgets.h"
#include "game/framework/progress/RadialProgressBar.h"
#include "game/framework/time/TimerLabel.h"

class Animator;
class SharedEvent;

// The home screen's button of an event.  It goes by the table of the event's type.
class EventMedallion : public Component {
public:
    static constexpr auto path = "Prefabs/UI/MainMenuSceneButtons/EventMedallion";
    void Setup(Ref<SharedEvent> shown);
    Ref<SharedEvent> Shown() const { return event; }
    void Leave();              // its event no longer has one
    bool OpenForNews();        // whether there was any
    Routine MoveToProgress();  // until the ring stands where the event does

    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void TakeFaces();
    void Wear(const MedallionFace& next);
    void FollowProgress();
    const char* Idle() const;  // its clip: how much it draws the eye
    void OnPressed();
    void OnLeft() { Object().Destroy(); }

    Ref<SharedEvent> event;
    std::vector<MedallionFace> faces;
    const MedallionFace* face = nullptr;
    bool drawsEye = false;
    std::optional<int> wordsVersion;
    std::optional<float> shownProgress;  // to which the ring is filled, or fills now
    std::string extraPath;
    Ref<SceneObject> extra;
    Ref<Image> icon, background, badgePicture;
    Ref<SceneObject> newTag;
    Ref<Animator> idle;
    Ref<TimerLabel> timeLabel;
    Ref<Label> words, badge;
    Ref<RadialProgressBar> ring;
};

// What a tap on such a face leads to, or the notice that there is no connection.
void OpenFace(const SharedEvent& event, const MedallionFace& face, const std::string& context);
void OpenPresentFace(SharedEvent& event);  // as a tap on its medallion would now
