/*
 * Builds scene objects from XML screen files and reports mistakes without giving up on the rest.
 * LoadScreen runs a Loader over the file: Make walks the elements and creates objects, components
 * and plain field values, while work that needs other objects to exist is queued in `later`. Then
 * references left open are filled by name and required operations checked. The root stays inactive
 * through all this, so that no component is called in a half-built screen; LoadScreen activates it
 * at the end. A Spot carries the place in the files along, for parameters and messages.
 */
#include "Screen.h"

#include "Animator.h"
#include "Engine.h"
#include "ScreenFile.h"
#include "Widgets.h"

#include <sstream>

static std::string ShortName(const std::type_info& type) {
    if (type == typeid(SceneObject)) return "Object";
    const std::string& name = Types::All().NameOf(type);
    // "Game.Shop" becomes "Shop". Without a dot rfind gives npos, and npos + 1 is 0, which keeps
    // the whole name.
    return name.substr(name.rfind('.') + 1);
}

static std::vector<std::string> WordsIn(const std::string& text) {
    std::istringstream stream(text);
    return {std::istream_iterator<std::string>(stream), {}};
}

// Points the reference at the object, or at its first component of the right class.
static bool ReferTo(SceneObject& object, void* reference, const FieldType& type) {
    // The object itself is tried before its components, and the first that fits ends the search,
    // so a class that occurs twice gives the earlier one.
    auto takes = [&](auto& component) { return type.refer(reference, component.get()); };
    return type.refer(reference, &object) || std::ranges::any_of(object.Components(), takes);
}

namespace {
// An event that calls an operation with a constant.
struct ConstantCall : Component {
    // Carries the handler together with its shared argument, so the constant lives as long as this
    // component.
    BoundOperation operation;
    void Run() { operation(); }
};

// The file around an element, and what the include that brought it gives to it.
struct Inclusion {
    // XML nodes are mere handles into this file's document, so the file must be kept for as long
    // as a Spot or queued work uses them.
    std::shared_ptr<ScreenFile> file;
    std::map<std::string, std::string> parameters;
    // The <Include> element itself; its children are what a <Slot> in the included file stands
    // for.
    pugi::xml_node slot;
    // The place of that <Include>, null for the outermost file. Following it upwards gives all
    // files being included at this point.
    std::shared_ptr<Inclusion> outside;
};

struct Spot {
    std::shared_ptr<Inclusion> place;
    pugi::xml_node element;
    pugi::xml_attribute attribute;

    std::string_view Tag() const { return element.name(); }
    std::string Name() const { return attribute.name(); }
    Spot At(pugi::xml_node other) const { return {place, other, {}}; }
    Spot At(pugi::xml_attribute other) const { return {place, element, other}; }
    // A missing attribute gives an empty one: Value() is then "", and a message shows the element
    // alone.
    Spot At(const char* name) const { return At(element.attribute(name)); }

    // With each "$title" replaced by what the include gives.
    std::string Value() const {
        // With item="Sword", "Buy $item now" becomes "Buy Sword now": the name runs from 5 to 9,
        // the first character that is no letter or digit. A lone "$" has an empty name and is
        // refused like an unknown one.
        std::string value = attribute.value();
        for (std::size_t at = 0; (at = value.find('$', at)) != value.npos;) {
            std::size_t end = at + 1;
            while (end < value.size() && std::isalnum((unsigned char)value[end])) ++end;
            auto found = place->parameters.find(value.substr(at + 1, end - at - 1));
            if (found == place->parameters.end()) throw DataError("the fragment has no such parameter");
            value.replace(at, end - at, found->second);
            // Goes on behind the inserted text, so a "$" within it is not replaced in turn; a
            // parameter whose value holds its own name would otherwise never end.
            at += found->second.size();
        }
        return value;
    }
};

class Loader {
public:
    std::vector<std::string> complaints;
    SceneObject* root = nullptr;
    bool isRootActive = true;

    void Load(const Spot& spot, SceneObject* parent) {
        Make(spot, parent);
        // Must come before the checks below, since the queued work records in `called` which
        // operations are in use.
        for (auto& work : std::exchange(later, {})) work();
        // The pointers in `created` stay valid here: components live on the heap, and none of
        // their callbacks has run that could destroy them.
        for (auto& [component, made] : created) FillReferences(made, *component);
        for (auto& [component, made] : created) CheckOperations(made, *component);
    }

    void CheckTemplates() {
        for (auto& [component, made] : created)
            for (const Field& field : Fields(*component).fields) CheckTemplatesIn(made, field);
    }

    // A reference takes the first object of its name, which need not be the one that was meant.
    void CheckNames(const std::string& file) {
        // Only names looked up through Find below are in `referredTo`. A reference that
        // FillReferences takes by its field's own name is not counted among them.
        std::map<std::string, int> counts;
        auto count = [&](this auto& self, SceneObject& object) -> void {
            ++counts[object.name];
            for (auto* child : object.Children()) self(*child);
        };
        if (root) count(*root);
        // A name that was looked up in vain counts 0 here; Find has already thrown for it.
        for (const std::string& name : referredTo)
            if (counts[name] > 1)
                complaints.push_back(fmt::format("{}: something refers to \"{}\", and {} objects have that name", file,
                                                 name, counts[name]));
    }

private:
    static constexpr int deepest = 100;  // screens come in downloads, and the stack is limited
    int depth = 0;
    std::vector<std::function<void()>> later;  // what needs all objects to exist
    // Kept by address, which tells apart fields of the same name in different components.
    std::set<const void*> given;               // reference fields that an attribute sets
    std::vector<std::pair<Component*, Spot>> created;
    std::set<std::string> referredTo;                     // names of objects
    std::set<std::pair<Component*, std::string>> called;  // operations that an event or a clip calls

    void Report(const Spot& spot, const std::string& error) {
        const ScreenFile& file = *spot.place->file;
        std::string text = fmt::format("{}:{}: <{}", file.name, file.Line(spot.element.offset_debug()), spot.Tag());
        // The element's name helps to find it, but is left out when the mistake is in that very
        // attribute, which is printed next.
        if (auto name = spot.element.attribute("name"); name && name != spot.attribute)
            text += fmt::format(" name=\"{}\"", name.value());
        if (spot.attribute) text += fmt::format(" {}=\"{}\"", spot.Name(), spot.attribute.value());
        complaints.push_back(text + ">: " + error);
    }

    // Marks how much a mistake costs: what is left of `function` is skipped and the message kept,
    // then loading goes on behind it. Nested calls narrow this down, so a bad attribute does not
    // cost the element its children.
    template<class Function> void Try(const Spot& spot, Function function) {
        try {
            function();
        } catch (const std::exception& error) { Report(spot, error.what()); }
    }

    // ---- Objects ----

    void Make(const Spot& spot, SceneObject* parent) {
        // Comments and text between the elements are nodes, too, and make no objects.
        if (spot.element.type() != pugi::node_element) return;
        if (depth == deepest) return Report(spot, "nested too deeply");
        ++depth;
        // Try catches the errors of MakeElement, so the count goes down again after a failed
        // element as well.
        Try(spot, [&] { MakeElement(spot, parent); });
        --depth;
    }

    void MakeElement(const Spot& spot, SceneObject* parent) {
        if (spot.Tag() == "Include") return Include(spot, parent);
        if (spot.Tag() == "Clip") return AddClip(spot, parent);
        if (spot.Tag() == "Transition") return AddTransition(spot, parent, nullptr);
        if (spot.Tag() == "Slot") {
            // What fills the slot was written in the including file, so it is read with that
            // file's parameters and reported with its lines.
            for (auto child : spot.place->slot.children()) Make({spot.place->outside, child, {}}, parent);
            return;
        }
        // The first object made becomes the root and begins inactive. Those below it are switched
        // on but not shown, so Created waits until the fields are set.
        SceneObject& object = SceneObject::Create(std::string(spot.Tag()), parent, root != nullptr);
        if (!root) root = &object;
        if (spot.element.attribute("name")) Try(spot, [&] { object.name = spot.At("name").Value(); });
        // The component comes before the attributes, because FindField looks for plain names in
        // the object's first component. If it cannot be made, the object and its children still
        // are.
        if (spot.Tag() != "Object")
            Try(spot, [&] { created.emplace_back(&AddComponent(object, spot.element.name()), spot); });
        for (auto attribute : spot.element.attributes())
            if (attribute.name() != std::string_view("name"))
                Try(spot.At(attribute), [&] { Set(spot.At(attribute), object); });
        for (auto child : spot.element.children()) Make(spot.At(child), &object);
    }

    static Component& AddComponent(SceneObject& object, const std::string& name) {
        auto created = Types::All().Create(name);
        auto* component = dynamic_cast<Component*>(created.get());
        if (!component) throw DataError("not a component");
        // Given up only after the cast has succeeded; until then the first pointer still frees an
        // object that is no component.
        created.release();
        return object.Add(std::unique_ptr<Component>(component));
    }

    // The component of "Class.field", which comes into being by it.
    Component& Owner(const Spot& spot, SceneObject& object) {
        // For "Button.sound" the type is "Button". The first such attribute adds the component,
        // later ones find it again, so their order does not matter.
        std::string name = spot.Name(), type = name.substr(0, name.find('.'));
        for (auto& each : object.Components())
            if (Component& component = *each; ShortName(typeid(component)) == type) return component;
        Component& added = AddComponent(object, type);
        created.emplace_back(&added, spot);
        return added;
    }

    void SetEnabled(const Spot& spot, SceneObject& object) {
        bool isEnabled = true;
        ReadKey(spot.Value(), &isEnabled, fieldType<bool>);
        Owner(spot, object).SetEnabled(isEnabled);
    }

    Field FindField(const Spot& spot, SceneObject& object) {
        std::string name = spot.Name();
        std::vector<Field> fields;
        if (auto dot = name.find('.'); dot != name.npos) {
            fields = Fields(Owner(spot, object)).fields;
            name.erase(0, dot + 1);
        } else {
            // The first component's fields go before the object's own, so where both have a name,
            // the plain one means the component's. The object's is then out of reach from the
            // file.
            if (!object.Components().empty()) fields = Fields(*object.Components()[0]).fields;
            for (const Field& field : Fields(object).fields) fields.push_back(field);
        }
        std::string known;
        for (const Field& field : fields) {
            if (field.name == name) return field;
            known += std::string(" ") + field.name;
        }
        throw DataError("no such field; there are:" + known);
    }

    void Set(const Spot& spot, SceneObject& object) {
        if (spot.Name().ends_with(".enabled")) return SetEnabled(spot, object);
        Field field = FindField(spot, object);
        std::string value = spot.Value();
        if (field.type->kind == FieldType::Signal) {
            if (value.empty()) return;  // a fragment's parameter that the include leaves out
            // The event's target may stand further down in the file. The lambda copies the field
            // and the text, and `this` holds, as Load runs the queue before it returns.
            later.push_back([=, this, &object] { Try(spot, [&] { BindEvent(value, field, object); }); });
        } else if (field.type->kind == FieldType::Reference || ListsReferences(field)) {
            // Noted at once and not when bound, so a reference with a wrong name is reported and
            // not quietly filled by FillReferences.
            given.insert(field.value);
            later.push_back([=, this] { Try(spot, [&] { BindReferences(value, field); }); });
        } else if (&object == root && spot.Name() == "active") {
            // Only remembered, since the root has to stay inactive until everything is bound;
            // LoadScreen combines it with the request.
            ReadKey(value, &isRootActive, fieldType<bool>);
        } else {
            // The remaining kinds need no other object and are read right away.
            FromJson(ToJson(value, *field.type), field.value, *field.type, {.anyCase = true});
        }
    }

    static Json ToJson(const std::string& value, const FieldType& type) {
        bool isList = type.kind == FieldType::List;
        bool isRecord = (type.kind == FieldType::Record || type.kind == FieldType::Optional) && value.starts_with('{');
        // Text with brackets is real JSON. A list may also be given as words, so "1 2 3" becomes
        // ["1", "2", "3"]; anything else stays one string, which FromJson reads by the field's
        // type.
        if (type.kind == FieldType::Map || isRecord || (isList && value.starts_with('['))) return ParseJson(value);
        return isList ? Json(WordsIn(value)) : Json(value);
    }

    void Include(const Spot& spot, SceneObject* parent) {
        auto file = ReadScreenFile(spot.At("file").Value());
        if (!file->error.empty()) throw DataError(file->error);
        // Compares with the files around this element, by pointer, so a circle ends here and not
        // only at the depth limit. Content for a slot belongs to the outer place, so a fragment
        // may appear again inside its own slot.
        for (Inclusion* around = spot.place.get(); around; around = around->outside.get())
            if (around->file == file) throw DataError("files that include each other");
        pugi::xml_node fragment = file->document.document_element();
        auto inside = std::make_shared<Inclusion>(Inclusion{file, {}, spot.element, spot.place});
        // The attributes of the fragment's top element declare the parameters and give their
        // defaults. With title="Buy" there, an include with title="Sell" makes "$title" read
        // "Sell", and one without it "Buy".
        for (auto attribute : fragment.attributes()) inside->parameters[attribute.name()] = attribute.value();
        for (auto attribute : spot.element.attributes()) {
            if (attribute.name() == std::string_view("file")) continue;
            if (!fragment.attribute(attribute.name())) Report(spot.At(attribute), "the fragment has no such parameter");
            // Read in the place of the include, so a fragment can hand its own parameters on to
            // one that it includes.
            Try(spot.At(attribute), [&] { inside->parameters[attribute.name()] = spot.At(attribute).Value(); });
        }
        // The top element itself makes no object; its children go directly below `parent`.
        for (auto child : fragment.children()) Make({inside, child, {}}, parent);
    }

    // ---- References and operations ----

    static bool ListsReferences(const Field& field) {
        return field.type->kind == FieldType::List && field.type->item->kind == FieldType::Reference;
    }

    static void Refer(const Field& field, SceneObject& object) {
        const FieldType& type = ListsReferences(field) ? *field.type->item : *field.type;
        // A list gets a new entry for each object, in the order of the names; a single reference
        // is set in place.
        void* reference = ListsReferences(field) ? field.type->add(field.value, {}) : field.value;
        if (!ReferTo(object, reference, type))
            throw DataError(fmt::format("the object \"{}\" is no {}", object.name, ShortName(*type.type)));
    }

    Ref<SceneObject> Find(const std::string& name) {
        // Entered before the search, for CheckNames to look for duplicates later.
        referredTo.insert(name);
        if (auto found = root->Find(name)) return found;
        throw DataError("there is no object \"" + name + "\"");
    }

    void BindReferences(const std::string& names, const Field& field) {
        // A single reference takes the whole text as one name, so "Play Button" may have a space;
        // a list would look for "Play" and "Button".
        for (const std::string& name : ListsReferences(field) ? WordsIn(names) : std::vector{names})
            Refer(field, *Find(name));
    }

    // References that no attribute gives take the object of their own name below their component's, a list of them what
    // stands in that object.
    void FillReferences(const Spot& spot, Component& component) {
        for (auto& field : Fields(component).fields) {
            bool isList = ListsReferences(field);
            if ((!isList && field.type->kind != FieldType::Reference) || given.contains(field.value)) continue;
            // The search begins with the component's own object and goes down from there, unlike
            // Find, which begins at the root. A field `icon` without an attribute takes the object
            // named "icon".
            auto object = component.Object().Find(field.name);
            if (!object && field.required)
                Report(spot, fmt::format("there is no {} called \"{}\"", isList ? "list" : ShortName(*field.type->type),
                                         field.name));
            else if (object && !isList)
                Try(spot, [&] { Refer(field, *object); });
            else if (object)
                for (auto* child : object->Children()) Try(spot, [&] { Refer(field, *child); });
        }
    }

    // "Operation", "object.Operation" or "Operation('constant')"; without an object it is one of `own` or of the root.
    std::pair<BoundOperation, const std::type_info*> FindOperation(std::string text, SceneObject& own) {
        std::optional<std::string> constant;
        // "Open('shop')" gives the constant shop and "Open(3)" gives 3, as 7 - 4 - 2 = 1 character
        // lies between the brackets. Quotes are optional and not part of it.
        if (auto open = text.find('('); open != text.npos && text.back() == ')') {
            constant = text.substr(open + 1, text.size() - open - 2);
            if (constant->size() > 1 && constant->front() == '\'' && constant->back() == '\'')
                constant = constant->substr(1, constant->size() - 2);
            // Cut off before the dot is looked for; a dot inside the constant would otherwise be
            // taken for the end of an object's name.
            text.erase(open);
        }
        std::vector<SceneObject*> owners = {root};
        // The own object is asked before the root, and not twice if it is the root.
        if (&own != root) owners.insert(owners.begin(), &own);
        if (auto dot = text.find('.'); dot != text.npos) {
            // A named object is the only one asked; there is no falling back to the root.
            owners = {Find(text.substr(0, dot)).Get()};
            text.erase(0, dot + 1);
        }
        std::string known;
        for (SceneObject* owner : owners)
            for (auto& component : owner->Components())
                for (const Operation& operation : Fields(*component).operations) {
                    known += std::string(" ") + operation.name;
                    if (operation.name != text) continue;
                    called.emplace(component.get(), text);
                    // Without a constant the caller gets the operation's own type, to compare with
                    // what the event gives.
                    if (!constant) return {{operation.handler, nullptr}, operation.type};
                    if (!operation.argument) throw DataError("the operation takes no constant");
                    std::shared_ptr<void> argument = operation.make();
                    ReadKey(*constant, argument.get(), *operation.argument);
                    // The argument is bound already, so to the caller this is an operation that
                    // takes nothing.
                    return {{operation.handler, argument}, &typeid(void())};
                }
        throw DataError("no such operation; there are:" + known);
    }

    void CheckOperations(const Spot& spot, Component& component) {
        // `called` pairs the component with the name, so a call to the same operation of another
        // component does not count.
        for (const Operation& operation : Fields(component).operations)
            if (operation.required && !called.contains({&component, operation.name}))
                Report(spot, fmt::format("no event and no clip calls {}", operation.name));
    }

    void BindEvent(const std::string& value, const Field& field, SceneObject& object) {
        // Events look in the root unless an object is named; clips begin with their own object
        // instead.
        auto [operation, type] = FindOperation(value, *root);
        auto& event = *static_cast<EventBase*>(field.value);
        // An event passes its own values, so the constant needs a component in between to supply
        // it. Without one, an operation must take what the event gives or nothing: one that takes
        // nothing fits every event.
        if (operation.argument) {
            auto& call = object.Add<ConstantCall>();
            call.operation = operation;
            event.Add(MakeHandler<>(&call, &ConstantCall::Run));
        } else if (*type == *field.type->type || *type == typeid(void()))
            event.Add(operation.handler);
        else
            throw DataError("the operation takes other arguments than the event gives");
    }

    // ---- Templates ----

    void CheckTemplatesIn(const Spot& spot, const Field& field) {
        const FieldType& type = *field.type;
        // A text type with an `item` names a template file, and `item` is what its root has to be.
        // Records and containers are searched for such fields at any depth.
        if (type.kind == FieldType::Text && type.item) {
            Try(spot, [&] { CheckTemplate(field); });
        } else if (type.kind == FieldType::Record) {
            for (const Field& part : Fields(field.value, type).fields) CheckTemplatesIn(spot, part);
        } else if (type.each) {
            type.each(field.value, [&](auto&, void* item) { CheckTemplatesIn(spot, {field.name, item, type.item}); });
        }
    }

    // Mistakes inside the template's file are told when that file is checked.
    static void CheckTemplate(const Field& field) {
        std::string path = field.type->print(field.value);
        if (path.empty() && field.required) throw DataError(fmt::format("{}= is missing", field.name));
        if (path.empty()) return;
        auto file = ReadScreenFile(path);
        if (!file->error.empty()) throw DataError(fmt::format("{}: {}", field.name, file->error));
        // Builds the template once for trial. This loader does not check templates in turn, so
        // templates that name each other do not go round in circles.
        Loader sample;
        sample.Load({std::make_shared<Inclusion>(Inclusion{file, {}, {}, {}}), file->document.document_element(), {}},
                    nullptr);
        const FieldType& wanted = *field.type->item;
        // No reference has to be set here, only the answer counts.
        bool fits = sample.root && ReferTo(*sample.root, nullptr, wanted);
        // The trial object stands below the engine's root and must go again. It was never active,
        // so its components get neither Created nor Destroyed.
        if (sample.root) sample.root->Destroy();
        if (!fits)
            throw DataError(
                fmt::format("{}: the root of {} is no {}", field.name, file->name, ShortName(*wanted.type)));
    }

    // ---- Clips ----

    static Ref<Animator> AnimatorOf(SceneObject* object) {
        // There is no object yet when a clip or transition is the outermost element.
        if (!object) throw DataError("it belongs into an object");
        Ref<Animator> animator = object->Get<Animator>();
        return animator ? animator : Ref(&object->Add<Animator>());
    }

    template<class Record> Record ReadAttributes(const Spot& spot) {
        // A value that cannot be read is reported and leaves the record's default, while a missing
        // required one throws and gives up the whole record.
        Record record;
        for (const Field& field : Fields(record).fields)
            if (auto attribute = spot.element.attribute(field.name))
                Try(spot.At(attribute),
                    [&] { FromJson(Json(spot.At(attribute).Value()), field.value, *field.type, {}); });
            else if (field.required)
                throw DataError(std::string(field.name) + "= is missing");
        return record;
    }

    void AddTransition(const Spot& spot, SceneObject* object, Clip* from) {
        Ref<Animator> animator = AnimatorOf(object);
        auto transition = ReadAttributes<AnimatorTransition>(spot);
        (from ? from->transitions : animator->transitions).push_back(transition);
        // The clip it leads to may come later in the file, so this waits until all clips are
        // known.
        later.push_back([=, this] {
            if (!animator->Find(transition.to)) Report(spot.At("to"), "there is no such clip");
        });
    }

    void AddClip(const Spot& spot, SceneObject* object) {
        Ref<Animator> animator = AnimatorOf(object);
        auto clip = ReadAttributes<Clip>(spot);
        for (auto child : spot.element.children()) {
            if (child.name() == std::string_view("Track"))
                AddTracks(spot.At(child), *object, clip);
            else if (child.name() == std::string_view("Call"))
                Try(spot.At(child),
                    [&] { clip.calls.push_back({std::stof("0" + spot.At(child).At("time").Value()), {}}); });
            else if (child.name() == std::string_view("Transition"))
                Try(spot.At(child), [&] { AddTransition(spot.At(child), object, &clip); });
            else if (child.type() == pugi::node_element)
                Report(spot.At(child), "a clip holds <Track>, <Call> and <Transition>");
        }
        // A call behind the last key makes the clip longer, so that it lies within it: keys up to
        // 1 and a call at 1.5 give at least 1.5.
        for (const Clip::Call& call : clip.calls) clip.length = std::max(clip.length, call.time);
        std::erase_if(animator->clips,
                      [&](const Clip& other) { return other.name == clip.name; });  // over an included one
        animator->clips.push_back(clip);
        // Keeps the name and no pointer to the clip, since adding or replacing clips moves them
        // about in the vector.
        later.push_back([=, this] {
            BindCalls(spot, *animator, clip.name);
            if (!clip.next.empty() && !animator->Find(clip.next)) Report(spot.At("next"), "there is no such clip");
        });
    }

    void AddTracks(const Spot& spot, SceneObject& object, Clip& clip) {
        std::string name = spot.At("object").Value();
        for (auto attribute : spot.element.attributes())
            if (attribute.name() != std::string_view("object"))
                Try(spot.At(attribute), [&] {
                    Clip::Track track = {name, attribute.name(), Clip::Track::ReadCurves(spot.At(attribute).Value())};
                    clip.length = std::max(clip.length, track.curves[0].keys.back().time);
                    // Called only to have it throw when the object or field does not exist, which
                    // cannot be told before all objects are made. The lambda copies the track, so
                    // it has to be queued before the move below.
                    later.push_back([=, this, &object] { Try(spot.At(attribute), [&] { track.FieldBelow(object); }); });
                    clip.tracks.push_back(std::move(track));
                });
    }

    void BindCalls(const Spot& spot, Animator& animator, const std::string& name) {
        auto clip = std::ranges::find(animator.clips, name, &Clip::name);
        // Calls and <Call> elements are paired by their order in the file, so the calls must not
        // be sorted or removed before this loop is done.
        auto call = clip->calls.begin();
        for (auto child : spot.element.children("Call")) {
            if (call == clip->calls.end()) return;  // replaced by a clip of the same name
            Try(spot.At(child), [&] {
                call->operation = FindOperation(spot.At(child).At("operation").Value(), animator.Object()).first;
            });
            ++call;
        }
        // A call whose operation was not found has been reported and still has an empty handler,
        // so it must not stay in the clip.
        std::erase_if(clip->calls, [](const Clip::Call& each) { return !each.operation.handler.call; });  // misnamed
        // Stable, so calls at the same time keep the order of the file.
        std::ranges::stable_sort(clip->calls, {}, &Clip::Call::time);
    }
};
}

Ref<SceneObject> LoadScreen(const ScreenRequest& request, void* screen, const FieldType& type) {
    auto file = ReadScreenFile(request.path);
    pugi::xml_document placeholder;
    Loader loader;
    bool isObject = *type.type == typeid(SceneObject);
    if (!file->error.empty()) {
        loader.complaints.push_back(file->error);
        placeholder.append_child("Object");
        if (!isObject) MakePlaceholder(placeholder.document_element(), ShortName(*type.type));
    }
    auto root = file->error.empty() ? file->document.document_element() : placeholder.document_element();
    Spot spot = {std::make_shared<Inclusion>(Inclusion{file, {}, {}, {}}), root, {}};
    loader.Load(spot, request.parent);
    // These checks cost more, as they build each template, and run only for a caller that collects
    // the complaints.
    if (request.complaints) {
        loader.CheckNames(file->name);
        loader.CheckTemplates();
    }
    // Sets the caller's reference before the screen is activated, so callbacks that run then can
    // use it already. A root of the wrong class is reported but still returned.
    bool isRight = loader.root && ReferTo(*loader.root, screen, type);
    if (!isRight) loader.complaints.push_back(fmt::format("{}: the root is no {}", file->name, ShortName(*type.type)));
    for (const std::string& complaint : loader.complaints)
        if (request.complaints)
            request.complaints->push_back(complaint);
        else
            LogOnce(LogLevel::Warn, complaint);
    if (!loader.root) return nullptr;
    // Runs Created and Enabled all through the tree, now that fields, references and events are in
    // place. Either side can keep the screen inactive.
    loader.root->SetActive(request.isActive && loader.isRootActive);
    return loader.root;
}

Ref<SceneObject> LoadObject(const std::string& path, SceneObject* parent, bool isActive) {
    Ref<SceneObject> object;
    // The local reference only serves to ask for a plain object, which any root satisfies; the
    // result comes from the return value.
    return LoadScreen({path, parent, isActive}, &object, fieldType<Ref<SceneObject>>);
}

std::string Describe(SceneObject& object) {
    std::string text;
    auto describe = [&](this auto& self, SceneObject& each, int depth) -> void {
        // Leaves out everything below an inactive object, too.
        if (!each.IsActiveSelf()) return;
        Rect where = each.Bounds();
        // An object "Play" one level down, with a label "Go", gives a line indented by two spaces:
        // Play 10 20 100x40 "Go".
        text += fmt::format("{:{}}{} {:.0f} {:.0f} {:.0f}x{:.0f}", "", depth * 2, each.name, where.x, where.y,
                            where.width, where.height);
        for (auto& label : each.Components())
            if (auto* shown = dynamic_cast<Label*>(label.get())) text += " \"" + shown->Words() + "\"";
        text += "\n";
        for (auto* child : each.Children()) self(*child, depth + 1);
    };
    describe(object, 0);
    return text;
}
