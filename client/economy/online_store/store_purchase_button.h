// The device's shop as a button: it shows a product's price there, and buys it.
//
//     <StorePurchaseButton name="storeButton"><Label name="priceText"/></StorePurchaseButton>
#pragma once

#include "client/economy/online_store/iap_manager.h"
#include "engine/app.h"

namespace client {

class StorePurchaseButton : public engine::Component {
public:
    std::string productId;

    // Where something else starts the purchase, it only shows the price.
    void Show(const std::string& product, bool canBuy) {
        productId = product;
        canBuy_ = canBuy;
        priceText->SetText(engine::App::Current().services.purchases.Price(product));
    }
    void Buy() {
        if (canBuy_ && !productId.empty()) IAPManager::Instance()->Buy(productId);
    }
    void Bind(engine::Binder& binder) override { BIND(binder, priceText); }

private:
    engine::Handle<engine::Label> priceText;
    bool canBuy_ = false;
};

}  // namespace client
