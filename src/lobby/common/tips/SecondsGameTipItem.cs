using System.Globalization;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A line that tells how many seconds are left. They run on while it shows or waits, and with them it ends.</summary>
public class SecondsGameTipItem : GameTipItem
{
    private readonly double _toldAt = Clock.Time;

    protected override float Seconds => Left > 0 ? base.Seconds : 0;

    /// <summary>Those that are left: after larger words in its place it says at once how many.</summary>
    protected override int Second => Left;

    private int Left => int.TryParse(FirstText, NumberStyles.None, CultureInfo.InvariantCulture, out int seconds) ? seconds - (int)(Clock.Time - _toldAt) : 0;

    protected override string TextAt(int second) => Texts.Of(Data.Content, second);
}
