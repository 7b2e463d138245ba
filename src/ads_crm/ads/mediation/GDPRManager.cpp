/*
 * Passes the mediation's consent notifications on to listeners kept per event type. The
 * constructor subscribes and the destructor unsubscribes; in between, each private handler packs
 * its arguments into an event record and hands it to FireEvent, which finds the listeners by the
 * record's type. A record lasts only as long as its firing, so a listener has to copy what it
 * wants to keep.
 */
#include "ads_crm/ads/mediation/GDPRManager.h"

#include "engine/core/Exception.h"
#include "engine/text/Format.h"

#include <algorithm>

using engine::Format;
using engine::ToText;

std::string GDPREventData::ToString() const {
	return Format("GDPREvent(Type={0})", ToText(Type));
}

std::string GDPREventErrorData::ToString() const {
	return Format("GDPREventErrorData(Type={0}, ErrorMessage={1})", ToText(Type), ErrorMessage);
}

std::string GDPREventStatusChangedData::ToString() const {
	return Format("GDPREventStatusChangedData(OldStatus={0}, NewStatus={1}, CanCollectPersonalInformation={2})",
				  ToText(OldStatus), ToText(NewStatus), CanCollectPersonalInformation);
}

GDPRManager::GDPRManager() {
	AdMediation::OnConsentStatusChanged.Add({this, &GDPRManager::OnConsentStatusChanged});
	AdMediation::OnConsentDialogLoaded.Add({this, &GDPRManager::OnConsentDialogLoaded});
	AdMediation::OnConsentDialogFailed.Add({this, &GDPRManager::OnConsentDialogFailed});
	AdMediation::OnConsentDialogShown.Add({this, &GDPRManager::OnConsentDialogShown});
}

GDPRManager::~GDPRManager() {
	// Each pair of object and method has to match the one given in the constructor, so a
	// notification added there needs its line here.
	AdMediation::OnConsentStatusChanged.Remove({this, &GDPRManager::OnConsentStatusChanged});
	AdMediation::OnConsentDialogLoaded.Remove({this, &GDPRManager::OnConsentDialogLoaded});
	AdMediation::OnConsentDialogFailed.Remove({this, &GDPRManager::OnConsentDialogFailed});
	AdMediation::OnConsentDialogShown.Remove({this, &GDPRManager::OnConsentDialogShown});
}

std::string GDPRManager::ToString() const {
	// The last figure counts the event types that have listeners, not the listeners: three on one
	// type give 1.
	return Format("GDPRManager(IsApplicable={0}, CanCollectPersonalInfo={1}, CurrentConsentStatus={2}, "
				  "IsConsentDialogLoaded={3}, ShouldShowConsentDialog={4}) with {5} Event Binding",
				  IsApplicable(), CanCollectPersonalInfo(), ToText(CurrentConsentStatus()), IsConsentDialogLoaded(),
				  ShouldShowConsentDialog(), _eventStorage.size());
}

void GDPRManager::AddEventListener(GDPREvent type, Listener callback) {
	if (!callback)
		throw engine::Exception("The argument \"callback\" is missing.");
	_eventStorage[type].push_back(std::move(callback));
}

void GDPRManager::RemoveEventListener(GDPREvent type, const Listener &callback) {
	auto entry = _eventStorage.find(type);
	if (entry == _eventStorage.end())
		return;
	std::vector<Listener> &listeners = entry->second;
	// Only the first match goes, so a listener that was added twice is still called once per
	// firing after one removal.
	if (auto found = std::ranges::find(listeners, callback); found != listeners.end())
		listeners.erase(found);
	// An emptied list goes together with its key, which keeps ToString's count to the types in
	// use. The reference above is dead after this.
	if (listeners.empty())
		_eventStorage.erase(entry);
}

void GDPRManager::OnConsentStatusChanged(AdMediation::ConsentStatus oldStatus, AdMediation::ConsentStatus newStatus,
										 bool canCollectPersonalInformation) {
	FireEvent(GDPREventStatusChangedData(oldStatus, newStatus, canCollectPersonalInformation));
}

void GDPRManager::OnConsentDialogLoaded() {
	FireEvent(GDPREventData(GDPREvent::ConsentDialogLoaded));
}

void GDPRManager::OnConsentDialogFailed(const std::string &error) {
	FireEvent(GDPREventErrorData(GDPREvent::ConsentDialogFailed, error));
}

void GDPRManager::OnConsentDialogShown() {
	FireEvent(GDPREventData(GDPREvent::ConsentDialogShown));
}

// A listener may end the manager itself.
void GDPRManager::FireEvent(const GDPREventData &data) {
	auto entry = _eventStorage.find(data.Type);
	if (entry == _eventStorage.end())
		return;
	// Tested before each call, so that the remaining listeners are skipped once one of them has
	// destroyed the manager.
	engine::Ref<GDPRManager> self(this);
	// The loop runs over a copy, because a listener that adds or removes others may move the
	// stored list or erase its entry.
	for (const Listener &listener : std::vector(entry->second))
		if (self)
			listener(*this, data);
}
