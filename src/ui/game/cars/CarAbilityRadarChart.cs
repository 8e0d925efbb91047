using cfg;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>The six abilities of a car as a hexagon, with a badge at each that stands out.</summary>
public sealed class CarAbilityRadarChart : Component
{
    private const int BadgeAbove = 85;

    private CarConfig? carConfig;

    public PolygonUIMesh? CarAbility { get; set; }

    // Clockwise from the top, while the corners of the hexagon run the other way.
    public Transform? topUI0 { get; set; }

    public Transform? topUI1 { get; set; }

    public Transform? topUI2 { get; set; }

    public Transform? topUI3 { get; set; }

    public Transform? topUI4 { get; set; }

    public Transform? topUI5 { get; set; }

    public CarConfig? CarConfig => carConfig;

    public void UpdateInfo(CarConfig row)
    {
        carConfig = row;
        ReadOnlySpan<int> ratings =
            [row.CapabilitySpeed, row.CapabilityAcceleration, row.CapabilityTurn, row.CapabilityCross, row.CapabilityBrake, row.CapabilityDrift];
        CarAbility!.Initialize(ratings.Length);
        for (int i = 0; i < ratings.Length; i++)
        {
            CarAbility.SetAblityValue(i, ratings[i] / 100f);
        }

        CarAbility.MarkStale();
        ShowTopByCarAbility(topUI0, row.CapabilitySpeed > BadgeAbove);
        ShowTopByCarAbility(topUI1, row.CapabilityDrift > BadgeAbove);
        ShowTopByCarAbility(topUI2, row.CapabilityBrake > BadgeAbove);
        ShowTopByCarAbility(topUI3, row.CapabilityCross > BadgeAbove);
        ShowTopByCarAbility(topUI4, row.CapabilityTurn > BadgeAbove);
        ShowTopByCarAbility(topUI5, row.CapabilityAcceleration > BadgeAbove);
    }

    public static void ShowTopByCarAbility(Transform? badge, bool isTop) => badge.SetActive(isTop);
}
