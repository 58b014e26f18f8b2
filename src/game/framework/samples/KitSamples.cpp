/*
 * Fills a set of sample screens made from the shared widgets with invented data, so that each
 * widget can be seen in several states. The ranks, states and slideshow samples are plain
 * components that act in Started, while the track, form and event samples are popups that override
 * InitWithSpoofData. Widgets mostly arrive through the references bound in Describe; the event
 * sample looks its own up by type instead. The classes are local to this file, so
 * RegisterKitSamples is the way to reach them from outside.
 */
#include "KitSamples.h"

#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/slideshow/SlideshowDots.h"
#include "game/framework/time/TimerLabel.h"
#include "game/framework/widgets/GoalBar.h"
#include "game/framework/widgets/ListView.h"
#include "game/framework/widgets/LongList.h"
#include "game/framework/widgets/RankView.h"
#include "game/framework/widgets/RewardView.h"
#include "game/framework/widgets/TierView.h"

namespace {
// The getter returns 52 hours at every call, so the label is never told of less time left and the
// event does not run out while the sample is open.
void ShowSampleTime(TimerLabel& countdown) {
    countdown.SetupTimerVerbose([] { return Duration(52h); }, TimeFormatType::LongVariable, "Info[Event_Ended]",
                                "Info[Event_EndsIn]");
}

// Started fills the screen at once. Reload takes the longer way through the loading state and ends
// in the same ShowRanks.
class KitRanksSample : public Component {
public:
    void Started() override {
        ShowSampleTime(*countdown);
        ShowRanks();
    }
    void Describe(Fields& fields) override {
        fields("list", list).Required();
        fields("cakes", cakes).Required();
        fields("countdown", countdown).Required();
        fields("ranks", ranks).Required();
        fields.Operation("Reload", &KitRanksSample::Reload);
    }

private:
    void Reload() {
        // A second Reload within the 0.8 seconds drops the wait of the first, which would
        // otherwise bring the rows back too early.
        StopAllRoutines();
        StartRoutine(Load());
    }
    Routine Load() {
        list->ShowLoading();
        co_await Seconds(0.8);
        ShowRanks();
    }
    // Splits one ranking in two: the first places go to the cakes bound in Describe, the rest to
    // the long list. With three cakes, ranks 1 to 3 land there and the list starts at rank 4.
    // There must not be more cakes than the ten entries.
    void ShowRanks() {
        // Static, because the row callback below keeps a span over this table, which has to stay
        // valid however late the list calls it.
        static const RankView::Entry entries[] = {
            {1, "Saffron", "Hot Pots", "face-fox", 64, 9840},
            {2, "Bao", "The Rolling Pins", "face-panda", 58, 9315},
            {3, "Pickle", "", "face-frog", 61, 8870},
            {4, "Clementine", "Pancake Pals", "face-rabbit", 55, 8420, 2},
            {5, "Big Honey", "The Rolling Pins", "face-bear", 49, 8105, -1},
            {6, "Minty", "Soup Troop", "face-koala", 52, 7990, 4},
            {7, "Paprika", "Hot Pots", "face-tiger", 47, 7615, -2},
            {8, "Brie", "", "face-mouse", 44, 7480},
            {9, "Biscuit", "Pancake Pals", "face-dog", 23, 6360, 7, true},
            {10, "Nutmeg", "Hot Pots", "face-fox", 31, 5120, -1},
        };
        for (std::size_t place = 0; place < cakes.size(); ++place) cakes[place]->Show(entries[place]);
        std::span others = std::span(entries).subspan(cakes.size());
        // Biscuit is the one entry marked as own. With three cakes its index 8 in the table
        // becomes 5 in others, and that is the number handed to the list.
        auto own = std::ranges::find(others, true, &RankView::Entry::isOwn);
        ranks->Show<RankView>(
            int(others.size()),
            [=](RankView& row, int index) {
                // A copy, because the table is const and the two actions are added for each row.
                // Pressing them does nothing.
                RankView::Entry entry = others[std::size_t(index)];
                entry.actions = {{"Prompt[Clans_Join]", [] {}}, {"Prompt[Claim]", [] {}}};
                row.Show(entry);
            },
            int(own - others.begin()));
        list->ShowRows();
    }

    Ref<ListView> list;
    std::vector<Ref<RankView>> cakes;
    Ref<TimerLabel> countdown;
    Ref<LongList> ranks;
};

class KitTrackSample : public AbstractPopupController {
public:
    void InitWithSpoofData() override {
        using enum TierView::State;
        ShowSampleTime(*countdown);
        // The tier states below are written by hand, not worked out from this bar, but they agree
        // with it: 84 is past the 20 and 60 of tiers 1 and 2 and short of the 120 of tier 3.
        goalBar->Show(84, 120);
        AddTier(1, Claimed, 20, {{"PreGameBoostLineBomb", 1}, {"InGameBoostDamageCell", 1}});
        AddTier(2, Ready, 60, {{"InfiniteLives", 1800}, {"Coin", 250}});
        AddTier(3, Locked, 120, {{"PreGameBoostAreaBomb", 2}});
        AddTier(4, Locked, 200, {{"PreGameBoostColorBomb", 2}, {"InGameBoostDamageRow", 1}, {"Coin", 500}});
        AddTier(5, Locked, 300, {{"InfiniteLives", 7200}, {"InGameBoostShuffle", 2}});
        AddTier(6, Locked, 1000, {{"Coin", 5000}});
        list->ShowRows();
    }
    void Describe(Fields& fields) override {
        // The popup's own fields are described by the base class, so an override that left this
        // call out would lose them.
        AbstractPopupController::Describe(fields);
        fields("list", list).Required();
        fields("goalBar", goalBar).Required();
        fields("countdown", countdown).Required();
        fields("tierTemplate", tierTemplate);
        fields("payoutTemplate", payoutTemplate);
    }

private:
    // Makes the tier under the list's rows, then one payout for each pair of item and quantity
    // under that tier's rewards, so tier 4 gets three.
    void AddTier(int number, TierView::State state, int needs,
                 const std::vector<std::pair<std::string, int>>& rewards) {
        Ref<TierView> tier = tierTemplate.Create(list->Rows());
        tier->Show(number, state, needs);
        // Claiming only redraws this tier; the bar and the other tiers stay as they are. The
        // handler holds copies of the reference and the number, because both are gone from the
        // stack when the click comes.
        tier->claimButton->click.Add(this, [tier, number] { tier->Show(number, TierView::State::Claimed); });
        for (auto& [item, quantity] : rewards) payoutTemplate.Create(tier->Rewards())->Show(item, quantity);
    }

    Ref<ListView> list;
    Ref<GoalBar> goalBar;
    Ref<TimerLabel> countdown;
    Template<TierView> tierTemplate;
    Template<RewardView> payoutTemplate;
};

// Adds no data of its own, so the form shows what its prefab holds.
struct KitFormSample : AbstractPopupController {
    void InitWithSpoofData() override {}
};

// Finds its widgets by type among the children instead of through fields. The prefab must contain
// one of each, as the results are used without a check.
struct KitEventSample : AbstractPopupController {
    void InitWithSpoofData() override {}
    void Started() override {
        ShowSampleTime(*Object().GetInChildren<TimerLabel>());
        Object().GetInChildren<GoalBar>()->Show(84, 120);
        Object().GetInChildren<TierView>()->Show(1, TierView::State::Claimed);
    }
};

// Puts two lists side by side that have nothing to show: one is told to show its rows though none
// were added, the other that loading failed.
class KitStatesSample : public Component {
public:
    void Started() override {
        emptyList->ShowRows();
        failedList->ShowFailed();
    }
    void Describe(Fields& fields) override {
        fields("emptyList", emptyList).Required();
        fields("failedList", failedList).Required();
        fields.Operation("Load", &KitStatesSample::Load);
    }

private:
    // Each call starts a wait of its own, and overlapping ones all end in the same failed state.
    void Load() { StartRoutine(FailAgain()); }
    Routine FailAgain() {
        co_await Seconds(1.5);
        failedList->ShowFailed();
    }

    Ref<ListView> emptyList, failedList;
};

class KitSlideshowSample : public Component {
public:
    void Started() override {
        static const char* pictures[] = {"soup",  "bread", "salad", "cake", "cupcake",
                                         "plant", "salt",  "pig",   "gift", "trophy"};
        // Makes one page for each of the ten pictures. The template needs a child named "picture"
        // that carries an Image.
        auto pages = slideshow->Setup(pageTemplate, std::size(pictures));
        for (std::size_t i = 0; i < pages.size(); ++i) pages[i]->Find("picture")->Get<Image>()->picture = pictures[i];
        // The dots get the same count as the pages, so that a position reported by the slideshow
        // has a dot with the same index.
        dots->SetupInstance(std::size(pictures));
        slideshow->OnPositionReached.Add(dots.Get(), &SlideshowDots::SetActiveElement);
    }
    void Describe(Fields& fields) override {
        fields("slideshow", slideshow).Required();
        fields("dots", dots).Required();
        fields("pageTemplate", pageTemplate);
    }

private:
    Ref<Slideshow> slideshow;
    Ref<SlideshowDots> dots;
    Template<> pageTemplate;
};
}

// The strings identify the types here, so a class can be renamed without touching its string.
void RegisterKitSamples(Types& types) {
    types.Add<KitEventSample>("Vantrel.Samples.KitEventSample");
    types.Add<KitFormSample>("Vantrel.Samples.KitFormSample");
    types.Add<KitRanksSample>("Vantrel.Samples.KitRanksSample");
    types.Add<KitSlideshowSample>("Vantrel.Samples.KitSlideshowSample");
    types.Add<KitStatesSample>("Vantrel.Samples.KitStatesSample");
    types.Add<KitTrackSample>("Vantrel.Samples.KitTrackSample");
}
