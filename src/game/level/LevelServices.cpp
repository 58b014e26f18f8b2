#include "LevelServices.h"

#include "LevelContent.h"
#include "game/framework/Refs.h"

LevelServices::LevelServices(LevelLibrary library, LevelConfigurationDataProvider::ReadText readText)
    : levels(std::move(library), readText),
      readText(std::move(readText)) {}

LevelServices::~LevelServices() = default;

const LevelContent& LevelServices::Content() {
    if (!content) content = std::make_unique<LevelContent>(readText);
    return *content;
}

LevelServices& Services() { return *Project().LevelServices; }
