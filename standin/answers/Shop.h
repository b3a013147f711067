#pragma once

class Account;

/// Once a week a guild that can pay for a rift has one. Where the player leads nobody, its leaders see to it when he
/// logs in: it is open for an hour only, and the login tells all of it.
void LetLeadersOpenRift(Account& account);
