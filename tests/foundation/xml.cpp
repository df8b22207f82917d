/*
 * Checks XML lookup by local name and the arithmetic of the point types. Lookups ignore namespace
 * prefixes but not case, and give an empty result when nothing fits.
 */
#include "foundation/xml.h"

#include "foundation/point.h"
#include "tests/support/test.h"

TEST(Xml, localNames) {
  pugi::xml_document document;
  document.load_string(R"(<r a:x="1" x="2" X="3"><b/><n:b i="1"/>text<B/><c/></r>)");
  auto root = document.child("r");
  EXPECT_EQ(XmlUtils::GetNode(root.children(), "b"), root.first_child());
  // The second b is n:b; the capital B isn't counted.
  EXPECT_EQ(XmlUtils::GetNodes(root.children(), "b")->at(1).attribute("i").as_int(), 1);
  EXPECT_EQ(XmlUtils::GetNodes(root.children(), "b")->size(), 2u);
  EXPECT_FALSE(XmlUtils::GetNodes(root.children(), "d"));
  EXPECT_FALSE(XmlUtils::GetNodes(root.children(), ""));  // the text has an empty name
  EXPECT_FALSE(XmlUtils::GetNode(root.children(), ""));
  EXPECT_FALSE(XmlUtils::GetNode(document.child("none").children(), "b"));
  // a:x comes first in the document and wins over the plain x.
  EXPECT_STREQ(XmlUtils::GetAttribute(root.attributes(), "x").value(), "1");
  EXPECT_FALSE(XmlUtils::GetAttribute(root.attributes(), "y"));
}

TEST(Points, valuesAndTexts) {
  EXPECT_EQ(Point2(3, 4).ToString(), "{x:3, y:4}");
  EXPECT_EQ(Point2f(0.1f, -2).ToString(), "{x:0.1, y:-2}");
  // Integer points wrap around at the limits instead of overflowing.
  EXPECT_EQ(Point2(INT32_MAX, 1) + Point2::One, Point2(INT32_MIN, 2));
  EXPECT_EQ(Point2(INT32_MIN, 1) - Point2::One, Point2(INT32_MAX, 0));
  EXPECT_EQ(Point2f(Point2(1, 2)) + Point2f::One - Point2f::Zero, Point2f(2, 3));
  EXPECT_EQ(Point2f(1.9f, -1.9f).ToPoint2(), Point2(1, -1));
  // The conversion clamps what is too large and turns NaN into 0, since a bare cast would be
  // undefined for both.
  EXPECT_EQ(Point2f(1e10f, std::nanf("")).ToPoint2(), Point2(INT32_MAX, 0));
  EXPECT_NE(Point2f(std::nanf(""), 0), Point2f(std::nanf(""), 0));
  // 0 and -0 compare equal, so a hash map needs equal hashes for them.
  EXPECT_EQ(std::hash<Point2f>()({0.f, 1}), std::hash<Point2f>()({-0.f, 1}));
}
