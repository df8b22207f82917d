#include "cards/rules/card_order.h"

namespace {

template <class T>
int32_t Smaller(const T& l, const T& r) {
  return l < r ? -1 : l > r ? 1 : 0;
}

// 0: neither is the leader, or both are: a sort compares a card with itself, too.
int32_t LeaderFirst(const CardItem& l, const CardItem& r, int64_t leaderCard) {
  return int32_t(r.ObjectID() == leaderCard) - int32_t(l.ObjectID() == leaderCard);
}

}  // namespace

int32_t CompareBest(const CardItem& l, const CardItem& r) {
  for (int32_t order : {Smaller(r.Grade(), l.Grade()), Smaller(r.Level(), l.Level()), Smaller(r.Score(), l.Score()),
                        Smaller(r.IsPrism(), l.IsPrism()), Smaller(r.Energy(), l.Energy())})
    if (order) return order;
  return Smaller(l.ObjectID(), r.ObjectID());
}

int32_t CompareWithNewest(const CardItem& l, const CardItem& r) {
  if (int32_t order = Smaller(r.ObjectID(), l.ObjectID())) return order;
  if (!l.IsMaterialCard() && !r.IsMaterialCard()) return l.SortCardIndex - r.SortCardIndex;
  return Smaller(l.CardID(), r.CardID());
}

int32_t CompareWithHighGrade(const CardItem& l, const CardItem& r, int64_t leaderCard) {
  if (int32_t order = LeaderFirst(l, r, leaderCard)) return order;
  if (l.IsMaterialCard() || r.IsMaterialCard()) {
    int32_t order = Smaller(l.CardID(), r.CardID());
    return order ? order : Smaller(l.ObjectID(), r.ObjectID());
  }
  int32_t order = (int32_t(r.Grade()) - int32_t(l.Grade())) * 100 + (r.Level() - l.Level());
  return order ? order : l.SortCardIndex - r.SortCardIndex;
}

int32_t CompareWithLowGrade(const CardItem& l, const CardItem& r, int64_t leaderCard) {
  if (int32_t order = LeaderFirst(l, r, leaderCard)) return order;
  if (l.IsMaterialCard() || r.IsMaterialCard()) {
    int32_t order = Smaller(r.CardID(), l.CardID());
    return order ? order : Smaller(l.ObjectID(), r.ObjectID());
  }
  int32_t order = (int32_t(l.Grade()) - int32_t(r.Grade())) * 100 + (l.Level() - r.Level());
  return order ? order : l.SortCardIndex - r.SortCardIndex;
}
