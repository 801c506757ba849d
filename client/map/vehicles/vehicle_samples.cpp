#include "client/app/samples.h"
#include "client/frame/widgets/live_view.h"
#include "client/map/hud/hud_samples.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/vehicles/jobs_list.h"
#include "client/map/vehicles/ride_panels.h"
#include "client/map/vehicles/road_marks.h"
#include "client/map/vehicles/vehicle_models.h"
#include "client/net/sample_data.h"
#include "design/tables/uber_job_design.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

void ShowVehicles(Object& parent, const SampleTexts&) {
    UseSampleData();
    Templates& templates = parent.GetRect()->GetScreen().templates;
    templates.Define("Garage", R"(<Object look="sky"><LiveView name="view"/></Object>)");
    Studio& studio = templates.Create("Garage", parent)->FindByName("view")->Find<LiveView>()->GetStudio();
    const auto park = [&](VehicleKind kind, Vec3 place, float turn, float size = 1) {
        Object& vehicle = studio.subject->AddChild("vehicle");
        vehicle.position = place;
        vehicle.scale = Vec3(size);
        vehicle.rotation = glm::angleAxis(glm::radians(turn), Vec3(0, 1, 0));
        Model& model = vehicle.Add<Model>(VehicleLevels(kind).front().shape);
        model.shading = Shading::kGlossy;
    };
    park(VehicleKind::kTaxi, {-1.6f, 5.5f, 0}, 40);
    park(VehicleKind::kTaxi, {1.6f, 5.5f, 0}, 200);
    park(VehicleKind::kCargo, {-1.7f, 1.4f, 0}, 40);
    park(VehicleKind::kCargo, {1.7f, 1.4f, 0}, 205);
    park(VehicleKind::kDelivery, {-1.7f, -2.9f, 0}, 40);
    park(VehicleKind::kTruck, {1.7f, -2.9f, 0}, 205);
    park(VehicleKind::kCar, {-1.6f, -5.8f, 0}, 40);
    park(VehicleKind::kSportsCar, {1.6f, -5.8f, 0}, 40);
    park(VehicleKind::kBicycle, {-1.5f, -8.6f, 0}, 60, 1.8f);
    park(VehicleKind::kRacingBike, {1.5f, -8.6f, 0}, 60, 1.8f);
    park(VehicleKind::kScooter, {-1.5f, -11.2f, 0}, 50, 1.8f);
    park(VehicleKind::kKickScooter, {.4f, -11.2f, 0}, 50, 1.8f);
    park(VehicleKind::kCourier, {2.3f, -11.2f, 0}, 40, 1.1f);
    studio.Frame({0, -1.5f, 0}, 22, 0, 12);
}

void ShowStops(Object& parent, const SampleTexts&) {
    UseSampleData();
    Templates& templates = parent.GetRect()->GetScreen().templates;
    templates.Define("Garage", R"(<Object look="sky"><LiveView name="view"/></Object>)");
    Studio& studio = templates.Create("Garage", parent)->FindByName("view")->Find<LiveView>()->GetStudio();
    for (const bool isDrop : {false, true}) {
        Object& stop = studio.subject->AddChild("stop");
        stop.position.x = isDrop ? 5 : -5;
        AddRoadPin(stop, isDrop);
    }
    studio.Frame({0, 9, 0}, 32, 0, 10);
}

void ShowJob(JobsScrollCellController& cell, const std::string& design, const SampleTexts&) {
    UseSampleData();
    const auto job = std::make_shared<ZVUserUberJob>();
    job->uberJobDesignId = design;
    cell.UpdateCell(job, 0);
}

}  // namespace

void AddVehicleSamples(Samples& samples) {
    samples.Add("Vehicles on show", ShowVehicles);
    samples.Add("Stops of a ride job", ShowStops);
    samples.Add("UberControlPanel", [](UberControlPanel&, const SampleTexts&) {});
    for (const std::string design : {"pizzadash", "pianomove"})
        samples.Add("JobCell " + design, [design](JobsScrollCellController& cell, const SampleTexts& texts) {
            ShowJob(cell, design, texts);
        });
}

}  // namespace client
