namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A line that counts the seconds of its time, down to 0.</summary>
public sealed class CountDownAlarmTipItem : GameTipItem
{
    protected override bool Waits => false;

    protected override float Seconds => (int)Data.LifeTime + 1;

    protected override string TextAt(int second) => Texts.Of(Data.Content, (int)Data.LifeTime - second);
}
