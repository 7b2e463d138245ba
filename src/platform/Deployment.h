#pragma once

#include <array>
#include <string>
#include <string_view>

// The settings of this deployment: addresses, ids, keys and secrets. They are read once from a file outside the
// repository; what it leaves out leads to the loopback server, with secrets that are made once and kept with the
// state of the local services. docs/deployment.md lists them.
//
// Never log a value: only names.
struct Deployment {
	// The milestones that the attribution service hears of, in the order of its event tokens.
	static constexpr std::array<const char *, 14> MILESTONES = {"event_day_7",
																"event_day_30",
																"event_first_purchase",
																"event_level_1_complete",
																"event_level_5_complete",
																"event_level_10_complete",
																"event_level_15_complete",
																"event_level_20_complete",
																"event_level_30_complete",
																"event_level_100_complete",
																"event_home_unlocked",
																"event_chest_open5plus",
																"event_chest_open7plus",
																"event_30_dragon_power"};

	struct {
		std::string address;
		std::string app_id;
		std::string app_secret;
	} messaging;
	struct {
		std::string address;
	} account, abtests, content, metrics, time, id_mapping, crm;
	struct {
		std::string address;
		// Its digest marks feedback as coming from this game.
		std::string feedback_seed;
	} partner;
	struct {
		std::string address;
		std::string username;
		std::string password;
	} tracker;
	struct {
		std::string address;
		std::string sandbox_address;
		// These two encipher the client's files. With new ones the next start counts as a new installation.
		std::string key;
		std::string vector;
	} analytics;
	struct {
		std::string address;
		// It signs the sign-ins of devices.
		std::string secret;
	} game_backend;
	struct {
		// This is the address of the graph.
		std::string address;
		std::string app_id;
	} social_network;
	struct {
		std::string shared_secret;
	} rest;
	struct {
		// The version's path, "/v2", is no part of it.
		std::string address;
		std::string hash_secret;
	} data_policy;
	struct {
		std::string address;
		// Moderation's key is empty unless one is given.
		std::string key;
	} moderation, risk;
	struct {
		std::string address;
		std::string shared_secret;
	} instruments;
	struct {
		std::string app_token;
		std::string revenue_token;
		std::array<std::string, MILESTONES.size()> event_tokens;
	} attribution;
	struct {
		std::string app_id;
	} second_ad_network;
	struct GameServer {
		// Without a host the game server of this machine answers.
		std::string host;
		std::string key;

		std::string Address() const;
	} game_server;
	struct {
		// Tells whether the older friend service runs in the place of the game server's.
		bool AreAtGameBackend() const { return service == "game_backend"; }
		std::string service;
	} friends;
	struct {
		std::string app_id = "5004763";
		// The terms and the privacy policy lie on the first, the page about ads on the second.
		std::string mobile_site;
		std::string site;
		// The API assigns experiments and keeps push contacts. The other two are the halves of its tokens' key.
		std::string api;
		std::string shared_secret;
		std::string seed;
	} parent_firm;
	std::string invite_page;
	// Where newer versions of the game are.
	std::string store_page;
	// Where players talk about the game.
	std::string discussion_page;
	// The game's tag on the social network, without its sign, and the page that lists what bears it.
	std::string hashtag;
	std::string hashtag_search_page;
	// Tips and tricks for players.
	std::string hints_page;
	// Where players write to.
	std::string support_mailbox;

	// Gives the settings in force, which are local ones before any are loaded.
	static const Deployment &Get();
	// From that file, or from `deployment.json` in the game's folder of settings when it is empty. Throws an
	// engine::Exception that names the setting when one has the wrong form.
	static void Load(std::string_view file = {});
};
