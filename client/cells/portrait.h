// The face of a player or a tenant: <Portrait name="owner" look="face" width="30" height="30"/>
#pragma once

#include "client/assets/asset_bundler_loader.h"

namespace game {
struct ZVDivision;
struct ZVTenantDesign;
}  // namespace game

namespace client {

// Empty until the picture is there. One that arrives for somebody shown earlier is dropped.
class Portrait : public engine::Image {
public:
    void ShowPlayer(const std::string& userId);
    void ShowTenant(const game::ZVTenantDesign& design, const game::ZVDivision* home);  // a friend has their own face
    void Clear();

private:
    std::shared_ptr<CompletionHandler> download_;
};

// A friend goes by their own name.
std::string NameOfTenant(const game::ZVTenantDesign& design, const game::ZVDivision* home);

}  // namespace client
