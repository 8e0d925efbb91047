using System.Numerics;

namespace Vantorra.Logic.GoodGood;

/// <summary>Full turns in the air, over the side or over the bonnet.</summary>
public sealed class AirRoller360 : MultiplyScorer
{
    private float _rolled;
    private float _flipped;
    private int _level;

    public override void OnTakeOff() => _rolled = _flipped = _level = 0;

    public override void OnUpdate(float dt)
    {
        if (!System.IsFlying)
        {
            return;
        }

        // From the spin, not from angles: those jump when the car stands on its nose.
        Vector3 spin = Car.RB.AngularVelocity * (dt * 180 / MathF.PI);
        _rolled += Vector3.Dot(spin, Car.Transform.Forward);
        _flipped += Vector3.Dot(spin, Car.Transform.Right);
        int level = (int)(MathF.Max(MathF.Abs(_rolled), MathF.Abs(_flipped)) / 360);
        if (level > _level)
        {
            _level = level;
            RequestExecute(level);
            if (level >= Keys.Count)
            {
                // The next turn of a long flight counts as a first one again.
                OnTakeOff();
            }
        }
    }
}
