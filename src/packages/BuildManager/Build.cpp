#include "Build.h"

#include "Settings.h"
#include "engine/Engine.h"

const BuildData& Build::Data() {
    static const auto data = ReadSettings<BuildData>(Engine::Current().resources, "BuildData");
    return data;
}
