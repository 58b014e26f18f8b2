#pragma once

class DebugRows;

void AddSaleValidationChecks(DebugRows& rows);  // of every sale: which of its rules the player meets
void AddStarterBundleControls(DebugRows& rows);
