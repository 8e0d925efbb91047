using System.Numerics;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What the player has been given, ten things at a time, one column after the other.</summary>
public sealed partial class CommonRewardsShowPanel
{
    private const int CntPerTab = 10;
    private const int LowCount = 5;
    private const float LowHeight = 460;
    private const float HighHeight = 636;

    private readonly List<BaseCommonItem> commonItems = [];
    private readonly Lifetime _page = new();
    private CommonRewardsShowPanelData commonRewardsShowPanelData = new();
    private int _curTab;

    private static INewbieGuideManager? Guide => Kernel.Inst.GetModule<INewbieGuideManager>();

    private bool BringsCar => commonRewardsShowPanelData.rewardItems.Exists(static item => CommonItem.Find(item.ID) is { Type: CommonItem.CarType });

    protected override void Initialize() => BtnClose.Clicked.Add(ShowNext);

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        commonRewardsShowPanelData = param.Data as CommonRewardsShowPanelData ?? param.Get<CommonRewardsShowPanelData>() ?? commonRewardsShowPanelData;
        return base.OnOpen(param);
    }

    protected override void Start()
    {
        if (commonRewardsShowPanelData.isNewbieReward)
        {
            Begins.SceneObject.SetActive(BringsCar);
            Guide?.StartNewStep(152);
        }

        if (!TryShowPage())
        {
            Finish();
        }
    }

    protected override void OnDestroy() => _page.End();

    private void ShowNext()
    {
        _curTab++;
        if (!TryShowPage())
        {
            Finish();
        }
    }

    private void Finish()
    {
        if (commonRewardsShowPanelData.isNewbieReward)
        {
            Guide?.CompleteCurStep(1);
            GamingPeripheralSystem.Instance.GetModule<HallModule>()!.HasCarToRoamWith = BringsCar;
        }

        Close();
    }

    private bool TryShowPage()
    {
        List<CommonItemData> page = [.. commonRewardsShowPanelData.rewardItems.Skip(_curTab * CntPerTab).Take(CntPerTab)];
        if (page.Count > 0)
        {
            _page.End();
            ShowItems(page, _page.DestroyToken).Forget();
        }

        return page.Count > 0;
    }

    private async GameTask ShowItems(List<CommonItemData> page, CancellationToken replaced)
    {
        commonItems.ForEach(static item => item.OnDestroy());
        commonItems.Clear();
        PanelBG.SizeDelta = PanelBG.SizeDelta with { Y = page.Count > LowCount ? HighHeight : LowHeight };
        Bg_02.Rect.SizeDelta = new Vector2(PanelBG.Rect.Width, PanelBG.SizeDelta.Y);
        await GameTask.Delay(0.12, replaced);
        foreach (CommonItemData data in page)
        {
            if (CommonItem.Find(data.ID) is not { } row)
            {
                Kernel.Log.Error($"!道具id[{data.ID}]在道具表中不存在");
                continue;
            }

            BaseCommonItem card = row.Type == CommonItem.CarType ? new CommonCar() : new CommonItem();
            card.Setup(GridLayout.Rect, 1);
            card.Show(data);
            card.ActiveChildren(false);
            commonItems.Add(card);
        }

        for (int column = 0; column < GridLayout.FixedColumns; column++)
        {
            for (int i = column; i < commonItems.Count; i += GridLayout.FixedColumns)
            {
                commonItems[i].ActiveChildren(true);
            }

            await GameTask.Delay(0.1, replaced);
        }
    }
}
