/*
 * Feeds the engine scenes, templates and tables that are wrong in some way and compares the faults
 * it reports, mostly word for word. The tests go through Refused, which first plays a sound scene,
 * then asks for the broken one and checks that the sound one is still playing. What it returns is
 * the fixture's list of faults, one per line, so a case passes only if the expected faults come in
 * the expected order and no others with them. The later tests turn from wrong values to files cut
 * short, nested too deeply or building on each other too often.
 */
#include "tests/engine/resources/everything.h"
#include "tests/playground.h"

namespace {

class BrokenDataTest : public Playground {
 protected:
  // Asks for the scene while a sound one plays, and gives what was said about it.
  std::string Refused(const std::string& scene) {
    Give("scenes/sound.json", R"({"objects": [{"name": "one", "Everything": {}}]})");
    Give("scenes/broken.json", scene);
    EXPECT_TRUE(Open("sound"));
    // Opening the sound scene has already recorded "one made". Taking that away here leaves the
    // check below with nothing but what happens after the refusal.
    Take();
    faults.clear();
    EXPECT_FALSE(Open("broken"));
    // One frame must yield exactly one "one plays": the old object is still there, and nothing of
    // the broken scene was made beside it.
    Frames(1);
    EXPECT_EQ(Take(), "one plays\n");
    std::string all;
    for (const std::string& fault : faults) all += fault + "\n";
    return all;
  }
};

// What is wrong with one field of the object "one", and what the log says of it.
TEST_F(BrokenDataTest, FieldsSayWhatTheyExpected) {
  // On the left is the text that goes between the braces of Everything, on the right the fault
  // without its common beginning. The path in a fault grows with the depth of the mistake: a bad
  // second entry in the counts of the first wave is reported as waves: [0].counts[1].
  constexpr std::pair<const char*, const char*> kCases[] = {
      {R"("on": 1)", "on: expected true or false, found 1"},
      {R"("count": 1.5)", "count: expected a whole number, found 1.5"},
      {R"("count": 3000000000)", "count: expected a number from -20000 to 20000, found 3000000000"},
      {R"("speed": "fast")", "speed: expected a number, found \"fast\""},
      {R"("speed": 1e300)", "speed: expected a number from -20000 to 20000, found 1e+300"},
      {R"("word": ["a"])", "word: expected a text, found [\"a\"]"},
      {R"("size": [1, "b"])", "size: [1]: expected a number, found \"b\""},
      {R"("place": {"x": 1})", "place: expected [x, y] or [x, y, z], found {\"x\":1}"},
      {R"("color": "#12345g")",
       "color: expected [r, g, b], [r, g, b, a] or \"#rrggbb\", found \"#12345g\""},
      {R"("area": [1, 2, 3])", "area: expected [x, y, width, height], found [1,2,3]"},
      {R"("mood": "Angry")", "mood: expected one of Calm, Wild, found \"Angry\""},
      {R"("waves": {"height": 1})", "waves: expected a list, found {\"height\":1}"},
      {R"("waves": [{"height": 1}, {"hight": 1}])", "waves: [1].hight: no such field"},
      {R"("waves": [{"counts": [1, true]}])",
       "waves: [0].counts[1]: expected a whole number, found true"},
      {R"("pair": [1, 2, 3])", "pair: expected a shorter list, found [1,2,3]"},
      {R"("friend_there": "two")", "friend_there: there is no object \"two\""},
      {R"("friend_there": 2)", "friend_there: expected the name of an object, found 2"},
      {R"("light": "one")", "light: \"one\" has no Light"},
      {R"("text": "none")", "text: text/none is missing or broken"},
      {R"("text": "../project.json")", "text: text/../project.json is missing or broken"},
      {R"("text": "a\\..\\..\\project.json")",
       "text: text/a\\..\\..\\project.json is missing or broken"},
      {R"("text": "/etc/passwd")", "text: text//etc/passwd is missing or broken"},
      {R"("spot": [1])", "spot: expected [x, y] or [x, y, z], found [1]"},
      {R"("other": "none")", "other: templates/none is missing or broken"},
      {R"("other": {"colour": 1})", "other: colour: no such property of an object"},
      {R"("other": {"name": "two", "Everything": {"on": 1}})",
       "other: two: Everything.on: expected true or false, found 1"},
      {R"("call": {"target": "one", "method": "Jump"})",
       "call: nothing on \"one\" has a method Jump"},
      {R"("call": {"target": "one", "method": "Jump", "value": 3000000000})",
       "call: value: expected a number from -20000 to 20000, found 3000000000"},
  };
  // Two of the cases name project.json from within text/, so a file of that name is put there for
  // them to point at.
  Give("project.json", "{}");
  for (auto [field, fault] : kCases) {
    // For the first case this gives {"objects": [{"name": "one", "Everything": {"on": 1}}]}. The
    // field is the only thing that differs from the sound scene, so the fault can come from
    // nothing else.
    std::string scene = Log::Join(R"({"objects": [{"name": "one", "Everything": {)", field, "}}]}");
    EXPECT_EQ(Refused(scene), Log::Join("scenes/broken.json: one: Everything.", fault, "\n"));
  }
}

TEST_F(BrokenDataTest, ScenesAreRefusedAsAWhole) {
  // The first three templates form circles: self builds on itself directly, while a has a child
  // made from b, and b builds on a again.
  Give("templates/self.json", R"({"template": "self"})");
  Give("templates/a.json", R"({"children": [{"template": "b"}]})");
  Give("templates/b.json", R"({"template": "a"})");
  // This one can be parsed but holds a wrong value. The scenes below use it twice, or beside a
  // reference to an unknown name, and still expect just the one fault about it.
  Give("templates/broken.json", R"({"Everything": {"count": "x"}})");
  // Two components of one kind and a child without a name, so that a scene changing them shows how
  // faults count places: Everything[0] and children[0 ""] belong to the scene's own lists.
  Give("templates/list.json", R"({"name": "l", "Everything": [{}, {}], "children": [{}]})");
  // Row a has one value for two columns. Row b has enough, but its second column makes the name an
  // object, {"x":3}, where a text is needed.
  Give("templates/table.json",
       R"({"columns": ["Everything.count", "name.x"], "rows": {"a": [1], "b": [2, 3]}})");
  struct Case {
    const char* objects;
    // One fault per line, in the order in which they are reported.
    const char* faults;  // of scenes/broken.json, but for those that name another file
  };
  // The objects text is put in as it stands, so it need not be a list or even be there. Without it
  // the file reads {"objects": }, whose closing brace is the 13th character, as the first fault
  // says. Where a scene holds several mistakes they are expected together, so reading must go on
  // after the first one.
  const Case cases[] = {
      {"",
       "line 1, column 13: syntax error while parsing value - unexpected '}'; expected '[', "
       "'{', or a literal"},
      {"{\"a\": {}}", "objects: expected a list of objects, found {\"a\":{}}"},
      {"[1, {\"children\": {\"a\": 1}}]",
       "objects[0]: expected an object, found 1\n"
       "objects[1].children: expected a list of objects, found {\"a\":1}"},
      {R"([{"name": "a", "Misspelt": {}, "Transform": {}, "colour": 1}])",
       "objects[0 \"a\"].Misspelt: no such component\n"
       "objects[0 \"a\"].Transform: no such component\n"
       "objects[0 \"a\"].colour: no such property of an object"},
      {R"([{"Everything": [{}, {"spped": 1}]}, {"Everything": 1}])",
       "objects[0].Everything[1].spped: Everything has no such field\n"
       "objects[1].Everything: expected an object with fields, found 1"},
      {R"([{"name": "a", "Everything": {"pair": [1, 10]}}])",
       "objects[0 \"a\"].Everything.pair[1]: expected a number from 0 to 9, found 10"},
      {R"([{"name": 1, "layer": "none", "active": 1, "position": 1, "angle": "x"}])",
       "objects[0 \"\"].name: expected a text, found 1\n"
       "objects[0 \"\"].layer: expected a layer of the project, found \"none\"\n"
       "objects[0 \"\"].active: expected true or false, found 1\n"
       "objects[0 \"\"].position: expected [x, y] or [x, y, z], found 1\n"
       "objects[0 \"\"].angle: expected a number, found \"x\""},
      {R"([{"template": "../scenes/sound"}, {"template": 5}])",
       "objects[0].template: expected a template that can be read, found \"../scenes/sound\"\n"
       "objects[1].template: expected a template that can be read, found \"\""},
      {R"([{"template": "self"}])", "templates/self.json: builds on itself"},
      {R"([{"template": "a"}])", "templates/a.json: builds on itself, by way of b"},
      {R"([{"template": "broken"}, {"template": "broken"}])",
       "templates/broken.json: : Everything.count: expected a whole number, found \"x\""},
      {R"([{"template": "broken"}, {"Everything": {"friend_there": "from the broken one"}}])",
       "templates/broken.json: : Everything.count: expected a whole number, found \"x\""},
      {R"([{"name": "a", "angle": 1, "angle": 2}])", "says \"angle\" twice in one place"},
      {R"([{"template": "nest"}])",
       "templates/nest.json: : Everything.other: describes what holds it, without end"},
      {R"([{"template": "list", "children": [{"name": 4}], "Everything": 4}])",
       "objects[0 \"l\"].Everything[0]: expected an object with fields, found 4\n"
       "objects[0 \"l\"].children[0 \"\"].name: expected a text, found 4"},
      {R"([{"template": "table/a"}, {"template": "table/b"}, {"template": "table/c"}])",
       "templates/table.json: rows.a: expected a list with a value per column, found [1]\n"
       "templates/table.json: name: expected a text, found {\"x\":3}\n"
       "objects[2].template: expected a template that can be read, found \"table/c\""},
  };
  // The field describes a template whose child is again this template, so the circle runs through
  // a value of a component rather than through the children of the object itself.
  Give("templates/nest.json", R"({"Everything": {"other": {"children": [{"template": "nest"}]}}})");
  for (const Case& c : cases) {
    std::string expected, line;
    // Faults in templates already carry the path of their file. The other lines get that of the
    // scene, which keeps the table above short.
    for (std::istringstream faults(c.faults); std::getline(faults, line);)
      expected += (line.starts_with("templates/") ? "" : "scenes/broken.json: ") + line + "\n";
    EXPECT_EQ(Refused(Log::Join("{\"objects\": ", c.objects, "}")), expected);
  }
}

TEST_F(BrokenDataTest, FilesOfAnyLengthAndDepthAreRefused) {
  std::string whole = R"({"objects": [{"name": "a\"\u00e9", "Everything": {"count": -1.0}}]})";
  // Starts with an empty file and stops one character before the whole text. Which fault is
  // reported depends on the place of the cut, so it is enough that there is one.
  for (size_t length = 0; length < whole.size(); ++length)
    EXPECT_NE(Refused(whole.substr(0, length)), "") << length;
  // The first pair is spelled out because the type of the list is deduced from it. Lists and
  // objects are tried separately, both barely too deep and so deep that a reader calling itself
  // once per level could run out of stack.
  for (auto [open, close] : {std::pair("[", "]"), {"{\"a\": ", "}"}})
    for (size_t depth : {65, 1'000'000}) {
      // Gives [[1]] for a depth of two, or {"a": {"a": 1}}. The object around it adds one more
      // level, so 65 makes 66 in the file.
      std::string nest;
      for (size_t i = 0; i < depth; ++i) nest += open;
      nest += "1";
      for (size_t i = 0; i < depth; ++i) nest += close;
      EXPECT_EQ(Refused("{\"objects\": " + nest + "}"),
                "scenes/broken.json: nested more than 64 levels deep\n");
    }
  // Templates can go deeper than any one file.
  std::string column, rows = R"("last": [[]])";
  // A column is a path through the names of children, so this one asks for a property 100'000
  // levels down although the file itself is hardly nested.
  for (int i = 0; i < 100'000; ++i) column += "a/";
  // Row 0 has a child made from long/1, that one a child made from long/2, and so on until row 99
  // leads to the row last, which has no children. Placing long/0 thus takes 101 templates, while
  // no row is nested deeply enough to meet the limit for a single file.
  for (int i = 0; i < 100; ++i)
    rows += Log::Join(", \"", i, R"(": [[{"template": "long/)", i < 99 ? Log::Join(i + 1) : "last",
                      "\"}]]");
  Give("templates/deep.json", R"({"columns": [")" + column + R"(name"], "rows": {"a": ["b"]}})");
  Give("templates/long.json", R"({"columns": ["children"], "rows": {)" + rows + "}}");
  EXPECT_TRUE(Refused(R"({"objects": [{"template": "deep/a"}]})")
                  .starts_with("templates/deep.json: columns[0]: expected a thing"));
  // The fault is reported once and for the file, not for each of the rows on the way.
  EXPECT_EQ(Refused(R"({"objects": [{"template": "long/0"}]})"),
            "templates/long.json: more than 64 templates build on each other\n");
  // A name far longer than a path may be has to end in an ordinary fault too. Only the beginning
  // of the quoted name is compared, which leaves open how much of it is shown.
  std::string name(1'000'000, 'x');
  std::string faults = Refused(R"({"objects": [{"template": ")" + name + "\"}]}");
  EXPECT_NE(faults.find("expected a template that can be read, found \"xxx"), std::string::npos);
}

}  // namespace
