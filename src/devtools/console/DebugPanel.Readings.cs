/*
 * Feeds the live readings of the panel: frame rate, ping, and the positions of the car and its
 * destination. OnUpdate counts frames and seconds itself, while ping arrives through an event that
 * BeginReadings subscribes to. Positions are written only while ShowsPlaces is set, about once a
 * second, and at once when the toggle turns them on.
 */
using System.Globalization;
using System.Numerics;
using Tovan.Core;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Minimap;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Debug;

/// <content>How fast the game runs, how far its servers are, and where the car is.</content>
public sealed partial class DebugPanel
{
    private const float RateWindowSeconds = 0.5f;
    private const float PlaceSeconds = 1;
    private const long FairPingMs = 121;
    private const long BadPingMs = 301;

    private float _updateShowDeltaTime;
    private int _frameUpdate;
    private float _sincePlaces;

    internal bool ShowsPlaces { get; private set; }

    protected override void OnUpdate(float dt)
    {
        // The rate is an average over the window: 30 frames in 0.5 s show 60. Both counters
        // restart together, or frames and time would no longer cover the same span.
        _frameUpdate++;
        _updateShowDeltaTime += dt;
        if (_updateShowDeltaTime >= RateWindowSeconds)
        {
            TxtFPS.Value = (_frameUpdate / _updateShowDeltaTime).ToString("F0", CultureInfo.InvariantCulture);
            (_frameUpdate, _updateShowDeltaTime) = (0, 0);
        }

        _sincePlaces += dt;
        // The time runs on while the places are hidden; RefreshCoordDisplay sets it back, so a
        // refresh by the toggle also delays the next timed one by a full second.
        if (ShowsPlaces && _sincePlaces >= PlaceSeconds)
        {
            RefreshCoordDisplay();
        }
    }

    internal void OnShowCoordToggled(bool toggled)
    {
        ShowsPlaces = toggled;
        TxtSelfPos.SceneObject.SetActive(toggled);
        TxtDestPos.SceneObject.SetActive(toggled);
        if (toggled)
        {
            RefreshCoordDisplay();
        }
    }

    private static string Write(Vector3 place) => string.Create(CultureInfo.InvariantCulture, $"({place.X:F2}, {place.Y:F2}, {place.Z:F2})");

    private void BeginReadings()
    {
        foreach (Text reading in (ReadOnlySpan<Text>)[TxtPing, TxtSelfPos, TxtDestPos, TxtRid])
        {
            reading.Value = "";
        }

        this.Listen(EventName.PING_TIME_UPDATE, OnPingUpdate);
    }

    private void OnPingUpdate(long ping)
    {
        // Both limits are exclusive: 120 is green, 121 to 300 yellow, 301 and above red.
        TxtPing.Colour = ping < FairPingMs ? new Colour(0, 1, 0) : ping < BadPingMs ? new Colour(1, 0.92156863f, 0.015686275f) : new Colour(1, 0, 0);
        TxtPing.Value = string.Create(CultureInfo.InvariantCulture, $"Ping:{ping}ms");
    }

    /// <summary>What is missing leaves the last place there.</summary>
    private void RefreshCoordDisplay()
    {
        _sincePlaces = 0;
        if (CarManager.Instance?.Car is { } car)
        {
            TxtSelfPos.Value = Write(car.LogicTransform.Position);
        }

        if (MinimapItemMgr.Current?.GetMinimapControler<MarkPointControler>()?.CurrentDest is { IsDestroyed: false } goal)
        {
            TxtDestPos.Value = Write(goal.Position);
        }
    }
}
