#include "SaveModels.h"

#include "game/save/models/FTUEModel.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"
#include "game/save/models/economy/DailyRewardModel.h"
#include "game/save/models/economy/GiftsInventoryModel.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/save/models/economy/PlayerLivesStatusModel.h"
#include "game/save/models/economy/RewardDepotModel.h"
#include "game/save/models/events/DailyEventProgressModel.h"
#include "game/save/models/events/EventProgressModel.h"
#include "game/save/models/events/MiniGamesProgressModel.h"
#include "game/save/models/events/RecipeEventProgressModel.h"
#include "game/save/models/events/WelcomeBackGiftsSaveData.h"
#include "game/save/models/events/WinStreakProgressModel.h"
#include "game/save/models/kitchen/KitchenCustomizationModel.h"
#include "game/save/models/kitchen/RecipeModel.h"
#include "game/save/models/player/LocalSegmentationModel.h"
#include "game/save/models/player/PlayerAgeGateModel.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/save/models/player/SaveGameDataModel.h"
#include "game/save/models/player/SessionDataModel.h"
#include "game/save/models/player/TutorialProgressModel.h"
#include "game/save/models/shop/AdsDataModel.h"
#include "game/save/models/shop/AdsInterstitialDataModel.h"
#include "game/save/models/shop/FirstPurchaseBonusDataModel.h"
#include "game/save/models/shop/PiggyBankDataModel.h"
#include "game/save/models/shop/PurchaseHistoryModel.h"
#include "game/save/models/shop/SalesDataModel.h"
#include "game/save/models/social/ClanCacheDataModel.h"
#include "game/save/models/social/PlayerScoresCache.h"

template<class Model> static SaveModelType SaveModelRow(const char* name, int version = 0) {
    return {name, version, &typeid(Model),
            []() -> std::unique_ptr<BaseSaveDataModel> { return std::make_unique<Model>(); }};
}

std::span<const SaveModelType> SaveModelType::All() {
    static const SaveModelType table[] = {
        SaveModelRow<AdsDataModel>("Vantrel.Core.Ads.AdsDataModel"),
        SaveModelRow<ClanCacheDataModel>("Vantrel.ClanCacheDataModel", 1),
        SaveModelRow<DailyEventProgressModel>("Vantrel.DailyEventProgressModel", 1),
        SaveModelRow<DailyRewardModel>("Vantrel.DailyRewardModel"),
        SaveModelRow<EventProgressModel>("Vantrel.EventProgressModel", 1),
        SaveModelRow<FTUEModel>("Vantrel.FTUEModel", 1),
        SaveModelRow<GiftsInventoryModel>("GiftsInventoryModel", 1),
        SaveModelRow<LocalSegmentationModel>("Vantrel.LocalSegmentationModel"),
        SaveModelRow<MatchTwoLevelsProgressModel>("Vantrel.MatchTwoLevelsProgressModel", 1),
        SaveModelRow<MetaProgressModel>("Vantrel.MetaProgressModel", 1),
        SaveModelRow<PlayerBehaviour>("PlayerBehaviour", 1),
        SaveModelRow<PlayerLivesStatusModel>("Vantrel.PlayerLivesStatusModel", 1),
        SaveModelRow<PurchaseHistoryModel>("Vantrel.PurchaseHistoryModel", 1),
        SaveModelRow<RecipeEventProgressModel>("Vantrel.RecipeEventProgressModel", 1),
        SaveModelRow<RecipeModel>("Vantrel.RecipeModel", 1),
        SaveModelRow<RewardDepotModel>("Vantrel.RewardDepotModel", 1),
        SaveModelRow<SaveGameDataModel>("Vantrel.Core.SaveGameDataModel"),
        SaveModelRow<SessionDataModel>("Vantrel.Core.Session.SessionDataModel"),
        SaveModelRow<TutorialProgressModel>("Vantrel.TutorialProgressModel", 1),
        SaveModelRow<WinStreakProgressModel>("Vantrel.WinStreakProgressModel", 1),
        SaveModelRow<SalesDataModel>("Vantrel.SalesDataModel", 2),
        SaveModelRow<PlayerScoresCache>("Vantrel.PlayerScoresCache", 1),
        SaveModelRow<KitchenCustomizationModel>("Vantrel.KitchenCustomizationModel", 2),
        SaveModelRow<PiggyBankDataModel>("Vantrel.PiggyBankDataModel", 1),
        SaveModelRow<AdsInterstitialDataModel>("Vantrel.Core.Ads.AdsInterstitialDataModel"),
        SaveModelRow<FirstPurchaseBonusDataModel>("Vantrel.FirstPurchaseBonusDataModel", 1),
        SaveModelRow<MiniGamesProgressModel>("Vantrel.MiniGames.MiniGamesProgressModel", 1),
        SaveModelRow<PlayerAgeGateModel>("Vantrel.PlayerAgeGateModel"),
        SaveModelRow<WelcomeBackGiftsSaveData>("Vantrel.WelcomeBackGift.WelcomeBackGiftsSaveData", 1),
    };
    return table;
}

const SaveModelType* SaveModelType::Find(std::string_view name) {
    auto found = std::ranges::find(All(), name, &SaveModelType::name);
    return found == All().end() ? nullptr : &*found;
}

const SaveModelType* SaveModelType::Find(const std::type_info& type) {
    auto found = std::ranges::find_if(All(), [&](const SaveModelType& row) { return *row.type == type; });
    return found == All().end() ? nullptr : &*found;
}
