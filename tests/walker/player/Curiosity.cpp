/*
 * Weighs the offers at a place by how little they have been taken and by what the places behind
 * them still promise. Learn records each step in counts, links and promises, and Weights reads
 * them through Appeal without changing them. What was never recorded counts as 0 or as an empty
 * name.
 */
#include "walker/player/Curiosity.h"

#include <algorithm>
#include <cmath>

#include "support/walking/Offers.h"

namespace {
template <class T>
T Known(const std::map<std::string, T>& values, const std::string& key) {
  const auto found = values.find(key);
  return found == values.end() ? T{} : found->second;
}
}  // namespace

std::string Curiosity::FamilyOf(std::string offer) {
  std::erase_if(offer, [](char letter) { return letter >= '0' && letter <= '9'; });
  return offer;
}

float Curiosity::Appeal(const std::string& offer, const std::string& place) const {
  constexpr float siblingShare = 0.3f, placeShare = 0.04f, onwardShare = 0.7f;
  const int siblings = Known(takenOfFamily_, FamilyOf(offer));
  // Else a place with many cards, such as the shop, would hold him for ever.
  const int nearby = siblings > 0 ? Known(takenAt_, place) : 0;
  // An untouched offer of a new family gets 1. Taken once, as the only step from here, it is worn
  // 1 + 1 + 0.3 + 0.04 = 2.34 and gets about 0.18.
  const float worn = 1 + float(Known(taken_, offer)) + siblingShare * float(siblings) + placeShare * float(nearby);
  const std::string next = Known(leadsTo_, offer);
  return std::max(1 / (worn * worn), next == place ? 0 : onwardShare * Known(promise_, next));
}

std::vector<float> Curiosity::Weights(const std::vector<Offer>& offers, const std::string& place) const {
  std::map<std::string, int> namesakes;
  for (const Offer& offer : offers) ++namesakes[offer.name];
  std::vector<float> weights;
  for (const Offer& offer : offers)
    weights.push_back(Appeal(offer.name, place) / std::sqrt(float(namesakes[offer.name])));
  return weights;
}

void Curiosity::Learn(const std::string& offer, const std::string& from, const std::string& to) {
  constexpr float memory = 0.6f;
  float& promise = promise_.try_emplace(from, 1.0f).first->second;
  // Must come before the counts below, or the offer would be judged as already taken. An appeal of
  // 0.18 brings a promise of 1 down to about 0.67.
  promise = memory * promise + (1 - memory) * Appeal(offer, from);
  promise_.try_emplace(to, 1.0f);
  ++taken_[offer];
  ++takenAt_[from];
  ++takenOfFamily_[FamilyOf(offer)];
  leadsTo_[offer] = to;
}
