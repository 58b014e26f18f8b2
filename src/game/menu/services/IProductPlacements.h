#pragma once
#include "base/Base.h"

class AbstractPopupController;
struct Picture;

// The products of partners that are advertised at home.
class IProductPlacements : public Tracked {
public:
    struct Product {
        std::string id, link;
        std::string medallionImage;  // its name: some products share one
        float medallionCycleTime = 0;
    };
    virtual bool IsAnyProductPlacementAvailable() const = 0;  // asked each frame
    virtual std::vector<Product> GetCurrentProductPlacements() const = 0;
    virtual std::shared_ptr<const Picture> GetMedallionImage(const std::string& productId) const = 0;  // or null
    virtual void ShowOnCounterTop(const std::string& productId) = 0;  // in the kitchen behind; empty: nothing
    virtual Ref<AbstractPopupController> CreatePopup(const std::string& productId) = 0;  // set up, but not launched
};
