/*
 * Declares the function that registers the platform's types and settings models.
 */
#pragma once

void RegisterPlatform(Types& types);
