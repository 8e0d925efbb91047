using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Tells the server how long the player stays at each of the places.</summary>
public sealed class AreaPartition : RoamItem
{
    private readonly List<(Types Type, Bounds[] Boxes)> areas = [];
    private Types curType;
    private float areaTime;

    public enum Types
    {
        RacingTrack,
        JumpingBoard,
        Drifting,
        Bowling,
        Town,
        Football,
        DrivingTrack,
        ParkingLot,
        Carnival,
    }

    /// <summary>None of the kinds that cars do something with.</summary>
    public override EInteractItem ItemType => EInteractItem.MarkerPoint;

    /// <summary>Earlier ones hide later ones.</summary>
    public List<Config> Configs { get; set; } = [];

    protected override void OnStarted()
    {
        foreach (Config config in Configs)
        {
            areas.Add((config.Type, [.. config.Transform!.GetComponentsInChildren<BoxCollider>().Select(BoundsOf)]));
        }
    }

    protected override void OnPhysicsStep()
    {
        if (CarManager.Instance?.Car is not { } car || !CarUtil.IsAlive(car))
        {
            return;
        }

        if (Find(car.LogicTransform.Position) is { } type && type != curType)
        {
            GameLogicConnection.Inst?.RequestReportAreaDuration(NameOf(curType), areaTime, null);
            curType = type;
            areaTime = 0;
        }

        areaTime += Clock.FixedStep;
    }

    /// <summary>What the server calls it.</summary>
    private static string NameOf(Types type) => type switch
    {
        Types.RacingTrack => "ROZU赛道",
        Types.JumpingBoard => "跳台",
        Types.Drifting => "漂移",
        Types.Bowling => "保龄球",
        Types.Town => "城镇",
        Types.Football => "足球场",
        Types.DrivingTrack => "驾驶赛道",
        Types.ParkingLot => "停车场",
        Types.Carnival => "嘉年华",
        _ => "",
    };

    /// <summary>Nothing shall touch the boxes: they are switched off, and such have no bounds of their own.</summary>
    private static Bounds BoundsOf(BoxCollider box) => new Bounds(box.Centre, box.Size / 2).Transformed(Matrix4.FromNumerics(box.Transform.LocalToWorld));

    private Types? Find(Vector3 place)
    {
        foreach ((Types type, Bounds[] boxes) in areas)
        {
            foreach (Bounds box in boxes)
            {
                if (box.Contains(place))
                {
                    return type;
                }
            }
        }

        return null;
    }

    /// <summary>A place, and what has its boxes below it.</summary>
    [ContentRecord]
    public sealed class Config
    {
        public Types Type { get; set; }

        public SceneObject? Transform { get; set; }
    }
}
