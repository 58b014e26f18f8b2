/*
 * Puts a picture on the image if it is there, and otherwise asks for its packs and looks again
 * each frame. The member picture holds the path only while it is awaited: TryShow empties it on
 * success, which ends the work in Update. ShowSet and ShowLook both lead through Show, which sets
 * the path before anything is tried.
 */
#include "KitchenPicture.h"

#include "engine/Engine.h"
#include "game/content/QJContentSystem.h"
#include "game/framework/Refs.h"
#include "game/framework/progress/CustomizationOptionDownloadingIndicator.h"
#include "game/kitchen/customization/KitchenCustomizationUtils.h"

void KitchenPicture::Created() {
    ring->Object().SetActive(false);
    if (!set.empty()) ShowSet(set);
}

void KitchenPicture::ShowSet(const std::string& themeId) {
    Show(KitchenCustomizationUtils::KitchenThemePreviewVirtualPath(themeId));
}

void KitchenPicture::ShowLook(const std::string& optionId) {
    std::string theme, option;
    // An id that cannot be taken apart leaves the present picture as it is.
    if (!KitchenCustomizationUtils::TryGetThemeAndOptionKeyFromOptionID(optionId, theme, option)) return;
    VirtualDependencyGenerators::AddKitchenOption(need, optionId, QJPriorityUtils::Later);
    Show(KitchenCustomizationUtils::ThemeOptionThumbnailVirtualPath(theme, option));
}

void KitchenPicture::Show(std::string newPicture) {
    picture = std::move(newPicture);
    if (!TryShow()) VirtualDependencyGenerators::AddAllKitchenThumbnails(need);
    // Not tied to the result of TryShow: after ShowLook the look's own pack is wanted even when
    // its thumbnail is already there.
    if (!need.Requests().empty()) Download();
}

bool KitchenPicture::TryShow() {
    const bool isThere = Engine::Current().pictures.TryFind(picture) != nullptr;
    Ref<Image> image = Object().Get<Image>();
    image->SetEnabled(isThere || !sketch.empty());
    ring->Object().SetActive(!isThere);
    image->picture = isThere ? std::exchange(picture, "") : sketch;
    return isThere;
}

// What has failed before is tried again.
void KitchenPicture::Download() {
    QJContentSystem& content = *Project().ContentSystem;
    auto packs = need.TryResolve(content.ContentCatalogManager);
    if (!packs) return;
    // Earlier errors are cleared before the priority is raised, so that the new request does not
    // start out as failed.
    content.ContentPriorityProcessor.ClearErrorsOnContentDependency(*packs);
    content.ContentPriorityProcessor.SetPriorityToImmediateForDependency(*packs);
}

void KitchenPicture::Update(float) {
    if (picture.empty() || TryShow()) return;
    QJContentSystem& content = *Project().ContentSystem;
    auto packs = need.TryResolve(content.ContentCatalogManager);
    if (!packs) return;
    const auto status = content.ContentAvailabilityManager.CreateAggregateAvailabilityStatus(packs->Packs);
    ring->SetNormalizedProgress(status.Progress());
    // TryShow has just failed, so packs that are all available do not contain the picture, and
    // waiting longer would not help.
    const bool hasFailed = status.IsFailing() || status.State() == AvailabilityState::Available;
    ring->SetError(hasFailed);
    // Overrides what TryShow set in this frame: after a failure the ring stays only where there is
    // no sketch, to show the error.
    ring->Object().SetActive(!hasFailed || sketch.empty());  // a sketch says enough
}

void KitchenPicture::Describe(Fields& fields) {
    fields("set", set);
    fields("sketch", sketch);
    fields("ring", ring).Required();
}
