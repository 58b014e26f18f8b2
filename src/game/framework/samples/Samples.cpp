/*
 * Runs parts of the framework on sample screens without a game behind them. Each sample starts
 * from Started, fetches its widgets by object name through the helpers of Sample, and feeds them
 * fixed values. The highlights, outlines and curtains samples first load the home screen as a
 * backdrop. Two samples go on afterwards in endless routines, one for speech and one for curtains.
 * RegisterSamples makes the types known under their string names.
 */
#include "Samples.h"

#include "engine/Screen.h"
#include "engine/TextEntry.h"
#include "game/framework/effects/CurtainsController.h"
#include "game/framework/effects/OutlinePostProcess.h"
#include "game/framework/effects/ScreenMask.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/text/TextAnimatorController.h"
#include "game/framework/time/TimerLabel.h"
#include "game/framework/widgets/ContainerWidgets.h"
#include "game/framework/widgets/LeaderboardPodium.h"
#include "game/framework/widgets/ObjectIdentifier.h"

namespace {
// Looks objects up by name below the sample's own object. The names used in the samples must
// therefore exist in the prefab, each with a component of the requested type.
class Sample : public Component {
protected:
    template<class T> Ref<T> Get(const char* name) { return Object().Find(name)->Get<T>(); }
    Ref<SceneObject> LoadHome() { return LoadObject("Prefabs/Scenes/Home", Object().Find("scene").Get()); }
};

// Counts down against the main loop's clock, not from the moment of this call: 12 minutes 8
// seconds, read when the clock stands at 60 seconds, gives 11 minutes 8 seconds. The result goes
// below zero once the span is used up.
TimerLabel::TimeSpanGetter CountDown(Duration from) {
    return [from] {
        return from - std::chrono::duration_cast<Duration>(std::chrono::duration<double>(MainLoop::Current().time));
    };
}

struct WidgetsSample : Sample {
    void Started() override {
        using enum TimeFormatType;
        const char* over = "Info[Event_Ended_Shortened]";
        Get<TimerLabel>("eventTime")
            ->SetupTimerVerbose(CountDown(52h + 30min), LongVariable, over, "Info[Event_EndsIn]");
        Get<TimerLabel>("lifeTime")->SetupTimer(CountDown(12min + 8s), CompactMinuteSecond, over);
        // Starts one second below zero, so this label is past its end from the first reading.
        Get<TimerLabel>("overTime")->SetupTimer(CountDown(-1s), LongVariable, over);
        Get<TextEntry>("playerName")->SetFocus(true);
    }
};

struct PodiumSample : Sample {
    void Started() override {
        PodiumUser users[] = {{"Marisol", "cat-won"}, {"Chef Okoro", "cat-sly", true}, {"Pia", "cat-reward"}};
        Get<LeaderboardPodium>("leaderboardPodium")->SetupPodiumUsers(users);
        Get<LeaderboardPodium>("leaderboardPodium")->SetupHighlight(2);
    }
};

// Wraps a localised text in a link tag. The link can be the name of an effect, such as Jitter or
// Teletype, or an address to open, as in the support link below.
std::string Linked(const char* link, const char* key, const TextParameters& parameters = {}) {
    return fmt::format("<link=\"{}\">{}</link>", link, LocalisationUtils::GetLocalisedTextFromKey(key, parameters));
}

struct TextEffectsSample : Sample {
    void Started() override {
        Get<Label>("warning")->text = Linked("Jitter", "Info[MovesLeft]", {5});
        Get<Label>("link")->text = "💡 <color=#2350B2>" + Linked("helpshift-contact://", "Prompt[Settings_Support]");
        StartRoutine(Talk());
    }
    Routine Talk() {
        // Alternates between the two lines for ever, so a full round takes six seconds. The wait
        // is the only point at which the loop gives way to the rest of the frame.
        while (true)
            for (const char* key : {"Dialogue[FTUE_Welcome1A]", "Dialogue[FTUE_Welcome2A]"}) {
                Get<Label>("speech")->text = Linked("Teletype", key);
                co_await Seconds(3);
            }
    }
};

struct HighlightsSample : Sample {
    void Started() override {
        // The home screen has to be there before the next line looks for PlayButton by its
        // identifier.
        LoadHome();
        Get<ScreenMask>("mask")->highlighted = ObjectIdentifier::Find("PlayButton");
        widget.emplace(LoadScreen<TutorialPromptPositionData>("Tutorial/Prefabs/TutorialPromptCanvas", &Object()));
        widget->CreateWidget(Get<ContainableUIComponent>("prompt"), WidgetPosition::MiddleCentre, {0, -120},
                             SlideInDirection::Left);
        widget->ShowWidget();
    }
    // Optional because the controller needs the canvas that Started loads. It is a member so that
    // the widget outlives that call.
    std::optional<UIWidgetController> widget;
};

struct OutlinesSample : Sample {
    void Started() override {
        std::vector<Ref<Image>> images = LoadHome()->GetAll<Image>();
        // Keeps only soup and cake: an image goes when its picture differs from both, so "salad"
        // is removed and "cake" stays.
        std::erase_if(images, [](auto& image) { return image->picture != "soup" && image->picture != "cake"; });
        Get<OutlinePostProcess>("outline")->RegisterImageToCanvas(images, 0.5f);
    }
};

struct CurtainsSample : Sample {
    void Started() override {
        LoadHome();
        StartRoutine(Perform());
    }
    // Closes the curtains at once and then again every five seconds. Without the wait the loop
    // would never return control.
    Routine Perform() {
        while (true) {
            Get<CurtainsController>("curtains")->CloseCurtains();
            co_await Seconds(5);
        }
    }
};
}

void RegisterSamples(Types& types) {
    types.Add<CurtainsSample>("Vantrel.Samples.CurtainsSample");
    types.Add<HighlightsSample>("Vantrel.Samples.HighlightsSample");
    types.Add<OutlinesSample>("Vantrel.Samples.OutlinesSample");
    types.Add<PodiumSample>("Vantrel.Samples.PodiumSample");
    types.Add<TextEffectsSample>("Vantrel.Samples.TextEffectsSample");
    types.Add<WidgetsSample>("Vantrel.Samples.WidgetsSample");
}
