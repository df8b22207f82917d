/*
 * Shows a texture through one of three kinds of material: its own, one shared by a batch, or one
 * given from outside. `ChooseMaterial` makes the first two from the texture, the shader and the
 * batch flag, and the setters call it when one of these changes. Batches sit in a map of weak
 * pointers, so the widgets alone keep them alive.
 */
#include "widgets/ui_texture.h"

COMPONENT(UITexture)

// --- Materials of batches.

namespace {

constexpr std::string_view plainShader = "Unlit/Texture";

Shared<Material> MakeMaterial(const Shared<Texture>& texture, const std::string& shader) {
  auto material = Material::create(shader);
  // A shader that can't be made is replaced by the plain one; a batch still keeps the name that
  // was asked for in its key.
  if (!material) material = Material::create(plainShader);
  material->mainTexture = texture;
  return material;
}

using BatchKey = std::pair<const Texture*, std::string>;
auto& Batches() {  // the last users may live until the program ends
  static auto& all = *new std::map<BatchKey, std::weak_ptr<UITexture::TextureBatchData>>;
  return all;
}

}  // namespace

Shared<UITexture::TextureBatchData> UITexture::TextureBatchData::Open(Shared<Texture> texture,
                                                                      const std::string& shader) {
  // The plain pointer is a sound key: the batch holds the texture, and its destructor takes the
  // entry out.
  auto& known = Batches()[{texture.get(), shader}];
  if (auto batch = known.lock()) return batch;
  auto material = MakeMaterial(texture, shader);
  auto batch = std::make_shared<TextureBatchData>(std::move(texture), shader, std::move(material));
  known = batch;
  return batch;
}

UITexture::TextureBatchData::~TextureBatchData() { Batches().erase({texture.get(), shader}); }

// --- The widget's.

// In place of the present one, by texture, shader and the way of rendering.
void UITexture::ChooseMaterial() {
  // The panel groups widgets by material, so the widget leaves before the change and joins again
  // after it.
  auto panel = ResetPanelBegin();
  batch_ = isBatchRendering_ ? TextureBatchData::Open(mainTexture_, shader_) : nullptr;
  dynamicMaterial_ = batch_ ? nullptr : MakeMaterial(mainTexture_, shader_);
  material_ = batch_ ? batch_->material : dynamicMaterial_;
  MarkAsChanged();
  ResetPanelEnd(panel);
}

const Shared<Material>& UITexture::GetMaterial() {
  // In a batch `material_` alone isn't enough, as it may still be the one from before the switch.
  if (isBatchRendering_ ? !batch_ : !material_) ChooseMaterial();
  return material_;
}

void UITexture::SetMaterial(Shared<Material> material) {
  if (isBatchRendering_) {
    if (material == GetMaterial()) return;
    mainTexture_ = material ? material->mainTexture : nullptr;
    shader_ = material ? material->shader : plainShader;
    return ChooseMaterial();
  }
  if (material != dynamicMaterial_) dynamicMaterial_ = nullptr;
  if (material) shader_ = material->shader;
  // Fetched before the base class runs, which clears `mainTexture_` and takes the material. With a
  // null material the present texture is kept, and `GetMaterial` can make a new material from it.
  auto texture = material ? material->mainTexture : mainTexture_;
  UIWidget::SetMaterial(std::move(material));
  mainTexture_ = texture;
}

void UITexture::SetIsBatchRendering(bool value) {
  if (std::exchange(isBatchRendering_, value) != value) ChooseMaterial();
}

void UITexture::SetShader(const std::string& shader) {
  std::string wanted(shader.empty() ? plainShader : shader);
  if (shader_ == wanted) return;
  shader_ = wanted;
  ChooseMaterial();
}

Shared<Texture> UITexture::MainTexture() { return mainTexture_ ? mainTexture_ : UIWidget::MainTexture(); }

void UITexture::SetMainTexture(Shared<Texture> texture) {
  if (std::exchange(mainTexture_, texture) == texture && material_) return;
  // Only a material of its own is written to. A batch's or a foreign one may have other users, so
  // another is chosen instead.
  if (!dynamicMaterial_) return ChooseMaterial();
  dynamicMaterial_->mainTexture = std::move(texture);
  MarkAsChanged();
}

// --- What it draws.

void UITexture::MakePixelPerfect() {
  // A texture 256 wide with a `uvRect` width of 0.5 gives a scale of 128.
  if (auto texture = MainTexture())
    object()->setLocalScale({texture->width * uvRect.width, texture->height * uvRect.height, 1});
  Super::MakePixelPerfect();
}

void UITexture::UpdateChanged() {
  // `uvRect` is public and written without a setter, so a change is found by comparing.
  if (std::exchange(lastRect_, uvRect) != uvRect) MarkAsChanged();
  Super::UpdateChanged();
}

void UITexture::OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) {
  AddQuad({0, -1, 1, 1}, uvRect, verts, uvs, cols);
}
