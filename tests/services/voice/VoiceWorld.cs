/*
 * Builds the surroundings that voice tests share: emptied preferences, a scripted IGameAround, a
 * voice module running in the kernel, and listeners for the two switch events. Derived tests drive
 * the module through Voice, let time pass with Frames, and read the results from Told, Tracked and
 * the shared room service.
 */
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Voice;

namespace Tovan.Vantorra.Services.Tests.Voice;

/// <summary>A signed-in player, number 7, with a running voice module.</summary>
public abstract class VoiceWorld : FreshWorld
{
    protected VoiceWorld()
    {
        // Preferences are reached statically, so switches kept by one test would otherwise be
        // found by the next.
        Preferences.DeleteAll();
        Around = GameAround.Make().Script;
        Around.On("get_Uid", static _ => 7);
        // Read at each call, so a test may change Mode after the constructor has run.
        Around.On("get_GameMode", _ => Mode);
        // Calls back at once with a signature, so signing in never waits for an answer.
        Around.On(nameof(IGameAround.ReqGetTencentUserSig), static a => { ((Action<string>)a[1]!)("signed"); return null; });
        Around.On(nameof(IGameAround.TrackEvent), a => { Tracked.Add($"{a[0]} {string.Join(' ', ((Dictionary<string, object?>)a[1]!).Values)}"); return null; });
        Kernel.Inst.RegisterModule(Voice).RunAsync().Forget();
        // The module starts before the listeners are added, so news sent during these frames does
        // not end up in Told.
        Frames(3);
        foreach (GameEvent<bool> news in (GameEvent<bool>[])[UIEventName.VoiceCaptureAudioUpdate, UIEventName.VoiceMuteAudioUpdate])
        {
            Kernel.Event.AddListener(news, isOn => Told.Add($"{news.Name} {isOn}"));
        }
    }

    protected VoiceManager Voice { get; } = new();

    protected GameAround Around { get; }

    protected GameMode Mode { get; set; } = GameMode.Team_Demo;

    /// <summary>Switches as the screens hear of them.</summary>
    protected List<string> Told { get; } = [];

    protected List<string> Tracked { get; } = [];

    protected static VoiceRoom Service => VoiceRoom.Shared;

    protected static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }
}
