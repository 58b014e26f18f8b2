#pragma once
// Tutorials are data: data/Tutorials/<chapter>.json.  The kinds of their prerequisites and actions are open tables, to
// which any room adds with one class and one row:
//
//     struct WaitForSeconds : ITutorialAction {
//         Routine Invoke(Ref<TutorialController>) override { co_await Seconds(SecondsToWait); }
//         void Describe(Fields& fields) override { fields("SecondsToWait", SecondsToWait); }
//         float SecondsToWait = 0;
//     };
//     TUTORIAL_ACTION(WaitForSeconds);
#include "game/board/model/GridIndex.h"
#include "game/framework/utilities/Library.h"

class TutorialController;

struct ITutorialPrerequisite : Described {
    // Asked every frame until the tutorial begins, as long as those before it in the file are met.
    virtual bool IsMet(TutorialController& tutorials) = 0;
    virtual bool IsOfLevelBelow(int /*level*/) const { return false; }       // it waits for such a level
    virtual bool Needs(const std::string& /*item*/) const { return false; }  // it waits until the player has one
};

// What an action has put on the screen stays until another one takes it away, or the tutorial ends.
struct ITutorialAction : Described {
    virtual void Do(TutorialController&) {}                     // enough for one that does not wait
    virtual Routine Invoke(Ref<TutorialController> tutorials);  // the next action begins when the routine has ended
    virtual std::vector<GridIndex> HighlightedCells() const { return {}; }
};

#define TUTORIAL_PREREQUISITE(Class)                                                                                   \
    static const bool isTutorialPrerequisite##Class =                                                                  \
        (Types::All().Add<Class>("Vantrel.Tutorial.Prerequisite." #Class), true)
#define TUTORIAL_ACTION(Class)                                                                                         \
    static const bool isTutorialAction##Class = (Types::All().Add<Class>("Vantrel.Tutorial.Action." #Class), true)

struct TutorialModel {
    std::string TutorialID;
    std::vector<std::unique_ptr<ITutorialPrerequisite>> Prerequisites;
    std::vector<std::unique_ptr<ITutorialAction>> Actions;
    const std::string& Key() const { return TutorialID; }
};

// The tutorials of one chapter, in the order of its file.
struct TutorialLibrary : Library<TutorialModel> {
    // A tutorial with a mistake is left out, and the complaint names the place.  A parameter that no step has is only
    // complained about: it may belong to a later version of the game.
    using Complain = std::function<void(const std::string& complaint)>;
    static TutorialLibrary Parse(const std::string& text, const std::string& file, const Complain& complain);
    static TutorialLibrary Load(const std::string& chapter);  // empty without such a file; complaints are logged
};
