#pragma once

// Gifts that wait to be shown.
class CRMRedeemPopupQueue {};
