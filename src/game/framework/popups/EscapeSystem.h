#pragma once
// The back key.  Of all that could answer it, the first by priority that can does, and nobody else.
#include "engine/Scene.h"

class PopupManager;

class IEscapeAction {
public:
    virtual ~IEscapeAction() = default;
    virtual int Priority() const = 0;  // lower ones go first; each may be taken once
    virtual bool CanExecute() const = 0;
    virtual void Execute() = 0;
};

class EscapeSystem : public Component {
public:
    static EscapeSystem& Instance();  // the one of this game, made for the first who asks; it survives all scenes

    void Register(Ref<IEscapeAction> action);  // refused while another has its priority
    void Remove(Ref<IEscapeAction> action);

    // The id of the tutorial that plays, or nothing.  Most tutorials keep the back key to themselves, and before
    // anybody knows about tutorials the key does nothing.
    std::function<std::string()> playingTutorial;
    bool CanTriggerEscape() const;

    void Update(float seconds) override;

private:
    std::map<int, Ref<IEscapeAction>> actions;
};

// An action that stands ready as long as its component is active.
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

// Does what a screen says.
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
