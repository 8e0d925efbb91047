using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The flames of the points, the multiplier and the final score.</summary>
internal sealed class FlameManager
{
    private readonly GameFreeRoamPanelConfig uiConfig;
    private readonly FlameItem baseScoreFlame;
    private readonly FlameItem mulScoreFlame;
    private readonly FlameItem totalScoreFlame;

    public FlameManager(GameFreeRoamPanelConfig config, SceneObject baseFlame, SceneObject mulFlame, SceneObject totalFlame)
    {
        uiConfig = config;
        baseScoreFlame = Make(baseFlame);
        mulScoreFlame = Make(mulFlame);
        totalScoreFlame = Make(totalFlame);
        totalScoreFlame.isTotal = true;
        Reset();
    }

    /// <summary>0 to 5: the hottest of the three, and the grade of the run.</summary>
    public int TotalFlameLv { get; private set; }

    public void Reset()
    {
        TotalFlameLv = 0;
        baseScoreFlame.Hide();
        mulScoreFlame.Hide();
        totalScoreFlame.Hide();
    }

    public void UpdateFlame(uint baseScore, float mul, uint total)
    {
        int baseFlameLv = GameFreeRoamPanelConfig.LevelOf(uiConfig.FlameInfo_BaseScore, baseScore);
        int mulFlameLv = GameFreeRoamPanelConfig.LevelOf(uiConfig.FlameInfo_MulScore, mul);
        TotalFlameLv = Math.Max(GameFreeRoamPanelConfig.LevelOf(uiConfig.FlameInfo_TotalScore, total), Math.Max(baseFlameLv, mulFlameLv));
        baseScoreFlame.SetFlameLevel(baseFlameLv);
        mulScoreFlame.SetFlameLevel(mulFlameLv);
        totalScoreFlame.SetFlameLevel(TotalFlameLv);
    }

    /// <summary>Hidden flames have not been made yet: they are shown once, so that they find their parts.</summary>
    private static FlameItem Make(SceneObject flame)
    {
        flame.SetActive(true);
        return flame.AddComponent<FlameItem>();
    }
}
