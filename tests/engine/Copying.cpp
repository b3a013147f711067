/*
 * Copies a template object and checks what its component takes along: described fields, references
 * and wired events. References into the template must point at the matching parts of the copy,
 * while those to objects outside stay as they are. The same descriptions let operations be called
 * by name and fields be read from text and written back. The last test covers Value, which carries
 * the arguments of such calls.
 */
#include "Recorder.h"
#include "engine/base/Curve.h"

namespace {
struct Reward {
  int count = 0;
  Ref<Object> icon;
  std::vector<Ref<Component>> parts;
  // Left out of Describe, so a copy starts with 0 again.
  int runtime = 0;
  void Describe(Fields& f) { FIELDS(f, count, icon, parts); }
};
// The value 200 needs the unsigned byte, and 300 must be refused as text for it.
enum class Mood : std::uint8_t { Calm, Wild = 200 };

class Card : public Component {
 public:
  int number = 1;
  float share = 0;
  std::string title;
  Mood mood = Mood::Calm;
  Color color;
  Curve curve;
  Ref<Object> inner, outer;
  Ref<Card> self;
  std::vector<Ref<Object>> list;
  std::vector<int> numbers;
  Reward reward;
  std::vector<Reward> rewards;
  Event<> onClick;
  Event<int> onChange;

  int runtime = 0;
  // Counts OnFieldsSet, which has to run once for a copy, after its fields are filled.
  int fieldsSet = 0;
  std::string called;

  void OnFieldsSet() override { ++fieldsSet; }
  void Plain() { called += "plain "; }
  void Number(int n) { called += std::to_string(n) + " "; }
  void Text(const std::string& text) { called += text + " "; }
  void Thing(Object* o) { called += (o ? o->Path() : "none") + " "; }
  // The part before co_await runs within the call itself, the rest in a later step.
  Routine Later() {
    called += "first ";
    co_await NextFrame();
    called += "second ";
  }
  // FIELDS lists what is copied, CALLS what can be reached by name. A member missing here keeps
  // its default in a copy, and an operation missing here can't be wired or called by name.
  void Describe(Fields& f) override {
    FIELDS(f, number, share, title, mood, color, curve, inner, outer, self, list, numbers, reward, rewards, onClick,
           onChange);
    CALLS(f, Plain, Number, Text, Thing, Later);
  }
};
REGISTER_COMPONENT(Card);

// Adds a listener as a layout would, by the name of the operation. Without an argument the
// listener gets the event's own value; with one it gets that instead.
template <class T>
void Wire(T& event, Component* target, const char* operation, Value argument = {}) {
  FieldTypeOf<T>().wire(&event, target, operation, std::move(argument));
}

class Copying : public LifeTest {
 protected:
  Copying() : source(Object::CreateTemplate("Card")), card(source->Add<Card>()) {
    icon = Object::CreateTemplate("Icon");
    icon->SetParent(source);
    elsewhere = Object::Create("Elsewhere");
  }
  ~Copying() override { Object::DestroyNow(source); }
  // source must be declared before card, because the constructor makes card from it and members
  // are initialized in the order of declaration.
  Object *source, *icon, *elsewhere;
  Card* card;
};

TEST_F(Copying, TakesTheDescribedAndPointsInwards) {
  source->SetTag("tag");
  source->SetLayer(5, true);
  icon->SetActive(false);
  card->number = 7;
  card->title = "Title";
  card->mood = Mood::Wild;
  card->numbers = {1, 2, 3};
  card->inner = icon;
  card->outer = elsewhere;
  card->self = card;
  card->list = {icon, elsewhere, nullptr};
  // The last number of each Reward is its runtime, which must not reach the copy.
  card->reward = {3, icon, {card}, 4};
  card->rewards = {{1, icon, {}, 5}, {2, elsewhere, {card}, 6}};
  card->runtime = 9;
  card->onClick.Add(card, [] { FAIL() << "a run-time listener of the template"; });

  // "Elsewhere" is both the new parent and the target of outer, and as it isn't part of the
  // template the reference to it must not change.
  Object* copy = Object::Copy(source, elsewhere);
  const Card& c = *copy->Get<Card>();
  Object* own = copy->Child(0);
  EXPECT_EQ(copy->Name(), "Card");
  EXPECT_EQ(copy->Tag(), "tag");
  EXPECT_EQ(own->Layer(), 5);
  EXPECT_FALSE(own->Active());
  EXPECT_NE(own, icon);
  EXPECT_EQ(c.number, 7);
  EXPECT_EQ(c.title, "Title");
  EXPECT_EQ(c.mood, Mood::Wild);
  EXPECT_EQ(c.numbers, card->numbers);
  EXPECT_EQ(c.inner, own);
  EXPECT_EQ(c.outer, elsewhere);
  EXPECT_EQ(c.self, &c);
  EXPECT_TRUE(c.list[0] == own && c.list[1] == elsewhere && c.list[2] == nullptr);
  EXPECT_TRUE(c.reward.count == 3 && c.reward.icon == own && c.reward.parts[0] == &c);
  EXPECT_TRUE(c.rewards[0].icon == own && c.rewards[1].icon == elsewhere && c.rewards[1].parts[0] == &c);
  EXPECT_EQ(c.runtime + c.reward.runtime + c.rewards[0].runtime, 0);
  EXPECT_EQ(c.fieldsSet, 1);
  // Would fail if the template's run-time listener had come along.
  copy->Get<Card>()->onClick();
}

TEST_F(Copying, KeepsTheWiringOfTheLayoutForTheOwnParts) {
  Wire(card->onClick, card, "Plain");
  // The argument is a part of the template, so it must be redirected to the copy's icon just as a
  // field is.
  Wire(card->onClick, card, "Thing", icon);
  Wire(card->onChange, card, "Number");
  Wire(card->onChange, card, "Text", "fixed");
  Card* copy = Object::Copy(source)->Get<Card>();
  Card* second = Object::Copy(copy->object)->Get<Card>();  // a copy of a copy
  for (Card* c : {copy, second}) {
    // The new name shows up in the path that Thing notes, which proves whose icon was passed.
    c->object->SetName("Copy");
    EXPECT_EQ(c->onClick.LayoutCount(), 2);
    // Takes away run-time listeners only; the two wired ones still answer the click below.
    c->onClick.RemoveAll();
    c->onClick();
    // Number has no fixed argument and gets 5, while Text gets "fixed".
    c->onChange(5);
    EXPECT_EQ(c->called, "plain Copy/Icon 5 fixed ");
  }
  EXPECT_EQ(card->called, "");
  // An unknown operation costs one line in the log and nothing else.
  Wire(copy->onClick, copy, "Missing");
  copy->onClick();
  EXPECT_EQ(log.size(), 1u);
}

TEST_F(Copying, CallsByName) {
  Card* c = Object::Copy(source)->Get<Card>();
  EXPECT_TRUE(c->Call("Number", 3));
  EXPECT_TRUE(c->Call("Later"));
  // Names are compared with their case.
  EXPECT_FALSE(c->Call("later"));
  c->object->Send("Text", "sent");
  c->object->Send("Missing");
  Step();
  EXPECT_EQ(c->called, "3 first sent second ");
  EXPECT_TRUE(log.empty());
}

// The first walk gives "abc": b removes a, adds d and throws, yet c still runs, and d has to wait
// for the next walk. The second gives "bcd", and the further d that b adds then waits in its turn.
TEST_F(Copying, ListenersMayChangeTheListWhileItIsWalked) {
  Card* c = Object::Copy(source)->Get<Card>();
  std::string order;
  const auto first = c->onClick.Add(c, [&] { order += "a"; });
  c->onClick.Add(c, [&] {
    order += "b";
    c->onClick.Remove(first);
    c->onClick.Add(c, [&] { order += "d"; });
    throw std::runtime_error("a listener's fault");
  });
  const Ref<Object> owner = Object::Create("Owner");
  // Tied to its owner, this listener falls silent once the owner is destroyed.
  c->onClick.Add(owner.Get(), [&] { order += "gone"; });
  c->onClick.Add([&] { order += "c"; });
  Object::DestroyNow(owner);
  Wire(c->onClick, c, "Plain");
  c->onClick();
  EXPECT_EQ(order, "abc");
  EXPECT_EQ(c->called, "plain ");
  c->onClick();
  EXPECT_EQ(order, "abcbcd");
  // Destroys the component that holds the event in mid-walk; the listener after it must still be
  // called.
  c->onClick.Add([&] { Object::DestroyNow(c->object); });
  c->onClick.Add([&] { order += "!"; });
  c->onClick();
  EXPECT_EQ(order.back(), '!') << "the widget itself may go";
}

TEST(FieldText, IsReadAndWritten) {
  struct Case {
    const FieldType& type;
    const char* text;
    const char* back;  // null: does not fit
  };
  // Numbers may have blanks around them, but text keeps its own. A float is written with nine
  // digits so that it reads back the same. A list of numbers accepts commas yet is written with
  // semicolons, which lists of vectors need because commas part their coordinates. An empty text
  // is an empty list, but no number.
  const Case cases[] = {
      {FieldTypeOf<int>(), " -5 ", "-5"},
      {FieldTypeOf<int>(), "0x10", "16"},
      {FieldTypeOf<int>(), "3000000000", nullptr},
      {FieldTypeOf<int>(), "5x", nullptr},
      {FieldTypeOf<int>(), "", nullptr},
      {FieldTypeOf<std::uint32_t>(), "3000000000", "3000000000"},
      {FieldTypeOf<std::uint32_t>(), "-1", nullptr},
      {FieldTypeOf<std::int64_t>(), "-9223372036854775808", "-9223372036854775808"},
      {FieldTypeOf<std::uint64_t>(), "18446744073709551615", "18446744073709551615"},
      {FieldTypeOf<std::uint64_t>(), "-1", nullptr},
      {FieldTypeOf<Mood>(), "200", "200"},
      {FieldTypeOf<Mood>(), "300", nullptr},
      {FieldTypeOf<float>(), "0.1", "0.100000001"},
      {FieldTypeOf<bool>(), "true", "true"},
      {FieldTypeOf<bool>(), "yes", nullptr},
      {FieldTypeOf<std::string>(), " as it is ", " as it is "},
      {FieldTypeOf<Vec2>(), "1, 2.5", "1,2.5"},
      {FieldTypeOf<Vec2>(), "1", nullptr},
      {FieldTypeOf<Vec3>(), "1,2", "1,2,0"},
      {FieldTypeOf<Color>(), "#ff0000", "1,0,0,1"},
      {FieldTypeOf<Color>(), "#ff000000", "1,0,0,0"},
      {FieldTypeOf<Color>(), "#ff00", nullptr},
      {FieldTypeOf<Color>(), "clear", "0,0,0,0"},
      {FieldTypeOf<std::vector<int>>(), "1,2,3", "1;2;3"},
      {FieldTypeOf<std::vector<int>>(), "", ""},
      {FieldTypeOf<std::vector<int>>(), "1,,3", nullptr},
      {FieldTypeOf<std::vector<Vec2>>(), "1,2;3,4", "1,2;3,4"},
      {FieldTypeOf<Ref<Card>>(), "Card", nullptr},
  };
  for (const Case& c : cases) {
    alignas(16) unsigned char room[64] = {};
    std::string text;
    std::vector<int> numbers;
    std::vector<Vec2> points;
    // A string or vector has to be a living object before it is set, while the other types make do
    // with zeroed bytes. Types are told apart by address, as FieldTypeOf gives the same object
    // each time.
    void* member = &c.type == &FieldTypeOf<std::string>()         ? static_cast<void*>(&text)
                   : &c.type == &FieldTypeOf<std::vector<int>>()  ? &numbers
                   : &c.type == &FieldTypeOf<std::vector<Vec2>>() ? static_cast<void*>(&points)
                                                                  : room;
    const bool fits = SetFieldFromText(c.type, member, c.text);
    EXPECT_EQ(fits, c.back != nullptr) << c.text;
    if (fits && c.back) EXPECT_EQ(FieldToText(c.type, member), c.back);
  }
}

TEST_F(LifeTest, ValuesOfAWrongKindGiveTheDefaultAndALine) {
  struct Record {
    int n = 5;
  };
  struct Other {};
  const Ref<Object> object = Object::Create("O");
  const Value none, flag = true, whole = 7, part = 2.9, text = "t", record = ::Make<Record>(), thing = object,
                    list = Value::List{1, "a"}, empty = Ptr<Record>();
  EXPECT_TRUE(flag.Flag());
  // The fraction is cut off, not rounded: 7 + 2 = 9.
  EXPECT_EQ(whole.Int() + part.Int(), 9);
  EXPECT_EQ(text.Text(), "t");
  EXPECT_EQ(record.As<Record>()->n, 5);
  EXPECT_EQ(thing.To<Object>(), object.Get());
  EXPECT_EQ(list.Print(), "[1, \"a\"]");
  // An empty pointer counts as none, and asking or calling none writes nothing to the log.
  EXPECT_TRUE(none.IsNone() && empty.IsNone() && !empty.As<Record>() && none.Text().empty() && none.Int(3) == 3);
  none();
  EXPECT_TRUE(log.empty());
  EXPECT_EQ(text.Int(4), 4);
  EXPECT_FALSE(record.As<Other>());
  EXPECT_EQ(thing.To<Component>(), nullptr);
  EXPECT_TRUE(whole.Items().empty());
  text();
  // One line for each of the five wrong uses since the log was last checked.
  EXPECT_EQ(log.size(), 5u);
  Object::DestroyNow(object);
  // A Value doesn't keep its object alive; it turns into none with it.
  EXPECT_TRUE(thing.IsNone());
  EXPECT_THROW(static_cast<void>(empty.As<Record>()->n), EmptyRef);
}
}  // namespace
