#pragma once
#include "engine/Particles.h"

// Makes the effects of a scene, each a screen file with particles in it: "Prefabs/Effects/Crumbs".  An effect is gone
// when its last particle is.  Of too many at once the newest are left out: then there is none.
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
