#pragma once

class DebugRows;

void AddRemoteSettingsMonitor(DebugRows& rows);  // all models of settings, as they are in force
