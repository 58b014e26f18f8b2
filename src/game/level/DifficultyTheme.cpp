#include "DifficultyTheme.h"

#include "engine/Engine.h"
#include "engine/Widgets.h"

void ApplyDifficultyTheme(SceneObject& screen, LevelSelectionUI difficulty) {
    if (difficulty == LevelSelectionUI::Default) return;
    for (auto& image : screen.GetAll<Image>(true))
        if (Engine::Current().pictures.TryFind(image->picture + "-hard")) image->picture += "-hard";
}
