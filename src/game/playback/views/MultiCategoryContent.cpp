#include "MultiCategoryContent.h"

void MultiCategoryContent::Setup(const GridEntity& entity, const GridEntityModel& model) {
    categories = Split(model.GetProperty(Property::BlockerMultiMatchCategory, entity).ToText(), ",");
    Show(model.Properties(entity));
    if (auto states = Object().Get<ViewTransformationController>())
        states->OnViewTransformationRefreshed.Add(this, &MultiCategoryContent::OnViewTransformed);
}

void MultiCategoryContent::Show(const GridEntityProperties& properties) {
    auto left = Split(properties.Get(Property::BlockerMultiMatchCategory).ToText(), ",");
    for (std::size_t i = 0; i < std::min(categories.size(), settings.places.size()); ++i) {
        auto picture = settings.pictures.find(categories[i]);
        bool isLeft = Contains(left, categories[i]) && picture != settings.pictures.end();
        view.SetPicture(settings.places[i], isLeft ? picture->second : "");
    }
}
