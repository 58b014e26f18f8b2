/*
 * Declares the one call that registers content types and settings models.
 */
#pragma once

void RegisterContent(Types& types);
