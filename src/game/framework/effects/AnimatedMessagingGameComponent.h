#pragma once
#include "engine/Scene.h"

// Passes messages from its object's animation clips to the code that handles them:
//   <Call time="0.2" operation="TriggerEvent('createParticleFX Prefabs/Effects/Crumbs')"/>
class AnimatedMessagingGameComponent : public Component {
public:
    using Callback = std::function<void(const std::string& value, SceneObject& invokingObject)>;
    using Callbacks = std::map<std::string, Callback>;
    void RegisterMessageCallbacks(std::shared_ptr<const Callbacks> callbacks) {
        messageCallbacks = std::move(callbacks);
    }

    void TriggerEvent(std::string message) { TriggerEvent(message, Object()); }  // its name, a space and its value
    void TriggerEvent(const std::string& message, SceneObject& invokingObject);

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<const Callbacks> messageCallbacks;
};
