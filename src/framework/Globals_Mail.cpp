// Feedback goes to the mailbox of this deployment, through the device's own mail program. Without a mailbox the letter
// opens with no address.
#include "foundation/Globals.h"
#include "platform/Deployment.h"
#include "platform/Links.h"

namespace Globals {

namespace {

void SendFeedbackEmail(std::string_view subject, std::string_view body) {
	std::string address = "mailto:" + Deployment::Get().support_mailbox;
	Links::Open(address + "?subject=" + BetterEscapeURL(subject) + "&body=" + BetterEscapeURL(body));
}

} // namespace

void SendFeedbackEmail_General(std::string_view emailSubject) {
	SendFeedbackEmail(emailSubject, "Hi! I have some feedback about Wyrmhold:     ");
}

void SendFeedbackEmail_Negative() {
	SendFeedbackEmail("Feedback for Wyrmhold", "Wyrmhold could be better. I wish that...    ");
}

} // namespace Globals
