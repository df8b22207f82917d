/*
 * Builds the keys by which titles are sorted. TitleKey goes through the title character by
 * character: it evens out width, strips accents, drops what is neither letter nor number, spells
 * out joined letters and puts the rank of the script in front. Each step relies on the one before.
 * Keys compare by these letters first and by the title itself on a tie.
 */
#include "app/texts/title_order.h"

#include <hb.h>

#include "engine/lines.h"

namespace {

// These values are the order of the scripts in a sorted list.
enum Script : char32_t { Digits = 1, Latin, Kana, Hangul, Others };

// The script sits above the 24 bits that hold the letter, so it decides first: '9' becomes
// 0x01000039 and 'a' 0x02000061.
constexpr char32_t In(Script script, char32_t letter) { return script << 24 | letter; }

// Half as wide as usual, from U+FF66 on.
constexpr std::u32string_view narrowKana =
    U"ヲァィゥェォャュョッーアイウエオカキクケコサシスセソタチツテトナニヌネノハヒフヘホマミムメモヤユヨラリルレロワン";

char32_t UsualWidth(char32_t letter) {
  // Full-width forms lie 0xFEE0 above ASCII: U+FF21 becomes 0x41, 'A'.
  if (letter >= 0xFF01 && letter <= 0xFF5E) return letter - 0xFEE0;
  if (letter >= 0xFF66 && letter < 0xFF66 + narrowKana.size()) return narrowKana[letter - 0xFF66];
  return letter;
}

bool IsHangul(char32_t letter) { return letter >= 0xAC00 && letter <= 0xD7A3; }

char32_t WithoutAccents(char32_t letter) {
  hb_codepoint_t base = 0, accent = 0;
  // Repeats because a letter may carry several accents: ấ gives â, then a. Hangul is kept out, as
  // a syllable would shrink to its first consonant.
  while (!IsHangul(letter) && hb_unicode_decompose(hb_unicode_funcs_get_default(), letter, &base, &accent))
    letter = base;
  return letter;
}

// Letters that are written as one, but read as others.
std::u32string_view Spelled(char32_t letter) {
  switch (letter) {
    case U'ß':
      return U"ss";
    case U'æ':
    case U'Æ':
      return U"ae";
    case U'œ':
    case U'Œ':
      return U"oe";
    case U'ø':
    case U'Ø':
      return U"o";
    case U'ł':
    case U'Ł':
      return U"l";
    case U'đ':
    case U'Đ':
      return U"d";
    default:
      return {};
  }
}

bool IsCounted(char32_t letter) {
  switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), letter)) {
    case HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER:
    case HB_UNICODE_GENERAL_CATEGORY_LETTER_NUMBER:
    case HB_UNICODE_GENERAL_CATEGORY_OTHER_NUMBER:
    case HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_TITLECASE_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_MODIFIER_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_OTHER_LETTER:
      return true;
    default:
      return false;
  }
}

char32_t KeyOf(char32_t letter) {
  if (letter >= U'0' && letter <= U'9') return In(Digits, letter);
  // Capitals get the key of their small letters, so case makes no difference: 'A' is 65 and 65 +
  // 32 is 'a'.
  if (letter >= U'A' && letter <= U'Z') return In(Latin, letter + 32);
  if (letter < 0x250) return In(Latin, letter);
  if (letter >= 0x3041 && letter <= 0x30FF) return In(Kana, letter);
  return In(IsHangul(letter) ? Hangul : Others, letter);
}

}  // namespace

TitleKey::TitleKey(std::string text) : title(std::move(text)) {
  for (std::string_view rest = title; !rest.empty();) {
    char32_t letter = WithoutAccents(UsualWidth(engine::takeCharacter(rest)));
    if (!IsCounted(letter)) continue;
    auto spelled = Spelled(letter);
    // A letter without a special spelling is viewed as a text of length one, so both cases share
    // this loop.
    for (char32_t each : spelled.empty() ? std::u32string_view(&letter, 1) : spelled) letters += KeyOf(each);
  }
}
