/*
 * Exercises BroadcastTunnel, which calls the receivers of a key in the order they were added, and
 * EventTunnel, which allows one receiver a key. Each combination of key and argument types is a
 * bus of its own, reached through static calls, so what one test adds is still there for the next;
 * several tests therefore clear the bus first. Receivers write to one shared text, and Heard
 * empties it, sends the notifications and returns what was written.
 */
#include "foundation/event_bus.h"

#include "tests/foundation/error_of.h"
#include "tests/support/allocations.h"
#include "tests/support/test.h"

namespace {

using Bus = BroadcastTunnel<std::string, NoArgs>;
using Flags = BroadcastTunnel<std::string, bool>;
using Locks = BroadcastTunnel<int, bool>;

std::string heard;
Action Says(std::string text) {
  return [text] { heard += text; };
}

struct Listener {
  std::string name;
  void On() { heard += name; }
  void OnFlag(bool flag) { heard += name + (flag ? "+" : "-"); }
  void OnText(const std::string& text) { heard += name + text; }
};

template <class... Args>
std::string Heard(const Args&... notify) {
  // Emptied first, then the notifications run from left to right, so the text shows their order as
  // well.
  heard.clear();
  (notify(), ...);
  return heard;
}

TEST(EventBus, addRemoveNotify) {
  Listener a{"a"}, b{"b"};
  Bus::Add("k", {&a, &Listener::On});
  Bus::Add("k", {&b, &Listener::On});
  Bus::Add("k", {&a, &Listener::On});
  Bus::Add("K", Says("K"));
  Flags::Add("k", {&a, &Listener::OnFlag});
  auto notify = [] { Bus::Notify("k"); };
  EXPECT_EQ(Heard(notify), "aba");
  EXPECT_EQ(Heard([] { Flags::Notify("k", true); }), "a+");

  // Object and method decide equality. Of the two equal entries the first one goes, which turns
  // "aba" into "ba".
  EXPECT_TRUE(Bus::Remove("k", {&a, &Listener::On}));  // an equal one, made afresh
  EXPECT_EQ(Heard(notify), "ba");
  EXPECT_FALSE(Bus::Remove("k", Says("")));
  EXPECT_FALSE(Bus::Remove("absent", {&a, &Listener::On}));
  EXPECT_TRUE(Bus::RemoveAllByKey("k"));
  EXPECT_FALSE(Bus::RemoveAllByKey("k"));
  EXPECT_EQ(Heard(notify), "");
  Bus::Adds("k", std::vector<Action>{Says("1"), Says("2")});
  EXPECT_EQ(Heard(notify), "12");
  Bus::RemoveAll();
  EXPECT_EQ(Heard(notify, [] { Bus::Notify("K"); }), "");
  EXPECT_EQ(Heard([] { Flags::Notify("k", false); }), "a-");  // a bus of its own

  BroadcastTunnel<std::string, std::string>::Add(EventKeys::MatchServerMatched, {&b, &Listener::OnText});
  EXPECT_EQ(
      Heard([] { BroadcastTunnel<std::string, std::string>::Notify("com.quarvex.pvp.matchserver.matched", "!"); }),
      "b!");
  Locks::Add(ScreenLockKeys::Fade, {&a, &Listener::OnFlag});
  // The receiver sits under one of the two numbers, so the two calls are heard once.
  auto lock = [] { Locks::Notify(7772, true), Locks::Notify(7771, true); };
  EXPECT_EQ(Heard(lock), "a+");

  Bus::Add("k", Says("1"));
  TextKeyBuses::RemoveAll();
  EXPECT_EQ(Heard(notify, [] { Flags::Notify("k", true); }, lock), "a+");  // the lock alone is still heard
}

// Receiver 2 of 1, 2, 3 does something to the bus while it is notified, twice.
TEST(EventBus, changesFromInside) {
  static Action one, two, three;
  // The rules behind the expected texts: a receiver removed before its turn is skipped in the same
  // round, one added waits for the next round, and removing one that has already been called shows
  // from the next round on.
  struct Case {
    std::function<void()> change;
    std::string first, second;
  } cases[] = {
      {[] { Bus::Remove("k", two); },                      "123",   "13" },
      {[] { Bus::Remove("k", one); },                      "123",   "23" },
      {[] { Bus::Remove("k", three); },                    "12",    "12" },
      {[] { Bus::RemoveAllByKey("k"); },                   "12",    ""   },
      {[] { Bus::RemoveAll(); },                           "12",    ""   },
      {[] { Bus::RemoveAll(), Bus::Add("k", Says("4")); }, "12",    "4"  },
      {[] {
         for (int i = 0; i < 100; ++i) Bus::Add("k" + std::to_string(i), Says("x"));  // the map grows
         Bus::Add("k", Says("4"));
         Bus::Remove("k", two);
       },                                           "123",   "134"},
      {[] {
         // The inner round calls 1 and 3, then the outer one goes on with 3: "12", "13" and "3"
         // make "12133".
         Bus::Remove("k", two);
         Bus::Notify("k");  // one inside the other
       },                                           "12133", "13" },
  };
  for (auto& c : cases) {
    Bus::RemoveAll();
    one = Says("1"), three = Says("3");
    two = [change = c.change] { heard += "2", change(); };
    for (auto& receiver : {one, two, three}) Bus::Add("k", receiver);
    EXPECT_EQ(Heard([] { Bus::Notify("k"); }), c.first);
    EXPECT_EQ(Heard([] { Bus::Notify("k"); }), c.second);
  }
}

TEST(EventBus, errorsComeToTheSender) {
  Bus::RemoveAll();
  Action broken = [] { throw std::runtime_error("broken"); };
  for (auto& receiver : {Says("1"), broken, Says("2")}) Bus::Add("k", receiver);
  // The exception ends the round, so the receiver after the broken one hears nothing this time.
  EXPECT_EQ(Heard([] { EXPECT_EQ(ErrorOf([] { Bus::Notify("k"); }), "other: broken"); }), "1");
  EXPECT_TRUE(Bus::Remove("k", broken));  // the bus works on
  EXPECT_EQ(Heard([] { Bus::Notify("k"); }), "12");
}

class View : public Component {
 public:
  void OnEvent() { heard += object()->name; }
  FIELDS(View, Component)
};
COMPONENT(View)

TEST(EventBus, destroyedViewsHearNothing) {
  Bus::RemoveAll();
  Headless game;
  std::vector<Ref<View>> views;
  for (auto name : {"a", "b", "c"}) {
    views.push_back(Object::create(name)->add<View>());
    Bus::Add("k", {views.back().get(), &View::OnEvent});
  }
  // Nobody calls Remove for the view: the bus itself has to notice that the receiver is gone and
  // pass over it.
  views[1]->object()->destroyNow();
  game.step();
  EXPECT_EQ(Heard([] { Bus::Notify("k"); }), "ac");
  views[0]->object()->destroyNow();
  views[2]->object()->destroyNow();
  EXPECT_EQ(Heard([] { Bus::Notify("k"); }), "");
  EXPECT_FALSE(Bus::RemoveAllByKey("k"));  // and are forgotten
}

TEST(EventBus, notifyingAllocatesNothing) {
  Listener listener{""};
  for (int i = 0; i < 16; ++i) Bus::Add(EventKeys::Diamond, {&listener, &Listener::On});
  // Counted after the 16 receivers are in. Taking one out and adding it again stays within that
  // number, so the loop must get by with the room already there.
  auto before = allocations();
  for (int i = 0; i < 1000; ++i) {
    Bus::Notify(EventKeys::Diamond);
    Bus::Remove(EventKeys::Diamond, {&listener, &Listener::On});
    Bus::Add(EventKeys::Diamond, {&listener, &Listener::On});
  }
  EXPECT_EQ(allocations(), before);
}

TEST(EventBus, oneReceiverAKey) {
  using Tunnel = EventTunnel<int, int>;
  // Sending to a key without a receiver does nothing.
  Tunnel::Send(1, 2);
  // The receiver takes itself out while it is being called, so 7 is heard and 8 finds nobody.
  Tunnel::Regist(1, [](int value) { heard += std::to_string(value), Tunnel::Unregist(1); });
  EXPECT_EQ(ErrorOf([] { Tunnel::Regist(1, [](int) {}); }),
            "invalid argument: ERROR: EventTunnel.Regist() failed. the key has a receiver");
  EXPECT_EQ(Heard([] { Tunnel::Send(1, 7), Tunnel::Send(1, 8); }), "7");
  EXPECT_FALSE(Tunnel::Unregist(1));
}

}  // namespace
