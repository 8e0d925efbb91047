/*
 * Gathers stateless actions for testing sound, voice, effects and rendering in a running game.
 * Each one reads or changes state that lives elsewhere: settings, graphics choices, the camera
 * system, the voice SDK or the car's body. Most have no result beyond a log line or the changed
 * state, and those that find no car, voice or camera system do nothing. The render setters share
 * Tenths, and the two for edge smoothing each pass on the other's current value.
 */
using System.Globalization;
using System.Numerics;
using SceneToolkit;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.DeviceInfo;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.FreeRoam;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Voice;
using Tovan.Voice.Rtc;

namespace Tovan.Vantorra.Debug;

/// <summary>Small switches that answer one question each: is it the sound, the tracks, the effect?</summary>
internal static class RuntimeTools
{
    /// <summary>
    /// A setting that was never stored counts as on; only a stored 0 means off.
    /// </summary>
    public static bool HasStormEffect =>
        !Kernel.Inst.GetModule<ISettings>()!.GetSetting(SettingsKey.PoisonCircle, out int isOn) || isOn != 0;

    public static int EdgeQuality => WorldRenderer.EdgeQuality ?? 0;

    /// <summary>
    /// Null if the voice module or its SDK is of another kind; the microphone methods then return
    /// without a word.
    /// </summary>
    private static RtcVoiceImplement? Voice => (Kernel.Inst.GetModule<IVoiceManager>() as VoiceManager)?.voiceSDK as RtcVoiceImplement;

    public static void SwitchEngineSounds()
    {
        CarSFX.enableEngineSound = !CarSFX.enableEngineSound;
        Kernel.Log.Info("CarSFX.enableEngineSound = {0}", CarSFX.enableEngineSound);
    }

    /// <summary>
    /// The choice is a pair, so the present length is handed back unchanged with the new switch.
    /// </summary>
    public static void EnableTireTracks(bool isOn) => GraphicsChoices.TireTracks.Set((isOn, GraphicsChoices.TireTracks.Value.Length));

    /// <summary>Hints that were understood come again.</summary>
    public static void ForgetHints() =>
        Kernel.LocalSave.DeleteFile(string.Create(CultureInfo.InvariantCulture, $"WeakGuideGlobalTimes_{Kernel.Inst.Account?.Uid ?? 0}_.json"));

    public static void LogMicrophones()
    {
        if (Voice is not { } voice || !MicrophonePermission.IsGranted)
        {
            return;
        }

        // Must come before VoiceCloud is read, which is taken as not null from here on.
        voice.InitVoiceCloud();
        VoiceDevices devices = voice.VoiceCloud!.Devices;
        Kernel.Log.Info("当前麦克风设备[{0}]:{1},{2}", voice.GetChannelName(), devices.CurrentMicrophone.Name, devices.CurrentMicrophone.Id);
        foreach (VoiceDevice device in devices.Microphones)
        {
            Kernel.Log.Info("获取到麦克风设备[{0}]:{1},{2}", voice.GetChannelName(), device.Name, device.Id);
        }
    }

    public static void UseFirstMicrophone()
    {
        if (Voice is not { } voice)
        {
            return;
        }

        voice.InitVoiceCloud();
        VoiceDevices devices = voice.VoiceCloud!.Devices;
        Kernel.Log.Info("获取到麦克风设备[{0}]:{1}", voice.GetChannelName(), devices.Microphones.Count);
        // The pattern also covers an empty list, and the switch is logged only if the device was
        // accepted.
        if (devices.Microphones is [var first, ..] && devices.TrySetMicrophone(first.Id))
        {
            Kernel.Log.Info("切换到默认麦克风设备[{0}]:{1},{2}", voice.GetChannelName(), first.Name, first.Id);
        }
    }

    public static void LogFeatures()
    {
        foreach (ScreenFeature feature in RPMgr.GetFeatureList())
        {
            Kernel.Log.Info($"feature: {feature.Name}\n");
        }
    }

    public static void LogGraphicsApi() => Kernel.Log.Info("Graphic API[SystemInfo]: OpenGL, " + Device.GraphicsName);

    /// <summary>Before the balls of the pitch, or where one would be in a match without.</summary>
    public static void MoveToFootballField()
    {
        // Needs a car with a physics body, since pose and speed are set on that body.
        if (CarManager.Instance?.Car is { RB: { } body })
        {
            Vector3 place = SceneObject.FindComponents<SimpleFootballField>().FirstOrDefault() is { } pitch
                ? pitch.Transform.Position + new Vector3(0, 0.1f, 20)
                : new Vector3(240, 0.1f, -114);
            body.SetPose(place, Rotations.FromEuler(-0.179f, 178.713f, 0));
            // Without this the car would arrive with the speed and spin it had before.
            body.Velocity = body.AngularVelocity = default;
            body.AngularDrag = 0;
        }
    }

    public static void CapParticles(string count)
    {
        // Digits with an optional sign are accepted; "", "1.5" or " 8" leave the level as it is.
        if (int.TryParse(count, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int most))
        {
            Global.GetSystem<ProfileSystem>()?.SetParticleSystemLevel(most);
        }
    }

    public static void SwitchStormEffect(bool isOn)
    {
        Kernel.Inst.GetModule<ISettings>()!.SetSetting(SettingsKey.PoisonCircle, isOn ? 1 : 0);
        // Switching off also ends an effect that is showing now; switching on only stores the
        // choice.
        if (!isOn)
        {
            VisualEffect.PoisonCircle.Disable();
        }
    }

    public static void SetRenderScale(float scale) => Global.CameraSys?.SetGlobalRenderScale(Tenths(scale, 0.1f));

    /// <summary>
    /// Quality and sharpness go through one call, so the current quality is sent along, or setting
    /// one would overwrite the other.
    /// </summary>
    public static void SetSharpness(float sharpness) => Global.CameraSys?.SetTemporalAALevel((byte)EdgeQuality, Tenths(sharpness, 0));

    public static void SetEdgeQuality(int quality) => Global.CameraSys?.SetTemporalAALevel((byte)quality, WorldRenderer.Sharpness);

    /// <summary>
    /// Clamps first, then rounds to one decimal: 0.84 gives 0.8, 1.7 gives 1, and 0.02 with a least
    /// of 0.1 gives 0.1. Halves go to the even tenth, so 0.25 gives 0.2.
    /// </summary>
    private static float Tenths(float value, float least) => MathF.Round(Math.Clamp(value, least, 1) * 10) / 10;
}
