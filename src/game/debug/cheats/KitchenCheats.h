#pragma once

class DebugRows;

void AddKitchenControls(DebugRows& rows);  // cash, looks and tasks
void AddOutlineControls(DebugRows& rows);  // of the line round what the player tries on
