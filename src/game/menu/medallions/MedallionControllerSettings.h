#pragma once
#include "engine/Scene.h"

struct MedallionControllerSettings {
    int MaxMedallionNumber = 4;  // cross promotion shows only while the right column holds fewer

    void Describe(Fields& fields) { fields("MaxMedallionNumber", MaxMedallionNumber); }
};
