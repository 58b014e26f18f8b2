/*
 * Loads effects below a parent object and keeps each with its particle systems in a list. Update
 * polls that list and destroys an effect once none of its systems is alive.
 */
#include "ParticleSystemManager.h"

#include "engine/Screen.h"

static constexpr std::size_t maxParticleNumber = 200;  // of systems, and never reached

Ref<SceneObject> ParticleSystemManager::Add(const std::string& path, SceneObject& parent) {
    Ref<SceneObject> effect = LoadObject(path, &parent);
    std::vector<Ref<Particles>> systems = effect->GetAll<Particles>();
    std::size_t count = systems.size();
    for (const Effect& other : particleList) count += other.systems.size();
    // The new systems count too: 190 running and 9 new make 199 and are kept, while 10 new make
    // 200 and are dropped.
    if (count < maxParticleNumber)
        particleList.push_back({effect, std::move(systems)});
    else
        effect->Destroy();
    return effect;
}

Ref<SceneObject> ParticleSystemManager::CreateParticleFX(const std::string& path, Vec2 onCanvas) {
    Ref<SceneObject> effect = Add(path, Object());
    // Add may have destroyed the effect at the limit.
    if (effect) effect->SetPosition(onCanvas);
    return effect;
}

Ref<SceneObject> ParticleSystemManager::CreateParticleFX(const std::string& path, const SceneObject& invokingObject) {
    return CreateParticleFX(path, invokingObject.Position());
}

Ref<SceneObject> ParticleSystemManager::CreateChildParticleFX(const std::string& path, SceneObject& invokingObject) {
    return Add(path, invokingObject);
}

void ParticleSystemManager::Update(float) {
    // An effect without systems goes at the next update, as any_of is false for an empty list.
    std::erase_if(particleList, [](const Effect& effect) {
        auto isAlive = [](const Ref<Particles>& system) { return system && system->IsAlive(); };
        if (std::ranges::any_of(effect.systems, isAlive)) return false;
        // The object may have gone already, for instance with its parent.
        if (effect.object) effect.object->Destroy();
        return true;
    });
}
