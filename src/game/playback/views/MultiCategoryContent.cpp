#include "MultiCategoryContent.h"

void MultiCategoryContent::Setup(const GridEntity& entity, const GridEntityModel& model) {
    Show(model.Properties(entity));
    if (auto states = Object().Get<ViewTransformationController>())
        states->OnViewTransformationRefreshed.Add(this, &MultiCategoryContent::OnViewTransformed);
}

// What is left moves up to the first places: the later ones lie on top of them, and would float in the air.
void MultiCategoryContent::Show(const GridEntityProperties& properties) {
    auto left = Split(properties.Get(Property::BlockerMultiMatchCategory).ToText(), ",");
    left.resize(settings.places.size());
    for (std::size_t i = 0; i < left.size(); ++i) {
        auto picture = settings.pictures.find(left[i]);
        view.SetPicture(settings.places[i], picture != settings.pictures.end() ? picture->second : "");
    }
}
