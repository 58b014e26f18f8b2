#include "Renderer.h"

#include <epoxy/gl.h>

// Everything is one kind of triangle: a part of a texture, or none where uv is negative, times a colour.
static constexpr const char* shapeVertices = R"(
    layout(location = 0) in vec2 position;
    layout(location = 1) in vec2 uv;
    layout(location = 2) in vec4 color;
    uniform vec4 view;
    out vec2 place;
    out vec4 tint;
    void main() {
        place = uv;
        tint = color;
        gl_Position = vec4(position * view.xy + view.zw, 0.0, 1.0);
    })";
static constexpr const char* shapePixels = R"(
    in vec2 place;
    in vec4 tint;
    uniform sampler2D source;
    out vec4 result;
    void main() { result = place.x < 0.0 ? tint : texture(source, place, -0.5) * tint; })";

// One triangle that covers the viewport with the whole source.
static constexpr const char* layerVertices = R"(
    out vec2 place;
    void main() {
        place = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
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
        for (int i = 1; i <= 9; ++i) {
            float weight = exp(-0.5 * float(i * i) / (sigma * sigma));
            sum += weight * (texture(source, place + float(i) * direction) + texture(source, place - float(i) * direction));
            weights += 2.0 * weight;
        }
        result = sum / weights;
    })";
static constexpr const char* layerPixels = R"(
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
    Rect area;      // of the canvas
    Filter filter;  // of a layer: what happens to it when it is laid over the one before
    Rect clip;

    float Scale() const { return float(width) / area.width; }
};

struct Renderer::State {
    struct Copy {
        std::weak_ptr<Texture> texture;
        GLuint id = 0;
        int version = 0;
    };

    GLuint shapes = Link(shapeVertices, shapePixels);
    GLuint blurs = Link(layerVertices, blurPixels);
    GLuint layers = Link(layerVertices, layerPixels);
    GLuint vertexArray = 0, buffers[2] = {};
    std::unordered_map<const Texture*, Copy> copies;
    std::vector<Target> targets, spare;

    State();
    ~State();

    void Bind(const std::shared_ptr<Texture>& texture);
    void DrawTo(const Target& target);
    void Clip(const Rect& where);

    Target Take(int width, int height, const Rect& area);
    static void Delete(const Target& target) {
        glDeleteTextures(1, &target.texture);
        glDeleteFramebuffers(1, &target.frame);
    }
    void BeginLayer(const Painter::Command& command, const Rect& covered);
    void EndLayer();
    Target Blurred(const Target& source, float radius);
    void Lay(const Target& layer, const std::array<float, 16>& colors, float gain);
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
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
}

Renderer::State::~State() {
    for (GLuint program : {shapes, blurs, layers}) glDeleteProgram(program);
    for (const auto& [texture, copy] : copies) glDeleteTextures(1, &copy.id);
    for (const Target& target : spare) Delete(target);
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &vertexArray);
}

static void SetFilter(GLint smaller, int levels) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smaller);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, levels - 1);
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
    const std::uint32_t* pixels = texture->pixels.data();
    std::size_t left = texture->pixels.size();
    for (int level = 0; level < texture->levels; ++level) {
        int width = std::max(texture->width >> level, 1), height = std::max(texture->height >> level, 1);
        std::size_t size = std::size_t(width) * std::size_t(height);
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     size <= left ? pixels : nullptr);
        if (size > left) LogOnce(LogLevel::Error, "a texture has too few pixels");
        pixels += size, left -= std::min(left, size);
    }
    if (texture->levels == 1 && !texture->isSmall) {
        SetFilter(GL_LINEAR_MIPMAP_LINEAR, 1000);
        glGenerateMipmap(GL_TEXTURE_2D);
    } else
        SetFilter(texture->isSmall ? GL_LINEAR : GL_LINEAR_MIPMAP_LINEAR, texture->levels);
    if (texture->load) texture->pixels = {};
}

void Renderer::State::DrawTo(const Target& target) {
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
    glViewport(0, 0, target.width, target.height);
    Vec2 scale = {2 / target.area.width, 2 / target.area.height};
    glUseProgram(shapes);
    glUniform4f(glGetUniformLocation(shapes, "view"), scale.x, scale.y, -1 - target.area.x * scale.x,
                -1 - target.area.y * scale.y);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void Renderer::State::Clip(const Rect& where) {
    const Target& target = targets.back();
    auto pixel = [&](float place, float start) { return GLint(std::lround((place - start) * target.Scale())); };
    GLint left = pixel(where.x, target.area.x), bottom = pixel(where.y, target.area.y);
    glScissor(left, bottom, pixel(where.x + where.width, target.area.x) - left,
              pixel(where.y + where.height, target.area.y) - bottom);
}

// What the shapes of a layer cover.
static Rect Covered(const Painter& painter, std::size_t begin) {
    std::size_t end = begin, depth = 0;
    do {
        depth += painter.commands[end].kind == Painter::Command::BeginLayer;
        depth -= painter.commands[end].kind == Painter::Command::EndLayer;
    } while (depth > 0 && ++end < painter.commands.size());
    std::size_t last = end < painter.commands.size() ? painter.commands[end].end : painter.indices.size();
    Vec2 min = {INFINITY, INFINITY}, max = {-INFINITY, -INFINITY};
    for (std::size_t i = painter.commands[begin].end; i < last; ++i) {
        Vec2 place = painter.vertices[painter.indices[i]].position;
        min = {std::min(min.x, place.x), std::min(min.y, place.y)};
        max = {std::max(max.x, place.x), std::max(max.y, place.y)};
    }
    return min.x <= max.x ? Rect::Between(min, max) : Rect();
}

void Renderer::Draw(const Painter& painter, int width, int height) {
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
    state->targets = {{GLuint(screen), 0, width, height, painter.Canvas(), {}, {}}};
    state->DrawTo(state->targets.back());
    state->Clip(painter.Canvas());
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);

    std::size_t first = 0;
    for (const Painter::Command& command : painter.commands) {
        if (command.kind == Painter::Command::BeginLayer)
            state->BeginLayer(command, Covered(painter, std::size_t(&command - painter.commands.data())));
        else if (command.kind == Painter::Command::EndLayer)
            state->EndLayer();
        else {
            if (command.texture) state->Bind(command.texture);
            state->Clip(command.clip);
            glDrawElements(GL_TRIANGLES, GLsizei(command.end - first), GL_UNSIGNED_INT,
                           reinterpret_cast<const void*>(first * sizeof(std::uint32_t)));
        }
        first = command.end;
    }
    while (state->targets.size() > 1) state->EndLayer();  // somebody forgot to
    while (state->spare.size() > 8) {
        state->Delete(state->spare.front());
        state->spare.erase(state->spare.begin());
    }
}

Target Renderer::State::Take(int width, int height, const Rect& area) {
    auto fits = [&](const Target& target) { return target.width == width && target.height == height; };
    if (auto found = std::ranges::find_if(spare, fits); found != spare.end()) {
        Target target = *found;
        spare.erase(found);
        target.area = area;
        return target;
    }
    Target target = {.width = width, .height = height, .area = area, .filter = {}, .clip = {}};
    glGenTextures(1, &target.texture);
    glBindTexture(GL_TEXTURE_2D, target.texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    SetFilter(GL_LINEAR, 1);
    glGenFramebuffers(1, &target.frame);
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.texture, 0);
    return target;
}

void Renderer::State::BeginLayer(const Painter::Command& command, const Rect& covered) {
    const Target& below = targets.back();
    // What is blurred needs fewer pixels.
    float step = 1 / below.Scale();
    while (command.filter.blur / 2 / step > 3 && command.filter.outline == 0) step *= 2;
    float border = 1.5f * (command.filter.blur + command.filter.outline);
    Rect area = covered.Intersection(command.clip);
    area = Rect{area.x - border, area.y - border, area.width + 2 * border, area.height + 2 * border}.Intersection(
        below.area);

    // Whole pixels of what lies below, so that nothing loses its sharpness.
    auto pixel = [step](float place, float start) { return (place - start) / step; };
    Vec2 min = {std::floor(pixel(area.x, below.area.x)), std::floor(pixel(area.y, below.area.y))};
    Vec2 max = {std::ceil(pixel(area.Max().x, below.area.x)), std::ceil(pixel(area.Max().y, below.area.y))};
    Vec2 size = {std::max(max.x - min.x, 1.0f), std::max(max.y - min.y, 1.0f)};
    Vec2 corner = below.area.Min() + min * step;
    Target layer = Take(int(size.x), int(size.y), {corner.x, corner.y, size.x * step, size.y * step});
    layer.filter = command.filter, layer.clip = command.clip;
    targets.push_back(layer);
    DrawTo(layer);
    Clip(layer.area);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::State::EndLayer() {
    if (targets.size() == 1) return;
    Target layer = targets.back();
    const Filter& filter = layer.filter;
    targets.pop_back();
    std::vector<Target> used = {layer};
    if (filter.blur > 0) used.push_back(Blurred(layer, filter.blur));
    Target content = used.back();
    if (filter.outline > 0) used.push_back(Blurred(content, filter.outline));

    DrawTo(targets.back());
    Clip(layer.clip);
    if (filter.outline > 0) {
        Color color = filter.outlineColor;
        float alpha = filter.alpha * float(color.alpha) / 255;
        auto part = [alpha](std::uint8_t channel) { return alpha * float(channel) / 255; };
        Lay(used.back(),
            {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, part(color.red), part(color.green), part(color.blue), alpha}, 3);
    }
    std::array<float, 16> colors = {};
    for (std::size_t i = 0; i < 9; ++i) colors[i % 3 * 4 + i / 3] = filter.colors[i] * filter.alpha;
    colors[15] = filter.alpha;
    Lay(content, colors, 1);
    DrawTo(targets.back());
    spare.insert(spare.end(), used.begin(), used.end());
}

// In two passes, across and then upwards, in a size where a few pixels are the whole radius.
Target Renderer::State::Blurred(const Target& source, float radius) {
    float sigma = radius / 2 * source.Scale();
    int shrink = 1;
    while (sigma / float(shrink) > 3) shrink *= 2;
    Target half = Take((source.width + shrink - 1) / shrink, (source.height + shrink - 1) / shrink, source.area);
    Target whole = Take(half.width, half.height, source.area);
    glUseProgram(blurs);
    glUniform1f(glGetUniformLocation(blurs, "sigma"), sigma / float(shrink));
    glBlendFunc(GL_ONE, GL_ZERO);
    glViewport(0, 0, half.width, half.height);
    glScissor(0, 0, half.width, half.height);
    auto pass = [&](const Target& from, const Target& to, float x, float y) {
        glBindFramebuffer(GL_FRAMEBUFFER, to.frame);
        glBindTexture(GL_TEXTURE_2D, from.texture);
        glUniform2f(glGetUniformLocation(blurs, "direction"), x, y);
        glDrawArrays(GL_TRIANGLES, 0, 3);
    };
    pass(source, half, 1 / float(half.width), 0);
    pass(half, whole, 0, 1 / float(half.height));
    spare.push_back(half);
    return whole;
}

void Renderer::State::Lay(const Target& layer, const std::array<float, 16>& colors, float gain) {
    const Target& below = targets.back();
    auto pixel = [&](float place, float start) { return GLint(std::lround((place - start) * below.Scale())); };
    glViewport(pixel(layer.area.x, below.area.x), pixel(layer.area.y, below.area.y), pixel(layer.area.width, 0),
               pixel(layer.area.height, 0));
    glUseProgram(layers);
    glUniformMatrix4fv(glGetUniformLocation(layers, "colors"), 1, GL_FALSE, colors.data());
    glUniform1f(glGetUniformLocation(layers, "gain"), gain);
    glBindTexture(GL_TEXTURE_2D, layer.texture);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

Renderer::Renderer() : state(std::make_unique<State>()) {}
Renderer::~Renderer() = default;
