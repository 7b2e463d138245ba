/*
 * Exercises what the start of the app rests on: the service locator, the contexts, the event
 * dispatcher and the helpers for times and versions. Small services stand for the cases a batch
 * can meet: one that works, one that needs another, one that throws and one whose sub context is
 * invalid. Locator and contexts are single objects for the process, so the service test builds on
 * what its earlier batches left, while the context test destroys the context before and after
 * itself.
 */
#include "framework/ServiceLocator.h"

#include "framework/CommonUtils.h"
#include "framework/Context.h"
#include "framework/EventDispatcher.h"
#include "framework/HwApp.h"
#include "framework/HwException.h"
#include "framework/HwUtils.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The interfaces are empty because the locator tells services apart by type alone.
class IWell : public virtual IService {};
class IMill : public virtual IService {};
class IBakery : public virtual IService {};
class IMarket : public virtual IService {};
class IShed : public virtual IService {};

template <class I>
class Plain : public AbstractService, public I {
public:
	using AbstractService::AbstractService;
	void Awake() override {}
	// While a service is starting, the locator must not offer it yet.
	void Start() override { EXPECT_FALSE(ServiceLocator::Instance().HasService<I>()); }
	void Destroy() override {}
};

class Mill final : public Plain<IMill> {
public:
	// Taking the owner lets the locator learn from the service itself what it needs, and name it
	// as the source when that is missing.
	ServiceDependency<IWell> well{*this};
};

class Bakery final : public Plain<IBakery> {
public:
	void Start() override { throw std::runtime_error("no flour"); }
};

// Implements the interface without AbstractService, which matters for its status below.
class Shed final : public IShed {
public:
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};

class Incomplete final : public ISubContextDef {
public:
	void Init() override {}
	// The reason given here must turn up in the message of error 10005.
	bool Validate(std::string &notValidatedReason) override {
		notValidatedReason = "no stall";
		return false;
	}
};

// Gives the message of what the call throws, or an empty text when it returns.
template <class F>
std::string FailureOf(F call) {
	try {
		call();
	} catch (const std::exception &failure) {
		return failure.what();
	}
	return "";
}

TEST(RegistryTest, ServicesLeanOnThoseBeforeThem) {
	ServiceLocator &services = ServiceLocator::Instance();
	auto mill = std::make_shared<Mill>();
	auto well = std::make_shared<Plain<IWell>>();

	// The well is in the same batch but comes after the mill, and that is too late. The failure
	// leaves neither of them registered.
	EXPECT_THAT(FailureOf([&] { services.LoadServices(ServiceBatch().Add<IMill>(mill).Add<IWell>(well)); }),
				AllOf(HasSubstr("[10003]"), HasSubstr("IWell"), HasSubstr("[source:Mill]")));
	EXPECT_FALSE(services.HasService<IMill>());
	EXPECT_FALSE(services.HasService<IWell>());

	// The same two objects load in the right order, so a failed batch does not spoil them.
	EXPECT_TRUE(services.LoadServices(ServiceBatch().Add<IWell>(well).Add<IMill>(mill)));
	EXPECT_EQ(mill->well.Get(), well.get());
	EXPECT_EQ(services.GetServiceStatus(typeid(IMill)), EnumServiceStatus::STARTED);

	// The first one stays.
	EXPECT_TRUE(services.LoadServices(ServiceBatch().Add<IWell>(std::make_shared<Plain<IWell>>())));
	EXPECT_EQ(services.GetService<IWell>(), well.get());
	// A callback that returns false makes the result false, even for an empty batch.
	EXPECT_FALSE(services.LoadServices(ServiceBatch(), [] { return false; }));

	// The exception from Start comes through unchanged, and the shed behind the bakery in the
	// batch is not registered either.
	EXPECT_EQ(FailureOf([&] {
				  services.LoadServices(
					  ServiceBatch().Add<IBakery>(std::make_shared<Bakery>()).Add<IShed>(std::make_shared<Shed>()));
			  }),
			  "no flour");
	EXPECT_FALSE(services.HasService<IBakery>());
	EXPECT_FALSE(services.HasService<IShed>());
	EXPECT_THAT(FailureOf([&] {
					services.LoadServices(
						ServiceBatch().Add<IMarket>(std::make_shared<Plain<IMarket>>(std::make_shared<Incomplete>())));
				}),
				AllOf(HasSubstr("[10005]"), HasSubstr("no stall")));

	services.LoadServices(ServiceBatch().Add<IShed>(std::make_shared<Shed>()));
	EXPECT_TRUE(services.IsServiceStarted(typeid(IShed)));
	// Loaded and started, yet its status reads NOT_STARTED, unlike that of the mill, which derives
	// from AbstractService.
	EXPECT_EQ(services.GetServiceStatus(typeid(IShed)), EnumServiceStatus::NOT_STARTED);
	EXPECT_THAT(FailureOf([&] { services.GetService<IBakery>(); }),
				AllOf(HasSubstr("[10002]"), HasSubstr("[source:"), HasSubstr("IBakery]")));
}

TEST(RegistryTest, ContextsKeepWhatWasPutFirst) {
	Context::Destroy();
	Context &context = Context::GetInstance();
	// Putting data does not create the context, not even with the flag that overwrites.
	context.PutData("shop", "price", 5, true);
	EXPECT_FALSE(context.HasContext("shop"));
	// The second price is dropped without an error, since it lacks the overwrite flag; 7 with the
	// flag replaces 5 below.
	ContextBuilder().BeginContext("shop").PutData("price", 5).PutData("price", 6).PutData("name", "egg").EndContext();
	EXPECT_EQ(context.GetValue<int>("shop", "price"), 5);
	EXPECT_EQ(context.GetValue<std::string>("shop", "name"), "egg");
	// The type must match exactly: the stored int is not converted to float.
	EXPECT_THROW(context.GetValue<float>("shop", "price"), std::bad_any_cast);
	ContextBuilder().BeginContext("shop").PutData("price", 7, true);
	EXPECT_EQ(context.GetValue<int>("shop", "price"), 7);
	EXPECT_FALSE(context.ContainsData("shop", ""));
	// The flag replaces the existing context with an empty one.
	context.CreateContext("shop", true);
	EXPECT_FALSE(context.ContainsData("shop", "price"));
	Context::Destroy();
}

TEST(EventDispatcherTest, TheLastListenerComesFirst) {
	using namespace EventDispatcher;
	std::string heard;
	auto say = [&](char letter) {
		return EventDispatchAction([&heard, letter](const std::string &, const EventPayload &) { heard += letter; });
	};
	std::string a = AddEventListener("bell", say('a'));
	AddEventListener("bell", say('b'), true);
	AddEventListener("bell", say('c'));
	DispatchEvent("bell");
	DispatchEvent("bell");
	DispatchEvent("Bell");
	// The first bell calls c, b and a, newest first. b was added for one time, so the second gives
	// c and a. "Bell" is another type, as case counts.
	EXPECT_EQ(heard, "cbaca");

	// One that takes two others away and adds one, which waits for the next time.
	heard.clear();
	EventDispatchAction d = say('d');
	// The same action may be added twice, and each entry gets its own id.
	std::string first = AddEventListener("bell", d), second = AddEventListener("bell", d);
	EXPECT_NE(first, second);
	AddEventListener(
		"bell",
		[&](const std::string &type, const EventPayload &) {
			heard += 'e';
			RemoveEventListener(type, a);
			// Removal by action takes away one of the two entries, so a single d is still heard.
			RemoveEventListener(type, d);
			AddEventListener(type, say('f'), true);
		},
		true);
	DispatchEvent("bell");
	// Removals count at once, even during a dispatch: a and one d stay silent. The new f is heard
	// first at the next bell, and then it is gone like e, which leaves c and one d.
	EXPECT_EQ(heard, "edc");
	DispatchEvent("bell");
	EXPECT_EQ(heard, "edcfdc");
	EXPECT_EQ(EventListenerCountByType("bell"), 2);

	// A refused listener gets an empty id instead of an exception.
	EXPECT_EQ(AddEventListener("", d), "");
	EXPECT_EQ(AddEventListener("bell", nullptr), "");
	RemoveEventListener("bell", "nobody");
	EXPECT_EQ(EventListenerCountByType("bell"), 2);
}

TEST(HwUtilsTest, TimesAndVersions) {
	EXPECT_EQ(CommonUtils::ParseEnum<HwPlatform>("Android"), HwPlatform::ANDROID);
	EXPECT_THROW(CommonUtils::ParseEnum<HwPlatform>("2"), engine::Exception);
	EXPECT_EQ(TimeUtils::ToEpochSeconds(*engine::DateTime::Parse("1970-01-01T00:00:00.999Z")), 0);
	// Fractions round down and not towards zero: half a second before 1970 is -1.
	EXPECT_EQ(TimeUtils::ToEpochSeconds(*engine::DateTime::Parse("1969-12-31T23:59:59.5Z")), -1);
	EXPECT_EQ(TimeUtils::FromEpochSeconds(0).IsoText(), "1970-01-01T00:00:00Z");
	// Parts compare as numbers, so 10 is above 9. A missing part ranks below a zero, and an empty
	// version equals any other.
	EXPECT_GT(HwUtils::CompareAppVersions("1.10", "1.9"), 0);
	EXPECT_LT(HwUtils::CompareAppVersions("1.10", "1.10.0"), 0);
	EXPECT_EQ(HwUtils::CompareAppVersions("", "9.9.9"), 0);
	// The form is checked even when the other version is empty. One part is too few and five are
	// too many.
	for (const char *text : {"1", "1.x", "1.2.3.4.5", "1.-2"})
		EXPECT_THROW(HwUtils::CompareAppVersions(text, ""), engine::Exception) << text;
}

} // namespace
