#pragma once

class DebugRows;

void AddContentCatalogMonitor(DebugRows& rows);  // what the server offers, and how it is fetched and published
