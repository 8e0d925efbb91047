using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>Only a few are left.</summary>
public sealed class WeakGuide06_1 : ScriptableWeakGuide
{
    protected override int BeatFrames => 12;

    protected override bool? TimeOutResult => true;

    protected override bool EndsWithRunning => true;

    protected override void Listen(ILifetime match)
    {
    }

    protected override void Look()
    {
        if (!Executing && IsIdle && DataUtils.AliveCount <= Config.LeftPlayerCount)
        {
            Execute();
        }
    }
}
