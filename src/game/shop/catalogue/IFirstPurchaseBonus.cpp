/*
 * Gives the first purchase bonus its shared parts: the facts for analytics, the countdown and the
 * pictures.
 */
#include "IFirstPurchaseBonus.h"

#include "engine/Engine.h"

IFirstPurchaseBonus::Facts IFirstPurchaseBonus::FactsOf(Ref<const IFirstPurchaseBonus> bonus) {
    // A bonus without an item id counts as no bonus: not shown, no items, no time.
    if (!bonus || bonus->ItemId().empty()) return {};
    return {.isShown = bonus->CanDisplayOffer(), .items = {{bonus->ItemId(), 1}}, .secondsLeft = bonus->SecondsLeft()};
}

void IFirstPurchaseBonus::ShowTimeLeft(SceneObject& timer, TimerLabel& label) {
    timer.SetActive(SecondsLeft().has_value());
    // The label may ask after the bonus is gone; it then gets zero seconds, as it does for an
    // offer without a time limit.
    label.SetupTimerVerbose(
        [bonus = Ref(this)] { return Duration(std::chrono::seconds(bonus ? bonus->SecondsLeft().value_or(0) : 0)); },
        TimeFormatType::LongVariable, "Info[Event_Ended]", "Info[Event_EndsIn]");
}

void IFirstPurchaseBonus::ShowPicture(Ref<Image> image, const std::string& name) {
    const std::string picture = FirstPurchaseBonusSettingsModel::kStandardSpritePath + name;
    if (!image || name.empty() || !Engine::Current().pictures.TryFind(picture)) return;
    image->picture = picture;
    image->Object().SetActive(true);
}
