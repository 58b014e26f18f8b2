#pragma once
#include "game/framework/LocalSaveData.h"

// The local experiment that this device takes part in.
namespace LocalSaveData {
inline const Text LocalSegmentExperimentGroup("LOCAL_SEGMENT_EXPERIMENT_GROUP");
inline const Text LocalSegmentExperimentName("LOCAL_SEGMENT_EXPERIMENT_NAME");
}
