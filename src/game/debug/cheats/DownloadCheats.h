#pragma once

class DebugRows;

void AddDownloads(DebugRows& rows);  // every download, whether it is there, on its way or only listed
