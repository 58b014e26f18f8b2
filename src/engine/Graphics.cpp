/*
 * Draws shapes and layers with OpenGL, and keeps copies of textures and off-screen targets for it.
 * A frame begins with BeginFrame, which uploads the vertices and notes which framebuffer is the
 * screen. DrawTo then picks a target, the drawing methods change it, and Show puts a finished
 * picture on the screen. Draw gathers corners in `batch`, and Flush binds the texture and sends
 * them. Blending takes colors as already multiplied by their alpha. The methods share OpenGL's
 * state, so after Take or Blurred, which may leave another framebuffer bound, DrawTo must come
 * before more drawing.
 */
#include "Graphics.h"

#include <epoxy/gl.h>
#include <fstream>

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
// `source` is never set, so it keeps OpenGL's default of 0. That is why textures and samplers are
// bound to unit 0 everywhere below.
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
// A bell curve over 13 pixels along one direction: the middle and six on each side. Dividing by
// the sum of the weights keeps an even area exactly as bright as it was.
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
// With a cutoff, the pixel's own color is lost: all four channels become the same soft step of its
// alpha, and `colors` then tints that. A cutoff of 0.5 gives nothing up to alpha 0.5 and
// everything from 0.65 on.
static constexpr const char* filterPixels = R"(
    in vec2 place;
    uniform sampler2D source;
    uniform mat4 colors;
    uniform float gain, cutoff;
    out vec4 result;
    void main() {
        vec4 pixel = min(texture(source, place) * gain, 1.0);
        if (cutoff > 0.0) pixel = vec4(smoothstep(cutoff, min(cutoff + 0.15, 1.0), pixel.a));
        result = colors * pixel;
    })";

static GLuint Compile(GLenum kind, const char* code) {
    // The version has to be the very first thing in a shader, so it goes in as a string of its own
    // before the code. OpenGL ES has no default precision for floats in pixel shaders, hence the
    // second line there.
    const char* parts[] = {epoxy_is_desktop_gl() ? "#version 330 core\n" : "#version 300 es\nprecision highp float;\n",
                           code};
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 2, parts, nullptr);
    // Nobody asks here whether this worked. A shader that did not compile makes linking fail, and
    // Link throws then.
    glCompileShader(shader);
    return shader;
}

static GLuint Link(const char* vertices, const char* pixels) {
    GLuint program = glCreateProgram();
    for (GLuint shader : {Compile(GL_VERTEX_SHADER, vertices), Compile(GL_FRAGMENT_SHADER, pixels)}) {
        glAttachShader(program, shader);
        // While it is attached, a shader is only marked for deletion. It goes together with its
        // program.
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

Graphics::Graphics()
    : textures(Link(shapeVertices, texturePixels)),
      plain(Link(shapeVertices, plainPixels)),
      blurs(Link(layerVertices, blurPixels)),
      layers(Link(layerVertices, texturePixels)),
      filters(Link(layerVertices, filterPixels)) {
    glGenVertexArrays(1, &vertexArray);
    glGenBuffers(2, buffers);
    // This stays bound for good. It remembers the index buffer and the layout of the vertices, so
    // later code only has to refill the two buffers.
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    auto attribute = [](GLuint index, GLint size, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(index);
        // Bytes are scaled, so that a color channel of 255 reaches the shader as 1.0. Floats pass
        // unchanged.
        glVertexAttribPointer(index, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, offsetof(Vertex, position));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    glGenSamplers(2, samplers);
    // A sampler overrules the filter that is set on a texture itself, so Flush can choose for each
    // batch whether smaller versions are read.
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

static void Delete(const Graphics::Target& target) {
    glDeleteTextures(1, &target.texture);
    glDeleteFramebuffers(1, &target.frame);
}

// Deletes only targets that have been given back. One that a caller still holds is not in `spare`.
Graphics::~Graphics() {
    for (GLuint program : {textures, plain, blurs, layers, filters}) glDeleteProgram(program);
    for (const auto& [texture, copy] : copies) glDeleteTextures(1, &copy.id);
    for (const Target& each : spare) Delete(each);
    glDeleteSamplers(2, samplers);
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &vertexArray);
}

// Comes before any other drawing of the frame: the shapes of Draw index into the vertices uploaded
// here, and the framebuffer bound at this moment is taken for the screen.
void Graphics::BeginFrame(const Painter& painter, float scale) {
    isSmallScreen = scale <= 0.5f;
    // Going from HD to less would otherwise change nothing, as Bind is content with a copy that
    // has more levels than needed. Version 0 differs from that of a texture with any other
    // version, so Bind fills the copy anew.
    if (std::exchange(isHD, painter.isHD) != painter.isHD)
        for (auto& [texture, copy] : copies) copy.version = 0;
    DropUnseenCopies(painter);
    // The oldest go first, as GiveBack adds at the end. Sizes that are no longer asked for
    // disappear this way.
    for (; spare.size() > 8; spare.erase(spare.begin())) Delete(spare.front());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(painter.vertices.size() * sizeof(Vertex)), painter.vertices.data(),
                 GL_STREAM_DRAW);
    // The window system may have bound a framebuffer of its own, so 0 would be a guess.
    GLint bound = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bound);
    screen = GLuint(bound);
}

// ---- Textures ----

// A texture that can be read from its file again goes when the screen has not shown it for half a minute.
void Graphics::DropUnseenCopies(const Painter& painter) {
    // 30 seconds at 60 frames per second.
    constexpr int framesKept = 1800;
    for (auto& [texture, copy] : copies) ++copy.framesUnseen;
    for (const Painter::Command& command : painter.commands) {
        auto copy = copies.find(command.texture.get());
        // A count of 0 means that an earlier command of this frame has already shown the texture,
        // so its shapes need no second look.
        if (copy == copies.end() || copy->second.framesUnseen == 0) continue;
        Rect seen = command.clip.Intersection(painter.Canvas());
        auto isSeen = [&](const Painter::Shape& shape) { return shape.bounds.Intersection(seen).Area() > 0; };
        if (std::ranges::any_of(painter.ShapesOf(command), isSeen)) copy->second.framesUnseen = 0;
    }
    // A copy goes at once when its texture is gone. A texture without a file stays as long as it
    // lives, and one with a file until it has been unseen for 1800 frames.
    std::erase_if(copies, [](const auto& entry) {
        auto texture = entry.second.texture.lock();
        if (texture && (texture->file.empty() || entry.second.framesUnseen < framesKept)) return false;
        glDeleteTextures(1, &entry.second.id);
        return true;
    });
}

// Blue, green, red, alpha in memory: what software drivers draw fastest, too.  Phones swap two of them as they read.
static GLenum PixelFormat() { return epoxy_is_desktop_gl() ? GL_BGRA : GL_RGBA; }

// With its usual filter, a texture gets room for smaller versions of itself, even if there will be none.
static void DontMakeRoomForSmallerVersions() { glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR); }

// Reserves the memory of one level without filling it. Fill or drawing has to follow before the
// content means anything.
static void Allocate(int level, int width, int height) {
    glTexImage2D(GL_TEXTURE_2D, level, epoxy_is_desktop_gl() ? GL_RGBA : GL_RGBA8, width, height, 0, PixelFormat(),
                 GL_UNSIGNED_BYTE, nullptr);
}

// `first` is where that level begins among the pixels.  A file goes through in strips, so it is never in memory twice.
static bool Fill(int level, int width, int height, const Texture& texture, std::size_t first) {
    // Replaces rows inside memory that Allocate has reserved, in the texture that is bound at the
    // moment.
    auto set = [&](int y, int rows, const std::uint32_t* pixels) {
        glTexSubImage2D(GL_TEXTURE_2D, level, 0, y, width, rows, PixelFormat(), GL_UNSIGNED_BYTE, pixels);
    };
    if (texture.file.empty()) {
        // Checked before the upload, because OpenGL would read past the end of the vector without
        // noticing.
        bool hasEnough = first + std::size_t(width) * std::size_t(height) <= texture.pixels.size();
        if (hasEnough) set(0, height, &texture.pixels[first]);
        return hasEnough;
    }
    constexpr int stripHeight = 16;
    // For a texture 1024 pixels wide this is 64 KB, where the whole of 1024 rows would take 4 MB.
    std::vector<std::uint32_t> strip(std::size_t(width) * stripHeight);
    std::ifstream file(texture.file, std::ios::binary);
    file.seekg(std::streamoff(first * 4));
    for (int y = 0; y < height; y += stripHeight) {
        int rows = std::min(stripHeight, height - y);
        // A file that is too short ends the work here. The strips before it have been uploaded by
        // then, and Bind logs the error.
        if (!file.read(reinterpret_cast<char*>(strip.data()), std::streamsize(width) * rows * 4)) return false;
        set(y, rows, strip.data());
    }
    return true;
}

// Copies the pixels of a texture when they are new.  A small screen gets its largest version, which takes most of the
// memory, only when something is drawn at that level.  Gives the first level that is there.
int Graphics::Bind(const std::shared_ptr<Texture>& texture, int level) {
    TextureCopy& copy = copies[texture.get()];
    if (copy.id == 0) glGenTextures(1, &copy.id);
    glBindTexture(GL_TEXTURE_2D, copy.id);
    // Leaves out the largest version without HD, or on a small screen as long as only smaller ones
    // are asked for. A texture with a single level has nothing to leave out.
    int first = texture->levels > 1 && (!isHD || (isSmallScreen && level > 0)) ? 1 : 0;
    // The map's key is a bare address, which a new texture may get after an old one has died. The
    // weak pointer tells them apart.
    const bool isKnown = copy.texture.lock() == texture;
    // A copy with more levels than needed will do, so one that holds the largest version does not
    // lose it when the next shape is drawn small.
    if (isKnown && copy.version == texture->version && copy.firstLevel <= first) return copy.firstLevel;
    const bool hasRoom = isKnown && copy.firstLevel == first;  // a page of letters has got a new one, say
    copy.texture = texture;
    copy.version = texture->version;
    copy.firstLevel = first;

    // OpenGL must not expect levels that are never uploaded, or it treats the texture as
    // incomplete. With 4 levels of which the first is left out, the last one is number 2.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, texture->levels - 1 - first);
    if (texture->levels == 1) DontMakeRoomForSmallerVersions();
    // Here the bytes were uploaded as they are, so what OpenGL calls red holds blue. The swizzle
    // puts both right when a shader reads them.
    if (PixelFormat() == GL_RGBA) {
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_RED);
    }
    std::size_t used = 0;
    copy.bytes = 0;
    for (int each = 0; each < texture->levels; ++each) {
        int width = std::max(texture->width >> each, 1), height = std::max(texture->height >> each, 1);
        // Levels lie one after another, so those left out must be counted, too. For 8 x 4 pixels,
        // level 0 starts at 0, level 1 at 32 and level 2 at 40.
        std::size_t start = std::exchange(used, used + std::size_t(width) * std::size_t(height));
        if (each < first) continue;
        if (!hasRoom) Allocate(each - first, width, height);
        copy.bytes += (used - start) * sizeof(texture->pixels[0]);
        if (!Fill(each - first, width, height, *texture, start))
            LogOnce(LogLevel::Error, "a texture has too few pixels: " + texture->file);
    }
    return first;
}

std::size_t Graphics::TextureBytes() const {
    std::size_t bytes = 0;
    for (const auto& [texture, copy] : copies) bytes += copy.bytes;
    return bytes;
}

// ---- Targets ----

Rect Graphics::Target::ToPixels(const Rect& onCanvas) const {
    // The canvas counts y upwards and a target's rows count down from its top, so the upper edge
    // of the rectangle becomes its first row. In an area 200 high at scale 0.5, y from 150 to 200
    // gives rows 0 to 25.
    return {(onCanvas.x - area.x) * Scale(), (area.Max().y - onCanvas.Max().y) * Scale(), onCanvas.width * Scale(),
            onCanvas.height * Scale()};
}

Rect Graphics::Target::ToCanvas(const Rect& pixels) const {
    return {area.x + pixels.x / Scale(), area.Max().y - pixels.Max().y / Scale(), pixels.width / Scale(),
            pixels.height / Scale()};
}

// Reuses a spare target only when its size is exactly the same. Its old pixels are still in it, so
// the taker has to clear or cover them. The area is always the new one.
Graphics::Target Graphics::Take(int width, int height, const Rect& area) {
    Target taken = {0, 0, width, height, area};
    auto fits = [&](const Target& each) { return each.width == width && each.height == height; };
    if (auto found = std::ranges::find_if(spare, fits); found != spare.end()) {
        taken.frame = found->frame, taken.texture = found->texture;
        spare.erase(found);
        return taken;
    }
    glGenTextures(1, &taken.texture);
    glBindTexture(GL_TEXTURE_2D, taken.texture);
    DontMakeRoomForSmallerVersions();
    Allocate(0, width, height);
    glGenFramebuffers(1, &taken.frame);
    glBindFramebuffer(GL_FRAMEBUFFER, taken.frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, taken.texture, 0);
    return taken;
}

// The pixels stay, but the next Take of that size may hand the target to someone else. An empty
// Target is ignored.
void Graphics::GiveBack(const Target& used) {
    if (used.texture) spare.push_back(used);
}

void Graphics::DrawTo(const Target& newTarget, const Rect& newPart) {
    target = newTarget, part = newPart;
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
    glViewport(0, 0, target.width, target.height);
    // Maps the area to OpenGL's -1 to 1. The minus at y puts the top of the area at -1, where the
    // first row of the target is.
    Vec2 scale = {2 / target.area.width, 2 / target.area.height};
    for (GLuint program : {textures, plain}) {
        glUseProgram(program);
        glUniform4f(glGetUniformLocation(program, "view"), scale.x, -scale.y, -1 - target.area.x * scale.x,
                    1 + target.area.y * scale.y);
    }
}

Rect Graphics::WholePixels(const Rect& where) const {
    Rect pixels = target.ToPixels(where.Intersection(part));
    Vec2 min = pixels.Min(), max = pixels.Max();
    // Rounds the edges and not the size, so two rectangles that share an edge still meet without a
    // gap or an overlap.
    return Rect::Between({std::round(min.x), std::round(min.y)}, {std::round(max.x), std::round(max.y)});
}

void Graphics::Clip(const Rect& where) {
    Rect pixels = WholePixels(where);
    glScissor(GLint(pixels.x), GLint(pixels.y), GLint(pixels.width), GLint(pixels.height));
}

void Graphics::Clear(Color color) {
    // glClear heeds the scissor but not the viewport, so this keeps it inside `part`.
    Clip(part);
    glClearColor(color.red / 255.0f, color.green / 255.0f, color.blue / 255.0f, color.alpha / 255.0f);
    glClear(GL_COLOR_BUFFER_BIT);
}

static void CopyPixels(GLuint from, GLuint to, const Rect& source, const Rect& place) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    // The scissor would cut a blit as well, and what it holds is left from some earlier drawing.
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(GLint(source.x), GLint(source.y), GLint(source.Max().x), GLint(source.Max().y), GLint(place.x),
                      GLint(place.y), GLint(place.Max().x), GLint(place.Max().y), GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glEnable(GL_SCISSOR_TEST);
}

// `part` gives the same pixels in both, as they have the same size and area. The target is still
// bound for drawing afterwards.
void Graphics::Copy(const Target& from) {
    Rect pixels = WholePixels(part);
    CopyPixels(from.frame, target.frame, pixels, pixels);
}

// OpenGL calls a screen's last row the first.  As both begin on top, software drivers need only copy memory.
void Graphics::Show(const Target& picture) {
    float width = float(picture.width), height = float(picture.height);
    // The negative height makes the source run from its last row to its first, which turns the
    // picture over for the screen.
    CopyPixels(picture.frame, screen, {0, height, width, -height}, {0, 0, width, height});
    glBindFramebuffer(GL_FRAMEBUFFER, screen);
}

// ---- Shapes ----

// Which version of a texture shows a shape well: 0 is the largest, and 2 stands for all that are smaller still.
static int LevelOf(const Painter& painter, const Painter::Shape& shape, const Texture* texture, float scale) {
    if (!texture || texture->levels == 1 || shape.indexCount < 3) return 0;
    // The first triangle stands for the whole shape. Both areas below are twice the real ones,
    // which does not matter for their ratio.
    auto corner = [&](std::size_t i) { return painter.vertices[painter.indices[shape.firstIndex + i]]; };
    auto area = [&](Vec2 Vertex::* place) {
        Vec2 a = corner(1).*place - corner(0).*place, b = corner(2).*place - corner(0).*place;
        return std::abs(a.x * b.y - b.x * a.y);
    };
    float pixels = area(&Vertex::uv) * float(texture->width * texture->height);
    float shown = area(&Vertex::position) * scale * scale;
    // Counts pixels of the texture for each pixel shown. A 256 x 256 texture shown at 128 x 128
    // has 4 and gets level 1; at 64 x 64 it has 16 and gets level 2.
    return (pixels > 3 * shown) + (pixels > 12 * shown);
}

void Graphics::Draw(const Painter& painter, const Painter::Command& command) {
    Rect seen = part.Intersection(command.clip);
    int level = 0;
    for (const Painter::Shape& shape : painter.ShapesOf(command)) {
        // Skips what can't be seen. Asking for "not greater" also skips an area that is not a
        // number.
        if (!(shape.bounds.Intersection(seen).Area() > 0)) continue;
        int next = LevelOf(painter, shape, command.texture.get(), target.Scale());
        // What has been gathered belongs to the old level and must be drawn before this shape,
        // which also keeps the order of the shapes. With nothing gathered yet, Flush does nothing.
        if (next != level) Flush(command, std::exchange(level, next));
        auto corners = std::span(painter.indices).subspan(shape.firstIndex, shape.indexCount);
        batch.insert(batch.end(), corners.begin(), corners.end());
        if (batch.size() % 6) batch.resize(batch.size() + 3);  // software drivers find rectangles in pairs only
    }
    Flush(command, level);
}

void Graphics::Flush(const Painter::Command& command, int level) {
    if (batch.empty()) return;
    Clip(command.clip);
    glUseProgram(command.texture ? textures : plain);
    // Reading several versions of a texture is slow, so only what is smaller than the first one does.
    bool isShrunk = command.texture && level > Bind(command.texture, level);
    glBindSampler(0, samplers[isShrunk]);
    // Erasing adds no color and only multiplies what is there by one minus the shape's alpha.
    // Otherwise the source is added as it is, since its alpha is already multiplied in.
    glBlendFunc(command.erases ? GL_ZERO : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(batch.size() * sizeof(batch[0])), batch.data(), GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, GLsizei(batch.size()), GL_UNSIGNED_INT, nullptr);
    batch.clear();
}

// ---- Layers ----

void Graphics::Lay(const Target& picture, const Filter& filter, const Rect& clip) {
    // The usual case, without a change of colors, takes the simpler program. Alpha goes to all
    // four channels because the colors are multiplied by it.
    if (filter.colors == Filter().colors && filter.alphaCutoff <= 0) {
        glUseProgram(layers);
        glUniform4f(glGetUniformLocation(layers, "color"), filter.alpha, filter.alpha, filter.alpha, filter.alpha);
    } else {
        std::array<float, 16> colors = {};
        // Turns rows into the columns that OpenGL wants, in a matrix of four by four. Entry 5, in
        // row 1 and column 2, goes to place 9.
        for (std::size_t i = 0; i < 9; ++i) colors[i % 3 * 4 + i / 3] = filter.colors[i] * filter.alpha;
        colors[15] = filter.alpha;
        UseFilter(colors, 1, filter.alphaCutoff);
    }
    LayWithProgram(picture, clip, filter.blend);
}

// Uses only the alpha of the blurred picture and paints it in the outline's color.
void Graphics::LayAsOutline(const Target& blurred, const Filter& filter, const Rect& clip) {
    Color color = filter.outlineColor;
    float alpha = filter.alpha * float(color.alpha) / 255;
    auto share = [alpha](std::uint8_t channel) { return alpha * float(channel) / 255; };
    // Just the last column is set, so each channel of the result comes from alpha alone. The gain
    // of 3 makes the blurred edge firm: alpha 0.2 becomes 0.6, and from a third on it is full.
    UseFilter({0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, share(color.red), share(color.green), share(color.blue), alpha}, 3);
    LayWithProgram(blurred, clip, filter.blend);
}

void Graphics::UseFilter(const std::array<float, 16>& colors, float gain, float cutoff) {
    glUseProgram(filters);
    glUniformMatrix4fv(glGetUniformLocation(filters, "colors"), 1, GL_FALSE, colors.data());
    glUniform1f(glGetUniformLocation(filters, "gain"), gain);
    // The shader's smoothstep needs its lower edge below its upper one, which is at most 1. A
    // cutoff of 1 would make them equal.
    glUniform1f(glGetUniformLocation(filters, "cutoff"), std::min(cutoff, 0.99f));
}

void Graphics::LayWithProgram(const Target& picture, const Rect& clip, Blend blend) {
    if (!(clip.Intersection(part).Area() > 0)) return;
    Rect pixels = target.ToPixels(picture.area);
    auto whole = [](float value) { return GLint(std::lround(value)); };
    // The program fills the whole viewport, so the viewport is moved to where the picture belongs.
    // It may reach beyond the target; the scissor set next does the cutting.
    glViewport(whole(pixels.x), whole(pixels.y), whole(pixels.width), whole(pixels.height));
    Clip(clip);
    glBlendFunc(blend == Blend::Erase ? GL_ZERO : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBindSampler(0, samplers[0]);
    glBindTexture(GL_TEXTURE_2D, picture.texture);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
    // Draw counts on a viewport that covers the whole target.
    glViewport(0, 0, target.width, target.height);
}

// In two passes, across and then upwards, in a size where a few pixels are the whole radius.
Graphics::Target Graphics::Blurred(const Target& source, float radius) {
    // Half the radius is the curve's sigma, in pixels of the source. A radius of 12 at scale 1
    // gives 6, which is shrunk by 4 to 1.5. At most 2 remains, so the shader's six steps reach
    // three sigmas.
    float sigma = radius / 2 * source.Scale();
    int shrink = 1;
    while (sigma / float(shrink) > 2) shrink *= 2;
    // Rounded up, so that a small source keeps at least one pixel.
    Target half = Take((source.width + shrink - 1) / shrink, (source.height + shrink - 1) / shrink, source.area);
    Target whole = Take(half.width, half.height, source.area);
    glBindSampler(0, samplers[0]);
    glUseProgram(blurs);
    glUniform1f(glGetUniformLocation(blurs, "sigma"), sigma / float(shrink));
    // Overwrites, since targets from Take may hold old pixels.
    glBlendFunc(GL_ONE, GL_ZERO);
    glViewport(0, 0, half.width, half.height);
    // Set directly, because Clip would count from the current target and not from these.
    glScissor(0, 0, half.width, half.height);
    auto pass = [&](const Target& from, const Target& to, float x, float y) {
        glBindFramebuffer(GL_FRAMEBUFFER, to.frame);
        glBindTexture(GL_TEXTURE_2D, from.texture);
        glUniform2f(glGetUniformLocation(blurs, "direction"), x, y);
        glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
    };
    // The first pass also shrinks the picture. The second works at the small size and must read
    // what the first has written, hence two targets.
    pass(source, half, 1 / float(half.width), 0);
    pass(half, whole, 0, 1 / float(half.height));
    // Only the helper goes back here. The result belongs to the caller, who returns it with
    // GiveBack.
    GiveBack(half);
    return whole;
}
