using System.Numerics;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A player's car as a convoy sees it.</summary>
public interface IFormationView
{
    ConvoyPlace Convoy { get; }

    /// <summary>The convoy that moves it; 0 for none.</summary>
    int TeamId
    {
        get => Convoy.TeamId;
        set => Convoy.TeamId = value;
    }

    /// <summary>The car is loaded. One that is not leaves the convoy.</summary>
    bool Valid { get; }

    /// <summary>Where a follower has to be; set each frame.</summary>
    Sample CurState
    {
        get => Convoy.State;
        set => Convoy.State = value;
    }

    Vector3 Pos => Transform()?.Position ?? default;

    /// <summary>What the car does now: where it is seen, and the rest as its driver last told it.</summary>
    PositionModel PositionModel => Transform() is not { } car
        ? default
        : Data().Position.GetPositionModel() with { Tick = 0, Position = car.Position, Rotation = car.Rotation };

    FormationRole Role => Convoy.Role;

    // A wheel of each axle, and what these are without a tuning: by that cars differ in height and lean.
    WheelCollider? wcF => FormationCars.Front(Car());

    WheelCollider? wcB => FormationCars.Back(Car());

    /// <summary>Metres.</summary>
    (float Front, float Back) WheelRadius => FormationCars.Radius(Car());

    /// <summary>Metres and radians.</summary>
    (float Height, float Angle) WheelOffset => FormationCars.Offset(Car());

    /// <summary>The one that is seen; none while it is not loaded.</summary>
    ICar? Car();

    Engine.Transform? Transform();

    PlayerModelData Data();

    void SetFollowModeEnable(bool enable, bool isMyTeam);

    void SetBeFollowedModeEnable(bool enable, bool isMyTeam);

    void SetCollidersEnabled(bool enable);
}
