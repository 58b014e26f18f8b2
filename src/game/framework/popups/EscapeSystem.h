#pragma once
// Handles the back key.  Each press goes to exactly one action: the first, by priority, that can handle it.
#include "engine/Scene.h"

class PopupManager;

class IEscapeAction {
public:
    virtual ~IEscapeAction() = default;
    virtual int Priority() const = 0;  // lower numbers go first; each number is unique
    virtual bool CanExecute() const = 0;
    virtual void Execute() = 0;
};

class EscapeSystem : public Component {
public:
    static EscapeSystem& Instance();  // created on first use; it survives scene changes

    void Register(Ref<IEscapeAction> action);  // refused while another has its priority
    void Remove(Ref<IEscapeAction> action);

    // Returns the id of the tutorial that is playing, or "".  Most tutorials block the back key.  The key does nothing
    // until this function has been set.
    std::function<std::string()> playingTutorial;
    bool CanTriggerEscape() const;

    void Update(float seconds) override;

private:
    std::map<int, Ref<IEscapeAction>> actions;
};

// An action that is registered for as long as its component is active.
class EscapeAction : public Component, public IEscapeAction {
public:
    void Enabled() override { EscapeSystem::Instance().Register(this); }
    void Disabled() override { EscapeSystem::Instance().Remove(this); }
};

// Closes the popup that the manager on the same object shows.
class PopupEscapeAction : public EscapeAction {
public:
    int Priority() const override { return escapeActionPriority; }
    bool CanExecute() const override;
    void Execute() override;
    void Created() override;
    void Describe(Fields& fields) override { fields("escapeActionPriority", escapeActionPriority); }

private:
    int escapeActionPriority = 2;
    Ref<PopupManager> popupManager;
};

// Runs the operation that the screen's file binds to it.
class GenericEscapeEventBehaviour : public EscapeAction {
public:
    Event<> OnExecuteEvent;
    int Priority() const override { return priority; }
    bool CanExecute() const override { return IsActive(); }
    void Execute() override { OnExecuteEvent.Raise(); }
    void Describe(Fields& fields) override;

private:
    int priority = 0;
};
