/*
 * Registers GraphUI under the name "Vantrel.MemoryGrapher.GraphUI".
 */
#include "RegisterMemoryGrapher.h"

#include "GraphUI.h"

void RegisterMemoryGrapher(Types& types) { types.Add<GraphUI>("Vantrel.MemoryGrapher.GraphUI"); }
