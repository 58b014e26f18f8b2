/*
 * Adds rows to the debug menu that steer the adverts' flow and clear the player's record of them.
 */
#include "AdCheats.h"

#include "game/framework/Refs.h"
#include "game/menu/MenuServices.h"
#include "game/save/Player.h"
#include "game/shop/adverts/AdsDataModel.h"
#include "game/shop/adverts/AdsFlow.h"
#include "packages/DebugMenuSystem/DebugRows.h"

void AddAdSwitches(DebugRows& rows) {
    // Both switches keep the flow that is current when the rows are added.
    Ref<AdsFlow> flow = MenuServices::Current().ads.As<AdsFlow>();
    rows.AddToggle("Force ad unavailable", flow->ForceAdNotAvailable,
                   [=](bool isOn) { flow->ForceAdNotAvailable = isOn; });
    rows.AddToggle("Skip ads, but pay for them", flow->ForceAdSkip, [=](bool isOn) { flow->ForceAdSkip = isOn; });
}

void AddAdHistoryReset(DebugRows& rows) {
    // The player is looked up at the press, not when the row is added.
    rows.AddButton("Reset ad viewing history", [] { Project().Player->Model<AdsDataModel>()->Reset(); });
}
