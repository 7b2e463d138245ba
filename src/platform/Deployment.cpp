#include "platform/Deployment.h"

const Deployment &Deployment::Get() {
	static const Deployment local;
	return local;
}
