#pragma once

void OpenStorePage();  // the game's page in the store that this build is made for
