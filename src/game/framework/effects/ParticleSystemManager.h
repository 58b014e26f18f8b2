#pragma once
#include "engine/Particles.h"

// Spawns the particle effects of a scene.  Each is a screen file, such as "Prefabs/Effects/Crumbs", and is destroyed
// with its last particle.  When too many run at once, new ones are skipped and the result is empty.
class ParticleSystemManager : public Component {
public:
    Ref<SceneObject> CreateParticleFX(const std::string& path, Vec2 onCanvas);
    Ref<SceneObject> CreateParticleFX(const std::string& path, const SceneObject& invokingObject);
    Ref<SceneObject> CreateChildParticleFX(const std::string& path, SceneObject& invokingObject);  // moves with it

    void Update(float) override;

private:
    struct Effect {
        Ref<SceneObject> object;
        std::vector<Ref<Particles>> systems;
    };
    Ref<SceneObject> Add(const std::string& path, SceneObject& parent);
    std::vector<Effect> particleList;
};
