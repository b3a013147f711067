#pragma once

#include <cstdint>
#include <vector>

class DropDownList;

/// Fills a drop-down list with the texts of these messages; their places are their ids.
void OfferChoices(DropDownList& list, const std::vector<std::int32_t>& messages, std::int32_t chosen);
