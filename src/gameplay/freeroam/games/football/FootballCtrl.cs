using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Remembers how the player's car last touched the ball.</summary>
public sealed class FootballCtrl : Component
{
    private Vector3 _touchedAt;

    /// <summary>Where the touch ended.</summary>
    [Transient]
    public Vector3 lastContactPosition { get; private set; }

    [Transient]
    public ContactAreaEnum lastLocalPlayerContactArea { get; private set; }

    /// <summary>The car's turning, radians a second.</summary>
    [Transient]
    public Vector3 lastLocalPlayerContactAngelSpeed { get; private set; }

    protected override void OnContactEntered(Contact contact) => Note(contact);

    protected override void OnContactStayed(Contact contact) => Note(contact);

    protected override void OnContactExited(Contact contact)
    {
        if (contact.OtherObject.GetComponentInParent<CarController>() is { } car && car.IsSelfCar())
        {
            lastContactPosition = _touchedAt;
            lastLocalPlayerContactArea = car.GetPositionArea(_touchedAt);
            lastLocalPlayerContactAngelSpeed = car.RB.AngularVelocity;
        }
    }

    /// <summary>A touch that has ended has no points any more.</summary>
    private void Note(Contact contact) => _touchedAt = contact.PointCount > 0 ? contact.GetPoint(0).Point : Transform.Position;
}
