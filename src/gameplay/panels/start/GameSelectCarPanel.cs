using System.Numerics;
using cfg;
using QaviFramework;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay;

/// <summary>With which car does the match begin? The own ones come first, the others show what there is to win.</summary>
public partial class GameSelectCarPanel : IQaviOpen<long, BornInfoModelData>
{
    private readonly List<UISelectCarItem> items = [];
    private UISelectCarItem? selectedItem;
    private BornInfoModelData? data;
    private long stateEndTimestamp;

    /// <summary>Chosen for want of better: the panel opens before it is known what the player drives.</summary>
    private UISelectCarItem? _guess;

    /// <summary>In the order in which they are shown.</summary>
    public IReadOnlyList<UISelectCarItem> Cards => items;

    public GameTask<bool> OnOpen(long endTimestamp, BornInfoModelData? data)
    {
        this.data = data;
        stateEndTimestamp = endTimestamp;
        if (items.Count > 0)
        {
            (Find(Chosen()) ?? Find(DataUtils.MyData?.CarId) ?? items[0]).toggle.IsOn = true;
            _guess = DataUtils.MyData?.UserInfo is null ? selectedItem : null;
        }

        return GameTask.FromResult(true);
    }

    protected override GameTask<bool> OnOpen(ParamVo param) => OnOpen(param.Get<long>(0), param.Get<BornInfoModelData>(1));

    protected override void Initialize()
    {
        CardDetalInfo.SceneObject.SetActive(false);
        TipCarNotUnlock.SceneObject.SetActive(false);
        ToggleGroup group = OwnerGameObject.GetComponentInChildren<ToggleGroup>()!;
        IReadOnlyCollection<int> own = DataUtils.MyData is { } self ? self.BornCarIdList : [];
        foreach (int id in Offered().OrderByDescending(own.Contains).ThenByDescending(static id => id))
        {
            UISelectCarItem card = QaviFactory.Instantiate<UISelectCarItem>((RectTransform)group.Transform)!;
            card.Setup(id, TipCarNotUnlock);
            card.UpdateLockState(!own.Contains(id));
            card.toggle.Group = group;
            card.toggle.Changed.Add(isOn => OnSelect(card, isOn));
            HudKeys.GiveNumber(card.toggle, own.Contains(id) ? items.Count : -1, card.Cap);
            items.Add(card);
        }
    }

    protected override void OnUpdate(float dt)
    {
        if (_guess is not null && DataUtils.MyData?.UserInfo is not null)
        {
            if (selectedItem == _guess && Find(Chosen()) is { } own)
            {
                own.toggle.IsOn = true;
            }

            _guess = null;
        }

        int seconds = (int)Math.Max(0, (stateEndTimestamp - TimeUtil.GetServerTimestamp()) / 1000);
        if (seconds != CountDown.Value)
        {
            CountDown.SetValue(seconds);
        }
    }

    protected override void OnEventContinueAction() => Continue().Forget();

    /// <summary>In this match, else in the garage.</summary>
    private static int? Chosen() => DataUtils.MyData is not { } self ? null
        : self.CarId != StateLoading.NotChosenCar ? self.CarId
        : self.UserInfo?.UserBaseInfo?.DisplayedCar;

    private UISelectCarItem? Find(int? carId) => items.Find(card => card.config?.Id == carId && card.toggle.IsInteractable);

    private static IEnumerable<int> Offered()
    {
        CarConfigs cars = Kernel.Inst.GetModule<IGameplayConfig>()!.CarConfigs;
        bool isFast = DataUtils.GameMode.IsSoloFast();
        return cars.DataMap.Values.Where(car => isFast || car.CarLevel == 1).Select(static car => car.Id);
    }

    private void OnSelect(UISelectCarItem card, bool isOn)
    {
        card.Selected.SceneObject.SetActive(isOn);
        if (isOn)
        {
            selectedItem = card;
            ShowDetails(card);
        }
        else if (selectedItem == card)
        {
            selectedItem = null;
            CardDetalInfo.SceneObject.SetActive(false);
        }
    }

    private void ShowDetails(UISelectCarItem card)
    {
        if (card.config is { } car)
        {
            TextSelectedCarName.Value = car.CarTitle;
            TextSelectedCarYear.Value = car.CarYear;

            // The labels beside these texts tell the values, not the names of the texts.
            TextSpeed.Value = car.CapabilitySpeed.ToString();
            TextHandling.Value = car.CapabilityAcceleration.ToString();
            TextAcceleration.Value = car.CapabilityTurn.ToString();
            TextLaunch.Value = car.CapabilityCross.ToString();
            TextBraking.Value = car.CapabilityBrake.ToString();
            TextOffRoad.Value = car.CapabilityDrift.ToString();
            if (car.BrandLogo.Length > 0)
            {
                Logo.Sprite = Kernel.Inst.Assets!.Load<Sprite>(car.BrandLogo);
                Logo.SetNativeSize();
            }
        }

        CardDetalInfo.SceneObject.SetActive(true);
        int index = items.IndexOf(card);
        CardDetalInfo.SiblingIndex = index;
        ScrollTo(index / MathF.Max(1, items.Count - 1)).Forget();
    }

    /// <summary>The details make the row longer: all of the chosen card stays in view.</summary>
    private async GameTask ScrollTo(float share)
    {
        await GameTask.AfterLateFrame(DestroyToken);
        OwnerRectTransform.LayoutNow();
        ScrollView.NormalisedPosition = new Vector2(share, 0);
    }

    private async GameTask Continue()
    {
        if (selectedItem?.config is not { } car)
        {
            Kernel.Log.Info("请选择初始车辆");
            return;
        }

        int carId = car.Id;
        GameLogicConnection.Inst?.RequestSelectBornCar(carId, () => Kernel.Event.Invoke(EventName.REQ_SELECT_CAR_SUCCESS, carId), null);
        await Hide();
        UIUtils.ShowHUDPanel();
        PanelMgr.Inst.Show(PanelName.GameInputControllerPanel, tween: false);
        if (!DataUtils.GameMode.IsSoloFast() && data?.HasSelfSelectedBornPos() != true)
        {
            PanelMgr.Inst.Show(MatchScreens.GameSelectBornPanel, tween: false);
        }
    }
}
