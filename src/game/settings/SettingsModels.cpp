#include "SettingsModels.h"

#include "game/settings/models/app/UISettingsModel.h"
#include "game/settings/models/level/LevelFileOverrideSettingsModel.h"
#include "game/settings/models/level/LevelOverrideSettingsModel.h"
#include "game/settings/models/level/LocalSegmentationServiceSettingsModel.h"
#include "game/settings/models/level/PlayOnSettingsModel.h"
#include "game/settings/models/level/YouWillLoseSettingsModel.h"
#include "game/settings/models/shop/OffersSettingsModel.h"

// One row for each model, with the name of its block in data/Settings/GameSettings.json.
std::span<const SettingsModelType> SettingsModels() {
    using Row = SettingsModelType;
    static const Row rows[] = {
        Row::Of<LevelFileOverrideSettingsModel>("Vantrel.LevelFileOverrideSettingsModel"),
        Row::Of<LevelOverrideSettingsModel>("Vantrel.LevelOverrideSettingsModel"),
        Row::Of<LocalSegmentationServiceSettingsModel>("Vantrel.LocalSegmentationServiceSettingsModel"),
        Row::Of<OffersSettingsModel>("Vantrel.OffersSettingsModel"),
        Row::Of<PlayOnSettingsModel>("Vantrel.PlayOnSettingsModel"),
        Row::Of<UISettingsModel>("Vantrel.UISettingsModel"),
        Row::Of<YouWillLoseSettingsModel>("Vantrel.YouWillLoseSettingsModel"),
    };
    return rows;
}
