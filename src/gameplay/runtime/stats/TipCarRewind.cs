using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Tells where cars get stuck.</summary>
internal sealed class TipCarRewind
{
    private readonly Lifetime _match = new();

    public void Begin() => _match.Listen(EventName.TIP_CAR_REWIND, Tell);

    public void End() => _match.End();

    private static void Tell()
    {
        if (PlayManager.OwnCar is { } car)
        {
            Vector3 at = car.Transform.Position;
            InGameTrackUtil.TipCarRewind(car.Uid(), DataUtils.circleData?.Level.Value ?? -1, FormattableString.Invariant($"({at.X:F2},{at.Y:F2},{at.Z:F2})"));
        }
    }
}
