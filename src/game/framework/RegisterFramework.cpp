#include "RegisterFramework.h"

#include "PopupManager.h"
#include "Refs.h"

void RegisterFramework(Types& types) {
    types.Add<AnimatedGameComponent>("Vantrel.Framework.AnimatedGameComponent");
    types.Add<CurrentSceneRefInjector>("Vantrel.Framework.CurrentSceneRefInjector");
    types.Add<PopupManager>("Vantrel.Framework.PopupManager");
    types.Add<SceneRefInjector<PopupManager, &CurrentSceneRefs::PopupManager>>(
        "Vantrel.Framework.PopupManagerSceneRefInjector");
}
