#pragma once
#include "KitchenCustomizationSO.h"
#include "KitchenCustomizationSettingsModel.h"

// What is wrong with the kitchen's definition, its pictures and its tasks.  The game copes with all of it.
std::vector<std::string> CheckKitchen(const KitchenCustomizationSO& kitchen,
                                      const KitchenCustomizationSettingsModel& settings,
                                      const std::function<bool(const std::string& picture)>& hasPicture);
