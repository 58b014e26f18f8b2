/*
 * Hands out the record of the living Build, or else one that is read at the first such call and
 * then kept.
 */
#include "Build.h"

#include "Settings.h"
#include "engine/Engine.h"

static const Build* currentBuild = nullptr;

Build::Build(BuildData data) : data(std::move(data)) { currentBuild = this; }
Build::~Build() { currentBuild = nullptr; }

const BuildData& Build::Data() {
    if (currentBuild) return currentBuild->data;
    static const auto data = ReadSettings<BuildData>(Engine::Current().resources, "BuildData");
    return data;
}
