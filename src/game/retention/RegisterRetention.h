/*
 * Declares the call that registers the retention components and settings models.
 */
#pragma once

class Types;
void RegisterRetention(Types& types);
