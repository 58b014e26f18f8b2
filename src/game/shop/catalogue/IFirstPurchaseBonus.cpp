#include "IFirstPurchaseBonus.h"

#include "engine/Engine.h"

void IFirstPurchaseBonus::ShowPicture(Ref<Image> image, const std::string& name) {
    const std::string picture = FirstPurchaseBonusSettingsModel::kStandardSpritePath + name;
    if (!image || name.empty() || !Engine::Current().pictures.TryFind(picture)) return;
    image->picture = picture;
    image->Object().SetActive(true);
}
