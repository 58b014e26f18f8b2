#pragma once
#include "game/framework/Flow.h"
#include "game/menu/services/IFTUEState.h"

class FTUEController;
class HomeScreen;
class TabMenuScreen;
class TutorialController;

// What a new player meets on the home screen: a greeting, the question for a name, the first look at the kitchen with
// its first task, and after a few levels the second.  A part that is cut off begins anew at the next visit, with its
// task taken back.  The second is left out if the player has done that task by himself.
class FTUEFlow : public Flow {
public:
    FTUEFlow(FTUEController& firstHour, TutorialController& tutorials, HomeScreen& page);
    std::string GetFlowName() const override { return "FTUEFlow"; }
    Routine Run() override;

private:
    Routine GreetPlayer();
    Routine AskForName();
    Routine IntroduceKitchen();
    bool HasBoughtWorktop() const;
    Routine SkipWorktop();
    Routine IntroduceWorktop();

    void MakeRoom();  // for him alone
    void ShowButtons(bool areShown);
    void ShowEverything();
    Routine Say(int step);  // a line of the script; one that does not show is over at once
    Routine EndSpeech();
    Routine Teach(std::string tutorial);
    void OnTutorialComplete();
    void PlayPanel(const char* clip);
    TabMenuScreen& Pager() const;

    FTUEController& firstHour;
    TutorialController& tutorials;
    HomeScreen& page;
};
