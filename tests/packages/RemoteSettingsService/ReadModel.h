#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// A settings model as the service would read it from that block.
template<class Model> Model ReadModel(const Json& block) {
    return static_cast<Model&>(*SettingsModelType::Of<Model>("").Read(block));
}
