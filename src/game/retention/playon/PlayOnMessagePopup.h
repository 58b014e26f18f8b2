#pragma once
#include "PlayOnMessages.h"
#include "game/level/popups/PlayOnPopup.h"

// The last offer to play on: a message with its own screen, in the frame of the other offers.  Whoever declines sees
// that screen's clip "Lose" first; its clips "Entry" and "Exit", if it has them, open and close the popup.
class PlayOnMessagePopup : public PlayOnPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/PlayOnMessagePopup";

    void Setup(const PlayOnMessages::Message& message, const LoadAssetResult<ScreenAsset>& screen, Offer offer);
    void Show() override;
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void TakeClipsOfContent();
    void CloseButtonCallback() override;
    Routine Lose();

    Ref<Label> title, messageText;
    Ref<SceneObject> contentRoot, content;
    LoadAssetResult<ScreenAsset> asset;  // keeps its pack loaded
    bool isDeclined = false;
};
