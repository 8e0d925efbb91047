using System.Collections;
using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.World;

/// <summary>A wire between two poles: when one of them breaks, that end comes down.</summary>
internal sealed class HangingWire : Component
{
    /// <summary>Metres between the poles that its mesh is made for.</summary>
    public const float Length = 48;

    /// <summary>Metres that an end can fall.</summary>
    private const float Height = 7.5f;

    private const float Gravity = 9.81f;

    /// <summary>Metres around a pole's foot.</summary>
    private const float Near = 1;

    // The feet of its poles, and how far each end has come down.
    private readonly Vector3[] _feet = new Vector3[2];
    private readonly float[] _fallen = new float[2];

    /// <summary>Wires are used again: now it hangs elsewhere.</summary>
    protected override void OnEnabled()
    {
        _fallen.AsSpan().Clear();
        this.ListenWhileEnabled(EventName.ON_THING_BROKEN, OnThingBroken);
    }

    private void OnThingBroken(Vector3 place)
    {
        if (_fallen is [0, 0])
        {
            _feet[0] = Transform.TransformPoint(new Vector3(0, 0, -Length / 2));
            _feet[1] = Transform.TransformPoint(new Vector3(0, 0, Length / 2));
        }

        for (int end = 0; end < _feet.Length; end++)
        {
            if (_fallen[end] == 0 && Vector3.DistanceSquared(_feet[end], place) < Near * Near)
            {
                StartRoutine(Fall(end));
            }
        }
    }

    private IEnumerator Fall(int end)
    {
        for (float speed = 0; _fallen[end] < Height;)
        {
            speed += Gravity * Clock.DeltaTime;
            _fallen[end] = MathF.Min(Height, _fallen[end] + (speed * Clock.DeltaTime));
            Vector3 from = _feet[0] - (Vector3.UnitY * _fallen[0]);
            Vector3 way = _feet[1] - (Vector3.UnitY * _fallen[1]) - from;
            Transform.SetPose(from + (way / 2), Rotations.LookRotation(way));
            Transform.LocalScale = new Vector3(1, 1, way.Length() / Length);
            yield return null;
        }
    }
}
