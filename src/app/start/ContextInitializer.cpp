/*
 * Gathers this deployment's values and the game's constants into named contexts, where services
 * look them up by context name and key. Initialize first pairs the milestones with their tokens,
 * then fills the contexts in one builder chain, and last adds the moderation key if the deployment
 * has one. It has to run before HwApp::Init, which checks that the analytics context exists and
 * puts the environment into it.
 */
#include "app/start/ContextInitializer.h"

#include "ads_crm/crm/CRMRedeemHandlers.h"
#include "analytics/abtests/ABTestServiceConsts.h"
#include "analytics/client/ZvConfig.h"
#include "compliance/data_policy/GDPRClientServiceConsts.h"
#include "compliance/moderation/FriendReportManager.h"
#include "compliance/moderation/PictoloomServiceConsts.h"
#include "foundation/QDConsts.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/Context.h"
#include "platform/Deployment.h"
#include "social/gamebackend/QDSocialGBSModule.h"
#include "sync/backend/PersistencyGBSModule.h"
#include "sync/backend/PushNotificationGBSModule.h"

#include <map>

void ContextInitializer::Initialize() {
	namespace CRM = CRMServiceConsts::Config;
	const Deployment &deployment = Deployment::Get();
	std::map<std::string, std::string> milestoneTokens;
	// The index alone ties a milestone to its token, so event_tokens must have the order of
	// MILESTONES and at least as many entries. The token at index 2 belongs to the milestone at
	// index 2, and a milestone inserted in one list alone would shift all pairs behind it.
	for (size_t i = 0; i < Deployment::MILESTONES.size(); i++)
		milestoneTokens[Deployment::MILESTONES[i]] = deployment.attribution.event_tokens[i];

	// Context::GetData hands a value back as std::any, and a cast from that needs the exact type.
	// The type written here therefore matters as much as the value: a reader that expects the
	// float 10.0f would get nothing from the int 10.
	ContextBuilder()
		.BeginContext("ctx/common")
		.PutData("shared_s", deployment.rest.shared_secret)
		.EndContext()

		.BeginContext("AnalyticsService")
		.PutData("ApplicationId", BrightmarrowAppConfig::APPLICATION_ID_TARNQUILL)
		.PutData("AdjustAppToken", deployment.attribution.app_token)
		.PutData("BufferType", BufferType::ASYNC)
		.PutData("AdjustAttributionEventToken", "...")
		.PutData("AdjustRevenueEventToken", deployment.attribution.revenue_token)
		.PutData("AdjustCustomEventTokenMap", milestoneTokens)
		.PutData("PayloadExtras", PayloadFunctions())
		.EndContext()

		.BeginContext(ABTestServiceConsts::Context::NAME)
		.PutData(ABTestServiceConsts::Context::KEY__TEST_IMPLEMENTATION_POLICY, EnumTestImplPolicy::WEAK)
		.PutData(ABTestServiceConsts::Context::KEY__AB_SERVICE_TIMEOUT_VALUE, 10.0f)
		.EndContext()

		.BeginContext(GDPRClientServiceConsts::CONTEXT_NAME)
		.PutData("GDPRSkipConsentApproval", false)
		.PutData("HashSecretCode", deployment.data_policy.hash_secret)
		.PutData("RollbackTimeScaleValue", 1.0f)
		.EndContext()

		.BeginContext("ctx/gamebackend")
		.PutData("gameBackendAdapter", "Gamesparks")
		.PutData("enabledModules", std::vector{BackendModuleType::Of<PersistencyGBSModule>(),
											   BackendModuleType::Of<PushNotificationGBSModule>(),
											   BackendModuleType::Of<QDSocialGBSModule>()})
		.EndContext()

		.BeginContext(CRM::CONTEXT_NAME)
		.PutData(CRM::KEY__REDEEM_CODE_IMPL, CRMProducts::NewCodeHandlers())
		.PutData(CRM::KEY__REDEEM_GIFT_IMPL, CRM::GiftHandler(std::make_shared<CRMServiceRedeemGiftImpl>()))
		.PutData(CRM::KEY__PAYLOAD, CRM::PayloadProviders{{"facebookUserId", CrmHelper::GetFacebookId}})
		.PutData("olvetappid", deployment.parent_firm.app_id)
		.EndContext()

		.BeginContext(PictoloomServiceConsts::Config::CONTEXT_NAME)
		.PutData(PictoloomServiceConsts::Config::KEY__REPORT_REASONS, FriendReportManager::REPORT_REASONS())
		.PutData(PictoloomServiceConsts::Config::KEY__REPORT_TIME_LIMIT, FriendReportManager::GetReportCooldown())
		.EndContext()

		.BeginContext(QDConsts::SETTINGS__CONTEXT_KEY)
		.PutData(QDConsts::SETTINGS__KEY__REWARDED_VIDEO_ENABLED, true, true);

	// Without a key this entry isn't written at all, rather than written empty. The context is
	// opened a second time by its name, next to the report reasons and the time limit that the
	// chain above put there.
	if (!deployment.moderation.key.empty())
		ContextBuilder()
			.BeginContext(PictoloomServiceConsts::Config::CONTEXT_NAME)
			.PutData(PictoloomServiceConsts::Config::KEY__SECRET_KEY, deployment.moderation.key);
}
