using Tovan.Core;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>How far the car flies, and has flown.</summary>
internal sealed class Leap : GameWidget
{
    private const double SecondsToRead = 3;

    private readonly ShownNumber _current;
    private readonly ShownNumber _best;
    private float best;

    /// <summary>It has come to a metre. A wheel that only bounces at the foot of a ramp makes no leap.</summary>
    private bool _counts;

    public Leap(GameFreeRoamPanel panel) : base(panel, panel.Leap)
    {
        _current = new ShownNumber(panel.LeapNow, "{0} m");
        _best = new ShownNumber(panel.LeapBest, "{0} m");
        this.Listen(UIEventName.SetLeapActive, isFlying =>
        {
            if (!isFlying && _counts)
            {
                HideLater(SecondsToRead).Forget();
            }

            _counts = false;
        });
        this.Listen(UIEventName.UpdateLeapDistance, SetData);
        _best.Set(0);
    }

    private void SetData(float distance)
    {
        int metres = (int)MathF.Round(distance);
        if (metres > 0 && !_counts)
        {
            _counts = true;
            SetActive(true);
        }

        if (_counts)
        {
            _current.Set(metres);
        }

        if (distance > best)
        {
            best = distance;
            _best.Set(metres);
        }
    }
}
