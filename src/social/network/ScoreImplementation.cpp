/*
 * Keeps the scores of users in a map with the time of their arrival, and answers from it while the
 * entries are fresh. A miss leads to one request that brings the scores of many users at once;
 * they go into the map before the caller gets its answer. A score that the player sets goes the
 * same way once the network has accepted it. The free functions pick the cache of an adapter and
 * hand the call on.
 */
#include "social/network/ScoreImplementation.h"

#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "platform/SocialKit.h"

#include <algorithm>

using FacebookRequests::Scores;

namespace {

// The users who have a score, the best first.
std::vector<ScoredFBUser> Ranking(const std::vector<FBUser> &users, const Scores &scores) {
	std::vector<ScoredFBUser> ranking;
	// Walks the scores and not the users, so a user without a score is left out, and so is a score
	// whose owner isn't among the users.
	for (const auto &[id, score] : scores)
		if (auto user = std::ranges::find(users, id, &FBUser::Id); user != users.end())
			ranking.push_back({{.Name = user->Name, .Id = id}, score});
	// Stable, so users with equal scores keep the order in which the scores were walked.
	std::ranges::stable_sort(ranking, ScoreComparer());
	return ranking;
}

// After a failure the result is null, so a caller just tests it and must not call failure again.
std::shared_ptr<ScoreImplementation> CacheOrFail(IFacebook &fb, const FacebookRequests::Failure &failure) {
	if (!fb.fbScore())
		failure();
	return fb.fbScore();
}

} // namespace

std::optional<int64_t> ScoreImplementation::Cached(const std::string &id) const {
	auto found = m_scoreCache.find(id);
	if (found == m_scoreCache.end() ||
		TimeUtils::GetTime() - found->second.Timestamp >= SCORE_CACHE_EXPIRATION_DURATION)
		return std::nullopt;
	return found->second.Score;
}

void ScoreImplementation::Update(const std::string &id, int64_t score) {
	// A score of 0 or less leaves the map as it is: with 500 stored, an update to 0 keeps the 500
	// and its old time. A user at 0 therefore has no entry from here, and asking for them leads to
	// a request.
	if (score > 0)
		m_scoreCache[id] = {score, TimeUtils::GetTime()};
}

void ScoreImplementation::Fetch(engine::Callback<const Scores &> success, Failure failure) {
	auto keep = [=, this](const Scores &scores) {
		for (const auto &[id, score] : scores)
			Update(id, score);
		success(scores);
	};
	FacebookRequests::GetScores({engine::Ref(this), keep}, failure);
}

void ScoreImplementation::SetScore(IFacebook &fb, int64_t score, engine::Callback<> success, Failure failure) {
	// The score is that of whoever is logged in now, whoever it may be when the reply comes.
	auto keep = [=, this, &fb, token = SocialKit::CurrentAccessToken()] {
		if (token)
			Update(token->UserId, score);
		// Called after the update, so a callback that asks for the score can already find the new
		// one.
		success();
		fb.UpdateFBScore();
	};
	FacebookRequests::SetScore(score, {engine::Ref(this), keep}, failure);
}

void ScoreImplementation::GetMyScore(ScoreCallback success, Failure failure) {
	if (std::optional<SocialKit::AccessToken> token = SocialKit::CurrentAccessToken())
		GetScore(token->UserId, success, failure);
	else
		failure();
}

void ScoreImplementation::GetScore(const std::string &facebookId, ScoreCallback success, Failure failure) {
	if (std::optional<int64_t> score = Cached(facebookId))
		return success(*score);
	// The reply itself is searched, not the map, so a score of 0 is still answered although it was
	// never kept.
	Fetch([=](const Scores &scores) { scores.contains(facebookId) ? success(scores.at(facebookId)) : failure(); },
		  failure);
}

void ScoreImplementation::GetScoredFriends(IFacebook &fb, bool includeSelf, FriendsCallback success, Failure failure) {
	std::vector<FBUser> users = fb.GetFriends();
	if (std::optional<FBUser> me = fb.GetMe(); me && includeSelf)
		users.push_back(*me);
	Scores cached;
	for (const FBUser &user : users) {
		std::optional<int64_t> score = Cached(user.Id);
		// One missing or expired score is enough to ask for all of them: with 19 of 20 friends
		// cached, the 19 are dropped and the ranking is built from the reply alone. The users are
		// copied into the callback because the local list is gone by then.
		if (!score)
			return Fetch([=](const Scores &scores) { success(Ranking(users, scores)); }, failure);
		cached[user.Id] = *score;
	}
	// Reached without a request when each user had a fresh score, and also when there are no
	// users, which gives an empty ranking.
	success(Ranking(users, cached));
}

namespace ScoreExtensions {

void SetScore(IFacebook &fb, int64_t score, engine::Callback<> success, Failure failure) {
	if (auto cache = CacheOrFail(fb, failure))
		cache->SetScore(fb, score, success, failure);
}

void GetScore(IFacebook &fb, const std::string &facebookId, ScoreImplementation::ScoreCallback success,
			  Failure failure) {
	if (auto cache = CacheOrFail(fb, failure))
		cache->GetScore(facebookId, success, failure);
}

void GetScore(const FBUser &fbUser, ScoreImplementation::ScoreCallback success, Failure failure) {
	GetScore(*HwServices::GetFacebookAdapter(), fbUser.Id, success, failure);
}

void GetMyScore(IFacebook &fb, ScoreImplementation::ScoreCallback success, Failure failure) {
	if (auto cache = CacheOrFail(fb, failure))
		cache->GetMyScore(success, failure);
}

void GetScoredFriends(IFacebook &fb, bool includeSelf, ScoreImplementation::FriendsCallback success, Failure failure) {
	if (auto cache = CacheOrFail(fb, failure))
		cache->GetScoredFriends(fb, includeSelf, success, failure);
}

} // namespace ScoreExtensions
