/*
 * Passes a sound's name straight to the engine, without further conditions.
 */
#include "SceneAudioHandler.h"

#include "engine/Engine.h"

void SceneAudioHandler::PlaySound(std::string event) { Engine::Current().sounds.Play(event); }
