using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;

namespace Vantorra.Logic.GamePlay;

/// <summary>Notices when nobody sits before the screen any more. Free roam lets such players go.</summary>
public static class HangUpDetector
{
    /// <summary>Seconds.</summary>
    public const float DefaultMaxHangUpTime = 300;

    private static float s_maxHangUpTime = DefaultMaxHangUpTime;
    private static float s_timer;
    private static float s_timeElapsed;
    private static bool s_isHangUp;

    /// <summary>Once for each time that the player goes away.</summary>
    public static event Action? OnHangUpTriggered;

    public static bool Initialized { get; set; }

    /// <summary>Seconds; 0 and less stand for the usual time.</summary>
    public static float MaxHangUpTime
    {
        get => s_maxHangUpTime;
        set
        {
            s_maxHangUpTime = value > 0 ? value : DefaultMaxHangUpTime;
            s_timer = 0;
            s_isHangUp = false;
        }
    }

    public static void Check(float dt)
    {
        if (!Initialized)
        {
            return;
        }

        s_timeElapsed += dt;
        bool isNewSecond = s_timeElapsed > 1;
        if (isNewSecond)
        {
            s_timeElapsed = 0;
        }

        // Who follows in a convoy has nothing to do for minutes.
        if (IsActive() || (isNewSecond && DataUtils.followData?.AmIInTeam(out _) == true))
        {
            s_timer = 0;
            s_isHangUp = false;
            return;
        }

        s_timer += dt;
        if (s_timer > s_maxHangUpTime && !s_isHangUp)
        {
            s_isHangUp = true;
            OnHangUpTriggered?.Invoke();
        }
    }

    private static bool IsActive()
    {
        Tovan.Core.Core core = Kernel.Inst;
        return Input.IsAnythingHeld || (core.Account?.UidStr is { } uid && core.GetModule<IVoiceManager>()?.IsTalking(uid) == true);
    }
}
