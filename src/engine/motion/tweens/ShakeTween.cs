using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Motion;

/// <summary>Throws a node about its place, less and less, and leaves it where it was.</summary>
internal sealed class ShakeTween(Transform node, Vector3 strength, float perSecond, float seconds) : Tween(seconds, node)
{
    private Vector3 _offset;

    private protected override void Step(float before, float now, float way)
    {
        // Only the own offset is taken back, so that the node may be moved meanwhile.
        Vector3 rest = node.LocalPosition - _offset;
        float left = Seconds > 0 ? 1 - (now / Seconds) : 0;
        float at = now * perSecond;
        _offset = strength * left * new Vector3(Noise(at, 1.5f), Noise(at, 21.5f), Noise(at, 41.5f));
        node.LocalPosition = rest + _offset;
    }

    private protected override void OnClosed()
    {
        if (node)
        {
            node.LocalPosition -= _offset;
        }
    }

    private static float Noise(float at, float row) => (MathEx.PerlinNoise(at + 0.37f, row) - 0.5f) * 2;
}
