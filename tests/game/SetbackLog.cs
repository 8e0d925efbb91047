/*
 * Compares each locally driven computer car's reverse and rewind counters with those of the
 * previous call, and turns a rise into a tally and a line on the car's surroundings. Look must run
 * once per frame, since each call adds one fixed frame length to the driving time; ToString then
 * gives the totals above the collected lines.
 */
using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.World;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>Notes where computer drivers do not get on, and what holds them there.</summary>
internal sealed class SetbackLog
{
    /// <summary>
    /// Counters at the last look, by player Uid; a player not met before starts from (0, 0).
    /// </summary>
    private readonly Dictionary<int, (int Reversed, int Rewound)> _known = [];
    /// <summary>
    /// Reused by each Tell, so entries past the latest hit count are left over from earlier ones.
    /// </summary>
    private readonly Collider[] _near = new Collider[24];
    private readonly List<string> _lines = [];
    /// <summary>
    /// Seconds summed over the drivers: two cars driving for one minute make two.
    /// </summary>
    private double _driven;
    private int _backedOut;
    private int _carriedBack;

    /// <summary>After each frame.</summary>
    public void Look(double seconds)
    {
        if (PlayManager.Ins is not { } match)
        {
            return;
        }

        foreach (PlayerModelData player in DataUtils.PlayerDatas.Values)
        {
            if (match.view.GetPlayerView(player.Uid) is not AIPlayerView { carLogic: { IsLocalControl: true } car } || car.AIControl is not RouteAIControl driver)
            {
                continue;
            }

            (int reversed, int rewound) = _known.GetValueOrDefault(player.Uid);
            // Stored before the comparison, so one rise is told only once.
            _known[player.Uid] = (driver.ReverseCount, driver.RewindCount);
            _driven += driver.Finished ? 0 : WholeGame.FrameSeconds;
            // Tested first: when both counters rise in the same frame, only the carrying back is
            // counted.
            if (driver.RewindCount > rewound)
            {
                _carriedBack++;
                Tell(seconds, "is carried back", player, car, driver);
            }
            else if (driver.ReverseCount > reversed)
            {
                _backedOut++;
                Tell(seconds, "backs out", player, car, driver);
            }
        }
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{_backedOut} backed out, {_carriedBack} carried back in {_driven / 60:0} minutes of driving\n{string.Join('\n', _lines)}");

    private void Tell(double seconds, string what, PlayerModelData player, CarController car, RouteAIControl driver)
    {
        Vector3 here = car.Transform.Position;
        // Centred 1.5 ahead of the car and 1 up, so with radius 3 it reaches further ahead than
        // behind.
        int count = PhysicsWorld.OverlapSphere(here + (car.Transform.Forward * 1.5f) + Vector3.UnitY, 3, _near, Layers.Mask("Building", "EnvironmentItem", "CarBody", "AIDetection"));
        // Lazy: it runs only when the line is joined below, while the buffer still holds these
        // hits. Things without a CarController stay in; the car's own colliders drop out.
        IEnumerable<string> around = _near.Take(count).Where(one => one.SceneObject.GetComponentInParent<CarController>() != car).Select(Name).Distinct();
        Vector3 aim = car.Transform.InverseTransformPoint(driver.TargetPoint.Position);
        Vector3 ahead = Vectors.Flat(car.Transform.Forward) * 5;
        // Slope, not height: ground 1 higher at the point ahead gives 0.20.
        float rise = (WorldLand.Land.SurfaceAt(here.X + ahead.X, here.Z + ahead.Z) - WorldLand.Land.SurfaceAt(here.X, here.Z)) / 5;
        float human = Vectors.Flat(DataUtils.MyData!.GetView()!.Pos() - here).Length();
        _lines.Add(string.Create(CultureInfo.InvariantCulture,
            $"{seconds,6:0.0} {what} {player.Uid} {player.State} at {here.X:0} {here.Z:0}, up {car.Transform.Up.Y:0.0}, rise {rise:0.00}, {car.SpeedInHour:0} km/h, human {human:0} m off{(Eyes.See(here) ? ", SEEN" : "")}, aim {aim.X:0} {aim.Z:0}, came {driver.ProgressDistance:0} m; near: {string.Join(", ", around)}"));
    }

    private static string Name(Collider thing)
    {
        Transform at = thing.Transform;
        return at.Parent is { } parent ? $"{parent.SceneObject.Name}/{at.SceneObject.Name}" : at.SceneObject.Name;
    }
}
