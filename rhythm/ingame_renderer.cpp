#include "rhythm/ingame_renderer.h"

COMPONENT(IngameRenderer)

void IngameRenderer::Clear() {}
void IngameRenderer::BeginRender() {}
void IngameRenderer::RenderSide(double) {}
void IngameRenderer::EndRender(std::span<const TrackInfo>) {}

void IngameRenderer::UpdateNotePosition(Note&, double, int32_t, double, double, int32_t) {}
void IngameRenderer::RenderNote(const Note&, double) {}
void IngameRenderer::RenderLongLine(const Note&, const Note&, double, bool) {}
void IngameRenderer::RenderNoteGuide(const Note&) {}
void IngameRenderer::HideNoteGuide(const Note&) {}
void IngameRenderer::RenderCoolbomb(const Note&, bool) {}
void IngameRenderer::RenderLongCoolbomb(bool, int32_t, int32_t) {}

void IngameRenderer::RenderJudgement(const Note&, uint32_t, bool) {}
void IngameRenderer::SetComboCount(int32_t) {}
void IngameRenderer::RenderCardBonus(const Note&, int32_t) {}
void IngameRenderer::PlayMissShake() {}
void IngameRenderer::StopMissShake() {}
bool IngameRenderer::IsMissShakeAnimPlaying() const { return false; }

void IngameRenderer::RenderTopView(int32_t) {}
void IngameRenderer::PlayRaveComplete(int32_t) {}
void IngameRenderer::ShowTopRaveBonus() {}
void IngameRenderer::HideTopRaveBonus(bool) {}
void IngameRenderer::SetTopRaveBonus(int32_t) {}
void IngameRenderer::SetTopMission(int32_t) {}
void IngameRenderer::SetCollectCount(int32_t) {}
void IngameRenderer::SetRehearsalBPM(int32_t) {}
void IngameRenderer::PlayCollectDisappear() {}

void IngameRenderer::RenderFeverAndLifeGauge(int32_t, double, bool) {}

void IngameRenderer::LoadCardSprites(int32_t) {}
void IngameRenderer::LoadTierSprites(int32_t) {}
void IngameRenderer::LoadSignSprites(int32_t) {}
void IngameRenderer::LoadPrismSprites(int32_t) {}
void IngameRenderer::LoadCardSprites_FromLoadedData(std::span<const AtlasSprite>) {}
void IngameRenderer::LoadTierSprites_FromLoadedData(std::span<const AtlasSprite>) {}
void IngameRenderer::LoadSignSprites_FromLoadedData(std::span<const AtlasSprite>) {}
void IngameRenderer::LoadPrismSprites_FromLoadedData(std::span<const AtlasSprite>) {}
void IngameRenderer::ResetCardImage(const CardImage&, const CardImage&, const CardImage&) {}
void IngameRenderer::PlayCardChange() {}
void IngameRenderer::StopCardChange() {}
bool IngameRenderer::IsPlayCardChangeEnd() const { return true; }
void IngameRenderer::SetCardTierColor(int32_t) {}
