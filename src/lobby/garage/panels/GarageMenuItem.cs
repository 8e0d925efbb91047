using cfg;
using Tovan.Engine;
using Tovan.Vantorra.TovanUIExtend;
using Pictures = Tovan.Vantorra.TovanUIExtend.Common.UIUtils;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The tab of one kind of car.</summary>
public sealed class GarageMenuItem(string name, Transform parent, Transform tf, CarType type) : TabItem(name, parent, tf, null)
{
    private const string Atlas = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Garage/Atlas/";

    private readonly GarageTabParts _parts = new(tf);

    public CarType Type { get; } = type;

    public override void HighLight(bool select)
    {
        base.HighLight(select);
        string? icon = Type switch
        {
            CarType.All => select ? "AllOn_Garage_L" : "All_Common_R",
            CarType.Racing => select ? "TrackOn_Garage_L" : "TrackOff_Garage_L",
            CarType.Balance => select ? "BalancedOn_Garage_L" : "BalancedOff_Garage_L",
            CarType.OffRoad => select ? "Off-roadOn_Garage_L" : "Off-roadOff_Garage_L",
            _ => null,
        };
        if (icon is not null)
        {
            _parts.Icon.Sprite = Pictures.GetSprite($"{Atlas}{icon}.png");
        }
    }
}
