/*
 * Measures frame rate and ping while the game runs and sends the averages as one DeviceMetrics
 * event per window. Init hooks CalculateRealtimeFramerate to the update loop and OnPingUpdate to
 * two ping events. The frame method closes the window and triggers the report, which then clears
 * the ping sums. Release must follow Init to end both.
 */
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Sdk;

/// <summary>Reports once a minute of play how fast frames and server answers came.</summary>
public sealed class ThinkingDataImp_Logic
{
    private const float UploadIntervalSeconds = 60;

    private readonly Lifetime _life = new();
    private ITimeTicket? _update;
    private float _windowSeconds;
    private int _windowFrames;
    private float _frameRate;
    private float _pingSumMs;
    private int _pingCount;

    public void Init()
    {
        _update = Kernel.TimeMachine.RegisterUpdate(CalculateRealtimeFramerate);
        _life.Listen(EventName.PING_TIME_UPDATE, OnPingUpdate);
        _life.Listen(UIEventName.PingTimeUpdate, OnPingUpdate);
    }

    public void Release()
    {
        _update?.Dispose();
        _life.End();
    }

    public void OnPingUpdate(long ping)
    {
        // Pings are also added while the game is paused, when no frames are counted.
        _pingSumMs += ping;
        _pingCount++;
    }

    public void CalculateRealtimeFramerate(float deltaTime)
    {
        // A paused or slowed game tells nothing about the device.
        if (Clock.TimeScale < 1)
        {
            return;
        }

        _windowFrames++;
        _windowSeconds += deltaTime;
        if (_windowSeconds >= UploadIntervalSeconds)
        {
            // Divides by the time really counted, which may run a little over 60: 1800 frames in
            // 60.02 seconds give 29.99, which is sent as 29.
            _frameRate = _windowFrames / _windowSeconds;
            _windowFrames = 0;
            _windowSeconds = 0;
            EventDeviceMetrics();
        }
    }

    /// <summary>
    /// Without a single ping the delay is sent as 0, which also avoids dividing by zero. Pings of
    /// 40, 60 and 95 give 195 / 3 = 65.
    /// </summary>
    public void EventDeviceMetrics()
    {
        ThinkingDataImp.Track("DeviceMetrics", new()
        {
            ["game_type"] = Const.GameType,
            ["delay_time"] = _pingCount == 0 ? 0 : (int)(_pingSumMs / _pingCount),
            ["fps_num"] = (int)_frameRate,
            ["graphics"] = Kernel.LocalSave.GetInt(SettingsKey.Graphics),
        });
        _pingSumMs = 0;
        _pingCount = 0;
    }
}
