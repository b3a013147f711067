/*
 * Turns the text of the sprite files into recipes ready for drawing. ReadSprites feeds one Reader
 * line by line: a line at the margin gives a setting, makes a sprite from a shape or opens a
 * draft, and indented lines add steps to that draft. The steps become layers only when a sprite is
 * made, so a shape can be filled with other values each time. Page, density and known drafts carry
 * over between lines and files, which makes their order matter. Faults are collected and reading
 * goes on.
 */
#include "SpriteFile.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <map>
#include <memory>
#include <unordered_set>

#include "engine/layouts/LayoutTheme.h"

namespace {
using Words = std::vector<std::string>;

// Runs of separators count as one, so "4,,6" split at commas gives two words, and a text of
// separators gives none.
Words Split(std::string_view text, std::string_view separators) {
  Words words;
  std::size_t at = 0;
  while ((at = text.find_first_not_of(separators, at)) != std::string_view::npos) {
    const std::size_t end = std::min(text.find_first_of(separators, at), text.size());
    words.emplace_back(text.substr(at, end - at));
    at = end;
  }
  return words;
}

// The whole text must be the number: "4px" is refused, though number may hold the 4 by then.
bool ToNumber(std::string_view text, float& number) {
  const char* end = text.data() + text.size();
  return !text.empty() && std::from_chars(text.data(), end, number).ptr == end;
}

/// One, two or four numbers as left, top, right, bottom.
bool ToSides(std::string_view text, float (&sides)[4]) {
  const Words words = Split(text, ",");
  if (words.size() != 1 && words.size() != 2 && words.size() != 4) return false;
  // Shorter lists repeat: "2,5" gives left 2, top 5, right 2, bottom 5.
  for (std::size_t i = 0; i < 4; ++i)
    if (!ToNumber(words[i % words.size()], sides[i])) return false;
  return true;
}

// The first mark found, in the order of this list, sets the direction and is the only separator;
// without one the whole text is a single colour. On failure the paint may be partly filled.
bool ToPaint(const std::string& text, Paint& paint) {
  paint = {};
  std::string_view separator;
  for (const auto& [mark, way] :
       {std::pair("..", Paint::Way::Down), std::pair(">", Paint::Way::Right), std::pair("@", Paint::Way::Outward)})
    if (text.find(mark) != std::string::npos) {
      separator = mark;
      paint.way = way;
      break;
    }
  for (std::size_t at = 0; at <= text.size();) {
    const std::size_t end = separator.empty() ? text.size() : std::min(text.find(separator, at), text.size());
    Color color;
    if (!LayoutTheme::Current().FindColor(std::string_view(text).substr(at, end - at), color)) return false;
    paint.colors.push_back(color);
    if (end == text.size()) break;
    at = end + separator.size();
  }
  return true;
}

constexpr int largest = 2000;  // pixels of a side: a texture has room for it

// Holds at most one open draft. Whatever changes the file, page or density has to call Finish
// before it, or the open sprite would be made with the new settings.
class Reader {
 public:
  Reader(const Figures& figures, Faults& faults) : figures_(figures), faults_(faults) {}

  /// A file of the folder draws on a page of its own name, unless it tells another.
  void Begin(const std::string& file) {
    Finish();
    file_ = file;
    line_ = 0;
    // Only a path with a slash sets page and density; another file goes on with those of the file
    // before.
    if (file.find('/') == std::string::npos) return;
    page_ = std::filesystem::path(file).stem();
    density_ = 2;
  }

  void Line(std::string_view text) {
    // Blank lines and remarks count too, so that faults name the right line.
    ++line_;
    const std::size_t first = text.find_first_not_of(" \t\r");
    if (first == std::string_view::npos || text[first] == '#') return;
    const Words words = Split(text, " \t\r");
    if (first > 0) {
      if (!open_)
        Fault("a layer belongs below a sprite or shape");
      else
        open_->steps.push_back({line_, words});
      return;
    }
    Finish();
    // The density is stored by the test itself, which is why its branch is empty.
    if (words[0] == "page" && words.size() == 2) {
      page_ = words[1];
    } else if (words[0] == "density" && words.size() == 2 && ToNumber(words[1], density_) && density_ > 0) {
    } else if (words.size() > 2 && words[1] == "=") {
      MakeFromShape(words);
    } else {
      open_ = std::make_unique<Draft>();
      open_->line = line_;
      open_->head = words;
      open_->isShape = words[0] == "shape";
      // With the word gone, head[0] is the name and head[1] the size for sprites and shapes alike.
      if (open_->isShape) open_->head.erase(open_->head.begin());
      if (open_->head.size() < 2) {
        Fault("neither a sprite (name WIDTHxHEIGHT) nor a shape (shape name WIDTHxHEIGHT)");
        open_.reset();
      }
    }
  }

  // The last draft has no line after it to finish it. The sprites are moved out, so this is the
  // last call.
  std::vector<SpriteRecipe> Take() {
    Finish();
    return std::move(sprites_);
  }

 private:
  struct Step {
    int line;
    Words words;
  };
  struct Draft {
    int line = 0;
    bool isShape = false;
    Words head;
    std::vector<Step> steps;
  };

  void Fault(const std::string& text) { faults_.Add(file_, line_, text); }

  void Finish() {
    // Moving the draft out also closes it, so a second Finish does nothing.
    const std::unique_ptr<Draft> draft = std::move(open_);
    if (!draft) return;
    if (draft->isShape) {
      if (!drafts_.emplace(draft->head[0], *draft).second)
        faults_.Add(file_, draft->line, "a second shape " + draft->head[0]);
      return;
    }
    // A sprite's steps are kept as well, so later lines can use it like a shape. A name already
    // taken keeps its first draft.
    drafts_.emplace(draft->head[0], *draft);
    Make(draft->head[0], *draft, {}, {}, draft->line);
  }

  /// name = shape value… option=…: the values take the places $1, $2 … in the shape.
  void MakeFromShape(const Words& words) {
    const auto shape = drafts_.find(words[2]);
    if (shape == drafts_.end()) return Fault("no shape " + words[2] + " above");
    Words values, options;
    // In "big = button red slice=4" the value is red and the option slice=4.
    for (std::size_t i = 3; i < words.size(); ++i)
      (words[i].find('=') == std::string::npos ? values : options).push_back(words[i]);
    Make(words[0], shape->second, values, options, line_);
  }

  void Make(const std::string& name, const Draft& draft, const Words& values, const Words& options, int line) {
    // Faults are told at the line that asked for the sprite, and line_ is put back at both ways
    // out.
    const int here = std::exchange(line_, line);
    SpriteRecipe sprite;
    sprite.name = name;
    sprite.sheet = name;
    sprite.page = page_;
    sprite.file = file_;
    sprite.line = line;
    sprite.density = density_;
    if (!names_.insert(name).second) Fault("a second sprite " + name);
    const Words size = Split(draft.head[1], "x");
    if (size.size() != 2 || !ToNumber(size[0], sprite.width) || !ToNumber(size[1], sprite.height) || sprite.width < 1 ||
        sprite.height < 1) {
      Fault("no size: " + draft.head[1]);
      line_ = here;
      return;
    }
    // The shape's options come first, so the sprite's own ones replace them.
    Words head(draft.head.begin() + 2, draft.head.end());
    head.insert(head.end(), options.begin(), options.end());
    // Options go before the size test, which needs density and scale: 300 units at density 2 and
    // scale 4 are 2400 pixels, too many.
    for (const std::string& option : head) SetOption(sprite, option);
    if (sprite.width * sprite.density * sprite.scale > largest ||
        sprite.height * sprite.density * sprite.scale > largest)
      Fault("larger than " + std::to_string(largest) + " pixels");
    for (const Step& step : draft.steps) AddLayer(sprite, step, values, line, 0);
    // The layers have added their words already. The density is added because it may come from an
    // earlier line.
    sprite.source += name + ' ' + draft.head[1] + ' ' + std::to_string(density_);
    for (const std::string& option : head) sprite.source += ' ' + option;
    sprites_.push_back(std::move(sprite));
    line_ = here;
  }

  void SetOption(SpriteRecipe& sprite, const std::string& option) {
    const std::size_t equals = std::min(option.find('='), option.size());
    const std::string key = option.substr(0, equals), value = option.substr(std::min(equals + 1, option.size()));
    float sides[4];
    // The border is filled in another order than the text: 1,2,3,4 becomes 1, 4, 3, 2.
    if (key == "slice" && ToSides(value, sides))
      sprite.border = {sides[0], sides[3], sides[2], sides[1]};
    else if (key == "sheet" && !value.empty())
      sprite.sheet = value;
    else if (key == "scale" && ToNumber(value, sprite.scale) && sprite.scale > 0)
      return;
    else if (key == "density" && ToNumber(value, sprite.density) && sprite.density > 0)
      return;
    else
      Fault("a sprite has no option " + option);
  }

  // Fills in the values, then adds one layer, or for "use" the layers of another draft. `line` is
  // where the values were given, and is blamed when one is missing.
  void AddLayer(SpriteRecipe& sprite, const Step& step, const Words& values, int line, int depth) {
    line_ = step.line;
    Words words = step.words;
    for (std::string& word : words) {
      for (std::size_t at = 0; (at = word.find('$', at)) != std::string::npos;) {
        // One digit only: $1 is index 0. A lone $ becomes 99, and a character below 1 wraps to a
        // huge index, so both are refused.
        const std::size_t index = at + 1 < word.size() ? static_cast<std::size_t>(word[at + 1] - '1') : 99;
        if (index >= values.size()) {
          line_ = line;
          return Fault("the shape asks for more: its line " + std::to_string(step.line) + " uses " + word);
        }
        word.replace(at, 2, values[index]);
        // Goes past the inserted text, so a $ within a value is not filled in again.
        at += values[index].size();
      }
      sprite.source += word + ' ';
    }
    sprite.source += '\n';
    if (words[0] == "use") {
      const auto used = words.size() > 1 ? drafts_.find(words[1]) : drafts_.end();
      // Drafts are looked up when a sprite is made, and a draft is known by then, so it can name
      // itself; the depth limit ends such a circle.
      if (used == drafts_.end() || depth > 8) return Fault("nothing to use: no such sprite or shape above");
      const Words given(words.begin() + 2, words.end());
      // Only the steps are taken, not the size or options. The words after the name become their
      // $1, $2 and so on.
      for (const Step& inner : used->second.steps) AddLayer(sprite, inner, given, step.line, depth + 1);
      return;
    }
    Layer layer;
    layer.line = step.line;
    std::size_t next = 1;
    if (words[0] == "glyph" && words.size() > 1) {
      layer.kind = Layer::Kind::Glyph;
      layer.glyph = words[next++];
      if (const std::string* const sign = figures_.Find(layer.glyph)) {
        layer.figure = *sign;
        // A changed sign changes the source too, and so has its sprites drawn again. A glyph that
        // is no sign keeps an empty figure.
        sprite.source += *sign;
      }
    } else if (words[0] == "figure" && words.size() > 1) {
      const std::string* figure = figures_.Find(words[next++]);
      if (!figure) return Fault("the cast has no figure " + words[1]);
      layer.kind = Layer::Kind::Figure;
      layer.figure = *figure;
      sprite.source += *figure;
    } else if (!Shape::Make(words[0], layer.shape)) {
      return Fault("no shape is called " + words[0]);
    }
    // Set before the options are read, so that line= can replace it.
    if (layer.shape.IsStroke()) layer.width = 4;
    for (; next < words.size(); ++next)
      if (!SetOption(layer, sprite, words[next])) Fault("\"" + words[next] + "\" is no option of a layer");
    sprite.layers.push_back(std::move(layer));
  }

  static bool SetOption(Layer& layer, const SpriteRecipe& sprite, const std::string& option) {
    if (option == "inside") return layer.inside = true;
    const std::size_t equals = option.find('=');
    if (equals == std::string::npos) return false;
    const std::string key = option.substr(0, equals), value = option.substr(equals + 1);
    float sides[4];
    if (key == "inset") {
      if (!ToSides(value, sides)) return false;
      layer.left = sides[0], layer.top = sides[1], layer.right = sides[2], layer.bottom = sides[3];
      return true;
    }
    if (key == "box") {  // x,y,width,height from the upper left
      // ToSides would also take one or two numbers, which make no box.
      if (Split(value, ",").size() != 4 || !ToSides(value, sides)) return false;
      layer.left = sides[0], layer.top = sides[1];
      // In a sprite 100 wide, x 10 and width 30 leave 60 on the right.
      layer.right = sprite.width - sides[0] - sides[2], layer.bottom = sprite.height - sides[1] - sides[3];
      return true;
    }
    if (key == "view") {
      if (Split(value, ",").size() != 4 || !ToSides(value, sides)) return false;
      layer.view = {sides[0], sides[1], sides[2], sides[3]};
      return true;
    }
    if (key == "fill") return ToPaint(value, layer.paint);
    // Unlike fill, this also marks the layer, so that glyphs and figures take the paint instead of
    // their own colours.
    if (key == "tint") return layer.tinted = ToPaint(value, layer.paint);
    if (key == "alpha") {
      const bool good = ToNumber(value, layer.opacity);
      // Given in percent: 40 becomes 0.4, and 150 is held at 1.
      layer.opacity = Clamp01(layer.opacity / 100);
      return good;
    }
    for (const auto& [name, field] : {std::pair("radius", &layer.radius), std::pair("line", &layer.width),
                                      std::pair("blur", &layer.blur), std::pair("turn", &layer.turn)})
      if (key == name) return ToNumber(value, *field);
    return false;
  }

  std::string file_;
  const Figures& figures_;
  Faults& faults_;
  int line_ = 0;
  std::string page_ = "ui";
  float density_ = 1;
  std::unique_ptr<Draft> open_;
  // Shapes and sprites share these names; the first of a name stays.
  std::map<std::string, Draft> drafts_;
  std::unordered_set<std::string> names_;
  std::vector<SpriteRecipe> sprites_;
};
}  // namespace

Color Paint::At(Vec2 place) const {
  // With one colour the size minus 2 below would wrap. An empty list is not handled, so a paint
  // needs at least one.
  if (colors.size() == 1) return colors[0];
  const float along = way == Way::Down    ? place.y
                      : way == Way::Right ? place.x
                                          : 2 * Vec2(place.x - 0.5f, place.y - 0.5f).Length();
  const float step = Clamp01(along) * static_cast<float>(colors.size() - 1);
  // Three colours at 0.75 give step 1.5: halfway from the second to the third. At the far end the
  // limit keeps from + 1 within the list.
  const std::size_t from = std::min(static_cast<std::size_t>(step), colors.size() - 2);
  return Lerp(colors[from], colors[from + 1], step - static_cast<float>(from));
}

std::vector<SpriteRecipe> ReadSprites(const std::vector<SpriteText>& texts, const Figures& figures, Faults& faults) {
  Reader reader(figures, faults);
  for (const SpriteText& file : texts) {
    reader.Begin(file.file);
    for (std::string_view text = file.text; !text.empty();) {
      // The last line needs no newline; both limits keep the cut within the text.
      const std::size_t end = std::min(text.find('\n'), text.size());
      reader.Line(text.substr(0, end));
      text.remove_prefix(std::min(end + 1, text.size()));
    }
  }
  return reader.Take();
}
