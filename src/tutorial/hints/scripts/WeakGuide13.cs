using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Minimap;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>A rival can be challenged.</summary>
public sealed class WeakGuide13 : ScriptableWeakGuide, IUpdateWeakGuide
{
    private int _rival;

    /// <summary>It says that he has to be ahead: on a winding road he is not all the time.</summary>
    internal override bool IsTrue => Challenges.IsInReach(_rival);

    /// <summary>The key works at the second at which it is named.</summary>
    internal override bool MayBegin => base.MayBegin && Challenges.Target() == _rival;

    protected override int BeatFrames => 12;

    protected override bool? TimeOutResult => true;

    public void OnUpdate()
    {
        int ahead = Challenges.Target();
        _rival = ahead > 0 ? ahead : _rival;
        if (Display is not { minimapEnemyHighlight: { } frame } display)
        {
            return;
        }

        if (MinimapItemMgr.Current?.GetMinimapControler<EnemyMinimapControler>()?.EnemyPlayers.GetValueOrDefault(_rival) is { Current: { IsDestroyed: false } icon }
            && icon.SceneObject.ActiveInHierarchy)
        {
            Show(frame, isOn: true);
            display.SyncMinimapPosition(icon, frame.Rect);
        }
        else
        {
            Show(frame, isOn: false);
        }
    }

    protected override void Listen(ILifetime match) => match.Listen<GamingLocalRequestPkSuccess>(_ => EndAsDone());

    protected override void Look()
    {
        if (!Executing)
        {
            _rival = Challenges.Target();
            Execute();
        }
    }

    protected override void Point(bool isOn)
    {
        if (!isOn)
        {
            Show(Display?.minimapEnemyHighlight, isOn: false);
        }
    }
}
