#include "Renderer.h"

#include <epoxy/gl.h>

// Software drivers draw with these several times faster than with anything that has a word more in it.  One of them
// mixes up `tint` and `place` unless they are declared in this order.
static constexpr const char* shapeVertices = R"(
    layout(location = 0) in vec2 position;
    layout(location = 1) in vec2 uv;
    layout(location = 2) in vec4 color;
    uniform vec4 view;
    out vec4 tint;
    out vec2 place;
    void main() {
        place = uv;
        tint = color;
        gl_Position = vec4(position * view.xy + view.zw, 0.0, 1.0);
    })";
static constexpr const char* texturePixels = R"(
    in vec4 tint;
    in vec2 place;
    uniform sampler2D source;
    out vec4 result;
    void main() { result = texture(source, place) * tint; })";
static constexpr const char* plainPixels = R"(
    in vec4 tint;
    out vec4 result;
    void main() { result = tint; })";

// The whole source over the whole viewport.
static constexpr const char* layerVertices = R"(
    uniform vec4 color;
    out vec4 tint;
    out vec2 place;
    void main() {
        tint = color;
        place = vec2(gl_VertexID % 2, gl_VertexID / 2);
        gl_Position = vec4(place * 2.0 - 1.0, 0.0, 1.0);
    })";
static constexpr const char* blurPixels = R"(
    in vec2 place;
    uniform sampler2D source;
    uniform vec2 direction;
    uniform float sigma;
    out vec4 result;
    void main() {
        vec4 sum = texture(source, place);
        float weights = 1.0;
        for (int i = 1; i <= 6; ++i) {
            float weight = exp(-0.5 * float(i * i) / (sigma * sigma));
            sum += weight * (texture(source, place + float(i) * direction) + texture(source, place - float(i) * direction));
            weights += 2.0 * weight;
        }
        result = sum / weights;
    })";
static constexpr const char* filterPixels = R"(
    in vec2 place;
    uniform sampler2D source;
    uniform mat4 colors;
    uniform float gain;
    out vec4 result;
    void main() { result = colors * min(texture(source, place) * gain, 1.0); })";

static GLuint Compile(GLenum kind, const char* code) {
    const char* parts[] = {epoxy_is_desktop_gl() ? "#version 330 core\n" : "#version 300 es\nprecision highp float;\n",
                           code};
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    return shader;
}

static GLuint Link(const char* vertices, const char* pixels) {
    GLuint program = glCreateProgram();
    for (GLuint shader : {Compile(GL_VERTEX_SHADER, vertices), Compile(GL_FRAGMENT_SHADER, pixels)}) {
        glAttachShader(program, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(program);
    GLint isLinked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isLinked);
    if (isLinked) return program;
    char log[1000] = "";
    glGetProgramInfoLog(program, sizeof log, nullptr, log);
    throw std::runtime_error(fmt::format("the graphics driver refuses a shader: {}", log));
}

// What is drawn to: the screen, or a texture.
struct Target {
    GLuint frame = 0, texture = 0;
    int width = 0, height = 0;
    Rect area;  // of the canvas

    float Scale() const { return float(width) / area.width; }
};

// A part of a painter's commands that goes to a picture of its own.
struct Layer {
    const Painter::Command *begin, *end;
    Rect covered;
    std::size_t hash = 0;  // of all that it shows, wherever it is
    Target picture, border;
    bool isUsed = true;
    Vec2 place = covered.Min();  // when it was last shown,
    int framesThere = 0;         // and for how long by now
};

struct Renderer::State {
    struct Copy {
        std::weak_ptr<Texture> texture;
        GLuint id = 0;
        int version = 0;
    };

    GLuint textures = Link(shapeVertices, texturePixels);
    GLuint plain = Link(shapeVertices, plainPixels);
    GLuint blurs = Link(layerVertices, blurPixels);
    GLuint layers = Link(layerVertices, texturePixels);
    GLuint filters = Link(layerVertices, filterPixels);
    GLuint vertexArray = 0, buffers[2] = {};
    GLuint samplers[2] = {};  // without and with smaller versions of a texture
    std::unordered_map<const Texture*, Copy> copies;
    std::vector<Target> targets, spare;
    std::vector<Layer> open, kept;
    bool isHD = true;

    State();
    ~State();

    void Bind(const std::shared_ptr<Texture>& texture);
    void DrawTo(const Target& target);
    void Clip(const Rect& where);
    void DrawTriangles(const Painter& painter, const Painter::Command& command, std::size_t first);

    Target Take(int width, int height, const Rect& area);
    void GiveBack(const Target& target);
    static void Delete(const Target& target);
    bool ShowKept(const Layer& layer);
    void Begin(Layer layer);
    void End();
    Target Blurred(const Target& source, float radius);
    void Show(const Layer& layer);
    void UseFilter(const std::array<float, 16>& colors, float gain);
    void Lay(const Target& picture);
    void Tidy();
};

Renderer::State::State() {
    glGenVertexArrays(1, &vertexArray);
    glGenBuffers(2, buffers);
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    auto attribute = [](GLuint index, GLint size, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, offsetof(Vertex, position));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    glGenSamplers(2, samplers);
    for (GLuint sampler : samplers) {
        glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER,
                            sampler == samplers[0] ? GL_LINEAR : GL_LINEAR_MIPMAP_LINEAR);
        glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
}

Renderer::State::~State() {
    for (GLuint program : {textures, plain, blurs, layers, filters}) glDeleteProgram(program);
    for (const auto& [texture, copy] : copies) glDeleteTextures(1, &copy.id);
    for (const Layer& layer : kept) GiveBack(layer.picture), GiveBack(layer.border);
    for (const Target& target : spare) Delete(target);
    glDeleteSamplers(2, samplers);
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &vertexArray);
}

// Blue, green, red, alpha in memory: what software drivers draw fastest, too.
static void SetPixels(int level, int width, int height, const std::uint32_t* pixels) {
    bool isPhone = !epoxy_is_desktop_gl();
    glTexImage2D(GL_TEXTURE_2D, level, isPhone ? GL_RGBA8 : GL_RGBA, width, height, 0, isPhone ? GL_RGBA : GL_BGRA,
                 GL_UNSIGNED_BYTE, pixels);
    if (!isPhone || !pixels) return;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_RED);
}

// Copies the pixels of a texture when they are new.
void Renderer::State::Bind(const std::shared_ptr<Texture>& texture) {
    Copy& copy = copies[texture.get()];
    if (copy.id == 0) glGenTextures(1, &copy.id);
    glBindTexture(GL_TEXTURE_2D, copy.id);
    if (copy.texture.lock() == texture && copy.version == texture->version) return;
    copy.texture = texture;
    copy.version = texture->version;

    if (texture->load) Guard("loading a picture", [&] { texture->load(*texture); });
    std::size_t used = 0;
    int first = isHD || texture->levels == 1 ? 0 : 1;
    for (int level = 0; level < texture->levels; ++level) {
        int width = std::max(texture->width >> level, 1), height = std::max(texture->height >> level, 1);
        std::size_t start = std::exchange(used, used + std::size_t(width) * std::size_t(height));
        if (level < first) continue;
        SetPixels(level - first, width, height, used <= texture->pixels.size() ? &texture->pixels[start] : nullptr);
    }
    if (used > texture->pixels.size()) Log(LogLevel::Error, "a texture has too few pixels");
    if (texture->levels == 1 && !texture->isSmall)
        glGenerateMipmap(GL_TEXTURE_2D);
    else
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, texture->levels - 1 - first);
    if (texture->load) texture->pixels = {};
}

void Renderer::State::DrawTo(const Target& target) {
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
    glViewport(0, 0, target.width, target.height);
    Vec2 scale = {2 / target.area.width, 2 / target.area.height};
    for (GLuint program : {textures, plain}) {
        glUseProgram(program);
        glUniform4f(glGetUniformLocation(program, "view"), scale.x, scale.y, -1 - target.area.x * scale.x,
                    -1 - target.area.y * scale.y);
    }
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void Renderer::State::Clip(const Rect& where) {
    const Target& target = targets.back();
    auto pixel = [&](float place, float start) { return GLint(std::lround((place - start) * target.Scale())); };
    GLint left = pixel(where.x, target.area.x), bottom = pixel(where.y, target.area.y);
    glScissor(left, bottom, pixel(where.x + where.width, target.area.x) - left,
              pixel(where.y + where.height, target.area.y) - bottom);
}

static Layer FindLayer(const Painter& painter, const Painter::Command& begin, float scale) {
    Layer layer = {.begin = &begin, .end = &begin, .covered = {}, .picture = {}, .border = {}};
    auto mix = [&]<class T>(const T* items, std::size_t count) {
        std::string_view bytes(reinterpret_cast<const char*>(items), count * sizeof(T));
        layer.hash = layer.hash * 31 + std::hash<std::string_view>()(bytes);
    };
    float own[] = {scale, begin.filter.blur, begin.filter.outline};
    mix(own, std::size(own));
    const auto* last = &painter.commands.back();
    for (int depth = 1; depth > 0 && layer.end < last;) {
        const Painter::Command& command = *++layer.end;
        depth += (command.kind == Painter::Command::BeginLayer) - (command.kind == Painter::Command::EndLayer);
        const Texture* texture = command.texture.get();
        mix(&texture, 1);
        if (texture) mix(&texture->version, 1);
        mix(&command.clip, 1);
        mix(&command.erases, 1);
        mix(reinterpret_cast<const char*>(&command.filter), offsetof(Filter, isKept));
    }

    auto shapes = std::span(painter.indices).subspan(begin.end, layer.end->end - begin.end);
    if (shapes.empty()) return layer;
    auto [first, most] = std::ranges::minmax(shapes);
    auto corners = std::span(painter.vertices).subspan(first, most - first + 1);
    Vec2 min = corners[0].position, max = min;
    for (const Vertex& corner : corners) {
        Vertex shifted = corner;
        Vec2 from = corner.position - corners[0].position;
        shifted.position = {std::round(from.x * 64), std::round(from.y * 64)};
        mix(&shifted, 1);
        min = {std::min(min.x, corner.position.x), std::min(min.y, corner.position.y)};
        max = {std::max(max.x, corner.position.x), std::max(max.y, corner.position.y)};
    }
    layer.covered = Rect::Between(min, max);
    layer.place = min;
    return layer;
}

void Renderer::State::DrawTriangles(const Painter& painter, const Painter::Command& command, std::size_t first) {
    glUseProgram(command.texture ? textures : plain);
    bool isShrunk = false;
    auto draw = [&](std::size_t end) {
        glBindSampler(0, samplers[isShrunk]);
        if (first < end)
            glDrawElements(GL_TRIANGLES, GLsizei(end - first), GL_UNSIGNED_INT,
                           reinterpret_cast<const void*>(first * sizeof(std::uint32_t)));
        first = end;
    };
    if (command.texture) Bind(command.texture);
    if (command.texture && !command.texture->isSmall) {
        // Reading smaller versions of a texture is slow, so only what is much shrunk gets them, and the little things
        // that come next.
        float scale = targets.back().Scale(), texels = float(command.texture->width * command.texture->height);
        auto area = [](Vec2 a, Vec2 b, Vec2 c) {
            return std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y));
        };
        for (std::size_t i = first; i < command.end; i += 3) {
            const Vertex &a = painter.vertices[painter.indices[i]], &b = painter.vertices[painter.indices[i + 1]],
                         &c = painter.vertices[painter.indices[i + 2]];
            float pixels = area(a.position, b.position, c.position) * scale * scale;
            bool needs = area(a.uv, b.uv, c.uv) * texels > 3 * pixels;
            if (needs != isShrunk && (needs || pixels > 30'000)) {
                draw(i);
                isShrunk = needs;
            }
        }
    }
    draw(command.end);
}

void Renderer::Draw(const Painter& painter, int width, int height) {
    if (std::exchange(state->isHD, painter.isHD) != painter.isHD)
        for (auto& [texture, copy] : state->copies) copy.version = 0;
    std::erase_if(state->copies, [](const auto& entry) {
        if (!entry.second.texture.expired()) return false;
        glDeleteTextures(1, &entry.second.id);
        return true;
    });
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(painter.vertices.size() * sizeof(Vertex)), painter.vertices.data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(painter.indices.size() * sizeof(std::uint32_t)),
                 painter.indices.data(), GL_STREAM_DRAW);
    GLint screen = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &screen);
    state->targets = {{GLuint(screen), 0, width, height, painter.Canvas()}};
    state->DrawTo(state->targets.back());
    state->Clip(painter.Canvas());
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);

    std::size_t first = 0;
    for (std::size_t i = 0; i < painter.commands.size(); ++i) {
        const Painter::Command& command = painter.commands[i];
        if (command.kind == Painter::Command::BeginLayer) {
            Layer layer = FindLayer(painter, command, state->targets.back().Scale());
            if (state->ShowKept(layer))
                i = std::size_t(layer.end - painter.commands.data());
            else
                state->Begin(layer);
        } else if (command.kind == Painter::Command::EndLayer)
            state->End();
        else {
            state->Clip(command.clip);
            if (command.erases) glBlendFunc(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
            state->DrawTriangles(painter, command, first);
            if (command.erases) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        }
        first = painter.commands[i].end;
    }
    while (!state->open.empty()) state->End();  // somebody forgot to
    state->Tidy();
}

// What the next frame may need stays.
void Renderer::State::Tidy() {
    std::erase_if(kept, [this](Layer& layer) {
        if (std::exchange(layer.isUsed, false)) return false;
        GiveBack(layer.picture), GiveBack(layer.border);
        return true;
    });
    while (spare.size() > 8) {
        Delete(spare.front());
        spare.erase(spare.begin());
    }
}

void Renderer::State::GiveBack(const Target& target) {
    if (target.frame) spare.push_back(target);
}

void Renderer::State::Delete(const Target& target) {
    glDeleteTextures(1, &target.texture);
    glDeleteFramebuffers(1, &target.frame);
}

Target Renderer::State::Take(int width, int height, const Rect& area) {
    auto fits = [&](const Target& target) { return target.width == width && target.height == height; };
    if (auto found = std::ranges::find_if(spare, fits); found != spare.end()) {
        Target target = *found;
        spare.erase(found);
        target.area = area;
        return target;
    }
    Target target = {0, 0, width, height, area};
    glGenTextures(1, &target.texture);
    glBindTexture(GL_TEXTURE_2D, target.texture);
    SetPixels(0, width, height, nullptr);
    glGenFramebuffers(1, &target.frame);
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.texture, 0);
    return target;
}

bool Renderer::State::ShowKept(const Layer& layer) {
    if (!layer.begin->filter.isKept) return false;
    auto find = [&](auto fits) {
        return std::ranges::find_if(kept, [&](Layer& each) { return each.hash == layer.hash && fits(each); });
    };
    auto found = find([&](Layer& each) { return each.covered.Min() == layer.place; });
    if (found == kept.end()) found = find([](Layer& each) { return !each.isUsed; });
    if (found == kept.end()) return false;
    // While it moves, the same picture will do.  Where it comes to rest it is drawn anew, sharp.
    Vec2 way = layer.place - found->covered.Min();
    const Rect& screen = targets.back().area;
    bool isWhole = found->covered.Intersection(screen) == found->covered;
    found->framesThere = layer.place == found->place ? found->framesThere + 1 : 0;
    if (way != Vec2() && (found->framesThere > 5 || !isWhole)) return false;
    found->place = layer.place;
    found->begin = layer.begin;
    found->isUsed = true;
    Layer moved = *found;
    for (Target* picture : {&moved.picture, &moved.border}) picture->area.x += way.x, picture->area.y += way.y;
    Show(moved);
    return true;
}

void Renderer::State::Begin(Layer layer) {
    const Target& below = targets.back();
    const Filter& filter = layer.begin->filter;
    float step = 1 / below.Scale();
    while (filter.blur / step > 8 && filter.outline == 0) step *= 2;  // what is blurred needs fewer pixels
    float border = 1.5f * (filter.blur + filter.outline);
    Rect area = layer.covered.Intersection(layer.begin->clip);
    area = {area.x - border, area.y - border, area.width + 2 * border, area.height + 2 * border};
    area = area.Intersection(below.area);

    // Whole pixels of what lies below, so that nothing loses its sharpness.
    Vec2 min = (area.Min() - below.area.Min()) * (1 / step), max = (area.Max() - below.area.Min()) * (1 / step);
    min = {std::floor(min.x), std::floor(min.y)}, max = {std::ceil(max.x), std::ceil(max.y)};
    Vec2 size = {std::max(max.x - min.x, 1.0f), std::max(max.y - min.y, 1.0f)};
    Vec2 corner = below.area.Min() + min * step;
    layer.picture = Take(int(size.x), int(size.y), {corner.x, corner.y, size.x * step, size.y * step});
    open.push_back(layer);
    targets.push_back(layer.picture);
    DrawTo(layer.picture);
    Clip(layer.picture.area);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::State::End() {
    if (open.empty()) return;
    Layer layer = open.back();
    open.pop_back();
    targets.pop_back();
    const Filter& filter = layer.begin->filter;
    if (filter.blur > 0) {
        Target sharp = std::exchange(layer.picture, Blurred(layer.picture, filter.blur));
        GiveBack(sharp);
    }
    if (filter.outline > 0) layer.border = Blurred(layer.picture, filter.outline);
    Show(layer);
    if (filter.isKept)
        kept.push_back(layer);
    else
        GiveBack(layer.picture), GiveBack(layer.border);
}

void Renderer::State::Show(const Layer& layer) {
    const Filter& filter = layer.begin->filter;
    DrawTo(targets.back());
    Clip(layer.begin->clip);
    if (layer.border.frame) {
        Color color = filter.outlineColor;
        float alpha = filter.alpha * float(color.alpha) / 255;
        auto part = [alpha](std::uint8_t channel) { return alpha * float(channel) / 255; };
        UseFilter({0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, part(color.red), part(color.green), part(color.blue), alpha}, 3);
        Lay(layer.border);
    }
    if (filter.colors == Filter().colors) {
        glUseProgram(layers);
        glUniform4f(glGetUniformLocation(layers, "color"), filter.alpha, filter.alpha, filter.alpha, filter.alpha);
    } else {
        std::array<float, 16> colors = {};
        for (std::size_t i = 0; i < 9; ++i) colors[i % 3 * 4 + i / 3] = filter.colors[i] * filter.alpha;
        colors[15] = filter.alpha;
        UseFilter(colors, 1);
    }
    Lay(layer.picture);
    DrawTo(targets.back());
}

void Renderer::State::UseFilter(const std::array<float, 16>& colors, float gain) {
    glUseProgram(filters);
    glUniformMatrix4fv(glGetUniformLocation(filters, "colors"), 1, GL_FALSE, colors.data());
    glUniform1f(glGetUniformLocation(filters, "gain"), gain);
}

// In two passes, across and then upwards, in a size where a few pixels are the whole radius.
Target Renderer::State::Blurred(const Target& source, float radius) {
    float sigma = radius / 2 * source.Scale();
    int shrink = 1;
    while (sigma / float(shrink) > 2) shrink *= 2;
    Target half = Take((source.width + shrink - 1) / shrink, (source.height + shrink - 1) / shrink, source.area);
    Target whole = Take(half.width, half.height, source.area);
    glBindSampler(0, samplers[0]);
    glUseProgram(blurs);
    glUniform1f(glGetUniformLocation(blurs, "sigma"), sigma / float(shrink));
    glBlendFunc(GL_ONE, GL_ZERO);
    glViewport(0, 0, half.width, half.height);
    glScissor(0, 0, half.width, half.height);
    auto pass = [&](const Target& from, const Target& to, float x, float y) {
        glBindFramebuffer(GL_FRAMEBUFFER, to.frame);
        glBindTexture(GL_TEXTURE_2D, from.texture);
        glUniform2f(glGetUniformLocation(blurs, "direction"), x, y);
        glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
    };
    pass(source, half, 1 / float(half.width), 0);
    pass(half, whole, 0, 1 / float(half.height));
    GiveBack(half);
    return whole;
}

// Through the program in use.
void Renderer::State::Lay(const Target& picture) {
    const Target& below = targets.back();
    auto pixel = [&](float place, float start) { return GLint(std::lround((place - start) * below.Scale())); };
    glViewport(pixel(picture.area.x, below.area.x), pixel(picture.area.y, below.area.y), pixel(picture.area.width, 0),
               pixel(picture.area.height, 0));
    glBindSampler(0, samplers[0]);
    glBindTexture(GL_TEXTURE_2D, picture.texture);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}

Renderer::Renderer() : state(std::make_unique<State>()) {}
Renderer::~Renderer() = default;
