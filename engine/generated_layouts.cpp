#include "engine/graphics.h"
#include "engine/kinds.h"
#include "engine/layout_files.h"

// A screen that nobody has drawn yet can be tapped all the same: everything that its class asks for stands in a grid.
namespace engine {

namespace {

constexpr double gap = 8, heading = 28, widest = 1100;
constexpr Vec2 cell{174, 48};
constexpr size_t entriesOfAList = 3;
constexpr size_t deepest = 3;  // classes that ask for classes

// How an object with such a component, or with one derived from it, is written. The component's own fields need nothing
// more.
struct Look {
  std::string_view component, before, after;  // what stands around its name
  enum Caption { Beside, Own, InFragment, None } caption;
} constexpr looks[] = {
    {"InputField", "use=input",  "",                                      Look::Beside    },
    {"ScrollView", "use=scroll", "",                                      Look::Beside    },
    {"Slider",     "use=slider", "",                                      Look::Beside    },
    {"Toggle",     "use=toggle", "",                                      Look::InFragment},
    {"Button",     "use=button", "",                                      Look::InFragment},
    {"Label",      "",           "fontSize=18",                           Look::Own       },
    {"Graphic",    "",           "color=44506AFF",                        Look::Beside    },
    {"Canvas",     "",           "",                                      Look::None      },
    {"Camera",     "",           "cullingMask=0 clears=false depth=-100", Look::None      }, // or it paints over others
};

const Look* lookOf(const Type& type) {
  for (auto& look : looks)
    if (type.isA(*Type::named(look.component))) return &look;
  return nullptr;
}

// A piece of the grid.
struct Box {
  std::string name, words;
  std::string_view caption;
  Look::Caption captionPlace = Look::Beside;
  std::vector<Box> children{};
  Vec2 size = cell, at{};
};

// Row after row, from the upper left.
void arrange(Box& box) {
  Vec2 used, next;
  double rowHeight = 0;
  for (auto& child : box.children) {
    if (next.x > 0 && next.x + child.size.x > widest) next = {0, next.y + rowHeight + gap}, rowHeight = 0;
    child.at = next;
    used = {std::max(used.x, next.x + child.size.x), std::max(used.y, next.y + child.size.y)};
    rowHeight = std::max(rowHeight, child.size.y);
    next.x += child.size.x + gap;
  }
  box.size = {used.x + 2 * gap, used.y + 2 * gap + heading};
  for (auto& child : box.children)  // from the middle, as places count
    child.at = {gap + child.at.x + child.size.x / 2 - box.size.x / 2,
                box.size.y / 2 - heading - gap - child.at.y - child.size.y / 2};
}

class Generator {
 public:
  Box boxOf(std::string_view name, const Type& type) {
    auto look = lookOf(type);
    Box box{std::string(name), "", name, look ? look->caption : Look::Beside};
    if (look)
      box.words = fmt::format("{} {} {}", look->before, type.name == "Graphic" ? "Image" : type.name, look->after);
    else
      box.words = type.name;
    bool within = std::any_of(open_.begin(), open_.end(), [&](auto above) { return type.isA(*above); });
    if (!within && open_.size() < deepest) fill(box, type);
    return box;
  }

 private:
  std::vector<const Type*> open_;  // the classes around

  bool clicks() const {  // somebody takes a click
    return std::any_of(open_.begin(), open_.end(), [](auto type) {
      auto handler = type->find("OnClick");
      return handler && handler->call;
    });
  }

  void fill(Box& box, const Type& type) {
    open_.push_back(&type);
    std::vector<const Type*> own;  // without the engine's controls; the base class first
    for (auto part = &type; part && !lookOf(*part); part = part->base) own.insert(own.begin(), part);
    for (auto part : own)
      for (auto& field : part->fields) {
        if (field.kind) add(box, std::string(field.name), field.name, *field.kind);
        if (field.call && !clicks())
          box.children.push_back({std::string(field.name), fmt::format("as=- use=button click={}", field.name),
                                  field.name, Look::InFragment});
      }
    if (!box.children.empty()) arrange(box);
    open_.pop_back();
  }

  // `path` leads from the component to the field: "items.0.icon".
  void add(Box& to, const std::string& path, std::string_view name, const FieldKind& kind) {
    if (kind.group) {
      for (auto& inner : kind.group()->fields)
        if (inner.kind) add(to, fmt::format("{}.{}", path, inner.name), inner.name, *inner.kind);
    } else if (kind.entry) {
      for (size_t i = 0; i < (kind.length ? kind.length : entriesOfAList); ++i)
        add(to, kind.entry->group ? fmt::format("{}.{}", path, i) : path, name, *kind.entry);
    } else if (kind.bind) {
      auto type = kind.wants ? kind.wants() : nullptr;
      if (type && !type->make) return;  // nobody knows which of its classes is meant
      auto box = type ? boxOf(name, *type) : Box{std::string(name), "Label fontSize=18", name, Look::Own};
      if (path != name) box.words += " as=" + path;
      bool tapped = type && type->isA(*Type::named("Button")) && box.captionPlace == Look::InFragment;
      if (tapped && clicks()) box.words += " click=OnClick(self)";
      to.children.push_back(std::move(box));
    }
  }
};

void write(std::string& into, const Box& box, int depth) {
  auto line = [&](int deeper, std::string_view text) {
    into.append(size_t(2 * (depth + deeper)), ' ').append(text).append("\n");
  };
  auto own = box.captionPlace == Look::Own ? fmt::format(" text=\"{}\"", box.caption) : "";
  line(0, fmt::format("{} size={},{} at={},{} {}{}", box.name, box.size.x, box.size.y, box.at.x, box.at.y, box.words,
                      own));
  if (box.captionPlace == Look::InFragment) line(1, fmt::format("Text as=- text=\"{}\"", box.caption));
  if (box.captionPlace == Look::Beside)
    line(1,
         fmt::format("caption as=- anchor=0,1,1,1 pivot=0.5,1 size=0,{} Label fontSize=16 touchable=false text=\"{}\"",
                     heading, box.caption));
  for (auto& child : box.children) write(into, child, depth + 1);
}

}  // namespace

std::string generatedLayout(std::string_view rootName, const Type& type) {
  auto root = Generator().boxOf(rootName, type);
  std::string text = fmt::format("{} stretch {}\n", rootName, root.words);
  if (root.children.empty()) return text;
  root.name = "panel";
  root.words =
      fmt::format("as=- scale={} Image color=1B2233F0", std::min({1.0, 1136 / root.size.x, 640 / root.size.y}));
  write(text, root, 1);
  return text;
}

}  // namespace engine
