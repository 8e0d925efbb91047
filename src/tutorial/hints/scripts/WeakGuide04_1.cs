using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Minimap;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>An air drop is announced: the map knows where.</summary>
public sealed class WeakGuide04_1 : ScriptableWeakGuide, INoDelayWeakGuide
{
    private long _endTimestamp;

    /// <summary>It has not come down yet.</summary>
    internal override bool IsTrue => _endTimestamp >= TimeUtil.GetServerTimestamp();

    internal override Type? Follower => typeof(WeakGuide04_2);

    protected override bool EndsWithRunning => true;

    public override void OnComplete(bool success)
    {
        base.OnComplete(success);
        if (success)
        {
            Core.Event.Invoke(new Weak04_1Success(_endTimestamp));
        }
    }

    protected override void Listen(ILifetime match)
    {
        match.Listen<long>(EventName.SHOW_AIRDROP_AIRDROP_PREVIEW, Trigger);
        match.Listen<GamingMinimapUIOpen>(_ => EndAsDone());
    }

    protected override void Point(bool isOn) => Show(Display?.MinimapHighlight, isOn);

    private void Trigger(long endTimestamp)
    {
        _endTimestamp = endTimestamp;
        Execute();
    }
}
