using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>Only a few are left: where only a few have begun, somebody has to be out.</summary>
public sealed class WeakGuide06_1 : ScriptableWeakGuide
{
    /// <summary>The fast mode has no duels.</summary>
    internal override bool IsTrue => DataUtils.AliveCount <= Config.LeftPlayerCount && DataUtils.AliveCount < DataUtils.PlayerDatas.Count && !DataUtils.GameMode.IsSoloFast();

    protected override int BeatFrames => 12;

    protected override bool? TimeOutResult => true;

    protected override bool EndsWithRunning => true;

    protected override void Listen(ILifetime match)
    {
    }

    protected override void Look() => Execute();
}
