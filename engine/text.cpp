#include "engine/draw_list.h"
#include "engine/kinds.h"

namespace engine {

COMPONENT(Label)

struct Label::Shaped {};
Label::Label() = default;
Label::~Label() = default;

double Font::advance(char32_t, double size) const { return size / 2; }
double Label::preferredWidth() const { return 0; }
double Label::preferredHeight() const { return fontSize; }
void Label::paint(DrawList&) const {}

}  // namespace engine
