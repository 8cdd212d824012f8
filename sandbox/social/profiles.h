#pragma once

#include "sandbox/core/call.h"

namespace Zedoza::Sandbox {

constexpr std::size_t MaxProfilesAtOnce = 500;  // clients ask for those of a whole list in one request
// Of followers, applicants and others who need no consent, so that nobody is sent more than a phone can read.
constexpr int MaxStrangersListed = 100;

// As the caller may see it: its own has more in it. Null when there is no such player.
Json Profile(Call& call, PlayerId player);
// By decimal id.
Json Profiles(Call& call, const std::vector<PlayerId>& players);

bool IsLivingPlayer(Database& db, PlayerId player);

// The caller's, from the request.
void RecordProgressionScore(Call& call);

// The size of a page of search results, as the request asks for it.
int PageSize(const Call& call);

}
