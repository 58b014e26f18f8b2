#pragma once
#include "base/Base.h"

void RegisterSave(Types& types);  // with the models that several rooms use
