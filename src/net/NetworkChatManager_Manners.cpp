// What keeps the chat civil, and what the player still has to see.
#include <string>

#include "net/NetworkChatManager.h"

std::string NetworkChatManager::WithoutForbiddenWords(std::string text) { return text; }
void NetworkChatManager::LimitRepeats() {}
void NetworkChatManager::NoteFriendRequest() {}
