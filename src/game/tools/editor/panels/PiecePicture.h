#pragma once
#include "game/tools/editor/content/LevelEditorContent.h"

// Draws a piece as it looks on a board, fitted into the object's rectangle.
void ShowPiecePicture(SceneObject& room, const GridEntityData& piece, const LevelEditorContent& content);
