using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Qavi;

/// <summary>Shakes its element around its place.</summary>
public sealed class ShakeUI : Component
{
    private bool isShaking;
    private Vector2 originPos;
    private Vector2 curPos;
    private Vector2 targetPos;

    public bool IsShaking => isShaking;

    /// <summary>Canvas units to either side.</summary>
    public float shakePower { get; set; } = 4;

    /// <summary>How often it could go to its side in a second.</summary>
    public float shakeSpeed { get; set; } = 30;

    public RectTransform OwnRectTransform => (RectTransform)Transform;

    public void StartShake()
    {
        if (!isShaking)
        {
            isShaking = true;
            originPos = curPos = targetPos = OwnRectTransform.AnchoredPosition;
        }
    }

    public void StopShake()
    {
        if (isShaking)
        {
            isShaking = false;
            OwnRectTransform.AnchoredPosition = originPos;
        }
    }

    protected override void OnFrame()
    {
        if (!isShaking)
        {
            return;
        }

        if (Vector2.DistanceSquared(curPos, targetPos) < 1e-10f)
        {
            (float sin, float cos) = MathF.SinCos(RandomSource.Shared.Value * 2 * MathF.PI);
            targetPos = originPos + (new Vector2(cos, sin) * shakePower);
        }

        Vector2 way = targetPos - curPos;
        float most = Clock.DeltaTime * shakeSpeed * shakePower;
        curPos = way.Length() <= most ? targetPos : curPos + (Vector2.Normalize(way) * most);
        OwnRectTransform.AnchoredPosition = curPos;
    }
}
