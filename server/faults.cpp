/*
 * Keeps the faults that were ordered by hand and applies them to replies. Faults::add splits and
 * checks the text, so the list holds known kinds with their numbers already read; Faults::next
 * hands out the first one that fits a request and counts its uses; Fault::spoil then changes the
 * reply. Kinds that spoil doesn't name leave the reply as it is.
 */
#include "server/faults.h"

#include <charconv>

#include "engine/app.h"

namespace standin {

namespace {

enum class Detail { None, Number, MaybeNumber, Word };

// What has to follow each kind; isKnown turns away an order that doesn't keep to it.
const std::map<std::string_view, Detail> kinds = {
    {"lost",    Detail::None       },
    {"refused", Detail::None       },
    {"hang",    Detail::None       },
    {"delay",   Detail::Number     },
    {"code",    Detail::Number     },
    {"http",    Detail::Number     },
    {"garble",  Detail::Word       },
    {"cut",     Detail::Number     },
    {"norange", Detail::None       },
    {"slow",    Detail::Number     },
    {"wrong",   Detail::None       },
    {"expire",  Detail::MaybeNumber},
};
const std::set<std::string_view> garbles = {"base64", "key", "json", "null", "empty"};

std::pair<std::string_view, std::string_view> firstWord(std::string_view text) {
  // Without a blank the whole text is the word and the rest is empty; the second min keeps substr
  // inside the text.
  auto end = std::min(text.find(' '), text.size());
  return {text.substr(0, end), text.substr(std::min(end + 1, text.size()))};
}

// From the beginning of the detail; the rest stays.
bool takeNumber(Fault& fault) {
  auto [digits, rest] = firstWord(fault.detail);
  auto end = digits.data() + digits.size();
  // The number must fill the whole word, so "5x" is refused. Of "503 busy" the number is 503, and
  // "busy" stays as the detail.
  bool isNumber = !digits.empty() && std::from_chars(digits.data(), end, fault.number).ptr == end;
  // Both words are views into the detail, so it may be replaced only now that the digits have been
  // read.
  fault.detail = std::string(rest);
  return isNumber;
}

bool isKnown(Fault& fault) {
  auto kind = kinds.find(fault.kind);
  if (kind == kinds.end()) return false;
  switch (kind->second) {
    case Detail::None:
      return fault.detail.empty();
    case Detail::Number:
      return takeNumber(fault);
    case Detail::MaybeNumber:
      return fault.detail.empty() || takeNumber(fault);
    case Detail::Word:
      return garbles.contains(fault.detail);
  }
  return false;
}

}  // namespace

void Faults::add(std::string match, std::string_view text, int times) {
  auto [kind, detail] = firstWord(text);
  Fault fault{.match = std::move(match), .kind = std::string(kind), .detail = std::string(detail), .times = times};
  if (!isKnown(fault)) throw std::invalid_argument(fmt::format("no fault: \"{}\"", text));
  all_.push_back(std::move(fault));
}

std::optional<Fault> Faults::next(std::string_view path, std::string_view command) {
  auto fits = [&](const Fault& fault) {
    // A match that starts with '/' fits every path that begins with it; any other must be the
    // exact command. Among several that fit, the one added first wins.
    return fault.match.starts_with('/') ? path.starts_with(fault.match) : fault.match == command;
  };
  auto found = std::find_if(all_.begin(), all_.end(), fits);
  if (found == all_.end()) return {};
  // A copy, because the entry may be erased on the next line.
  auto fault = *found;
  // A fault with times 2 strikes twice and is then gone; with 0 it is never counted down and stays
  // until the list is cleared.
  if (found->times && !--found->times) all_.erase(found);
  return fault;
}

void Fault::spoil(HttpReply& reply) const {
  if (kind == "lost" || kind == "refused") reply.lost = true;
  if (kind == "hang") reply.keptUntil = forEver;
  // The number is in milliseconds, the clock in microseconds.
  if (kind == "delay") reply.keptUntil = engine::Time::microseconds() + number * 1000;
  // Replaces the whole reply, so headers and file go too; the other kinds set a single field and
  // keep the rest.
  if (kind == "http") reply = {.status = int(number), .body = detail};
  if (kind == "cut") reply.cutAfter = number;
  if (kind == "slow") reply.bytesPerSecond = number;
  if (kind == "wrong") reply.wrong = true;
}

}  // namespace standin
