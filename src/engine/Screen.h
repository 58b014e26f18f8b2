#pragma once
// Screens described by XML files: data/<path>.xml
//
// An element is a scene object, its tag the class of its component.  name= is the object's name, other attributes are
// fields of either:
//   <SettingsPopup width="960">
//     <Label name="title" text="Heading[Settings]"/>
// An event takes an operation of the root, or "object.Operation", with a constant where it wants one:
//     <Button name="close" click="OnCloseButtonPressed"/>
//     <Button click="PlaySound('ui/select')"/>
// An attribute with a class before it adds that component; one without fields is added by Class.enabled="true":
//     <Object name="goal" ObjectIdentifier.Key="Goal"/>
// Another file whose root is a <Fragment title="default">: each "$title" in it is replaced, its <Slot/> takes what
// stands inside:
//     <Include file="Frames/Panel" title="Heading[Settings]"> ... </Include>
// A clip of the animator of the object around it:
//     <Clip name="Entry" length="0.3">
//       <Track object="panel" scale="0 0.7, 0.3 1" alpha="0 0, 0.2 1"/>
//       <Call time="0.1" operation="PlaySound('ui/popup')"/>
//       <Transition to="Idle" fade="0.2"/>
//     </Clip>
//   </SettingsPopup>
//
// A field Ref<X> takes the name of an object.  One that is not given takes the object of its own name below it, if any.
// A list of them takes several names, or the children of the object of its own name.  Other lists are words, too:
// spacing="40 24 12"; or JSON, as records are.  A field or an operation that is Required() must be there, or be called.
// A field Template<X> takes the path of another screen, of which the component makes copies: see Template.h.
#include "Scene.h"

struct ScreenRequest {
    std::string path;
    SceneObject* parent = nullptr;
    bool isActive = true;
    std::vector<std::string>* complaints = nullptr;  // told here instead of the log; templates are then checked, too
};

Ref<SceneObject> LoadScreen(const ScreenRequest& request, void* screen, const FieldType& type);

// The screen of that file, whose root is a T.  Every mistake in the file is logged with its line and costs what it
// concerns.  Without the file, or where it is no XML, a plain screen is made from the description of T.
template<class T> Ref<T> LoadScreen(const std::string& path, SceneObject* parent = nullptr, bool isActive = true) {
    Ref<T> screen;
    LoadScreen({path, parent, isActive}, &screen, fieldType<Ref<T>>);
    return screen;
}

// The same without a class of its own.
Ref<SceneObject> LoadObject(const std::string& path, SceneObject* parent = nullptr, bool isActive = true);

// Objects with their rectangles and texts, a line each: for tests and for people without a window.
std::string Describe(SceneObject& object);
