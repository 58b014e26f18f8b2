#pragma once

class SceneObject;
class ToastViewController;

// Starts the banners of a level, each at the "MovesRemainingToastPlaceholder" of the level's interface.
class ToastViewFactory {
public:
    struct Settings {
        std::string movesLeftToast = "Prefabs/UI/Match/MovesLeftToast";
        int MovesLeftWarningToast = 5;  // it comes when so many moves are left
        void Describe(Fields& fields);
    };
    struct LossToastSettings {  // of test runs, which end without a popup
        std::string toast = "Prefabs/UI/Match/LossToast";
        std::string outOfMovesTextRestingSprite = "cat-lost", outOfTimeTextRestingSprite = "alarm-clock";
    };
    explicit ToastViewFactory(Settings settings) : settings(std::move(settings)) {}

    int GetMovesRemainingForWarning() const { return settings.MovesLeftWarningToast; }
    Ref<ToastViewController> LaunchMovesLeftWarning(SceneObject& levelInterface) const;
    void LaunchOutOfMoves(SceneObject& levelInterface, const LossToastSettings& loss) const;
    void LaunchOutOfTime(SceneObject& levelInterface, const LossToastSettings& loss) const;

private:
    Settings settings;
};
