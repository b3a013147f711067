/*
 * Turns the texts of kit, signs and cast into SVG elements, one string for each figure or sign,
 * and draws such elements on request. ReadKit collects layers, poses and parts; Compose picks a
 * part for each slot, sorts its strokes into layers and wraps these in transforms; ReadCast has
 * this done for the cast and writes the sprite lines. The constructor runs kit, signs and cast in
 * this order, since each step looks up what earlier ones stored. Mistakes are added to the faults
 * and reading goes on.
 */
#include "Figures.h"

#include <SDL_image.h>

#include <algorithm>
#include <sstream>

namespace {
using FigureColors = std::map<std::string, std::string>;
const FigureColors plainColors = {{"main", "#3f6fb5"},  {"cloth", "#e9e2d0"},   {"trim", "#e2b04a"},
                                  {"metal", "#b9c3d6"}, {"leather", "#7d5236"}, {"hair", "#6b4630"},
                                  {"skin", "#ffd9b8"},  {"eye", "#4a8fd0"},     {"glow", "#7fd8ff"}};
constexpr const char* ink = "#241a2e";  // of outlines
/// Where two slots draw on one layer, the later lies above.
constexpr const char* slotOrder[] = {"awakened", "tail", "base", "cape", "body",   "head",  "face",
                                     "beard",    "hair", "helm", "ears", "weapon", "other", "sign"};

// Capital digits are refused: "#3f6fb5" passes, "#3F6FB5" does not.
bool IsHexColor(const std::string& text) {
  return text.size() == 7 && text[0] == '#' && text.find_first_not_of("0123456789abcdef", 1) == text.npos;
}

std::string Mixed(const std::string& color, unsigned other, float share) {
  const unsigned own = static_cast<unsigned>(std::stoul(color.substr(1), nullptr, 16));
  unsigned mixed = 0;
  // Each channel is mixed alone and cut to a whole number: black with half of 0xfffaeb gives 127,
  // 125 and 117, thus "#7f7d75". A share between 0 and 1 keeps channels below 256, so that none
  // spills into its neighbour.
  for (const int shift : {16, 8, 0})
    mixed |= static_cast<unsigned>(float(own >> shift & 255) * (1 - share) + float(other >> shift & 255) * share)
             << shift;
  char text[8];
  std::snprintf(text, sizeof text, "#%06x", mixed);
  return text;
}
// Light is warm and shade is cool.
std::string Lighter(const std::string& color, float share) { return Mixed(color, 0xfffaeb, share); }
std::string Darker(const std::string& color, float share) { return Mixed(color, 0x2a1640, share); }

/// The value of a fill or stroke; the gradient that it needs goes into `gradients`.
std::string PaintOf(std::string name, const FigureColors& colors, std::map<std::string, std::string>& gradients) {
  // The last character chooses the form: + lighter, - darker, = flat, * a glow fading outwards, ~
  // a shade. Without one, a named colour is shaded and a hex colour stays flat. The name must not
  // be empty, which ReadKit ensures.
  const char form = std::string_view("=+-*~").find(name.back()) == std::string_view::npos ? 0 : name.back();
  if (form) name.pop_back();
  const bool isOwn = colors.contains(name);
  const std::string color = isOwn ? colors.at(name) : name;
  if (form == '+') return Lighter(color, 0.42f);
  if (form == '-') return Darker(color, 0.36f);
  if (form == '=' || (!form && !isOwn)) return color;
  const bool isGlow = form == '*';
  // Named after the colour alone, so strokes of one colour share a gradient and storing it again
  // changes nothing.
  const std::string id = (isGlow ? "glow" : "shade") + color.substr(1);
  const auto stop = [](const char* at, const std::string& value, const char* opacity = "1") {
    return std::string("<stop offset='") + at + "' stop-color='" + value + "' stop-opacity='" + opacity + "'/>";
  };
  gradients[id] = isGlow ? "<radialGradient id='" + id + "' cx='50%' cy='50%' r='50%'>" + stop("0", color) +
                               stop("0.5", color, "0.45") + stop("1", color, "0") + "</radialGradient>"
                         : "<linearGradient id='" + id + "' x1='25%' y1='0%' x2='75%' y2='100%'>" +
                               stop("0", Lighter(color, 0.22f)) + stop("0.5", color) + stop("1", Darker(color, 0.26f)) +
                               "</linearGradient>";
  return "url(#" + id + ")";
}

// The tag stays open for the caller to add attributes and close it. "o 50 40 12" becomes a circle
// of radius 12, as a missing height takes the width.
std::string ElementOf(const std::string& shape) {
  if (!shape.starts_with("o ")) return "<path d='" + shape + "'";
  std::istringstream numbers(shape.substr(2));
  std::string x, y, width, height;
  numbers >> x >> y >> width >> height;
  return "<ellipse cx='" + x + "' cy='" + y + "' rx='" + width + "' ry='" + (height.empty() ? width : height) + "'";
}

/// Calls `take` with each line that says something, and its number.
template <class Take>
void ForLines(std::string_view text, const Take& take) {
  std::istringstream lines{std::string(text)};
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    // A # makes a remark only in the first column; a stroke that begins with a hex colour has to
    // be indented.
    if (line.find_first_not_of(' ') == line.npos || line[0] == '#') continue;
    std::istringstream words(line);
    take(words, number);
  }
}

std::string RestOf(std::istream& words) {
  std::string rest;
  std::getline(words >> std::ws, rest);
  return rest;
}
}  // namespace

Figures::Figures(std::string_view kit, std::string_view signs, std::string_view cast, Faults& faults) {
  ReadKit(kit, kitFile, faults);
  ReadKit(signs, signsFile, faults);
  // A sign is composed as a figure with a single slot. A figure of the cast with the same name
  // would replace it later.
  for (const auto& [name, strokes] : parts_)
    if (name.starts_with("sign ")) figures_[name.substr(5)] = Compose({{"sign", name.substr(5)}});
  ReadCast(cast, faults);
}

void Figures::ReadKit(std::string_view text, const char* file, Faults& faults) {
  // Part, layer and outline hold from line to line; a new part does not reset the other two. The
  // pointer stays good while parts are added, since a map does not move its entries.
  std::vector<Stroke>* part = nullptr;
  std::string layer;
  float outline = 1.5f;
  ForLines(text, [&](std::istream& words, int line) {
    const auto fault = [&](const std::string& what) { faults.Add(file, line, what); };
    std::string word;
    words >> word;
    if (word == "layer") {
      words >> word;
      // The order of these lines is the order of painting, lowest layer first.
      layers_.emplace_back(word, RestOf(words));
    } else if (word == "pose") {
      std::string pose;
      words >> pose >> word;
      poses_[pose][word] = RestOf(words);
    } else if (word == "outline") {
      words >> outline;
    } else if (word == "part") {
      // A part named twice goes on where it stopped, whereas a second sign is a fault.
      part = &parts_[RestOf(words)];
    } else if (word == "sign") {
      layer = word;
      const std::string name = "sign " + RestOf(words);
      if (parts_.contains(name)) fault("a second " + name);
      part = &parts_[name];
    } else if (!part) {
      fault("this belongs below a part");
    } else if (word == "on") {
      words >> layer;
      // Compose walks the known layers only, so strokes on another would not be seen.
      if (std::ranges::count(layers_, layer, [](const auto& known) { return known.first; }) == 0)
        fault("no layer " + layer);
    } else if (word == "use") {
      const auto used = parts_.find(RestOf(words));
      // A part cannot use itself, because a vector must not insert its own range. Strokes are
      // copied as they stand at this line, with their layers and outlines.
      if (used == parts_.end() || &used->second == part) return fault("no such part above");
      part->insert(part->end(), used->second.begin(), used->second.end());
    } else {
      Stroke stroke;
      stroke.layer = layer;
      stroke.outline = outline;
      if ((stroke.isMirrored = word == "both")) words >> word;
      if ((stroke.isBare = word == "bare")) words >> word;
      if (word.ends_with('%')) {
        stroke.opacity = std::strtof(word.c_str(), nullptr) / 100;
        words >> word;
      }
      stroke.color = word;
      const std::string name = word.substr(0, word.find_first_of("=+-*~"));
      if (!IsHexColor(name) && !plainColors.contains(name)) return fault(word + " is no colour");
      stroke.shape = RestOf(words);
      if (stroke.shape.starts_with("line=") || stroke.shape.starts_with("rod=")) {
        stroke.isRod = stroke.shape[0] == 'r';
        stroke.line = std::strtof(stroke.shape.c_str() + stroke.shape.find('=') + 1, nullptr);
        stroke.shape.erase(0, stroke.shape.find(' ') + 1);
      }
      part->push_back(std::move(stroke));
    }
  });
}

void Figures::ReadCast(std::string_view text, Faults& faults) {
  std::map<std::string, Traits> cast;
  ForLines(text, [&](std::istream& words, int line) {
    const auto fault = [&](const std::string& what) { faults.Add(castFile, line, what); };
    std::string name;
    words >> name;
    // "like" replaces these traits and all collected before it, so it belongs in front of the
    // words that change the copied look. The view, "thing" and "awakens" are no traits and are not
    // copied.
    Traits traits = {{"base", "all"}};
    bool awakens = false, isThing = false, isClose = false;
    std::string view = "47,12,106,106";  // the head
    for (std::string word; words >> word;) {
      // Without =, key and value are both the whole word, since npos + 1 is 0. The value decides
      // what a key means: "hair=#6b4630" sets a colour, "hair=long" a part.
      const std::string key = word.substr(0, word.find('=')), value = word.substr(word.find('=') + 1);
      if (word == "awakens")
        awakens = true;
      else if (word == "thing")
        isThing = true;
      else if (word == "close")
        isThing = isClose = true;
      else if (key == "view")
        view = value;
      else if (key == "like" && cast.contains(value))
        traits = cast[value];
      else if (IsHexColor(value) && plainColors.contains(key))
        traits["color " + key] = value;
      else if (value == "none" || parts_.contains(key + ' ' + value) || (key == "pose" && poses_.contains(value)))
        traits[key] = value;
      else
        fault(word + " is neither a part of the kit, a colour nor a figure above");
    }
    if (isClose) traits["close"] = "yes";
    // Stored before the awakened changes below, so "like" copies the plain look. A second figure
    // of one name is left out and the first stays.
    if (!cast.emplace(name, traits).second) return fault("a second figure " + name);

    const auto add = [&](const std::string& id, const Traits& look) {
      figures_[id] = Compose(look);
      if (isThing) return;  // drawn only as a layer of other sprites
      const auto glow = look.find("color glow");
      const std::string values = id + ' ' + (glow == look.end() ? plainColors.at("glow") : glow->second) + '\n';
      const bool isCostume = id.starts_with("costume_");
      // On a page of its own, so that a change draws only this figure again.
      sprites_ += "page figure_" + id + '\n' + (isCostume ? id : "hero_" + id) + " = cast_portrait " + view + ' ' +
                  values + "token_" + id + " = cast_token " + values + "illust_" + id + " = cast_figure " + values;
    };
    add(name, traits);
    if (!awakens) return;
    traits["awakened"] = "yes";
    traits["color trim"] = "#ffd75e";
    traits["color metal"] = "#f1eee4";
    // Trim and metal are overwritten, but a cape or helm already chosen stays, even when it is
    // "none".
    traits.try_emplace("cape", "long");
    traits.try_emplace("helm", "circlet");
    add(name + "_awaken", traits);
  });
}

std::string Figures::Compose(const Traits& traits) const {
  FigureColors colors = plainColors;
  for (auto& [name, color] : colors)
    if (const auto own = traits.find("color " + name); own != traits.end()) color = own->second;

  const auto chosenPose = traits.find("pose");
  const auto pose = chosenPose == traits.end() ? poses_.end() : poses_.find(chosenPose->second);
  // A pose's transform replaces the usual one and is not added to it.
  const auto posed = [&](const std::string& part, const std::string& otherwise) {
    if (pose == poses_.end()) return otherwise;
    const auto move = pose->second.find(part);
    return move == pose->second.end() ? otherwise : move->second;
  };
  const bool isClose = traits.contains("close");  // only the head, with bold outlines: for signs
  const auto group = [](const std::string& transform, const std::string& elements) {
    return transform.empty() ? elements : "<g transform='" + transform + "'>" + elements + "</g>";
  };

  // Strokes are gathered by layer and not by slot, so one part can lie both behind and in front of
  // another.
  std::map<std::string, std::string> gradients, drawn;
  for (const std::string slot : slotOrder) {
    const auto chosen = traits.find(slot);
    if (chosen == traits.end() || chosen->second == "none") continue;
    const auto part = parts_.find(slot + ' ' + chosen->second);
    // A part missing from the kit is passed over in silence, also the awakened ones that ReadCast
    // adds unchecked.
    if (part == parts_.end()) continue;
    for (const Stroke& stroke : part->second) {
      const std::string paint = PaintOf(stroke.color, colors, gradients);
      // Doubled here and then enlarged with the whole head: 1.5 becomes 3 * 1.6 = 4.8.
      const float outline = stroke.outline * (isClose ? 2 : 1);
      const std::string shape = ElementOf(stroke.shape) + " opacity='" + std::to_string(stroke.opacity) + "'";
      constexpr const char* ends = " stroke-linejoin='round' stroke-linecap='round'/>";
      const auto line = [&](const std::string& color, float width) {
        return shape + " fill='none' stroke='" + color + "' stroke-width='" + std::to_string(width) + "'" + ends;
      };
      std::string element;
      // A rod of 6 with outline 1.5 lays 9 of ink under 6 of paint, which leaves 1.5 on each side.
      // The ink has to come first, as SVG paints later elements above earlier ones.
      if (stroke.isRod) element = line(ink, stroke.line + 2 * outline);
      if (stroke.line > 0)
        element += line(paint, stroke.line);
      else if (stroke.isBare)
        element = shape + " fill='" + paint + "'" + ends;
      else
        element =
            shape + " fill='" + paint + "' stroke='" + ink + "' stroke-width='" + std::to_string(outline) + "'" + ends;
      // Both arms share a layer yet move apart, so they are posed stroke by stroke and not with
      // the layer.
      const bool isArm = stroke.layer == "arms" || stroke.layer == "hand";
      drawn[stroke.layer] += group(isArm ? posed("left", "") : "", element);
      // Signs are mirrored within a width of 100, all else within 200: x = 30 lands at 70 or 170.
      // The pose is applied after the mirroring, so the right arm's transform is given in the
      // figure's own directions.
      if (stroke.isMirrored)
        drawn[stroke.layer] += group(
            isArm ? posed("right", "") : "",
            group(stroke.layer == "sign" ? "translate(100,0) scale(-1,1)" : "translate(200,0) scale(-1,1)", element));
    }
  }
  std::string svg = "<defs>", body;
  for (const auto& [id, gradient] : gradients) svg += gradient;
  for (const auto& [layer, transform] : layers_) body += group(posed(layer, transform), drawn[layer]);
  // The enlarged head stays centred: x = 100 goes to 100 * 1.6 - 60 = 100.
  return svg + "</defs>" + group(isClose ? "translate(-60,4) scale(1.6)" : "", body);
}

// Nothing changes the figures after the constructor, so the pointer holds as long as this object.
const std::string* Figures::Find(const std::string& name) const {
  const auto found = figures_.find(name);
  return found == figures_.end() ? nullptr : &found->second;
}

Picture Figures::Draw(const std::string& elements, Rect view, int width, int height) {
  std::ostringstream svg;
  svg << "<svg width='" << width << "' height='" << height << "' viewBox='" << view.x << ' ' << view.y << ' '
      << view.width << ' ' << view.height << "'>" << elements << "</svg>";
  // SDL reads this memory without copying it, so the text has to outlive the loading.
  const std::string text = svg.str();
  Picture picture(width, height);
  SDL_RWops* source = SDL_RWFromConstMem(text.data(), static_cast<int>(text.size()));
  SDL_Surface* surface = IMG_LoadSVG_RW(source);  // red, green, blue, alpha
  SDL_RWclose(source);
  // Elements that cannot be read leave the picture as it was made, and no fault is told.
  if (!surface) return picture;
  // The surface may differ from the wanted size; only the area common to both is touched.
  for (int y = 0; y < std::min(height, surface->h); ++y)
    for (int x = 0; x < std::min(width, surface->w); ++x) {
      const std::uint8_t* at = static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch + x * 4;
      picture.Blend(x, y, {at[0] / 255.0f, at[1] / 255.0f, at[2] / 255.0f, at[3] / 255.0f}, 1);
    }
  SDL_FreeSurface(surface);
  return picture;
}
