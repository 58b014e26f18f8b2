/*
 * Registers the popup of this folder with the given types, and the classes that hold the player's
 * progress as save models. Each gets its name as a literal, and some also get a number.
 */
#include "RegisterSave.h"

#include "ReloadProgressPopup.h"
#include "SaveModels.h"
#include "game/save/experiments/LocalSegmentationModel.h"
#include "game/save/models/FTUEModel.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/save/models/economy/PaymentsModel.h"
#include "game/save/models/events/EventProgressModel.h"
#include "game/save/models/events/MiniGamesProgressModel.h"
#include "game/save/models/events/RecipeEventProgressModel.h"
#include "game/save/models/events/WelcomeBackGiftsSaveData.h"
#include "game/save/models/kitchen/KitchenCustomizationModel.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/save/models/player/SaveGameDataModel.h"
#include "game/save/models/player/SessionDataModel.h"

void RegisterSave(Types& types) {
    // ReloadProgressFlow loads this popup by its prefab path, not by this name.
    types.Add<ReloadProgressPopup>("Vantrel.Save.ReloadProgressPopup");

    // The names follow no single rule that could derive them from the classes: some have further
    // parts after the prefix, and PlayerBehaviour has no prefix at all. A renamed class therefore
    // keeps its string here unchanged.
    AddSaveModel<EventProgressModel>("Vantrel.EventProgressModel", 1);
    AddSaveModel<FTUEModel>("Vantrel.FTUEModel", 1);
    AddSaveModel<LocalSegmentationModel>("Vantrel.LocalSegmentationModel");
    AddSaveModel<MatchTwoLevelsProgressModel>("Vantrel.MatchTwoLevelsProgressModel", 1);
    AddSaveModel<MetaProgressModel>("Vantrel.MetaProgressModel", 1);
    AddSaveModel<PaymentsModel>("Vantrel.PaymentsModel");
    AddSaveModel<PlayerBehaviour>("PlayerBehaviour", 1);
    AddSaveModel<RecipeEventProgressModel>("Vantrel.RecipeEventProgressModel", 1);
    AddSaveModel<SaveGameDataModel>("Vantrel.Core.SaveGameDataModel");
    AddSaveModel<SessionDataModel>("Vantrel.Core.Session.SessionDataModel");
    // The only model with a 2; the others have a 1 or leave the number out.
    AddSaveModel<KitchenCustomizationModel>("Vantrel.KitchenCustomizationModel", 2);
    AddSaveModel<MiniGamesProgressModel>("Vantrel.MiniGames.MiniGamesProgressModel", 1);
    AddSaveModel<WelcomeBackGiftsSaveData>("Vantrel.WelcomeBackGift.WelcomeBackGiftsSaveData", 1);
}
