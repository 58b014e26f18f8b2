/*
 * Runs the game frame by frame and holds what its parts share: the scene tree, resources, texts,
 * input and sounds. New components wait in `starting` until StartNew moves them to `updating`,
 * through which Call goes for each kind of update. Draw and HitAt both use Collect to flatten the
 * tree into layers; one reads them forwards, the other backwards. Objects in `destroyed` are
 * released by Bury at the end of a step or in Shutdown.
 */
#include "Engine.h"

#include "Animator.h"
#include "Painter.h"
#include "Widgets.h"
#include "base/Text.h"

#include <malloc.h>

static Engine* current = nullptr;

Engine& Engine::Current() {
    if (!current) throw NullReference("no game is running");
    return *current;
}

Engine::Engine(const Folders& folders)
    : resources(folders.data),
      texts([this](const std::string& name) { return pictures.TryFind(name).get(); }),
      preferences(folders.player.empty() ? "" : folders.player / "preferences.json") {
    if (!folders.art.empty()) {
        pictures.AddBaked(folders.art);
        resources.AddFolder(folders.art);
    }
    // The file is optional, and its reading is guarded so that a bad one is handled there. Without
    // the key "fontGroups" the list is simply empty.
    if (auto groups = resources.ReadText("LocalisedFonts/FontGroupLibrary", ".json"))
        Guard("LocalisedFonts/FontGroupLibrary.json", [&] {
            std::map<std::string, std::vector<FontGroup>> library;
            FromJson(ParseJson(*groups), library);
            texts.SetFontGroups(library["fontGroups"]);
        });
    pictures.changed.Add(&texts, &TextShaper::ForgetShapedTexts);
    current = this;
    root = &SceneObject::Create("root");
    root->pivot = {0, 0};
    SetScreen({1080, 1920});
}

Engine::~Engine() {
    Shutdown();
    // Cleared only after Shutdown, so Current() still works for components that are being
    // destroyed.
    current = nullptr;
}

void Engine::Shutdown() {
    // A null root marks that this has been done, so the destructor may call it again after an
    // explicit Shutdown.
    if (!root) return;
    AnnounceQuit();  // asked for after the last frame
    root->Destroy();
    loop.Stop();
    Bury();
    root = nullptr;
}

void Engine::Restart() {
    restarts = true;
    Quit();
}

void Engine::Step(float seconds) {
    ++frame;
    realDelta = seconds;
    // Components get the scaled time, the loop and the sounds the real one: at a timeScale of 0.5,
    // a frame of 0.02 seconds gives them 0.01.
    delta = float(seconds * loop.timeScale);
    // Has to come before touches.Step, which would otherwise see the second finger.
    if (!isMultiTouch && input.touches.size() > 1) input.touches.resize(1);
    touches.Step(input);
    StartNew();
    // The number is a bit in Component::steps: 1 for Update, 2 for Animate, 4 for LateUpdate. A
    // component without the bit is passed over.
    Call(1, &Component::Update);
    loop.Update(seconds);
    Call(2, &Component::Animate);
    // Goes through a copy, since evaluating an animator may create components and make `starting`
    // grow.
    for (const Ref<Component>& component : std::vector(starting))  // new objects are not drawn before their first turn
        if (Ref<Animator> animator = component.As<Animator>(); animator && animator->IsActive())
            Guard("an update", [&] { animator->Evaluate(); });
    Call(4, &Component::LateUpdate);
    // Whatever clears isLaidOut during a layout gets another round. The limit keeps objects that
    // go on unsettling each other from holding up the frame.
    for (int round = 0; round < 3; ++round) {
        isLaidOut = true;
        root->LayOut();
        if (isLaidOut) break;
    }
    sounds.Step(loop.time, seconds);
    loop.EndFrame();
    AnnounceQuit();
    // Last of all, so that objects destroyed during the frame are not released while its steps
    // still run.
    Bury();
}

void Engine::Quit(int exitCode) {
    input.quits = true;
    this->exitCode = exitCode;
}

void Engine::AnnounceQuit() {
    // Both Step and Shutdown come here, but the event is raised once. The flag is not touched
    // before someone quits.
    if (input.quits && !std::exchange(isQuitAnnounced, true)) willQuit.RaiseGuarded("quitting");
}

bool Engine::OpenAddress(const std::string& address) {
    static constexpr const char* kinds[] = {"https://", "http://", "mailto:"};
    bool isKnown = std::ranges::any_of(kinds, [&](auto* kind) { return ToLower(address).starts_with(kind); });
    // Refuses spaces and control characters. The unsigned type matters: as negative numbers, the
    // bytes of non-ASCII letters would count as below a space.
    bool isClean = std::ranges::all_of(address, [](unsigned char c) { return c > ' ' && c != 127; });
    if (isKnown && isClean)
        addressOpened.Raise(address);
    else
        Log(LogLevel::Warn, "not opened, as it is no web or mail address: " + address.substr(0, address.find('?')));
    return isKnown && isClean;
}

// Reads the styles at the first request and again after ForgetCachedFiles, so a returned reference
// must not be kept across Mount or Unmount. Lower-case names are added while going through a copy,
// and do not replace a style already called so. An unknown name gives the empty style and a
// warning.
const NamedTextStyle& Engine::TextStyleOf(const std::string& name) {
    if (textStyles.empty()) {
        auto text = resources.ReadText("Settings/TextStyles", ".json");
        Guard("Settings/TextStyles.json", [&] { FromJson(ParseJson(text.value_or("{}")), textStyles); });
        // So that one parameter of a fragment can name both a picture and a style: "button-$color", "$color".
        for (auto& [styleName, style] : auto(textStyles)) textStyles.emplace(ToLower(styleName), style);
        // It also keeps the map from being empty, so a missing file is not looked for at every
        // call.
        textStyles[""];  // for those without a style
    }
    auto found = textStyles.find(name);
    if (found != textStyles.end()) return found->second;
    LogOnce(LogLevel::Warn, "there is no text style \"" + name + "\"");
    return textStyles[""];
}

// ---- What is loaded ----

void Engine::Mount(const std::filesystem::path& folder) {
    // A folder that is not added changes nothing, and the caches stay as they are.
    if (!resources.AddFolder(folder)) return;
    pictures.AddFolder(folder, Resources::Normalised(folder));
    ForgetCachedFiles();
}

void Engine::Unmount(const std::filesystem::path& folder) {
    if (!resources.RemoveFolder(folder)) return;
    // Has to be the same normalised name that Mount gave, or the pictures would not be found.
    pictures.Remove(Resources::Normalised(folder));
    ForgetCachedFiles();
}

void Engine::ForgetCachedFiles() {
    // A mounted folder may replace any of these files, so they are read again when next needed.
    screenFiles.clear();
    textStyles.clear();
    sounds.ForgetReplacedClips();
}

Engine::LoadedCounts Engine::CountLoaded() const {
    auto heap = mallinfo2();
    // The heap figure adds blocks in use in the main heap to those that malloc has mapped
    // separately.
    LoadedCounts counts = {.textures = pictures.CountTextures(),
                           .audioClips = sounds.CountClips(),
                           .screenFiles = int(screenFiles.size()),
                           .heapBytes = heap.uordblks + heap.hblkhd};
    auto countBelow = [&](this auto& self, const SceneObject& parent) -> void {
        for (const SceneObject* child : parent.Children()) {
            ++counts.sceneObjects;
            counts.components += int(child->Components().size());
            self(*child);
        }
    };
    // Starts with the root's children, so the root and its own components are not counted.
    countBelow(*root);
    return counts;
}

// ---- Updates ----

void Engine::Start(Component& component) {
    component.isListed = true;
    starting.push_back(&component);
}

void Engine::StartNew() {
    auto created = [](const Ref<Component>& component) { return component ? component->serial : 0; };
    // Components created by a Started below go into the emptied list and wait for the next call.
    auto fresh = std::exchange(starting, {});
    std::ranges::sort(fresh, {}, created);
    for (const Ref<Component>& component : fresh) {
        // Marked before the call, so Started is not repeated even if it throws. An inactive
        // component is not started; it still enters `updating`, and the next Call takes it out.
        if (component && component->isActive && !std::exchange(component->isStarted, true))
            Guard("Started", [&] { component->Started(); });
        // Tested again, as Started may have destroyed its own component. Inserting by serial keeps
        // the order of updates independent of when a component was listed.
        if (component) updating.insert(std::ranges::upper_bound(updating, component->serial, {}, created), component);
    }
}

void Engine::Call(unsigned char step, void (Component::*function)(float)) {
    // Start only appends to `starting`, so components created here do not disturb this loop.
    for (const Ref<Component>& component : updating)
        if (component && component->isActive && component->steps & step)
            Guard("an update", [&] { (component.Get()->*function)(delta); });
    // Removal waits until the loop is over. isListed is cleared with the entry, since Start sets
    // it when the component is listed anew.
    std::erase_if(updating, [](const Ref<Component>& component) {
        if (component && component->isActive && component->steps) return false;
        if (component) component->isListed = false;
        return true;
    });
}

void Engine::Bury() {
    // The list is taken out first, so anything added during a Release goes into a new one and
    // waits for the next call.
    for (auto* object : std::exchange(destroyed, {})) object->Release();
}

// ---- The screen ----

void Engine::SetScreen(Vec2 pixels) {
    input.screen = pixels;
    // The canvas is never smaller than 1080 by 1920, and grows in one direction for other shapes.
    // 720 by 1280 pixels give a scale of 1.5 and exactly that canvas; 1080 by 2400 give 1 and a
    // canvas 2400 high.
    screenScale = std::max(1920 / pixels.y, 1080 / pixels.x);
    root->width = pixels.x * screenScale;
    root->height = pixels.y * screenScale;
    texts.SetScale(1 / screenScale);
}

void Engine::SetWindowSize(Vec2 pixels) {
    if (pixels.x < 1 || pixels.y < 1) throw std::invalid_argument("a window of " + pixels.ToText() + " pixels");
    // Does nothing without a window, but the canvas below still takes the new size.
    device.ResizeWindow(pixels);
    SetScreen(pixels);
}

std::shared_ptr<Texture> Engine::Screenshot(int scale) {
    if (scale < 1) throw std::invalid_argument(fmt::format("a screenshot at scale {}", scale));
    Painter painter;
    texts.SetScale(float(scale) / screenScale);  // or letters would be blurred
    Draw(painter);
    // Set back once the drawing is recorded, as the game goes on at the screen's scale. For 720 by
    // 1280 pixels and a scale of 2, letters were made at 1.33 and the picture is 1440 by 2560.
    texts.SetScale(1 / screenScale);
    return device.Photograph(painter, input.screen * float(scale));
}

Vec2 Engine::ToCanvas(Vec2 onScreen) const { return onScreen * screenScale; }

// Lists each shown object twice, before and after its children, so that Draw can open and close
// clips and layers around them. A hidden object leaves out everything below it.
void Engine::Collect(SceneObject& object, const Transform& above, float alpha, int order, Layers& layers) {
    if (!object.isShown) return;
    // Alphas multiply on the way down: 0.5 within 0.5 gives 0.25. An object that fades as one
    // passes on the alpha from above unchanged, and Draw applies its own to the whole layer.
    Shown shown = {&object, above * object.ToParent(), object.fadesAsOne ? alpha : alpha * object.alpha, false};
    // An order of its own also holds for the descendants, until one of them sets another.
    if (object.order) order = *object.order;
    layers[order].push_back(shown);
    for (auto* child : object.children) Collect(*child, shown.transform, shown.alpha, order, layers);
    shown.isEnd = true;
    layers[order].push_back(shown);
}

void Engine::Draw(Painter& painter) {
    painter.Clear(root->LocalRect());
    painter.isHD = isHD;
    if (filter) painter.BeginLayer(*filter);
    Layers layers;
    Collect(*root, {}, 1, 0, layers);
    for (auto& [order, objects] : layers)
        for (const Shown& shown : objects) {
            // Both entries of an object carry the same alpha, so its beginning and its end are
            // skipped together.
            if (shown.alpha == 0) continue;  // and so is all below it
            painter.transform = shown.transform;
            painter.alpha = shown.alpha;
            Rect rect = shown.object->LocalRect();
            bool isLayer = shown.object->fadesAsOne && shown.object->alpha < 1;
            // The clip opens before the layer and closes after it, so the two stay properly
            // nested.
            if (shown.object->clips && !shown.isEnd) painter.BeginClip(rect);
            if (isLayer && !shown.isEnd) painter.BeginLayer({.alpha = shown.object->alpha});
            for (auto& component : shown.object->components)
                if (component->isActive)
                    Guard("drawing",
                          [&] { shown.isEnd ? component->EndDraw(painter, rect) : component->Draw(painter, rect); });
            if (isLayer && shown.isEnd) painter.EndLayer();
            if (shown.object->clips && shown.isEnd) painter.EndClip();
        }
    if (filter) painter.EndLayer();
}

Ref<SceneObject> Engine::HitAt(Vec2 onCanvas) {
    Layers layers;
    Collect(*root, {}, 1, 0, layers);
    // Backwards through the order of drawing, so the topmost object is asked first.
    for (auto& [order, objects] : std::views::reverse(layers))
        for (const Shown& shown : std::views::reverse(objects)) {
            if (shown.isEnd) continue;  // children lie above their parent
            // Brings the point into the object's own coordinates, in which Covers expects it.
            Vec2 point = shown.transform.Inverse() * onCanvas;
            bool covers = std::ranges::any_of(shown.object->components, [&](auto& component) {
                return component->isActive && component->Covers(point);
            });
            // A part that a clipping ancestor cuts off cannot be touched, however far up that
            // ancestor is.
            for (auto* above = shown.object->parent; covers && above; above = above->parent)
                covers = !above->clips || above->LocalRect().Contains(above->ToScreen().Inverse() * onCanvas);
            // An object that covers the point but takes no touches lets the search go on to what
            // lies beneath.
            if (covers && shown.object->TakesTouches()) return shown.object;
        }
    return nullptr;
}
