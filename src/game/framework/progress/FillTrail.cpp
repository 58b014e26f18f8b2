/*
 * Turns the particle systems below this object on and off through their rates, so that sparks
 * already in flight can live out their time.
 */
#include "FillTrail.h"

void FillTrail::ToggleParticleEmission(bool isEnabled, bool keepCurrentParticles) {
    // Read once, before the first change: a later reading would find the 0 written below.
    if (rates.empty())
        for (auto& particles : Object().GetAll<Particles>(true)) rates.emplace_back(particles, particles->rate);
    for (auto& [particles, rate] : rates) {
        particles->rate = isEnabled ? rate : 0;
        if (isEnabled && !particles->IsAlive()) particles->Object().SetActive(false);  // so that it begins anew
        particles->Object().SetActive(isEnabled || keepCurrentParticles);
    }
}
