#pragma once

/// The shop's terms are shown to Koreans in Korea.
bool ShowsShopTerms();
