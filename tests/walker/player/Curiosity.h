#pragma once

#include <map>
#include <string>
#include <vector>

struct Offer;

/// What the walker would like to do: what he has done least, and what has led to places where much was new.
class Curiosity {
 public:
  /// One for each offer, all above 0.
  std::vector<float> Weights(const std::vector<Offer>& offers, const std::string& place) const;
  /// He has taken that offer at one place and is at another now.
  void Learn(const std::string& offer, const std::string& from, const std::string& to);
  /// The cards of a list differ only by their numbers.
  static std::string FamilyOf(std::string offer);

 private:
  float Appeal(const std::string& offer, const std::string& place) const;

  std::map<std::string, int> taken_, takenOfFamily_, takenAt_;
  std::map<std::string, std::string> leadsTo_;
  std::map<std::string, float> promise_;  // of places: the appeal of what was taken there of late
};
