using Tovan.Engine.Maths;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.World;
using Key = Tovan.Engine.Key;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>A player who does what no match is made for.</summary>
internal sealed class Misfit(Misfit.Habit habit) : Person
{
    private readonly Hands _hands = new();
    private readonly HeldKeys _keys = new();

    public enum Habit
    {
        StandsStill,
        FleesFromEverybody,
        DrivesInCircles,
        Reverses,
        DivesIntoTheGorge,
        StaysInTheStorm,
    }

    protected override void Drive(CarController car, PlayerModelData self)
    {
        Vector3 here = car.Transform.Position;
        switch (habit)
        {
            case Habit.FleesFromEverybody:
                Vector3 nearest = DataUtils.PlayerDatas.Values.Where(player => !player.IsSelf && player.IsAlive())
                    .Select(static player => player.Position.Position.ToVector3()).DefaultIfEmpty().MinBy(place => Vector3.DistanceSquared(place, here));
                _hands.Drive(car, here + (Vectors.Normalise(Vectors.Flat(here - nearest)) * 100));
                break;
            case Habit.DrivesInCircles:
                _keys.Hold(Key.W, true);
                _keys.Hold(Key.D, true);
                break;
            case Habit.Reverses:
                _keys.Hold(Key.S, true);
                break;
            case Habit.DivesIntoTheGorge:
                _hands.Drive(car, Bottom(here));
                break;
            case Habit.StaysInTheStorm:
                Vector3 centre = DataUtils.circleData?.AfterCenter.ToVector3() ?? default;
                _hands.Drive(car, here + (Vectors.Normalise(Vectors.Flat(here - centre)) * 100));
                break;
        }
    }

    /// <summary>Of the deepest river, where it is nearest.</summary>
    private static Vector3 Bottom(Vector3 from) =>
        WorldLand.Land.Relief!.Rivers.MaxBy(static one => one.River.Depth).Line.Select(static at => Vectors.FromMap(at, 0)).MinBy(at => Vectors.Flat(at - from).LengthSquared());
}
