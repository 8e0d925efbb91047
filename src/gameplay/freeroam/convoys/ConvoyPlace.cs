using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A player's place in a convoy: his role in it, and where it wants his car while he follows.</summary>
/// <param name="car">The one that the convoy moves; none while it is not loaded.</param>
public sealed class ConvoyPlace(Func<VehicleSimulator?> car)
{
    private Sample _state;

    /// <summary>The convoy that moves the car; 0 for none.</summary>
    public int TeamId { get; set; }

    public FormationRole Role { get; private set; }

    public bool IsFollowing => Role == FormationRole.Teammate;

    /// <summary>Set each frame; a follower's car goes there.</summary>
    public Sample State
    {
        get => _state;
        set
        {
            _state = value;
            if (IsFollowing && car() is { } follower)
            {
                follower.Follow(value);
                _state = value with { Velocity = follower.Velocity };
            }
        }
    }

    /// <param name="start">Where his car is now: there it waits until the convoy has come past.</param>
    public void Follow(PositionModel start)
    {
        _state = new Sample(start);
        Role = FormationRole.Teammate;
    }

    public void Lead(bool enable) => Role = enable ? FormationRole.Leader : FormationRole.None;

    public void DriveAlone() => Role = FormationRole.None;

    /// <summary>Lets a report to the server say where the convoy has the car. It keeps its number.</summary>
    public void WriteTo(PositionInfo report) =>
        report.From(new PositionModel(report.Tick, _state.Pos, _state.Velocity, _state.Rot, _state.AngularVelocity, _state.Horizontal, _state.DriveState));
}
