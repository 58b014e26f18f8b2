// Adds mock medallions to the home page, to try its columns.
#include "game/debug/popup/DebugSections.h"
#include "game/framework/Refs.h"
#include "game/home/HomeScreen.h"

static void RemoveAllMockMedallions(HomeScreen& home) {
    // Goes by the object's name in lower case, so "DebugMockMedallion" matches "debugmock" and
    // real medallions stay. Inactive ones are included, or hidden mocks would be left behind.
    for (auto& medallion : home.Object().GetAll<MedallionHUDPositioning>(/*inactiveToo=*/true))
        if (ToLower(medallion->Object().name).contains("debugmock")) medallion->Object().Destroy();
    home.GetHomeTabMedallionController().UpdateMedallionOrder();
}

static void AddMedallionRows(DebugRows& rows) {
    Ref<HomeScreen> home = HomeScreen::Current();
    if (!home) return void(rows.AddLabel("There is no home screen."));
    // The label, the toggle and the editor share this value, and their handlers outlive this
    // function, hence the shared pointer.
    auto isLeft = std::make_shared<bool>(false);
    rows.AddLiveLabel([=] { return *isLeft ? "Left" : "Right"; });
    rows.AddToggle("Left column", *isLeft, [=](bool value) { *isLeft = value; });
    // Every value that the editor passes on adds another medallion, in the column chosen at that
    // moment. Earlier ones aren't moved.
    rows.AddIntValueEditor("Order", 0, 0, 100, [=](int order) {
        home->AddMedallion({"Prefabs/UI/MainMenuSceneButtons/DebugMockMedallion",
                            *isLeft ? HudColumnPosition::Left : HudColumnPosition::Right, order});
    });
    rows.AddButton("Remove all mockup medallions", [=] { RemoveAllMockMedallions(*home); });
}

DEBUG_SECTION(HudMedallions) { popup.AddPopupButton("HUD Medallions", AddMedallionRows); }
