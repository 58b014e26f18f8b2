#pragma once
#include "game/menu/medallions/IMedallionController.h"
#include "game/menu/medallions/MedallionHUDPositioning.h"

struct HomeServices;

// Moves each medallion into its column and sorts the columns by priority.  It also tells cross promotion whether there
// is room for its medallion.
class MedallionController : public IMedallionController {
public:
    using Columns = std::array<Ref<SceneObject>, 3>;  // by HudColumnPosition
    MedallionController(Columns columns, const HomeServices& services)
        : columns(std::move(columns)),
          services(services) {}

    void AddAndUpdateMedallionOrder(MedallionHUDPositioning& positioning) override;
    void UpdateMedallionOrder() override;
    void Update();

private:
    const Columns columns;
    const HomeServices& services;
    std::vector<Ref<MedallionHUDPositioning>> medallionPositionings;
};
