// Buys for real money: the device's shop takes the payment, and the game server hands out the goods for its receipt.
// A receipt is kept until the server has answered for it, also over a restart.
#pragma once

#include <deque>

#include "client/frame/game_scene_controller.h"
#include "design/tables/sales.h"
#include "engine/app.h"

namespace game {
struct SalePurchaseResponse;
enum class ApiState : int32_t;
}  // namespace game

namespace client {

struct KeptReceipt;

class IAPManager : public SingletonBehaviour<IAPManager> {
public:
    using Failure = engine::Purchases::Failure;

    game::Ref<game::ZVSaleBundle> CurrentSaleBundle;  // what a screen was last about to buy
    engine::Signal purchaseStarted;                   // one of the others follows
    engine::Event<std::string> purchaseCompleted;     // the product, whose goods are here
    engine::Event<std::string, Failure> purchaseFailed;

    IAPManager();
    ~IAPManager() override;

    void Buy(const std::string& product);
    void PurchaseFailed(const std::string& product, Failure reason);

    void SingletonAwake() override;
    void OnUpdate(const engine::Frame& frame) override;

private:
    void Paid(const std::string& product, const std::string& receipt);
    void Send(const game::Ref<KeptReceipt>& receipt);
    void Answered(const game::Ref<KeptReceipt>& receipt, const game::SalePurchaseResponse& answer,
                  game::ApiState state);
    void Forget(const KeptReceipt& receipt);
    void Save() const;

    base::List<KeptReceipt> receipts_ = base::Empty;
    game::Ref<const KeptReceipt> awaited_;  // the player looks on
    double notBefore_ = 0, pause_ = 0;      // between two tries, in seconds
};

}  // namespace client
