/*
 * Turns lists of vertices into a mesh and picks the materials it is drawn with. Set runs when the
 * panel has new quads and hands them to one of two meshes in turn. beforeDraw runs apart from
 * that: it makes the materials anew only when their look has changed, but passes on texture and
 * clip area each time. Both work on one MeshRenderer, which is added to the object when it is
 * first needed.
 */
#include "widgets/ui_draw_call.h"

#include "foundation/log.h"

COMPONENT(UIDrawCall)

namespace {

// The largest count of whole quads below this is 64,996 vertices, or 16,249 quads. The index table
// covers one quad more.
constexpr int32_t mostVertices = 64'999;

// Two triangles a quad, the same for all draw calls.
std::span<const uint32_t> Indices(int32_t vertices) {
  static const auto all = [] {
    std::vector<uint32_t> indices;
    for (uint32_t v = 0; v < mostVertices; v += 4)
      for (uint32_t corner : {0, 1, 2, 2, 3, 0}) indices.push_back(v + corner);
    return indices;
  }();
  // 8 vertices take 12 indices: 0 1 2 2 3 0, then 4 5 6 6 7 4. The table is built once and never
  // changes, so a mesh may refer to it.
  return std::span(all).first(size_t(vertices) / 4 * 6);
}

template <class T>
std::span<const T> Used(const BetterList<T>& list) {
  return list.ToArray().first(size_t(list.size));
}

// The shader that draws like this one and cuts off. Empty when there is none.
std::string ClipShader(std::string_view shader, UIDrawCall::Clipping clipping) {
  // The Clipping value is the index, so the order must be that of the enum. "Transparent Colored
  // (Packed)" with SoftClip gives "Unlit/Transparent Colored (Packed) (SoftClip)".
  constexpr std::string_view endings[] = {"", " (HardClip)", " (AlphaClip)", " (SoftClip)"};
  auto has = [&](std::string_view part) { return shader.find(part) != shader.npos; };
  auto named = [&](std::string_view name) { return fmt::format("Unlit/{}{}", name, endings[clipping]); };
  if (has("Transparent Colored")) {
    if (has(" (Packed)")) return named("Transparent Colored (Packed)");
    if (has(" (DynamicFont)")) return named("Transparent Colored (DynamicFont)");
    return named("Transparent Colored");
  }
  if (has("SrcAlpha One")) return named("Transparent SrcAlpha One");
  if (has("Additive")) return named("Additive Colored");
  return {};
}

}  // namespace

MeshRenderer& UIDrawCall::Renderer() {
  if (!renderer_) renderer_ = object()->add<MeshRenderer>();
  return *renderer_;
}
void UIDrawCall::SetOrder(int order) { Renderer().order = order; }

int UIDrawCall::Triangles() const {
  // Four vertices make two triangles, so it is half the vertices.
  return renderer_ && renderer_->mesh ? int(renderer_->mesh->vertices.size() / 2) : 0;
}

// --- Its mesh.

void UIDrawCall::Set(const BetterList<Vec3f>& verts, const BetterList<Vec3f>* norms, const BetterList<Vec4f>* tans,
                     const BetterList<Vec2f>& uvs, const BetterList<Color32>& cols) {
  int32_t n = verts.size;
  if (n == 0 || n != uvs.size || n != cols.size || n % 4 != 0)
    return ShowNothing(fmt::format("UIWidgets must fill the buffer with 4 vertices per quad. Found {}", n));
  if (n > mostVertices) return ShowNothing(fmt::format("Too many vertices on one panel: {}", n));
  fault_.clear();

  auto& mesh = meshes_[even_ ? 1 : 0];
  if (!mesh) {
    mesh = std::make_shared<Mesh>();
    mesh->name = fmt::format("Mesh{} for {}", even_ ? 1 : 0, material ? material->name : "");
  }
  even_ = !even_;
  mesh->vertices = Used(verts);
  mesh->normals = norms ? Used(*norms) : std::span<const Vec3f>();
  mesh->tangents = tans ? Used(*tans) : std::span<const Vec4f>();
  mesh->uvs = Used(uvs);
  mesh->colors = Used(cols);
  mesh->indices = Indices(n);
  mesh->changed();
  Renderer().mesh = mesh;
}

void UIDrawCall::ShowNothing(std::string why) {
  Renderer().mesh = nullptr;
  // The same fault in a row is logged once. Set clears fault_ when the lists are good, so a later
  // relapse is told again.
  if (std::exchange(fault_, why) != why) DebugX::LogError(why);
}

// --- Its materials.

void UIDrawCall::beforeDraw() {
  Super::beforeDraw();
  if (!material) return;
  // The shader is compared by name as well, since it can change while the material stays the same
  // object.
  bool isSame = look_ && look_->material == material && look_->shader == material->shader &&
                look_->clipping == clipping && look_->depthPass == depthPass;
  if (!isSame) {
    look_ = {material, material->shader, clipping, depthPass};
    UpdateMaterials();
  }
  if (depthMaterial_) depthMaterial_->mainTexture = material->mainTexture;
  if (clippedMaterial_) UpdateClipping();
}

void UIDrawCall::UpdateMaterials() {
  clippedMaterial_ = nullptr;
  if (clipping != None) {
    auto shader = ClipShader(material->shader, clipping);
    // The material created here only tells whether the shader exists; the one that draws is a copy
    // of the widgets' material.
    if (!shader.empty() && Material::create(shader)) {  // else it is drawn as a whole
      clippedMaterial_ = material->copy();
      clippedMaterial_->shader = shader;
    }
  }
  depthMaterial_ = depthPass ? Material::create("Unlit/Depth Cutout") : nullptr;
  auto& materials = Renderer().materials;
  materials.clear();
  if (depthMaterial_) materials.push_back(depthMaterial_);
  materials.push_back(clippedMaterial_ ? clippedMaterial_ : material);
}

void UIDrawCall::UpdateClipping() {
  constexpr double hard = 1000;  // no soft edge to be seen
  auto& m = *clippedMaterial_;
  m.mainTexture = material->mainTexture;
  // clipRange holds half sizes, so x * scale + offset runs from -1 to 1 across the area. With
  // middle 100 and half width 50 the scale is 0.02 and the offset -2: x = 150 gives 1, x = 50
  // gives -1.
  m.textureOffset = {-clipRange.x / clipRange.z, -clipRange.y / clipRange.w};
  m.textureScale = {1 / clipRange.z, 1 / clipRange.w};
  // Half size divided by edge width: 50 and 10 give 5. A width of 0 would divide by zero, so it
  // takes the hard value.
  m.values["_ClipSharpness"] = Vec4{clipSoftness.x > 0 ? clipRange.z / clipSoftness.x : hard,
                                    clipSoftness.y > 0 ? clipRange.w / clipSoftness.y : hard, 0, 0};
}
