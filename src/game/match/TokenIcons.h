#pragma once
// What tokens tell the player before the tap: groups that would make a special show its icon, specials that would merge
// glow.  The board keeps these groups from stage to stage; these steps keep them true and file each change for
// playback.
#include "game/board/resolution/GridResolver.h"

// These tokens, and the special that so many would make, if any.
TokenGroupData GroupOfSpecial(const GridResolver& resolver, std::vector<GridEntity> tokens);

void FindTokenIconsAndGlow(GridResolver& resolver);  // of a new board, for its first picture: files nothing
void FullUpdateTokenIcons(GridResolver& resolver);
void FullUpdateSpecialsGlow(GridResolver& resolver);

// What the last stage moved or removed may have broken groups.
void UpdateTokenIconsAndGlowForMovedTokens(GridResolver& resolver);
void UpdateTokenIconsAndGlowForRemovedTokens(GridResolver& resolver);

void RemoveAllSpecialTokenIcons(GridResolver& resolver);
