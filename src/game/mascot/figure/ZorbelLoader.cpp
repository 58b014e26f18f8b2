/*
 * Creates the HD or the SD template on its object; without a quality controller, the HD one.
 */
#include "ZorbelLoader.h"

#include "game/framework/Refs.h"
#include "game/framework/quality/QualityController.h"

void ZorbelLoader::Created() {
    Ref<QualityController> quality = Project().QualityController;
    bool isHD = !quality || quality->CurrentSettings().isHD;
    (isHD ? resourcePathHD : resourcePathSD).Create(Object());
}
