#pragma once
#include "net/enums.h"
#include "ui/sprites.h"

// What a message brings: its picture, and how many.
class AttachmentView : public Component {
 public:
  void Show(std::optional<PaymentCategory>, int32_t quantity);  // nothing attached: it is hidden

  Ref<Image> picture;
  Ref<Label> amount;
  Ref<SpritesComponent> pictures;
  FIELDS(AttachmentView, Component, picture, amount, pictures)
};
