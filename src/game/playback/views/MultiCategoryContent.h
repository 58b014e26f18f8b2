#pragma once
// Shows the colours that an entity still waits for, in the first of its places.
#include "ViewTransformationController.h"

class MultiCategoryContent : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<MultiCategoryContent> {
        std::vector<std::string> places;              // parts of the view, taken in this order
        std::map<std::string, std::string> pictures;  // by match category
        void Describe(Fields& fields) override {
            fields("places", places).Required();
            fields("pictures", pictures).Required();
        }
    };
    MultiCategoryContent(GridEntityView& view, const Settings& settings)
        : EntityViewComponent(view),
          settings(settings) {}
    void Setup(const GridEntity& entity, const GridEntityModel& model) override;

private:
    void Show(const GridEntityProperties& properties);
    void OnViewTransformed(const GridEntityProperties& properties, bool, float) { Show(properties); }
    const Settings& settings;
};
