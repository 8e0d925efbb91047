using System.Globalization;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Large figures: "10" counts from 9 to 0.</summary>
public sealed class CountDownGameTipItem : GameTipItem
{
    protected override bool Waits => false;

    protected override float Seconds => int.TryParse(Content, NumberStyles.None, CultureInfo.InvariantCulture, out int seconds) ? seconds : 0;

    protected override string TextAt(int second) => $"{(int)Seconds - 1 - second}";
}
