#pragma once
#include "engine/Widgets.h"
#include "packages/crashlogging/ThrowSites.h"

// Presses buttons again and again, and notes what they throw.  While it runs it covers nothing but a corner of the
// screen; it lives outside the scenes, since a press may end the scene.
class UISpamTestRunner : public Component {
public:
    static constexpr auto path = "Prefabs/Debug/UISpamTestRunner";

    struct SpamResult {
        std::string id;  // the button's name
        int count = 0, initialIterationCausedOn = 0;
        std::string exceptionCaused;  // the first one, with the stack from which it was thrown
    };
    using Results = std::vector<SpamResult>;

    void StartRunner(int numIterations, float actionDelay, std::vector<Ref<Button>> buttons,
                     std::function<void(const Results&)> reportResults);
    void StopRunner();  // reports what there is, and goes
    std::string GetCurrentTestStatus() const;

    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void TryTouchUI();
    void Note(const std::exception& error);  // while it is being handled

    std::vector<Ref<Button>> testableButtons;
    std::size_t currentIDX = 0;
    int iteration = 0, numIterations = 1;
    float tick = 0, actionDelay = 0;
    std::map<std::size_t, SpamResult> results;  // by the button's position
    std::function<void(const Results&)> reportResults;
    Ref<Label> runningStateInfo;
    const ThrowSites throwSites;
};
