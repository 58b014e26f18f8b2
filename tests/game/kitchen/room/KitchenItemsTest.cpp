/*
 * Checks which picture a piece of furniture shows on the home screen while looks are saved, tried,
 * cancelled or confirmed. SetUp registers the pictures before the home screen opens and unlocks
 * the options afterwards. The tests then drive the items through LoadSprite, ConfirmSelection and
 * CancelSelection and read the outcome as text. A tried look lives in a preview apart from the
 * item's own image, while the choice itself is saved in the kitchen controller, so a test saves a
 * look there before it confirms it.
 */
#include "game/content/QJContentSystem.h"
#include "game/home/HomeBench.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/room/KitchenCustomizationItem.h"

using Slot = KitchenCustomizationCategoriesEnum;

// The room behind the real home screen, with the pictures of a few looks.
struct KitchenItems : HomeBench {
    void SetUp() override {
        for (const char* name :
             {"Classic/_Stove_Main", "Classic/_Stove_Hood", "Coastal/_Stove_Main", "Coastal/_Stove_Hood",
              "Classic/_Worktop_Main", "Dirty/_StoveOld_Main", "Dirty/_CounterOrnamentOld_Main"})
            AddPicture(name);
        OpenIdleHome();
        kitchen = &Made<KitchenCustomizationController>();
        // Farmhouse_Stove is unlocked without a picture above, for the test of a look that has yet
        // to arrive.
        for (const char* option : {"Classic_Stove", "Coastal_Stove", "Classic_Worktop", "Farmhouse_Stove"})
            kitchen->UnlockOption(option);
        stove = Item("stove");
    }
    void AddPicture(const std::string& name) {
        auto texture = std::make_shared<Texture>(Texture{.width = 1, .height = 1, .pixels = {0xFFFFFFFF}});
        game.engine.pictures.Add({.name = "Kitchen/" + name, .texture = texture, .uv = {0, 0, 1, 1}, .size = {9, 9}});
    }
    KitchenCustomizationItem* Item(const std::string& name) {
        return Find("environments " + name)->Get<KitchenCustomizationItem>().Get();
    }
    // What the player sees there: "Coastal/_Stove_Main", with a "?" while it is only tried.
    static std::string Seen(const KitchenCustomizationItem& item) {
        // The preview comes before the item's own image when both exist; without a preview, an
        // inactive image counts as nothing.
        auto preview = item.Preview(), image = item.Object().Get<Image>();
        if (!preview && !image->IsActive()) return "nothing";
        const std::string name = (preview ? preview : image)->Shown()->name;
        // Cuts off the eight characters of "Kitchen/", so a previewed
        // "Kitchen/Coastal/_Stove_Main" is read as "Coastal/_Stove_Main?".
        return name.substr(std::string("Kitchen/").size()) + (preview ? "?" : "");
    }
    void Try(KitchenCustomizationItem& item, const std::string& option) {
        item.LoadSprite(KitchenCustomizationItem::LookOf(*kitchen, option), 0.5f);
    }

    Ref<KitchenCustomizationController> kitchen;
    KitchenCustomizationItem* stove = nullptr;
};

TEST_F(KitchenItems, ShowTheSavedLookAlsoAfterAMerge) {
    EXPECT_EQ(Seen(*stove), "Dirty/_StoveOld_Main");
    kitchen->SelectAndSaveCustomizationOption(Slot::Stove, "Coastal_Stove");
    kitchen->OnDebugForceVisualUpdate.Raise();
    EXPECT_EQ(Seen(*stove), "Coastal/_Stove_Main");
    EXPECT_EQ(Seen(*Item("hood")), "Coastal/_Stove_Hood") << "one look, two pieces";
    EXPECT_FALSE(Find("environments sink overlayVfx") == nullptr) << "the tap still drips";
}

TEST_F(KitchenItems, AMergeWhileALookIsTriedTakesItNotAway) {
    Try(*stove, "Classic_Stove");
    kitchen->OnDebugForceVisualUpdate.Raise();
    EXPECT_EQ(Seen(*stove), "Classic/_Stove_Main?");
    kitchen->SelectAndSaveCustomizationOption(Slot::Stove, "Classic_Stove");
    stove->ConfirmSelection();
    // Waits out the wipe, after which the preview is gone and the item's own image carries the
    // look.
    Wait(0.7f);
    EXPECT_EQ(Seen(*stove), "Classic/_Stove_Main");
}

TEST_F(KitchenItems, ALookIsTriedAndThenTakenBackOrWipedIn) {
    Try(*stove, "Classic_Stove");
    EXPECT_EQ(Seen(*stove), "Classic/_Stove_Main?");
    Try(*stove, "Coastal_Stove");
    EXPECT_EQ(Seen(*stove), "Coastal/_Stove_Main?");
    // Goes back to the saved look, not to Classic_Stove, which was merely tried before.
    stove->CancelSelection();
    EXPECT_EQ(Seen(*stove), "Dirty/_StoveOld_Main");

    Try(*stove, "Classic_Stove");
    kitchen->SelectAndSaveCustomizationOption(Slot::Stove, "Classic_Stove");
    stove->ConfirmSelection();
    stove->CancelSelection();  // too late
    // Switches the page off during the wipe; the swap must be complete all the same when the page
    // returns.
    HomePage().Object().SetActive(false);
    Wait(0.7f);
    HomePage().Object().SetActive(true);
    EXPECT_EQ(Seen(*stove), "Classic/_Stove_Main") << "though nobody saw the wipe";
    Wait(2);
    EXPECT_FALSE(stove->Object().Find("optionSwap"));
}

TEST_F(KitchenItems, ANewLookDuringAWipeLeavesNothingHalfDone) {
    Try(*stove, "Classic_Stove");
    kitchen->SelectAndSaveCustomizationOption(Slot::Stove, "Classic_Stove");
    stove->ConfirmSelection();
    Wait(0.2f);
    // Comes 0.2 seconds into the wipe. Classic_Stove is saved by now, so cancelling this second
    // try has to land there and not on the old stove.
    Try(*stove, "Coastal_Stove");
    Wait(1);  // the first wipe would have ended
    EXPECT_EQ(Seen(*stove), "Coastal/_Stove_Main?");
    stove->CancelSelection();
    EXPECT_EQ(Seen(*stove), "Classic/_Stove_Main");
}

TEST_F(KitchenItems, ALookWhosePicturesAreOnTheirWayChangesNothingUntilTheyCome) {
    kitchen->SelectAndSaveCustomizationOption(Slot::Stove, "Farmhouse_Stove");
    stove->ShowSelected();
    EXPECT_EQ(Seen(*stove), "Dirty/_StoveOld_Main");
    // Adding the pack is enough to change the picture; nothing calls ShowSelected a second time.
    Project().ContentSystem->ContentPackManager.AddPackWithPath("build/test/packs/made/KITCHEN_FARMHOUSE_ASSETS");
    EXPECT_EQ(Seen(*stove), "Farmhouse/_Stove_Main");
}

TEST_F(KitchenItems, AnEmptySlotShowsNothingAndTakesBackWhatWasThere) {
    KitchenCustomizationItem* ornament = Item("counterOrnament");
    const std::string before = Seen(*ornament);
    Try(*ornament, "CounterOrnamentNone");
    EXPECT_EQ(Seen(*ornament), "nothing");
    EXPECT_FALSE(ornament->Object().Find("overlayVfx")->IsActive()) << "nothing drips";
    // Has to bring back the overlay together with the picture.
    ornament->CancelSelection();
    EXPECT_EQ(Seen(*ornament), before);
    EXPECT_TRUE(ornament->Object().Find("overlayVfx")->IsActive());
}
