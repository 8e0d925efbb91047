using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Minimap;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>A rival is near: he can be challenged.</summary>
public sealed class WeakGuide13 : ScriptableWeakGuide, IUpdateWeakGuide
{
    /// <summary>Metres that he may drive away before the hint goes.</summary>
    private const float Tolerance = 10;

    protected override int BeatFrames => 60;

    protected override bool? TimeOutResult => true;

    private float UpdateRadius => Config.DetectRadius + Tolerance;

    public void OnUpdate()
    {
        if (Find(UpdateRadius) is not { Current: { } icon })
        {
            EndAction(false);
        }
        else if (Display is { minimapEnemyHighlight: { } frame } display)
        {
            Show(frame, isOn: true);
            display.SyncMinimapPosition(icon, frame.Rect);
        }
    }

    protected override void Listen(ILifetime match) => match.Listen<GamingLocalRequestPkSuccess>(_ => EndAsDone());

    protected override void Look()
    {
        if (!Executing && IsIdle && !WeakGuideUtil.AnyPkReward() && Find(Config.DetectRadius) is not null)
        {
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

    /// <summary>The nearest one whom the player sees, and who is free for a duel.</summary>
    private static EnemyPlayerMinimapItemManager? Find(float radius)
    {
        if (CarManager.Instance is not { selfPlayerView: { } self } cars || MinimapItemMgr.Current?.GetMinimapControler<EnemyMinimapControler>() is not { } icons)
        {
            return null;
        }

        EnemyPlayerMinimapItemManager? nearest = null;
        float best = radius;
        bool isTeam = DataUtils.GameMode.IsTeam();
        Vector3 place = self.Pos();
        foreach (PlayerView other in cars.otherPlayers.Values)
        {
            float distance = Vector3.Distance(other.Pos(), place);
            if (distance < best && !(isTeam && other.Team() == self.Team()) && other.IsInSight() && !other.Data().InAnyPK() && other.Car() is { } car && car is not AICarController { IsLocalControl: false }
                && icons.EnemyPlayers.GetValueOrDefault(other.Uid()) is { Current: { IsDestroyed: false } icon } found && icon.SceneObject.ActiveInHierarchy)
            {
                (nearest, best) = (found, distance);
            }
        }

        return nearest;
    }
}
