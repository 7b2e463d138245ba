#pragma once

#include "social/network/FacebookRequests.h"

// A member of the social network with their best score.
struct ScoredFBUser : FBUser {
	int64_t Score = 0;
};

// Puts the higher score first.
struct ScoreComparer {
	bool operator()(const ScoredFBUser &a, const ScoredFBUser &b) const { return a.Score > b.Score; }
};

// The scores of the player and their friends at the social network. A score above 0 is kept for an hour, and answered
// at once meanwhile.
class ScoreImplementation : public engine::Referable {
public:
	using Failure = FacebookRequests::Failure;
	using ScoreCallback = engine::Callback<int64_t>;
	using FriendsCallback = engine::Callback<const std::vector<ScoredFBUser> &>;

	static constexpr int64_t SCORE_CACHE_EXPIRATION_DURATION = 3600;

	void SetScore(IFacebook &fb, int64_t score, engine::Callback<> success, Failure failure);
	void GetMyScore(ScoreCallback success, Failure failure);
	// Fails for somebody whose score the network doesn't tell.
	void GetScore(const std::string &facebookId, ScoreCallback success, Failure failure);
	// Gives the adapter's friends in the order of ScoreComparer.
	void GetScoredFriends(IFacebook &fb, bool includeSelf, FriendsCallback success, Failure failure);
	void WarmupCache(IFacebook &fb) { GetScoredFriends(fb, true, nullptr, nullptr); }

private:
	struct ScoreCache {
		int64_t Score = 0;
		int64_t Timestamp = 0;
	};

	std::optional<int64_t> Cached(const std::string &id) const;
	void Update(const std::string &id, int64_t score);
	// Asks for all scores, and keeps them before it calls back.
	void Fetch(engine::Callback<const FacebookRequests::Scores &> success, Failure failure);

	std::map<std::string, ScoreCache> m_scoreCache;
};

// These ask the cache of an adapter, and fail at once when it has none. A user stands for the adapter of the game.
namespace ScoreExtensions {

using Failure = FacebookRequests::Failure;

void SetScore(IFacebook &fb, int64_t score, engine::Callback<> success, Failure failure);
void GetScore(IFacebook &fb, const std::string &facebookId, ScoreImplementation::ScoreCallback success,
			  Failure failure);
void GetScore(const FBUser &fbUser, ScoreImplementation::ScoreCallback success, Failure failure);
void GetMyScore(IFacebook &fb, ScoreImplementation::ScoreCallback success, Failure failure);
void GetScoredFriends(IFacebook &fb, bool includeSelf, ScoreImplementation::FriendsCallback success, Failure failure);

} // namespace ScoreExtensions
