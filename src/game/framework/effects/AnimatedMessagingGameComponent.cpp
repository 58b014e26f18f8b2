/*
 * Splits a message at its first space and hands the rest to the callback registered under the
 * first word. Names without a callback are ignored.
 */
#include "AnimatedMessagingGameComponent.h"

void AnimatedMessagingGameComponent::TriggerEvent(const std::string& message, SceneObject& invokingObject) {
    // Without a space the whole message is the name, and the value is empty.
    std::size_t space = std::min(message.find(' '), message.size());
    if (!messageCallbacks) return;
    if (auto found = messageCallbacks->find(message.substr(0, space)); found != messageCallbacks->end())
        found->second(message.substr(std::min(space + 1, message.size())), invokingObject);
}

void AnimatedMessagingGameComponent::Describe(Fields& fields) {
    using Trigger = void (AnimatedMessagingGameComponent::*)(std::string);
    // The cast picks the overload that takes only the message.
    fields.Operation("TriggerEvent", static_cast<Trigger>(&AnimatedMessagingGameComponent::TriggerEvent));
}
