using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.DeviceInfo;

/// <content>Draws a match more simply when it stays too slow.</content>
public sealed partial class DeviceInfoManager
{
    /// <summary>Slow seconds in a row until something is done.</summary>
    private const int PatienceSeconds = 30;

    private bool _autoGraphicsLevel;
    private double _lastUpdateFPSTime;
    private int _frames;
    private int _framesLowWarningCounter;

    /// <summary>Loads have the frames behind the loading screen for themselves: they tell nothing about the match.</summary>
    private bool _isLoading;

    public bool GetAutoGraphicsLevel() => _autoGraphicsLevel;

    public void SetAutoGraphicsLevel(bool enabled)
    {
        if (enabled == _autoGraphicsLevel)
        {
            return;
        }

        _autoGraphicsLevel = enabled;
        Kernel.LocalSave.SetInt(SettingsKey.AutoGraphicsLevel, enabled ? 1 : 0);
        if (enabled)
        {
            ClearAutoGraphicsLevelTimer();
        }
    }

    private static void Track(EGraphicsLevel levelAfter) => Kernel.Inst.GetModule<ISdk>()?.TrackEvent("GameAction", new()
    {
        ["game_type"] = Const.GameType,
        ["action"] = "触发画质降级",
        ["level"] = (int)levelAfter,
    });

    private void UpdateForAutoGraphicsLevel(float deltaTime)
    {
        // Systems hold back windows that nobody looks at.
        if (_isLoading || !App.HasFocus)
        {
            BeginSecond();
            return;
        }

        if (!_autoGraphicsLevel || _sceneEnum != SceneEnum.Game || (_match.GraphicsLevel == EGraphicsLevel.Smooth && !_match.ShadowEnabled))
        {
            return;
        }

        _frames++;
        if (Clock.RealTime - _lastUpdateFPSTime < 1)
        {
            return;
        }

        // Four fifths of what was asked for, rounded up.
        int threshold = ((Window.TargetFrameRate * 4) + 4) / 5;
        _framesLowWarningCounter = _frames < threshold ? _framesLowWarningCounter + 1 : 0;
        if (_framesLowWarningCounter >= PatienceSeconds)
        {
            _framesLowWarningCounter = 0;
            Simplify();
        }

        BeginSecond();
    }

    private void Simplify()
    {
        if (_match.GraphicsLevel == EGraphicsLevel.Smooth)
        {
            SetShadowEnabled(SceneEnum.Game, false);
            return;
        }

        EGraphicsLevel lower = _match.GraphicsLevel - 1;
        if (Kernel.Inst.GetModule<ITranslateManager>() is { } texts)
        {
            Kernel.Event.Invoke(UIEventName.CommonTip, texts.GetTranslation("DeviceInfoManager.cs_1"));
        }

        Track(lower);

        // A level brings its own values for everything. What is a matter of taste stays as the player has chosen it, and nothing becomes dearer.
        (RadialBlur blur, DynamicCamera camera, VehicleVFX dust) = (_curRadialBlur, _curDynamicCamera, _curVehicleVFX);
        (EFrameRateLevel frames, ResolutionLevel resolution, bool hasShadows) = (_match.FrameRateLevel, _match.Resolution, _match.ShadowEnabled);
        SetGraphicsLevel(SceneEnum.Game, lower);
        SetRadialBlur(blur);
        SetDynamicCamera(camera);
        SetVehicleVFX(dust);
        SetFrameRateLevel(SceneEnum.Game, frames);
        SetResolutionLevel(SceneEnum.Game, (ResolutionLevel)Math.Min((int)resolution, (int)_match.Resolution));
        SetShadowEnabled(SceneEnum.Game, hasShadows && _match.ShadowEnabled);
    }

    private void ClearAutoGraphicsLevelTimer()
    {
        BeginSecond();
        _framesLowWarningCounter = 0;
    }

    private void BeginSecond()
    {
        _lastUpdateFPSTime = Clock.RealTime;
        _frames = 0;
    }
}
