#include "RegisterContent.h"

#include "game/content/gates/QJContentGateUI.h"

void RegisterContent(Types& types) {
    types.Add<ContentGateDetails>("Vantrel.Content.ContentGateDetails");
    types.Add<QJContentGateUI>("Vantrel.Content.QJContentGateUI");
}
