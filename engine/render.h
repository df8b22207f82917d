#pragma once
#include "engine/object.h"

// Textures, materials, cameras, meshes, and rays into the scene.
namespace engine {

class DrawList;

// Shared by std::shared_ptr; freed when nobody holds it.
struct Asset {
  std::string name;
  virtual ~Asset() = default;
};
template <class T>
using Shared = std::shared_ptr<T>;

struct Texture : Asset {
  int width = 0, height = 0;
  bool repeat = false, smooth = true;

  static Shared<Texture> create(int width, int height);                 // transparent black
  static Shared<Texture> decode(std::span<const std::byte> pngOrJpeg);  // null when it is neither; any thread
  static Shared<Texture> target(int width, int height);                 // cameras can draw into it

  std::vector<Color32> pixels() const;  // row 0 is the lowest
  Color32 pixel(int x, int y) const;    // transparent outside, and in a target
  void setPixels(std::span<const Color32>);
  void setPixels(int x, int y, int width, int height, std::span<const Color32>);  // a part; must lie inside
  std::vector<std::byte> png() const;
  std::vector<std::byte> jpeg(int quality) const;
  void unload();  // frees the pixels now; holders draw nothing

  struct Store;  // the pixels here and on the graphics side
  std::unique_ptr<Store> store;
  Texture();
  ~Texture() override;
};

// The sprite NAME is the whole picture resources/textures/NAME.png, or .jpg. A text file beside it, NAME.sprites, may
// say more of it, and cut others out of it: in popup.sprites, "arrow" is the sprite popup/arrow.
//   popup  border=20,20,20,20  pivot=0.5,0  unit=100
//   arrow  rect=64,0,32,32
struct Sprite : Asset {
  Shared<Texture> texture;
  Rect rect;  // pixels
  Vec2 pivot{0.5, 0.5};
  Vec4 border;  // left, bottom, right, top
  double pixelsPerUnit = 100;
  Rect uv() const;  // its share of the texture
};

// A shader's name with its values. In resources/materials/NAME.material:
//   shader "Unlit/Additive Colored"
//   texture effects/glow
//   color FFFFFF80
//   queue 3100
//   _DissolvePow 0.5
struct Material : Asset {
  using Setting = std::variant<float, Vec4, Color, Shared<Texture>>;

  std::string shader;
  Shared<Texture> mainTexture;
  Vec2 textureOffset, textureScale{1, 1};
  Color color;
  int queue = 3000;                                    // a smaller queue is drawn first
  std::map<std::string, Setting, std::less<>> values;  // "_DissolvePow", "_ClipSharpness", ...

  static Shared<Material> create(std::string_view shader);  // null when there is no shader of that name
  Shared<Material> copy() const;
};

// Views of storage that its maker keeps while the mesh lives: handed over, never copied.
struct Mesh : Asset {
  std::span<const Vec3f> vertices, normals;
  std::span<const Vec4f> tangents;
  std::span<const Vec2f> uvs;
  std::span<const Color32> colors;
  std::span<const uint32_t> indices;

  void changed() { ++version; }  // uploads before the next draw
  static Shared<Mesh> quad();    // one unit square

  uint32_t version = 1;
  struct Upload;
  mutable std::shared_ptr<Upload> upload;  // the graphics side's copy
};

inline int64_t births = 0;

// Cameras and rays look for these: while active, each stands in the list of its class, oldest first.
template <class T>
class Listed : public Component {
 public:
  static inline std::vector<T*> active;
  const int64_t birth = ++births;  // of two that are equal otherwise, the older one comes first

  void whenEnabled() override {
    auto older = [](const T* a, const T* b) { return a->birth < b->birth; };
    auto self = static_cast<T*>(this);
    active.insert(std::upper_bound(active.begin(), active.end(), self, older), self);
  }
  void whenDisabled() override { std::erase(active, static_cast<T*>(this)); }
};

class Camera : public Listed<Camera> {
 public:
  bool orthographic = true;
  double size = 320;  // half the height in world units
  double fieldOfView = 60, nearPlane = -1000, farPlane = 1000;
  int depth = 0;
  uint32_t cullingMask = ~0u;
  bool clears = true;
  Color background{0, 0, 0, 1};
  Shared<Texture> target;
  Rect viewport{0, 0, 1, 1};  // share of the screen

  Vec3 toWorld(Vec2 screen, double distance = 0) const;  // two distances give the ray through a pixel
  Vec2 toScreen(Vec3 world) const;
  void draw();  // now, for pictures of the screen

  FIELDS(Camera, Component, orthographic, size, fieldOfView, nearPlane, farPlane, depth, cullingMask, clears,
         background, target, viewport)
};

// Drawn by queue, then order, then farther first, then older first.
class MeshRenderer : public Listed<MeshRenderer> {
 public:
  Shared<Mesh> mesh;
  std::vector<Shared<Material>> materials;
  int order = 0;
  FIELDS(MeshRenderer, Component, mesh, materials, order)
};

class SpriteRenderer : public Listed<SpriteRenderer> {
 public:
  Shared<Sprite> sprite;
  Color color;
  Shared<Material> material;
  int order = 0;
  FIELDS(SpriteRenderer, Component, sprite, color, material, order)
};

class Light : public Listed<Light> {
 public:
  Color color;
  float intensity = 1;
  FIELDS(Light, Component, color, intensity)
};

// Quads that fly out and fade.
class ParticleSystem : public Listed<ParticleSystem> {
 public:
  Shared<Sprite> sprite;
  Color startColor;
  float rate = 20, lifetime = 1, speed = 100, startSize = 20, startRotationMin = 0, startRotationMax = 0;
  int most = 50;
  bool looping = true, autoPlay = true;

  void play();
  void stop(bool clear = false);
  bool isPlaying() const;
  int count() const;  // with the particle systems below it

  ParticleSystem();
  ~ParticleSystem() override;
  void whenEnabled() override;
  void eachFrameLate() override;
  void paint(DrawList&) const;  // its quads; place, tint and mask are set
  FIELDS(ParticleSystem, Component, sprite, startColor, rate, lifetime, speed, startSize, startRotationMin,
         startRotationMax, most, looping, autoPlay, play, stop)

  struct Cloud;  // the particles now in flight
  std::unique_ptr<Cloud> cloud;
};

class BoxCollider : public Listed<BoxCollider> {
 public:
  Vec3 center, boxSize{1, 1, 1};
  bool overlaps(const BoxCollider&) const;
  FIELDS(BoxCollider, Component, center, boxSize)
};

struct RayHit {
  Ref<Object> object;
  Vec3 point;
  double distance;
};
// The nearest enabled BoxCollider; range 0: the camera's.
std::optional<RayHit> raycast(const Camera&, Vec2 screen, uint32_t layers = ~0u, double range = 0);
// All of them, nearest first; reuses the vector's storage.
void raycastAll(std::vector<RayHit>& hits, const Camera&, Vec2 screen, uint32_t layers = ~0u, double range = 0);

}  // namespace engine
