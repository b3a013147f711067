#pragma once

class Account;
struct GuildPVPSimpleUserDatas;

/// Who takes part in the war, as its lobby shows them.
GuildPVPSimpleUserDatas MyFighters(const Account& account);
GuildPVPSimpleUserDatas OtherFighters(const Account& account);
