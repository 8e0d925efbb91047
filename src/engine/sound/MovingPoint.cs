using System.Numerics;

namespace Tovan.Engine.Sound;

/// <summary>Where an ear or a sound is and how fast it moves, which shifts the pitch of what passes by.</summary>
public struct MovingPoint
{
    /// <summary>Faster than this, it was put somewhere else instead of moving there. Metres a second.</summary>
    private const float FastestMove = 150;

    public Vector3 Position;
    public Vector3 Velocity;

    public void MoveTo(Vector3 position, float seconds)
    {
        if (seconds > 0)
        {
            Vector3 velocity = (position - Position) / seconds;
            Velocity = velocity.LengthSquared() < FastestMove * FastestMove ? velocity : default;
        }

        Position = position;
    }
}
