/*
 * Lets a player edit the text of a label and keeps to what the field takes. Being selected calls
 * begin, being deselected calls end; in between eachFrame calls read, which applies the letters
 * and keys of the frame. New text, typed or set, goes through insert, which asks allowed about
 * each character. text_ holds UTF-8 while place_ and first_ count characters, so byteOf translates
 * before a string is cut. After a change to the text, the caret or the composition, showText has
 * to run to refresh the label.
 */
#include "engine/app.h"
#include "engine/canvas.h"
#include "engine/core.h"
#include "engine/lines.h"
#include "engine/visible.h"

namespace engine {

namespace {

// --- Places in a text are counted in characters.

bool begins(char byte) { return (byte & 0xC0) != 0x80; }

int lengthOf(std::string_view text) { return int(std::ranges::count_if(text, begins)); }

// As the game's server counts: characters outside of the first plane are two.
int unitsOf(std::string_view text) {
  return lengthOf(text) + int(std::ranges::count_if(text, [](char byte) { return uint8_t(byte) >= 0xF0; }));
}

// A place at or behind the end gives the size of the text, and so does a negative one, since the
// countdown never meets 0. fitsEmail leans on this: at place 0 the part before it comes out empty.
size_t byteOf(std::string_view text, int place) {
  size_t at = 0;
  for (; at < text.size(); ++at)
    if (begins(text[at]) && place-- == 0) break;
  return at;
}

std::string_view part(std::string_view text, int from, int to) {
  size_t begin = byteOf(text, from);
  return text.substr(begin, byteOf(text, to) - begin);
}

std::string encode(char32_t c) {
  if (c < 0x80) return {char(c)};
  if (c < 0x800) return {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
  if (c < 0x10000) return {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
  return {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
}

// --- What a kind of content takes.

bool isDigit(char32_t c) { return c >= '0' && c <= '9'; }

// Nothing may go in front of a minus: in "-5" a digit is refused at place 0 and taken from place 1
// on.
bool fitsNumber(std::string_view text, int place, char32_t c) {
  bool signedAlready = text.starts_with('-');
  return c == '-' ? place == 0 && !signedAlready : isDigit(c) && (place > 0 || !signedAlready);
}

bool fitsEmail(std::string_view text, int place, char32_t c) {
  constexpr std::string_view marks = "!#$%&'*+-/=?^_`{|}~";
  if (c >= 0x80) return false;
  if (c == '@') return text.find('@') == text.npos;
  if (c == '.') return part(text, place - 1, place) != "." && part(text, place, place + 1) != ".";
  return std::isalnum(int(c)) || marks.find(char(c)) != marks.npos;
}

// --- Where the Tab key leads: of the nearest fields around this one, to the next that a finger reaches.

bool isReached(InputField& field) {
  auto place = pixelsOf(*field.object());
  auto touched = place ? Pointers::under(place->center()) : nullptr;
  return field.interactable() && touched && touched->getInParents<InputField>() == &field;
}

Ref<InputField> fieldAfter(const InputField& field) {
  for (auto around = field.object()->parent(); around; around = around->parent()) {
    auto all = around->allInChildren<InputField>();
    // Turned so that this field stands first, the list is tried from the one after it and round to
    // those before: for B in A, B, C that means C, then A.
    std::ranges::rotate(all, std::ranges::find(all, &field, [](auto& each) { return each.get(); }));
    for (size_t i = 1; i < all.size(); ++i)
      if (isReached(*all[i])) return all[i];
  }
  return {};
}

}  // namespace

char32_t InputField::allowed(std::string_view text, int place, char32_t c) const {
  // A typed tab is refused here too, which is what becomes of it when read finds no next field.
  if (c == '\n' ? !multiLine : c < 0x20 || c == 0x7F) return 0;
  if (content == Integer && !fitsNumber(text, place, c)) return 0;
  if (content == Email && !fitsEmail(text, place, c)) return 0;
  return check ? check(text, place, c) : c;
}

void InputField::insert(std::string& text, int& place, std::string_view more) const {
  while (!more.empty()) {
    char32_t c = allowed(text, place, takeCharacter(more));
    if (!c) continue;
    auto character = encode(c);
    // The limit ends the whole insertion instead of skipping one character, so nothing smaller
    // behind it slips in. With limit 4 and "abc" in place, a four-byte character counts 2 and is
    // turned away.
    if (limit > 0 && unitsOf(text) + unitsOf(character) > limit) return;
    text.insert(byteOf(text, place++), character);
  }
}

// --- The text

const std::string& InputField::text() const { return text_; }

void InputField::set(std::string text, bool tell) {
  std::string taken;
  int end = 0;
  insert(taken, end, text);
  if (taken == text_) return;
  // A caret at the end stays at the end, another keeps its place as far as the new text reaches.
  // This needs the old text_, so it comes before the move.
  place_ = place_ == lengthOf(text_) ? end : std::min(place_, end);
  text_ = std::move(taken);
  showText();
  if (tell) changed(text_);
}

void InputField::showText() {
  if (placeholder) placeholder->setEnabled(text_.empty());
  if (!label) return;
  label->richText = false;  // a player's "<b>" is text
  label->wrap = multiLine;
  std::string shown = text_;
  shown.insert(byteOf(shown, place_), composed_);
  int length = lengthOf(shown), caret = place_ + lengthOf(composed_);
  if (content == Password) shown.assign(size_t(length), '*');
  room_ = label->object()->rect().width;
  first_ = editing_ ? std::min(first_, caret) : 0;
  // With letters 10 wide, room for 50 and the caret at the end of 8, first_ goes up to 3 and
  // letters 3 to 7 show. The second loop brings first_ back when erasing leaves room, and the last
  // one cuts off what sticks out at the right.
  if (!multiLine && room_ > 0) {  // a line that is too long shows the part around the caret
    static std::vector<Letter> letters;
    readLetters(shown, *label, label->fontSize, letters);
    auto width = [&](int from, int to) {
      double sum = 0;
      for (int i = from; i < to && i < int(letters.size()); ++i) sum += letters[size_t(i)].advance;
      return sum;
    };
    while (editing_ && width(first_, caret) > room_) ++first_;
    while (first_ > 0 && width(first_ - 1, length) <= room_) --first_;
    int last = length;
    while (last > first_ && width(first_, last) > room_) --last;
    shown = part(shown, first_, last);
  }
  label->text = std::move(shown);
}

// --- Editing

bool InputField::editing() const { return editing_; }

void InputField::edit() {
  if (!interactable() || !active()) return;
  Pointers::select(object());
  begin();
}

void InputField::begin() {
  if (editing_ || !interactable()) return;
  editing_ = true;
  makeCaret();
  place_ = lengthOf(text_);
  readIn_ = Time::frame();  // the keys of this frame were meant for somebody else
  blinksSince_ = Time::unscaledNow();
  Core::openKeyboard(pixelsOf(*object()).value_or(Rect()));
  showText();
  if (caret_) caret_->setActive(true);
}

void InputField::end() {
  if (!editing_) return;
  // Done before editing_ falls, so that letters typed in the very frame of the deselection still
  // count.
  read();
  if (!composed_.empty()) {  // a letter that was never finished is meant all the same
    insert(text_, place_, std::exchange(composed_, {}));
    changed(text_);
  }
  editing_ = false;
  Core::closeKeyboard();
  // The composition stays in the input state until it is replaced, and the next field would show
  // it as its own.
  Core::feedComposition({});
  showText();
  if (caret_) caret_->setActive(false);
  ended(text_);
}

// Takes in what was typed in this frame. False when it says that the text is done.
bool InputField::read() {
  // eachFrame and end may both come here in one frame; the first takes the input, or letters would
  // go in twice.
  if (std::exchange(readIn_, Time::frame()) == Time::frame()) return true;
  if (Input::typed().empty() && Input::keys().empty()) return true;
  std::string text = text_;
  int place = place_;
  bool isDone = false;
  std::string_view typed = Input::typed();
  size_t tab = typed.find('\t');
  auto next = tab == typed.npos ? nullptr : fieldAfter(*this);
  // For "a\tb\tc" this field takes "a". The next one gets "b\tc" through set, where the second tab
  // is refused and "bc" is added.
  insert(text, place, next ? typed.substr(0, tab) : typed);
  for (auto& press : Input::keys()) {
    if (!press.down) continue;
    int length = lengthOf(text);
    auto erase = [&](int at) { text.erase(byteOf(text, at), part(text, at, at + 1).size()); };
    if (press.key == Key::Backspace && place > 0) erase(--place);
    if (press.key == Key::Delete && place < length) erase(place);
    if (press.key == Key::Left) place = std::max(place - 1, 0);
    if (press.key == Key::Right) place = std::min(place + 1, length);
    if (press.key == Key::Return && multiLine) insert(text, place, "\n");
    if (press.key == Key::Return && !multiLine) isDone = true;
  }
  if (place != place_ || text != text_) {
    blinksSince_ = Time::unscaledNow();
    place_ = place;
    bool isNew = text != text_;
    text_ = std::move(text);
    showText();
    if (isNew) changed(text_);
  }
  // A handler of changed may have moved the selection elsewhere, which then stands.
  if (next && Pointers::selected() == object()) {
    Pointers::select(next->object());
    next->set(next->text() + std::string(typed.substr(tab + 1)));
  }
  return !isDone;
}

bool InputField::pointer(const PointerEvent& event) {
  int touched = -1;
  // Worked out before Super::pointer, since a selection calls begin, which sets the caret to the
  // end and can shift first_. The place found here is put in afterwards.
  if (event.kind == PointerEvent::Down && label)
    touched = first_ + letterAt(*label, placeIn(*label->object(), event.position));
  bool taken = Super::pointer(event);
  if (event.kind == PointerEvent::Select) begin();
  if (event.kind == PointerEvent::Deselect) end();
  if (touched >= 0 && editing_) {
    place_ = touched;
    blinksSince_ = Time::unscaledNow();
    showText();
  }
  return taken;
}

void InputField::whenEnabled() {
  Super::whenEnabled();
  makeCaret();
  showText();
}

void InputField::eachFrame() {
  Super::eachFrame();
  if (editing_ && !read()) Pointers::select({});
  if (editing_ && composed_ != Core::composition()) {
    composed_ = Core::composition();
    showText();
  }
  if (label && label->object()->rect().width != room_) showText();
  if (editing_ && bar_) showCaret();
}

// --- The caret: a bar inside an area that lies over the field, so that a screen can move the area for good.

Ref<Object> InputField::caret() const { return caret_; }

void InputField::makeCaret() {
  if (!label) return;
  constexpr std::string_view ending = " Input Caret";
  for (auto& child : object()->children())  // a clone has one already
    if (child->name.ends_with(ending)) caret_ = child;
  if (!caret_) {
    caret_ = Object::create("", object(), true);
    caret_->setAnchorMin({0, 0});
    caret_->setAnchorMax({1, 1});
    caret_->setSizeDelta({});
    caret_->setPivot(object()->pivot());  // places in the one are places in the other
    auto bar = Object::create("Bar", caret_, true);
    bar->add<Image>()->touchable = false;
  }
  caret_->name = object()->name + std::string(ending);
  caret_->setActive(editing_);
  // The area was just switched off unless the field is being edited, so the search has to include
  // inactive objects.
  bar_ = caret_->getInChildren<Image>(true);
}

void InputField::showCaret() {
  // Counted in the letters that show: with place_ 8 and first_ 3 the caret stands at place 5 of
  // the label.
  Rect place = caretPlace(*label, place_ + lengthOf(composed_) - first_);
  Vec3 foot = object()->toLocal().point(label->object()->toWorld().point({place.x, place.y + place.height / 2}));
  bar_->object()->setLocalPosition(foot);
  bar_->object()->setSizeDelta({2, place.height});
  bar_->color = label->color;
  // Lit for the first half of each second since the last change, so the caret shows while somebody
  // types.
  bool isLit = std::fmod(Time::unscaledNow() - blinksSince_, 1) < 0.5;
  if (!isLit) bar_->color.a = 0;
}

COMPONENT(InputField)

}  // namespace engine
