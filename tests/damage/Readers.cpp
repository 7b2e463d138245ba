/*
 * Pairs each of the game's readers with sound samples of its input, and makes the damage that the
 * tests and the fuzzer feed to it. Samples come from the running game's saves and resources, from
 * replies of the local services and from built files. `Reader::All` ties a sampling function to a
 * reading one, `Damage` turns a sample into a bad input, and `Reader::Try` reads that. The reading
 * functions return false or throw when they refuse, and a sound sample has to come back as true.
 */
#include "damage/Readers.h"

#include "ads_crm/crm/CRMRecords.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "ads_crm/offers/VYRRecords.h"
#include "analytics/abtests/ABTestAPIAdapter.h"
#include "cloud/HwCloudSaveManager.h"
#include "compliance/data_policy/GDPRRecords.h"
#include "compliance/identity/InstrumentsSDKServiceAPIAdapter.h"
#include "compliance/identity/OFACOlvetAdapter.h"
#include "compliance/moderation/PictoloomRecords.h"
#include "engine/bytes/Base64.h"
#include "engine/bytes/Gzip.h"
#include "engine/files/Files.h"
#include "engine/graphics/ForeignPicture.h"
#include "engine/text/Json.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "framework/bundles/AssetBundle.h"
#include "framework/bundles/AssetMap.h"
#include "framework/user/WeChatData.h"
#include "level/maps/MapData.h"
#include "liveops/event/HwEventDefinition.h"
#include "platform/GameServerClient.h"
#include "platform/ReplyTexts.h"
#include "platform/local/LoopbackServer.h"
#include "save/HwBinary.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveRecord.h"
#include "social/gamebackend/QDSocialResponses.h"
#include "social/gameserver/Payload.h"
#include "social/visit/HwFriendCamp.h"
#include "support/Built.h"
#include "support/services/LiveEvents.h"
#include "sync/HwSyncManager.h"

#include <nlohmann/json.hpp>

using engine::Json;
using Texts = std::vector<std::string>;

namespace {

// The readers of sheets and maps find their input under this name.
constexpr const char *RESOURCE = "Levels/Damaged";
constexpr const char *CAMP = "Level_Home";

// ---- Saves ----

Texts SavedFiles() {
	// The order counts: `OldSaves` numbers its samples by it, and `ReadOldSave` picks the type of
	// the record by the same index.
	Texts files = HwSaveLoad::coreFiles;
	files.insert(files.end(), {CAMP, "Level_Start_1_stats"});
	return files;
}

// A file that was never saved reads as a fresh record.
std::unique_ptr<ISaveFile> Saved(const std::string &file) {
	std::unique_ptr<ISaveFile> record = HwSaveLoad::GetDataType(file);
	if (HwSaveLoad::HasGameData(file))
		record->Import(HwSyncManager::Instance->GetGameState(file));
	return record;
}

std::string Packed(const std::string &document) {
	return engine::ToBase64(engine::Gzip(document));
}

// All documents stand in one object, under the names of their files.
Texts Documents() {
	Texts samples;
	for (const std::string &file : SavedFiles())
		samples.push_back("{\"" + file + "\":" + Saved(file)->Export().WriteToJson() + "}");
	return samples;
}

// Each record is also exported again, so that writing has to cope with whatever values the import
// let in. An object without files counts as refused.
bool ReadDocuments(const std::string &input) {
	HwSyncObject files(input);
	for (const std::string &file : files.GetKeys()) {
		std::unique_ptr<ISaveFile> record = HwSaveLoad::GetDataType(file);
		record->Import(files.GetSyncObject(file));
		record->Export().WriteToJson();
	}
	return !files.IsEmpty();
}

// The first byte tells which file it is.
Texts OldSaves() {
	Texts samples;
	for (const std::string &file : SavedFiles()) {
		HwBinaryWriter writer;
		Saved(file)->Write(writer);
		// The size is taken before the sample is added, so the first sample begins with byte 0,
		// the second with byte 1.
		samples.push_back(char(samples.size()) + writer.Bytes());
	}
	return samples;
}

// An empty input throws at `substr`, which `Try` lets pass. Any first byte picks a file, through
// the remainder: with 10 files, byte 255 reads as file 5. A refusal shows as an exception, for the
// result is true otherwise.
bool ReadOldSave(const std::string &input) {
	static const Texts FILES = SavedFiles();
	std::string bytes = input.substr(1);
	HwBinaryReader reader(bytes);
	HwSaveLoad::GetDataType(FILES[uint8_t(input.at(0)) % FILES.size()])->Read(reader);
	return true;
}

Texts CloudCopies() {
	Json files;
	for (const std::string &file : SavedFiles())
		files[file] = Packed(Saved(file)->Export().WriteToJson());
	return {engine::PrintJson(files)};
}

// Two ways of reading get the same text, and the first one's result is dropped. The answer rests
// on the second: its files must also yield a document after the split.
bool ReadCloudCopy(const std::string &input) {
	HwCloudSaveManager::ReadDownload(input);
	std::optional<HwCloudSaveManager::Texts> files = HwCloudSaveManager::DeserializeSaveString(input);
	return files && !HwCloudSaveManager::SplitMigratedData(*files).dataSyncObject.empty();
}

// The dragons stay sound, so a refusal is due to the camp. Packing happens here, so damage reaches
// the document inside and not its compressed form.
bool ReadFriendsCamp(const std::string &input) {
	static const std::string DRAGONS = Packed(R"({"0":{}})");
	return HwFriendCamp::Decode(Packed(input), DRAGONS) != nullptr;
}

// ---- Replies ----

template <class Record>
bool ReadAs(Json &json) {
	// A record that does not fit throws. Catching it here lets the other records of the list have
	// their turn with the same JSON.
	try {
		Record record{};
		JsonMembers::Read(json, record);
		return true;
	} catch (const std::exception &) {
		return false;
	}
}

template <class... Records>
bool ReadAsEach(Json &json) {
	// The sum makes every record read the JSON, where `||` would stop at the first that fits. If 3
	// of them fit, 3 > 0 gives true.
	return (ReadAs<Records>(json) + ...) > 0;
}

// A record may lie at any depth of a reply, also as a text.
bool ReadRecords(Json &json, int depth = 0) {
	// A text counts as taken if the JSON inside it is. From depth 6 on neither texts nor members
	// are opened, which bounds the recursion.
	if (json.is_string() && depth < 6) {
		GameServer::Session::Restore(json.get<std::string>());
		Json inner = engine::TryReadJson(json.get<std::string>());
		return inner.is_structured() && ReadRecords(inner, depth + 1);
	}
	if (json.is_structured() && depth < 6)
		for (Json &member : json)
			ReadRecords(member, depth + 1);
	// What the members gave is not counted. An array thus gives false even if it holds records
	// that fit.
	return json.is_object() &&
		   ReadAsEach<WeChatData, WeChatUserData, HwRESTErrorResponse, GetUserDataRESTResponse, GetTextRESTResponse,
					  GetLanguageContentRESTResponse, UserStateResponse, UserInformedResponse, PublicInfoResponse,
					  GetPublicIPRESTResponse, CheckIPResponse, RegisterResponse, NotifyStatusResponse,
					  GetTestStatusResponse, ErrorResponse, RedeemCodeRESTResponse, RedeemGiftRESTResponse,
					  GetUserAttributesRESTResponse, FetchUserSegmentsRESTResponse, VYRGetAssignmentsResponse,
					  VYRErrorResponse, QDCRMOffer, Response, Payload::Metadata, Payload::User, VisitData,
					  GetFriendListsResponse, GetGiftListsResponse, GetFriendRequestsResponse, PlayerProfileResponse>(
			   json);
}

bool ReadReply(const std::string &input) {
	ReplyTexts(input);
	Json json = engine::TryReadJson(input);
	return ReadRecords(json);
}

Texts JsonReplies() {
	Texts replies = RepliesToJournal();
	// `ReadReply` gives false for an array at the top, so such a reply could not serve as a sound
	// sample.
	std::erase_if(replies, [](const std::string &reply) { return !engine::TryReadJson(reply).is_object(); });
	return replies;
}

bool ReadEvent(const std::string &input) {
	HwEventDefinition event(HwLiveEventResponse::FromJson(input));
	return true;
}

// ---- Downloads ----

std::string Built(const std::string &file) {
	return engine::Files::Read(BuiltData() + "/" + file).value();
}

std::string TextOf(const char *resource) {
	return engine::Resources::Get<engine::TextResource>(resource)->text;
}

// Must run before the sheet or the map is built, since both take a name and not the text itself.
void Provide(const std::string &input) {
	engine::Resources::Add(engine::TextResource::KIND, std::make_unique<engine::TextResource>(RESOURCE, input));
}

bool ReadSheet(const std::string &input) {
	Provide(input);
	ExcelTextDatabase sheet({RESOURCE});
	// Each cell is read as a list, so that damage inside a single cell meets its parser too.
	for (const ExcelRow &row : sheet.Rows)
		for (const std::string &header : sheet.Headers)
			row[header].StringArray();
	return !sheet.Rows.empty();
}

bool ReadMap(const std::string &input) {
	Provide(input);
	return MapData(LoadedXmlData(RESOURCE)).m_widthInCells > 0;
}

bool ReadBundle(const std::string &input) {
	AssetBundle::Open("damaged", input)->Get("text", "Sheet");
	return true;
}

// ---- Damage ----

void CollectValues(Json &json, std::vector<Json *> &values) {
	// The root is in the list as well, so the list is not empty and the whole document can be the
	// value that is hit. The pointers lead into the tree, so they hold until it is changed.
	values.push_back(&json);
	if (json.is_structured())
		for (Json &member : json)
			CollectValues(member, values);
}

} // namespace

const std::vector<Reader> &Reader::All() {
	// Making this list runs no sampling function, so it can be had before the game starts, as the
	// fuzzer does to print the names. The picture has 3 by 2 pixels of 4 bytes, hence its 24
	// bytes.
	static const std::vector<Reader> READERS = {
		{"save", Documents, ReadDocuments},
		{"old_save", OldSaves, ReadOldSave},
		{"cloud_copy", CloudCopies, ReadCloudCopy},
		{"friends_camp", [] { return Texts{Saved(CAMP)->Export().WriteToJson()}; }, ReadFriendsCamp},
		{"reply", JsonReplies, ReadReply},
		{"event",
		 [] { return Texts{HwJson::Serialize(TestEvent::Data()), HwJson::Serialize(TestEvent::DataForCamp())}; },
		 ReadEvent},
		{"sheet", [] { return Texts{TextOf("_Data_Combos"), TextOf("_Data_Loot Lists")}; }, ReadSheet},
		{"map", [] { return Texts{TextOf("Levels/Level_Start_1")}; }, ReadMap},
		{"asset_map", [] { return Texts{Built("bundles/Android/assetmap_a.json")}; },
		 [](const std::string &input) { return AssetMap::DeserializeAssetMapFromJson(input) != nullptr; }},
		{"bundle", [] { return Texts{Built("bundles/Android/shader_bundle")}; }, ReadBundle},
		{"picture", [] { return Texts{engine::Picture{3, 2, std::vector<uint8_t>(24, 255)}.ToPng()}; },
		 [](const std::string &input) { return engine::DecodeForeignPicture(input, 256).width > 0; }},
	};
	return READERS;
}

void Reader::Try(const std::string &input) const {
	try {
		read(input);
	} catch (const std::exception &) {
		// The game catches these at the border of each reader.
	}
}

std::string Damage(const std::string &input, std::minstd_rand &chance) {
	static const Json ODD_VALUES =
		Json::parse(R"([null, true, 0, -1, 7, 255, 100000, 2147483647, -2147483648, 4294967296,
		9223372036854775807, 0.5, 1e38, -1e300, "", "x", "-1", "9223372036854775807", "NaN", "../..", "{0}{9}[b]", [], [null], {}])");
	Json json = engine::TryReadJson(input);
	// A lone number or string is valid JSON too, but has no members to damage, so it goes the way
	// of plain bytes.
	if (!json.is_structured()) {
		std::string bytes = input;
		// One to three bytes change, about half of them to one of six odd bytes, among them zero,
		// the minus sign and a digit.
		for (size_t changes = chance() % 3 + 1; changes > 0 && !bytes.empty(); changes--)
			bytes[chance() % bytes.size()] = char(chance() % 2 ? chance() : "\xff\x7f\x80\0-9"[chance() % 6]);
		// About one input in eight is cut. From 10 bytes the cut leaves 0 to 10, so it may also
		// take nothing away.
		return chance() % 8 ? bytes : bytes.substr(0, chance() % (bytes.size() + 1));
	}
	std::vector<Json *> values;
	CollectValues(json, values);
	Json &value = *values[chance() % values.size()];
	// In {"a":[1,2]} the values are the root, the list, 1 and 2. If the list is hit, an odd draw
	// takes out one member, leaving [1] or [2], and an even one puts an odd value such as null in
	// its place. A text that holds JSON is damaged inside and stays a text.
	if (value.is_string() && engine::TryReadJson(value.get<std::string>()).is_structured())
		value = Damage(value.get<std::string>(), chance);
	else if (value.is_structured() && !value.empty() && chance() % 2)
		value.erase(std::next(value.begin(), long(chance() % value.size())));
	else
		value = ODD_VALUES[chance() % ODD_VALUES.size()];
	return engine::PrintJson(json);
}

// The journal holds no answers, so each request is made once more.
std::vector<std::string> RepliesToJournal() {
	Texts replies;
	for (const LoopbackServer::Request &asked : LoopbackServer::Journal()) {
		engine::WebRequest request{.url = LoopbackServer::Address(asked.service) + asked.path + "?" + asked.query,
								   .method = asked.method,
								   .headers = asked.headers,
								   .body = asked.body};
		// These two describe the body as it travelled the first time, while this request is sent
		// anew with the body from the journal.
		std::erase_if(request.headers, [](const auto &header) {
			return header.first == "Content-Length" || header.first == "Content-Encoding";
		});
		std::shared_ptr<engine::WebReply> reply = engine::Web::Send(std::move(request));
		// Each reply is awaited before the next request goes out, so the replies stand in the
		// order of the journal.
		while (!reply->Done())
			engine::Web::Poll(1);
		replies.push_back(reply->Body());
	}
	return replies;
}
