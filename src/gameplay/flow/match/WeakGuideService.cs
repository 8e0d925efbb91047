using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Hints for those who have not won much yet. What they say is in their template.</summary>
internal sealed class WeakGuideService : IMatchService
{
    private SceneObject? _weakGuide;

    public void OnStartGame(PlayManager match)
    {
        // Who comes back into a match, or roams freely, has been told.
        if (!match.controller.IsReconnected && match is not FreeRoam.PlayManager && Kernel.Inst.Assets?.CheckLocationValid(Const.WeakGuideMgrPrefab) == true)
        {
            InitWeakGuideAsync(match).Forget();
        }
    }

    public void OnGameExit(PlayManager match) => EngineObject.DestroyNow(_weakGuide);

    private async GameTask InitWeakGuideAsync(PlayManager match)
    {
        CancellationToken exit = match.ExitToken;
        await GameTask.Until(() => match.data is { MyData: not null, configData: not null }, exit);
        if (match.data.MyData!.RankOneCount >= match.data.configData!.MaxRankOneForFresh)
        {
            return;
        }

        SceneObject? guide = await Kernel.Inst.Assets!.InstantiateAsync(Const.WeakGuideMgrPrefab);
        if (exit.IsCancellationRequested)
        {
            EngineObject.DestroyNow(guide);
            return;
        }

        _weakGuide = guide;
    }
}
