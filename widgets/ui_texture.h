#pragma once
#include "widgets/ui_widget.h"

// Shows a texture, or a part of it. It has a material of its own, unless it renders in a batch: then all who show the
// same texture with the same shader share one, and are drawn at once.
class UITexture : public UIWidget {
 public:
  Rect uvRect{0, 0, 1, 1};  // what it shows, in texture coordinates

  // The material of a batch. It lives as long as somebody uses it.
  struct TextureBatchData {
    Shared<Texture> texture;
    std::string shader;
    Shared<Material> material;
    static Shared<TextureBatchData> Open(Shared<Texture>, const std::string& shader);
    ~TextureBatchData();
  };

  bool IsBatchRendering() const { return isBatchRendering_; }
  void SetIsBatchRendering(bool);
  const std::string& Shader() const { return shader_; }
  void SetShader(const std::string&);
  bool HasDynamicMaterial() const { return bool(dynamicMaterial_); }  // one of its own

  const Shared<Material>& GetMaterial() override;
  void SetMaterial(Shared<Material>) override;  // in a batch only its texture and its shader are taken over
  Shared<Texture> MainTexture() override;
  void SetMainTexture(Shared<Texture>) override;
  void MakePixelPerfect() override;  // as large as the shown part's pixels
  FIELDS(UITexture, UIWidget, uvRect, mainTexture_, shader_, isBatchRendering_)

 protected:
  bool OnKeepMaterial() const override { return true; }
  void UpdateChanged() override;
  void OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) override;

 private:
  std::string shader_ = "Unlit/Texture";
  bool isBatchRendering_ = false;
  Shared<TextureBatchData> batch_;
  Shared<Material> dynamicMaterial_;
  Rect lastRect_{0, 0, 1, 1};

  void ChooseMaterial();
};
