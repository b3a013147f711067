#pragma once

#include <string>

/// What each operator of the game sets for his own servers, in content/deployment.txt. Empty when it is missing.
std::string DeploymentValue(const std::string& section, const std::string& key);
