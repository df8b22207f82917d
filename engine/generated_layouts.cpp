/*
 * Turns a class's reflected fields into the text of a layout, with boxes for the objects that the
 * class asks for. generatedLayout() has Generator build a tree of boxes, in which fill() goes
 * through a type's fields and add() follows groups, lists and references into boxOf() again.
 * arrange() places children once their own sizes are known, so sizes grow from the inside out, and
 * write() prints the tree with two blanks a level.
 */
#include "engine/controls.h"
#include "engine/kinds.h"
#include "engine/layout_files.h"

// A screen that nobody has drawn yet can be tapped all the same: everything that its class asks for stands in a grid.
namespace engine {

namespace {

// A full row of 1120 and a gap on either side make 1136, the width that generatedLayout() shows
// unscaled.
constexpr double gap = 8, heading = 28, widest = 1120;
constexpr Vec2 cell{174, 48};
constexpr size_t entriesOfAList = 3;
constexpr size_t deepest = 3;  // classes that ask for classes

// How an object is written that has this component, or one derived from it. {0} is the component, {1} what the field is
// called. The engine's components need nothing for their own fields.
struct Look {
  std::string_view component, words, child;
  bool taps;  // calls the class's OnClick
};
constexpr std::string_view caption =
    "caption as=- anchor=0,1,1,1 pivot=0.5,1 size=0,28 Label fontSize=16 touchable=false text=\"{1}\"";
// lookOf() takes the first entry that the type is or derives from, so an entry for a derived class
// has to stand above that of its base.
constexpr Look looks[] = {
    {"InputField", "use=input {0}",                             "placeholder as=- fontSize=16 text=\"{1}\"", false},
    {"ScrollView", "use=scroll {0}",                            caption,                                     false},
    {"Slider",     "use=slider {0}",                            caption,                                     false},
    {"Toggle",     "use=toggle {0}",                            "Text as=- fontSize=16 text=\"{1}\"",        true },
    {"Button",     "use=button {0}",                            "Text as=- fontSize=16 text=\"{1}\"",        true },
    {"Label",      "{0} fontSize=16 text=\"{1}\"",              "",                                          false},
    {"Graphic",    "{0} color=44506A",                          caption,                                     false},
    {"Canvas",     "{0}",                                       "",                                          false},
    {"Camera",     "{0} cullingMask=0 clears=false depth=-100", "",                                          false},
};
constexpr Look otherLook{"", "{0}", caption, false};
constexpr Look objectLook{"", "Label fontSize=16 text=\"{1}\"", "", false};

const Look* lookOf(const Type& type) {
  for (auto& look : looks)
    if (type.isA(*Type::named(look.component))) return &look;
  return nullptr;
}

// A piece of the grid.
struct Box {
  std::string name, words, child;
  std::vector<Box> children{};
  Vec2 size = cell, at{};
};

Box boxWith(const Look& look, std::string_view component, std::string_view name) {
  auto written = [&](std::string_view text) { return fmt::format(fmt::runtime(text), component, name); };
  return {std::string(name), written(look.words), written(look.child)};
}

// Row after row, from the upper left.
void arrange(Box& box) {
  Vec2 used, next;
  double rowHeight = 0;
  for (auto& child : box.children) {
    // Six cells end at 5 * 182 + 174 = 1084; a seventh would end at 1266 and opens a new row. A
    // child wider than a row stays in the first column, as next.x is 0 there.
    if (next.x > 0 && next.x + child.size.x > widest) next = {0, next.y + rowHeight + gap}, rowHeight = 0;
    child.at = next;
    used = {std::max(used.x, next.x + child.size.x), std::max(used.y, next.y + child.size.y)};
    rowHeight = std::max(rowHeight, child.size.y);
    next.x += child.size.x + gap;
  }
  // One cell gives 190 by 92. Its middle then lies at 0,-14: places count upwards from the middle
  // of the box, and the heading takes room at the top alone.
  box.size = {used.x + 2 * gap, used.y + 2 * gap + heading};
  for (auto& child : box.children)  // from the middle, as places count
    child.at = {gap + child.at.x + child.size.x / 2 - box.size.x / 2,
                box.size.y / 2 - heading - gap - child.at.y - child.size.y / 2};
}

class Generator {
 public:
  Box boxOf(std::string_view name, const Type& type) {
    auto look = lookOf(type);
    auto box = boxWith(look ? *look : otherLook, type.name == "Graphic" ? "Image" : type.name, name);
    if (look && look->taps && clicks()) box.words += " click=OnClick(self)";
    // A type already open around this one, or derived from such a type, is shown without its
    // fields, so classes that ask for each other come to an end.
    bool within = std::any_of(open_.begin(), open_.end(), [&](auto above) { return type.isA(*above); });
    if (!within && open_.size() < deepest) fill(box, type);
    return box;
  }

 private:
  std::vector<const Type*> open_;  // the classes around

  bool clicks() const {  // one of them takes a click
    return std::any_of(open_.begin(), open_.end(), [](auto type) {
      auto handler = type->find("OnClick");
      return handler && handler->call;
    });
  }

  void fill(Box& box, const Type& type) {
    open_.push_back(&type);
    std::vector<const Type*> own;  // the base class first
    // Stops at the first class that has a look, whose fields are left out with those of its bases;
    // a type with a look itself gets no children here.
    for (auto part = &type; part && !lookOf(*part); part = part->base) own.insert(own.begin(), part);
    for (auto part : own)
      for (auto& field : part->fields) {
        if (field.kind) add(box, std::string(field.name), field.name, *field.kind);
        // A callable field becomes a button, unless this class or one around it has OnClick, which
        // the buttons then call.
        if (field.call && !clicks()) {
          box.children.push_back(boxOf(field.name, Button::type()));
          box.children.back().words += fmt::format(" as=- click={}", field.name);
        }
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
      // In a list of groups the entries get paths of their own, items.0, items.1 and so on; other
      // entries share the path of the list.
      for (size_t i = 0; i < (kind.length ? kind.length : entriesOfAList); ++i)
        add(to, kind.entry->group ? fmt::format("{}.{}", path, i) : path, name, *kind.entry);
    } else if (kind.bind) {
      auto type = kind.wants ? kind.wants() : nullptr;
      bool isInterface = !type && kind.set && kind.name != "Object";
      if (isInterface || (type && !type->make)) return;  // nobody knows which of its classes is meant
      to.children.push_back(type ? boxOf(name, *type) : boxWith(objectLook, "", name));
      if (path != name) to.children.back().words += " as=" + path;
    }
  }
};

void write(std::string& into, const Box& box, int depth) {
  std::string blanks(size_t(2 * depth), ' ');
  into += fmt::format("{}{}  size={},{} at={},{}  {}\n", blanks, box.name, box.size.x, box.size.y, box.at.x, box.at.y,
                      box.words);
  if (!box.child.empty()) into += fmt::format("{}  {}\n", blanks, box.child);
  for (auto& child : box.children) write(into, child, depth + 1);
}

}  // namespace

std::string generatedLayout(std::string_view rootName, const Type& type) {
  auto root = Generator().boxOf(rootName, type);
  std::string text = fmt::format("{}  stretch  {}\n", rootName, root.words);
  if (root.children.empty()) return text;
  root.name = "panel";
  // Shrinks a panel that is too large, and enlarges none: 1136 by 800 gives min(1, 1, 0.8) = 0.8.
  root.words =
      fmt::format("as=- scale={} Image color=1B2233F0", std::min({1.0, 1136 / root.size.x, 640 / root.size.y}));
  write(text, root, 1);
  return text;
}

}  // namespace engine
