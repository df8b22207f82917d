/*
 * Draws lists of calls with OpenGL ES 3, into the window or into a texture. play() opens an
 * off-screen context if there is no context yet, binds the target and lets a Player clear the
 * camera's area and go through the calls; showPicture() then brings the result to where it can be
 * seen. Textures, targets, programs and meshes get their names in the driver at first use, and
 * later uses upload pixels and meshes again just when they have changed. Assets that end hand
 * their names to a shared list, which the next picture empties while the context is open.
 */
#include "engine/gl.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

#include "engine/camera_view.h"
#include "engine/core.h"
#include "engine/shaders.h"

namespace engine {

namespace {

// --- The library. Display and context stay until the process ends: closing them unloads the driver, whose leaks could
// then no longer be told from ours.

enum class Opened { Not, Window, Offscreen, Failed } opened = Opened::Not;
SDL_Window* window = nullptr;

// Names whose assets are gone, to be freed before the next picture. Static assets end late, so this never does.
struct Dropped {
  std::mutex lock;
  std::vector<GLuint> textures, frames, renderbuffers, layouts, buffers;
};
Dropped& dropped() {
  static auto& all = *new Dropped;
  return all;
}

// A place of -1 means that the shader has no such uniform; OpenGL ignores what is set there, so
// draw() and use() needn't ask.
struct Program {
  GLuint id = 0;
  GLint toView = -1, toScreen = -1, steps = -1, textureArea = -1, color = -1, lampsTowards = -1, lampsColor = -1;
};

struct {
  std::map<std::pair<const Shader*, bool>, Program> programs;  // the second is for text
  Graphics quads;
  Shared<Texture> white, nothing;
  Shared<Texture> windowPicture;  // what the window will show; none: cameras draw into the window itself
  bool hasSmoothWindow = false;
} kept;

bool fail(std::string_view what) {
  Log::write(LogLevel::Error, what);
  opened = Opened::Failed;
  return false;
}

bool openOffscreen() {
  constexpr std::string_view advice = "; the package libgl1-mesa-dri brings the software renderer";
  auto displayOf = reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
  auto display = displayOf ? displayOf(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr) : EGL_NO_DISPLAY;
  if (display == EGL_NO_DISPLAY || !eglInitialize(display, nullptr, nullptr))
    return fail(fmt::format("Pictures can't be drawn: no off-screen display{}", advice));
  eglBindAPI(EGL_OPENGL_ES_API);
  // The 0 asks for no kind of surface. Left out, it would mean one for windows, which this display
  // needn't offer; pictures go into the frames of textures instead.
  constexpr std::array wanted{EGL_SURFACE_TYPE, 0, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_NONE};
  constexpr std::array version{EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
  EGLConfig config = nullptr;
  EGLint found = 0;
  eglChooseConfig(display, wanted.data(), &config, 1, &found);
  auto context = found ? eglCreateContext(display, config, EGL_NO_CONTEXT, version.data()) : EGL_NO_CONTEXT;
  if (context == EGL_NO_CONTEXT || !eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context))
    return fail(fmt::format("Pictures can't be drawn: no OpenGL ES 3{}", advice));
  opened = Opened::Offscreen;
  return true;
}

// The first picture settles the context. A window has to be opened before that, since names made
// in one context mean nothing in another.
bool open() { return opened == Opened::Not ? openOffscreen() : opened != Opened::Failed; }

void freeDropped() {
  auto& all = dropped();
  std::lock_guard lock(all.lock);
  auto free = [](std::vector<GLuint>& names, auto drop) {
    if (!names.empty()) drop(GLsizei(names.size()), names.data());
    names.clear();
  };
  free(all.textures, glDeleteTextures);
  free(all.frames, glDeleteFramebuffers);
  free(all.renderbuffers, glDeleteRenderbuffers);
  free(all.layouts, glDeleteVertexArrays);
  free(all.buffers, glDeleteBuffers);
}

// --- Textures.

GLuint make(void (*generate)(GLsizei, GLuint*)) {
  GLuint name = 0;
  generate(1, &name);
  return name;
}

// Applies to the texture bound at the moment. The store remembers what was set, by which
// bindTexture() sees that a setting has changed.
void describeTexture(const Texture& t) {
  GLint filter = t.smooth ? GL_LINEAR : GL_NEAREST, edge = t.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                  t.smooth && t.store->hasSmallerCopies ? GL_LINEAR_MIPMAP_LINEAR : filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
  t.store->smooth = t.smooth;
  t.store->repeats = t.repeat;
}

void bindTexture(int unit, const Texture& t) {  // with its latest pixels
  auto& s = *t.store;
  auto& g = s.graphics;
  glActiveTexture(GL_TEXTURE0 + GLenum(unit));
  bool isNew = !g.texture;
  if (isNew) g.texture = make(glGenTextures);
  glBindTexture(GL_TEXTURE_2D, g.texture);
  if (isNew) {
    // Every halving down to one pixel gets room: 256 gives 9 sizes, 100 gives 7 (100, 50, 25, 12,
    // 6, 3, 1).
    int sizes = s.hasSmallerCopies ? std::bit_width(unsigned(std::max(t.width, t.height))) : 1;
    glTexStorage2D(GL_TEXTURE_2D, sizes, GL_RGBA8, t.width, t.height);
    // Fresh storage has undefined content, so all rows count as changed. A target gets its content
    // by being drawn into.
    if (!s.isTarget) s.changedFrom = 0, s.changedTo = t.height;
  }
  if (isNew || s.smooth != t.smooth || s.repeats != t.repeat) describeTexture(t);
  // Whole rows, changedTo itself excluded: 10 to 12 at width 64 uploads two rows, starting at
  // pixel 640.
  if (s.changedFrom < s.changedTo && !s.pixels.empty()) {
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, s.changedFrom, t.width, s.changedTo - s.changedFrom, GL_RGBA, GL_UNSIGNED_BYTE,
                    s.pixels.data() + size_t(s.changedFrom) * size_t(t.width));
    if (s.hasSmallerCopies) glGenerateMipmap(GL_TEXTURE_2D);
  }
  s.changedFrom = s.changedTo = 0;
}

const Texture& white() {
  if (!kept.white) {
    kept.white = Texture::create(1, 1);
    kept.white->setPixels(std::array{
        Color32{255, 255, 255, 255}
    });
  }
  return *kept.white;
}

// Takes the place of a material's texture that is empty or unloaded. An unloaded main texture
// makes play() skip the whole call instead.
const Texture& nothing() {
  if (!kept.nothing) kept.nothing = Texture::create(1, 1);
  return *kept.nothing;
}

bool isGone(const Texture* t) { return t && t->store->pixels.empty() && !t->store->isTarget; }  // unloaded

// --- Targets. Several samples a pixel make slanted edges smooth. A texture holds only one, so the picture is drawn
// into another frame, and comes into the texture's own when it is shown.

// Then smooth edges cost the play most of its frames: a window has them only when the setting says so.
bool isDrawnByProcessor() {
  std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return renderer.find("llvmpipe") != renderer.npos || renderer.find("softpipe") != renderer.npos;
}

int wantedSamples() { return std::atoi(setting("screen.samples", "4").c_str()); }  // up to 1: edges are rough

void attachBuffer(GLenum place, uint32_t& buffer, GLenum kind, int samples, const Texture& t) {
  buffer = make(glGenRenderbuffers);
  glBindRenderbuffer(GL_RENDERBUFFER, buffer);
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, kind, t.width, t.height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
}

void copyPicture(uint32_t from, uint32_t to, const Texture& t) {  // between frames as large as this texture
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
  // The scissor would cut the copy as well.
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(0, 0, t.width, t.height, 0, 0, t.width, t.height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void showTarget(const Texture& t) {
  auto& g = t.store->graphics;
  if (g.smoothFrame) copyPicture(g.smoothFrame, g.frame, t);
}

void makeTarget(const Texture& t) {
  auto& g = t.store->graphics;
  bindTexture(0, t);
  g.frame = make(glGenFramebuffers);
  glBindFramebuffer(GL_FRAMEBUFFER, g.frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, g.texture, 0);
  GLint samples = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &samples);
  samples = std::min(samples, wantedSamples());
  if (samples > 1) {
    g.smoothFrame = make(glGenFramebuffers);
    glBindFramebuffer(GL_FRAMEBUFFER, g.smoothFrame);
    attachBuffer(GL_COLOR_ATTACHMENT0, g.colors, GL_RGBA8, samples, t);
  }
  // Goes to whichever frame was bound last, the one that is drawn into. Its samples must equal
  // those of the colours, or the frame is incomplete and takes no drawing.
  attachBuffer(GL_DEPTH_STENCIL_ATTACHMENT, g.depth, GL_DEPTH24_STENCIL8, samples > 1 ? samples : 0, t);
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  showTarget(t);
}

// The buffers of windows have no room for several samples on many drivers, so the picture is drawn beside it.
const Texture* windowTarget() {
  if (!kept.hasSmoothWindow) return nullptr;
  auto& picture = kept.windowPicture;
  // A window of another size gets a new picture, since glTexStorage2D fixes the size of a texture
  // for good.
  if (!picture || picture->width != Screen::width() || picture->height != Screen::height())
    picture = Texture::target(Screen::width(), Screen::height());
  return picture.get();
}

void bindTarget(const Texture* t) {  // null: the window
  if (!t) t = windowTarget();
  if (t && !t->store->graphics.frame) makeTarget(*t);
  auto g = t ? &t->store->graphics : nullptr;
  // What is drawn into smoothFrame reaches the texture only with showTarget().
  glBindFramebuffer(GL_FRAMEBUFFER, !g ? 0 : g->smoothFrame ? g->smoothFrame : g->frame);
}

// --- Shaders.

constexpr std::string_view shaderFile = "shaders/picture.glsl";

GLuint compile(GLenum kind, const std::string& switches) {
  static const std::string source = Resources::text(shaderFile).value_or("");
  // #version has to open the text, so the switches follow it. #line makes error messages count the
  // lines of the file.
  auto whole = fmt::format("#version 300 es\nprecision highp float;\nprecision highp int;\n{}{}#line 1\n{}",
                           kind == GL_VERTEX_SHADER ? "#define VERTEX\n" : "", switches, source);
  const char* text = whole.c_str();
  GLuint shader = glCreateShader(kind);
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  if (!good) {
    std::array<char, 1000> message{};
    glGetShaderInfoLog(shader, GLsizei(message.size()), nullptr, message.data());
    Log::write(LogLevel::Error, fmt::format("resources/{}: {}", shaderFile, message.data()));
  }
  return shader;
}

const Program& programOf(const Shader& shader, bool isText) {
  // The entry exists before anything is compiled, so a shader that fails isn't compiled and logged
  // again at the next call.
  auto [at, isNew] = kept.programs.try_emplace({&shader, isText});
  auto& p = at->second;
  if (!isNew) return p;
  auto switches = shader.switches;
  if (isText && switches.find("LETTERS") == switches.npos) switches += "#define LETTERS\n";
  if (shader.blend == Blend::Add) switches += "#define ADD\n";
  if (shader.blend == Blend::Opaque) switches += "#define OPAQUE\n";
  p.id = glCreateProgram();
  for (GLenum kind : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
    GLuint part = compile(kind, switches);
    glAttachShader(p.id, part);
    glDeleteShader(part);
  }
  glLinkProgram(p.id);
  glUseProgram(p.id);
  p.toView = glGetUniformLocation(p.id, "toView");
  p.toScreen = glGetUniformLocation(p.id, "toScreen");
  p.steps = glGetUniformLocation(p.id, "steps");
  p.textureArea = glGetUniformLocation(p.id, "textureArea");
  p.color = glGetUniformLocation(p.id, "color");
  p.lampsTowards = glGetUniformLocation(p.id, "lampsTowards");
  p.lampsColor = glGetUniformLocation(p.id, "lampsColor");
  glUniform1i(glGetUniformLocation(p.id, "mainTexture"), 0);
  glUniform1i(glGetUniformLocation(p.id, "_1stTex"), 1);
  glUniform1i(glGetUniformLocation(p.id, "_2ndTex"), 2);
  return p;
}

// Only Opaque and Depth write depth, and Depth writes no colours. With one pair of factors for
// everything, Alpha would turn an opaque 1 under a 0.5 into 0.5 * 0.5 + 1 * 0.5 = 0.75; with its
// own it stays 0.5 + 0.5 = 1. Glow and Add leave the target's alpha as it was.
void setBlend(Blend blend) {
  bool hides = blend == Blend::Opaque || blend == Blend::Depth;
  (blend == Blend::Opaque ? glDisable : glEnable)(GL_BLEND);
  glDepthMask(hides);
  auto shows = GLboolean(blend != Blend::Depth);
  glColorMask(shows, shows, shows, shows);
  // Alpha has factors of its own, so that what is drawn over an opaque picture leaves it opaque.
  if (blend == Blend::Alpha)
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  else if (blend == Blend::Glow)
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
  else if (blend == Blend::Add)
    glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
  else if (blend == Blend::Drawn)
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

// Matrix holds row after row, so GL_TRUE has it turned into the columns that OpenGL expects.
void setMatrix(GLint at, const Matrix& m) {
  std::array<float, 16> values;
  std::copy(m.m.begin(), m.m.end(), values.begin());
  glUniformMatrix4fv(at, 1, GL_TRUE, values.data());
}

void setValues(const Program& p, const Material& m) {
  // Unit 0 belongs to the call's own texture; the material's textures take 1, 2 and on, in the
  // order of the values that this shader has.
  int unit = 1;
  for (auto& [name, value] : m.values) {
    GLint at = glGetUniformLocation(p.id, name.c_str());
    if (at < 0) continue;  // another shader's
    if (auto number = std::get_if<float>(&value)) {
      glUniform1f(at, *number);
    } else if (auto four = std::get_if<Vec4>(&value)) {
      glUniform4f(at, float(four->x), float(four->y), float(four->z), float(four->w));
    } else if (auto color = std::get_if<Color>(&value)) {
      glUniform4f(at, color->r, color->g, color->b, color->a);
    } else if (auto& texture = std::get<Shared<Texture>>(value)) {
      glUniform1i(at, unit);
      bindTexture(unit++, isGone(texture.get()) ? nothing() : *texture);
    } else {
      glUniform1i(at, unit);
      bindTexture(unit++, nothing());
    }
  }
}

// --- Corners.

void point(GLuint index, GLint parts, GLenum kind, bool isShare, size_t stride, size_t offset) {
  // OpenGL notes the buffer bound as GL_ARRAY_BUFFER in the bound vertex array, so both have to be
  // bound by now. isShare turns bytes of 0 to 255 into 0 to 1.
  glEnableVertexAttribArray(index);
  glVertexAttribPointer(index, parts, kind, isShare, GLsizei(stride), reinterpret_cast<const void*>(offset));
}

void uploadQuads(const DrawList& list) {
  auto& q = kept.quads;
  bool isNew = !q.layout;
  if (isNew) {
    q.layout = make(glGenVertexArrays);
    q.corners = make(glGenBuffers);
    q.order = make(glGenBuffers);
  }
  glBindVertexArray(q.layout);
  glBindBuffer(GL_ARRAY_BUFFER, q.corners);
  // The vertex array remembers this binding, so it has to be bound first.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, q.order);
  // Once is enough: later uploads replace the storage but keep the buffer's name.
  if (isNew) {
    point(0, 3, GL_FLOAT, false, sizeof(DrawVertex), offsetof(DrawVertex, place));
    point(1, 2, GL_FLOAT, false, sizeof(DrawVertex), offsetof(DrawVertex, uv));
    point(2, 4, GL_UNSIGNED_BYTE, true, sizeof(DrawVertex), offsetof(DrawVertex, color));
  }
  // The corners of masks stand behind those of the quads.
  static std::vector<DrawVertex> corners;
  corners.clear();
  for (auto& mask : list.masks())
    for (auto& corner : mask.corners)
      corners.push_back({
          corner, {0, 0},
           {}
      });
  // Mask i starts at corner vertices().size() + 4 * i, which setMask() relies on: with 12 corners
  // of quads, mask 1 starts at 16.
  auto size = list.vertices().size() * sizeof(DrawVertex), more = corners.size() * sizeof(DrawVertex);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(size + more), nullptr, GL_STREAM_DRAW);
  glBufferSubData(GL_ARRAY_BUFFER, 0, GLsizeiptr(size), list.vertices().data());
  glBufferSubData(GL_ARRAY_BUFFER, GLintptr(size), GLsizeiptr(more), corners.data());
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(list.indices().size() * sizeof(uint32_t)), list.indices().data(),
               GL_STREAM_DRAW);
}

// False when an index points past the corners, as drawing would then read outside the buffer. The
// answer is kept with the version, so the check runs again only after a change.
bool bindMesh(const Mesh& mesh) {
  if (!mesh.upload) mesh.upload = std::make_shared<Mesh::Upload>();
  auto& u = *mesh.upload;
  auto& g = u.graphics;
  if (!g.layout) {
    g.layout = make(glGenVertexArrays);
    g.corners = make(glGenBuffers);
    g.order = make(glGenBuffers);
  }
  glBindVertexArray(g.layout);
  if (u.version == mesh.version) return u.usable;
  u.version = mesh.version;
  auto count = mesh.vertices.size();
  u.usable = std::all_of(mesh.indices.begin(), mesh.indices.end(), [&](uint32_t i) { return i < count; });
  if (!u.usable) return false;

  glBindBuffer(GL_ARRAY_BUFFER, g.corners);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, g.order);
  // Room for all four arrays, 36 bytes a corner. They stand one behind another: 100 corners with
  // uvs but no colours or normals fill bytes 0 to 1199 and 1200 to 1999.
  constexpr size_t most = 2 * sizeof(Vec3f) + sizeof(Vec2f) + sizeof(Color32);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(count * most), nullptr, GL_STREAM_DRAW);
  size_t filled = 0;
  auto add = [&](GLuint index, GLint parts, GLenum kind, auto values) {
    if (values.size() < count) return glDisableVertexAttribArray(index);  // every corner gets the same: see draw()
    auto size = count * sizeof(values[0]);
    glBufferSubData(GL_ARRAY_BUFFER, GLintptr(filled), GLsizeiptr(size), values.data());
    point(index, parts, kind, kind == GL_UNSIGNED_BYTE, sizeof(values[0]), filled);
    filled += size;
  };
  add(0, 3, GL_FLOAT, mesh.vertices);
  add(1, 2, GL_FLOAT, mesh.uvs);
  add(2, 4, GL_UNSIGNED_BYTE, mesh.colors);
  add(3, 3, GL_FLOAT, mesh.normals);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh.indices.size_bytes()), mesh.indices.data(), GL_STREAM_DRAW);
  return true;
}

// --- Pictures.

Matrix toScreen(const Camera& camera, const CameraView& view) {
  // Both forms take the nearest depth to -1 and the farthest to 1. For 1 and 3 the perspective one
  // has 2 * z - 3 divided by z: depth 1 gives -1, depth 3 gives 1 and depth 2 gives 0.5, where the
  // orthographic one gives 0.
  double depth = view.farthest - view.nearest, sum = view.farthest + view.nearest;
  Matrix m;
  m.m[0] = 1 / view.half.x;
  m.m[5] = 1 / view.half.y;
  if (camera.orthographic) {
    m.m[10] = 2 / depth;
    m.m[11] = -sum / depth;
    m.m[15] = 1;
  } else {
    m.m[10] = sum / depth;
    m.m[11] = -2 * view.farthest * view.nearest / depth;
    m.m[14] = 1;
  }
  return m;
}

// An edge at 10.4 starts at pixel 10, whose middle is 10.5; one at 10.6 starts at 11. Boxes with a
// common edge round it alike, so they neither overlap nor leave a gap.
struct Pixelbox {  // whole pixels; a pixel belongs to a box that covers its middle
  int left, bottom, right, top;
  explicit Pixelbox(const Rect& r)
      : left(int(std::ceil(r.xMin() - 0.5))),
        bottom(int(std::ceil(r.yMin() - 0.5))),
        right(int(std::ceil(r.xMax() - 0.5))),
        top(int(std::ceil(r.yMax() - 0.5))) {}
  void cut(const Pixelbox& o) {
    left = std::max(left, o.left), bottom = std::max(bottom, o.bottom);
    right = std::min(right, o.right), top = std::min(top, o.top);
  }
  // Boxes that don't meet leave right below left; a negative size would be an error and keep the
  // old scissor.
  void scissor() const { glScissor(left, bottom, std::max(right - left, 0), std::max(top - bottom, 0)); }
};

class Player {  // plays one list
 public:
  Player(const Camera& camera, const DrawList& list)
      : list_(list), view_(camera), toScreen_(toScreen(camera, view_)), steps_(camera.orthographic ? 65536 : 0) {}

  void clear(const Camera& camera) {
    Pixelbox area(view_.pixels);
    glViewport(area.left, area.bottom, area.right - area.left, area.top - area.bottom);
    glEnable(GL_SCISSOR_TEST);
    // glClear() keeps to the scissor, so what lies outside this camera's area stays.
    area.scissor();
    // Clearing obeys the masks of writing as well, and the last call of an earlier list may have
    // left colours or depth switched off.
    glColorMask(true, true, true, true);
    glDepthMask(true);
    glStencilMask(0xff);
    auto& c = camera.background;
    glClearColor(c.r, c.g, c.b, c.a);
    glClear((camera.clears ? GL_COLOR_BUFFER_BIT : 0u) | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  }

  void play() {
    uploadQuads(list_);
    glDepthFunc(GL_LEQUAL);
    glVertexAttrib4f(2, 1, 1, 1, 1);  // for meshes without colours
    glVertexAttrib3f(3, 0, 0, -1);    // and normals
    for (auto& call : list_.calls()) {
      if (isGone(call.texture.get())) continue;
      if (call.mask != mask_) setMask(call.mask);
      // Comes after setMask(), which can leave the vertex array of the quads bound.
      if (call.mesh && !bindMesh(*call.mesh)) continue;
      if (!call.mesh) glBindVertexArray(kept.quads.layout);
      draw(call);
    }
  }

 private:
  void draw(const DrawList::Call& call) {
    static const Shader* canvas = findShader("Canvas");
    auto shader = call.material ? findShader(call.material->shader) : canvas;
    if (!shader) return;  // renamed after it was made
    auto& program = programOf(*shader, call.ink == Ink::Text);
    // Corners of quads are in the camera's view already; those of meshes get there by place.
    use(program, call.mesh ? call.place : Matrix::identity());
    if (auto m = call.material.get()) {
      glUniform4f(program.textureArea, float(m->textureScale.x), float(m->textureScale.y), float(m->textureOffset.x),
                  float(m->textureOffset.y));
      glUniform4f(program.color, m->color.r, m->color.g, m->color.b, m->color.a);
      setValues(program, *m);
    }
    if (program.lampsTowards >= 0) setLamps(program);
    bindTexture(0, call.texture ? *call.texture : white());
    // setMask() can leave colours, depth writes and the depth test switched off; this and the next
    // step set them for the call.
    setBlend(shader->blend);
    (call.flat ? glDisable : glEnable)(GL_DEPTH_TEST);
    glDrawElements(GL_TRIANGLES, call.indexCount, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(size_t(call.firstIndex) * sizeof(uint32_t)));
  }

  // A program keeps its values from call to call, so the area and colour are set back each time; a
  // call with a material then overwrites them.
  void use(const Program& program, const Matrix& toView) {
    glUseProgram(program.id);
    setMatrix(program.toView, toView);
    setMatrix(program.toScreen, toScreen_);
    glUniform1f(program.steps, steps_);
    glUniform4f(program.textureArea, 1, 1, 0, 0);
    glUniform4f(program.color, 1, 1, 1, 1);
  }

  // All four places are written each time, so that no lamps of an earlier list linger; lamps
  // beyond the fourth are left out.
  void setLamps(const Program& program) {
    constexpr size_t most = 4;
    std::array<Vec3f, most> towards{}, colors{};
    for (size_t i = 0; i < std::min(most, list_.lamps().size()); ++i)
      towards[i] = list_.lamps()[i].towards, colors[i] = list_.lamps()[i].color;
    glUniform3fv(program.lampsTowards, most, &towards[0].x);
    glUniform3fv(program.lampsColor, most, &colors[0].x);
  }

  // Upright masks cut by the scissor. The others raise the stencil, one by one: what they share is drawn.
  void setMask(int mask) {
    mask_ = mask;
    Pixelbox area(view_.pixels);
    int turned = 0;
    // Follows the masks outwards until there is no outer one, so the box ends as the part common
    // to all upright ones.
    for (int i = mask; i >= 0; i = list_.masks()[size_t(i)].outer) {
      auto& m = list_.masks()[size_t(i)];
      if (m.upright)
        area.cut(Pixelbox(pixels(m)));
      else
        ++turned;
    }
    area.scissor();
    if (turned == 0) {
      glDisable(GL_STENCIL_TEST);
      return;
    }
    static const Shader* canvas = findShader("Canvas");
    if (!canvas) return;
    glEnable(GL_STENCIL_TEST);
    glClear(GL_STENCIL_BUFFER_BIT);
    glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
    glDisable(GL_DEPTH_TEST);
    glColorMask(false, false, false, false);
    glDepthMask(false);
    glBindVertexArray(kept.quads.layout);
    use(programOf(*canvas, false), Matrix::identity());
    bindTexture(0, white());
    int level = 0;
    for (int i = mask; i >= 0; i = list_.masks()[size_t(i)].outer) {
      if (list_.masks()[size_t(i)].upright) continue;
      // Each mask raises just the pixels that all before it have raised. With two, the first takes
      // 0 to 1 and the second 1 to 2; a pixel in the second alone stays 0. Afterwards only pixels
      // equal to level, here 2, are drawn.
      glStencilFunc(GL_EQUAL, level++, 0xff);
      glDrawArrays(GL_TRIANGLE_FAN, GLint(list_.vertices().size()) + i * 4, 4);
    }
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    glStencilFunc(GL_EQUAL, level, 0xff);
  }

  // Corners 0 and 2 lie opposite each other, which describes the whole of an upright mask. With
  // 800 pixels of width and a half.x of 4, a unit is 100 pixels.
  Rect pixels(const DrawList::Mask& m) const {
    auto& a = m.corners[0];
    auto& b = m.corners[2];
    double width = view_.pixels.width / 2 / view_.half.x, height = view_.pixels.height / 2 / view_.half.y;
    Vec2 middle = view_.pixels.center();
    return {middle.x + std::min(a.x, b.x) * width, middle.y + std::min(a.y, b.y) * height, std::abs(a.x - b.x) * width,
            std::abs(a.y - b.y) * height};
  }

  const DrawList& list_;
  // Has to be declared before toScreen_, which the constructor works out from it.
  CameraView view_;
  Matrix toScreen_;
  float steps_;
  int mask_ = -1;
};

}  // namespace

// --- Assets' names.

Graphics::~Graphics() { giveBack(); }

// Makes no call to OpenGL, so it needs no context. A name is set to 0 as it is handed over: giving
// back twice adds nothing, and the next use makes a new one.
void Graphics::giveBack() {
  auto& all = dropped();
  std::lock_guard lock(all.lock);
  auto drop = [](uint32_t& name, std::vector<GLuint>& names) {
    if (name) names.push_back(std::exchange(name, 0));
  };
  drop(texture, all.textures);
  drop(frame, all.frames);
  drop(smoothFrame, all.frames);
  drop(depth, all.renderbuffers);
  drop(colors, all.renderbuffers);
  drop(layout, all.layouts);
  drop(corners, all.buffers);
  drop(order, all.buffers);
}

std::vector<Color32> readTarget(const Texture& t) {
  std::vector<Color32> pixels(size_t(t.width) * size_t(t.height), {0, 0, 0, 0});
  if (!open()) return pixels;
  bindTarget(&t);
  // Pixels can't be read from a frame with several samples. The texture's own has the picture as
  // of the last showTarget(), and its lowest row comes first.
  glBindFramebuffer(GL_FRAMEBUFFER, t.store->graphics.frame);
  glReadPixels(0, 0, t.width, t.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  return pixels;
}

// --- The window.

void prepareWindow() {
  // SDL reads these when a window is made, so they have to be set before.
  SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
}

bool openWindow(SDL_Window* made) {
  if (!SDL_GL_CreateContext(made))
    return fail(fmt::format("The window can't be drawn into: {}; the package libgl1-mesa-dri brings the drivers",
                            SDL_GetError()));
  SDL_GL_SetSwapInterval(0);  // the frame loop keeps the time, and hears touches while it waits
  window = made;
  opened = Opened::Window;
  // Asks for the renderer, so the context has to exist by now. Where the processor draws, the
  // default of 4 samples isn't enough: the setting itself has to be there.
  kept.hasSmoothWindow = wantedSamples() > 1 && (!isDrawnByProcessor() || !setting("screen.samples").empty());
  return true;
}

bool hasWindow() { return opened == Opened::Window; }

// --- Drawing.

bool clearPicture(const Shared<Texture>& into) {
  if (!open()) return false;
  freeDropped();
  bindTarget(into.get());
  glDisable(GL_SCISSOR_TEST);
  glColorMask(true, true, true, true);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  return true;
}

void play(const Camera& camera, const DrawList& list, const Shared<Texture>& into) {
  if (!open()) return;
  freeDropped();
  bindTarget(into.get());
  // An earlier list may have ended within a turned mask. Calls without one don't reach setMask()
  // at the start, so the test would stay on.
  glDisable(GL_STENCIL_TEST);
  Player player(camera, list);
  player.clear(camera);
  player.play();
}

void showPicture(const Shared<Texture>& into) {
  auto drawn = into ? into.get() : kept.windowPicture.get();
  if (drawn) showTarget(*drawn);
  if (into) return;
  // Samples can be merged only into a frame of the same format, which the window's needn't have,
  // so the picture goes by way of the texture's own frame.
  if (drawn) copyPicture(drawn->store->graphics.frame, 0, *drawn);
  SDL_GL_SwapWindow(window);
}

}  // namespace engine
