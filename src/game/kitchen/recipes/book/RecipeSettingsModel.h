/*
 * Holds one remotely set switch for recipe sharing, which stays off unless the settings enable it.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct RecipeSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.recipe-settings-model.v1";
    bool recipeSharingActive = false;
    void Describe(Fields& fields) override { fields("recipeSharingActive", recipeSharingActive); }
};
