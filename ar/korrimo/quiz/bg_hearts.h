#pragma once
#include "engine/engine.h"

// Hearts around the ending's film: they appear and swing, each as far as it likes.
namespace korrimo {

class quiz_BGHerat : public Component {
 public:
  void whenEnabled() override;
  FIELDS(quiz_BGHerat, Component)

 private:
  Task playSeq(Ref<Object> heart);
};

}  // namespace korrimo
