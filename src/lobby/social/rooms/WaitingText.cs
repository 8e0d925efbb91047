using Qavi;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What guests of a room read until its owner starts: three texts in turn, whose dots grow; or that a match is still running.</summary>
internal sealed class WaitingText(TovanText label)
{
    private const float SecondsForEach = 1.5f;

    private readonly string[] _texts = [Texts.Of("RoomDetailPanel_7"), Texts.Of("RoomDetailPanel_8"), Texts.Of("RoomDetailPanel_5")];
    private float _seconds;
    private int _shown;

    public void Advance(float dt)
    {
        _seconds += dt;
        if (_seconds >= SecondsForEach)
        {
            _seconds -= SecondsForEach;
            _shown = (_shown + 1) % _texts.Length;
            label.Value = RoomRules.IsInMatch ? Texts.Of("Room.IsInMatch") : _texts[_shown];
        }
    }
}
