/*
 * Generates the bingo event's JSON on a click and puts it on the device's clipboard.
 */
#include "engine/Engine.h"
#include "game/debug/popup/DebugSections.h"
#include "game/events/bingo/BingoEventData.h"

DEBUG_SECTION(GenerateBingoJson) {
    popup.AddButton("Generate Bingo Json",
                    [] { Engine::Current().device.SetClipboard(BingoEventData::GenerateJson()); });
}
