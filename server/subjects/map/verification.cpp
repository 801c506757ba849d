// What the first visitor tells of a building is measured again by players nearby. Their verdicts are kept with the
// place.
#include "api/property/place_service.h"
#include "design/names/storage_names.h"
#include "model/map/place.h"
#include "model/others/shared_user.h"
#include "server/subjects.h"

namespace server {
namespace {

void PlaceVerify(Player& player, const PlaceVerifyRequest& request, PlaceVerifyResponse& answer) {
    const VerifyStatus verdict = request.verifyStatus;
    Require(verdict == VerifyStatus::Approved || verdict == VerifyStatus::Denied, "There is no such verdict.");
    const auto place = player.FindPlace(request.googlePlaceId);
    const auto isPlayer = [&](const ZVPlaceVerifier& asked) { return asked.userId == player.user.userId; };
    const auto verifier =
        Required(place ? FindFirst(place->verifiers, isPlayer) : nullptr, "You were not asked about this building.");
    answer.googlePlaceId = place->googlePlaceId;
    if (verifier->verifyStatus != VerifyStatus::Pending) return;
    verifier->verifyStatus = verdict;
    if (verdict == VerifyStatus::Approved) place->lastVerifiedDate = player.UtcNow();
    player.call.places.Put(place);
}

}  // namespace

// Anybody can read who was asked, so it is only those who do not mind being seen there.
void AskToVerify(Player& explorer, ZVPlace& place, const PlaceVerifyMessage& told) {
    for (const auto& other : OthersIn(explorer, place.regionCellId)) {
        if (std::ssize(place.verifiers) >= explorer.Config().placeVerifierUserCount) return;
        const auto verifier = std::make_shared<ZVPlaceVerifier>();
        verifier->userId = other->userId;
        place.verifiers.Edit().push_back(verifier);
        explorer.call.Announce(PusherHelper::PrivateUserChannelName(other->userId), MessageType::PlaceVerification,
                               told);
    }
}

void AddVerificationOperations(Operations& operations) { operations.Add(api::placeVerify, PlaceVerify); }

}  // namespace server
