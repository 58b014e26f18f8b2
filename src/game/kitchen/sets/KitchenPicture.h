#pragma once
#include "engine/Widgets.h"
#include "game/content/needs/ContentDependency.h"

class CustomizationOptionDownloadingIndicator;

// Shows a set's whole kitchen, or the thumbnail of a look, on the image of its object.  Until the picture has been
// downloaded a ring stands in its place (Frames/KitchenPhoto).
class KitchenPicture : public Component {
public:
    void ShowSet(const std::string& themeId);
    void ShowLook(const std::string& optionId);  // its pack is fetched, too: whoever sees it may soon place it

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void Show(std::string newPicture);
    bool TryShow();
    void Download();

    std::string set;      // that it shows from the beginning
    std::string sketch;   // stands in for what is still to come; without one the image is empty until then
    std::string picture;  // that is still to come
    VirtualContentDependency need{"KitchenThumbnails"};
    Ref<CustomizationOptionDownloadingIndicator> ring;
};
