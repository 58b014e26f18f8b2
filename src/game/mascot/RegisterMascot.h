/*
 * Declares the one call that registers the mascot's types.
 */
#pragma once
class Types;
void RegisterMascot(Types& types);
